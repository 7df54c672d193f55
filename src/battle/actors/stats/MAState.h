/// An actor's stats and fixed facts: turns its rows, equipment and abilities into the values that a battle counts with.
#pragma once

#include "core/ComponentEx.h"
#include "records/medals/MBStateBase.h"
#include "tables/TableEnum.h"

#include <array>
#include <optional>

namespace game {

class AbilityValue;
class MAAbilityState;
class MBAbilityState;
class QZActor;
struct HitResult;
struct THActorTable;
struct THCharList;
struct THStatus;

/// Holds a stat block and the team.
class MBState : public ComponentEx {
    ENGINE_CLASS(MBState, ComponentEx)

public:
    /// Works the effective stats out anew. With `refreshAll` the shield is filled, and HP is the share `chargeHp` of
    /// its maximum; without, both stay as they are, even above their new maxima.
    virtual void RefreshState(bool refreshAll, float chargeHp) {}
    /// Takes a change of HP that comes from an ability down the road of all damage: by the record, or without one by
    /// `addHp`, which heals when it is above 0.
    virtual void HpProcess(HitResult* hitResult, float addHp) {}

    MBStateBase status;
    std::optional<MBStateBase> equipStatus;
    std::optional<MBStateBase> soulStatus;
    std::array<std::int32_t, 2> transActorCharListTableID{}; ///< the characters that it can turn into
    std::int32_t originalTransActorCharListTableID = 0;      ///< the one that it was; 0 unless it is transformed
    std::vector<std::int32_t> originalTransActorSkillsLevel;
    std::int32_t team = 0;
    bool notCallHpProcess = false; ///< HpProcess does nothing meanwhile
};

class MAState : public MBState {
    ENGINE_CLASS(MAState, MBState)

public:
    enum class StateCorrectionType { None, StageMonster, Summon, PvP };

    /// False without the character's row or the status row of its rank and level.
    bool Initialize(const THActorTable& actorTableItem, std::int32_t charListTableID, std::int32_t level,
                    std::int32_t rank, std::int32_t soulID, std::int32_t itemID,
                    const std::vector<std::int32_t>& optionData);
    /// Reads the raw stats anew; false as above.
    bool RefreshActorStatusBase(std::int32_t charListTableID, std::int32_t level, std::int32_t rank, bool refreshState);
    void SetActorStatusBase(const THCharList& charTableItem, const THStatus& statusTableItem);
    void SetEquipmentStatusBase();

    void RefreshState(bool refreshAll, float chargeHp) override;
    /// Multiplies the raw stats as they are, so twice counts twice. `tableID` is a key of THStageBalance or of
    /// THSummonTable. The correction for PvP shows with the next refresh.
    void RefreshCorrection(StateCorrectionType type, std::int32_t tableID);
    void HpProcess(HitResult* hitResult, float addHp) override;

    // The rolls draw from the engine's shared generator, not from the actor's seeded ones.

    bool IsCritical() const;
    static bool IsCritical(const MBStateBase& stateBase, const MBAbilityState& abilityStateBase);
    static float CalculateCriticalDamage(float raw, float criticalDamageRatio,
                                         const AbilityValue& abilityCriticalDamage);
    /// The attack with its spread. The critical factor, 0 for a plain hit, is given apart and is not applied.
    static float CalculateAttack(const MBStateBase& stateStatusBase, const MBAbilityState& abilityStateBase,
                                 float& criticalDamage, bool& isCritical);

    void ChangeMassLevel(std::int32_t value) { massLevel = value; }
    void RestoreMassLevel() { massLevel = origMassLevel; }

    /// The radius of its body, at its scale.
    float unitSize() const { return m_unitSize * scaleFactor; }
    // Factors on the cool-downs.
    float attackCoolTime() const;
    float skillCoolTime() const;
    // What abilities forbid.
    bool canNotMove() const;
    bool canNotAttack() const;
    bool canNotSkill() const;
    bool canNotHitMotion() const;
    bool canNotTarget() const;

    engine::Ref<QZActor> actorBase;
    engine::Ref<MAAbilityState> abilityStateBase;
    std::string actorName;
    std::int32_t groupId = 0;
    TableEnum::PositionType eType{};
    TableEnum::RANK eRank{}; ///< the character's own; the actor's is `rank`
    TableEnum::TRIBE tribe{};
    std::int32_t skillGroupID = 0;
    float scaleFactor = 1.0f;
    std::int32_t massLevel = 0;
    std::int32_t origMassLevel = 0;
    float rotateSpeed = 0.0f;
    float height = 0.0f;
    bool enableMass = false;
    bool enableMetabolism = false;
    bool enableTag = false;
    bool enableSkill = false;
    bool enableInvincibility = false;
    bool enableRevive = false;
    std::int32_t level = 0;
    std::int32_t rank = 0;
    TableEnum::UnitAttributeType unitAttributeType{};
    std::int32_t soulID = 0;
    std::int32_t itemID = 0;
    std::vector<std::int32_t> optionData;
    bool revivable = false; ///< of a mob, by its stage

protected:
    void OnCreate() override;

private:
    void CorrectForStage(std::int32_t tableID);
    void CorrectForSummon(std::int32_t tableID);
    void CorrectForPvP();
    void ScaleActiveCoolTimes(float factor) const;
    void FillHeal(HitResult& hitResult, float addHp) const;
    void Deliver(HitResult& hitResult) const;

    float m_unitSize = 0.0f;
};

} // namespace game
