/// The push service on a desktop: it keeps the consent and the schedule, and delivers nothing.
#pragma once

#include "engine/classes/ClassTable.h"
#include "sdk/kits/Push.h"

namespace game::Desktop {

struct PushConsent {
    ENGINE_RECORD(PushConsent)
    engine::NullableText worldId; ///< none for the whole game
    ZanthorS::AllowPushNotification notice = ZanthorS::AllowPushNotification::On;
    ZanthorS::AllowPushNotification game = ZanthorS::AllowPushNotification::On;
    ZanthorS::AllowPushNotification nightNotice = ZanthorS::AllowPushNotification::On;
};

struct LocalNotification {
    ENGINE_RECORD(LocalNotification)
    std::int32_t id = 0;
    std::int32_t notificationId = 0;
    std::int64_t due = 0; ///< seconds since 1970
    std::string message;
};

struct PushState {
    ENGINE_RECORD(PushState)
    static constexpr const char* Section = "push";

    PushConsent consent;
    std::vector<PushConsent> worlds;
    std::vector<std::int32_t> switchedOff; ///< notification ids
    std::vector<LocalNotification> schedule;
    std::int32_t lastId = 0;
};

} // namespace game::Desktop
