/// What a touch means in the lists of medals and items: picking one or several, picking for a sale, building a deck.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/components/lists/ListSelect.h"

namespace game {

class EditDeckMinePrefabParts;
class MyItemsPrefabParts;
class MyQZItemsPrefabParts;
class SellMyItems;
class SellMyMedals;

// The marks on the cells

class OwnedItemToggle : public ListItemToggle {
    ENGINE_CLASS(OwnedItemToggle, ListItemToggle)

public:
    void SetSelected(bool isSelected) override;
    void SetMultiSelected(bool isSelected) override;
    void ResetAll() override;
    /// Marks that the medal is in the deck.
    virtual void SetUsed(bool isUsed);
    /// Whether the cell looks as one of which several can be picked.
    void ShowToggle(bool isOn);

private:
    engine::Ref<engine::GameObject> toggleOff;
    engine::Ref<engine::GameObject> toggleOn;
    engine::Ref<engine::GameObject> used;
};

class MedalSelect : public OwnedItemToggle {
    ENGINE_CLASS(MedalSelect, OwnedItemToggle)

public:
    void SetUsed(bool isUsed) override;
};

class MyItemSelect : public OwnedItemToggle {
    ENGINE_CLASS(MyItemSelect, OwnedItemToggle)
};

class MyQZItemSelect : public OwnedItemToggle {
    ENGINE_CLASS(MyQZItemSelect, OwnedItemToggle)
};

// Medals

using MedalListToggle = ListToggle<MedalSelect, MedalData>;

class MedalListSelect : public MedalListToggle {
    ENGINE_CLASS(MedalListSelect, MedalListToggle)

public:
    /// While no medal is selected, asks the screen through `onSelectIfEmpty` to select that one.
    virtual void SelectIfEmpty(int index);
    virtual void SelectIfEmptyWithDefaultIndex() { SelectIfEmpty(defaultIndex); }
    void SetDefaultIndex(int index) { defaultIndex = index; }

    void SetUnSelectableWithLockedMedal(bool refuses) { unselectableWithLockedMedal = refuses; }
    bool IsPossibleToSelectInMedalListSelect(const Item& data, bool showAlertWhenLocked) const;
    /// Only the player's own medals can be locked.
    static bool IsMedalLocked(const std::shared_ptr<BaseItemData>& data, bool showAlertWhenLocked);

    int defaultIndex = 0;
    engine::BoundEvent<int> onSelectIfEmpty;

private:
    bool unselectableWithLockedMedal = false;
};

class MedalListSelect_Sell : public MedalListSelect {
    ENGINE_CLASS(MedalListSelect_Sell, MedalListSelect)

public:
    /// Tells the player why not.
    bool IsPossibleToSelectMulti(const Item& data) override;
    /// For a screen that comes back: drops the picks that can't be sold any more, and says so.
    void DeselectUnsellable();

private:
    engine::Ref<SellMyMedals> sellMyMedals;
};

/// Its cells show whether their medal is in the deck that is being edited, in place of a selection.
class MedalListSelect_Using : public MedalListSelect {
    ENGINE_CLASS(MedalListSelect_Using, MedalListSelect)

public:
    bool IsSelected(const Item& data) override;
    bool SetSelected(const Marker& marker, const Item& data) override;

protected:
    void OnCreate() override;

private:
    engine::Ref<EditDeckMinePrefabParts> stageMyDeckPrefabParts; // that of the same object unless set
};

class MedalListSelect_UsingStage : public MedalListSelect_Using {
    ENGINE_CLASS(MedalListSelect_UsingStage, MedalListSelect_Using)

public:
    void OnClickView(int index, const Item& data) override;
    void SetClickLock(bool locks) { m_isClickLock = locks; }
    /// The train takes no medal without HP, and says so.
    static bool IsPossibleClick(const Item& data);

private:
    bool m_isClickLock = false;
};

class MyFriendMedalItemsSelect_Using : public MedalListSelect_Using {
    ENGINE_CLASS(MyFriendMedalItemsSelect_Using, MedalListSelect_Using)
};

// Items

using MyQZItemsToggle = ListToggle<MyQZItemSelect, MyItemData>;

class MyQZItemsSelect : public MyQZItemsToggle {
    ENGINE_CLASS(MyQZItemsSelect, MyQZItemsToggle)

public:
    /// None takes every kind.
    void SetItemCategory(TableEnum::Inven kind) { inven = kind; }
    virtual void OnRefreshInstantiateViews(bool withItems) {}
    /// While no item is selected, clicks that one.
    virtual void SelectIfEmpty(int defaultIndex);

