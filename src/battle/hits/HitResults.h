/// The records that carry one hit from the attacker's calculation to its target, and over the relay to the peer.
///
/// A record belongs to whoever fills it, for one calculation; a target copies what it needs later. The order of the
/// fields in the class tables is their order on the wire.
#pragma once

#include "battle/actions/SimplePoolBase.h"
#include "battle/actions/signals/SignalEnums.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"
#include "tables/TableEnum.h"

namespace game {

class BytesBuffer;
class MBHitableObject;
class QZActor;
struct AbilityCommonSignal;
struct DamageCommonSignal;

/// Whether a record is cleared before it takes a signal's values.
enum class ClearFirst { No, Yes };

struct HitResult : SimplePoolBase<HitResult> {
    ENGINE_RECORD(HitResult)

    HitResult() = default;
    explicit HitResult(const DamageCommonSignal& damageSignal) { SetSignal(&damageSignal, ClearFirst::Yes); }

    /// All but `hitRandomSeed`, which the target sets before it is used.
    void Clear();
    /// Draws the sound's volume, then its pitch, from the shared generator. The signal may be null.
    void SetSignal(const DamageCommonSignal* damageSignal, ClearFirst clear);
    /// Resets what a target writes as the outcome.
    void InitCalculateDamage();

    /// Absent without an attacker, and for one that is no actor.
    engine::Ref<QZActor> attackerActor() const;

    // The attacker travels as its short id; what a signal says is looked up again by `signalHashCode`.
    void EncodePacket(std::string& bytes) const;
    void DecodePacket(BytesBuffer& buffer);

    engine::Ref<MBHitableObject> attacker;
    float damageProb = 0.0f;    ///< the share of the damage that lands; also the air time of an Air hit
    engine::Vector3 velocity;   ///< of the knock-back, in hundredths
    engine::Vector3 resistance; ///< to the knock-back, in hundredths
    HitActionType hitActionType = HitActionType::None;
    bool lookHitDirection = false;
    float damageRemainTime = 0.0f;
    engine::Vector3 hitEffectOffset;
    engine::Ref<engine::GameObject> hitEffectPrefab;
    engine::Ref<engine::AudioClip> hitSoundClip;
    float hitSoundVolume = 0.0f;
    float hitSoundPitch = 0.0f;
    float stiffDelta = 0.0f; ///< seconds for which the attacker all but stands still
    std::string hitEffectParentBone;
    float damage = 0.0f; ///< the raw hit, then what landed; below 0 it heals
    float skillAttackRatio = 0.0f;
    bool isCritical = false;
    engine::Vector3 attackPos;
    engine::Vector3 attackDir;
    bool isFixedDamage = false; ///< the target's defence doesn't count
    TableEnum::SkillType skillType = TableEnum::SkillType::Normal;
    std::int32_t skillIndex = 0;
    std::int32_t hitRandomSeed = 0;
    bool immuneActionApply = false;
    bool barrierBlockActionApply = false;
    bool reflectActionApply = false;
    bool shieldBreakActionApply = false;
    bool shockDamageActionApply = false;
    bool isBurn = false;
    bool isPoison = false;
    std::int32_t addDamage = 0;  ///< shock damage
    float shieldPoint = 0.0f;    ///< the target's shield after the hit; below 0, what went through it
    float criticalDamage = 0.0f; ///< a factor; below 1 it counts as 1
    std::int32_t signalHashCode = 0;
};

struct AbilityHitResult : SimplePoolBase<AbilityHitResult> {
    ENGINE_RECORD(AbilityHitResult)

    AbilityHitResult() = default;
    explicit AbilityHitResult(const AbilityCommonSignal& abilitySignal) { SetSignal(&abilitySignal, ClearFirst::Yes); }

    void Clear() { *this = {}; }
    /// The signal may be null.
    void SetSignal(const AbilityCommonSignal* abilitySignal, ClearFirst clear);

    engine::Ref<QZActor> attackerActor() const;

    void EncodePacket(std::string& bytes) const;
    void DecodePacket(BytesBuffer& buffer);

    engine::Ref<MBHitableObject> attacker;
    std::string maintenanceAction;    ///< what the target plays while the ability lasts
    engine::Vector3 additionalOffset; ///< along the target's own axes
    engine::Vector3 attackPos;
    engine::Vector3 attackDir;
    float valueProb = 0.0f;
    std::int32_t signalHashCode = 0;
};

/// A cleared record from its pool, for as long as the scope lasts.
template <class Record>
class PooledRecord {
public:
    PooledRecord() { m_record->Clear(); }
    ~PooledRecord() { Record::Remove(m_record); }
    PooledRecord(const PooledRecord&) = delete;
    PooledRecord& operator=(const PooledRecord&) = delete;

    Record& operator*() const { return *m_record; }
    Record* operator->() const { return m_record; }
    Record* get() const { return m_record; }

private:
    Record* m_record = Record::Create();
};

} // namespace game
