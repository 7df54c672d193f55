/// Opens the popup that fits a touched item, for the medal of the broadcaster on its object.
#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"
#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"

namespace game {

class OpenInventoryDetail : public engine::Component {
    ENGINE_CLASS(OpenInventoryDetail, engine::Component)

public:
    using ItemRef = std::shared_ptr<MyItemData>;

    /// Nothing happens while the popup of an earlier call is still there.
    void Open(ItemRef item, bool showsCloseButtonOnly);
    void Open(ItemRef item) { Open(std::move(item), m_showCloseButtonOnlyInPopup); }
    void Open(int index, ItemRef item) { Open(std::move(item)); }
    void OpenOnlyInfo(ItemRef item) { Open(std::move(item), true); }

    bool showCloseButtonOnlyInPopup() const { return m_showCloseButtonOnlyInPopup; }
    void SetShowCloseButtonOnlyInPopup(bool isOnly) { m_showCloseButtonOnlyInPopup = isOnly; }

protected:
    void OnCreate() override;
    void OnDestroy() override { m_detailRoutine = {}; }

private:
    using MedalRef = std::shared_ptr<MyMedalData>;

    static engine::Routine OpenConsumable(MedalRef medal, ItemRef item, bool showsCloseButtonOnly);
    static engine::Routine OpenEquipment(MedalRef medal, ItemRef item, bool showsCloseButtonOnly);

    bool m_showCloseButtonOnlyInPopup = false;
    engine::RoutineHandle m_detailRoutine;
};

} // namespace game
