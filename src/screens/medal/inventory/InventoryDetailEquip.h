/// One piece of equipment, beside the one that a medal wears now. It sends nothing itself: its buttons raise events for
/// the template, or call the screen that picks materials with it.
#pragma once

#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/making/ViewControllerWithData.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class InteractableOrNotButton;

struct InventoryDetailEquipData : IViewControllerData {
    enum class PopupMode : std::int32_t {
        Info = 0,
        Select = 1, ///< As a material.
        Act = 2,    ///< Equipping and enchanting.
    };

    std::string viewName() const override { return "InventoryDetailEquip"; }
    bool has() const override { return isFilled; }

    // Never null, but the first two may be empty records.
    std::shared_ptr<MyMedalData> medal = std::make_shared<MyMedalData>();
    std::shared_ptr<MyItemData> before = std::make_shared<MyItemData>(); ///< What the medal wears.
    std::shared_ptr<MyItemData> after = std::make_shared<MyItemData>();  ///< What the view is about.
    PopupMode popupMode = PopupMode::Info;
    bool isFilled = false;
};

class InventoryDetailEquip : public ViewControllerInWithData<InventoryDetailEquipData> {
    ENGINE_CLASS(InventoryDetailEquip, ViewControllerInWithData<InventoryDetailEquipData>)

public:
    using MedalRef = std::shared_ptr<MyMedalData>;
    using ItemRef = std::shared_ptr<MyItemData>;
    using PopupMode = InventoryDetailEquipData::PopupMode;

    enum class ButtonAction : std::int32_t { Select = 0, Deselect = 1 };

    using SelectCallback = std::function<void(ButtonAction, const ItemRef&)>;
    using PossibleToSelect = std::function<bool(const ItemRef& data, bool showAlert)>;
    using IsExistData = std::function<bool(const ItemRef&)>;

    using ItemEvent = engine::BoundEvent<ItemRef>;
    using MedalWithItemEvent = engine::BoundEvent<MedalRef, ItemRef>;

    class OpenAndWaitAsyncOperation;
    class OpenToSelectAsyncOperation;

    PopupMode popupMode() const { return m_popupMode; }
    void SetPopupMode(PopupMode mode) { m_popupMode = mode; }
    void SetCallback(SelectCallback callback) { m_selectCallback = std::move(callback); }
    void SetPossibleToSelect(PossibleToSelect test) { m_possibleToSelect = std::move(test); }
    void SetIsExistData(IsExistData test) { m_isExistData = std::move(test); }
    /// A choice is meant for the very screen that asked for it.
    bool CanComeBack() const override { return m_popupMode != PopupMode::Select; }

    void OnClickSelect() { Pick(ButtonAction::Select); }
    void OnClickDeselect() { Pick(ButtonAction::Deselect); }
    /// Makes the screen say why the item can't be chosen.
    void OnClickImpossibleToSelect();
    void OnClickUpgrade() { onAskUpgrade.Call(after->Data()); }
    void OnClickEquip() { onAskEquip.Call(m_medal, after->Data()); }
    void OnClickChange() { onAskChange.Call(m_medal, after->Data()); }
    void OnClickUnequip() { onAskUnequip.Call(m_medal, after->Data()); }

    bool selected = false; ///< Whether the item is among the materials when the view appears.

protected:
    void OnViewWillAppear(bool first) override;

private:
    void ShowActButtons(const InventoryDetailEquipData& data, bool same);
    void ShowSelectButtons(bool isPicked);
    void Pick(ButtonAction action);

    engine::Ref<SetToAllMyItemComponents> before;
    engine::Ref<SetToAllMyItemComponents> after;
    engine::Ref<engine::GameObject> selectButtons;
    engine::Ref<engine::GameObject> selectButton;
    engine::Ref<engine::GameObject> deselectButton;
    engine::Ref<InteractableOrNotButton> selectInteractableOrNotButton;
    engine::Ref<engine::GameObject> otherButtons;
    engine::Ref<engine::GameObject> upgradeButton;
    engine::Ref<engine::GameObject> equipButton;
    engine::Ref<engine::GameObject> changeButton;
    engine::Ref<engine::GameObject> unequipButton;
    ItemEvent onAskUpgrade;
    MedalWithItemEvent onAskEquip;
    MedalWithItemEvent onAskChange;
    MedalWithItemEvent onAskUnequip;

    MedalRef m_medal;
    SelectCallback m_selectCallback;
    PossibleToSelect m_possibleToSelect;
    IsExistData m_isExistData;
    PopupMode m_popupMode = PopupMode::Info;
};

/// Ends when the view is closed.
class InventoryDetailEquip::OpenAndWaitAsyncOperation
    : public OpenAndWaitViewControllerAsyncOperation<InventoryDetailEquip> {
public:
    static std::shared_ptr<OpenAndWaitAsyncOperation> Start(MedalRef myMedalData, ItemRef myItemData,
                                                            bool showClosePopupOnly);

private:
    void SetBeforeOpen(InventoryDetailEquip& popup) override;

    InventoryDetailEquipData m_data;
};

/// Ends when the view is open.
class InventoryDetailEquip::OpenToSelectAsyncOperation
    : public OpenAndWaitViewControllerAsyncOperation<InventoryDetailEquip> {
public:
    OpenToSelectAsyncOperation() : OpenAndWaitViewControllerAsyncOperation(Until::Open) {}

    static std::shared_ptr<OpenToSelectAsyncOperation> Start(ItemRef data, SelectCallback callback,
                                                             PossibleToSelect possibleToSelect, bool selected,
                                                             IsExistData isExistData);

private:
    void SetBeforeOpen(InventoryDetailEquip& popup) override;

    InventoryDetailEquipData m_data;
    SelectCallback m_callback;
    PossibleToSelect m_possibleToSelect;
    bool m_selected = false;
    IsExistData m_isExistData;
};

} // namespace game
