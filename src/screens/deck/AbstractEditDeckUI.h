/// The base of the screens on which the player arranges a deck. Only the deck's working copy is edited, and the edits
/// are dropped when the screen closes. Applying stores them in the client; the derived screen tells the server.
///
///     struct StageViewData : IEditDeckUIViewData { ... };
///     class StageUI : public AbstractEditDeckUI<StageViewData> {
///         ENGINE_CLASS(StageUI, AbstractEditDeckUI<StageViewData>)
#pragma once

#include "records/medals/MedalData.h"
#include "screens/deck/EditDeckMine.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

class InteractableOrNotButton;
class MyMedalItems;
class Sort;
class TabView;
class TopTitleBarPrefabParts;

/// What the view data of every deck screen offers, none of it unless overridden. An empty action is passed over.
class IEditDeckUIViewData : public IViewControllerData {
public:
    /// A text's key; empty for none.
    virtual std::string title() const { return {}; }
    /// Whether the lobby stays visible behind the screen.
    virtual bool transparent() const { return false; }
    /// Null when the screen chooses its deck itself.
    virtual std::shared_ptr<DeckHelper> deckHelper() const { return nullptr; }
    /// A complete deck with changes was applied.
    virtual Action onClickApply() const { return {}; }
    virtual Action onNotEnough() const { return {}; }
    /// The deck is complete, but as it was.
    virtual Action onNotModify() const { return {}; }
};

/// The work of all deck screens, whatever their view data is.
class EditDeckUIBase : public AbstractViewControllerInWithData {
    ENGINE_CLASS(EditDeckUIBase, AbstractViewControllerInWithData)

public:
    /// By a text's key.
    void SetTitle(const std::string& title);
    /// Drops the edits that the deck still has.
    void SetDeckHelper(std::shared_ptr<DeckHelper> deckHelper);
    /// Has the apply button show whether the deck is complete.
    void SetInteractable();
    void OnClickApply();

    // For deep links and triggers. They write the slots without asking the deck's rules, and do nothing without a deck
    // or without the medal.

    void SetEmptyBattleDeck(bool empties);
    void SetResetToDefenceDeck(bool resets);
    /// The character in that slot of the stored deck; 0 for none.
    std::int32_t GetDeckByMyCharTableID(int slotIndex) const;
    void SetDeckByMyCharTableID(int slotIndex, std::int32_t charTableID);
    void SetDeckByFriendUsn(int slotIndex, std::int32_t friendUsn);
    /// The medal at that place of the list in the selected tab.
    void SetDeckByCurrentMedalListSlotIndex(int slotIndex, std::int32_t curSlotIndex);
    void EnableMyDeckSlot(int slotIndex, bool enable);
    void EnableMyDeckSlotClickEvent(int slotIndex, bool enable);

    /// The property `sortType`: chooses that order of the selected tab, with repeated characters at the end.
    virtual void SetSortType(std::int32_t index);
    /// Moves every medal but the first of each character to the end.
    void PostSortByTrigger(ItemListOf<MyMedalData>& items);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

    /// Hides the lobby behind the screen, or not, as the view data asks.
    void CoverLobby(const IEditDeckUIViewData& viewData);
    /// Absent while no tab is selected.
    engine::Ref<engine::GameObject> SelectedTabContent() const;
    /// Chooses the order with that index, and has `PostSortByTrigger` follow this one sort of the list.
    void SortByTrigger(Sort& sort, MyMedalItems& list, std::int32_t index);

    engine::Ref<TopTitleBarPrefabParts> topTitleBarPrefabParts;
    engine::Ref<EditDeckMinePrefabParts> stageMyDeckPrefabParts;
    engine::Ref<TabView> tabView; // of the lists of medals
    std::vector<engine::Ref<engine::GameObject>> showLobbyObjects;
    std::vector<engine::Ref<engine::GameObject>> hideLobbyObjects;
    engine::Ref<InteractableOrNotButton> completeEditDeckButton; // may be absent
    bool forceSetDeckData = false;                               // the deck is read anew at every appearance
    Action onClickApply;
    Action onNotEnough;
    Action onNotModify;

private:
    /// Gives every working slot that of `deck`, and tells of the stored medals as having left.
    void ReplaceAll(const std::vector<unique::id>& deck);
    /// False, and nothing done, without the deck or the medal.
    bool PutAndRebuild(int slotIndex, const engine::Ref<QZMedal>& medal);

    // The properties of the slots, whose numbers count from 1.

    template <int Number>
    std::int32_t SlotByCharTableID() const {
        return GetDeckByMyCharTableID(Number - 1);
    }
    template <int Number, void (EditDeckUIBase::*Fill)(int, std::int32_t)>
    void FillSlot(std::int32_t value) {
        (this->*Fill)(Number - 1, value);
    }
    template <void (EditDeckUIBase::*Switch)(int, bool), bool Enable>
    void SwitchSlot(std::int32_t slotIndex) {
        (this->*Switch)(slotIndex, Enable);
    }
};

/// `T` is the screen's view data, an IEditDeckUIViewData, and `ViewBase` the work that several screens share.
template <class T, std::derived_from<EditDeckUIBase> ViewBase = EditDeckUIBase>
class AbstractEditDeckUI : public ViewControllerWithData<T, ViewBase> {
public:
    bool SetData(std::shared_ptr<const IViewControllerData> data) override {
        if (!ViewControllerWithData<T, ViewBase>::SetData(std::move(data))) return false;
        this->CoverLobby(this->GetDefinedData());
        return true;
    }
};

} // namespace game
