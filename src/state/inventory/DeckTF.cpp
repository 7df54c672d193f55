#include "state/inventory/DeckTF.h"

#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/stages/StageTF.h"
#include "tables/rows/RuleGetters.h"

namespace game {

// clang-format off
CLASS_TABLE(DeckTF,
    METHOD(OnReceiveDecks), PROTOCOL_METHOD("ChangeLobbyDeck", First), PROTOCOL_METHOD("ChangeSyncPVPDeck", First),
        PROTOCOL_METHOD("FinishStage", First), PROTOCOL_METHOD("Login", First),
        PROTOCOL_METHOD("MurrowTrainFinish", First), PROTOCOL_METHOD("NonSyncPVPChangeDefenceDeck", First),
        PROTOCOL_METHOD("NonSyncPVPEnterLobby", First), PROTOCOL_METHOD("PossibleStage", First),
    METHOD(OnReceiveKeyUnitDeck), PROTOCOL_METHOD("PossibleStageForNewMedal", Last))
// clang-format on

std::int32_t DeckTF::GetDeckType(TableEnum::StageType stageType) {
    return static_cast<std::int32_t>(THStageDeckSaveGetter::GetDeckType(stageType));
}

std::int32_t DeckTF::GetCurrentDeckType() {
    const THStageList* stage = StageTF::CurrentStage();
    return GetDeckType(stage ? stage->stageType : TableEnum::StageType::Pve);
}

DeckTF::HelperRef DeckTF::GetDeckHelper(std::int32_t id) {
    HelperRef& helper = m_deckHelpers[id];
    if (!helper) helper = std::make_shared<DeckHelper>(GetDeckArray(nullptr), id);
    return helper;
}

DeckTF::Deck DeckTF::GetDeckArray(const std::shared_ptr<DeckInfo>& deckInfo) {
    if (!deckInfo) return Deck(DeckHelper::SlotCount);
    return unique::id::Create(std::vector(deckInfo->medals.begin(), deckInfo->medals.end()));
}

bool DeckTF::SetDeckInfo(const std::shared_ptr<DeckInfo>& deckInfo) {
    if (!deckInfo) return false;
    SetDeckInfo(deckInfo->deckID, GetDeckArray(deckInfo), false);
    return true;
}

void DeckTF::SetDeckInfo(std::int32_t deckType, Deck deck, bool forceModify) {
    const HelperRef helper = GetDeckHelper(deckType);
    deck.resize(DeckHelper::SlotCount);
    helper->SetDeck(std::move(deck));
    helper->isForceModify = forceModify;
}

void DeckTF::RevertAll() {
    for (const auto& [deckType, helper] : m_deckHelpers)
        helper->Revert();
}

void DeckTF::OnReceiveDecks(const DeckResponse& response) {
    if (response.IsFail()) return;
    for (const auto& deckInfo : response.userDeckInfo)
        SetDeckInfo(deckInfo);
    SetDeckInfo(response.deckInfo);
    SetDeckInfo(response.nsDefenceDeckInfo);

    // The cells of both lists show which deck a medal is in.
    if (const engine::Ref<MedalInven> medals = InvenTF::Medals()) medals->UpdateLastUpdatedTime();
    if (const auto friends = FindHolder<FriendsInfoTF>()) friends->UpdateLastUpdatedTime();
}

void DeckTF::OnReceiveKeyUnitDeck(const PossibleStageForNewMedalResponse& response) {
    if (response.IsFail()) return;
    const std::int32_t deckType = GetCurrentDeckType();
    Deck deck = GetDeckArray(nullptr);
    const THStageList* stage = StageTF::CurrentStage();
    const engine::Ref<FriendsInfoTF> friends = FindHolder<FriendsInfoTF>();
    if (friends && stage && stage->keySlot > 0 && stage->keyUnit > 0) {
        const auto slot = static_cast<std::size_t>(std::min(stage->keySlot, DeckHelper::SlotCount) - 1);
        for (const FriendsInfoTF::Friend& lender : friends->GetRentalMedals())
            if (lender->medal) deck[slot] = {lender->userNo, lender->medal->medalNo};
    }
    SetDeckInfo(deckType, std::move(deck), false);
}

} // namespace game
