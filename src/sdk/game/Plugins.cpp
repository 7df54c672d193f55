/*
 * Owns the shared platform bridges and builds each one when it is first asked for. The utility and
 * the recorder sit in pointers that can be reset, while the other two are function statics that
 * live until the program ends.
 */
#include "sdk/game/Plugins.h"

#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/plugins/NativeUtilityAndroid.h"
#include "sdk/plugins/ScreenRecord.h"

namespace game {

namespace {

std::unique_ptr<NativeUtilityBase> g_utility;
std::unique_ptr<ScreenRecordBase> g_screenRecord;

} // namespace

NativeUtilityBase& Plugins::utility() {
    if (!g_utility) g_utility = std::make_unique<NativeUtilityAndroid>();
    return *g_utility;
}

ScreenRecordBase& Plugins::screenRecord() {
    if (!g_screenRecord) g_screenRecord = std::make_unique<ScreenRecordAndroid>();
    return *g_screenRecord;
}

PluginsGameCenter& Plugins::gameCenter() {
    static PluginsGameCenterForAndroid gameCenter;
    return gameCenter;
}

QZZanthorS& Plugins::zanthorS() {
    static QZZanthorS zanthorS;
    return zanthorS;
}

// References taken earlier from utility() or screenRecord() dangle after this.
void Plugins::Destroy() {
    g_utility.reset();
    g_screenRecord.reset();
}

} // namespace game
