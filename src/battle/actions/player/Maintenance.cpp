/*
 * Holds the objects and sounds that signals make, and ends them when the actions that keep them no
 * longer play. Making one adds an entry that Hold ties to the action being updated, so the making
 * methods rely on that state being current. On a change of action, IsKept judges the entries and
 * LetGo takes out and ends those that fail. The two update methods drop what has ended by itself,
 * and the one for objects also passes on the player's rate.
 */
#include "battle/actions/player/Maintenance.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "camera/rig/GCamera.h"
#include "core/sound/SoundMng.h"
#include "core/text/StringExtension.h"
#include "core/util/LooksRandom.h"
#include "effects/objects/EffectLifetimes.h"
#include "engine/animation/Animator.h"
#include "engine/base/TextCase.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Layers.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/AudioSource.h"

namespace game {

using engine::GameObject;
using engine::ParticleReach;
using engine::Ref;

namespace {

/// Takes the entries that pass the test out of the list, and ends each. Ending one may add or remove others.
template <class Entry, class Test, class End>
void LetGo(std::vector<Entry*>& entries, Test test, End end) {
    // An index with the size read anew each round stays usable when ending an entry makes the list
    // grow or shrink, where an iterator would dangle. After an erase it stands still: if B leaves
    // A, B, C at index 1, C is looked at next at index 1.
    for (size_t index = 0; index < entries.size();) {
        Entry* entry = entries[index];
        // A gone entry leaves whatever the test says, and the test sees only entries that are not
        // gone, so it may use their object.
        if (!entry->IsGone() && !test(*entry)) {
            ++index;
            continue;
        }
        // Out of the list before it is ended, so that a nested call cannot find the entry and end
        // it a second time.
        entries.erase(entries.begin() + static_cast<ptrdiff_t>(index));
        if (!entry->IsGone()) end(*entry);
        Entry::Remove(entry);
    }
}

template <class Entry>
void ForgetGone(std::vector<Entry*>& entries) {
    // The test passes nothing, so only gone entries leave and none is ended.
    LetGo(entries, [](const Entry&) { return false; }, [](const Entry&) {});
}

// A signal's index alone is not enough, as other actions have signals with the same one. An entry
// that is gone but not yet dropped still counts.
template <class Entry>
bool HoldsSignal(const std::vector<Entry*>& entries, std::string_view actionName, int signalIndex) {
    return std::ranges::any_of(entries, [&](const Entry* entry) {
        return entry->signalIndex == signalIndex && entry->actionName == actionName;
    });
}

bool IsOnLayer(const GameObject& object, std::string_view layerName) {
    return object.Layer() == engine::Layers::Find(layerName);
}

// Null without a player, a default clip or a state for it.
std::shared_ptr<engine::ClipState> DefaultStateOf(const Ref<engine::ClipPlayer>& player) {
    return player && player->DefaultClip() ? player->FindState(player->DefaultClip()->Name()) : nullptr;
}

// Needs at least one clip. A mode other than Random and Sequence takes the first.
size_t NextClipIndex(SoundSignal& record, int32_t clipCount) {
    if (record.playMode == SoundSignal::playModeEnum::Random) return LooksRandom().Range(0, clipCount);
    if (record.playMode != SoundSignal::playModeEnum::Sequence) return 0;
    // The place is kept in the record, so a sequence goes on from one firing to the next. With 3
    // clips it gives 0, 1, 2 and leaves 3 behind, which the next call turns back into 0.
    if (record.sequenceIndex < 0 || record.sequenceIndex >= clipCount) record.sequenceIndex = 0;
    return record.sequenceIndex++;
}

} // namespace

// One object

void GameObjectStruct::Start(const Ref<GameObject>& object, float speed) {
    go = object;
    poolBase = go->GetComponent<ObjectPoolComponent>();
    autoDestroyBase = go->GetComponent<AutoDestroyObject>();
    // Inactive children are gathered too, so that they have the right speed if they are switched
    // on later.
    listParticle = go->GetComponentsInChildren<engine::ParticleSystem>(engine::Search::WithInactive);
    listAnimation = go->GetComponentsInChildren<engine::ClipPlayer>(engine::Search::WithInactive);
    listAnimator = go->GetComponentsInChildren<engine::Animator>(engine::Search::WithInactive);

    for (const Ref<engine::ParticleSystem>& particles : listParticle)
        if (!particles->PlaysAutomatically()) particles->Play();
    for (const Ref<engine::ClipPlayer>& player : listAnimation)
        if (!player->PlaysAutomatically()) player->Play();
    for (const Ref<engine::Animator>& animator : listAnimator)
        animator->Play(animator->StateName());
    SetSpeed(speed);
}

void GameObjectStruct::SetSpeed(float speed) {
    // Remembered so that UpdateGameObjectMaintenance touches an object only when the rate differs.
    startPlaybackSpeed = speed;
    // A child may have been destroyed since Start gathered it, hence the test of each reference
    // here.
    for (const Ref<engine::ParticleSystem>& particles : listParticle)
        if (particles) particles->SetSpeed(speed);
    for (const Ref<engine::ClipPlayer>& player : listAnimation)
        if (const auto state = DefaultStateOf(player)) state->SetSpeed(speed);
    for (const Ref<engine::Animator>& animator : listAnimator)
        if (animator) animator->SetSpeed(speed);
}

// The gentle end: particles stop emitting and the object goes after a delay. An object whose own
// component names another way of ending than None or Immediate is left to it.
void GameObjectStruct::DestroyGameObjectMaintenance() const {
    using DestroyType = AutoDestroyObject::AdditionalDestroyType;
    const DestroyType type = autoDestroyBase ? autoDestroyBase->GetAdditionalDestroyType() : DestroyType::None;
    if (type == DestroyType::Immediate) return DestroyGameObjectImmediate();
    if (type != DestroyType::None) return;

    constexpr float SecondsAfterLoop = 3.0f;
    float longest = 0.0f;
    bool loops = false;
    for (const Ref<engine::ParticleSystem>& particles : listParticle) {
        if (!particles) continue;
        // Each system is stopped alone because the list already holds those of the children.
        particles->Stop(ParticleReach::Alone);
        loops = loops || particles->Loops();
        // The latest moment at which a particle could still be seen: a duration of 2, a delay of
        // 0.5 and a lifetime of 1 give 3.5 seconds.
        longest = std::max(longest, particles->Duration() + particles->LongestDelay() + particles->LongestLifetime());
    }
    // The object's own duration comes first. Without one, a single looping system sets 3 seconds
    // for the whole object, even if another would take longer; without particles the delay is 0.
    DestroyGameObject(autoDestroyBase ? autoDestroyBase->destroyDuration() : loops ? SecondsAfterLoop : longest);
}

void GameObjectStruct::DestroyGameObject(float duration) const {
    SundriesFunc::Destroy(go, duration);
}

void GameObjectStruct::DestroyGameObjectImmediate() const {
    SundriesFunc::DestroyImmediate(go);
}

// One sound

bool SoundStruct::IsGone() const {
    // A source can go on to play another sound. The ID taken at the start tells them apart, so a
    // held entry never stops a sound that is not its own.
    return !source || (poolBase && poolBase->destroyed()) || SoundMng::Instance().GetUniqueID(source) != sourceUniqueID;
}

void SoundStruct::Stop() const {
    SoundMng::Instance().StopSound(source, sourceUniqueID);
}

// Making

Ref<GameObject> MBActionBase::CreateGameObjectInternal(const GameObjectRef& objLoaded, const SpawnOptions& options) {
    // Looks among the entries of the action being updated, so the same signal index in another
    // action does not prevent the making.
    if (!options.canDuplicate && IsMaintenanceObject(options.maintenanceIndex)) return nullptr;
    const GameObjectRef bone =
        !options.parentBone.empty() && aniBase() ? aniBase()->GetBoneTransform(options.parentBone) : nullptr;
    const float scaleFactor = bone ? 1.0f : options.scaleFactor;
    const GameObject& offsetTrans = options.offsetTrans ? *options.offsetTrans : Owner();
    // The rotation follows the player's object even when offsetTrans gives the position.
    const engine::Quaternion rotation = Owner().Rotation() * engine::Quaternion::Euler(options.rot);
    const GameObjectRef go = SundriesFunc::Instantiate(objLoaded, offsetTrans.Position(), rotation, UsePool::No);
    if (!go) return nullptr;

    // Objects made for an exclusive actor go to the exclusive effect layer; one made for the
    // terrain layer stays there.
    const char* layer = IsOnLayer(Owner(), "Actor_Exclusive") ? "Effect_Exclusive" : "Effect";
    if (!IsOnLayer(*go, "Terrain") && !IsOnLayer(*go, layer)) SundriesFunc::ChangeLayer(go, layer);

    const engine::Vector3 offset = options.offset * scaleFactor;
    // Without a bone name the object stands free in the world, its offset turned by offsetTrans.
    // With "parent", or a bone that is not found, it hangs on the player's object instead.
    if (options.parentBone.empty()) {
        go->SetPosition(offsetTrans.Position() + offsetTrans.Rotation() * offset);
    } else if (!bone || engine::EqualsIgnoreCase(options.parentBone, "parent")) {
        go->SetParent(&Owner());
        go->SetLocalPosition(offset);
    } else {
        go->SetParent(bone, engine::KeepPlace::Local);
        // The world rotation is set after hanging it on the bone, so the object faces as the
        // player's object does and not as the bone. The next line needs the local rotation that
        // results, to lay the offset along the object's own axes.
        go->SetRotation(rotation);
        go->SetLocalPosition(go->LocalRotation() * offset);
    }
    // Multiplied into the object's own scale: 2 with a scale of 1.5 and a factor of 0.5 becomes
    // 1.5.
    go->SetLocalScale(engine::Scale(go->LocalScale(), options.scale * scaleFactor));

    if (options.maintenanceIndex != SpawnOptions::NotHeld) AddGameObjectMaintenance(go, options);
    return go;
}

void MBActionBase::PlaySoundInternal(SoundSignal& soundSignal, int maintenanceIndex,
                                     std::string_view maintenanceAction) {
    const auto clips = Counted(soundSignal.clipName, soundSignal.clipCount);
    if (clips.empty()) return;
    const Ref<engine::AudioClip> clip = clips[NextClipIndex(soundSignal, static_cast<int32_t>(clips.size()))];
    // An empty place in the list is a silent turn; a sequence has already moved past it.
    if (!clip) return;

    const float volume = LooksRandom().Range(soundSignal.volumeRangeMin, soundSignal.volumeRangeMax);
    const float pitch = LooksRandom().Range(soundSignal.pitchRangeMin, soundSignal.pitchRangeMax);
    const Ref<engine::AudioSource> source = SoundMng::Instance().PlaySound(clip, volume, pitch);
    if (source && maintenanceIndex != SpawnOptions::NotHeld)
        AddSoundMaintenance(maintenanceIndex, source, maintenanceAction);
}

// Holding

void MBActionBase::Hold(MaintenanceEntry& entry, int signalIndex, std::string_view maintenanceAction) {
    entry.actionName = m_currentUpdateActionName;
    entry.signalIndex = signalIndex;
    entry.isMixedAction = m_isMixedProcessSignal;
    entry.listMaintenanceAction.clear();
    if (maintenanceAction.empty()) return;
    // Names that the file lacks are passed over: with Idle at 0, Run at 3 and no Jump,
    // "Idle;Run;Jump" gives 0 and 3. If none is known the list stays empty, and no change of
    // action ends the entry.
    for (const std::string_view name : StringExtension::Split(maintenanceAction, ';'))
        if (const int index = GetElementIndex(name); index != -1) entry.listMaintenanceAction.push_back(index);
}

void MBActionBase::AddGameObjectMaintenance(const GameObjectRef& go, const SpawnOptions& options) {
    if (!go) return;
    GameObjectStruct& entry = *m_listGameObjectMaintenance.emplace_back(GameObjectStruct::Create());
    Hold(entry, options.maintenanceIndex, options.maintenanceAction);
    // Applies only if the file has no action of that name. The marker survives changes of action
    // like an empty list, but still lets ClearMaintenanceGameObject count the object as kept by
    // actions.
    if (options.maintenanceAction == "AllActions" && entry.listMaintenanceAction.empty())
        entry.listMaintenanceAction.push_back(MaintenanceEntry::AllActions);
    entry.maintenanceDestroyImmediate = options.maintenanceDestroyImmediate && !options.maintenanceAction.empty();
    entry.affectedParentPlaybackSpeed = options.affectedParentPlaybackSpeed;
    entry.Start(go, entry.affectedParentPlaybackSpeed ? GetMaintenanceObjectPlaybackSpeed() : 1.0f);
}

void MBActionBase::AddSoundMaintenance(int signalIndex, const Ref<engine::AudioSource>& source,
                                       std::string_view maintenanceAction) {
    if (!source) return;
    SoundStruct& entry = *m_listSoundMaintenance.emplace_back(SoundStruct::Create());
    Hold(entry, signalIndex, maintenanceAction);
    entry.source = source;
    // Taken now, while the source still plays this sound; IsGone and Stop compare against it
    // later.
    entry.sourceUniqueID = SoundMng::Instance().GetUniqueID(source);
    entry.poolBase = source->GetComponent<ObjectPoolComponent>();
}

bool MBActionBase::IsMaintenanceObject(int signalIndex) const {
    return HoldsSignal(m_listGameObjectMaintenance, m_currentUpdateActionName, signalIndex);
}

bool MBActionBase::IsMaintenanceSound(int signalIndex) const {
    return HoldsSignal(m_listSoundMaintenance, m_currentUpdateActionName, signalIndex);
}

float MBActionBase::GetMaintenanceObjectPlaybackSpeed() const {
    // In the very frame of a rate change the answer is 1, so held objects take up the new rate
    // from the next frame on. Half of ActionFramesPerSecond then gives 0.5.
    const bool follows =
        IsActiveAndEnabled() && applyFrameByMaintenanceObject && m_changeFpsFrame != engine::Clock::Frame();
    return follows ? m_fps / ActionFramesPerSecond : 1.0f;
}

void MBActionBase::UpdateGameObjectMaintenance() {
    ForgetGone(m_listGameObjectMaintenance);
    const float speed = GetMaintenanceObjectPlaybackSpeed();
    for (GameObjectStruct* entry : m_listGameObjectMaintenance)
        if (entry->affectedParentPlaybackSpeed && entry->startPlaybackSpeed != speed) entry->SetSpeed(speed);
}

void MBActionBase::UpdateSoundMaintenance() {
    ForgetGone(m_listSoundMaintenance);
}

// Ending

bool MBActionBase::IsKept(const MaintenanceEntry& entry, bool isMixedAction, int changeActionIndex) const {
    // A change on one kind of track never ends what belongs to the other.
    const std::vector<int>& keepers = entry.listMaintenanceAction;
    if (entry.isMixedAction != isMixedAction || keepers.empty() || keepers.front() == MaintenanceEntry::AllActions)
        return true;
    // With keepers 0 and 3, a change to 3 keeps the entry, while one to 5 or to -1 ends it.
    if (!isMixedAction) return std::ranges::count(keepers, changeActionIndex) > 0;
    // The new index plays no part for mixed tracks: one keeper that neither plays nor waits is
    // enough to end the entry.
    return std::ranges::all_of(keepers, [this](int index) { return ExistMixedAction(GetElementName(index)); });
}

void MBActionBase::OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex) {
    // Starting the same action again keeps what it holds. With -1 on both sides the entries are
    // still checked.
    if (changeActionIndex == prevActionIndex && prevActionIndex != -1) return;
    const auto ends = [&](const MaintenanceEntry& entry) { return !IsKept(entry, isMixedAction, changeActionIndex); };
    LetGo(m_listGameObjectMaintenance, ends, [this](const GameObjectStruct& entry) {
        if (destroyGameObjectImmediate || entry.maintenanceDestroyImmediate)
            entry.DestroyGameObjectImmediate();
        else
            entry.DestroyGameObjectMaintenance();
    });
    LetGo(m_listSoundMaintenance, ends, std::mem_fn(&SoundStruct::Stop));
}

