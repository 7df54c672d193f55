/*
 * Holds the state of a visit to a friend's lobby, from the server's reply through the likes to the
 * clearing up. The reply fills the account data, finds or creates the friend's medals and items,
 * notes the deck as ids, and last starts the routine that switches the lobby behind a loading
 * screen. Reset gives up the objects and the decoration, DeallocationDeckList the deck and its
 * actor pools. The latter finds medals by id, so it has to run while they can still be found: a
 * medal that is gone yields no pool name, and its pool is left alone.
 */
#include "state/VisitFriendTF.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/ActionCoreMng.h"
#include "core/CustomEventManager.h"
#include "core/time/TimeUtility.h"
#include "core/util/Answer.h"
#include "core/util/GameConfig.h"
#include "engine/objects/Scenes.h"
#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <set>

namespace game {

CLASS_TABLE(VisitFriendTF, METHOD(OnRecvFriendLobby), PROTOCOL_METHOD("FriendLobby", Last),
            METHOD(OnRecvFriendLobbyLikeIt), PROTOCOL_METHOD("FriendLobbyLikeIt", First))

namespace {

// Both serve twice: as text ids when a like is refused here without asking the server, and as the
// codes that tell a server's refusals apart.
constexpr std::string_view LikesUsedUp = "W0060021";
constexpr std::string_view LikedAlready = "W0060022";

/// Its actors' pool has that name. Empty for a medal that isn't there or has no template.
std::string ActorTemplateName(const unique::id& medalID) {
    const GTableMng& tables = GTableMng::Instance();
    const engine::Ref<QZMedal> medal = QZMedal::Search(medalID);
    const THCharList* character = medal ? tables.Key2Item<THCharList>(medal->charListTableID()) : nullptr;
    const THActorTable* actor = character ? tables.Key2Item<THActorTable>(character->actorTableID) : nullptr;
    if (!actor) return {};
    // The name is taken from the loaded object, not from the table's prefabName, so the prefab is
    // loaded merely to read it.
    const engine::Ref<engine::GameObject> loaded = SundriesFunc::LoadAsset<engine::GameObject>(
        SundriesFunc::GetAssetPath(actor->prefabName, ".prefab"), {.usePool = UsePool::No});
    return loaded ? loaded->Name() : "";
}

} // namespace

// The deck holds ids, so the medal is looked up anew at each call; null for a slot out of range or
// a medal that can't be found.
engine::Ref<QZMedal> VisitFriendTF::GetDeckMedal(int slotIndex) const {
    if (slotIndex < 0 || slotIndex >= LobbyTF::deckCount) return nullptr;
    return QZMedal::Search(m_deck[static_cast<size_t>(slotIndex)]);
}

engine::Ref<QZItem> VisitFriendTF::Search(const unique::id& uniqueID) const {
    for (const engine::Ref<QZItem>& item : m_items)
        if (item && item->uniqueID() == uniqueID) return item;
    return nullptr;
}

void VisitFriendTF::OnRecvFriendLobby(const FriendLobbyResponse& response) {
    // Checked before anything is stored, so a refused or late reply leaves the previous state
    // whole and starts no loading screen.
    if (response.IsFail() || !response.accountInfo || HttpRequest::SceneOfReply().IsOver()) return;
    const FriendLobbyResponse::AccountInfo& account = *response.accountInfo;
    m_userNo = account.userNo;
    m_userName = account.nick.Get();
    m_level = account.level;
    m_userPartsData = UserPartsData::FromText(account.avatarInfo);
    m_frameID = account.frameID;
    m_titleMedalNo = account.titleMedalNo;
    m_introMessage = account.introMessage.Get();
    m_fromLikeIt = response.fromLikeIt;
    m_initLikeItTime = response.initLikeItTime;
    m_tier = response.tier;
    m_point = response.point;
    m_possibleLikeIt = response.possibleLikeIt;

    // An object already known under the friend's number is reused as it is, without applying the
    // new info. Only one created here becomes a child of this owner, and Reset relies on that
    // parent to know what it may remove. The search of the list keeps a repeated reply from adding
    // an object twice.
    const auto keep = [this]<class T>(std::vector<engine::Ref<T>>& list, std::int64_t number, const auto& info) {
        engine::Ref<T> object = T::Search({m_userNo, number});
        if (!object && (object = T::Create(m_userNo, info, false))) object->Owner().SetParent(&Owner());
        if (object && std::ranges::find(list, object) == list.end()) list.push_back(object);
    };
    for (const std::shared_ptr<MedalInfo>& info : response.medals)
        keep(m_medals, info->medalNo, *info);
    // Only the first deck counts. Without one, each slot gets the friend's number with medal
    // number 0.
    for (size_t slot = 0; slot < m_deck.size(); ++slot)
        m_deck[slot] = {m_userNo, response.userDeckInfo.empty() ? 0 : response.userDeckInfo.front()->medals[slot]};
    for (const std::shared_ptr<ItemInfo>& info : response.items)
        if (info->IsWearable()) keep(m_items, info->isn, *info);

    m_lobbyDeco = ReadLobbyDeco(m_tier, account.lobbyData);
    // Started last, so that whoever reacts to the switch finds the visit's data complete.
    StartRoutine(SendVisitFriendLobbyEvent());
}

engine::Routine VisitFriendTF::SendVisitFriendLobbyEvent() {
    const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager();
    const auto hasAppeared = Answer<bool>::Make();
    co_await loading->ShowLoadingScreenAsync(engine::Scenes::Active().Name(), hasAppeared->Is(true));
    // Holds the events back until the screen has reported that it is showing, so the lobby changes
    // behind it.
    co_await hasAppeared;
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::SwitchLobbyFrame, {{"isVisit", true}});
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::LobbyOnVisitFriendLobby);
    loading->HideLoadingScreen();
}

