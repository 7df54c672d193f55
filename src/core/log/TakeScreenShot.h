/// Takes pictures of the game, without its interface, for the player's gallery.
///
///     TakeScreenShot::Instance()->Capture("QZ", nullptr, {this, [this](const std::string& path) { Share(path); }});
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "core/util/Action.h"

namespace engine {
class Camera;
class Picture;
} // namespace engine

namespace game {

class TakeScreenShot : public ComponentEx, public ComponentSingleton<TakeScreenShot> {
    ENGINE_CLASS(TakeScreenShot, ComponentEx)

public:
    using Saved = ActionWith<const std::string&>;

    /// What the camera sees, or the whole screen without one, at twice the screen's size and with the game's logo.
    /// `success` gets the file's path. `fail` is called when the player refuses, or the file can't be written.
    void Capture(std::string basename, const engine::Ref<engine::Camera>& destCamera, Saved success, Action fail = {});

    /// "Pictures/QZ2021-03-04_05-06-07.jpg"; makes the folder.
    static std::string GetFullPath(const std::string& basename, const char* extension = ".jpg");
    /// Lays a picture over another, that far from its upper right corner. What reaches beyond it is cut off.
    static void MergeWatermark(engine::Picture& dest, const engine::Picture& watermark, int offsetX, int offsetY);

private:
    engine::Routine DoCapture(std::string basename, engine::Ref<engine::Camera> camera, bool hasCamera, Saved success,
                              Action fail);
    static engine::Picture TakePicture(const engine::Ref<engine::Camera>& camera, bool hasCamera);
};

} // namespace game
