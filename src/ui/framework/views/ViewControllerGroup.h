/// The canvas of the interface with its stacks, as its template says. Made by the UI manager, and anew for each scene.
#pragma once

#include "core/ComponentEx.h"

namespace engine {
class Canvas;
class CanvasGroup;
} // namespace engine

namespace game {

class DeveloperButtons;
class ViewControllerStack;

class ViewControllerGroup : public engine::Component {
    ENGINE_CLASS(ViewControllerGroup, engine::Component)

public:
    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::GameObject> root; ///< What the stacks stand below: the part of the screen without notches.
    engine::Ref<ViewControllerStack> main;
    engine::Ref<ViewControllerStack> inGame;
    engine::Ref<ViewControllerStack> common;
    engine::Ref<ViewControllerStack> modal;
    engine::Ref<ViewControllerStack> alert;
    engine::Ref<ViewControllerStack> splash;
    engine::Ref<DeveloperButtons> developerButtons;
    engine::Ref<engine::GameObject> drag; ///< What is being dragged stands below it.
    engine::Ref<engine::GameObject> parentOfTouches;
    engine::Ref<engine::CanvasGroup> canvasGroup; ///< Around everything: takes touches or not.
};

} // namespace game
