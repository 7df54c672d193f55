// The logs of the start, the patch, the account and the settings.
#include "core/config/Config.h"
#include "core/time/TimeUtility.h"
#include "engine/base/Saturate.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/AccountPackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"

namespace game {

namespace {

/// Answers the version that the last patch began with. Another version counts its patched files from 0.
std::string RestartCountAfterUpdate() {
    // With nothing saved yet the answer is "0", which differs from a real version, so a first run
    // also starts its count at 0.
    std::string lastVersion = engine::Settings::GetText(ZTLogManager::SavedAppVersionKey, "0");
    // Only the count is written here, the saved version stays as it was. PatchStart stores the new
    // version itself, so a FailedPatch that comes after it finds both versions equal and leaves
    // the count alone.
    if (lastVersion != engine::SystemFacts::Current().applicationVersion)
        engine::Settings::SetInt(ZTLogManager::SavedPatchCountKey, 0);
    return lastVersion;
}

} // namespace

// The start

void ZTLogManager::AppOpen() {
    // std::exchange sets the flag and hands back its old value, so the first call goes on to Send
    // and later ones return here.
    if (std::exchange(m_sendAppOpenLog, true)) return;
    Send(GameLogs::AppOpen, [](ZTLogBuilder& log) { log.AddToMap("BuildName", Config::Instance().fileName()); });
}

void ZTLogManager::AppRestart() {
    Send(GameLogs::AppRestart);
}

// The patch

void ZTLogManager::PatchStart(PatchState patchType) {
    // PatchEnd subtracts this time, so PatchStart has to run first for PatchTime to mean anything.
    m_patchStartTime = TimeUtility::GetEngineTime();
    // This must come before the new version is saved below. The other way round the versions would
    // always match, the count would run on from the last patch and LastAppVersion would show the
    // new version.
    const std::string lastVersion = RestartCountAfterUpdate();
    engine::Settings::SetText(SavedAppVersionKey, engine::SystemFacts::Current().applicationVersion);
    // The lambda refers to locals of this method, so it is valid only while Send runs and must not
    // be kept for later.
    Send(GameLogs::PatchStart, [&](ZTLogBuilder& log) {
        log.AddAppVersion().AddPatchCount().AddToMap("PatchType", patchType).AddToMap("LastAppVersion", lastVersion);
    });
}

void ZTLogManager::PatchContinue(PatchState patchType, std::string_view fileName) {
    // Adding 1.0 makes the sum a double, so a count at the top of the int range can't overflow
    // before ToInt32 turns it back. The new count is stored before the log is filled, so this file
    // is already counted by then.
    engine::Settings::SetInt(SavedPatchCountKey, engine::ToInt32(engine::Settings::GetInt(SavedPatchCountKey) + 1.0));
    Send(GameLogs::PatchContinue, [&](ZTLogBuilder& log) {
        log.AddAppVersion().AddPatchCount().AddToMap("PatchType", patchType).AddToMap("FileName", fileName);
    });
}

void ZTLogManager::PatchEnd(PatchState patchType) {
    const std::int32_t seconds = engine::ToInt32(TimeUtility::GetEngineTime() - m_patchStartTime);
    Send(GameLogs::PatchEnd, [&](ZTLogBuilder& log) {
        log.AddAppVersion().AddPatchCount().AddToMap("PatchType", patchType).AddToMap("PatchTime", seconds);
    });
}

void ZTLogManager::FailedPatch(std::string_view fileName) {
    const std::string lastVersion = RestartCountAfterUpdate();
    Send(GameLogs::FailedPatch, [&](ZTLogBuilder& log) {
        log.AddAppVersion().AddToMap("LastAppVersion", lastVersion).AddPatchCount().AddToMap("FileName", fileName);
    });
}

// The account

void ZTLogManager::OnRecvPreLogin(const PreLoginResponse& reply) {
    if (reply.IsFail() || !reply.IsNew()) return;
    // The user number also goes to Send as text, as in DeleteUserSlot. The other logs here leave
    // that argument out.
    Send(
        GameLogs::Join, [&](ZTLogBuilder& log) { log.AddDeviceID().AddHashed_ChannelUserId(reply.userNo); },
        std::to_string(reply.userNo));
}

void ZTLogManager::OnRecvLogin(const LoginResponse& reply) {
    if (reply.IsFail()) return;
    // The reply brings the player's figures and finished quests into the logs, but the Login log
    // isn't sent from here. That one goes out through Login, which RefreshLogin also calls.
    MyInfo();
    if (!reply.achQIDs.empty()) QuestComplete(reply.achQIDs);
}

void ZTLogManager::RefreshLogin() {
    Login();
    MyInfo();
}

void ZTLogManager::Login() {
    Send(GameLogs::Login, [](ZTLogBuilder& log) {
        log.AddDeviceID().AddLastLoginTime().AddToMap("UserCount", Holder<UserInfoTF>().userSlotCount());
    });
}

void ZTLogManager::MyInfo() {
    Send(GameLogs::MyInfo, [](ZTLogBuilder& log) {
        log.AddMyGold().AddMyCash().AddMyCashPay().AddMyFriendshipPoint().AddMyPVPCoin().AddMyEnergy().AddMyPVPEnergy();
        log.AddTopMedal().AddMyLike().AddBuffList("ArrBuff", TableEnum::StageType::None);
        log.AddMyConsumeItems("ArrMyItem_CharExp", TableEnum::ItemType::Char_Exp)
            .AddMyConsumeItems("ArrMyItem_CharSkillLvUp", TableEnum::ItemType::Char_Skill_Lvup)
            .AddMyConsumeItems("ArrMyItem_CharRankup", TableEnum::ItemType::Char_Rankup)
            .AddMyConsumeItems("ArrMyItem_RandomPickTicket", TableEnum::ItemType::RandomPick_Ticket);
        log.AddSeasonPassInfo().AddMySeasonPoint().AddMyLuckyPoint();
    });
}

void ZTLogManager::UserLevelUp(Record<AccountLevelInfo> levelInfo, Record<EnergyInfo> energyInfo) {
    // The new level is compared with the one still held, so this has to be called before
    // UserInfoTF takes over the reply. With 11 held and 12 in levelInfo the log goes out; once 12
    // is held, nothing is sent.
    if (!levelInfo || !energyInfo || levelInfo->level == Holder<UserInfoTF>().level()) return;
    Send(GameLogs::UserLevelUp, [&](ZTLogBuilder& log) {
        log.AddBeforeLevel().AddLevel(levelInfo->level).AddGetEnergy(energyInfo).AddMaxEnergy(energyInfo);
    });
}

void ZTLogManager::ChannelConnect() {
    Send(GameLogs::ChannelConnect);
}

void ZTLogManager::ChannelDisconnect() {
    Send(GameLogs::ChannelDisconnect);
}

void ZTLogManager::DeleteUserSlot(std::int64_t userNo, std::int32_t targetSlot, std::int32_t remainSlot) {
    const auto fill = [&](ZTLogBuilder& log) {
        log.AddToMap("TargetSlot", targetSlot).AddToMap("RemainSlotCount", remainSlot);
    };
    Send(GameLogs::DeleteUserSlot, fill, std::to_string(userNo));
}

// Nine neighbouring parameters share the type int, so the compiler won't notice two swapped
// arguments. Callers must keep exactly this order.
void ZTLogManager::GameSettings(int setBgm, int setSe, int setKeepScreen, int setGraphic, int setFrame,
                                int setResolution, int setEffect, int setPushNotice, int setPushGame) {
    Send(GameLogs::GameSettings, [&](ZTLogBuilder& log) {
        log.AddToMap("SetBgm", setBgm)
            .AddToMap("SetSe", setSe)
            .AddToMap("SetKeepScreen", setKeepScreen)
            .AddToMap("SetGraphic", setGraphic)
            .AddToMap("SetFrame", setFrame)
            .AddToMap("SetResolution", setResolution)
            .AddToMap("SetEffect", setEffect)
            .AddToMap("SetPushNotice", setPushNotice)
            .AddToMap("SetPushGame", setPushGame);
    });
}

} // namespace game
