#include "screens/medal/inventory/InventoryAddExpPopup.h"

#include "battle/actors/QZActorFormula.h"
#include "net/packets/MedalPackets.h"
#include "screens/medal/inventory/InventoryAddExpItems.h"
#include "screens/medal/upgrade/UpgradePopups.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/families/MedalParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InventoryAddExpPopup, NEEDED_FIELD(items), NEEDED_FIELD(setNameComp), NEEDED_FIELD(useButton),
            NEEDED_FIELD(progressUpdateComp), NEEDED_FIELD(medalParts), FIELD(onCompleteLevelUp), METHOD(ResetAmount),
            METHOD(OnClickRequestLevelUp), METHOD(OnRecvRequestLevelUp), PROTOCOL_METHOD("ExpUpFennikByItem", Last))
CLASS_TABLE(OnAddExp, FIELD(onRefresh), METHOD(OnRecvRequestLevelUp), PROTOCOL_METHOD("ExpUpFennikByItem", Last))
CLASS_TABLE(OpenAddExp, OVERLOAD(Do, void, std::shared_ptr<MyMedalData>, std::shared_ptr<MyItemData>, int))

engine::Routine InventoryAddExpPopup::OpenMine(unique::id medal, Action onRefresh) {
    return OpenMine(medal, unique::id::zero, 0, std::move(onRefresh));
}

engine::Routine InventoryAddExpPopup::OpenMine(unique::id medal, unique::id item, std::int32_t count,
                                               Action onRefresh) {
    const Ref<InventoryAddExpPopup> popup = co_await CreateUIViewAsyncOperation<InventoryAddExpPopup>::Start();
    if (popup) popup->Open();
    if (popup) popup->SetData(medal, item, count, std::move(onRefresh));
}

// What it shows

bool InventoryAddExpPopup::SetData(const unique::id& medal, unique::id item, std::int32_t count, Action onRefresh) {
    const Ref<QZMedal> found = QZMedal::Search(medal);
    if (!found) return false;
    m_medal = found;
    m_maximumExp = QZActorFormula::GetAccumulatedEXP(medalID(), m_medal->curRank(), m_medal->maxLevel() - 1);
    InitializeProgress();

    if (count > 0 && item != unique::id::zero) {
        const std::int32_t room = m_maximumExp - m_medal->exp();
        const Ref<QZItem> stack = QZItem::Search(item);
        const THItemList* row = stack ? Parts::RowOf<THItemList>(stack->itemID()) : nullptr;
        count = static_cast<std::int32_t>(std::min<std::int64_t>(count, CountToFill(room, row ? row->useValue : room)));
    }
    if (m_medal->IsMaxLevel()) {
        item = unique::id::zero;
        count = 0;
    }

    items->SetItems(*this, item, count);
    SetTitle(m_medal);
    SetMedalData(m_medal);
    UpdateCurrentInfo();
    m_onRefresh = std::move(onRefresh);
    return true;
}

void InventoryAddExpPopup::InitializeProgress() {
    progressUpdateComp->Initialize(medalID(), m_medal->curRank(), m_medal->level(), m_medal->exp(), false);
}

void InventoryAddExpPopup::SetTitle(const Ref<QZMedal>& medal) {
    const auto record = std::make_shared<MedalData>();
    record->Set(medal->data());
    setNameComp->Set(record);
}

void InventoryAddExpPopup::SetMedalData(const Ref<QZMedal>& medal) {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    const bool wasOn = inventory->NotUsedMaxinumLevel();
    inventory->SetNotUsedMaxinumLevel(true);
    const auto record = std::make_shared<MyMedalData>();
    record->Set(medal);
    medalParts->Set(record);
    inventory->SetNotUsedMaxinumLevel(wasOn);
}

void InventoryAddExpPopup::UpdateCurrentInfo() {
    if (!m_medal) return;
    const std::int64_t chosen = ChosenExp();
    useButton->SetInteractable(chosen > 0);
    m_expectExp = static_cast<std::int32_t>(
        std::min<std::int64_t>(m_medal->exp() + chosen, std::numeric_limits<std::int32_t>::max()));
    progressUpdateComp->UpdateExp(m_expectExp, false);
}

