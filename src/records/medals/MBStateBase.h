/// The stats of an actor, or what a piece of equipment adds to them.
#pragma once

#include <cstdint>
#include <optional>

namespace game {

/// What an ability changes; one bit each.
enum class AbilityValueType : std::int32_t {
    None = 0,
    Attack = 1,
    AttackSpeed = 2,
    Critical = 4,
    MoveSpeed = 8,
    AttackCoolTime = 16,
    Hp = 32,
    MaxHp = 64,
    Defence = 128,
    SkillDamage = 256,
    SkillCoolTime = 512,
    CriticalDamage = 1024,
    DamageImmune = 2048,
    AbsorbHP = 4096,
    ReflectDamage = 8192,
    Shield = 16384,
    AllDamage = 32768,
};

/// What character, rank and level give.
struct MBStatusBase {
    std::int32_t statusID = 0;
    std::int32_t statusSum = 0;
    float rawHp = 0.0f;
    float rawAtk = 0.0f;
    float rawDef = 0.0f;
    float rawMoveSpeed = 0.0f;
    float rawCritical = 0.0f;
    float rawCriticalDamage = 0.0f;
    float rawShieldPoint = 0.0f; ///< As a share of the most HP.

    void Clear() { *this = {}; }
};

/// The stats of a unit or an item. An item's raw values stay 0, and its others are ratios: 0.1 is 10 % more.
struct MBStateBase : MBStatusBase {
    float maxHp = 0.0f;
    float hp = 0.0f;
    float maxShieldPoint = 0.0f;
    float shieldPoint = 0.0f;
    float attack = 0.0f;
    float defence = 0.0f;
    float moveSpeed = 0.0f;
    float skillCoolTime = 0.0f;
    float critical = 0.0f;
    float criticalDamage = 0.0f;

    void Clear() { *this = {}; }
    void Clone(MBStateBase& stateBase) const { stateBase = *this; }

    // These change all values but `statusID` and `statusSum`.
    void Add(const MBStateBase& stateBase);
    void Remove(const MBStateBase& stateBase);

    /// Takes in, once, what an item adds to the raw values, the cool-down, the critical values and the shield.
    void SetEquipmentStatusAndState(const std::optional<MBStateBase>& equipBase);
    /// Sets the effective values back to the raw ones. The shield is sized here, by the raw HP.
    void InitRefresh();
    /// Puts an item's ratios on the effective values.
    void RefreshState(const std::optional<MBStateBase>& equipBase);
};

} // namespace game
