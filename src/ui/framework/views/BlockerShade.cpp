#include "ui/framework/views/BlockerShade.h"

#include "engine/input/Input.h"

namespace game {

CLASS_TABLE(BlockerShade, NEEDED_FIELD(blocker))

namespace {

constexpr float FadeSeconds = 0.1f;
/// The next popup often comes with a server's answer: until then the darkness has hardly begun to go.
constexpr float LastFadeSeconds = 0.3f;

/// In which a popup of any stack had its darkness.
std::int64_t s_darkFrame = 0;

} // namespace

void BlockerShade::OnCreate() {
    Component::OnCreate();
    m_shade = Owner().GetComponent<engine::Graphic>();
    m_shade->SetTint(engine::Color::White().WithAlpha(0.0f));
}

void BlockerShade::OnLateFrame() {
    const bool isUp = blocker->IsActive();
    if (isUp) {
        const int blockers = blocker->SiblingIndex();
        const int own = Owner().SiblingIndex();
        if (own + 1 != blockers) Owner().SetSiblingIndex(own < blockers ? blockers - 1 : blockers);
    }
    if (isUp) s_darkFrame = engine::Clock::Frame();
    const bool isAnyUp = s_darkFrame + 1 >= engine::Clock::Frame();
    const float step = engine::Input::SeenSeconds() / (isAnyUp ? FadeSeconds : LastFadeSeconds);
    m_gone = engine::Clamp01(m_gone + (isUp ? -step : step));
    m_shade->SetTint(engine::Color::White().WithAlpha(1.0f - m_gone * m_gone));
}

} // namespace game
