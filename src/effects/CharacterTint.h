/// The colour that all characters are drawn with.
#pragma once

namespace game {

class CharacterTint {
public:
    /// White.
    // TODO: set the colour for the shaders.
    static void Initialize() {}
};

} // namespace game
