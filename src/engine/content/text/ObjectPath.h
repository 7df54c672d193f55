/// The paths by which content files name objects: "Body/Row[2]/Label", "/Body", "[3]".
#pragma once

#include "engine/objects/GameObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Where a path may lead to.
struct PathScope {
    std::vector<GameObject*> roots; ///< searched depth first
    GameObject* root = nullptr;     ///< what a leading "/" means
};

/// Null for a path that leads nowhere.
GameObject* FindObject(const PathScope& scope, std::string_view path);

/// The path from a root to an object below it or to the root itself, with a leading "/".
std::string PathFromRoot(const GameObject& root, const GameObject& object);

/// Whether a path's last step can name it; others are reached by their place alone.
bool CanBeStep(std::string_view name);

} // namespace engine
