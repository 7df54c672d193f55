/// What the signals of a unit or a shot have done to the picture. Each change ends when its signal's range is left, or
/// with its unit.
#pragma once

#include "effects/layers/LayerChange.h"

#include <map>
#include <set>

namespace game {

class ActionSignal;
class MBActionBase;
class QZActor;
enum class CameraIndex : std::int32_t;
struct CameraEffect_MotionBlurSignal;
struct CameraEffect_QuakeSignal;
struct CameraEffect_ZoomSignal;

class PictureChanges {
public:
    using Player = engine::Ref<MBActionBase>;

    /// Slow motion also changes the unit's own pace. A shot's changes have no unit.
    explicit PictureChanges(QZActor* unit = nullptr) : m_unit(unit) {}

    // Each goes on for `seconds` at the player's pace. Nothing happens without a camera.
    void Quake(const CameraEffect_QuakeSignal& quake, float seconds, const Player& player);
    void Zoom(const CameraEffect_ZoomSignal& zoom, float seconds, const Player& player);
    void MotionBlur(const CameraEffect_MotionBlurSignal& blur, float seconds, const Player& player);
    /// Also ends a zoom.
    void EndQuake();
    void EndMotionBlur();

    void ReactivateCamera(CameraIndex index);
    void EndTimeControl();

    /// Leaves the whole picture to somebody else: ends slow motion, cameras that are off, and the unit's place in front
    /// of a darkened stage.
    void End();
    /// For the next use of the unit's object. A signal that doesn't check its range is never undone.
    void Forget();

    // What `ActorSignals` has begun; -1 for nothing.
    std::int32_t currentObjectEffectOrder = 0;
    std::int32_t currentObjectEffectUniqueID = -1;
    std::string currentObjectEffectActionName;
    std::int32_t timeControlUniqueID = -1;
    std::map<const ActionSignal*, LayerChange> changeLayerOrigin; ///< by the "ChangeLayer" signals in force
    LayerChange exclusiveLayer;                                   ///< in front of a darkened stage
    std::set<CameraIndex> modifyDeactiveCamera;                   ///< the stage's cameras that are off

private:
    QZActor* m_unit;
    std::int32_t cameraEffectQuakeUniqueID = -1; // also that of a zoom
    std::int32_t cameraEffectMotionBlurUniqueID = -1;
};

} // namespace game
