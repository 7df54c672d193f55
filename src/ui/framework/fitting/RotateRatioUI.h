/// A dial: turns its object by a share of an angle.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class RotateRatioUI : public ComponentEx {
    ENGINE_CLASS(RotateRatioUI, ComponentEx)

public:
    void SetRatio(float ratio) { Owner().SetLocalEulerAngles({0.0f, 0.0f, startAngle - rotateAngle * ratio}); }

private:
    float startAngle = 0.0f;
    float rotateAngle = 0.0f;
};

} // namespace game
