/// How the objects that a trigger file names by a path are found.
#pragma once

#include "engine/objects/GameObject.h"
#include "engine/objects/Routine.h"
#include "triggers/engine/core/TriggerVariable.h"

#include <functional>

namespace game::TriggerAssets {

/// A path with "Assets/" in it does; any other text names an object of the stage.
bool NamesAnAsset(std::string_view path);

/// By its name at any depth, or as "Parent/Child" from the stage's root. Absent without a stage.
engine::Ref<engine::GameObject> FindInStage(const std::string& nameOrPath);

/// A template or an object of the stage; absent when there is none.
engine::Ref<engine::GameObject> LoadSceneObject(const std::string& path);
engine::Routine LoadSceneObjectAsync(std::string path, std::function<void(engine::Ref<engine::GameObject>)> callback);

/// One entry of a file's preload list. Only scene objects and sounds load; the callback hears of any other as absent.
engine::Routine LoadPreloadData(TriggerVariable::VariableType variableType,
                                TriggerSystemVariable::SystemType systemType, std::string path,
                                std::function<void(engine::Ref<engine::Object>)> callback);

} // namespace game::TriggerAssets
