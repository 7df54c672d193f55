/// An overlay that draws the player's eye to one thing on the screen.
#pragma once

#include "engine/math/Vector2.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class FocusUIComponent : public ViewControllerInModal {
    ENGINE_CLASS(FocusUIComponent, ViewControllerInModal)

public:
    enum class EffectType : std::int32_t { Square = 0, Circle = 1, NoEffect = 2 };
    struct Options {
        bool touchClose = false;
        float autoCloseDuration = 0.0f;
        std::int32_t marginWidth = 0;
        std::int32_t marginHeight = 0;
        EffectType effectType = EffectType::Square;
        bool showArrow = false;
        float arrowAngle = 0.0f;
        engine::Vector2 offset;
        bool hideBackground = false;
        bool destroyRootCanvas = false;
        bool refreshPivotOnce = false;
    };

    /// Absent when the view can't be made.
    static engine::Ref<FocusUIComponent> Open(const engine::Ref<engine::Component>& target, const Options& options);
};

} // namespace game
