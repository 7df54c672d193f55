#include "state/UserInfoTF.h"

#include "battle/actors/QZActor.h"
#include "core/config/Config.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "core/util/GameConfig.h"
#include "engine/platform/SystemFacts.h"
#include "logs/MarketingLogManager.h"
#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/ResponseBundles.h"
#include "records/RecordLists.h"
#include "records/server/ListForms.h"
#include "records/server/PvpRecords.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/LobbyRows.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

// clang-format off
CLASS_TABLE(UserInfoTF,
    METHOD(OnRecvPreLogin), PROTOCOL_METHOD("PreLogin", First),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", Last),
    METHOD(OnRecvAttendanceInfo), PROTOCOL_METHOD("AttendanceInfo", First),
    METHOD(OnRecvQuestReward), PROTOCOL_METHOD("GetQuestReward", First),
    METHOD(OnRecvCompleteQuest), PROTOCOL_METHOD("CompleteQuest", Last),
    METHOD(OnRecvCreateUserCharacter), PROTOCOL_METHOD("CustomUserCharacter", Tenth),
    METHOD(OnRecvChangeUserCharacter), PROTOCOL_METHOD("ChangeUserCharacter", First),
    METHOD(OnRecvUnlockUserCharPart), PROTOCOL_METHOD("UnlockUserCharParts", Second),
    METHOD(OnRecvChangeUserIntroMessage), PROTOCOL_METHOD("ChangeUserIntroMessage", First),
    METHOD(OnRecvChangeNickName), PROTOCOL_METHOD("ChangeUserNick", First),
    METHOD(OnRecvCustomUserLobby), PROTOCOL_METHOD("CustomUserLobby", Tenth),
    METHOD(OnRecvUnlockUserLobbyPart), PROTOCOL_METHOD("UnlockUserLobbyPart", Tenth),
    METHOD(OnRecvFriendLobby), PROTOCOL_METHOD("FriendLobby", First),
    METHOD(OnRecvFriendLobbyLikeIt), PROTOCOL_METHOD("FriendLobbyLikeIt", First),
    METHOD(OnRecvFinishAsyncPvP), PROTOCOL_METHOD("NonSyncPVPFinish", First),
        PROTOCOL_METHOD("NonSyncPVPEnterLobby", First),
        PROTOCOL_METHOD("SyncPVPEnterLobby", First),
    METHOD(onRecvChangeUserThumbnailFrame), PROTOCOL_METHOD("ChangeUserFrame", First),
    METHOD(OnRecvUnlockUserFrameParts), PROTOCOL_METHOD("UnlockUserFrameParts", First))
// clang-format on

namespace {

/// Null without a rank.
std::shared_ptr<PVPUserRank> OwnRank() {
    const engine::Ref<PvPStageTF> pvp = FindHolder<PvPStageTF>();
    return pvp ? pvp->myRankInfo() : nullptr;
}

std::shared_ptr<PVPTargetUserDetail::Medal> DescribeMedal(const QZMedal& medal, int slot) {
    const auto info = std::make_shared<PVPTargetUserDetail::Medal>();
    info->slot = slot;
    info->medalNo = medal.uniqueID().osn;
    info->fennikID = medal.charListTableID();
    info->lv = medal.level();
    info->exp = medal.exp();
    info->rank = medal.curRank();
    info->bRank = medal.baseRank();
    info->skills = ListForms::DottedNumbers(medal.skills());
    info->skillp = medal.totalSkillPoint();
    info->eSlot = medal.equipIsn.osn;
    info->sSlot = medal.soulIsn.osn;
    return info;
}

std::shared_ptr<ItemInfo> DescribeEquipment(const engine::Ref<QZItem>& item) {
    if (!item) return nullptr;
    const auto info = std::make_shared<ItemInfo>();
    info->isn = item->uniqueID().osn;
    info->itemID = item->itemID();
    info->equipYN = item->isEquipped;
    info->encLv = item->grade();
    info->opt = ListForms::DottedNumbers(item->optionData());
    return info;
}

} // namespace

void UserInfoTF::OnCreate() {
    ListeningComponent::OnCreate();
    preLogin = false;
}

