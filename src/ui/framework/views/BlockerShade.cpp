#include "ui/framework/views/BlockerShade.h"

#include "engine/input/Input.h"

namespace game {

CLASS_TABLE(BlockerShade, NEEDED_FIELD(blocker), FIELD(place))

namespace {

constexpr float ComingSeconds = 0.1f;
/// The next popup often comes with a server's answer: until then the darkness has hardly begun to go.
constexpr float GoingSeconds = 0.3f;

/// The frontmost of all stacks, or the last while it goes. The others aren't seen: together they would be too dark,
/// also while one popup follows another.
engine::Ref<BlockerShade> s_seen;

} // namespace

void BlockerShade::OnCreate() {
    Component::OnCreate();
    m_shade = Owner().GetComponent<engine::Graphic>();
    SetAlpha(0.0f);
}

void BlockerShade::SetAlpha(float alpha) {
    m_shade->SetTint(engine::Color::White().WithAlpha(alpha));
}

void BlockerShade::OnLateFrame() {
    const bool isUp = blocker->IsActive();
    if (isUp) {
        const int blockers = blocker->SiblingIndex();
        const int own = Owner().SiblingIndex();
        if (own + 1 != blockers) Owner().SetSiblingIndex(own < blockers ? blockers - 1 : blockers);
        const bool isSeenUp = s_seen && s_seen->blocker->IsActive();
        if (!isSeenUp || s_seen->place < place) TakeOver();
    }
    if (s_seen.Get() != this) return;
    const float seconds = engine::Input::SeenSeconds();
    m_gone = engine::Clamp01(m_gone + (isUp ? -seconds / ComingSeconds : seconds / GoingSeconds));
    SetAlpha(1.0f - m_gone * m_gone);
}

/// It goes on from how dark that one is.
void BlockerShade::TakeOver() {
    m_gone = s_seen ? s_seen->m_gone : 1.0f;
    if (s_seen) s_seen->SetAlpha(0.0f);
    s_seen = this;
}

} // namespace game
