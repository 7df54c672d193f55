/// The popup about an item that can be used up. It sends nothing itself: its button raises the event of the item's
/// type, and the template binds each to its request.
#pragma once

#include "ui/framework/making/OpenAndWait.h"
#include "ui/parts/lists/OwnedItemPanel.h"

namespace game {

class LoadSpriteInSpriteAtlasImage;

class InventoryDetailConsumable : public ViewControllerInMain, public OwnedItemPanel {
    ENGINE_CLASS(InventoryDetailConsumable, ViewControllerInMain)

public:
    static constexpr std::int32_t MIN = 1;
    /// How the popup looks for some types of items.
    struct ShowAndHideByItemType {
        ENGINE_RECORD(ShowAndHideByItemType)

        std::vector<TableEnum::ItemType> itemTypes;
        bool showClosePopupOnly = false;
        Objects showObjects;
        Objects hideObjects;
    };
    class OpenAndWaitAsyncOperation;

    using ItemEvent = engine::BoundEvent<ItemRef>;
    using ItemWithCountEvent = engine::BoundEvent<ItemRef, int>;
    using MedalWithItemEvent = engine::BoundEvent<MedalRef, ItemRef>;
    using MedalWithItemAndCountEvent = engine::BoundEvent<MedalRef, ItemRef, int>;

    bool CanComeBack() const override { return false; }
    void Set(const MedalRef& medalData, const ItemRef& itemData);
    /// The key of a text, or the text itself. False without a title.
    bool SetTitle(std::string key);
    void ShowCloseButtonOnly(bool isOnly);
    /// The first entry for the item's type; null for none.
    const ShowAndHideByItemType* GetShowAndHide() const;
    bool IsShowCloseButtonOnlyType() const;
    bool ShowAndHide(bool possible);
    /// Begins with one of an item that gives experience, and with all of any other.
    void SetDefaultSellCount();
    void SetSellOrUseCount(std::int32_t count);
    std::int32_t sellOrUseCount() const { return m_sellOrUseCount; }

    /// True when the item is gone, or reserved for another character.
    static bool CheckPrivateItem(const MedalRef& medalData, const ItemRef& itemData);
    /// Uses one, whatever count is shown.
    void OnClickDoButtonWithData();

    ItemWithCountEvent onAskExchangeWantedMarkEvent;
    MedalWithItemAndCountEvent onAskAddExpEvent;
    MedalWithItemEvent onAskSkillLevelupEvent;
    MedalWithItemEvent onAskRankUpEvent;
    ItemEvent onAskGachaEvent;
    engine::BoundEvent<> onSetPartsCompleteEvent; ///< It is filled and about to open.
    ItemWithCountEvent onAskChargeBatteryEvent;
    ItemEvent onAskAbilityActivateEvent;
    ItemEvent onAskRandomPickItemEvent;
    ItemEvent onAskChoiceItemEvent;
    ItemEvent onEquipUpgradeItemEvent;

private:
    // These tell the player why not.
    bool MayUseOnMedal() const;
    static bool IsUnlocked(const std::string& questKey, const std::string& failDescription);

    engine::Ref<engine::GameObject> toggleButtonBlock; // over the button while the item's use is locked
    engine::Ref<LocalizeText> titleText;
    Objects showSellObjects; // for an item that has a price
    std::vector<ShowAndHideByItemType> showAndHideByItemType;
    bool showSellOrUseCount = false;
    engine::Ref<engine::GameObject> otherButtons; // all but the one that closes
    // Keys of the game's configuration that name quests, and of the texts that say so.
    std::string checkRankUpQuestID = "CHAR_RANK_UP_QUEST_ID";
    std::string checkSkillLvUpQuestID = "CHAR_SKILL_LEVEL_UP_QUEST_ID";
    std::string failRankUpDescription = "CONTENTS_UNLOCK_CHAR_RANK_UP";
    std::string failSkillLvUpDescription = "CONTENTS_UNLOCK_CHAR_SKILL_LEVEL_UP";

    std::int32_t m_sellOrUseCount = MIN;
};

class InventoryDetailConsumable::OpenAndWaitAsyncOperation
    : public OpenAndWaitViewControllerAsyncOperation<InventoryDetailConsumable> {
public:
    static std::shared_ptr<OpenAndWaitAsyncOperation> Start(MedalRef medalData, ItemRef itemData,
                                                            bool showClosePopupOnly);

    /// The equipment that the medal wears; an empty record for none.
    ItemRef GetBeforeData() const;

private:
    void SetBeforeOpen(InventoryDetailConsumable& popup) override;
    void SetAfterOpen(InventoryDetailConsumable& popup) override { popup.SetDefaultSellCount(); }

    MedalRef m_myMedalData;
    ItemRef m_myItemData;
    bool m_showClosePopupOnly = false;
};

/// Shows the item that was just used for a moment.
class InventoryDetailConsumableResult : public ViewControllerInModal {
    ENGINE_CLASS(InventoryDetailConsumableResult, ViewControllerInModal)

public:
    static engine::RoutineHandle OpenAndClose(std::int32_t itemTableId);

private:
    static engine::Routine ShowForAWhile(std::int32_t itemTableId);

    std::vector<engine::Ref<LoadSpriteInSpriteAtlasImage>> iconImages;
    float seconds = 0.0f; // of real time
};

} // namespace game
