// What a stage costs, and the stage holder's requests with their replies.
#include "state/stages/StageTF.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleStart.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "screens/medal/inventory/BatteryPopup.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/events/EventTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

// Both reply handlers that start a battle give the local player this team.
constexpr std::int32_t TeamInStages = 1;

/// The number of the player's stack of that item; 0 without one.
std::int64_t OwnedItemNumber(std::int32_t itemID) {
    // Without an inventory or without the item the answer is 0, and RequestStartStage sends that 0
    // on as the item's number.
    const engine::Ref<ItemInven> items = InvenTF::Items();
    const engine::Ref<QZItem> item = items ? items->SearchByItemID(itemID) : nullptr;
    return item ? item->uniqueID().osn : 0;
}

} // namespace

std::int32_t StageTF::GetTicketCount(std::int32_t stageID, bool useOverload) {
    return GetTicketCount(GTableMng::Instance().Key2Item<THStageList>(stageID), useOverload);
}

// A running discount replaces the stage's own cost; it isn't subtracted from it. The overload
// multiple applies afterwards: a cost of 10, an event value of 5 and a multiple of 3 make 15.
// Without a stage or the event holder the cost is 0.
std::int32_t StageTF::GetTicketCount(const THStageList* stage, bool useOverload) {
    const engine::Ref<EventTF> events = FindHolder<EventTF>();
    if (!stage || !events) return 0;
    const std::shared_ptr<EventInfo> discount = events->GetFirstDoingEvent_TicketDiscount(stage->key);
    const std::int64_t cost = discount ? discount->eventValue : stage->requireTicketCount;
    const std::int64_t multiple = useOverload ? GetOverloadMultiple(stage) : 1;
    // The product is formed in 64 bits and clamped, so 2,000,000,000 times 2 becomes INT32_MAX
    // instead of wrapping.
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(cost * multiple, INT32_MIN, INT32_MAX));
}

// The multiple is the useValue of the stage's overload item; 1, which leaves the cost alone, when
// there is no stage or no such item.
std::int32_t StageTF::GetOverloadMultiple(const THStageList* stage) {
    const THItemList* item = stage ? GTableMng::Instance().Key2Item<THItemList>(stage->overloadItemID) : nullptr;
    return item ? item->useValue : 1;
}

// A stage without a ticket type always passes. Energy is checked with false as the last argument,
// because a lack of it is answered here by opening the battery popup.
bool StageTF::CheckTicketCount(const THStageList& stage, bool useOverload) {
    const auto ticket = static_cast<WealthType>(stage.requireTicketType);
    if (ticket == WealthType::None) return true;
    const std::int32_t cost = GetTicketCount(&stage, useOverload);
    if (ticket != WealthType::Energy) return WealthTF::CheckWealthToUse(ticket, cost, true);
    if (WealthTF::CheckWealthToUse(ticket, cost, false)) return true;
    BatteryPopup::OpenMine();
    return false;
}

// The kind of request follows the chosen stage, not the id passed in, so the stage has to be
// chosen first. The callback is moved into the request, which works because just one of the two
// branches posts.
void StageTF::RequestPossibleStage(std::int32_t stageListTableID, ResultCallback callback) {
    const auto post = [&](auto request) {
        request.stageID = stageListTableID;
        SessionManager::Instance().RequestHttpPost(request, std::move(callback));
    };
    if (IsStandAlone(CurrentStageType()))
        post(PossibleStageForNewMedalRequest());
    else
        post(PossibleStageRequest());
}

template <class Request>
Request StageTF::MakeStartRequest() {
    const DeckTF::Deck& deck = Holder<DeckTF>().GetCurrentDeck();
    // The reset has to come before the loop, which takes a friend index of 0 to mean that no
    // friend's medal has been found yet.
    ResetFriendInfo();
    DeckSlots slots{};
    for (std::size_t index = 0; index < std::min(slots.size(), deck.size()); ++index) {
        const unique::id& medal = deck[index];
        slots[index] = medal.osn;
        // The first medal that belongs to another user counts as the friend's; later ones are sent
        // as plain slots. The friend's slot counts from 1: a foreign medal at index 2 is sent as
        // slot 3. Zero ids are passed over, as their owner isn't the player either.
        if (m_friendDeckIndex == 0 && medal != unique::id::zero && medal.usn != UserInfoTF::usn)
            SetFriendInfo(medal.usn, static_cast<std::int32_t>(index) + 1);
    }

    Request request;
    request.stageID = m_stageID;
    SetDeckSlots(request, slots);
    request.friendUserNo = m_friendUsn;
    request.friendSlotNo = m_friendDeckIndex;
    return request;
}

void StageTF::RequestStartStage(bool useOverload, ResultCallback result) {
    auto request = MakeStartRequest<StartStageRequest>();
    // The owner is sent for wanted stages only.
    if (CurrentStageType() == StageType::Wanted) request.ownerUserNo = m_ownerUserNo;
    if (const THStageList* stage = CurrentStage(); stage && useOverload)
        request.overloadItemISN = OwnedItemNumber(stage->overloadItemID);
    BattleStart::Request(request, std::move(result));
}

// Sends the stage alone: no deck is read, and the friend's data stay untouched.
void StageTF::RequestStartStageForStandAlone(ResultCallback result) const {
    StartStageForNewMedalRequest request;
    request.stageID = m_stageID;
    BattleStart::Request(request, std::move(result));
}

void StageTF::RequestMurrowTrainStart(ResultCallback result) {
    BattleStart::Request(MakeStartRequest<MurrowTrainStartRequest>(), std::move(result));
}

void StageTF::OnRecvPossibleStage(const PossibleStageResponse& response) {
    if (!response.IsSuccess()) return;
    // Only status 0 opens the stage's area, while the expected characters are replaced on every
    // successful reply.
    if (response.status == 0) UnlockArea(GetAreaID(response.stageID));
    m_expectedCharacters = response.qzps;
}

void StageTF::OnRecvStartStage() {
    QZActor::localPlayerTeam = TeamInStages;
}

void StageTF::OnRecvMurrowTrainStart(const MurrowTrainStartResponse& response) {
    if (!response.IsSuccess()) return;
    QZActor::localPlayerTeam = TeamInStages;
    // The stage comes from the reply, not from the player's choice, and has no owner. It must be
    // set before the battle scene is loaded, since CurrentStage reads it.
    SetStageIDWithOwnerUserNo(response.stageID, 0);
    UI::Manager::LoadSceneAsync("BattleScene");
}

// A failed reply keeps the friend's data and the saved difficulty.
void StageTF::OnRecvFinishStage(const FinishStageResponse& response) {
    if (!response.IsSuccess()) return;
    ResetFriendInfo();
    SaveWeeklyDungeonDifficulty();
}

} // namespace game
