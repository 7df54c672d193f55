// The room of a live match: its users, and the medals, items and units that are made of their decks.

#include "battle/pvp/RelayControlTF.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "core/util/SafeGet.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/NetworkUtility.h"
#include "records/server/PvpRecords.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <set>

namespace game {

namespace {

const stRoomUserInfo* FindRoomUser(const std::vector<stRoomUserInfo>& users, auto isMeant) {
    const auto found = std::ranges::find_if(users, isMeant);
    return found == users.end() ? nullptr : &*found;
}

/// The relay may know stages that this client's tables don't have yet.
bool HasStage(std::int32_t stageID) {
    const THStageList* stage = GTableMng::Instance().Key2Item<THStageList>(stageID);
    return stage && GTableMng::Instance().ExistKey<THStageTable>(stage->stageTableID);
}

} // namespace

// The users

const stRoomUserInfo* RelayControlTF::GetRoomUserInfo(std::int64_t userNo) const {
    return FindRoomUser(listRoomUserInfo, [=](const stRoomUserInfo& user) { return user.userNo == userNo; });
}

const stRoomUserInfo* RelayControlTF::GetRoomUserInfoByTeam(std::int32_t team) const {
    return FindRoomUser(listRoomUserInfo, [=](const stRoomUserInfo& user) { return user.team == team; });
}

const stRoomUserInfo* RelayControlTF::GetOtherRoomUserInfo() const {
    return FindRoomUser(listRoomUserInfo, [](const stRoomUserInfo& user) { return user.userNo != UserInfoTF::usn; });
}

void RelayControlTF::OnRecvJoinRoom(const ResJoinRoom& message) {
    listRoomUserInfo = message.roomUsers;
    isRoomOwner = message.roomInfo.roomOwnerUserNo == UserInfoTF::usn;
    if (isRoomOwner) SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer).SendPacket(ReqStartGame());
}

void RelayControlTF::OnRecvUserLeaveRoom(const ResUserLeaveRoom& message) {
    std::optional<std::int32_t> leavingTeam;
    for (const stRoomUserInfo& user : std::exchange(listRoomUserInfo, message.roomUsers))
        if (!IsConnectedUser(user.userNo)) leavingTeam = user.team;
    if (!leavingTeam || currentSessionState != SessionState::Doing) return;
    // Once the match is decided, the winner may be the first to leave, while this side still counts who stands.
    if (Holder<BattleRuleTF>().battleEndInTrigger) return;

    for (const engine::Ref<QZActor>& actor : QZActor::Actors(Association<QZActor>::listObject))
        if (IsInPlay(actor) && actor->usingType() == UsingType::Battle && actor->stateBase()->team == leavingTeam &&
            !actor->IsState(ActionState::Die)) // the fallen would count as killed twice
            actor->CmdDie("", {.checkDieSkill = false});
}

// The start

/// True when this player is in the room, and each user has one of the two teams alone.
bool RelayControlTF::IsRoomPlayable() const {
    std::set<std::int32_t> freeTeams{0, 1};
    std::set<std::int64_t> users;
    for (const stRoomUserInfo& user : listRoomUserInfo)
        if (freeTeams.erase(user.team) == 0 || !users.insert(user.userNo).second) return false;
    return users.contains(UserInfoTF::usn);
}

void RelayControlTF::OnRecvStartGame(const ResStartGame& message) {
    if (needRestoreAndDestroy) return; // a second set of copies would push the player's own medals out for good
    const bool isRoomPlayable = IsRoomPlayable();
    if (!isRoomPlayable || !HasStage(message.roomInfo.stageID)) {
        const ResultEnum fault =
            isRoomPlayable ? ResultEnum::FAILED_NOT_EXISTS_STAGE_BASE_INFO : ResultEnum::FAILED_INVALID_ROOM_STATUS;
        ShowEnd({.command = "ResStartGame", .code = engine::EnumText(fault)});
        return Disconnect();
    }

    ChangeSessionState(SessionState::BeginMatching);
    Holder<StageTF>().SetStageIDWithOwnerUserNo(message.roomInfo.stageID, 0);
    QZActor::localPlayerTeam = GetRoomUserInfo(UserInfoTF::usn)->team;
    playerCount = static_cast<std::int32_t>(listRoomUserInfo.size());
    for (const stRoomUserInfo& user : listRoomUserInfo)
        CreateMedalAndItem(user, user.team == QZActor::localPlayerTeam);
    if (matchType == MatchType::InvitationFriendMatch) RemoveFriendlyConnectInfo(AllUsers);
    UI::Manager::LoadSceneAsync("BattleScene");
    startGameFirst = true;
}

