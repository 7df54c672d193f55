#include "sdk/game/Plugins.h"

#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/PluginsGameCenter.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

NativeUtilityBase& Plugins::utility() {
    static NativeUtilityBase utility;
    return utility;
}

PluginsGameCenter& Plugins::gameCenter() {
    static PluginsGameCenter gameCenter;
    return gameCenter;
}

QZZanthorS& Plugins::zanthorS() {
    static QZZanthorS zanthorS;
    return zanthorS;
}

} // namespace game
