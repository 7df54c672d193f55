/// Finds out, beside the main thread, which bundles of the catalogue are on the device.
#pragma once

#include "engine/objects/Component.h"

namespace game {

class AssetBundleChecker : public engine::Component {
    ENGINE_CLASS(AssetBundleChecker, engine::Component)

public:
    /// Ends when the state of every bundle in force is known and counted.
    engine::Routine Check();
};

} // namespace game
