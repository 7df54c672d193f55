/// The editor of one of the player's decks: what taps and drags do to its working copy. It draws the deck as two lists
/// over each other, the frames and the medals; the lists of medals to choose from are its screen's.
#pragma once

#include "records/UniqueId.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class DeckHelper;
class EditDeckItem;
class EditDeckItems;
class EditDeckSlots;
class MedalData;
struct EditDeckSlotData;
struct FriendInfo;

/// Null for a medal that is no friend's.
std::shared_ptr<FriendInfo> FriendWhoLends(const unique::id& medal);
/// Whether the chosen stage has put that character into the deck, where it must stay.
bool IsKeyUnitOf(const DeckHelper& deck, std::int32_t characterID);

class EditDeckMine : public View {
    ENGINE_CLASS(EditDeckMine, View)

public:
    /// A medal has entered the deck (true) or left it.
    using SetUsedEvent = engine::BoundEvent<unique::id, bool>;

    /// Null while there is no deck to edit.
    const std::shared_ptr<game::DeckHelper>& DeckHelper() const { return deckHelper; }
    bool HasDeckHelper() const { return deckHelper != nullptr; }
    void SetDeckHelper(std::shared_ptr<game::DeckHelper> deck);
    /// Whether taps on the frames and on the deck's medals count. Drags, and taps in the lists, always do.
    void SetEditable(bool editable) { isMedalEditable = editable; }
    void SetUsingStageType(bool uses);

    // These work on both lists, the slots and the medals in them.

    /// Fills them from the deck, and selects the first empty slot.
    void SetData();
    void RefreshAllViews();
    /// Refreshes only the cells that there are.
    void RefreshViews();
    void RemoveAllViews();

    // For the events of its own lists.

    void OnSelectedDeckSlot(int index, std::shared_ptr<EditDeckSlotData> data);
    void OnSelectedDeckItem(int index, std::shared_ptr<MedalData> data);
    void OnDragDeckItem(engine::Ref<EditDeckItem> item);
    void OnEndDragDeckItem(engine::Ref<EditDeckItem> item);

    // Handlers for the lists of medals, the player's and friends'.

    /// Puts the medal into the selected slot, or takes it out of the deck.
    void OnSelectedMedal(std::shared_ptr<MedalData> data);
    void OnDragMyMedalItem(engine::Ref<ListItemView> view);
    void OnEndDragMyMedalItem(engine::Ref<ListItemView> view);

    // False without a deck.

    /// Also false when the deck refuses the medal, which it tells the player.
    bool AddToDeck(int index, const std::shared_ptr<MedalData>& data);
    bool RemoveFromDeck(int index, unique::id uniqueID);
    bool Swap(int from, int to);

    /// Whether a drag can end on the slot.
    void EnableDeckSlot(int slotIndex, bool enable);
    /// Whether its medal takes taps and long presses.
    void EnableDeckSlotClickEvent(int slotIndex, bool enable);

    void OnClickEditDeck() { onClickEditDeck.Call(); }
    void OnClickEmptySlot() { onClickEmpty.Call(); }

    engine::BoundEvent<> onClickEditDeck;
    SetUsedEvent onSetUsed;
    engine::BoundEvent<> onClickEmpty;

private:
    using Objects = std::vector<engine::Ref<engine::GameObject>>;

    // These tell the player.

    bool RefusesKeyUnit(const MedalData& medal) const;
    bool RefusesFixedSlot(int index) const;

    void ShowEdit();

    engine::Ref<EditDeckSlots> rootOfStageDeckSlots;
    engine::Ref<EditDeckItems> rootOfStageDeckItems;
    std::vector<engine::Ref<engine::Image>> frames;
    engine::AssetRef<engine::Sprite> normalFrameSprite;
    engine::AssetRef<engine::Sprite> transparentFrameSprite; // for the lobby's deck
    Objects showDefenceObjects;
    Objects hideDefenceObjects;
    Objects showLobbyObjects;
    Objects hideLobbyObjects;

    std::shared_ptr<game::DeckHelper> deckHelper;
    bool isMedalEditable = true;
};

/// Without the piece nothing happens.
class EditDeckMinePrefabParts : public PrefabPartsWithType<EditDeckMine> {
    ENGINE_CLASS(EditDeckMinePrefabParts, PrefabPartsWithType<EditDeckMine>)

public:
    std::shared_ptr<game::DeckHelper> DeckHelper();
    void SetDeckHelper(std::shared_ptr<game::DeckHelper> deck);
    void SetData();
    void RefreshAllViews();
    void RemoveAllViews();
    void OnSelectedMedal(std::shared_ptr<MedalData> data);

    void OnSetUsed(unique::id uniqueID, bool isUsed) { onSetUsed.Call(uniqueID, isUsed); }
    void OnClickEmpty() { onClickEmpty.Call(); }

    EditDeckMine::SetUsedEvent onSetUsed;
    engine::BoundEvent<> onClickEmpty;

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void Listen(bool listens);

    bool usingStageType = false;
};

} // namespace game
