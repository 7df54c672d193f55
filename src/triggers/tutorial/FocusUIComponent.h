/// An overlay that draws the player's eye to one thing: an element of the interface, or something in the scene.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "effects/layers/LayerChange.h"
#include "triggers/tutorial/FocusUIBase.h"

namespace engine {
class Button;
}

namespace game {

class FocusUIComponent : public FocusUIBase {
    ENGINE_CLASS(FocusUIComponent, FocusUIBase)

public:
    struct Options {
        bool touchClose = false;
        float autoCloseDuration = 0.0f; ///< in real seconds; 0 or less is never
        std::int32_t marginWidth = 0;
        std::int32_t marginHeight = 0;
        EffectType effectType = EffectType::Square;
        bool showArrow = false;
        float arrowAngle = 0.0f;
        engine::Vector2 offset = {};
        bool hideBackground = false;    ///< nothing is dimmed, and the target stays where it is drawn
        bool destroyRootCanvas = false; ///< the frame is drawn as a part of what the view is put under
        bool refreshPivotOnce = false;  ///< the frame doesn't follow the target
    };

    using FocusUIBase::Open;
    /// Absent when the view can't be made.
    static engine::Ref<FocusUIComponent> Open(const engine::Ref<engine::Component>& component, const Options& options);
    /// Opens it for an object of any kind.
    static engine::Ref<FocusUIComponent> Open(const engine::Ref<engine::GameObject>& target, const Options& options);
    /// Loads the view over frames. The last three options stay off.
    static engine::Routine OpenAndWait(engine::Ref<engine::Component> component, Options options,
                                       ActionWith<engine::Ref<FocusUIComponent>> openCallback);

    float GetWidth() const override { return Base::GetWidth() + static_cast<float>(marginWidth); }
    float GetHeight() const override { return Base::GetHeight() + static_cast<float>(marginHeight); }

    /// For the touch button.
    void OnClick();

protected:
    const engine::CanvasRect& Frame() const override { return *root; }
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void SetComponent(const engine::AnyRef& component, const engine::Ref<engine::GameObject>& target,
                      const Options& options);
    void SetTouchClose(bool closes);
    void LiftTarget();
    void PlaceFrame();

    engine::Ref<engine::CanvasRect> root; // the frame
    engine::Ref<engine::Image> backImage;
    engine::Ref<engine::Button> touchButton;
    std::int32_t marginWidth = 0;
    std::int32_t marginHeight = 0;
    bool refreshPivotOnce = false;
    engine::Ref<MUEffect> touchEffectBase; // the arrow

    engine::Ref<engine::Canvas> rootCanvas;
    engine::AnyRef targetComponent;
    HeldCopy m_target; // once one of the two is gone, the frame stands still and a touch closes it
    bool touchClose = false;
    float autoCloseDelta = 0.0f;
    engine::Vector3 offset;
    LayerChange m_targetLayer;   // of a target in the scene, while it is lifted
    bool calculatePivot = false; // the frame has been placed
    engine::Ref<engine::Camera> mainCamera;
    bool m_liftsTarget = false;
    bool m_blocksTouches = false;
    int m_targetOrder = 0;
};

} // namespace game
