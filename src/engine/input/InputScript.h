/// Plays input from a text, frame by frame, through the same road as the device's: for tests and scripts.
///
///     // One command a line, each after the one before; "at" waits for a time since the script's start.
///     touch 360 640                     // x and y in pixels from the lower left; held for 2 frames
///     touch 360 640 for 1.5s            // or "for 90": frames
///     drag 360 900 to 360 300 in 0.4s   // 10 frames unless said
///     drag 0 0 to 9 9 in 1s after 0.5s  // the finger rests before it moves
///     turn 360 800 around 360 640 by 90 // degrees, clockwise; 30 frames unless said
///     at 12s key Escape                 // or "at 720": frames
///     text "Hello"
///     wait 0.5s
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class InputScript {
public:
    /// Raises an Error that names the line it can't read.
    explicit InputScript(std::string_view text);
    ~InputScript();

    /// Plays from the next frame on, in place of the device. It ends with the script, whose object must live as long.
    void Play();
    bool IsDone() const;

    // For Input::Join.

    /// Feeds this frame's input; false while no script is playing.
    static bool StepPlaying();

private:
    struct Player;
    std::unique_ptr<Player> m_player;
};

} // namespace engine
