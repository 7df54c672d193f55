/// What the game camera carries for a while: a shake, a push, a swell of light, blur, a black-out.
///
///     const int id = GCamera::main()->activeCamera()->AddEffect(std::make_unique<CEQuake>(0.3f, 0.5f, 1, 0.1f,
///     player));
///
/// Their time runs at the pace of the action player that they depend on; that may be absent.
#pragma once

#include "core/util/DeltaImp.h"
#include "engine/math/Curve.h"
#include "engine/objects/GameObject.h"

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
    engine::Ref<MBActionBase> dependencyActionBase;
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
class CEZoom : public CEBase {
public:
    CEZoom(float lifeTime, float zoomLength, engine::Curve zoomCurve, const engine::Ref<MBActionBase>& dependency);

    void Process() override;

private:
    float m_zoomLength;
    engine::Curve m_zoomCurve;
    engine::Vector3 beginPos; // the ground that the camera looked at
};

/// Of several at once, the last to end brings back what the first one found.
class CEBloom : public CEBase {
public:
    CEBloom(float lifeTime, float threshold, float intensity, float blurSize, std::optional<engine::Curve> peakCurve,
            const engine::Ref<MBActionBase>& dependency);
    ~CEBloom() override { std::erase(s_running, this); }

    void Active(GCameraBase& camera) override;
    void Deactive(GCameraBase& camera) override;
    void Process() override;

private:
    struct Settings {
        float threshold = 0.0f;
        float intensity = 0.0f;
        float blurSize = 0.0f;
    };

    const CEBloom* FindOther() const;
    void Show(const Settings& settings);

    static inline std::vector<const CEBloom*> s_running;

    Settings m_peak;
    std::optional<engine::Curve> m_peakCurve;
    Settings m_shown;
    Settings m_reserve;
    bool reserveEnableBloom = false;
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
    ~CEBlackOut() override { std::erase(s_running, this); }

    void Active(GCameraBase& camera) override;
    void Deactive(GCameraBase& camera) override;
    void Process() override { CountDown(); }

private:
    /// The latest other one that has the same camera, or the same object.
    template <class Member>
    const CEBlackOut* FindOther(Member same) const;

    static inline std::vector<const CEBlackOut*> s_running;

    std::uint32_t m_cullingMask;
    int m_changeLayer;
    std::uint32_t reserveCullingMask = 0;
    engine::Ref<engine::GameObject> reserveObject;
    int reserveObjectLayer = 0;
};

} // namespace game