// The decks

void RelayControlTF::CreateMedalAndItem(const stRoomUserInfo& user, bool isLocalTeam) {
    using NetworkUtility::ReplaceProtoBufPacketToClass;
    std::set<std::int64_t> itemsMade;
    for (const stItemInfo& info : user.items) {
        if (!itemsMade.insert(info.isn).second) continue;
        if (const auto item =
                OneTimeObjects::MakeCopy<QZItem>({user.userNo, info.isn}, ReplaceProtoBufPacketToClass<ItemInfo>(info)))
            AddOnetimeObject(item->Owner());
    }

    const Deck emptyDeck(BattleDeckTF::deckCount);
    Deck deck = emptyDeck;
    for (const stMedalInfo& info : user.medals) {
        const unique::id id{user.userNo, info.medalNo};
        if (info.slot < 1 || info.slot > BattleDeckTF::deckCount || std::ranges::count(deck, id) > 0) continue;
        const auto medal =
            OneTimeObjects::MakeCopy<QZMedal>(id, ReplaceProtoBufPacketToClass<PVPTargetUserDetail::Medal>(info));
        if (!medal) continue;
        deck[static_cast<size_t>(info.slot - 1)] = id;
        AddOnetimeObject(medal->Owner());
    }

    if (isLocalTeam) {
        DeckTF& decks = Holder<DeckTF>();
        m_oneTimeObjects.BorrowDeck(decks.GetCurrentDeckHelper(), deck);
        m_oneTimeObjects.BorrowDeck(decks.GetSyncPVPDeckHelper(), deck);
    }
    dicEnemyDeck[user.team] = isLocalTeam ? emptyDeck : deck;
    needRestoreAndDestroy = true;
}

void RelayControlTF::ClearDeck() {
    if (!std::exchange(needRestoreAndDestroy, false)) return;
    m_oneTimeObjects.Clear();
    dicEnemyDeck.clear();
}

unique::id RelayControlTF::GetPlayerDeck(std::int32_t team, std::int32_t deckIndex) const {
    if (team == QZActor::localPlayerTeam) return SundriesFunc::SafeGet(Holder<DeckTF>().GetSyncPVPDeck(), deckIndex);
    const auto deck = dicEnemyDeck.find(team);
    return deck == dicEnemyDeck.end() ? unique::id::zero : SundriesFunc::SafeGet(deck->second, deckIndex);
}

// The other team's units

std::vector<RelayControlTF::EnemySlot> RelayControlTF::EnemySlots() const {
    std::vector<EnemySlot> slots;
    for (const auto& [team, deck] : dicEnemyDeck)
        for (std::int32_t index = 0; const unique::id& medal : deck)
            slots.push_back({team, index++, medal});
    return slots;
}

/// Gives the unit the names by which its own side knows it.
void RelayControlTF::AdoptEnemy(const engine::Ref<QZActor>& actor, const EnemySlot& slot) {
    if (!actor) return;
    actor->SetShortUniqueID(0);
    actor->SetUniqueID(slot.medal);
    actor->dontDestroyImmediate = true;
    actor->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(slot.index, slot.team));
}

engine::Routine RelayControlTF::InitializePlayerDeck() {
    for (const EnemySlot& slot : EnemySlots()) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(slot.medal);
        if (!medal) continue;
        AdoptEnemy(QZActor::CreateActor(*medal, {.defaultTeam = slot.team}), slot);
        co_await engine::NextFrame();
    }
}

engine::Routine RelayControlTF::InitializePlayerDeckAsync() {
    for (const EnemySlot& slot : EnemySlots())
        if (const engine::Ref<QZMedal> medal = QZMedal::Search(slot.medal))
            co_await QZActor::CreateActorAsync(*medal, {.defaultTeam = slot.team},
                                               [slot](const engine::Ref<QZActor>& actor) { AdoptEnemy(actor, slot); });
}

} // namespace game
