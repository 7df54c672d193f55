/// Values kept on the device beside the player's options.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game::LocalSavePrefs {

/// Stored under the member's name.
enum class KEY {
    DAY_NIGHT, ///< the world that the player last saw, one value for each user
};
ENGINE_ENUM(KEY)

/// Forgets all of them, and which dialogs were shown.
void DeleteAll();

} // namespace game::LocalSavePrefs
