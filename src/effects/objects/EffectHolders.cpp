/*
 * Makes, plays and gives back copies of effect templates. The pooled holders keep theirs in a
 * HeldCopy, so objInst() goes absent once that copy has ended, and they change the size of the
 * template's pool by one slot at a time through AddPoolSlot and RemovePoolSlot. CreateEffect fills
 * listParticles from the new copy, and PlayEffect and StopEffect walk that list. MSEffect stands
 * apart: it uses no pool and ties its copy to being switched on.
 */
#include "effects/objects/EffectHolders.h"

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/flow/GameTimerTF.h"
#include "core/scene/SceneObjects.h"
#include "effects/objects/EffectTable.h"
#include "effects/objects/UnscaledParticleObject.h"
#include "engine/objects/Layers.h"
#include "engine/particles/ParticleSystem.h"
#include "ui/framework/views/ViewController.h"

namespace game {

CLASS_TABLE(PooledEffectHolder, FIELD(effectLoaded), FIELD(playAutomatically), PROPERTY(show, ShowEffect),
            METHOD(ShowEffect), METHOD(DestroyEffect), METHOD(PlayEffect), METHOD(StopEffect))
CLASS_TABLE(EffectPrefab)
CLASS_TABLE(MUEffect, FIELD(preCreateWhenAwake), FIELD(doNotDeallocation), FIELD(isLoop))
CLASS_TABLE(MSEffect, FIELD(effectLoaded))

// PooledEffectHolder

void PooledEffectHolder::DestroyEffect() {
    // The holder lets go before the copy is destroyed, so objInst() is already absent meanwhile.
    // Get() yields nothing for a copy that has ended, which keeps this from destroying one that
    // serves another holder by now.
    SundriesFunc::DestroyImmediate(std::exchange(m_objInst, {}).Get());
}

void PooledEffectHolder::ShowEffect(bool isShown) {
    if (!effectLoaded || isShown == show()) return;
    if (isShown)
        CreateEffect();
    else
        DestroyEffect();
}

void PooledEffectHolder::PlayEffect() {
    if (!objInst()) return;
    for (const engine::Ref<engine::ParticleSystem>& system : listParticles)
        if (system) system->Play();
}

void PooledEffectHolder::StopEffect() {
    if (!objInst()) return;
    for (const engine::Ref<engine::ParticleSystem>& system : listParticles)
        if (system) system->Stop();
}

// Needs a template, since the pool is found by the template's name. Holders of the same template
// therefore share one pool.
void PooledEffectHolder::AddPoolSlot() const {
    ObjectPoolMng& pools = ObjectPoolMng::Instance();
    pools.Allocation(effectLoaded, pools.GetPoolCapacity(effectLoaded->Name()) + 1);
}

// With a capacity of 3 the pool shrinks to 2 and the result is true. With 1 it stays as it is, and
// the false tells the caller to deallocate it.
bool PooledEffectHolder::RemovePoolSlot() const {
    ObjectPoolMng& pools = ObjectPoolMng::Instance();
    const int capacity = pools.GetPoolCapacity(effectLoaded->Name());
    if (capacity > 1) pools.ResizePool(effectLoaded->Name(), capacity - 1);
    return capacity > 1;
}

// EffectPrefab

void EffectPrefab::OnCreate() {
    ComponentEx::OnCreate();
    if (effectLoaded) AddPoolSlot();
    if (playAutomatically) CreateEffect();
}

engine::Ref<engine::GameObject> EffectPrefab::CreateEffect() {
    if (!effectLoaded) return nullptr;
    // A second call while the copy lives returns that copy, so this holder has one at a time.
    if (objInst()) return objInst();
    const engine::Ref<engine::GameObject> copy = SundriesFunc::Instantiate(effectLoaded);
    if (!copy) return nullptr;
    SetObjInst(copy);
    SundriesFunc::ChangeLayer(copy, "Effect");
    copy->SetParent(&Owner(), engine::KeepPlace::Local);
    listParticles = SundriesFunc::GetComponentsInChildren<engine::ParticleSystem>(*copy);
    return copy;
}

void EffectPrefab::OnDestroy() {
    // The copy goes back first, so that none of this holder's is still out when its slot or the
    // whole pool goes.
    DestroyEffect();
    if (effectLoaded && !RemovePoolSlot())
        ObjectPoolMng::Instance().Deallocation(effectLoaded, ObjectPoolMng::When::Now);
    ComponentEx::OnDestroy();
}

// MUEffect

bool MUEffect::IsAvailable() const {
    const engine::Ref<EffectTable> table = ResMng::Instance().effectTable();
    // Without a table no template counts as hidden.
    return effectLoaded && !(table && table->CheckIgnoreByEffectName(effectLoaded->Name()));
}

void MUEffect::OnCreate() {
    ComponentEx::OnCreate();
    if (preCreateWhenAwake && IsAvailable()) AddPoolSlot();
    if (playAutomatically) CreateEffect();
}

void MUEffect::OnEnable() {
    if (!playAutomatically || !objInst()) return;
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!view || view->IsPossibleTween()) return;
    // A view that comes back without its motion shows the effect in full swing.
    for (const engine::Ref<engine::ParticleSystem>& system : listParticles) {
        if (!system) continue;
        // A system of 2 seconds is taken from its start to second 2, then plays on from there.
        // Each is moved alone because listParticles already holds the nested ones.
        system->Simulate(system->Duration(), engine::ParticleReach::Alone, engine::SimulateFrom::Start);
        system->Play();
    }
}

