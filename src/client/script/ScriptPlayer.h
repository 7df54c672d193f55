/// Plays the client as a player would, a line at a time and on a stepped clock. `ScriptVerbs.cpp` holds the language.
#pragma once

#include "engine/base/ErrorWatch.h"

#include <chrono>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace game {

enum class ScriptPace { FlatOut, RealTime };

class ScriptPlayer {
public:
    static constexpr double FrameSeconds = 1.0 / 30.0;

    /// Without a folder, the script's pictures aren't taken.
    explicit ScriptPlayer(engine::Engine& engine, ScriptPace pace = ScriptPace::FlatOut,
                          std::string pictureFolder = "");

    /// Raises an Error when a line can't be read or what it says doesn't come true.
    void Play(std::string_view script);
    /// Raises an Error if an error that the script expected hasn't come.
    void Finish() const;
    /// From now on an error in the log that the script didn't expect raises an Error.
    void FailAtLoggedErrors();

    std::function<void()> afterFrame;

    // What verbs are made of. All times are the client's.

    /// While files are read or a peer's answer is due, the clock runs no faster than the real one.
    void RunFrame(double seconds = FrameSeconds);
    void Pass(double seconds);
    /// Runs frames until nothing is in the way, and answers what still was when the time ran out.
    std::string Await(double seconds, const std::function<std::string()>& obstacle);
    /// Lets the time pass that a player needs between two touches; the game takes faster ones for slips.
    void RestHand();
    /// Plays an `engine::InputScript` to its end.
    void Feed(const std::string& input);
    void ExpectError(std::string text) { m_expectedErrors.emplace_back(std::move(text)); }
    void TakePicture(const std::string& name) const;

    /// Draws the screen as it is now, also in a client that has drawn nothing yet.
    static void WritePicture(const std::string& file);

private:
    void RaiseLoggedErrors();

    engine::Engine& m_engine;
    ScriptPace m_pace;
    std::string m_pictureFolder;
    std::chrono::steady_clock::time_point m_frameStart = std::chrono::steady_clock::now();
    double m_handRestedAt = 0.0;
    std::optional<engine::ErrorWatch> m_unexpectedErrors;
    std::list<engine::ErrorWatch> m_expectedErrors;
};

} // namespace game
