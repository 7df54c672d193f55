/// An asset that an action file lists ahead of its actions, so that a load over frames can fetch all side by side.
#pragma once

#include "battle/actions/ActionElement.h"

namespace game {

struct PreloadData {
    ENGINE_RECORD(PreloadData)

    /// Leaves the result alone for what can't be loaded. Both must outlive the routine.
    engine::Routine Load(ISignalStructure::TextRef& result) const;

    bool operator==(const PreloadData&) const = default;

    std::string typeName;    ///< "Object"
    std::string customValue; ///< the word for its class
    std::string key;         ///< its name, as the records have it
    ActionNames usingGroups;
    ActionNames usingElements;
};

} // namespace game
