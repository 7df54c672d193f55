// What a silent name server may hold up: only what needs that name.

#include "engine/platform/Http.h"
#include "engine/platform/Tcp.h"

#include <atomic>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <thread>

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr std::string_view UnknownHost = "unknown.example";
constexpr std::string_view UnansweredHost = "unanswered.example";

} // namespace

/// Stands before the system's own for this whole program.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    const std::string_view name = host ? host : "";
    if (name == UnansweredHost) std::this_thread::sleep_for(10s);
    if (name == UnansweredHost || name == UnknownHost) return EAI_NONAME;
    static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return ask(host, service, hints, found);
}

namespace {

/// Fails when it lives for longer than a frame may take on a busy machine.
class ShortTime {
public:
    ~ShortTime() { EXPECT_LT(std::chrono::steady_clock::now() - m_start, 5s); }

private:
    const std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
};

template <class Condition>
bool WaitUntil(Condition condition) {
    for (int tries = 0; tries < 10'000 && !condition(); ++tries)
        std::this_thread::sleep_for(1ms);
    return condition();
}

TEST(NamesTest, ARequestEndsWithoutItsName) {
    const auto send = [] {
        const auto request = HttpRequest::Create(HttpMethod::Get, "http://" + std::string(UnansweredHost) + "/");
        request->SetConnectTimeout(100ms);
        request->Send();
        Http::Poll();
        return request;
    };
    const auto late = send();
    while (!late->IsDone()) {
        const ShortTime frame;
        Http::Poll();
    }
    EXPECT_EQ(late->State(), HttpState::ConnectionTimedOut);

    const auto dropped = send();
    const ShortTime reset;
    Http::Stop();
}

TEST(NamesTest, AConnectionWaitsForNoOthersName) {
    const ShortTime wholeRoad;
    std::make_unique<TcpConnection>(TcpAddress{std::string(UnansweredHost), 80}, TcpEvents()).reset();
    std::atomic<int> failure = 0;
    const TcpConnection unknown({std::string(UnknownHost), 80}, {.failed = [&](int code) { failure = code; }});
    EXPECT_TRUE(WaitUntil([&] { return failure == EHOSTUNREACH; }));
    std::unique_ptr<TcpConnection> peer;
    const TcpListener server(0, [&](auto call) {
        peer = std::move(call);
        return TcpEvents();
    });
    const TcpConnection connection({"127.0.0.1", server.Port()}, {});
    EXPECT_TRUE(WaitUntil([&] { return connection.IsConnected(); }));
}

} // namespace
