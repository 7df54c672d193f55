/// Beside a button: passes its clicks on, but not while a scene loads, while the view around it moves, or twice within
/// half a second.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace engine {
class Button;
} // namespace engine

namespace game {

class AnimationPlayer;

class AbstractPreventDoubleClickButton : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbstractPreventDoubleClickButton, BindFiendsByViewTableEditor)

public:
    /// What a click that passes calls now.
    virtual engine::BoundEvent<>& onClick() = 0;
    void OnClick() { CheckAndInvoke(); }
    /// False for a click that is refused.
    bool CheckAndInvoke();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    /// The button is off during the first animation that it sees; later ones only refuse its clicks.
    enum class Block { ToCome, On, Over };

    engine::Ref<engine::Button> button();
    bool IsViewMoving();

    bool m_CheckTime = true;
    bool m_CheckPlayingAnimationPlayer = true;
    bool m_CheckLoadingScene = true;

    engine::Ref<engine::Button> m_Button;
    engine::Ref<AnimationPlayer> m_animationPlayer;
    Block m_blockedWhenShowing = Block::ToCome;
};

class PreventDoubleClickButton : public AbstractPreventDoubleClickButton {
    ENGINE_CLASS(PreventDoubleClickButton, AbstractPreventDoubleClickButton)

public:
    engine::BoundEvent<>& onClick() override { return m_OnClickPreventDoubleClick; }

private:
    engine::BoundEvent<> m_OnClickPreventDoubleClick;
};

} // namespace game
