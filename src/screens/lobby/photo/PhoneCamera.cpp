#include "screens/lobby/photo/PhoneCamera.h"

#include "core/log/TakeScreenShot.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/device/Screen.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/PermissionHelper.h"

namespace game {

CLASS_TABLE(PhoneCamera, METHOD(Stop), METHOD(Capture))

void PhoneCamera::Play(engine::CameraFacing facing, Action success, Action fail) {
    successCallback = std::move(success);
    failCallback = std::move(fail);
    if (PermissionHelper::HasAccessCameraPermission()) return DoPlay(facing);
    StartRoutine(PermissionHelper::RequestAccessCameraPermission(
        [this, facing](bool isGranted) { isGranted ? DoPlay(facing) : Action(failCallback)(); }));
}

void PhoneCamera::DoPlay(engine::CameraFacing facing) {
    if (IsPlaying()) return;
    // The sensor lies on its side.
    for (const engine::CameraDevice& device : engine::CameraFeed::Devices())
        if (device.facing == facing)
            activeCamera =
                &cachedCam.try_emplace(device.name, device, engine::Screen::Height(), engine::Screen::Width())
                     .first->second;
    // Either callback may stop the camera, which forgets both: copies are called.
    if (!activeCamera) return Action(failCallback)();
    activeCamera->GetTexture()->SetFilter(engine::TextureFilter::Trilinear);
    activeCamera->Play();
    camAvailable = true;
    Action{successCallback}();
}

void PhoneCamera::Stop() {
    successCallback = failCallback = {};
    if (!activeCamera) return;
    std::exchange(activeCamera, nullptr)->Stop();
    camAvailable = false;
}

void PhoneCamera::Capture() {
    if (!IsPlaying()) return;
    const std::string path = TakeScreenShot::GetFullPath("T", ".png");
    if (const auto written = engine::Files::Write(path, activeCamera->GetTexture()->ReadPixels().ToPng()); !written)
        return engine::Log::Error("The camera's picture can't be saved: " + written.error().message);
    Plugins::utility().RefreshMediaFile(path);
}

} // namespace game
