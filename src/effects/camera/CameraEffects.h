/// What the game camera carries for a while: a shake, a push, a swell of light, blur, a black-out.
///
///     const int id = GCamera::main()->activeCamera()->AddEffect(std::make_unique<CEQuake>(0.3f, 0.5f, 1, 0.1f,
///     player));
///
/// Their time runs at the pace of the action player that they depend on; that may be absent.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "core/util/Overrides.h"
#include "engine/math/Curve.h"
#include "engine/objects/GameObject.h"

#include <map>
#include <optional>

namespace engine {
class Bloom;
class MotionBlur;
} // namespace engine

namespace game {

class GCamera;
class GCameraBase;
class MBActionBase;

class CEBase {
public:
    CEBase(const CEBase&) = delete;
    CEBase& operator=(const CEBase&) = delete;
    virtual ~CEBase() = default;

    int uniqueID() const { return m_uniqueID; }
    void SetRootCamera(const engine::Ref<GCamera>& camera) { rootCamera = camera; }

    /// When it is added.
    virtual void Active(GCameraBase& camera) {}
    /// When it is removed.
    virtual void Deactive(GCameraBase& camera) {}
    /// Once a frame, after the camera was placed.
    virtual void Process() {}
    virtual bool IsDestroy() const { return destroy; }

    float GetDependencyPlaybackSpeed() const;
    void SetTimer(float seconds) { lifeDelta.SetValue(seconds); }

protected:
    CEBase(float lifeTime, VariationType direction, const engine::Ref<MBActionBase>& dependency);

    /// False when its time was over before this frame.
    bool Advance() { return lifeDelta.Update(GetDependencyPlaybackSpeed()); }
    /// Ends in the frame in which its time runs out; one without a life time stays until it is removed.
    void CountDown() { destroy = Advance() && !lifeDelta.isActive(); }

    engine::Ref<GCamera> rootCamera;
    Held<MBActionBase> dependencyActionBase;
    DeltaImp lifeDelta;
    bool destroy = false;

private:
    static inline int sUniqueCount = 1;

    int m_uniqueID = sUniqueCount++;
};

/// The ratios count the time that is left: it rises until `endRatio`, and dies down from `startRatio` on.
class CEQuake : public CEBase {
public:
    CEQuake(float lifeTime, float startRatio, float endRatio, float magnitude,
            const engine::Ref<MBActionBase>& dependency);

    void Process() override;

private:
    float StrengthAt(float ratio) const;

    float m_startRatio;
    float m_endRatio;
    float m_magnitude;
    float prevRatio = 0.0f;
};

/// Brings the action player's object into the middle, and comes `zoomLength` closer to it, as far as the curve says.
/// It ends when that has left the scene.
class CEZoom : public CEBase {
public:
    CEZoom(float lifeTime, float zoomLength, engine::Curve zoomCurve, const engine::Ref<MBActionBase>& dependency);

    void Process() override;

private:
    float m_zoomLength;
    engine::Curve m_zoomCurve;
    engine::Vector3 beginPos; // the ground that the camera looked at
};

/// Bloom for a while. When several overlap, the latest shows, and the last to end gives the stage's own back.
class CEBloom : public CEBase {
public:
    struct Settings {
        bool isEnabled;
        float threshold;
        float intensity;
        float blurSize;
    };

    CEBloom(float lifeTime, float threshold, float intensity, float blurSize, std::optional<engine::Curve> peakCurve,
            const engine::Ref<MBActionBase>& dependency);
    ~CEBloom() override { s_settings.End(this); }

    /// The stage's own settings, which no such effect has changed.
    static Settings OwnSettings(const engine::Bloom& bloom);
    /// Changes the stage's own settings. They wait for the end of the effects that cover them now.
    static void SetOwnSettings(engine::Bloom& bloom, const Settings& settings);

    void Active(GCameraBase& camera) override;
    void Deactive(GCameraBase& camera) override;
    void Process() override;

private:
    static void Show(engine::Bloom& bloom);

    static inline Overrides<Settings> s_settings; // of the game's camera

    Settings m_peak;
    std::optional<engine::Curve> m_peakCurve;
    engine::Ref<engine::Bloom> bloomBase;
    bool resetDelta = true; // the frame in which it was made doesn't count
};

class CEMotionBlur : public CEBase {
public:
    CEMotionBlur(float lifeTime, float amount, bool extraBlur, const engine::Ref<MBActionBase>& dependency);

    void Active(GCameraBase& camera) override;
    void Deactive(GCameraBase& camera) override;
    void Process() override;

private:
    float blurAmount;
    bool m_extraBlur;
    engine::Ref<engine::MotionBlur> mbBase;
};

/// Shows only some layers, and moves one object onto one of them. Several at once end as blooms do.
class CEBlackOut : public CEBase {
public:
    CEBlackOut(float lifeTime, std::uint32_t cullingMask, int changeLayer,
               const engine::Ref<engine::GameObject>& changeObject, const engine::Ref<MBActionBase>& dependency);
    ~CEBlackOut() override;

    void Active(GCameraBase& camera) override;
    void Deactive(GCameraBase& camera) override;
    void Process() override { CountDown(); }

private:
    static inline Overrides<std::uint32_t> s_cullingMask; // of the game's camera
    static inline std::map<const engine::GameObject*, Overrides<int>> s_layers;

    std::uint32_t m_cullingMask;
    int m_changeLayer;
    engine::Ref<engine::GameObject> reserveObject;
};

} // namespace game