void UserInfoTF::ResetAccount() {
    usn = 0;
    login = false;
    m_dk4a.clear();
    m_userSlots = {};
}

void UserInfoTF::RemoveUserSlot(int slot) {
    std::erase(m_userSlots, GetUserSlot(slot));
}

std::shared_ptr<UserSlot> UserInfoTF::GetUserSlot(int slot) const {
    return FindRecord(m_userSlots, slot, &UserSlot::slot);
}

// The profile

std::int32_t UserInfoTF::NickNameLengthMin() {
    return SundriesFunc::GetGameConfigInt("NICKNAME_MIN");
}

std::int32_t UserInfoTF::NickNameLengthMax() {
    return SundriesFunc::GetGameConfigInt("NICKNAME_MAX");
}

std::optional<std::string> UserInfoTF::CheckNickNameIsAvailable(std::string_view name) const {
    const TextRules rules{.minCharacterLength = NickNameLengthMin(),
                          .maxCharacterLength = NickNameLengthMax(),
                          .checkSame = true,
                          .checkWhiteSpace = true};
    std::string errorCode;
    if (StringMng::Instance().IsAvaliable(m_userName, name, rules, errorCode)) return std::nullopt;
    return errorCode;
}

engine::Ref<QZActor> UserInfoTF::CreateUserCharacter(const ActorOptions& options) const {
    return QZActor::CreateUserCharacter(m_userPartsData, options);
}

engine::Routine UserInfoTF::CreateUserCharacterAsync(const ActorOptions& options,
                                                     QZActor::OnCreateActorAsync onComplete) const {
    return QZActor::CreateUserCharacterAsync(m_userPartsData, options, std::move(onComplete));
}

void UserInfoTF::SetBlockUserParts(TableEnum::Parts parts, bool block) {
    if (block)
        m_blockPartsData.insert(parts);
    else
        m_blockPartsData.erase(parts);
}

std::int32_t UserInfoTF::GetLobbyDecoId(std::string_view place) const {
    const auto found = m_lobbyDeco.find(place);
    return found == m_lobbyDeco.end() ? 0 : found->second;
}

void UserInfoTF::SetOwnLobby(std::string_view lobbyData) {
    const std::shared_ptr<PVPUserRank> rank = OwnRank();
    SetLobbyCustomize(rank ? rank->tier : 0, lobbyData);
}

// The level

void UserInfoTF::SetUserLevel(std::int32_t level, std::int64_t exp) {
    const bool hasMissedRise = m_prevLevel != m_level && m_levelScene.IsOver();
    if (m_prevLevel == -1)
        m_prevLevel = level;
    else if (!hasMissedRise)
        m_prevLevel = m_level;
    if (m_level != level) m_levelScene = HttpRequest::SceneOfReply();
    m_level = level;
    m_experience = exp;
    RefreshExperience();
}

void UserInfoTF::RefreshExperience() {
    const GTable* levels = GTableMng::Instance().GetTable<THUserLevel>();
    if (!levels || m_level < 0 || m_level > levels->itemCount()) return;
    const auto endOf = [&](std::int32_t level) {
        const THUserLevel* row = levels->Key2Item<THUserLevel>(level);
        return row ? row->userLevelExp : 0;
    };
    m_prevExperience = endOf(m_level - 1);
    m_nextExperience = endOf(m_level);
}

bool UserInfoTF::CheckLevelUpAndShowUI(Callback onClose) {
    m_checkLevelUpPopup = false;
    if (m_prevLevel == -1 || m_prevLevel == m_level) {
        if (onClose) onClose();
        FinishLevelUpCheck();
        return false;
    }
    StartRoutine(OpenWatchLevelupUI(std::move(onClose)));
    MarketingLogManager::Instance().CallEvent(TableEnum::eventLog::level_achieved);
    MarketingLogManager::Instance().CheckEvent(TableEnum::goalValueType::UserLevel, {m_level});
    return true;
}

void UserInfoTF::FinishLevelUpCheck() {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (quests && quests->HasPlayingTutorialQuestTrigger()) m_checkLevelUpPopup = true;
}