    virtual bool IsPossibleToSelectInMyQZItemsSelect(const Item& data);
    bool IsPossibleToSelect(const Item& data) override { return IsPossibleToSelectInMyQZItemsSelect(data); }
    bool IsPossibleToSelectMulti(const Item& data) override;

    bool selectFirst = false; ///< For the screens.

private:
    engine::Ref<MyQZItemsPrefabParts> parts;
    TableEnum::Inven inven = TableEnum::Inven::None;
};

/// How many of a stack are picked stands in the item's `selectCount`, for as long as it is selected.
class MyQZItemsSelect_Sell : public MyQZItemsSelect {
    ENGINE_CLASS(MyQZItemsSelect_Sell, MyQZItemsSelect)

public:
    /// Tells the player why not.
    bool IsPossibleToSelectMulti(const Item& data) override;
    void SelectMultiData(const Item& data) override;
    /// Asks the player how many, and selects the item unless the answer is none.
    engine::Routine SelectSellCount(Item data);
    void DeselectMultiData(const Item& data) override;
    void DeselectAll() override;
    /// Like that of `MedalListSelect_Sell`.
    void DeselectUnsellable();
    bool IsSelectedSingle(const Item& data) override { return false; }
    /// For the list's long press; it is passed on in toggle mode only.
    void OnSelectedDetailData(int index, Item data);

    SelectDataEvent onSelectedDetailData;

protected:
    void OnDestroy() override;

private:
    void SelectUnits(const Item& data, std::int32_t count);

    engine::Ref<SellMyItems> sellMyItems;
};

// Medals and items in one list

using MyItemsToggle = ListToggle<MyItemSelect, BaseItemData>;

/// Its rules hold only with `unselectableWithLockedMedal`; without, every record can be selected.
class MyItemsSelect : public MyItemsToggle {
    ENGINE_CLASS(MyItemsSelect, MyItemsToggle)

public:
    /// Empty takes every type.
    void SetItemTypes(std::vector<TableEnum::ItemType> types) { itemTypes = std::move(types); }
    void SetUnSelectableWithLockedMedal(bool refuses) { unselectableWithLockedMedal = refuses; }
    virtual void OnRefreshInstantiateViews(bool withItems) {}
    /// While nothing is selected, clicks that record, or without `parts` asks the screen to.
    virtual void SelectIfEmpty(int defaultIndex);

    void OnClickView(int index, const Item& data) override;
    bool IsPossibleToSelect(const Item& data) override;
    bool IsPossibleToSelectMulti(const Item& data) override;
    bool IsPossibleToSeiectInMyItemsSelect(const Item& data, bool showAlertWhenLocked) const;
    static bool isMedalLocked(const Item& data, bool showAlertWhenLocked) {
        return MedalListSelect::IsMedalLocked(data, showAlertWhenLocked);
    }

    bool selectFirst = false; ///< For the screens.
    engine::BoundEvent<int> onSelectIfEmpty;

private:
    bool unselectableWithLockedMedal = false;
    engine::Ref<MyItemsPrefabParts> parts;
    std::vector<TableEnum::ItemType> itemTypes;
};

using MyItemsSingleSelect = ListSelect<MyItemSelect, BaseItemData>;

/// Selects one of things that the player may have still to unlock.
class MyItemsSelectWithUnlockable : public MyItemsSingleSelect {
    ENGINE_CLASS(MyItemsSelectWithUnlockable, MyItemsSingleSelect)

public:
    void SelectData(const Item& data) override;

    // For the screen's buttons; nothing without a selection.

    void OnClickUnlockWithSelectedItem();
    void OnClickChangeWithSelecteItem();

    SelectDataEvent OnSelectUnlocked;
    SelectDataEvent OnSelectLocked;
    SelectDataEvent OnClickUnlockItem;
    SelectDataEvent OnChangeItem;
};

} // namespace game
