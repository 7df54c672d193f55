/// Decides which language the client shows.
#pragma once

#include "core/Singleton.h"

#include <string>

namespace game {

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    /// The word of the current language in asset paths, as "ja-jp".
    std::string variant() const { return "ja-jp"; }

private:
    friend Singleton;
    LocalizationManager() = default;
};

} // namespace game
