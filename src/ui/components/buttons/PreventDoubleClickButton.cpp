/*
 * Stands between an engine button and the event of a subclass. OnCreate hooks OnClick to the
 * button, and each click goes through CheckAndInvoke, which calls the event only if no enabled
 * check refuses it. Separately, OnFrame switches the button off during the first animation it
 * sees.
 */
#include "ui/components/buttons/PreventDoubleClickButton.h"

#include "engine/canvas/widgets/Button.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game {

CLASS_TABLE(AbstractPreventDoubleClickButton, FIELD(m_CheckTime), FIELD(m_CheckPlayingAnimationPlayer),
            FIELD(m_CheckLoadingScene), METHOD(OnClick))
CLASS_TABLE(PreventDoubleClickButton, FIELD(m_OnClickPreventDoubleClick))

void AbstractPreventDoubleClickButton::OnCreate() {
    if (!button()) return;
    // Removing first keeps OnClick bound once, even if OnCreate runs again.
    button()->Clicked().Remove<&AbstractPreventDoubleClickButton::OnClick>(this);
    button()->Clicked().Add<&AbstractPreventDoubleClickButton::OnClick>(this);
}

void AbstractPreventDoubleClickButton::OnDestroy() {
    // Uses the stored reference, not button(), so nothing is looked up during destruction.
    if (m_Button) m_Button->Clicked().Remove<&AbstractPreventDoubleClickButton::OnClick>(this);
}

void AbstractPreventDoubleClickButton::OnFrame() {
    if (!m_CheckPlayingAnimationPlayer || m_blockedWhenShowing == Block::Over || !button()) return;
    const bool isMoving = IsViewMoving();
    // A button that is already off stays in ToCome; otherwise the end of the animation would
    // switch on a button that something else had switched off.
    if (m_blockedWhenShowing == Block::ToCome && isMoving && m_Button->IsInteractableSelf()) {
        SundriesFunc::SetButtonInteractable(m_Button, false, BlockedLook::Unchanged);
        m_blockedWhenShowing = Block::On;
    } else if (m_blockedWhenShowing == Block::On && !isMoving) {
        SundriesFunc::SetButtonInteractable(m_Button, true, BlockedLook::Unchanged);
        m_blockedWhenShowing = Block::Over;
    }
}

bool AbstractPreventDoubleClickButton::CheckAndInvoke() {
    if (m_CheckLoadingScene && UI::Manager::isVisibleLoadingScreen()) return false;
    if (m_CheckPlayingAnimationPlayer && IsViewMoving()) return false;
    // Asked last, so a click refused for loading or motion never reaches the time check.
    if (m_CheckTime && !PreventDoubleClickManager::MayClick(*this)) return false;
    onClick().Call();
    return true;
}

engine::Ref<engine::Button> AbstractPreventDoubleClickButton::button() {
    if (!m_Button) m_Button = GetComponent<engine::Button>();
    return m_Button;
}

bool AbstractPreventDoubleClickButton::IsViewMoving() {
    // Searches above this object only, so an animation of the button itself doesn't block it.
    if (!m_animationPlayer)
        m_animationPlayer =
            SundriesFunc::GetComponentInParent<AnimationPlayer>(&Owner(), SundriesFunc::IncludeMine::No);
    return m_animationPlayer && m_animationPlayer->isPlaying();
}

} // namespace game