engine::Routine UserInfoTF::OpenWatchLevelupUI(Callback closeViewCallback) {
    const CurrentScene scene;
    const std::int32_t shownLevel = m_level;
    const engine::Ref<ViewController> view =
        co_await CreateUIViewAsyncOperation<ViewController>::Start("WatchLevelupUI");
    if (view) {
        view->Open();
        co_await WaitLevelupUIAnim(view);
    } else {
        FinishLevelUpCheck();
    }
    co_await UntilClosed(view, scene);
    if (scene.IsOver()) co_return; // the next reward brings this level again
    // Not every reward brings a level, and those without one would show this one again.
    if (m_level == shownLevel) m_prevLevel = m_level;
    // Also without the screen: rewards that follow wait for this.
    if (closeViewCallback) closeViewCallback();
}

engine::Routine UserInfoTF::WaitLevelupUIAnim(engine::Ref<View> uiView) {
    const engine::Ref<AnimationPlayer> animations = uiView ? uiView->Owner().GetComponent<AnimationPlayer>() : nullptr;
    while (animations && animations->isPlaying())
        co_await engine::WaitSeconds(0.1f);
    FinishLevelUpCheck();
    co_await engine::NextFrame();
}

// The player as an opponent

std::shared_ptr<PVPUserInfo> UserInfoTF::CreateLocalUserCurrentPvPInfo() const {
    const auto info = std::make_shared<PVPUserInfo>();
    info->userNo = usn;
    info->nick = Base64String::FromText(m_userName);
    info->level = m_level;
    info->rankInfo = OwnRank();
    info->userTag = m_userTag;
    info->avatarInfo = m_userPartsData.ToString();
    info->frameID = m_userThumbnailFrameID;
    return info;
}

std::shared_ptr<PVPTargetUserDetail> UserInfoTF::CreateLocalUserCurrentUserDetailInfo() const {
    const auto detail = std::make_shared<PVPTargetUserDetail>();
    detail->userNo = usn;
    for (const unique::id& id : Holder<DeckTF>().GetCurrentDeck()) {
        const engine::Ref<QZMedal> medal = InvenTF::Medals()->Search(id);
        detail->medals.push_back(medal ? DescribeMedal(*medal, static_cast<int>(detail->medals.size())) : nullptr);
        if (medal && medal->equipIsn != unique::id::zero)
            detail->items.push_back(DescribeEquipment(InvenTF::Items()->Search(medal->equipIsn)));
    }
    return detail;
}

// Requests

void UserInfoTF::RequestIamAlive(Callback callback) {
    const TimeManager& time = *TimeManager::Instance();
    const bool isDue = m_lastSendAlivePacketTime == 0 || !time.IsToday(m_lastSendAlivePacketTime);
    if (Config::isEditor() || m_sendAlivePacket || !login || !isDue) {
        if (callback) callback();
        return;
    }
    m_sendAlivePacket = true;
    IamAliveRequest request;
    request.cID = Plugins::zanthorS().clientID();
    request.dID = Plugins::zanthorS().GetZTDeviceKey("none");
    request.userLv = m_level;
    request.de = engine::SystemFacts::Current().deviceModel;
    SessionManager::Instance().RequestHttpPost<IamAliveResponse>(
        request, [self = engine::Ref(this), callback = std::move(callback)](bool result, const auto& response) {
            if (callback) callback();
            // Every reply asks for it again, so one that has failed isn't sent a second time.
            if (!self || !result) return;
            self->m_sendAlivePacket = false;
            self->m_lastSendAlivePacketTime = response.now != 0 ? response.now : ServerNow();
        });
}

void UserInfoTF::RequestAccessReward(bool forcibly, Callback callback) {
    SessionManager::Instance().RequestHttpPostWithCooltime(forcibly, AccessRewardRequest(),
                                                           [callback = std::move(callback)](const HttpRequestResult&) {
                                                               if (callback) callback();
                                                           });
}

void UserInfoTF::RequestLogout(Callback callback) {
    LogoutRequest request;
    request.pID = Plugins::zanthorS().clientID();
    SessionManager::Instance().RequestHttpPost(request, [callback = std::move(callback)](bool result) {
        if (result && callback) callback();
    });
}

// Replies

