/// The stand-ins, each of which adds its native classes to the registry.
#pragma once

#include "sdk/desktop/Desktop.h"

namespace game::Desktop {

// The core
void AddCipher(NativeRegistry& natives);
void AddConfiguration(NativeRegistry& natives);
void AddGameLog(NativeRegistry& natives);
void AddOneTimeCodes(NativeRegistry& natives);
void AddSession(NativeRegistry& natives);

// Channels and views
void AddGameService(NativeRegistry& natives);
void AddProfile(NativeRegistry& natives);
void AddSocialKits(NativeRegistry& natives);
void AddViews(NativeRegistry& natives);

// Further kits and the plug-ins

} // namespace game::Desktop
