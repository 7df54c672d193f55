/*
 * Spreads a button's state to graphics beyond its own. One class repeats the button's tint on a
 * list of further graphics whenever the button shows a state. The other has no such call to hook
 * into, so each frame it compares the button's interactable flag with the one it remembers and
 * fades a label when they differ.
 */
#include "ui/framework/widgets/ButtonLooks.h"

#include "engine/canvas/Label.h"

namespace game {

CLASS_TABLE(MultiTransitionButton, FIELD(subImages))
CLASS_TABLE(ButtonInteractableText, FIELD(childText))

void MultiTransitionButton::ShowState(engine::ControlState state, Change change) {
    Button::ShowState(state, change);
    if (!Owner().IsActive() || Look() != engine::ControlLook::Tint) return;
    const float seconds = change == Change::Instant ? 0.0f : Colors().fadeSeconds;
    for (const engine::Ref<engine::Graphic>& graphic : subImages)
        if (graphic) graphic->CrossFadeColor(Colors().Of(state), seconds);
}

void ButtonInteractableText::OnCreate() {
    ComponentEx::OnCreate();
    m_button = GetComponent<engine::Button>();
    if (!childText) childText = Owner().GetComponentInChildren<engine::Label>(engine::Search::WithInactive);
}

void ButtonInteractableText::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // Only notes the flag: the label keeps the colour it was made with until the flag first
    // changes.
    if (m_button) m_prevButtonInteractable = m_button->IsInteractableSelf();
}

void ButtonInteractableText::OnFrame() {
    ComponentEx::OnFrame();
    if (!m_button || m_prevButtonInteractable == m_button->IsInteractableSelf()) return;
    // The two flags differ here, so flipping the old one gives the button's current one.
    m_prevButtonInteractable = !m_prevButtonInteractable;
    const engine::ControlColors& colors = m_button->Colors();
    if (childText)
        childText->CrossFadeColor(m_prevButtonInteractable ? colors.normal : colors.disabled, colors.fadeSeconds,
                                  engine::FadeClock::Real, engine::FadePart::Color);
}

} // namespace game
