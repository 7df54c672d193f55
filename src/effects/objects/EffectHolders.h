/// Components that hold one effect template, and show a copy of it below their own object.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/ComponentEx.h"

namespace engine {
class ParticleSystem;
} // namespace engine

namespace game {

/// What holders of a pooled effect have in common. Without a template they do nothing.
class PooledEffectHolder : public ComponentEx {
    ENGINE_CLASS(PooledEffectHolder, ComponentEx)

public:
    /// Absent also for an effect that the player's quality hides.
    virtual engine::Ref<engine::GameObject> CreateEffect() = 0;
    /// Gives the copy back at once.
    void DestroyEffect();

    /// Whether it has a copy that is switched on.
    bool show() const { return objInst() && objInst()->IsActiveSelf(); }
    void ShowEffect(bool isShown);
    virtual void PlayEffect();
    virtual void StopEffect();

    /// Absent once the copy has ended by itself.
    engine::Ref<engine::GameObject> objInst() const { return m_objInst.Get(); }
    void SetObjInst(const engine::Ref<engine::GameObject>& instance) { m_objInst = HeldCopy(instance); }
    engine::Ref<engine::GameObject> effectTemplate() const { return effectLoaded; }
    /// Changes what the copies to come are made from.
    void SetEffectTemplate(const engine::Ref<engine::GameObject>& effect) { effectLoaded = effect; }

protected:
    PooledEffectHolder() = default;

    void AddPoolSlot() const;
    /// False where it was the pool's last one: the caller ends the pool.
    bool RemovePoolSlot() const;

    engine::AssetRef<engine::GameObject> effectLoaded;
    bool playAutomatically = false;
    std::vector<engine::Ref<engine::ParticleSystem>> listParticles;

private:
    HeldCopy m_objInst;
};

/// Holds the effect of a prop in the world.
class EffectPrefab : public PooledEffectHolder {
    ENGINE_CLASS(EffectPrefab, PooledEffectHolder)

public:
    /// The copy that it has, if any.
    engine::Ref<engine::GameObject> CreateEffect() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
};

/// Holds an effect of the interface. Its particles move on while the stage stands still.
class MUEffect : public PooledEffectHolder {
    ENGINE_CLASS(MUEffect, PooledEffectHolder)

public:
    /// A looping effect keeps its copy. Any other gets a new one, and the earlier one ends by its own means.
    engine::Ref<engine::GameObject> CreateEffect() override;
    /// These two also switch the copy on and off.
    void PlayEffect() override;
    void StopEffect() override;
    /// The longest that one of its particle systems emits.
    float GetDurationTime() const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    bool IsAvailable() const;

    bool preCreateWhenAwake = false;
    bool doNotDeallocation = false;
    bool isLoop = false;
};

/// A plain copy that is there while the component is switched on.
class MSEffect : public ComponentEx {
    ENGINE_CLASS(MSEffect, ComponentEx)

public:
    engine::Ref<engine::GameObject> objInst() const { return m_objInst; }

protected:
    void OnCreate() override;
    void OnEnable() override { CreateEffect(); }
    void OnDisable() override { DestroyEffect(); }
    void OnDestroy() override;

private:
    void CreateEffect();
    void DestroyEffect();

    engine::AssetRef<engine::GameObject> effectLoaded;
    engine::Ref<engine::GameObject> m_objInst;
};

} // namespace game
