/// A screen that shows one picture, behind a story's dialog for instance, or nothing at all.
#pragma once

#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/views/ViewController.h"

#include <functional>

namespace game {

class LoadTextureAsyncImage;

class BackgroundImageUI : public ViewControllerInMain {
    ENGINE_CLASS(BackgroundImageUI, ViewControllerInMain)

public:
    enum class Preset : std::int32_t {
        FullStretch = 0, ///< Fills the screen.
        DialogFit = 1,   ///< Fits into the frame of dialogs.
    };
    using Opened = std::function<void(const engine::Ref<BackgroundImageUI>&)>;

    /// Opens one, and calls back with it if it could be made. Without `setTransparent` the template decides.
    static engine::Routine OpenMine(std::string imageName, Opened callBack = {}, Preset preset = Preset::FullStretch,
                                    std::optional<bool> setTransparent = {},
                                    LoadingManager::Object loading = LoadingManager::Object::Indicator);

    void ChangeImage(const std::string& imageName);
    bool CanComeBack() const override { return false; }

private:
    void SetPreset(Preset preset);

    engine::Ref<LoadTextureAsyncImage> backgroundImage;
    engine::Ref<engine::GameObject> fitTypeRoot; // has a child for each preset
};
ENGINE_ENUM(BackgroundImageUI::Preset)

/// For views that are opened over nothing.
class EmptyBackgroundUI : public ViewControllerInMain {
    ENGINE_CLASS(EmptyBackgroundUI, ViewControllerInMain)
};

} // namespace game
