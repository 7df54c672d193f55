/// The trains of a run as cards, each with the slots of its stages.
#pragma once

#include "records/stages/TrainSlotData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/parts/Pieces.h"

namespace game {

class LoadSpriteAsyncImage;
class SetToAllTrainSlotComponents;

class MurrowTrainItemSlot : public engine::Component {
    ENGINE_CLASS(MurrowTrainItemSlot, engine::Component)

public:
    void SetData(std::shared_ptr<TrainSlotData> data);
    void OnPressOpponentDetail();

private:
    void ShowReward();

    Parts::ObjectRef reward;
    Parts::TextRef stageName;
    engine::Ref<SetToAllTrainSlotComponents> setToAllComponent;
    Parts::ObjectRef goLock;
    Parts::ObjectRef goClear;
    Parts::ObjectRef goSelected;

    std::vector<engine::Ref<SetToAllComponentItemDataComponents>> m_rewardParts;
    std::shared_ptr<TrainSlotData> curData;
};

struct MurrowTrainViewItem : ComponentItemData {
    std::string_view prefix() const override { return "MurrowTrainItem"; }

    engine::Ref<engine::CanvasRect> refTrans; ///< The card that shows it; absent without one.
    std::int32_t id = 0;                      ///< In THMurrowTrainSetList.
    std::int32_t level = 0;
    bool isGoldTrain = false;
    std::vector<std::shared_ptr<TrainSlotData>> slotDataList;
};

class MurrowTrainItem : public SetToAllComponentItemDataComponentsWithType<MurrowTrainViewItem> {
    ENGINE_CLASS(MurrowTrainItem, SetToAllComponentItemDataComponentsWithType<MurrowTrainViewItem>)

public:
    using ViewItem = MurrowTrainViewItem;
    static constexpr std::string_view GOLD_TRAIN_IMG_KEY = "_gold";

    /// "bg/train01.png" gives "bg/train01_gold.png".
    static std::string GoldPicture(std::string path);
    void Set(const ComponentItemDataRef& data) override;

protected:
    bool Set() override;

private:
    Parts::TextRef title;
    engine::Ref<LoadSpriteAsyncImage> bgImage;
    std::vector<engine::Ref<MurrowTrainItemSlot>> slotList;
};

/// The last train stands in the header. The list tells which card is the lowest above half the window's height,
/// counted from the window's pivot.
class MurrowTrainItems : public GridList<MurrowTrainViewItem> {
    ENGINE_CLASS(MurrowTrainItems, GridList<MurrowTrainViewItem>)

public:
    /// With null when no card lies that high.
    using OnChangeItem = engine::BoundEvent<Item>;

    void SetLastData(const Item& item);
    void HeaderOrFooterSetSibling() override;

    OnChangeItem ChangeItemEvent;

protected:
    void OnScrollListener() override;

private:
    Item ItemAtBorder() const;

    Parts::ObjectRef transBg;
    engine::Ref<MurrowTrainItem> headerTrainItem;

    std::optional<float> borderY;
    Item selectedItem;
};

} // namespace game
