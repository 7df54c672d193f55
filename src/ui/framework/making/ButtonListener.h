/// The base of components that do something when a button on their object or below is clicked.
#pragma once

#include "engine/objects/GameObject.h"

#include <vector>

namespace engine {
class Button;
} // namespace engine

namespace game {

class ButtonListener : public engine::Component {
    ENGINE_CLASS(ButtonListener, engine::Component)

public:
    virtual void OnClick() = 0;

protected:
    // Overriding classes call these.
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    const std::vector<engine::Ref<engine::Button>>& Buttons() const { return m_buttons; }
    /// For a listener that is to hear no clicks at all.
    void ForgetButtons() { m_buttons.clear(); }

    bool detectButtonEvents = true;

private:
    std::vector<engine::Ref<engine::Button>> m_buttons;
};

} // namespace game
