/// Marks the button of the arena's shop as new, until the player has used it once. The template opens the shop.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class NewMarkPrefabParts;

class PVPShopButton : public engine::Component {
    ENGINE_CLASS(PVPShopButton, engine::Component)

public:
    static constexpr const char* PVPShopEnterPrefsKey = "PVPShopEnter";

    static bool IsFirstEnter();
    static void SavePVPShopEnter();
    void OnClickShop() { SavePVPShopEnter(); }

protected:
    void OnEnable() override;

private:
    engine::Ref<NewMarkPrefabParts> newMark;
};

} // namespace game
