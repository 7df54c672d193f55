/// A box from which the player picks one reward. Its contents are the rows of THRandomPick under the box's item id.
#pragma once

#include "ui/framework/views/ViewController.h"
#include "ui/parts/lists/OwnedSources.h"

namespace engine {
class Sprite;
class Texture;
} // namespace engine

namespace game {

class MyItemSimplePrefabParts;
class MyItems;
struct THRandomPick;

/// On the model of the box: wraps it to match the box's icon.
class ChoiceItemBoxEffect : public engine::Component {
    ENGINE_CLASS(ChoiceItemBoxEffect, engine::Component)

public:
    struct IconPair {
        ENGINE_RECORD(IconPair)
        engine::AssetRef<engine::Sprite> sprite;
        engine::AssetRef<engine::Texture> texture;
    };

    /// An icon without a pair changes nothing.
    void Set(std::string_view iconPath);

private:
    std::vector<IconPair> iconPair;
};

class MyItemsFromChoiceItem : public MyMixedItemsFrom {
    ENGINE_CLASS(MyItemsFromChoiceItem, MyMixedItemsFrom)

public:
    static constexpr std::int32_t PlainViewType = 0;
    static constexpr std::int32_t ValuableViewType = 1;

    const ItemListOf<BaseItemData>& GetItems() override;

    std::int32_t useItemID = 0; ///< The box.

private:
    ItemListOf<BaseItemData> m_items;
};

class ChoiceItemPopup : public ViewControllerInModal {
    ENGINE_CLASS(ChoiceItemPopup, ViewControllerInModal)

public:
    /// The caller starts the routine.
    static engine::Routine OpenMine(engine::Ref<QZItem> box);
    /// A medal above rank B, or an item of more than four stars.
    static bool IsValuableItem(const THRandomPick& row);

    void SetData(const engine::Ref<QZItem>& box);
    void SetAnimationEffectType(std::int32_t itemID);
    void SetItems();

    void OnClickRewardItem(std::shared_ptr<BaseItemData> reward);
    void OnClickConfirm();
    void RequestChoiceItem();

private:
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    engine::Ref<ChoiceItemBoxEffect> choiceItemBox;
    engine::Ref<MyItemsFromChoiceItem> itemsFrom;
    engine::Ref<MyItems> items;
    engine::Ref<engine::GameObject> effectWithHighRankItems;
    engine::Ref<engine::GameObject> effectWithNormalItems;

    unique::id m_useItem; // a used-up item's object goes on as another item
    std::shared_ptr<BaseItemData> m_selectedItem;
};

class OpenChoiceItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenChoiceItem, BindFiendsByViewTableEditor)

public:
    void Do(std::shared_ptr<MyItemData> box);
};

} // namespace game
