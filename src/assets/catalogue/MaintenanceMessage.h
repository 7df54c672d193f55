/// What the player reads while the servers are being worked on, in each language.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/classes/MapType.h"

#include <string>

namespace game {

struct MaintenanceMessage {
    ENGINE_RECORD(MaintenanceMessage)

    engine::OrderedMap<std::string, std::string> message; ///< by the language's word, as "ja-jp"

    /// In the player's language, else in Japanese, else nothing.
    std::string GetMessage() const;
};

} // namespace game
