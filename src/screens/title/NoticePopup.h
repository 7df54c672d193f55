/// The notice of maintenance. Closing it leads back to the title.
#pragma once

#include "engine/objects/Routine.h"

#include <string>

namespace game {

class NoticePopup {
public:
    /// Ends when the player has closed the notice.
    static engine::Routine OpenAndWait(std::string message);
};

} // namespace game
