/// A gauge of what there is and, behind it, of what there will be; both glide to their values.
#pragma once

#include "ui/parts/Pieces.h"

namespace game {

class StatGaugeViewerUI : public engine::Component {
    ENGINE_CLASS(StatGaugeViewerUI, engine::Component)

public:
    /// `nextGradeExp` is the gain.
    void UpdateInfo(std::int32_t curGradeExp, std::int32_t nextGradeExp, std::int32_t requireGradeExp,
                    bool UpgradeEffect);
    engine::Routine TweenGauge(float afterUpper, float afterBottom);

private:
    Parts::ImageRef uppperGauge;
    Parts::ImageRef bottomGauge;
    Parts::TextRef expText;
    engine::Color curExpColor = engine::Color::White();
    engine::Color nextExpColor = engine::Color::White();
    float tweenTime = 1.0f; // seconds

    engine::RoutineHandle m_tween;
};

} // namespace game
