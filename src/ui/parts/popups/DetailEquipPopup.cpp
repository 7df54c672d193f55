#include "ui/parts/popups/DetailEquipPopup.h"

#include "ui/framework/making/OpenViewController.h"

namespace game {

CLASS_TABLE(DetailEquipPopup)

engine::Routine DetailEquipPopup::OpenMine(engine::Ref<engine::GameObject> opener, std::shared_ptr<MyItemData> data) {
    return OpenViewController::OpenViewStatic(opener, NAME, [data](const engine::Ref<ViewController>& view) {
        if (auto* popup = dynamic_cast<DetailEquipPopup*>(view.Get())) popup->SetMine(data);
    });
}

void DetailEquipPopup::SetMine(std::shared_ptr<MyItemData> data) {
    m_itemData = std::move(data);
    m_setToAllMyItemComponents->Set(m_itemData);
}

void DetailEquipPopup::OnCreate() {
    Base::OnCreate();
    m_setToAllMyItemComponents = Owner().GetComponentInChildren<SetToAllMyItemComponents>(engine::Search::WithInactive);
}

} // namespace game
