/// Tells the maker's log service what happens in the game.
#pragma once

#include "core/Singleton.h"

#include <string_view>

namespace game {

class ZTLogManager : public Singleton<ZTLogManager> {
public:
    void FailedPatch(std::string_view fileName) {}
    void RefreshLogin() {}
    void GameSettings(int setBgm, int setSe, int setKeepScreen, int setGraphic, int setFrame, int setResolution,
                      int setEffect, int setPushNotice, int setPushGame) {}

private:
    friend Singleton;
    ZTLogManager() = default;
};

} // namespace game
