/// The lists and cells of the screens that furnish the lobby: kinds of furniture, pieces of one kind, and trophies.
#pragma once

#include "screens/lobby/LobbyDecoItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/ListSelect.h"
#include "ui/parts/families/ItemFamilies.h"

namespace engine {
class Button;
} // namespace engine

namespace game {

class LoadSpriteInSpriteAtlasImage;
class LobbyTrophyUI;
class LocalizeText;
class NewMarkCountPrefabParts;
class NewMarkPrefabParts;

namespace Parts::Items {
class ItemUnlockState;
} // namespace Parts::Items

/// The kinds that have a slot in the lobby, in the order of their numbers.
std::vector<TableEnum::decoType> FurnitureTypes();
/// "LIGHTMAIN", as the keys of texts end.
std::string FurnitureKey(TableEnum::decoType type);

// Kinds of furniture

class LobbyCustomizeTypeProp : public SetToAllComponentItemDataComponents {
    ENGINE_CLASS(LobbyCustomizeTypeProp, SetToAllComponentItemDataComponents)

public:
    struct ViewData : ComponentItemData {
        std::string_view prefix() const override { return "LobbyCustomizeTypeItem"; }

        TableEnum::decoType type{};
        std::string iconPath;      ///< Of the piece that stands in the lobby.
        std::int32_t totalCnt = 0; ///< The pieces that the player owns.
        std::int32_t newCnt = 0;
    };

protected:
    bool Set() override;

private:
    engine::Ref<LoadSpriteInSpriteAtlasImage> imgIcon;
    engine::Ref<LocalizeText> txtTotalCnt;
    engine::Ref<LocalizeText> txtTypeName;
    engine::Ref<NewMarkCountPrefabParts> newMark;
};

class LobbyCustomizeTypeList : public GridList<LobbyCustomizeTypeProp::ViewData> {
    ENGINE_CLASS(LobbyCustomizeTypeList, GridList<LobbyCustomizeTypeProp::ViewData>)

public:
    void MakeDecoTypes();
    /// Each full refresh scrolls back to where the list is now.
    void SavePosition();

    using AbstractGridList::RefreshAllViews;
    void RefreshAllViews(WithItems withItems, Tween tween) override;

private:
    std::optional<engine::Vector2> prevPosition;
};

// Pieces of furniture

/// The cell of a piece or a trophy.
class LobbyCustomizeItemProp : public SetToAllItemComponentsWithType<LobbyDecoItemData> {
    ENGINE_CLASS(LobbyCustomizeItemProp, SetToAllItemComponentsWithType<LobbyDecoItemData>)

public:
    using Base::Set;
    bool Set() override;

    void OnLongPressToolTip();
    void OnLongPressCancelToolTip();

private:
    std::vector<engine::Ref<engine::GameObject>> lockObjs;
    engine::Ref<engine::GameObject> equipIcon;
    engine::Ref<engine::Button> button;
    engine::Ref<NewMarkPrefabParts> newMark;
    engine::Ref<Parts::Items::ItemUnlockState> unlockParts;
};

class LobbyCustomizeItemList : public GridList<LobbyDecoItemData> {
    ENGINE_CLASS(LobbyCustomizeItemList, GridList<LobbyDecoItemData>)

public:
    /// All pieces of a kind, owned or not. With `first` it scrolls to the one that stands in the lobby. The chosen
    /// piece is clicked, or else the one that stands there.
    void MakeDecoItems(TableEnum::decoType type, bool first, std::int32_t chosenID = 0);
    /// Scrolls to the index, unless that is -1.
    void InitData(ItemList records, int index, std::int32_t chosenID = 0);
};

class LobbyCustomizeItemPropSelect : public ListItemSelect {
    ENGINE_CLASS(LobbyCustomizeItemPropSelect, ListItemSelect)

public:
    void SetSelected(bool isSelected) override;

private:
    engine::Ref<engine::GameObject> equipped;
    engine::Ref<NewMarkPrefabParts> newMark;
};

/// What both selections share. `V` is the mark on their cells.
template <class V>
class DecoListSelect : public ListSelect<V, LobbyDecoItemData> {
    using Selection = ListSelect<V, LobbyDecoItemData>;

public:
    void SelectData(const typename Selection::Item& data) override {
        Selection::SelectData(data);
        onSelectData.Call(data);
    }

protected:
    void OnEnable() override { this->DeselectAll(); }

    typename Selection::SelectDataEvent onSelectData;
};

class LobbyCustomizeItemListSelect : public DecoListSelect<LobbyCustomizeItemPropSelect> {
    ENGINE_CLASS(LobbyCustomizeItemListSelect, DecoListSelect<LobbyCustomizeItemPropSelect>)
};

// Trophies

class LobbyTrophyItemList : public GridList<LobbyDecoItemData> {
    ENGINE_CLASS(LobbyTrophyItemList, GridList<LobbyDecoItemData>)

public:
    /// Lists the trophies on the shelves first, the locked ones last. Afterwards none counts as new any more.
    void MakeItems();
};

/// A trophy never looks selected: its mark says that it is on a shelf.
class LobbyTrophyItemPropSelect : public ListItemToggle {
    ENGINE_CLASS(LobbyTrophyItemPropSelect, ListItemToggle)

public:
    void SetSelected(bool isSelected) override;

    engine::Ref<engine::GameObject> equipped;

private:
    engine::Ref<NewMarkPrefabParts> newMark;
};

class LobbyTrophyItemListSelect : public DecoListSelect<LobbyTrophyItemPropSelect> {
    ENGINE_CLASS(LobbyTrophyItemListSelect, DecoListSelect<LobbyTrophyItemPropSelect>)

public:
    bool SetSelected(const Marker& marker, const Item& data) override;

private:
    engine::Ref<LobbyTrophyUI> trophyUI;
};

} // namespace game
