/// The stand-ins, each of which adds its native classes to the registry.
#pragma once

#include "sdk/desktop/Desktop.h"

namespace game::Desktop {

// The core
void AddCipher(NativeRegistry& natives);
void AddConfiguration(NativeRegistry& natives);
void AddGameLog(NativeRegistry& natives);
void AddMarketing(NativeRegistry& natives);
void AddOneTimeCodes(NativeRegistry& natives);
void AddSession(NativeRegistry& natives);

// Channels and views
void AddGameService(NativeRegistry& natives);
void AddProfile(NativeRegistry& natives);
void AddSocialKits(NativeRegistry& natives);
void AddViews(NativeRegistry& natives);

// Further kits and the plug-ins
void AddAppEvents(NativeRegistry& natives);
void AddBatteryAndNetwork(NativeRegistry& natives);
void AddCommonLog(NativeRegistry& natives);
void AddCommonPlugin(NativeRegistry& natives);
void AddCrashLibrary(NativeRegistry& natives);
void AddDownloader(NativeRegistry& natives);
void AddPermissionPlugin(NativeRegistry& natives);
void AddPush(NativeRegistry& natives);
void AddTCPSession(NativeRegistry& natives);

} // namespace game::Desktop
