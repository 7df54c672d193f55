/// Beside a button: it can look as if it were off, and still takes clicks, to say why.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class InteractableOrNotButton : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(InteractableOrNotButton, BindFiendsByViewTableEditor)

public:
    bool interactable() const { return m_Interactable; }
    void SetInteractable(bool interactable);
    /// What a click calls now.
    engine::BoundEvent<>& onClick() { return m_Interactable ? m_OnClickInteractable : m_OnClickNotInteractable; }

protected:
    void OnCreate() override;

private:
    void OnClick();

    bool m_Interactable = true;
    engine::BoundEvent<bool> m_OnInteractableChanged;
    engine::BoundEvent<> m_OnClickInteractable;
    engine::BoundEvent<> m_OnClickNotInteractable;
};

} // namespace game
