/// What a quest or a stage gives, as cells.
#pragma once

#include "records/items/ItemData.h"
#include "records/items/SpriteViewItem.h"
#include "ui/components/lists/FreeList.h"
#include "ui/parts/Binding.h"
#include "ui/parts/Pieces.h"

namespace engine {
class Canvas;
}

namespace game {
class MUEffect;
class MyItemSimple;
} // namespace game

namespace game::Parts {

/// A row of reward cells below its object, whose layout places them. It keeps its cells and uses them again.
class Rewards : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(Rewards, BindFiendsByViewTableEditor)

public:
    using Records = std::vector<std::shared_ptr<BaseItemData>>;

    // False for what it shows already.

    /// All rewards of a quest, stage or page; first the player's experience, unless that is 0.
    bool Set(TableEnum::rewardType rewardType, std::int32_t contentID, std::int32_t exp);
    bool Set(const THRewardList* row);

    const Records& items() const { return m_items; }
    std::int32_t itemCount() const { return static_cast<std::int32_t>(m_items.size()); }

private:
    struct RewardView {
        Ref<MyItemSimple> view;
        Ref<engine::Canvas> canvas;
        std::vector<Ref<MUEffect>> effects;
    };
    /// A single row has no reward type.
    using Source = std::pair<std::optional<TableEnum::rewardType>, std::int32_t>;

    void SetItems(Records records);
    void InstantiateOrSet(size_t index, const std::shared_ptr<BaseItemData>& data);
    RewardView GetInstantiated();
    static void ShowView(const RewardView& view, bool isShown);
    static void ShowEffect(const RewardView& view, bool show);

    engine::AssetRef<engine::GameObject> baseObject; // a MyItemSimple
    std::int32_t visibleLimit = -1;                  // the most cells; below 0 there is no limit
    bool showEffect = false;

    Records m_items;
    std::vector<RewardView> m_views;
    std::optional<Source> m_shown;
};

/// What may drop in a stage.
class StageRewards : public FreeListWithType<BaseItemData> {
    ENGINE_CLASS(StageRewards, FreeListWithType<BaseItemData>)

public:
    using FreeListWithType::SetItems;
    /// Lists the rewards of the current stage.
    bool SetItems();
    bool SetItems(std::int32_t stageID);

private:
    ObjectRef title;
    std::vector<TableEnum::ItemType> itemTypes; // those that are listed; empty for all
};

/// The cell of a reward that is only a picture.
class SpecialReward : public SetToAllComponentItemDataComponentsWithType<LoadSpriteInSpriteAtlasImage::ViewItem> {
    ENGINE_CLASS(SpecialReward, SetToAllComponentItemDataComponentsWithType)

public:
    using SetToAllComponentItemDataComponents::Set;

protected:
    bool Set() override;

private:
    Ref<LoadSpriteInSpriteAtlasImage> m_LoadSpriteInAtlasAsyncImage;
};

NAMED_CLASS(SpecialRewards, FreeListWithType<LoadSpriteInSpriteAtlasImage::ViewItem>)

} // namespace game::Parts
