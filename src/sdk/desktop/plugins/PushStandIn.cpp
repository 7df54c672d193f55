/*
 * Answers the push kit's native calls from a PushState kept in DeviceState. Calls that change
 * something do so within DeviceState::Change or by a read and a write, and then answer. Most
 * answers go through Reply to the handler number that came with the call, while the schedule's
 * calls answer by their return value, if they have one. Consent for the whole game and for single
 * worlds is kept apart, and a change to one leaves the other alone.
 */
#include "sdk/desktop/plugins/PushStandIn.h"

#include "sdk/core/CallbackMessage.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/StandIns.h"

#include <ctime>

namespace game::Desktop {

CLASS_TABLE(PushConsent, FIELD(worldId), FIELD(notice), FIELD(game), FIELD(nightNotice))
CLASS_TABLE(LocalNotification, FIELD(id), FIELD(notificationId), FIELD(due), FIELD(message))
CLASS_TABLE(PushState, FIELD(consent), FIELD(worlds), FIELD(switchedOff), FIELD(schedule), FIELD(lastId))

namespace {

using Allow = ZanthorS::AllowPushNotification;

/// None leaves a flag as it is.
void ChangeConsent(PushConsent& consent, Allow notice, Allow game, Allow nightNotice) {
    if (notice != Allow::None) consent.notice = notice;
    if (game != Allow::None) consent.game = game;
    if (nightNotice != Allow::None) consent.nightNotice = nightNotice;
}

void ChangeWorldConsent(PushState& push, const engine::JsonValue& world) {
    const NativeText id = ZanthorS::DicExtension::GetString(world, "WorldID");
    const auto flag = [&world](const char* key) { return Allow{ZanthorS::DicExtension::GetInt(world, key)}; };
    const auto known = std::ranges::find(push.worlds, id, &PushConsent::worldId);
    // A world seen for the first time starts with all three flags on. If its entry only turns
    // "Game" off and gives None for the others, those two stay on.
    PushConsent& consent = known != push.worlds.end() ? *known : push.worlds.emplace_back(PushConsent{.worldId = id});
    ChangeConsent(consent, flag("Notice"), flag("Game"), flag("NightNotice"));
}

void SetWorldsConsent(const std::string& worlds, std::int32_t handlerNum) {
    const std::optional<engine::JsonValue> list = engine::JsonValue::Parse(worlds);
    // A text that can't be parsed is refused before the state is touched.
    if (!list) return Reply(handlerNum, Failure(ZanthorS::Result::INVALID_PARAM, "No worlds are named"));
    DeviceState::Change<PushState>([&](PushState& push) {
        for (const engine::JsonValue& world : list->GetItems())
            ChangeWorldConsent(push, world);
    });
    Reply(handlerNum);
}

// Checks the parameters and does no more: a success means that both were given.
void SendPush(const NativeText& message, const NativeText& players, std::int32_t handlerNum) {
    Reply(handlerNum, message && players
                          ? Success()
                          : Failure(ZanthorS::Result::INVALID_PARAM, "A push needs a message and players"));
}

void SwitchNotification(bool use, std::int32_t notificationId, std::int32_t handlerNum) {
    DeviceState::Change<PushState>([&](PushState& push) {
        // Erasing first keeps an id in the list at most once: switching 7 off twice leaves one 7,
        // and switching it on removes it.
        std::erase(push.switchedOff, notificationId);
        if (!use) push.switchedOff.push_back(notificationId);
    });
    Reply(handlerNum);
}

std::int32_t ScheduleNotification(std::int32_t sec, const std::string& message, std::int32_t notificationId,
                                  const NativeText& sound, const NativeText& extras) {
    // Held in 64 bits, so that adding `sec` to it can't overflow 32.
    const std::int64_t now = std::time(nullptr);
    return DeviceState::Change<PushState>([&](PushState& push) {
        // Nothing else removes an entry that has come due, so the list is tidied here. One set at
        // 1000 for 60 seconds is due at 1060, and goes when another is scheduled at 1061 or later.
        std::erase_if(push.schedule, [now](const LocalNotification& earlier) { return earlier.due < now; });
        // The new id is what the game needs for cancelling. The counter is part of the state and
        // isn't reset when the schedule is cleared, so ids aren't given twice.
        push.schedule.push_back({++push.lastId, notificationId, now + sec, message});
        return push.lastId;
    });
}

// Takes the id that ScheduleNotification returned, not the notification id. It reads and writes by
// itself instead of using Change, so that an unknown id writes nothing.
bool CancelNotification(std::int32_t id) {
    auto push = DeviceState::Read<PushState>();
    if (!std::erase_if(push.schedule, [id](const LocalNotification& each) { return each.id == id; })) return false;
    DeviceState::Write(push);
    return true;
}

} // namespace

void AddPush(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Push"))
        .Static("ztg_push_sendPushNotification", &SendPush)
        .Static("ztg_push_sendPushNotificationWithNotificationId",
                [](const NativeText& message, std::int32_t notificationId, const NativeText& players,
                   std::int32_t handlerNum) { SendPush(message, players, handlerNum); })
        .Static("ztg_push_setUseLocalPushNotification", &SwitchNotification)
        .Static("ztg_push_getUseLocalPushNotificationList",
                [](std::int32_t handlerNum) {
                    // One flag stands for the whole list: a single id switched off makes it false.
                    Reply(handlerNum, Success(), Keys({{"use", DeviceState::Read<PushState>().switchedOff.empty()}}));
                })
        .Static("ztg_push_setLocalNotification", &ScheduleNotification)
        .Static("ztg_push_cancelLocalNotification", &CancelNotification)
        .Static("ztg_push_deleteAllNotification",
                [] { DeviceState::Change<PushState>([](PushState& push) { push.schedule.clear(); }); })
        .Static("ztg_push_setAllowPushNotification",
                [](Allow notice, Allow game, Allow nightNotice, std::int32_t handlerNum) {
                    DeviceState::Change<PushState>(
                        [&](PushState& push) { ChangeConsent(push.consent, notice, game, nightNotice); });
                    Reply(handlerNum);
                })
        .Static("ztg_push_getAllowPushNotification",
                [](std::int32_t handlerNum) {
                    Reply(handlerNum, Success(), engine::ToJson(DeviceState::Read<PushState>().consent));
                })
        .Static("ztg_push_setWorldsAllowPushNotification", &SetWorldsConsent)
        .Static("ztg_push_getWorldsAllowPushNotification", [](std::int32_t handlerNum) {
            const engine::JsonValue worlds = engine::ToJson(DeviceState::Read<PushState>().worlds);
            Reply(handlerNum, Success(), Keys({{"worldAllowPushNotificationList", worlds}}));
        });
}

} // namespace game::Desktop
