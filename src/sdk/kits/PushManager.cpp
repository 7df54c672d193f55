#include "sdk/kits/PushManager.h"

#include "core/prefs/GameOption.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Settings.h"
#include "sdk/kits/Push.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/StringMng.h"

#include <chrono>

namespace game {

ENUM_TABLE(LocalPushType, MEMBER(PUSH_PVP_TICKET_FULL_ALERT))
CLASS_TABLE(LocalPushData, FIELD(type), FIELD(tick), FIELD(localPushID))

namespace {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, LocalPushData::TicksPerSecond>>;

/// Two times that are closer than this are the same.
constexpr std::int64_t SameTimeTicks = 3;

ZanthorS::AllowPushNotification ConsentOf(bool allows) {
    return allows ? ZanthorS::AllowPushNotification::On : ZanthorS::AllowPushNotification::Off;
}

/// Until the step that fills the battery. A full battery counts one step back, which lies in the past.
std::int64_t SecondsUntilFullBattery(const WealthTF& wealth) {
    const std::int64_t missing = std::max<std::int64_t>(wealth.pvpMaxBattery() - wealth.pvpBattery(), 0);
    const double perStep = wealth.chargePvpBatteryCount();
    const double furtherSteps = perStep == 0 ? 0 : std::ceil((static_cast<double>(missing) - perStep) / perStep);
    const auto untilNextStep = static_cast<double>(wealth.pvpBatteryChargeTime() - TimeManager::Instance()->now());
    return static_cast<std::int64_t>(
        std::clamp<double>(untilNextStep + furtherSteps * wealth.chargePvpBatterySeconds(), 0, INT32_MAX));
}

} // namespace

std::int64_t LocalPushData::Now() {
    return TimeUtility::GetLocalTicks();
}

std::string LocalPushData::ToString() const {
    const DateTime at = DateTime::FromSeconds(tick / TicksPerSecond + DateTime{}.ToSeconds());
    return engine::Format("(type : {0}, localPushID : {1}, time : {2})", engine::EnumText(type), localPushID,
                          at.ToText("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}"));
}

void PushManager::Load() {
    RefreshPushState(true);
    localPushList.emplace();
    // A text that can't be read leaves the list empty, and the next Save replaces it.
    (void)engine::FromJsonText(engine::Settings::GetText(LOCALPUSH_DATA_KEY), *localPushList);
    ClearLocalPush();
}

void PushManager::Save() {
    if (!localPushList) return engine::Settings::Delete(LOCALPUSH_DATA_KEY);
    engine::Settings::SetText(LOCALPUSH_DATA_KEY, engine::ToJsonText(*localPushList));
    engine::Settings::Flush();
}

void PushManager::Finalization() {
    // Before `Load` the stored list is that of the last run, whose notifications are still to be cancelled.
    if (localPushList) Save();
    Singleton::Finalization();
}

// Consent

void PushManager::RefreshPushState(bool setGameOption) {
    using Consent = ZanthorS::AllowPushNotification;
    ZanthorS::Push::GetAllowPushNotification(
        [this, setGameOption, choices = m_consentChoices](const ZanthorS::Result& result, Consent notice, Consent game,
                                                          Consent nightNotice) {
            m_authenticated = result.IsSuccess();
            if (choices != m_consentChoices) return; // the answer is older than what the player has chosen meanwhile
            if (!m_authenticated)
                GameOption::Instance().SetPushOptionValues(false, false);
            else if (setGameOption)
                GameOption::Instance().SetPushOptionValues(notice == Consent::On, game == Consent::On);
        });
}

void PushManager::AllowNoticeAndGamePush(bool allowNoticePush, bool allowGamePush, Answer result) {
    AllowPush(allowNoticePush, allowGamePush, allowGamePush, std::move(result));
}

void PushManager::AllowPush(bool allowNoticePush, bool allowGamePush, bool allowNightNoticePush, Answer callback) {
    ++m_consentChoices;
    ZanthorS::Push::SetAllowPushNotification(ConsentOf(allowNoticePush), ConsentOf(allowGamePush),
                                             ConsentOf(allowNightNoticePush),
                                             [callback = std::move(callback)](const ZanthorS::Result& result) {
                                                 if (callback) callback(result.IsSuccess());
                                             });
}

// Local notifications

bool PushManager::allowLocalPush() const {
    return debugMode || GameOption::Instance().GetBoolValue(GameOption::Type::Push_Game);
}

bool PushManager::MayRegist() const {
    return allowLocalPush() && UserInfoTF::login;
}

bool PushManager::RegistLocalPush(LocalPushType type) {
    if (!MayRegist() || type != LocalPushType::PUSH_PVP_TICKET_FULL_ALERT) return false;
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!wealth || !user) return false;

    const std::int64_t delay = SecondsUntilFullBattery(*wealth);
    if (delay < 1) return false;
    const std::string message = engine::Format(StringMng::Get(engine::EnumText(type)), user->userName());
    return RegistLocalPush(type, LocalPushData::Now() + delay * LocalPushData::TicksPerSecond, message, std::nullopt,
                           nullptr);
}

bool PushManager::RegistLocalPush(LocalPushType pushType, std::int64_t tick, const std::string& message,
                                  const engine::NullableText& soundName, const engine::JsonValue& extras) {
    if (!MayRegist()) return false;
    const auto seconds = std::chrono::round<std::chrono::seconds>(Ticks(tick - LocalPushData::Now()));

    std::vector<LocalPushData>& list = localPushList ? *localPushList : localPushList.emplace();
    if (const auto earlier = std::ranges::find(list, pushType, &LocalPushData::type); earlier != list.end()) {
        if (std::abs(earlier->tick - tick) < SameTimeTicks) return false;
        const std::int32_t earlierID = earlier->localPushID;
        list.erase(earlier);
        ZanthorS::Push::CancelLocalNotification(earlierID);
    }
    const std::int32_t id = ZanthorS::Push::SetLocalNotification(
        static_cast<std::int32_t>(seconds.count()), message, static_cast<std::int32_t>(pushType), soundName, extras);
    if (id >= 0) list.push_back({.type = pushType, .tick = tick, .localPushID = id});
    Save();
    return id >= 0;
}

void PushManager::ClearLocalPush() {
    if (!localPushList) return;
    for (const LocalPushData& scheduled : std::exchange(*localPushList, {}))
        ZanthorS::Push::CancelLocalNotification(scheduled.localPushID);
}

} // namespace game