// Choosing

std::int32_t InventoryAddExpPopup::medalID() const {
    return m_medal ? m_medal->charListTableID() : 0;
}

std::int64_t InventoryAddExpPopup::CountToFill(std::int64_t room, std::int64_t expPerEach) {
    if (room < 1) return 0;
    return expPerEach > 0 ? (room + expPerEach - 1) / expPerEach : std::numeric_limits<std::int64_t>::max();
}

std::int64_t InventoryAddExpPopup::ChosenExp() const {
    std::int64_t sum = 0;
    for (const auto& row : items->Items())
        sum += row->GetExp();
    return sum;
}

std::int64_t InventoryAddExpPopup::GetAvailableExp() const {
    return m_medal ? m_maximumExp - m_medal->exp() - ChosenExp() : 0;
}

bool InventoryAddExpPopup::IsPossibleAdd(std::int32_t privateCharID) const {
    return (privateCharID == 0 || privateCharID == medalID()) && GetAvailableExp() > 0;
}

void InventoryAddExpPopup::ResetAmount(std::shared_ptr<InventoryAddExpItemData> keep) {
    for (const auto& row : items->Items())
        if (row != keep) row->SetEmpty();
    items->RefreshActiveViews();
    UpdateCurrentInfo();
}

// Feeding

void InventoryAddExpPopup::OnClickRequestLevelUp() {
    if (!m_medal) return;
    std::vector<ListForms::NumberPair> chosen;
    for (const auto& row : items->Items())
        if (row->useQuantity != 0 && row->HasItem())
            chosen.emplace_back(row->UniqueID().osn, std::min(row->Quantity(), row->useQuantity));
    m_curLevel = m_medal->level();
    InvenTF::Items()->RequestExpUpFennikByItem(m_medal->uniqueID(), chosen);
}

void InventoryAddExpPopup::OnRecvRequestLevelUp(const ExpUpFennikByItemResponse& response) {
    if (response.IsFail() || !m_medal) return;
    items->SetItems(*this);
    SetMedalData(m_medal);
    InitializeProgress();
    UpdateCurrentInfo();
    m_onRefresh();
    if (!response.medal || m_curLevel >= response.medal->lv) return;
    onCompleteLevelUp.Call();
    ShowLevelUpResult();
}

void InventoryAddExpPopup::ShowLevelUpResult() {
    const auto after = std::make_shared<MyMedalData>();
    after->Set(m_medal);

    const auto former = std::make_shared<QZMedalData>();
    former->charListTableID = medalID();
    former->baseRank = m_medal->baseRank();
    former->curRank = m_medal->curRank();
    former->maxLevel = m_medal->maxLevel();
    former->level = m_curLevel;
    const auto before = std::make_shared<MedalData>();
    before->Set(former);

    StartRoutine(MedalUpgradeResultPopup::OpenMine(StringMng::Get("CHAR_LEVELUP_POP_COMPLETE_TITLE"), before, after,
                                                   [](MedalUpgradeResultPopup& popup) {
                                                       popup.HideSpecificType(Parts::Medals::MedalMaxLevel::Class());
                                                       popup.HideSpecificType(Parts::Medals::MedalRankString::Class());
                                                   }));
}

// For other screens

void OnAddExp::OnRecvRequestLevelUp(const ExpUpFennikByItemResponse& response) {
    if (response.IsSuccess()) onRefresh.Call();
}

void OpenAddExp::Do(RecordRef medal) {
    engine::AsyncStepExecutor::Start(InventoryAddExpPopup::OpenMine(medal->UniqueID()));
}

void OpenAddExp::Do(std::shared_ptr<MyMedalData> medal, std::shared_ptr<MyItemData> item, int count) {
    if (!medal || !item) return;
    engine::AsyncStepExecutor::Start(InventoryAddExpPopup::OpenMine(medal->UniqueID(), item->UniqueID(), count, {}));
}

} // namespace game
