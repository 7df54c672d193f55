/// Beside a button: it can look as if it were off, and still takes clicks, to say why.
#pragma once

#include "engine/math/Color.h"
#include "ui/components/buttons/PreventDoubleClickButton.h"

#include <optional>
#include <vector>

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

namespace game {

class LocalizeText;

class InteractableOrNotButton : public AbstractPreventDoubleClickButton {
    ENGINE_CLASS(InteractableOrNotButton, AbstractPreventDoubleClickButton)

public:
    bool interactable() const { return m_Interactable; }
    void SetInteractable(bool interactable);
    /// Shows the state and tells of it, also if it hasn't changed.
    void Set();

    engine::BoundEvent<>& onClick() override {
        return m_Interactable ? m_OnClickInteractable : m_OnClickNotInteractable;
    }
    engine::BoundEvent<bool>& onInteractableChanged() { return m_OnInteractableChanged; }

    const engine::Color& interactableColor() const { return m_InteractableColor; }
    const engine::Color& notInteractableColor() const { return m_NotInteractableColor; }
    const engine::Color& interactableOrNotColor() const {
        return m_Interactable ? m_InteractableColor : m_NotInteractableColor;
    }
    float interactableAlpha() const { return m_InteractableAlpha; }
    float notInteractableAlpha() const { return m_NotInteractableAlpha; }
    float interactableOrNotAlpha() const { return m_Interactable ? m_InteractableAlpha : m_NotInteractableAlpha; }

protected:
    void OnFirstFrame() override { Set(); }

private:
    /// What shows the state. Things that come to the button later aren't among them.
    struct Elements {
        std::vector<engine::Ref<engine::Image>> images;
        std::vector<engine::Ref<LocalizeText>> localizeTexts;
        std::vector<engine::Ref<engine::CanvasGroup>> canvasGroups;
    };
    Elements FindElements() const;

    bool m_Interactable = true;
    engine::Color m_InteractableColor = engine::Color::White();
    float m_InteractableAlpha = 1.0f;
    engine::Color m_NotInteractableColor{0.6f, 0.6f, 0.6f, 1.0f};
    float m_NotInteractableAlpha = 0.6f;
    bool m_ApplyImageColor = true;
    bool m_ApplyTextColor = true;
    bool m_ApplyCanvasGroupAlpha = true;
    engine::BoundEvent<bool> m_OnInteractableChanged;
    engine::BoundEvent<> m_OnClickInteractable;
    engine::BoundEvent<> m_OnClickNotInteractable;

    std::optional<Elements> m_elements;
};

} // namespace game
