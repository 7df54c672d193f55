#include "ui/framework/making/ButtonListener.h"

#include "engine/canvas/widgets/Button.h"

namespace game {

using engine::Button;
using engine::Ref;

CLASS_TABLE(ButtonListener, FIELD(detectButtonEvents), METHOD(OnClick))

void ButtonListener::OnCreate() {
    if (detectButtonEvents) m_buttons = Owner().GetComponentsInChildren<Button>(engine::Search::WithInactive);
}

void ButtonListener::OnEnable() {
    for (const Ref<Button>& button : m_buttons)
        if (button) button->Clicked().Add<&ButtonListener::OnClick>(this);
}

void ButtonListener::OnDisable() {
    for (const Ref<Button>& button : m_buttons)
        if (button) button->Clicked().Remove<&ButtonListener::OnClick>(this);
}

} // namespace game
