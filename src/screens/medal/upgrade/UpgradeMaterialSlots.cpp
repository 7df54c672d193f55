#include "screens/medal/upgrade/UpgradeMaterialSlots.h"

#include "state/inventory/QZMedal.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/BaseItemParts.h"

namespace game {

CLASS_TABLE(UpgradeMaterialSlots, LIST_EVENTS, NEEDED_FIELD(positions))

namespace {

template <class Part>
void SetPartOfSlot(const engine::GameObject& object, const std::shared_ptr<BaseItemData>& record) {
    const engine::Ref<Part> part = object.GetComponent<Part>();
    const auto shown = std::dynamic_pointer_cast<typename Part::Record>(record);
    if (part && shown) part->Set(shown);
}

} // namespace

void UpgradeMaterialSlots::OnCreate() {
    Base::OnCreate();
    items.clear();
    for (const engine::Ref<engine::GameObject>& anchor : positions->Children()) {
        items.push_back(std::make_shared<BaseItemData>());
        anchor->SetActive(false);
    }
}

void UpgradeMaterialSlots::SetItems(SharedItemList selected, ShowItems show, Tween tween) {
    for (int index = 0; Item & item : items) {
        // Equal records are copied too: two recipes may ask for one character at different levels.
        const Item chosen = selected ? SundriesFunc::SafeGet(*selected, index++) : nullptr;
        item = BaseItemData::Has(chosen) ? chosen->Clone() : std::make_shared<BaseItemData>();
        item->localPosition = {};
    }
    Base::SetItems(std::make_shared<ItemList>(items), show, tween);
}

void UpgradeMaterialSlots::SetView(int index, const Cell& view) {
    Base::SetView(index, view);
    const Item item = SundriesFunc::SafeGet(items, index);
    if (!view || !item) return;
    const engine::Ref<engine::GameObject> anchor = positions->Child(static_cast<std::size_t>(index));
    view->SetParent(anchor);
    view->Owner().SetSiblingIndex(0);
    view->cellRect().SetSize(engine::CanvasRect::Of(*anchor).Size());
    anchor->SetActive(item->HasItem());
    if (!item->HasItem()) return;

    const bool isMedal = QZMedal::IsQZMedalType(item->ItemType());
    for (const engine::Ref<engine::GameObject>& child : anchor->Children()) {
        if (child.Get() == &view->Owner()) continue;
        isMedal ? SetPartOfSlot<SetByCharacter>(*child, item) : SetPartOfSlot<SetByItem>(*child, item);
    }
}

void UpgradeMaterialSlots::SetViewWithRecipe(const Item& itemData, bool isAvailable, FusionMaterialType type) {
    // Its copy shares the data of an item, and so is equal.
    const Cell view = GetView(0, IndexOfRecord(items, itemData));
    if (!view || type == FusionMaterialType::None) return;
    const engine::Color color = isAvailable ? engine::Color::White() : engine::Color{0.5f, 0.5f, 0.5f};
    SetTextColor<Parts::Level>(view->Owner(), color);
    if (type != FusionMaterialType::Reward) SetTextColor<Parts::Quantity>(view->Owner(), color);
    SetImagesColor<Parts::BaseItems::FrameAndPortrait>(view->Owner(), color);
}

} // namespace game
