#include "triggers/tutorial/MessageAlarmBesideGuide.h"

#include "engine/objects/Clock.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

CLASS_TABLE(MessageAlarmBesideGuide, NEEDED_FIELD(line))

void MessageAlarmBesideGuide::OnCreate() {
    m_home = engine::CanvasRect::Of(Owner()).AnchoredPosition();
}

/// The view comes from a pool, with another line.
void MessageAlarmBesideGuide::OnEnable() {
    m_former = OpenGuide();
    m_beginning = engine::Clock::UnscaledNow();
    ReturnHome();
}

void MessageAlarmBesideGuide::OnFrame() {
    if (m_isBeside && !m_guide) return m_endsWithGuide ? MessageAlarmUI::HideAlarm(false) : ReturnHome();
    const engine::Ref<FocusUIBase> guide = OpenGuide();
    if (!guide) return;
    m_guide = guide;
    m_isBeside = true;
    // The first line's view may take longer to load than the guide that it belongs to.
    constexpr double MomentOfAnswer = 0.6;
    m_endsWithGuide = guide != m_former || engine::Clock::UnscaledNow() > m_beginning + MomentOfAnswer;
    Place();
}

engine::Ref<FocusUIBase> MessageAlarmBesideGuide::OpenGuide() {
    const UI::Manager::StackRef popups = UI::Manager::modal();
    const engine::Ref<ViewController> popup = popups ? popups->CurrentView() : nullptr;
    return popup && !popup->IsClosing() ? popup->As<FocusUIBase>() : nullptr;
}

void MessageAlarmBesideGuide::ReturnHome() {
    m_isBeside = false;
    engine::CanvasRect::Of(Owner()).SetAnchoredPosition(m_home);
}

/// Above the frame and its hand, or else below. It stays where it was if neither has room.
void MessageAlarmBesideGuide::Place() {
    constexpr float Gap = 24.0f;
    const engine::CanvasRect* screen = engine::CanvasRect::Of(Owner()).ParentRect();
    if (!screen) return;
    // The guide lies on another canvas, which fills the screen as well.
    const engine::Rect room = screen->Rectangle();
    const engine::Rect guideRoom = engine::CanvasRect::Of(m_guide->Owner()).Rectangle();
    const engine::Rect target = m_guide->AreaIn(m_guide->Owner());
    const float scale = room.height / guideRoom.height;
    const engine::Rect own = line->RectangleIn(Owner());
    const float above = room.Bottom() + (target.Top() - guideRoom.Bottom()) * scale + Gap;
    const float below = room.Bottom() + (target.Bottom() - guideRoom.Bottom()) * scale - Gap - own.height;
    if (above + own.height > room.Top() && below < room.Bottom()) return;
    const float bottom = above + own.height > room.Top() ? below : above;
    const engine::Vector3 place = Owner().LocalPosition();
    Owner().SetLocalPosition({place.x, bottom - own.Bottom(), place.z});
}

} // namespace game
