/// Does something when it is clicked.
///
///     Button { m_onClick = [@/:OptionView.OnClickClose] }
#pragma once

#include "engine/canvas/widgets/Control.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class Button : public Control, public IPointerClick {
    ENGINE_CLASS(Button, Control)

public:
    BoundEvent<>& Clicked() { return m_onClick; }
    /// As if the player had clicked it: nothing happens while it is off or not interactable.
    void Click();

    void OnPointerClick(const PointerEvent& event) override;

private:
    BoundEvent<> m_onClick;
};

} // namespace engine
