/// The text of a dialog, written letter by letter.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class DialogText : public ComponentEx {
    ENGINE_CLASS(DialogText, ComponentEx)

public:
    /// Ends when the whole text stands there.
    engine::Routine SetMessageTextSequential(std::string localizedMessage);
};

} // namespace game
