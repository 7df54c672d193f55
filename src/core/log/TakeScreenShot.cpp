#include "core/log/TakeScreenShot.h"

#include "assets/loader/AssetLoads.h"
#include "core/prefs/GameOption.h"
#include "core/time/TimeUtility.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/PermissionHelper.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(TakeScreenShot)

namespace {

constexpr int Scale = 2;
constexpr int JpegQuality = 100;
constexpr int LogoMargin = 5;
constexpr const char* LogoPath = "UI/OutGame/Lobby/SingleSprite/ScreenshotLogo";

/// Raises the player's graphics options while it lives.
class BestQuality {
public:
    BestQuality() { GameOption::Instance().ApplyScreenshotQualitySettings(); }
    ~BestQuality() { GameOption::Instance().RevertScreenshotQualitySettings(); }
    BestQuality(const BestQuality&) = delete;
    BestQuality& operator=(const BestQuality&) = delete;
};

/// Switches the interface's cameras off while it lives.
class HiddenInterface {
public:
    HiddenInterface() {
        for (const CameraRef& camera :
             {UI::Manager::effectCamera(), UI::Manager::renderCamera(), UI::Manager::topLayerCamera()})
            if (camera && camera->IsEnabled()) m_cameras.push_back(camera);
        SetEnabled(false);
    }
    ~HiddenInterface() { SetEnabled(true); }
    HiddenInterface(const HiddenInterface&) = delete;
    HiddenInterface& operator=(const HiddenInterface&) = delete;

private:
    using CameraRef = engine::Ref<engine::Camera>;

    void SetEnabled(bool enabled) const {
        for (const CameraRef& camera : m_cameras)
            if (camera) camera->SetEnabled(enabled);
    }

    std::vector<CameraRef> m_cameras;
};

engine::Picture LoadLogo() {
    const std::string path = SundriesFunc::GetAssetPath(LogoPath, ".png");
    const auto texture = SundriesFunc::LoadAsset<engine::Texture>(path, {.usePool = UsePool::No});
    return texture ? texture->ReadPixels() : engine::Picture();
}

engine::Color32 LayOver(engine::Color32 below, engine::Color32 above) {
    const engine::Color top(above);
    const engine::Color bottom(below);
    const float rest = bottom.a * (1.0f - top.a);
    const float alpha = top.a + rest;
    if (alpha == 0.0f) return {0, 0, 0, 0};
    return engine::Color32(((top * top.a + bottom * rest) * (1.0f / alpha)).WithAlpha(alpha));
}

} // namespace

void TakeScreenShot::Capture(std::string basename, const engine::Ref<engine::Camera>& destCamera, Saved success,
                             Action fail) {
    StartRoutine(DoCapture(std::move(basename), destCamera, destCamera.WasSet(), std::move(success), std::move(fail)));
}

engine::Routine TakeScreenShot::DoCapture(std::string basename, engine::Ref<engine::Camera> camera, bool hasCamera,
                                          Saved success, Action fail) {
    bool isGranted = PermissionHelper::HasStartPermission();
    if (!isGranted) co_await PermissionHelper::RequestStartPermission([&](bool granted) { isGranted = granted; });
    if (!isGranted) {
        fail();
        co_return;
    }

    std::string path;
    bool isSaved = false;
    {
        const BestQuality bestQuality;
        co_await engine::EndOfFrame(); // the frame is laid out for the new resolution
        engine::Picture picture = TakePicture(camera, hasCamera);
        MergeWatermark(picture, LoadLogo(), LogoMargin, LogoMargin);
        path = GetFullPath(basename);
        const auto written = engine::Files::Write(path, picture.ToJpeg(JpegQuality));
        isSaved = static_cast<bool>(written);
        if (!isSaved) engine::Log::Error("The picture can't be saved: " + written.error().message);
    }
    if (isSaved && !PermissionHelper::HasPhotoLibrary())
        co_await PermissionHelper::RequestPhotoLibraryPermission([&](bool granted) { isSaved = granted; });
    if (!isSaved) {
        fail();
        co_return;
    }
    try {
        Plugins::utility().RefreshMediaFile(path);
    } catch (const engine::Error& error) {
        engine::Log::Warning(std::string("The picture is saved, but the gallery wasn't told: ") + error.what());
    }
    success(path);
}

engine::Picture TakeScreenShot::TakePicture(const engine::Ref<engine::Camera>& camera, bool hasCamera) {
    const HiddenInterface hiddenInterface;
    if (!hasCamera) return engine::Screen::TakePicture(Scale);
    const int width = engine::Screen::Width() * Scale;
    const int height = engine::Screen::Height() * Scale;
    if (!camera || !camera->IsActiveAndEnabled()) return {width, height};
    return camera->TakePicture(width, height);
}

std::string TakeScreenShot::GetFullPath(const std::string& basename, const char* extension) {
    const std::string folder = Plugins::utility().GetMediaPath();
    if (!folder.empty())
        if (const auto made = engine::Files::MakeFolders(folder); !made)
            engine::Log::Error("The folder for pictures can't be made: " + made.error().message);
    return folder + basename + TimeUtility::GetLocalNow().ToText("{0:0000}-{1:00}-{2:00}_{3:00}-{4:00}-{5:00}") +
           extension;
}

void TakeScreenShot::MergeWatermark(engine::Picture& dest, const engine::Picture& watermark, int offsetX, int offsetY) {
    const int left = dest.Width() - watermark.Width() - offsetX;
    const int bottom = dest.Height() - watermark.Height() - offsetY;
    for (int y = std::max(0, -bottom); y < watermark.Height() && bottom + y < dest.Height(); ++y)
        for (int x = std::max(0, -left); x < watermark.Width() && left + x < dest.Width(); ++x)
            dest.Set(left + x, bottom + y, LayOver(dest.At(left + x, bottom + y), watermark.At(x, y)));
}

} // namespace game
