/// The enumerations of actors, projectiles, stages and cutscenes that signals speak of. They stand apart from their
/// classes, which play signals themselves and take them in by `using`.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game {

/// Flags.
enum class ActionState : int32_t {
    None = 0,
    Stay = 1,
    Move = 2,
    Attack = 4,
    Hit = 8,
    Skill = 16,
    Down = 32,
    Air = 64,
    Tag = 128,
    DoAnything = 1024,
    Die = 4096
};
ENGINE_ENUM(ActionState)

enum class AbilityHitableState : int32_t { None, Buff, Debuff, Both };
ENGINE_ENUM(AbilityHitableState)

/// Flags; a hit carries exactly one.
enum class HitActionType : int32_t {
    None = 0,
    Normal = 1,
    Down = 2,
    Air = 4,
    Burn = 8,
    NoAction = 16,
    DownWithIgnoreHitAction = 32,
    Ability = 256,
    All = 8192
};
ENGINE_ENUM(HitActionType)

enum class ApplySignalConditionByUnitType : int32_t { Everything, Alience, Enemy, EnemyBoss, EnemyLastBoss };
ENGINE_ENUM(ApplySignalConditionByUnitType)

enum class HitTargetFilter : int32_t { Enemy, Alliance, AllianceWithMyself, Everything, Myself };
ENGINE_ENUM(HitTargetFilter)

/// What an actor is there for. An exhibit is a unit that is being dragged onto the field.
enum class UsingType : int32_t { None, Exhibit, Battle, Lobby, UI, Cutscene, FriendLobby, Equip };
ENGINE_ENUM(UsingType)

enum class ProjectileState : int32_t { None, UpdateMovementLogic, UpdateParentConditionLogic };
ENGINE_ENUM(ProjectileState)

/// Flags: what a projectile watches for.
enum class ParentCondition : int32_t {
    None = 0,
    OwnerDie = 1,
    OwnerTag = 2,
    OwnerChangeAction = 4,
    OwnerNotSkillAvailable = 8,
    TargetDie = 16,
    TargetInvalid = 32,
    PrevProjectileTargetDie = 64,
    PrevProjectileTargetTag = 128,
    PrevProjectileTargetInvalid = 256,
    ParentProjectileInvalid = 512
};
ENGINE_ENUM(ParentCondition)

enum class SkillAbilityIndex : int32_t {
    None = -1,
    SkillAbilityID1,
    SkillAbilityID2,
    SkillAbilityID3,
    ConditionReferenceAbilityID1,
    ConditionReferenceAbilityID2,
    ConditionReferenceAbilityID3
};
ENGINE_ENUM(SkillAbilityIndex)

/// What an actor does to the ground; the stage answers with dust or a splash.
enum class AttributeEventType : int32_t { None, Walk, Run, Down, Stand, KickGround };
ENGINE_ENUM(AttributeEventType)

/// A stage's cameras, in the order in which they draw.
enum class CameraIndex : int32_t {
    All = -1,
    EffectLayer0,
    Terrain,
    EffectLayer1,
    Actor,
    EffectAndTerrainTransparent,
    EffectLayer2,
    ActorAndEffectExclusive,
    EffectLayer3,
    PostUIObject
};
ENGINE_ENUM(CameraIndex)

/// Who stands in a cutscene's place for a creature.
enum class CutsceneActorType : int32_t {
    LocalSlot1,
    LocalSlot2,
    LocalSlot3,
    LocalSlot4,
    LocalSlot5,
    LocalSlot6,
    Friend1Slot1,
    Friend1Slot2,
    Friend1Slot3,
    Friend1Slot4,
    Friend1Slot5,
    Friend1Slot6,
    Friend2Slot1,
    Friend2Slot2,
    Friend2Slot3,
    Friend2Slot4,
    Friend2Slot5,
    Friend2Slot6,
    Boss,
    LastBoss,
    FixedUnit1,
    FixedUnit2,
    FixedUnit3,
    FixedUnit4,
    FixedUnit5,
    FixedUnit6,
    FixedUnit7,
    FixedUnit8,
    FixedUnit9,
    FixedUnit10,
    FixedUnit11,
    ActiveLocalUnit1,
    ActiveLocalUnit2,
    ActiveLocalUnit3,
    GachaUnit,
    Monster1,
    Monster2,
    Monster3,
    Monster4
};
ENGINE_ENUM(CutsceneActorType)

/// Who stands in its place for an avatar.
enum class CutsceneAvatarType : int32_t {
    LocalAvatar,
    Friend1,
    Friend2,
    FixedUnit1,
    FixedUnit2,
    FixedUnit3,
    FixedUnit4,
    FixedUnit5,
    FixedUnit6,
    FixedUnit7,
    FixedUnit8
};
ENGINE_ENUM(CutsceneAvatarType)

/// An enumeration by the name that action files give it, "QZActor.ActionState"; null for any other name.
const engine::EnumTable* FindSignalEnum(std::string_view dottedName);
/// Empty for one that no signal uses.
std::string_view SignalEnumName(const engine::EnumTable& enumeration);

} // namespace game
