/// Hosts the network layer from the title until the next reset: runs SessionManager, and installs the session's id and
/// key.
#pragma once

#include "net/http/ListeningComponent.h"

namespace game {

struct PreLoginResponse;

class NetworkFrame : public ListeningComponent {
    ENGINE_CLASS(NetworkFrame, ListeningComponent)

public:
    // The numbers of the TCP sessions.
    static constexpr int chatSocketLayer = 0;
    static constexpr int relaySocketLayer = 1;

    /// Absent before the first and after a reset. A second one gives way at once.
    static engine::Ref<NetworkFrame> Instance() { return s_instance; }
    static bool initializeNetworkFrame() { return static_cast<bool>(s_instance); }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void OnRecvPreLogin(const PreLoginResponse& response);

    bool m_foreceDestroy = false;

    static inline engine::Ref<NetworkFrame> s_instance;
};

} // namespace game
