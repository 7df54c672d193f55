/// The game's view of the platform SDK. Reached through `Plugins::zanthorS()`.
#pragma once

#include "sdk/game/Language.h"

#include <string>
#include <string_view>

namespace game {

class QZZanthorS {
public:
    /// The game's name among the maker's services; empty without the SDK.
    // TODO: ask the SDK.
    std::string GetGameCode() const { return {}; }

    /// The player's id; without the SDK the one that is stored on the device.
    std::string clientID() const;
    void SetClientID(std::string_view id);

    /// Leaves a note for the crash reporter, if the configuration wants both.
    // TODO: pass it to the crash reporter.
    void LeaveBreadcrumb(std::string_view breadcrumb) {}
    // TODO: tell the SDK.
    void SetLanguage(ZanthorS::Language language) {}
};

} // namespace game
