/// The shared bridges to the platform, each made at its first use.
#pragma once

namespace game {

class NativeUtilityBase;
class PluginsGameCenter;
class QZZanthorS;
class ScreenRecordBase;

class Plugins {
public:
    static NativeUtilityBase& utility();
    static ScreenRecordBase& screenRecord();
    static PluginsGameCenter& gameCenter();
    static QZZanthorS& zanthorS();

    /// Ends the utility and the screen recorder; the next use makes new ones. The other two stay.
    static void Destroy();
};

} // namespace game
