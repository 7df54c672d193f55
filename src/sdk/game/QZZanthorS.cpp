#include "sdk/game/QZZanthorS.h"

#include "engine/platform/Settings.h"

namespace game {

namespace {

constexpr const char* KeyClientId = "ClientID";

} // namespace

std::string QZZanthorS::clientID() const {
    return engine::Settings::GetText(KeyClientId, engine::Settings::GetText("LastUserName"));
}

void QZZanthorS::SetClientID(std::string_view id) {
    engine::Settings::SetText(KeyClientId, id);
    engine::Settings::Flush();
}

} // namespace game
