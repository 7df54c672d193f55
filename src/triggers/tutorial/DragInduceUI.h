/// Shows the player a drag to make: a finger goes from point to point, rests, and begins again.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "engine/math/Curve.h"
#include "triggers/tutorial/GuideParts.h"
#include "ui/framework/manager/ForcedTouches.h"
#include "ui/framework/views/ViewController.h"

#include <deque>

namespace engine {
class CanvasGroup;
}

namespace game {

class MUEffect;

/// The points are elements of the interface, which are measured once, or things in the scene, which are followed.
class DragInduceUI : public ViewControllerInModal {
    ENGINE_CLASS(DragInduceUI, ViewControllerInModal)

public:
    using Points = std::vector<engine::Ref<engine::GameObject>>;

    struct Options {
        float duration = 0.0f;      ///< seconds from one point to the next
        bool showBack = false;      ///< dims the screen; only the first point takes touches then
        std::int32_t loopCount = 0; ///< rounds until it closes itself; 0 or less is never
        Action closeCallback = {};  ///< once it has disappeared, whoever closed it
    };
    /// Whether the interface below and the scene stay closed to touches for as long as it shows, as they are while the
    /// view is loaded.
    enum class Block { No, Yes };

    /// The finger moves in real time. When the view can't be made, or a point has gone by then, nothing opens or stays
    /// blocked, and `openCallback` gets an absent view.
    static engine::Routine OpenAndWait(Options options, Block block, ActionWith<engine::Ref<DragInduceUI>> openCallback,
                                       Points toComponent);
    /// At once, from the view pool. The finger moves in game time, and is `effObject` if that is given.
    static engine::Ref<DragInduceUI> OpenAndWaitPool(Options options, const engine::Ref<engine::GameObject>& effObject,
                                                     const Points& toComponent);

    /// Asks whether to leave the game: the back key never closes a guide.
    void OnBackPressed(bool pressed) override;

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnDisable() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    struct ToTransInfo {
        HeldCopy trans;
        LiftedTarget canvas = {};
        engine::Ref<engine::CanvasGroup> touchGuard = {}; // keeps touches from a lifted point that isn't the first
        bool calcEveryFrame = false;
        /// Local to the view for an element of the interface, else in the world.
        std::optional<engine::Vector3> pos = {};
    };
    enum class Space { View, World };

    void SetInfo(Options options, const Points& listToTrans);
    void SetDragEffect(const engine::Ref<engine::GameObject>& effObject, engine::Curve newTouchCurve);
    void RevertChangedEffect();
    void DestroyEffects() const;
    void LiftPoints();
    void LowerPoints();

    /// True when the finger begins a stroke.
    bool UpdateTimers();
    std::optional<engine::Vector3> MeasureOnInterface(const engine::Ref<engine::GameObject>& point) const;
    Space Measure(ToTransInfo& info) const;
    void CalculateNullPosition(ToTransInfo& info) const;
    /// False in the frame that makes them.
    bool HasEffects() const;
    void PlaceFinger(ToTransInfo& from, ToTransInfo& to);
    void ShowLiftedOrPressed() const;

    engine::Ref<engine::CanvasRect> root;
    engine::Ref<engine::Image> backImage;
    engine::Ref<MUEffect> dragEffectBase;                                             // the lifted finger
    engine::Ref<MUEffect> dragTouchEffectBase;                                        // the pressed one
    engine::Curve curve{{0.0f, 0.0f}, {0.2f, 0.0f}, {0.8f, 1.0f}, {1.0f, 1.0f}};      // of one stroke
    engine::Curve touchCurve{{0.0f, 0.0f}, {0.2f, 1.0f}, {0.8f, 1.0f}, {1.0f, 0.0f}}; // of all: pressed above 0
    float loopDelay = 0.5f;

    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::CanvasRect> rectTransform;
    std::deque<ToTransInfo> listToTransInfo; // each stays where it is made
    std::size_t currentToTransIndex = 0;
    DeltaImp delta{0.0f, VariationType::Loop, true};
    DeltaImp loopDelayDelta = DeltaImp::zero();
    bool showBackground = true;
    std::int32_t loopCount = 0;
    bool hasLoopCount = false;
    Action closeCallback;
    bool changedEffect = false;
    engine::AssetRef<engine::GameObject> reservedDragEffect;
    engine::Curve reservedTouchCurve;
    engine::Ref<engine::Camera> mainCamera;
    UI::ForcedTouches m_forcedTouches;
    Block m_block = Block::No;
    BlockedTouches m_blockedTouches;
};

} // namespace game
