/// One of the player's items in detail.
#pragma once

#include "ui/framework/views/ViewController.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class DetailEquipPopup : public ViewControllerInModal {
    ENGINE_CLASS(DetailEquipPopup, ViewControllerInModal)

public:
    static constexpr const char* NAME = "DetailEquipPopup";

    /// Nothing opens where the view is blocked for the opener. The caller starts the routine.
    static engine::Routine OpenMine(engine::Ref<engine::GameObject> opener, std::shared_ptr<MyItemData> data);
    void SetMine(std::shared_ptr<MyItemData> data);

    const std::shared_ptr<MyItemData>& itemData() const { return m_itemData; }

protected:
    void OnCreate() override;

private:
    engine::Ref<SetToAllMyItemComponents> m_setToAllMyItemComponents;
    std::shared_ptr<MyItemData> m_itemData;
};

} // namespace game
