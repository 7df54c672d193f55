/// Keeps the player's consent to push messages in step with the platform.
#pragma once

#include "core/Singleton.h"

#include <functional>

namespace game {

enum class LocalPushType : std::int32_t { PUSH_PVP_TICKET_FULL_ALERT = 1 };

class PushManager : public Singleton<PushManager> {
public:
    /// Tells the platform what the player allows, and calls back with whether it took it.
    void AllowNoticeAndGamePush(bool allowNotice, bool allowGame, const std::function<void(bool)>& callback) {
        // TODO: tell the SDK, and call back with its answer.
        if (callback) callback(true);
    }

    /// Takes the platform's own state into the player's options.
    // TODO: ask the SDK.
    void RefreshPushState(bool setGameOption) {}

    // TODO: schedule and cancel the phone's own notifications through the SDK.
    bool RegistLocalPush(LocalPushType type) { return false; }
    void ClearLocalPush() {}

private:
    friend Singleton;
    PushManager() = default;
};

} // namespace game
