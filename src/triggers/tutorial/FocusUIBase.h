/// The base of the overlays that frame one thing on the screen: the frame's path, and the effects that run along it.
#pragma once

#include "engine/math/Vector2.h"
#include "triggers/tutorial/GuideParts.h"
#include "ui/framework/manager/ForcedTouches.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class MUEffect;

/// Points are local to the frame, whose middle is the origin.
class FocusUIBase : public ViewController {
    ENGINE_CLASS(FocusUIBase, ViewController)

public:
    enum class EffectType : std::int32_t { Square = 0, Circle = 1, NoEffect = 2 };

    struct FocusEffectInfo {
        ENGINE_RECORD(FocusEffectInfo)

        engine::Ref<MUEffect> effectBase;
        float startOffset = 0.0f; ///< its place on the path, 0 to 1
        float speed = 1.0f;
    };

    engine::Ref<ViewControllerStack> ViewStack() const override;
    /// Asks whether to leave the game: the back key never closes a guide.
    void OnBackPressed(bool pressed) override;

    virtual float GetWidth() const;
    virtual float GetHeight() const;

    /// The point of the path at a share of one clockwise lap.
    engine::Vector3 CalculateLength(float delta) const;
    /// The point at an angle in degrees, clockwise from the top.
    engine::Vector3 CalculateLengthByAngle(float angle) const;
    /// The seconds that one lap takes.
    float GetRoundSpeed() const;
    /// What the frame and the hand take up, in the space of another object.
    engine::Rect AreaIn(const engine::GameObject& space) const;

protected:
    virtual const engine::CanvasRect& Frame() const = 0;
    void UpdateEffect();
    void DestroyEffects();
    /// Stands the arrow outside the frame, pointing at it.
    void ShowArrow(MUEffect& arrow, float arrowAngle);
    /// Centres the frame on `targetTransform` and gives it its size; it stays as it is without that.
    void PlaceOnTarget(engine::CanvasRect& frame, const engine::Vector3& offset) const;
    /// Where a developer's setting skips all dialogs, `skip` runs after a moment.
    void SkipIfAsked(Action skip);

    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;

    std::vector<FocusEffectInfo> listFocusEffectInfo;
    EffectType effectType = EffectType::Square;
    engine::Ref<engine::CanvasRect> targetTransform; // absent for a thing in the scene

    engine::Ref<engine::GameObject> m_hand; // the arrow's effect
    LiftedTarget m_lifted;
    UI::ForcedTouches m_forcedTouches;
};
ENGINE_ENUM(FocusUIBase::EffectType)

} // namespace game
