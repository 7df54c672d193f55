/*
 * Answers questions about the device from the engine's facts, opens other services by their
 * addresses, and limits how often the player is asked for a review. That limit rests on a count in
 * the stored settings: EnableReview compares it with a configured maximum, and IncreaseReviewCount
 * raises it.
 */
#include "sdk/plugins/NativeUtility.h"

#include "core/config/Config.h"
#include "core/text/TextFunctions.h"
#include "core/util/GameConfig.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"

namespace game {

namespace {

constexpr const char* KeyReviewCount = "REVIEW_COUNT";
constexpr const char* DefaultBroadcastAddress = "https://streaming.example/broadcast/live?app_id=com.zanthor.fennik";
constexpr const char* DefaultWatchAddress = "http://streaming.example/app/com.zanthor.fennik";

} // namespace

std::string NativeUtilityBase::GetModelName() const {
    return engine::SystemFacts::Current().deviceModel;
}

std::string NativeUtilityBase::GetOsName() const {
    const engine::SystemFacts& facts = engine::SystemFacts::Current();
    return facts.platform + " " + facts.systemVersion;
}

std::string NativeUtilityBase::GetIPAddress() const {
    return engine::LocalNetworkAddress();
}

void NativeUtilityBase::OpenLineToInvite(std::string_view message) const {
    // The message becomes part of an address, so it is escaped before it is joined on.
    engine::OpenWebAddress("line://msg/text/" + SundriesFunc::GetCustomEscapedText(message));
}

void NativeUtilityBase::OpenMirrativToBroadcast() const {
    engine::OpenWebAddress(SundriesFunc::GetGameConfigString("MIRRATIV_BROADCAST_URL", DefaultBroadcastAddress));
}

void NativeUtilityBase::OpenMirrativToWatch() const {
    engine::OpenWebAddress(SundriesFunc::GetGameConfigString("MIRRATIV_WATCH_URL", DefaultWatchAddress));
}

bool NativeUtilityBase::EnableReview() {
    // Both the switch and the count must allow it. With a maximum of 1, a count of 0 passes, and
    // after one increase 1 < 1 fails, so the player is asked once.
    return Config::Instance().useReviewView() &&
           GetReviewCount() < SundriesFunc::GetGameConfigInt("REVIEW_COUNT_MAX", 1);
}

void NativeUtilityBase::IncreaseReviewCount() {
    engine::Settings::SetInt(KeyReviewCount, GetReviewCount() + 1);
}

std::int32_t NativeUtilityBase::GetReviewCount() {
    return engine::Settings::GetInt(KeyReviewCount);
}

} // namespace game
