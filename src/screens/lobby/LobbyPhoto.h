/// What the screens that take pictures of the lobby have in common.
#pragma once

#include "engine/objects/GameObject.h"

#include <functional>

namespace game::LobbyPhoto {

/// Saves the screen to the gallery; the guide says how that went. `saved` gets the path, unless the screen is gone.
void Take(engine::Component& screen, std::function<void(const std::string& path)> saved);
/// Offers the file to other applications, or says that there are none. An empty path does nothing.
void Share(const std::string& path);
/// Arranges the lobby's cameras for the AR view, or puts them and the light back.
void ChangeLayer(bool isForAR);

/// The screen on its side shows more, so the camera turns less far meanwhile.
class Orientation {
public:
    bool isLandscapeMode() const { return m_isLandscapeMode; }
    void Toggle();

private:
    bool m_isLandscapeMode = false;
    float storeLeftAngle = 0.0f;
    float storeRightAngle = 0.0f;
};

} // namespace game::LobbyPhoto
