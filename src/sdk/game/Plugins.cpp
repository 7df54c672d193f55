#include "sdk/game/Plugins.h"

#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/plugins/NativeUtilityAndroid.h"
#include "sdk/plugins/ScreenRecord.h"

namespace game {

NativeUtilityBase& Plugins::utility() {
    static NativeUtilityAndroid utility;
    return utility;
}

ScreenRecordBase& Plugins::screenRecord() {
    static ScreenRecordAndroid screenRecord;
    return screenRecord;
}

PluginsGameCenter& Plugins::gameCenter() {
    static PluginsGameCenterForAndroid gameCenter;
    return gameCenter;
}

QZZanthorS& Plugins::zanthorS() {
    static QZZanthorS zanthorS;
    return zanthorS;
}

} // namespace game
