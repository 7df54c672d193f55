#include "ui/framework/views/BlockerShade.h"

namespace game {

CLASS_TABLE(BlockerShade, NEEDED_FIELD(blocker))

namespace {

constexpr float FadeSeconds = 0.1f;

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
    if (std::exchange(m_isUp, isUp) != isUp) m_shade->CrossFadeAlpha(isUp ? 1.0f : 0.0f, FadeSeconds);
}

} // namespace game
