/// The arrow over a medal that the dragged card can take the place of.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class TagTargetFollowArrowHUD : public ViewControllerInGame {
    ENGINE_CLASS(TagTargetFollowArrowHUD, ViewControllerInGame)

public:
    // The arrow is a part of an actor's HUD and stands on no stack: these only switch its object.

    void UnHide() { Owner().SetActive(true); }
    void Hide(Tween tween = Tween::Yes, HideOptions options = {}) override { Owner().SetActive(false); }
};

} // namespace game
