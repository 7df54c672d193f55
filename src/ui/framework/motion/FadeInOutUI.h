/// Covers the screen with black between two scenes of a story. Its owner shows, hides and closes it.
#pragma once

#include "ui/framework/views/ViewController.h"

#include <functional>

namespace game {

class AnimationPlayer;

class FadeInOutUI : public ViewControllerInModal {
    ENGINE_CLASS(FadeInOutUI, ViewControllerInModal)

public:
    /// Opens one, and calls back with it if it could be made.
    static engine::Routine OpenMine(std::function<void(const engine::Ref<FadeInOutUI>&)> callback);

private:
    engine::Ref<AnimationPlayer> animPlayer;
};

} // namespace game