// The list is emptied either way. Under KeptByActions, objects without keepers live on, but
// nothing here ends them or sets their speed any more.
void MBActionBase::ClearMaintenanceGameObject(Ending ending) {
    LetGo(
        m_listGameObjectMaintenance, [](const GameObjectStruct&) { return true; },
        [ending](const GameObjectStruct& entry) {
            if (ending == Ending::All || !entry.listMaintenanceAction.empty()) entry.DestroyGameObjectImmediate();
        });
}

// As for objects: under KeptByActions, sounds without keepers are let go and play to their end.
void MBActionBase::ClearMaintenanceSound(Ending ending) {
    LetGo(
        m_listSoundMaintenance, [](const SoundStruct&) { return true; },
        [ending](const SoundStruct& entry) {
            if (ending == Ending::All || !entry.listMaintenanceAction.empty()) entry.Stop();
        });
}

void MBActionBase::ClearOverlays() {
    const Ref<GCamera> camera = GCamera::main();
    // Without a camera only entries that are already gone leave the list.
    LetGo(
        m_listGameObjectMaintenance,
        [&](const GameObjectStruct& entry) { return camera && entry.go->IsDescendantOf(camera->Owner()); },
        std::mem_fn(&GameObjectStruct::DestroyGameObjectImmediate));
}

} // namespace game
