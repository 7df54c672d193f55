/// The SDK's settings as the native side holds them, for the other stand-ins to go by. They last for one run.
#pragma once

#include "sdk/game/Language.h"
#include "sdk/native/Native.h"

namespace game::Desktop {

struct SdkSettings {
    NativeText gameCode = "fennik";
    NativeText zone;
    NativeText market = "desktop";
    bool useLog = false;
    bool usePush = true;
    std::int32_t httpTimeOutSec = 15;
    ZanthorS::Language language = ZanthorS::Language::None;
    NativeText customLanguage;
    bool useFixedPlayerId = false;
    NativeText portal2Url;
    NativeText localizedLevel;
    std::int32_t otpLength = 8;
    std::int32_t otpLifeCycle = 24;     ///< hours
    std::int32_t otpHistoryPeriod = 30; ///< days
    bool isHiddenNoticeTitleBar = false;

    static SdkSettings& Current();
};

} // namespace game::Desktop
