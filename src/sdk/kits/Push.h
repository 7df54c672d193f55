/// The SDK's push service: messages to other players, notifications that the phone shows by itself, and the player's
/// consent to both. The game goes through PushManager.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/classes/NullableList.h"
#include "engine/content/json/JsonValue.h"
#include "sdk/core/Result.h"

#include <functional>

namespace game::ZanthorS {

enum class AllowPushNotification : std::int32_t { None = 0, On = 1, Off = 2 };
ENGINE_ENUM(AllowPushNotification)

/// The player's consent in one game world.
struct WorldAllowPushNotification {
    std::string ToString() const;

    engine::NullableText WorldID;
    AllowPushNotification Notice{};
    AllowPushNotification Game{};
    AllowPushNotification NightNotice{};
};

/// The switch of one local notification.
struct UsePush {
    std::string ToString() const;

    std::int32_t NotificationID = 0;
    bool IsUse = true;
};

class Push {
public:
    using Players = engine::NullableList<std::string>;
    using Worlds = engine::NullableList<WorldAllowPushNotification>;

    using SendPushNotificationDelegate = std::function<void(const Result&)>;
    using SetUsePushNotificationDelegate = std::function<void(const Result&)>;
    using GetUsePushNotificationDelegate = std::function<void(const Result&, bool use)>;
    using SetAllowPushNotificationDelegate = std::function<void(const Result&)>;
    using GetAllowPushNotificationDelegate = std::function<void(
        const Result&, AllowPushNotification notice, AllowPushNotification game, AllowPushNotification nightNotice)>;
    using SetWorldsAllowPushNotificationDelegate = std::function<void(const Result&)>;
    using GetWorldsAllowPushNotificationDelegate = std::function<void(const Result&, const Worlds&)>;

    static void SendPushNotification(const engine::NullableText& message, const Players& playerIdList,
                                     SendPushNotificationDelegate callback);
    static void SendPushNotification(const engine::NullableText& message, std::int32_t notificationId,
                                     const Players& playerIdList, SendPushNotificationDelegate callback);

    static void SetUseLocalPushNotification(bool use, std::int32_t notificationId,
                                            SetUsePushNotificationDelegate callback);
    static void GetUseLocalPushNotificationList(GetUsePushNotificationDelegate callback);
    /// Schedules it `sec` seconds from now, and answers the id to cancel it by; a negative one is a failure. `extras`
    /// is an object that travels with it, or null.
    static std::int32_t SetLocalNotification(std::int32_t sec, const engine::NullableText& message,
                                             std::int32_t notificationId, const engine::NullableText& soundFileName,
                                             const engine::JsonValue& extras);
    static bool CancelLocalNotification(std::int32_t localPushId);
    static void DeleteAllNotification();

    static void SetAllowPushNotification(AllowPushNotification notice, AllowPushNotification game,
                                         AllowPushNotification nightNotice, SetAllowPushNotificationDelegate callback);
    static void GetAllowPushNotification(GetAllowPushNotificationDelegate callback);
    static void SetWorldsAllowPushNotification(const Worlds& worldAllowPushNotificationList,
                                               SetWorldsAllowPushNotificationDelegate callback);
    static void GetWorldsAllowPushNotification(GetWorldsAllowPushNotificationDelegate callback);
};

} // namespace game::ZanthorS
