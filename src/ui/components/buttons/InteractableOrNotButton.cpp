#include "ui/components/buttons/InteractableOrNotButton.h"

#include "engine/canvas/widgets/Button.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game {

CLASS_TABLE(InteractableOrNotButton, FIELD(m_Interactable), FIELD(m_OnInteractableChanged),
            FIELD(m_OnClickInteractable), FIELD(m_OnClickNotInteractable), METHOD(SetInteractable))

void InteractableOrNotButton::OnCreate() {
    if (const auto button = GetComponent<engine::Button>())
        button->Clicked().Add<&InteractableOrNotButton::OnClick>(this);
}

void InteractableOrNotButton::OnClick() {
    if (PreventDoubleClickManager::MayClick(*this)) onClick().Call();
}

void InteractableOrNotButton::SetInteractable(bool interactable) {
    m_Interactable = interactable;
    m_OnInteractableChanged.Call(interactable);
}

} // namespace game
