/*
 * Answers the game's questions about the player, the linked channels and the device, and passes
 * crash reports on, depending on the switch in Config. Account data comes from the session, which
 * SessionInUse gives as null while the SDK is off or not yet started, so the callers turn a
 * missing session into empty or default values. Each connection check ends in the IsConnected that
 * also hands out the channel's id. Apart from the rule table nothing is cached here, so the
 * answers follow the session as it changes.
 */
#include "sdk/game/QZZanthorS.h"

#include "core/config/Config.h"
#include "core/text/TextFunctions.h"
#include "engine/platform/Settings.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/core/Session.h"
#include "sdk/crash/ZTCrash.h"
#include "sdk/game/Configuration.h"
#include "sdk/game/ZanthorSRuleTable.h"
#include "sdk/kits/Util.h"

namespace game {

namespace {

/// Null while the SDK is switched off, and before the start-up has made the session.
ZanthorS::Session* SessionInUse() {
    return Config::Instance().useZanthorS() ? ZanthorS::Session::GetInstance() : nullptr;
}

} // namespace

// A table given to SetRuleTable before the first use spares the load, and setting null makes the
// next call load again. Don't keep the reference across SetRuleTable, which may release the table
// behind it.
const ZanthorSRuleTable& QZZanthorS::ruleTable() {
    if (!m_ruleTable) m_ruleTable = ZanthorSRuleTable::Load();
    return *m_ruleTable;
}

void QZZanthorS::SetRuleTable(const engine::Ref<ZanthorSRuleTable>& table) {
    m_ruleTable = table;
}

std::string QZZanthorS::clientID() const {
    // A stored ClientID wins; LastUserName is only the fallback for a device that has none.
    if (!Config::Instance().useZanthorS())
        return engine::Settings::GetText(KEY_CLIENT_ID, engine::Settings::GetText("LastUserName"));
    ZanthorS::Session* session = SessionInUse();
    return session ? session->GetPlayerID().value_or(EMPTY) : EMPTY;
}

// Only clientID() with the SDK off reads this value back; with the SDK on, the id comes from the
// session.
void QZZanthorS::SetClientID(std::string_view id) {
    engine::Settings::SetText(KEY_CLIENT_ID, id);
    engine::Settings::Flush();
}

bool QZZanthorS::IsConnected(std::int32_t channelCode) const {
    engine::NullableText channelID;
    return IsConnected(channelCode, channelID);
}

// Overwrites channelID in every case, with none if there is no session. An empty id counts as not
// connected.
bool QZZanthorS::IsConnected(std::int32_t channelCode, engine::NullableText& channelID) const {
    ZanthorS::Session* session = SessionInUse();
    channelID = session ? session->GetChannelID(channelCode) : std::nullopt;
    return !engine::IsNoneOrEmpty(channelID);
}

bool QZZanthorS::IsGoogleConnected() const {
    return IsConnected(ZanthorS::Google::CHANNEL_CODE);
}

bool QZZanthorS::IsGameCenterConnected() const {
    return IsConnected(ZanthorS::GameCenter::CHANNEL_CODE);
}

bool QZZanthorS::IsFacebookConnected() const {
    return IsConnected(ZanthorS::Facebook::CHANNEL_CODE);
}

bool QZZanthorS::IsTwitterConnected() const {
    return IsConnected(ZanthorS::Twitter::CHANNEL_CODE);
}

// Unlike IsAnyChannelConnected, asks for all four channels whatever the platform.
bool QZZanthorS::IsConnectedAnyChannel() const {
    return IsGoogleConnected() || IsGameCenterConnected() || IsFacebookConnected() || IsTwitterConnected();
}

bool QZZanthorS::IsAnyChannelConnected(std::int32_t& channelCode, engine::NullableText& channelID) const {
    // The order decides which channel is reported: on Android with both Twitter and Google
    // connected, the answer is Twitter. The editor tries all four.
    std::vector<std::int32_t> candidates{ZanthorS::Facebook::CHANNEL_CODE, ZanthorS::Twitter::CHANNEL_CODE};
    if (Config::isDevice_Android() || Config::isEditor()) candidates.push_back(ZanthorS::Google::CHANNEL_CODE);
    if (Config::isDevice_IOS() || Config::isEditor()) candidates.push_back(ZanthorS::GameCenter::CHANNEL_CODE);
    for (const std::int32_t candidate : candidates) {
        channelCode = candidate;
        if (IsConnected(candidate, channelID)) return true;
    }
    // The loop leaves the last candidate's code behind, and perhaps an empty id, so both are
    // cleared before reporting that nothing is connected.
    channelCode = 0;
    channelID.reset();
    return false;
}

bool QZZanthorS::HasCancelOption(std::span<const ZanthorS::ChannelConnectOption> channelConnectOptions) const {
    return std::ranges::count(channelConnectOptions, ZanthorS::ChannelConnectOptionType::Cancel,
                              &ZanthorS::ChannelConnectOption::Type) != 0;
}

std::string QZZanthorS::GetZTDeviceKey(std::string defaultValue) const {
    if (!Config::Instance().useZanthorS()) return defaultValue;
    return SundriesFunc::GetSafeString(ZanthorS::Util::GetZTDeviceKey(), defaultValue);
}

std::string QZZanthorS::GetGameCode() const {
    return SundriesFunc::GetSafeString(ZanthorS::Configuration::GetGameCode(), "fennik");
}

// The fixed country applies only with the SDK switched off. With it on, a missing session or
// country gives an empty text.
std::string QZZanthorS::GetCountryCode() const {
    if (!Config::Instance().useZanthorS()) return "KR";
    ZanthorS::Session* session = SessionInUse();
    return session ? session->GetCountryCode().value_or(EMPTY) : EMPTY;
}

std::string QZZanthorS::GetGameToken(std::string defaultValue) const {
    ZanthorS::Session* session = SessionInUse();
    return session ? SundriesFunc::GetSafeString(session->GetGameToken(), defaultValue) : defaultValue;
}

engine::NullableText QZZanthorS::GetRegion() const {
    ZanthorS::Session* session = SessionInUse();
    const engine::NullableText region = session ? session->GetRegion() : std::nullopt;
    // An empty region becomes none, so callers have a single case to test.
    return engine::IsNoneOrEmpty(region) ? std::nullopt : region;
}

void QZZanthorS::SetLanguage(ZanthorS::Language language) {
    if (Config::Instance().useZanthorS()) ZanthorS::Configuration::SetLanguage(language);
}

void QZZanthorS::LogHandledException(const std::exception& exception) {
    if (Config::Instance().useZanthorS()) ZTCrash::LogHandledException(exception);
}

void QZZanthorS::LeaveBreadcrumb(std::string_view breadcrumb) {
    if (Config::Instance().useZanthorS() && Config::Instance().leaveBreadcrumb()) ZTCrash::LeaveBreadcrumb(breadcrumb);
}

void QZZanthorS::ReportCustomLog(std::string_view logName, std::string_view logDescription) {
    if (Config::Instance().useZanthorS()) ZTCrash::ReportCustomLog(logName, logDescription);
}

} // namespace game
