#include "screens/deck/AbstractEditDeckUI.h"

#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/views/SetInvisibleLobby.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/parts/lists/MyMedalItems.h"

namespace game {

using engine::Ref;

// Triggers write each of these as a property; the parameters of a deep link call the method of the same name.
#define SETTER(name, ...)                                                                                              \
    ::engine::detail::DescribeMethod<Self, &Self::__VA_ARGS__>(name),                                                  \
        ::engine::detail::DescribeWriteOnlyProperty<Self, &Self::__VA_ARGS__>(name), TRIGGER_ACCESS
#define SLOT(number)                                                                                                   \
    ::engine::detail::DescribeMethod<Self, &Self::FillSlot<number, &Self::SetDeckByMyCharTableID>>("slot" #number      \
                                                                                                   "ByCharTableID"),   \
        ::engine::detail::DescribeProperty<Self, &Self::SlotByCharTableID<number>,                                     \
                                           &Self::FillSlot<number, &Self::SetDeckByMyCharTableID>>("slot" #number      \
                                                                                                   "ByCharTableID"),   \
        TRIGGER_ACCESS, SETTER("slot" #number "ByFriendUsn", FillSlot<number, &Self::SetDeckByFriendUsn>),             \
        SETTER("slot" #number "ByCurrentMedalListSlotIndex",                                                           \
               FillSlot<number, &Self::SetDeckByCurrentMedalListSlotIndex>)

// clang-format off
CLASS_TABLE(EditDeckUIBase,
    FIELD(topTitleBarPrefabParts), NEEDED_FIELD(stageMyDeckPrefabParts), FIELD(tabView),
    FIELD(showLobbyObjects), FIELD(hideLobbyObjects), FIELD(completeEditDeckButton), FIELD(forceSetDeckData),
    SETTER("emptyBattleDeck", SetEmptyBattleDeck),
    SETTER("resetToDefenceDeck", SetResetToDefenceDeck),
    SLOT(1), SLOT(2), SLOT(3), SLOT(4), SLOT(5), SLOT(6),
    SETTER("enableSlotIndex", SwitchSlot<&Self::EnableMyDeckSlot, true>),
    SETTER("disableSlotIndex", SwitchSlot<&Self::EnableMyDeckSlot, false>),
    SETTER("enableSlotClickEventIndex", SwitchSlot<&Self::EnableMyDeckSlotClickEvent, true>),
    SETTER("disableSlotClickEventIndex", SwitchSlot<&Self::EnableMyDeckSlotClickEvent, false>),
    SETTER("sortType", SetSortType),
    METHOD(SetInteractable), METHOD(OnClickApply))
// clang-format on

#undef SLOT
#undef SETTER

namespace {

Ref<QZMedal> MedalLentBy(std::int64_t usn) {
    return Holder<FriendsInfoTF>().SearchMedalByUsn(usn);
}

} // namespace

// Coming and going

void EditDeckUIBase::CoverLobby(const IEditDeckUIViewData& viewData) {
    const Ref<SetInvisibleLobby> cover = GetComponent<SetInvisibleLobby>();
    if (!viewData.transparent())
        (cover ? cover : Owner().AddComponent<SetInvisibleLobby>())->invisibleCompleteShown = true;
    else if (cover)
        engine::DestroyNow(cover);
}

void EditDeckUIBase::OnViewWillAppear(bool first) {
    if (const auto viewData = first ? std::dynamic_pointer_cast<const IEditDeckUIViewData>(data()) : nullptr) {
        if (auto deck = viewData->deckHelper()) SetDeckHelper(std::move(deck));
        onClickApply = viewData->onClickApply();
        onNotModify = viewData->onNotModify();
        onNotEnough = viewData->onNotEnough();
        if (const std::string title = viewData->title(); !title.empty()) SetTitle(title);
    }
    Base::OnViewWillAppear(first);
}

void EditDeckUIBase::OnViewDidAppear(bool first) {
    if (first || forceSetDeckData)
        stageMyDeckPrefabParts->SetData();
    else
        stageMyDeckPrefabParts->RefreshAllViews();
    Base::OnViewDidAppear(first);
}

void EditDeckUIBase::OnViewWillDisappear(bool last) {
    if (const auto deck = stageMyDeckPrefabParts->DeckHelper(); last && deck) deck->Revert();
    Base::OnViewWillDisappear(last);
}

void EditDeckUIBase::SetTitle(const std::string& title) {
    if (topTitleBarPrefabParts) topTitleBarPrefabParts->SetTitleByTableID(title);
}

void EditDeckUIBase::SetDeckHelper(std::shared_ptr<DeckHelper> deckHelper) {
    if (deckHelper && deckHelper->IsModify()) deckHelper->Revert();
    stageMyDeckPrefabParts->SetDeckHelper(deckHelper);
    if (deckHelper) ShowEitherObjects(deckHelper->isLobbyDeck(), showLobbyObjects, hideLobbyObjects);
}

// Applying

void EditDeckUIBase::SetInteractable() {
    const auto deck = stageMyDeckPrefabParts->DeckHelper();
    if (completeEditDeckButton) completeEditDeckButton->SetInteractable(deck && deck->IsFulfilled());
}

void EditDeckUIBase::OnClickApply() {
    const auto deck = stageMyDeckPrefabParts->DeckHelper();
    if (!deck) return;
    Action outcome = onNotModify;
    if (!deck->IsFulfilled()) {
        outcome = onNotEnough;
    } else if (deck->IsModify()) {
        deck->Apply();
        outcome = onClickApply;
    }
    if (outcome) outcome();
}

// Filling slots from outside

void EditDeckUIBase::SetEmptyBattleDeck(bool empties) {
    if (empties) ReplaceAll({});
}

void EditDeckUIBase::SetResetToDefenceDeck(bool resets) {
    if (resets) ReplaceAll(Holder<DeckTF>().GetDefenceDeck());
}

void EditDeckUIBase::ReplaceAll(const std::vector<unique::id>& deck) {
    const auto edited = stageMyDeckPrefabParts->DeckHelper();
    if (!edited) return;
    for (int slot = 0; slot < DeckHelper::SlotCount; ++slot) {
        const unique::id stored = SundriesFunc::SafeGet(edited->deck(), slot);
        edited->Set(slot, SundriesFunc::SafeGet(deck, slot));
        if (stored != unique::id::zero) stageMyDeckPrefabParts->OnSetUsed(stored, false);
    }
    stageMyDeckPrefabParts->SetData();
    stageMyDeckPrefabParts->RefreshAllViews();
}

bool EditDeckUIBase::PutAndRebuild(int slotIndex, const Ref<QZMedal>& medal) {
    const auto deck = stageMyDeckPrefabParts->DeckHelper();
    if (!deck || !medal || !deck->Set(slotIndex, medal->uniqueID())) return false;
    stageMyDeckPrefabParts->SetData();
    return true;
}

std::int32_t EditDeckUIBase::GetDeckByMyCharTableID(int slotIndex) const {
    const auto deck = stageMyDeckPrefabParts->DeckHelper();
    const Ref<QZMedal> medal =
        deck ? InvenTF::Medals()->Search(SundriesFunc::SafeGet(deck->deck(), slotIndex)) : nullptr;
    return medal ? medal->charListTableID() : 0;
}

void EditDeckUIBase::SetDeckByMyCharTableID(int slotIndex, std::int32_t charTableID) {
    if (PutAndRebuild(slotIndex, InvenTF::Medals()->Search(charTableID))) stageMyDeckPrefabParts->RefreshAllViews();
}

void EditDeckUIBase::SetDeckByFriendUsn(int slotIndex, std::int32_t friendUsn) {
    if (PutAndRebuild(slotIndex, MedalLentBy(friendUsn))) stageMyDeckPrefabParts->RefreshAllViews();
}

void EditDeckUIBase::SetDeckByCurrentMedalListSlotIndex(int slotIndex, std::int32_t curSlotIndex) {
    const Ref<engine::GameObject> content = SelectedTabContent();
    const auto list = content ? content->GetComponentInChildren<MyMedalItems>(engine::Search::WithInactive) : nullptr;
    const auto item = list ? SundriesFunc::SafeGet(list->Items(), curSlotIndex) : nullptr;
    if (!item) return;
    const unique::id id = item->UniqueID();
    const Ref<QZMedal> medal = id.usn == UserInfoTF::usn ? InvenTF::Medals()->Search(id) : MedalLentBy(id.usn);
    if (!PutAndRebuild(slotIndex, medal)) return;
    stageMyDeckPrefabParts->OnSetUsed(medal->uniqueID(), true);
    stageMyDeckPrefabParts->RefreshAllViews();
}

void EditDeckUIBase::EnableMyDeckSlot(int slotIndex, bool enable) {
    if (const Ref<EditDeckMine> editor = stageMyDeckPrefabParts->PartsComponent())
        editor->EnableDeckSlot(slotIndex, enable);
}

void EditDeckUIBase::EnableMyDeckSlotClickEvent(int slotIndex, bool enable) {
    if (const Ref<EditDeckMine> editor = stageMyDeckPrefabParts->PartsComponent())
        editor->EnableDeckSlotClickEvent(slotIndex, enable);
}

// Sorting from outside

Ref<engine::GameObject> EditDeckUIBase::SelectedTabContent() const {
    const auto* tabs = dynamic_cast<const TabViewByContents*>(tabView.Get());
    return tabs ? tabs->GetSelectContentTransform() : nullptr;
}

void EditDeckUIBase::SetSortType(std::int32_t index) {
    const Ref<engine::GameObject> content = SelectedTabContent();
    if (!content) return;
    const Ref<Sort> sort = content->GetComponentInChildren<Sort>(engine::Search::WithInactive);
    const Ref<MyMedalItems> list = content->GetComponentInChildren<MyMedalItems>(engine::Search::WithInactive);
    if (sort && list) SortByTrigger(*sort, *list, index);
}

void EditDeckUIBase::SortByTrigger(Sort& sort, MyMedalItems& list, std::int32_t index) {
    const auto listener = MyMedalItems::OnAskSortEvent::Listener::To<&EditDeckUIBase::PostSortByTrigger>(this);
    list.OnAskSortList().Add(listener);
    sort.SelectSortSubButton(sort.GetSortOptionByIndex(index));
    list.OnAskSortList().Remove(listener);
}

void EditDeckUIBase::PostSortByTrigger(ItemListOf<MyMedalData>& items) {
    MoveRepeatsToEnd(items);
}

} // namespace game
