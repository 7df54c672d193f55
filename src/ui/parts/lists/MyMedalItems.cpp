#include "ui/parts/lists/MyMedalItems.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Image.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/LocalizeText.h"

namespace game {

using engine::Ref;

CLASS_TABLE(MyMedalItems, OWNED_LIST_MEMBERS, FIELD(emptyMessageText), FIELD(maskImage), FIELD(onAskSortCustomList),
            FIELD(onSetDefaultIndex), FIELD(onUpdateMyMedals), OVERLOAD(Sort, void),
            OVERLOAD(Sort, void, const CustomSort&), METHOD(SetEmptyMessage), METHOD(OnUpdateMyMedals))
CLASS_TABLE(MyMedalItemsPrefabParts, OWNED_LIST_PARTS_MEMBERS, FIELD(customMaskSprite), FIELD(onAskSortCustomList),
            FIELD(onSetDefaultIndex), FIELD(onUpdateMyMedals), METHOD(CustomeSort),
            METHOD(SetBlockInvokeOnUpdateMyMedals), METHOD(SetEmptyMessage), METHOD(SetSelectedUniqueID))
CLASS_TABLE(MyMedalItemsNewMarkPrefabParts, FIELD(hideWhenFull))
CLASS_TABLE(MyMedalItems_Legacy, FIELD(onSelected), FIELD(maxSelectableCount), FIELD(isToggleMode), FIELD(selectFirst),
            METHOD(CreateOrShowViews))

// The list

void MyMedalItems::SortAndSet() {
    const Ref<MyMedalItemsFrom> source = SundriesFunc::FindInParents<MyMedalItemsFrom>(&Owner());
    if (!source || !source->RefreshItems()) return;
    ItemList itemData = source->items;
    onAskSortList.Call(itemData);
    // Empty slots have the zero id too.
    const int selected = selectedUniqueID == unique::id::zero ? -1 : FindIndexByUniqueID(itemData, selectedUniqueID);
    onSetDefaultIndex.Call(std::max(selected, 0));
    Show(std::move(itemData));
}

void MyMedalItems::Sort(const CustomSort& customSort) {
    SortBy([&](ItemList& itemData) { onAskSortCustomList.Call(itemData, customSort); });
}

bool MyMedalItems::SetEmptyMessage(std::string messageKey) {
    if (emptyMessageText) emptyMessageText->SetTextByTableID(std::move(messageKey));
    return static_cast<bool>(emptyMessageText);
}

bool MyMedalItems::SetMaskImage(const Ref<engine::Sprite>& sprite) {
    if (maskImage) maskImage->SetSprite(sprite);
    return static_cast<bool>(maskImage);
}

// The list's holder

bool MyMedalItemsPrefabParts::OnCreateParts() {
    MyMedalItems& list = *PartsComponent();
    Relay(list.onAskSortCustomList, onAskSortCustomList);
    Relay(list.onSetDefaultIndex, onSetDefaultIndex);
    Relay(list.onUpdateMyMedals, onUpdateMyMedals);
    if (customMaskSprite) list.SetMaskImage(customMaskSprite);
    return Base::OnCreateParts();
}

void MyMedalItemsPrefabParts::CustomeSort(const MyMedalItems::CustomSort& customSort) {
    if (const Ref<MyMedalItems> list = PartsComponent()) list->Sort(customSort);
}

void MyMedalItemsPrefabParts::SetEmptyMessage(std::string messageKey) {
    if (const Ref<MyMedalItems> list = PartsComponent()) list->SetEmptyMessage(std::move(messageKey));
}

unique::id MyMedalItemsPrefabParts::selectedUniqueID() {
    const Ref<MyMedalItems> list = PartsComponent();
    return list ? list->selectedUniqueID : unique::id::zero;
}

void MyMedalItemsPrefabParts::SetSelectedUniqueID(const unique::id& uniqueID) {
    if (const Ref<MyMedalItems> list = PartsComponent()) list->selectedUniqueID = uniqueID;
}

// The badge

std::vector<Ref<QZMedal>> MyMedalItemsNewMarkPrefabParts::items() {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    return inventory ? inventory->listMedal() : MedalInven::Medals();
}

bool MyMedalItemsNewMarkPrefabParts::SetActive(std::int32_t newCount) {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    return Base::SetActive(hideWhenFull && inventory && !inventory->HasEmptySpace() ? 0 : newCount);
}

void MyMedalItemsNewMarkPrefabParts::SetUpdated() {
    if (const Ref<MedalInven> inventory = InvenTF::Medals()) inventory->UpdateLastUpdatedTime();
}

// The simple list

void MyMedalItems_Legacy::OnCreate() {
    Base::OnCreate();
    m_items.clear();
    if (const Ref<MedalInven> inventory = InvenTF::Medals())
        for (const Ref<QZMedal>& medal : inventory->listMedal())
            m_items.emplace_back(std::make_shared<MyMedalData>())->Set(medal);
    SetUseToggle(false);
}

void MyMedalItems_Legacy::UpdateViewData(int index) {
    if (const Item item = GetItem(index)) item->Refresh();
}

void MyMedalItems_Legacy::OnViewsDidCreate() {
    Base::OnViewsDidCreate();
    if (!m_items.empty() && std::exchange(selectFirst, false)) SelectView(0);
}

void MyMedalItems_Legacy::CreateOrShowViews() {
    if (Views().empty())
        StartRoutine(CreateAndShowViews(Tween::Yes));
    else
        ShowViewsWithoutTween();
}

} // namespace game
