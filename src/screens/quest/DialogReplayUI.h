/// The screen on which dialogs of the story are seen again.
#pragma once

namespace game {

class DialogReplayUI {
public:
    // TODO: the screen itself, which sets this.
    static inline bool isPlaying = false;
};

} // namespace game
