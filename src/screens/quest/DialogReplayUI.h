/// The screen on which dialogs of the story are seen again.
#pragma once

namespace game {

class DialogReplayUI {
public:
    static inline bool isPlaying = false;
};

} // namespace game
