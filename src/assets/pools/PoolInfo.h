/// One object pool: what it copies, and the copies that lie in it.
#pragma once

#include "engine/objects/GameObject.h"

#include <vector>

namespace game {

class ObjectPoolComponent;

struct PoolInfo {
    engine::AssetRef<engine::GameObject> objLoaded;
    /// What idle copies stand below; outlives scenes.
    engine::Ref<engine::GameObject> rootHierarchy;
    std::vector<engine::Ref<ObjectPoolComponent>> idle;
    int capacity = 0; ///< copies, idle and in use

    int usingCount() const { return capacity - static_cast<int>(idle.size()); }

    // The template's place when the pool was made; every copy gets it when it is handed out.
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 scale;
};

} // namespace game
