/// The screen of the medals and items that the player owns. Its tabs, lists and actions are put together in its
/// template: "InventoryUI?tabIndex=0&selectedMedal=USN OSN" opens it at a medal.
#pragma once

#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/views/ViewController.h"
#include "ui/framework/views/ViewControllerData.h"

namespace game {

class AbstractOnBackPressed;
class SetToAllComponentItemDataComponents;
class TabView;

class InventoryUI : public ViewControllerIn, public IViewControllerWithData {
    ENGINE_CLASS(InventoryUI, ViewControllerIn)

public:
    using OnSetTabEvent = engine::BoundEvent<int>;

    // For links and the triggers of tutorials.
    void SetSelectTab(std::int32_t index);
    /// Chooses that order of the selected tab, and this once shows every kind before any repeats.
    void SetSortType(std::int32_t index);
    void SetSelectItemIndex(std::int32_t index);
    static void SetIgnoreLoadModel(bool ignores);

    // The first record of each kind stays; the others move to the end, in their order.
    void PostSortMedalByTrigger(ItemListOf<MyMedalData>& medals);
    void PostSortItemByTrigger(ItemListOf<MyItemData>& items);

    // Another scene brings the screen back on the tab that the player left.
    std::shared_ptr<const IViewControllerData> data() const override;
    bool SetData(std::shared_ptr<const IViewControllerData> data) override;

    /// Ends a mode of the screen before the screen itself.
    void OnBackPressed(bool pressed) override;

protected:
    void OnViewDidDisappear(bool last) override;

private:
    engine::Ref<engine::GameObject> SelectedContent() const;

    std::vector<engine::Ref<AbstractOnBackPressed>> onBackPressed;
    engine::Ref<TabView> tabView;
};

/// The medal above the inventory's lists, which equipment and items are meant for. Until the player has chosen one, and
/// when that one is gone, it is the representative.
class InventoryChosenMedal : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(InventoryChosenMedal, BindFiendsByViewTableEditor)

public:
    void Choose(std::shared_ptr<MedalData> medal);
    void Refresh();

private:
    std::vector<engine::Ref<SetToAllComponentItemDataComponents>> broadcasters;
    unique::id m_chosen;
};

} // namespace game
