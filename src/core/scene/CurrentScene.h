/// The scene in which something begins. What belongs to a scene ends with it: a view that went with its scene wasn't
/// closed by the player, and what would have followed isn't shown in the next scene
/// (ui/framework/making/UntilClosed.h).
#pragma once

#include <cstdint>
#include <utility>

namespace game {

class CurrentScene {
public:
    /// Another scene is on its way, or has come.
    bool IsOver() const { return m_number != s_number; }

    /// For the manager of the interface.
    static void End() { ++s_number; }

private:
    static inline std::uint32_t s_number = 0;
    std::uint32_t m_number = s_number;
};

/// For a late reply: calls the function only as long as the present scene lasts.
template <class Function>
auto InThisScene(Function function) {
    return [function = std::move(function), scene = CurrentScene()](const auto&... arguments) {
        if (!scene.IsOver()) function(arguments...);
    };
}

} // namespace game
