/// References between assets while they are being loaded. Two assets may refer to each other, and one may hold a copy
/// of the other, so references are set once every object of a load exists.
#pragma once

#include "engine/content/AssetLoaders.h"

namespace engine::AssetLinks {

/// What a field is to refer to.
struct Link {
    std::string path;
    const ClassTable* assetClass;
    std::function<Ref<Object>(std::string_view path, const ClassTable& assetClass)> find;
    std::string place; ///< where it is written; empty if an absent one isn't worth a log line
};

/// Loads within `load` count as one: when the outermost call ends, the references of all that was made are set, then
/// the data assets are told that they are loaded.
void InBatch(const std::function<void()>& load);
bool IsInBatch();

/// Reads as absent until it is replaced. Copies of the field that holds it are replaced too.
AnyRef Promise(Link link);

/// To be called in a batch for each thing whose fields may hold promises.
void NoteMade(Object& made);

} // namespace engine::AssetLinks
