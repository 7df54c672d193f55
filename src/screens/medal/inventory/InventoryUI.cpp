#include "screens/medal/inventory/InventoryUI.h"

#include "state/inventory/InvenTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/families/CharacterModel.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/lists/Sort.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InventoryUI, FIELD(onBackPressed), NEEDED_FIELD(tabView), METHOD(SetSelectTab), METHOD(SetSortType),
            METHOD(SetSelectItemIndex), METHOD(SetIgnoreLoadModel), WRITE_ONLY_PROPERTY(selectTab, SetSelectTab),
            TRIGGER_ACCESS, WRITE_ONLY_PROPERTY(sortType, SetSortType), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(selectItemIndex, SetSelectItemIndex), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(ignoreLoadModel, SetIgnoreLoadModel), TRIGGER_ACCESS)
CLASS_TABLE(InventoryChosenMedal, NEEDED_FIELD(broadcasters), METHOD(Choose), METHOD(Refresh))

namespace {

class InventoryUIData : public ViewControllerDataWithName {
public:
    InventoryUIData(std::string viewName, std::int32_t selectedTab)
        : ViewControllerDataWithName(std::move(viewName)), tab(selectedTab) {}
    const std::int32_t tab;
};

template <class T>
Ref<T> FindInContent(const Ref<engine::GameObject>& content) {
    return content ? content->GetComponentInChildren<T>(engine::Search::WithInactive) : nullptr;
}

} // namespace

Ref<engine::GameObject> InventoryUI::SelectedContent() const {
    const auto* byContents = dynamic_cast<const TabViewByContents*>(tabView.Get());
    return byContents ? byContents->GetSelectContentTransform() : nullptr;
}

void InventoryUI::SetSelectTab(std::int32_t index) {
    tabView->OnClickTabByIndex(index);
}

void InventoryUI::SetSortType(std::int32_t index) {
    const Ref<engine::GameObject> content = SelectedContent();
    const Ref<Sort> sort = FindInContent<Sort>(content);
    if (!sort) return;

    const Ref<MyMedalItems> medals = FindInContent<MyMedalItems>(content);
    const Ref<MyQZItems> items = FindInContent<MyQZItems>(content);
    if (medals) medals->OnAskSortList().Add<&InventoryUI::PostSortMedalByTrigger>(this);
    if (items) items->OnAskSortList().Add<&InventoryUI::PostSortItemByTrigger>(this);
    sort->SelectSortSubButton(sort->GetSortOptionByIndex(index));
    if (medals) medals->OnAskSortList().Remove<&InventoryUI::PostSortMedalByTrigger>(this);
    if (items) items->OnAskSortList().Remove<&InventoryUI::PostSortItemByTrigger>(this);
}

void InventoryUI::SetSelectItemIndex(std::int32_t index) {
    if (const Ref<FreeList> list = FindInContent<FreeList>(SelectedContent())) list->Select(index);
}

void InventoryUI::SetIgnoreLoadModel(bool ignores) {
    Parts::Characters::Model::ignoreLoadModel = ignores;
}

void InventoryUI::PostSortMedalByTrigger(ItemListOf<MyMedalData>& medals) {
    MoveRepeatsToEnd(medals);
}

void InventoryUI::PostSortItemByTrigger(ItemListOf<MyItemData>& items) {
    MoveRepeatsToEnd(items);
}

std::shared_ptr<const IViewControllerData> InventoryUI::data() const {
    return std::make_shared<InventoryUIData>(viewName().empty() ? Class().name : viewName(), tabView->selectedIndex);
}

bool InventoryUI::SetData(std::shared_ptr<const IViewControllerData> data) {
    const auto* left = dynamic_cast<const InventoryUIData*>(data.get());
    if (left) tabView->SetSelectedIndex(left->tab);
    return left != nullptr;
}

void InventoryUI::OnBackPressed(bool pressed) {
    for (const Ref<AbstractOnBackPressed>& mode : onBackPressed)
        if (mode && mode->IsPossibleToClose()) return mode->Close();
    Base::OnBackPressed(pressed);
}

void InventoryUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    UI::Manager::UnloadUnusedAssets();
}

// The chosen medal

void InventoryChosenMedal::Choose(std::shared_ptr<MedalData> medal) {
    if (!BaseItemData::Has(medal)) return;
    m_chosen = medal->UniqueID();
    Refresh();
}

void InventoryChosenMedal::Refresh() {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    const auto medal = std::make_shared<MyMedalData>();
    if (inventory && !medal->SetUniqueID(m_chosen))
        medal->SetUniqueID(unique::id::Create(inventory->representativeMedalNo()));
    for (const Ref<SetToAllComponentItemDataComponents>& broadcaster : broadcasters)
        broadcaster->Set(medal);
}

} // namespace game
