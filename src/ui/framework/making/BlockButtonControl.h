/// Switches off the button on its object and the back key, everywhere or in certain views only.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class BlockButtonControl : public engine::Component {
    ENGINE_CLASS(BlockButtonControl, engine::Component)

protected:
    void OnFrame() override;

private:
    std::vector<engine::AssetRef<engine::GameObject>>
        listMaintenanceParent; // templates of views; none means everywhere
};

} // namespace game
