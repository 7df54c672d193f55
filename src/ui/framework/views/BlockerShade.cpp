#include "ui/framework/views/BlockerShade.h"

#include "engine/input/Input.h"

namespace game {

CLASS_TABLE(BlockerShade, NEEDED_FIELD(blocker), FIELD(place))

namespace {

constexpr float ComingSeconds = 0.1f;
/// The next popup often comes with a server's answer: until then the darkness has hardly begun to go.
constexpr float GoingSeconds = 0.3f;

/// Those of all stacks whose blockers are up, the frontmost last.
std::vector<engine::Ref<BlockerShade>> s_shades;
/// The last of them. The others aren't seen: together they would be too dark, also while one popup follows another.
engine::Ref<BlockerShade> s_seen;
float s_gone = 1.0f; // 0 while it is dark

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
    const engine::Ref<BlockerShade> self = this;
    std::erase_if(s_shades, [](const auto& shade) { return !shade || !shade->blocker->IsActive(); });
    if (blocker->IsActive()) {
        const int blockers = blocker->SiblingIndex();
        const int own = Owner().SiblingIndex();
        if (own + 1 != blockers) Owner().SetSiblingIndex(own < blockers ? blockers - 1 : blockers);
        if (std::ranges::find(s_shades, self) == s_shades.end()) {
            const auto placeOf = [](const auto& shade) { return shade->place; };
            s_shades.insert(std::ranges::upper_bound(s_shades, place, {}, placeOf), self);
        }
    }
    if (!s_shades.empty() && s_seen != s_shades.back()) {
        if (s_seen)
            s_seen->SetAlpha(0.0f);
        else
            s_gone = 1.0f;
        s_seen = s_shades.back();
    }
    if (s_seen == self) {
        const float seconds = engine::Input::SeenSeconds();
        s_gone = engine::Clamp01(s_gone + (s_shades.empty() ? seconds / GoingSeconds : -seconds / ComingSeconds));
    }
    if (s_seen) s_seen->SetAlpha(1.0f - s_gone * s_gone);
}

} // namespace game
