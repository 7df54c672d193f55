/// The colour that all characters are drawn with.
#pragma once

namespace game {

class CharacterTint {
public:
    /// White.
    static void Initialize() {}
};

} // namespace game