void UserInfoTF::OnRecvPreLogin(const PreLoginResponse& response) {
    if (response.IsFail()) return;
    m_userTag = response.userTag;
    usn = response.userNo;
    login = false;
    preLogin = true;
    UserPlayerPrefs::Load(m_userTag);
}

void UserInfoTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsFail() || !response.accountInfo) return;
    const LoginAccountInfo& account = *response.accountInfo;
    m_lastLoginTime = account.lastLoginTime;
    m_userType = static_cast<UserType>(account.userType);
    login = true;
    m_fq = response.fq;
    SetUserLevel(account.level, account.exp);
    m_userName = account.nick.Get();
    m_introMessage = account.introMessage.Get();
    m_userPartsData = UserPartsData::FromText(account.avatarInfo);
    m_userThumbnailFrameID = account.frameID;
    if (response.userLikeItInfo) SetLikeItInfo(*response.userLikeItInfo);
    SetOwnLobby(account.lobbyData);
}

void UserInfoTF::OnRecvAttendanceInfo(const GetAttendanceInfoResponse& response) {
    if (response.IsSuccess()) m_fq = response.fq;
}

void UserInfoTF::OnRecvQuestReward(const UserLevelResponseBundle& response) {
    if (response.IsSuccess() && response.lvInfo) SetUserLevel(response.lvInfo->level, response.lvInfo->exp);
}

void UserInfoTF::OnRecvCompleteQuest(const UserLevelResponseBundle& response) {
    if (response.IsFail() || !response.lvInfo) return;
    SetUserLevel(response.lvInfo->level, response.lvInfo->exp);
    CheckLevelUpAndShowUI();
}

void UserInfoTF::OnRecvCreateUserCharacter(const CreateUserCharacterResponse& response) {
    if (response.IsFail()) return;
    m_userName = response.newNick.Get();
    if (const auto& made = response.userCharacterInfo)
        m_userPartsData = {made->charID, made->hair,  made->eye, made->top,
                           made->bottom, made->shoes, made->cap, made->glasses};
}

void UserInfoTF::OnRecvChangeUserCharacter(const ChangeUserCharacterResponse& response) {
    if (response.IsSuccess()) m_userPartsData = UserPartsData::FromText(response.characterInfo);
}

void UserInfoTF::OnRecvUnlockUserCharPart(const UnlockUserCharPartsResponse& response) {
    if (response.IsSuccess()) m_userPartsData = UserPartsData::FromText(response.characterInfo);
}

void UserInfoTF::OnRecvChangeUserIntroMessage(const ChangeUserIntroMessageResponse& response) {
    if (response.IsSuccess()) m_introMessage = response.newIntroMessage.Get();
}

void UserInfoTF::OnRecvChangeNickName(const ChangeUserNickResponse& response) {
    if (response.IsSuccess()) m_userName = response.newNick.Get();
}

void UserInfoTF::OnRecvCustomUserLobby(const CustomUserLobbyResponse& response) {
    if (response.IsSuccess()) SetOwnLobby(response.lobbyData);
}

void UserInfoTF::OnRecvUnlockUserLobbyPart(const UnlockUserLobbyPartResponse& response) {
    if (response.IsSuccess()) SetOwnLobby(response.lobbyData);
}

void UserInfoTF::OnRecvFriendLobby(const FriendLobbyResponse& response) {
    if (response.IsSuccess()) m_likeItCount = response.likeItCount;
}

void UserInfoTF::OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response) {
    if (response.IsSuccess()) m_likeItCount = response.likeItCount;
}

void UserInfoTF::OnRecvFinishAsyncPvP(const MyRankInfoResponse& response) {
    if (response.IsSuccess() && response.nsMyRankInfo) ChangeLobbyTierData(response.nsMyRankInfo->tier);
}

void UserInfoTF::onRecvChangeUserThumbnailFrame(const ChangeUserFrameResponse& response) {
    if (response.IsSuccess()) m_userThumbnailFrameID = response.frameID;
}

void UserInfoTF::OnRecvUnlockUserFrameParts(const UnlockUserFramePartsResponse& response) {
    if (response.IsSuccess() && response.item) m_userThumbnailFrameID = response.item->itemID;
}

} // namespace game