void MUEffect::OnDestroy() {
    DestroyEffect();
    if (!doNotDeallocation && IsAvailable() && !RemovePoolSlot())
        ObjectPoolMng::Instance().Deallocation(effectLoaded, ObjectPoolMng::When::FrameEnd);
    ComponentEx::OnDestroy();
}

engine::Ref<engine::GameObject> MUEffect::CreateEffect() {
    if (!IsAvailable()) return nullptr;
    if (objInst() && isLoop) return objInst();

    const engine::Ref<engine::GameObject> copy = SundriesFunc::Instantiate(effectLoaded);
    // Set before the check for absence: if no copy could be made, the holder lets go of the
    // earlier one too, and PlayEffect and StopEffect then return early instead of using the old
    // list.
    SetObjInst(copy);
    if (!copy) return nullptr;
    // A template on "Pre_Effect_UI" keeps that layer; a copy on another layer moves to
    // "Effect_UI".
    if (copy->Layer() != engine::Layers::Find("Pre_Effect_UI")) SundriesFunc::ChangeLayer(copy, "Effect_UI");
    copy->SetParent(&Owner(), engine::KeepPlace::Local);
    copy->SetLocalPosition({});

    // While the stage stands still the copy needs the component that moves its particles in real
    // time. Otherwise one that it carries already is switched off, so that it doesn't interfere
    // with the normal clock.
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    if (timers && timers->GetRootTimeScale(TimerType::Stage) <= 0.0f)
        SundriesFunc::AddComponent<UnscaledParticleObject>(*copy);
    else if (const auto unscaled = copy->GetComponent<UnscaledParticleObject>())
        unscaled->SetEnabled(false);

    listParticles = SundriesFunc::GetComponentsInChildren<engine::ParticleSystem>(*copy);
    // Once a looping system is found this stays true, and from then on CreateEffect returns the
    // living copy instead of making another.
    isLoop = isLoop || std::ranges::any_of(listParticles, [](const auto& system) { return system->Loops(); });
    return copy;
}

void MUEffect::PlayEffect() {
    PooledEffectHolder::PlayEffect();
    SundriesFunc::SetActive(objInst(), true);
}

// Switching the copy off also hides particles that are still in the air, and makes show() false
// though the copy is still held.
void MUEffect::StopEffect() {
    PooledEffectHolder::StopEffect();
    SundriesFunc::SetActive(objInst(), false);
}

// Start delays and particle lifetimes don't count here: systems of 1.5 and 2 seconds give 2.
// Without particle systems it is 0.
float MUEffect::GetDurationTime() const {
    float longest = 0.0f;
    for (const engine::Ref<engine::ParticleSystem>& system : listParticles)
        if (system) longest = std::max(longest, system->Duration());
    return longest;
}

// MSEffect

void MSEffect::OnCreate() {
    ComponentEx::OnCreate();
    CreateEffect();
}

void MSEffect::OnDestroy() {
    DestroyEffect();
    ComponentEx::OnDestroy();
}

void MSEffect::CreateEffect() {
    // OnCreate and OnEnable both come here. The second call finds the copy and does nothing, and a
    // component that is created switched off waits for OnEnable.
    if (!IsEnabled() || m_objInst) return;
    m_objInst = SundriesFunc::Instantiate(effectLoaded, UsePool::No);
    if (!m_objInst) return;
    m_objInst->SetParent(&Owner(), engine::KeepPlace::Local);
    m_objInst->SetLocalPosition({});
    m_objInst->SetLocalRotation({});
}

void MSEffect::DestroyEffect() {
    // Emptying the reference first lets OnDestroy follow OnDisable without destroying the same
    // copy twice.
    SundriesFunc::DestroyImmediate(std::exchange(m_objInst, nullptr));
}

} // namespace game
