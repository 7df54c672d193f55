/// The general section of the collection book: pages of twelve characters, each with a reward for having them all.
#pragma once

#include "screens/collection/CollectionUIBase.h"
#include "ui/components/misc/ObjectSelectors.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class GeneralCollectionList;
class SetToAllRewardItemComponents;

/// A page's reward, and how near the player is to it.
class GeneralPageReward : public ComponentEx {
    ENGINE_CLASS(GeneralPageReward, ComponentEx)

public:
    /// An empty record shows that there is no reward, whatever the state.
    void Set(const std::shared_ptr<RewardItemData>& data, std::int32_t cur, std::int32_t max,
             CollectionGroupRewardState rewardState);
    void RefreshRewardState(CollectionGroupRewardState rewardState) { rewardStateSelector.Set(rewardState); }

private:
    engine::Ref<engine::GameObject> reward;
    engine::Ref<engine::Image> valueGauge;
    engine::Ref<LocalizeText> valueText;
    CollectionRewardStateObjSelector rewardStateSelector;

    engine::Ref<SetToAllRewardItemComponents> setToAllRewardComponents; // found below `reward`
};

class GeneralCollectionUI : public CollectionUIBase {
    ENGINE_CLASS(GeneralCollectionUI, CollectionUIBase)

public:
    CollectionType collectionType() const override { return CollectionType::General; }
    void SetUI(std::int32_t pageIndex, std::int32_t collectionIndex) override;

    void RequestCompleteGeneralPage(std::int32_t pageID);
    void ShowRewardPopup(const RecordList<RewardInfo>& rewards);
    /// 0 without a page of that type.
    std::int32_t GetFirstPageIndex(TableEnum::pageType pageType) const;

    // For the template.

    void OnClickReward();
    void OnClickQuickNormal() { TurnTo(GetFirstPageIndex(TableEnum::pageType::Normal)); }
    void OnClickQuickSpecial() { TurnTo(GetFirstPageIndex(TableEnum::pageType::Special)); }

protected:
    std::int32_t ChosenEntry() const override;

private:
    engine::Ref<GeneralCollectionList> listUI;
    engine::Ref<GeneralPageReward> rewardUI;
    PageTypeSelectObject pageTypeSelect;

    std::shared_ptr<RewardItemData> rewardData = std::make_shared<RewardItemData>();
};

} // namespace game
