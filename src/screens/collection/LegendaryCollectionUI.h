/// The legendary section of the collection book: on each page six characters, who together call a legendary one.
#pragma once

#include "screens/collection/CollectionUIBase.h"
#include "ui/components/misc/ObjectSelectors.h"

namespace game {

class InteractableOrNotButton;
class LegendaryCollectionMaterialGroup;
class LegendaryResult;
class SetToAllCharacterComponents;

/// The legendary character of a page: its name once it is called, and until then how many materials are there.
class LegendaryCollectionItem : public ComponentEx {
    ENGINE_CLASS(LegendaryCollectionItem, ComponentEx)

public:
    void Set(const DictionaryTF::PageRef& page, const std::shared_ptr<CharacterData>& medal);
    void PlayRewardAnimation();

private:
    CollectionRewardStateObjSelector rewardStateSelector;
    engine::Ref<SetToAllCharacterComponents> setToAllChar;
    engine::Ref<LocalizeText> nameText;
    engine::Ref<LocalizeText> progressText;
    engine::Ref<engine::ClipPlayer> rewardAnimation;
};

class LegendaryCollectionUI : public CollectionUIBase {
    ENGINE_CLASS(LegendaryCollectionUI, CollectionUIBase)

public:
    CollectionType collectionType() const override { return CollectionType::Legendary; }
    void SetUI(std::int32_t pageIndex, std::int32_t collectionIndex) override;

    /// The character that is the page's reward; null without one.
    static std::shared_ptr<CharacterData> CreateCharacterData(std::int32_t pageID);
    void RequestCompleteLegendaryPage(std::int32_t legendaryID);
    void StartResultAction(std::int32_t legendaryID, const RecordList<RewardInfo>& rewards);
    void PlayRewardAnimation();

    // For the template.

    void OnClickReward();
    /// Called when the result's popup has closed.
    void OnRewardSuccess();

private:
    engine::Ref<LegendaryCollectionMaterialGroup> materialList;
    engine::Ref<PrefabParts> rewardPrefabParts; // its piece has a LegendaryCollectionItem
    engine::Ref<LegendaryResult> resultUI;
    engine::Ref<InteractableOrNotButton> rewardButton;

    std::shared_ptr<CharacterData> characterData;
    engine::Ref<LegendaryCollectionItem> rewardItem;
};

} // namespace game
