/*
 * Leads pointer clicks and calls of Click through one check before m_onClick is called.
 */
#include "engine/canvas/widgets/Button.h"

namespace engine {

CLASS_TABLE(Button, FIELD(m_onClick), METHOD(Click))

void Button::Click() {
    if (IsActiveAndEnabled() && IsInteractable()) m_onClick.Call();
}

void Button::OnPointerClick(const PointerEvent&) {
    Click();
}

} // namespace engine
