/// Components by which an effect ends. What came from a pool goes back there.
#pragma once

#include "core/util/DeltaImp.h"
#include "effects/objects/EffectMarkers.h"
#include "engine/classes/EnumTable.h"

namespace engine {
class ParticleSystem;
} // namespace engine

namespace game {

/// Ends its object when that has played. One that loops stays until its owner removes it.
class AutoDestroyObject : public ComponentEx {
    ENGINE_CLASS(AutoDestroyObject, ComponentEx)

public:
    /// What tells how long it plays; with Auto the template does.
    enum class ReferenceType : std::int32_t { Auto = 0, ParticleSystem = 1, Animator = 2, Animation = 3 };
    /// When the signal that made it ends: its particles may fade first, or it goes at once.
    enum class AdditionalDestroyType : std::int32_t { None = 0, Immediate = 1 };

    /// Forgets the lifetimes, which are worked out once for each name.
    static void ClearCache() { dicCachedLifetime.clear(); }

    /// In seconds, from its first frame on; below 0 for one that doesn't end.
    float destroyDuration() const { return m_destroyDuration; }
    void SetDestroyDuration(float seconds) { m_destroyDuration = seconds; }
    AdditionalDestroyType GetAdditionalDestroyType() const { return additionalDestroyType; }

protected:
    void OnFirstFrame() override;

private:
    float MeasureLifetime() const;

    static inline std::unordered_map<std::string, float> dicCachedLifetime;

    ReferenceType referenceType = ReferenceType::ParticleSystem;
    AdditionalDestroyType additionalDestroyType = AdditionalDestroyType::None;
    float m_destroyDuration = 0.0f;
};
ENGINE_ENUM(AutoDestroyObject::ReferenceType)
ENGINE_ENUM(AutoDestroyObject::AdditionalDestroyType)

/// Stops its particles after a delay in real time, and ends its object when they have faded.
class DelayDestroyObject : public ComponentEx {
    ENGINE_CLASS(DelayDestroyObject, ComponentEx)

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    float delay = 0.0f;
    engine::Ref<engine::ParticleSystem> rootParticleSystem;
    DeltaImp deltaImp = DeltaImp::zero();
};

/// Shrinks to nothing when it is told to go.
class DestroyWithScaling : public ComponentEx {
    ENGINE_CLASS(DestroyWithScaling, ComponentEx)

public:
    /// Over that many real seconds; 0 for its own duration.
    void Destroy(float t);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    float duration = 0.5f;
    DeltaImp scaleDelta = DeltaImp::zero();
    engine::Vector3 origScale = engine::Vector3::One();
};

} // namespace game
