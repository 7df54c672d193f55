/// Starts one of the phone's cameras as a live texture.
#pragma once

#include "core/util/Action.h"
#include "engine/input/CameraFeed.h"
#include "engine/objects/GameObject.h"

#include <map>

namespace game {

class PhoneCamera : public engine::Component {
    ENGINE_CLASS(PhoneCamera, engine::Component)

public:
    /// Asks for the permission if need be. One of the two is called, unless the camera plays already.
    void Play(engine::CameraFacing facing, Action success, Action fail);
    bool IsPlaying() const { return activeCamera && activeCamera->IsPlaying() && camAvailable; }
    void Stop();
    /// Saves the present frame to the gallery.
    void Capture();

    /// Null while it is stopped.
    const engine::CameraFeed* RenderTexture() const { return activeCamera; }

private:
    void DoPlay(engine::CameraFacing facing);

    bool camAvailable = false;
    engine::CameraFeed* activeCamera = nullptr;
    Action successCallback;
    Action failCallback;
    std::map<std::string, engine::CameraFeed> cachedCam; // by the device's name
};

} // namespace game
