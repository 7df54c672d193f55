/// Fades, greys out or closes to touches everything on an object and below it.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {

class CanvasGroup : public Component {
    ENGINE_CLASS(CanvasGroup, Component)

public:
    CanvasGroup() = default;

    /// What the groups around an object make together.
    struct State {
        float alpha = 1.0f;
        bool isInteractable = true;
        bool takesTouches = true;
    };
    static State Around(const GameObject& object);

    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha) { m_alpha = alpha; }
    /// Off makes buttons and other controls inside refuse and show it.
    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable) { m_interactable = interactable; }
    /// Off lets touches through to what lies behind.
    bool BlocksTouches() const { return m_blocksTouches; }
    void SetBlocksTouches(bool blocks) { m_blocksTouches = blocks; }
    /// Whether groups further up don't fade it. They still grey it out and close it to touches.
    bool KeepsAlpha() const { return m_keepsAlpha; }
    void SetKeepsAlpha(bool keeps) { m_keepsAlpha = keeps; }

protected:
    ~CanvasGroup() override;

    void OnEnable() override;
    void OnDisable() override;

private:
    float m_alpha = 1.0f;
    bool m_interactable = true;
    bool m_blocksTouches = true;
    bool m_keepsAlpha = false;
};

} // namespace engine
