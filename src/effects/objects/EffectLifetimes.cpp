/*
 * Ends effect objects after a time that is measured, set or counted down. AutoDestroyObject works
 * out a lifetime in its first frame and schedules the end once, sharing the result with others of
 * its name through a static cache. DelayDestroyObject and DestroyWithScaling instead move a
 * DeltaImp on in each frame, the one to stop particles when it runs out, the other to shrink the
 * object.
 */
#include "effects/objects/EffectLifetimes.h"

#include "core/scene/SceneObjects.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"

namespace game {

ENUM_TABLE(AutoDestroyObject::ReferenceType, MEMBER(Auto), MEMBER(ParticleSystem), MEMBER(Animator), MEMBER(Animation))
ENUM_TABLE(AutoDestroyObject::AdditionalDestroyType, MEMBER(None), MEMBER(Immediate))
CLASS_TABLE(AutoDestroyObject, FXAssistComponent, FIELD(referenceType), FIELD(additionalDestroyType),
            FIELD(m_destroyDuration), PROPERTY(destroyDuration, SetDestroyDuration))
CLASS_TABLE(DelayDestroyObject, FIELD(delay))
CLASS_TABLE(DestroyWithScaling, FXAssistComponent, FIELD(duration), METHOD(Destroy))

namespace {

// The longest sum of emission, particle lifetime and delay: 2 + 1.5 + 0.5 seconds make 4. One
// looping system is enough for -1. Without any system the result is far below 0, which also means
// no scheduled end.
float LifetimeOfParticles(const engine::GameObject& object) {
    float longest = std::numeric_limits<float>::lowest();
    for (const auto& system : object.GetComponentsInChildren<engine::ParticleSystem>(engine::Search::WithInactive)) {
        if (system->Loops()) return -1.0f;
        longest = std::max(longest, system->Duration() + system->LongestLifetime() + system->LongestDelay());
    }
    return longest;
}

} // namespace

// AutoDestroyObject

void AutoDestroyObject::OnFirstFrame() {
    constexpr float UsualLifetime = 3.0f;
    ComponentEx::OnFirstFrame();
    // Only the first object of a name measures, so objects that share a name have to play equally
    // long until ClearCache.
    const auto [cached, isNew] = dicCachedLifetime.try_emplace(Name());
    if (isNew) cached->second = MeasureLifetime();
    // A measured 0 means that no length was found and becomes 3 seconds. A negative value is kept
    // and schedules nothing.
    m_destroyDuration = cached->second == 0.0f ? UsualLifetime : cached->second;
    if (m_destroyDuration > 0.0f) SundriesFunc::Destroy(&Owner(), m_destroyDuration);
}

float AutoDestroyObject::MeasureLifetime() const {
    switch (referenceType) {
    case ReferenceType::ParticleSystem:
        return LifetimeOfParticles(Owner());
    case ReferenceType::Animator: {
        const auto animator = Owner().GetComponentInChildren<engine::Animator>(engine::Search::WithInactive);
        return animator ? animator->StateLength() : 0.0f;
    }
    case ReferenceType::Animation: {
        const auto player = Owner().GetComponentInChildren<engine::ClipPlayer>(engine::Search::WithInactive);
        return player && player->DefaultClip() ? player->DefaultClip()->Length() : 0.0f;
    }
    case ReferenceType::Auto:
        break;
    }
    // Reached for Auto, where the duration that the object already has counts as measured.
    return m_destroyDuration;
}

// DelayDestroyObject

void DelayDestroyObject::OnCreate() {
    ComponentEx::OnCreate();
    rootParticleSystem = Owner().GetComponentInChildren<engine::ParticleSystem>(engine::Search::WithInactive);
}

void DelayDestroyObject::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // OnFrame acts on the end of a countdown, so even a delay of 0 gets one, of 0.001 seconds.
    deltaImp.Reset(std::max(delay, 0.001f), VariationType::Decrease, true);
}

void DelayDestroyObject::OnFrame() {
    // Goes on only in the frame in which the countdown moved and ran out.
    if (!deltaImp.Update(1.0f) || deltaImp.isActive()) return;
    if (rootParticleSystem) rootParticleSystem->Stop();
    // Particles that are already out get time to fade: a delay of 2 and a lifetime of 1.5 seconds
    // end the object after about 3.5.
    SundriesFunc::Destroy(&Owner(), rootParticleSystem ? rootParticleSystem->LongestLifetime() : 0.0f);
}

// DestroyWithScaling

void DestroyWithScaling::OnCreate() {
    ComponentEx::OnCreate();
    origScale = Owner().LocalScale();
    scaleDelta = DeltaImp::zero();
}

void DestroyWithScaling::Destroy(float t) {
    // A time above 0 replaces the duration for later calls as well.
    if (t > 0.0f) duration = t;
    SundriesFunc::Destroy(&Owner(), duration);
    scaleDelta.Reset(duration, VariationType::Decrease, true);
}

void DestroyWithScaling::OnFrame() {
    // Scales from the original size, not the present one, so the steps don't compound: a ratio of
    // 0.5 gives half the original.
    if (scaleDelta.Update(1.0f)) Owner().SetLocalScale(origScale * scaleDelta.ratio());
}

void DestroyWithScaling::OnDestroy() {
    // An object that returns to its pool must be full-sized again, or its next OnCreate would note
    // the shrunken scale as the original.
    Owner().SetLocalScale(origScale);
    ComponentEx::OnDestroy();
}

} // namespace game
