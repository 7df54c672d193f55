/*
 * Readies what the signals of an action file need before they fire, and gives it back afterwards.
 * CheckPreSignal tidies bone names, loads clips, enters hit and ability records in
 * SignalHashContainer and has PrepareProjectilePool set up pools; CheckPostSignal hands back the
 * pooled object, the keys and the signal's clips. Both pass a signal through the same helpers,
 * DamageOf, AbilityOf and ClipsOf, so a kind added to one of these is treated alike on both sides.
 * The first pass leaves its marks in the records themselves, as preCreateObject and hashCode, and
 * the second works from them.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/abilities/MBAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/SignalHashContainer.h"
#include "battle/actions/signals/Signals.h"
#include "battle/projectiles/QZProjectile.h"
#include "core/sound/SoundComponents.h"
#include "core/sound/SoundMng.h"
#include "core/util/WorkSlot.h"
#include "engine/base/Log.h"
#include "engine/objects/Instantiate.h"

namespace game {

using SundriesFunc::GetSignalTextAssetString;

namespace {

template <class... Kinds>
bool IsOneOf(const ActionSignal& signal) {
    // The fold stops at the first kind that matches.
    return (signal.As<Kinds>() || ...);
}

// The records that a signal needs prepared; none where its kind has none, or the file has left it out.

std::shared_ptr<DamageCommonSignal> DamageOf(const ActionSignal& signal) {
    // A projectile counts as a hit because it carries its damage record along until it strikes.
    const bool hits =
        IsOneOf<HitTargetSignal, HitRangeSectorSignal, HitRangeCircleSignal, HitRangeBoxSignal, ProjectileSignal>(
            signal);
    // The kind is tested first, so a damage record beside any other signal is never registered.
    return hits ? signal.FindSharedSignalStruct<DamageCommonSignal>() : nullptr;
}

std::shared_ptr<AbilityCommonSignal> AbilityOf(const ActionSignal& signal) {
    const bool casts = IsOneOf<AbilityTargetSignal, AbilityRangeSectorSignal, AbilityRangeBoxSignal,
                               AbilityRangeCircleSignal, AuraAbilityRangeCircleSignal, CastAuraAbilitySignal>(signal);
    return casts ? signal.FindSharedSignalStruct<AbilityCommonSignal>() : nullptr;
}

std::span<const ISignalStructure::ClipRef> ClipsOf(const ActionSignal& signal) {
    // The shared pointer ends with this statement, so the raw pointer and the returned span hold
    // only while the signal keeps its record.
    const SoundSignal* sound = signal.As<ReplaceHitSoundSignal>() ? signal.FindSharedSignalStruct<SoundSignal>().get()
                                                                  : signal.As<SoundSignal>();
    if (!sound) return {};
    return Counted(sound->clipName, sound->clipCount);
}

void ClearIfNone(std::string& boneName) {
    if (boneName == "None") boneName.clear();
}

/// What a projectile's pool copies.
engine::Ref<engine::GameObject> MakeProjectile(const ProjectileSignal& record, const std::string& poolName,
                                               const engine::ClassTable& scriptClass) {
    const WorkSlot unheard(PlaySoundInActive::copiesInMaking);
    const engine::Ref<engine::GameObject> go =
        engine::Instantiate(engine::Ref<engine::GameObject>(record.prefabObject));
    // Named before LoadAction, because PrepareProjectilePool recognises a pool's own object by
    // this name.
    go->SetName(poolName);
    const engine::Ref<QZProjectile> projectile = go->AddComponent<QZProjectile>();
    // A template may bring its mover along, with parameters of its own.
    engine::Component* mover = go->FindComponent(scriptClass);
    // The cast fits because the caller has checked that the class derives from IQZProjectile.
    projectile->scriptBase = (mover ? mover : go->AddComponent(scriptClass).Get())->As<IQZProjectile>();

    const engine::Ref<MBActionBase> player = go->AddComponent<MBActionBase>();
    // The field may hold a plain name instead of an asset; actionXml is then left as it was.
    if (const auto* file = std::get_if<engine::AssetRef<engine::Object>>(&record.actionName); file && *file)
        player->actionXml = (*file)->As<engine::TextAsset>();
    player->LoadAction(player->actionXml);
    engine::GameObject::Make("CloneAbilityState", go)->AddComponent<MBAbilityState>();
    return go;
}

} // namespace

void MBActionBase::CheckPreSignal(ActionElement& element, int, ActionSignal& signal, int signalArrayIndex,
                                  ActionBase* actionBase) {
    if (auto* object = signal.As<GameObjectSignal>()) {
        ClearIfNone(object->parentBone);
        const auto condition = signal.FindSharedSignalStruct<ConditionCheckTypeSignal>();
        const std::string name = condition ? GetSignalTextAssetString(condition->actionXml) : "";
        // An empty result leaves the name that the record already has.
        if (!name.empty()) condition->actionXmlName = name;
    }
    if (auto* object = signal.As<GameObjectToUISignal>()) ClearIfNone(object->parentBone);
    if (auto* projectile = signal.As<ProjectileSignal>()) PrepareProjectilePool(*projectile, *actionBase);
    // CheckPostSignal walks the same span, so a clip listed twice is loaded twice and freed twice.
    for (const ISignalStructure::ClipRef& clip : ClipsOf(signal))
        if (clip) SoundMng::Instance().LoadSound(clip);

    const std::string& fileName = actionBase->actionFileName;
    if (const std::shared_ptr<DamageCommonSignal> damage = DamageOf(signal)) {
        if (damage->hitSoundClip) SoundMng::Instance().LoadSound(damage->hitSoundClip);
        if (!signal.As<ProjectileSignal>()) ClearIfNone(damage->hitEffectParentBone);
        // If the key is taken, this record stays unregistered, and RemoveSignal later leaves the
        // other record's key alone.
        SignalHashContainer<DamageCommonSignal>::AddSignal(fileName, element.name, signalArrayIndex, damage);
    }
    if (const std::shared_ptr<AbilityCommonSignal> ability = AbilityOf(signal))
        SignalHashContainer<AbilityCommonSignal>::AddSignal(fileName, element.name, signalArrayIndex, ability);
}

void MBActionBase::CheckPostSignal(ActionElement&, int, ActionSignal& signal, int, ActionBase*) {
    if (const auto* projectile = signal.As<ProjectileSignal>(); projectile && projectile->preCreateObject)
        ObjectPoolMng::Instance().Deallocation(projectile->preCreateObject);
    if (const std::shared_ptr<DamageCommonSignal> damage = DamageOf(signal))
        SignalHashContainer<DamageCommonSignal>::RemoveSignal(*damage);
    if (const std::shared_ptr<AbilityCommonSignal> ability = AbilityOf(signal))
        SignalHashContainer<AbilityCommonSignal>::RemoveSignal(*ability);
    for (const ISignalStructure::ClipRef& clip : ClipsOf(signal))
        if (clip) SoundMng::Instance().FreeSound(clip);
}

void MBActionBase::PrepareProjectilePool(ProjectileSignal& record, const ActionBase& actionBase) const {
    const std::string actionName = GetSignalTextAssetString(record.actionName);
    const std::string scriptName = GetSignalTextAssetString(record.scriptName);
    if (!record.prefabObject || actionName.empty() || scriptName.empty()) return;
    // Records that agree in all four parts share a pool: "Hero", "Arrow", "Fly" and "Straight"
    // give "Hero_Arrow_Fly_Straight".
    const std::string poolName =
        actionFileName + '_' + record.prefabObject->Name() + '_' + actionName + '_' + scriptName;
    // The player is then itself the object of this pool; going on would make the object again from
    // within its own making.
    if (actionBase.Name() == poolName) return;

    const engine::ClassTable* scriptClass = engine::Classes::Find(scriptName);
    // A class without `make` cannot be instantiated, so it is turned down like an unknown one.
    if (!scriptClass || !scriptClass->Is(IQZProjectile::Class()) || !scriptClass->make)
        return engine::Log::Error("The action file " + actionFileName + " names " + scriptName +
                                  ", which moves no projectile");

    constexpr int LargestCapacity = 5;
    ObjectPoolMng& pools = ObjectPoolMng::Instance();
    const GameObjectRef pooled = pools.GetLoadedObject(std::string_view(poolName));
    // A new pool starts at 1; one at 3 is asked for 4, and one at 5 stays at 5.
    const int capacity = pooled ? std::min(pools.GetPoolCapacity(poolName) + 1, LargestCapacity) : 1;
    record.preCreateObject = pooled ? pooled : MakeProjectile(record, poolName, *scriptClass);
    // Called for a reused object too, so that each prepared record has its own Deallocation to
    // match.
    pools.Allocation(record.preCreateObject, capacity, ObjectPoolMng::Source::TakenOver);
    record.PrepareScriptValues(*scriptClass);
}

} // namespace game
