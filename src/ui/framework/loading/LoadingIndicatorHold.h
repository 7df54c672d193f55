/// Shows the loading indicator on behalf of one piece of work, and lets go of it on every way out.
#pragma once

#include "engine/objects/Routine.h"

#include <string>

namespace game {

class LoadingIndicatorHold {
public:
    /// With an empty name there is no indicator, and nothing to wait for.
    explicit LoadingIndicatorHold(std::string name) : m_name(std::move(name)) {}
    ~LoadingIndicatorHold();
    LoadingIndicatorHold(const LoadingIndicatorHold&) = delete;
    LoadingIndicatorHold& operator=(const LoadingIndicatorHold&) = delete;

    /// Ends when the indicator has appeared.
    engine::Routine Show();
    /// Ends when it has gone, or stays for others.
    engine::Routine Hide();

private:
    std::string m_name;
    bool m_isHeld = false;
};

} // namespace game
