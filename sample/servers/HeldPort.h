/// Keeps a port of the loopback address from all other programs, while the server that uses it comes and goes: the
/// system lends a free one to anybody's connection. Any socket that allows the reuse of addresses can listen on it.
#pragma once

#include "engine/base/Error.h"

#include <cstdint>
#include <utility>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace standin {

class HeldPort {
public:
    /// A free one.
    HeldPort() {
        if (!Take(0)) throw engine::Error("there is no free port");
    }
    ~HeldPort() { close(m_socket); }
    HeldPort(const HeldPort&) = delete;
    HeldPort& operator=(const HeldPort&) = delete;

    /// Keeps the present one if that one is taken.
    void ChangeTo(int number) {
        const int last = m_socket;
        close(Take(number) ? last : std::exchange(m_socket, last));
    }

    int Number() const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

private:
    bool Take(int number) {
        m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const int on = 1;
        setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(number));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return bind(m_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    }

    int m_socket = -1;
};

} // namespace standin
