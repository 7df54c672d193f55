#include "screens/medal/upgrade/StatGaugeViewerUI.h"

#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(StatGaugeViewerUI, NEEDED_FIELD(uppperGauge), NEEDED_FIELD(bottomGauge), NEEDED_FIELD(expText),
            FIELD(curExpColor), FIELD(nextExpColor), FIELD(tweenTime))

namespace {

float GaugeFill(float amount, std::int32_t required) {
    if (required == 0) return amount > 0.0f ? 1.0f : 0.0f;
    return engine::Clamp01(amount / static_cast<float>(required));
}

std::string InColor(const engine::Color& color, const std::string& text) {
    return engine::Format("<color=#{0}>{1}</color>", engine::Color32(color).ToHtmlRgb(), text);
}

} // namespace

void StatGaugeViewerUI::UpdateInfo(std::int32_t curGradeExp, std::int32_t nextGradeExp, std::int32_t requireGradeExp,
                                   bool /*UpgradeEffect*/) {
    expText->SetText(engine::Format("{0} {1} / {2}", InColor(curExpColor, std::to_string(curGradeExp)),
                                    InColor(nextExpColor, engine::Format("({0})", nextGradeExp)), requireGradeExp));
    const auto current = static_cast<float>(curGradeExp);
    m_tween.Stop();
    m_tween = StartRoutine(TweenGauge(GaugeFill(current, requireGradeExp),
                                      GaugeFill(current + static_cast<float>(nextGradeExp), requireGradeExp)));
}

engine::Routine StatGaugeViewerUI::TweenGauge(float afterUpper, float afterBottom) {
    const float beforeUpper = uppperGauge->FillAmount();
    const float beforeBottom = bottomGauge->FillAmount();
    for (const double end = engine::Clock::Now() + tweenTime; engine::Clock::Now() < end;
         co_await engine::NextFrame()) {
        const float share = 1.0f - static_cast<float>(end - engine::Clock::Now()) / tweenTime;
        uppperGauge->SetFillAmount(std::lerp(beforeUpper, afterUpper, share));
        bottomGauge->SetFillAmount(std::lerp(beforeBottom, afterBottom, share));
    }
    uppperGauge->SetFillAmount(afterUpper);
    bottomGauge->SetFillAmount(afterBottom);
}

} // namespace game