// Refuses locally when the day's likes are spent or this friend can't be liked; if both hold, the
// text is LikedAlready. The callback gets false then, and otherwise the request's result.
void VisitFriendTF::RequestLikeIt(std::function<void(bool succeeded)> callback) {
    const bool hasLikesLeft = Holder<UserInfoTF>().likeItCount() < SundriesFunc::GetGameConfigInt("LOBBY_LIKE_USER");
    if (!hasLikesLeft || !m_possibleLikeIt) {
        ShowWhenLikesReturn(m_possibleLikeIt ? LikesUsedUp : LikedAlready);
        if (callback) callback(false);
        return;
    }
    FriendLobbyLikeItRequest request;
    request.targetUserNo = m_userNo;
    SessionManager::Instance().RequestHttpPost(request,
                                               [self = engine::Ref(this), callback = std::move(callback)](bool result) {
                                                   // The object may be gone when the answer comes,
                                                   // hence the test of self; the callback runs
                                                   // regardless. After a failure the flag stays, so the
                                                   // player can try again.
                                                   if (result && self) self->m_possibleLikeIt = false;
                                                   if (callback) callback(result);
                                               });
}

void VisitFriendTF::OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response) {
    if (response.IsSuccess())
        m_fromLikeIt = response.fromLikeItCount;
    else if (response.desc == LikesUsedUp)
        ShowWhenLikesReturn("LIKE_TODAY_OVER");
    else if (response.desc == LikedAlready)
        ShowWhenLikesReturn("LIKE_DUPLICATION");
}

void VisitFriendTF::ShowWhenLikesReturn(std::string_view textId) const {
    const std::int64_t now = ServerNow();
    // The larger of the two times keeps the wait from going negative: with a return at 1000, a now
    // of 940 gives 60, and a now of 1060 gives 0.
    const std::string time = TimeUtility::GetShortTimeString(std::max(m_initLikeItTime, now) - now);
    MessageBox::Refuse("", StringMng::Instance().GetFormattedString(textId, time));
}

void VisitFriendTF::Reset() {
    m_lobbyDeco.clear();
    // The lists also hold what the visit only found, a medal that the friend lends for instance. Its holder may have
    // released that by now, and the pool handed it out as one of the player's own.
    const auto isHeldHere = [this](const auto& object) { return object && object->Owner().Parent().Get() == &Owner(); };
    // The list is emptied before the first removal. The friend's title medal leaves the list too
    // but is not removed, so it outlives the visit.
    for (const engine::Ref<QZMedal>& medal : std::exchange(m_medals, {}))
        if (isHeldHere(medal) && medal->uniqueID() != unique::id(m_userNo, m_titleMedalNo)) QZMedal::Remove(medal);
    for (const engine::Ref<QZItem>& item : std::exchange(m_items, {}))
        if (isHeldHere(item)) QZItem::Remove(item);
}

void VisitFriendTF::DeallocationDeckList() {
    std::set<std::string> stillNeeded;
    // Gathered first, since both lobbies can share a template: if the player's deck uses A and B
    // and the friend's B and C, only C is deallocated.
    for (const unique::id& medal : Holder<DeckTF>().GetLobbyDeck())
        stillNeeded.insert(ActorTemplateName(medal));
    for (const unique::id& medal : std::exchange(m_deck, {})) {
        const std::string name = ActorTemplateName(medal);
        if (!name.empty() && !stillNeeded.contains(name)) ObjectPoolMng::Instance().Deallocation(name);
    }
    ActionCoreMng::Instance().FlushWaitDelete();
}

} // namespace game
