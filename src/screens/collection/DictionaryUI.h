/// The book of all kinds of medals.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

class DictionaryUI {
public:
    // TODO: open the book at that character.
    static engine::Routine OpenMine(std::int32_t directMedalID) { co_return; }
};

} // namespace game
