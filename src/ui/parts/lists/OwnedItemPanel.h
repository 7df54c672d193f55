/// What the popups about one owned item share: its records, its cell with a count, and what shows only for a count
/// above 0.
#pragma once

#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

class LocalizeText;

#define OWNED_ITEM_PANEL_FIELDS                                                                                        \
    FIELD(setToAllMyMedal), NEEDED_FIELD(setToAllMyItem), NEEDED_FIELD(item), FIELD(showWhenImpossible),               \
        FIELD(showWhenPossible)

class OwnedItemPanel {
public:
    using MedalRef = std::shared_ptr<MyMedalData>;
    using ItemRef = std::shared_ptr<MyItemData>;
    using Objects = std::vector<engine::Ref<engine::GameObject>>;

    // The caller's own records; null before they are set.

    ItemRef myItemData() const { return setToAllMyItem->Data(); }
    MedalRef myMedalData() const { return setToAllMyMedal ? setToAllMyMedal->Data() : nullptr; }

    /// The item's name in the player's language; empty for an empty record.
    static std::string NameOf(const ItemRef& itemData);

protected:
    /// The title makes room for the cell.
    void ShowRecords(const MedalRef& medalData, const ItemRef& itemData, const engine::Ref<LocalizeText>& title);
    /// How many of the item the player has.
    std::int32_t OwnedQuantity() const;
    /// `format` takes the count and the owned quantity.
    void ShowCount(std::string_view format, std::int32_t count);
    void ShowPossible(bool possible);
    static void ShowAll(const Objects& objects, bool show);

    engine::Ref<SetToAllMyMedalComponents> setToAllMyMedal;
    engine::Ref<SetToAllMyItemComponents> setToAllMyItem;
    engine::Ref<MyItemSimplePrefabParts> item; // a Quantity beside it shows the count
    Objects showWhenImpossible;
    Objects showWhenPossible;
};

} // namespace game
