/// Buttons of which more than one part shows the state.
#pragma once

#include "core/ComponentEx.h"
#include "engine/canvas/widgets/Button.h"

namespace engine {
class Label;
} // namespace engine

namespace game {

/// Tints further graphics with its own.
class MultiTransitionButton : public engine::Button {
    ENGINE_CLASS(MultiTransitionButton, engine::Button)

protected:
    void ShowState(engine::ControlState state, Change change) override;

private:
    std::vector<engine::Ref<engine::Graphic>> subImages;
};

/// Beside a button: its text turns grey while it isn't interactable.
class ButtonInteractableText : public ComponentEx {
    ENGINE_CLASS(ButtonInteractableText, ComponentEx)

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Label> childText; // the first one below it unless set

    engine::Ref<engine::Button> m_button;
    bool m_prevButtonInteractable = true;
};

} // namespace game
