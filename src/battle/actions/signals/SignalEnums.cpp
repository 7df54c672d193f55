/*
 * Gives the signal enumerations their member names and ties each listed one to the dotted name
 * that action files use. FindSignalEnum goes from name to table and SignalEnumName from table to
 * name; both walk the one array NamedEnums, so a single row serves both directions and they cannot
 * disagree. The array also takes in enumerations that are declared elsewhere, such as those of
 * layer effects, game tables and the signals themselves. UsingType has a member table but no row,
 * so neither lookup finds it.
 */
#include "battle/actions/signals/SignalEnums.h"

#include "battle/actions/signals/Signals.h"

namespace game {

// A member added in SignalEnums.h needs its entry here too. The place in a list is not the value:
// DoAnything stands tenth and is 1024, and the lists of SkillAbilityIndex and CameraIndex open
// with a member that is -1.
ENUM_TABLE(ActionState, MEMBER(None), MEMBER(Stay), MEMBER(Move), MEMBER(Attack), MEMBER(Hit), MEMBER(Skill),
           MEMBER(Down), MEMBER(Air), MEMBER(Tag), MEMBER(DoAnything), MEMBER(Die))
ENUM_TABLE(AbilityHitableState, MEMBER(None), MEMBER(Buff), MEMBER(Debuff), MEMBER(Both))
ENUM_TABLE(HitActionType, MEMBER(None), MEMBER(Normal), MEMBER(Down), MEMBER(Air), MEMBER(Burn), MEMBER(NoAction),
           MEMBER(DownWithIgnoreHitAction), MEMBER(Ability), MEMBER(All))
ENUM_TABLE(ApplySignalConditionByUnitType, MEMBER(Everything), MEMBER(Alience), MEMBER(Enemy), MEMBER(EnemyBoss),
           MEMBER(EnemyLastBoss))
ENUM_TABLE(HitTargetFilter, MEMBER(Enemy), MEMBER(Alliance), MEMBER(AllianceWithMyself), MEMBER(Everything),
           MEMBER(Myself))
ENUM_TABLE(UsingType, MEMBER(None), MEMBER(Exhibit), MEMBER(Battle), MEMBER(Lobby), MEMBER(UI), MEMBER(Cutscene),
           MEMBER(FriendLobby), MEMBER(Equip))
ENUM_TABLE(ProjectileState, MEMBER(None), MEMBER(UpdateMovementLogic), MEMBER(UpdateParentConditionLogic))
ENUM_TABLE(ParentCondition, MEMBER(None), MEMBER(OwnerDie), MEMBER(OwnerTag), MEMBER(OwnerChangeAction),
           MEMBER(OwnerNotSkillAvailable), MEMBER(TargetDie), MEMBER(TargetInvalid), MEMBER(PrevProjectileTargetDie),
           MEMBER(PrevProjectileTargetTag), MEMBER(PrevProjectileTargetInvalid), MEMBER(ParentProjectileInvalid))
ENUM_TABLE(SkillAbilityIndex, MEMBER(None), MEMBER(SkillAbilityID1), MEMBER(SkillAbilityID2), MEMBER(SkillAbilityID3),
           MEMBER(ConditionReferenceAbilityID1), MEMBER(ConditionReferenceAbilityID2),
           MEMBER(ConditionReferenceAbilityID3))
ENUM_TABLE(AttributeEventType, MEMBER(None), MEMBER(Walk), MEMBER(Run), MEMBER(Down), MEMBER(Stand), MEMBER(KickGround))
ENUM_TABLE(CameraIndex, MEMBER(All), MEMBER(EffectLayer0), MEMBER(Terrain), MEMBER(EffectLayer1), MEMBER(Actor),
           MEMBER(EffectAndTerrainTransparent), MEMBER(EffectLayer2), MEMBER(ActorAndEffectExclusive),
           MEMBER(EffectLayer3), MEMBER(PostUIObject))
ENUM_TABLE(CutsceneActorType, MEMBER(LocalSlot1), MEMBER(LocalSlot2), MEMBER(LocalSlot3), MEMBER(LocalSlot4),
           MEMBER(LocalSlot5), MEMBER(LocalSlot6), MEMBER(Friend1Slot1), MEMBER(Friend1Slot2), MEMBER(Friend1Slot3),
           MEMBER(Friend1Slot4), MEMBER(Friend1Slot5), MEMBER(Friend1Slot6), MEMBER(Friend2Slot1), MEMBER(Friend2Slot2),
           MEMBER(Friend2Slot3), MEMBER(Friend2Slot4), MEMBER(Friend2Slot5), MEMBER(Friend2Slot6), MEMBER(Boss),
           MEMBER(LastBoss), MEMBER(FixedUnit1), MEMBER(FixedUnit2), MEMBER(FixedUnit3), MEMBER(FixedUnit4),
           MEMBER(FixedUnit5), MEMBER(FixedUnit6), MEMBER(FixedUnit7), MEMBER(FixedUnit8), MEMBER(FixedUnit9),
           MEMBER(FixedUnit10), MEMBER(FixedUnit11), MEMBER(ActiveLocalUnit1), MEMBER(ActiveLocalUnit2),
           MEMBER(ActiveLocalUnit3), MEMBER(GachaUnit), MEMBER(Monster1), MEMBER(Monster2), MEMBER(Monster3),
           MEMBER(Monster4))
ENUM_TABLE(CutsceneAvatarType, MEMBER(LocalAvatar), MEMBER(Friend1), MEMBER(Friend2), MEMBER(FixedUnit1),
           MEMBER(FixedUnit2), MEMBER(FixedUnit3), MEMBER(FixedUnit4), MEMBER(FixedUnit5), MEMBER(FixedUnit6),
           MEMBER(FixedUnit7), MEMBER(FixedUnit8))

namespace {

// Keeps the type and not its EnumTable; enumeration() is called only during a lookup, which lets
// the array below be a compile-time constant. The names are views of literals and last as long as
// the program.
struct NamedEnum {
    std::string_view name;
    const engine::ValueType* type;
};

using engine::TypeOf;

// The dotted names are plain text and need not follow the C++ scopes: "QZCutsceneActor.ActorType"
// stands for CutsceneActorType, which belongs to no class. The part after the dot is not unique,
// since hitPivotEnum and controlTypeEnum each occur twice, so the part before it has to stay. A
// name or type should have one row only, because both lookups stop at the first match.
constexpr NamedEnum NamedEnums[] = {
    {"QZActor.ActionState", TypeOf<ActionState>()},
    {"QZActor.AbilityHitableState", TypeOf<AbilityHitableState>()},
    {"QZActor.HitActionType", TypeOf<HitActionType>()},
    {"QZActor.ApplySignalConditionByUnitType", TypeOf<ApplySignalConditionByUnitType>()},
    {"MBHitableObject.HitTargetFilter", TypeOf<HitTargetFilter>()},
    {"QZProjectile.ProjectileState", TypeOf<ProjectileState>()},
    {"QZProjectile.ParentCondition", TypeOf<ParentCondition>()},
    {"MASkillBase.SkillAbilityIndex", TypeOf<SkillAbilityIndex>()},
    {"QZStage.CameraIndex", TypeOf<CameraIndex>()},
    {"QZCutsceneActor.ActorType", TypeOf<CutsceneActorType>()},
    {"QZCutsceneAvatar.AvatarType", TypeOf<CutsceneAvatarType>()},
    {"LayerEffectMng.LayerType", TypeOf<LayerEffectMng::LayerType>()},
    {"LEImage.BlendType", TypeOf<LEImage::BlendType>()},
    {"LEImage.AspectRatioType", TypeOf<LEImage::AspectRatioType>()},
    {"StageAttributeEffectControl.AttributeEventType", TypeOf<AttributeEventType>()},
    {"TableEnum.SkillType", TypeOf<TableEnum::SkillType>()},
    {"TableEnum.StageType", TypeOf<TableEnum::StageType>()},
    {"TableEnum.ProjectileTargetType", TypeOf<TableEnum::ProjectileTargetType>()},
    {"TableEnum.dialog_value2", TypeOf<TableEnum::dialog_value2>()},
    {"SoundSignal.playModeEnum", TypeOf<SoundSignal::playModeEnum>()},
    {"DamageCommonSignal.hitPivotEnum", TypeOf<DamageCommonSignal::hitPivotEnum>()},
    {"AbilityCommonSignal.hitPivotEnum", TypeOf<AbilityCommonSignal::hitPivotEnum>()},
    {"AbilityAlarmSignal.aniTypeEnum", TypeOf<AbilityAlarmSignal::aniTypeEnum>()},
    {"TimeControlSignal.controlTypeEnum", TypeOf<TimeControlSignal::controlTypeEnum>()},
    {"EmptySignal.StringToIntValueEnum", TypeOf<EmptySignal::StringToIntValueEnum>()},
    {"TimeControlDebugSignal.controlTypeEnum", TypeOf<TimeControlDebugSignal::controlTypeEnum>()},
};

} // namespace

// Compares the whole name, case included: "QZActor.ActionState" is found, while "ActionState"
// alone gives null.
const engine::EnumTable* FindSignalEnum(std::string_view dottedName) {
    const auto found = std::ranges::find(NamedEnums, dottedName, &NamedEnum::name);
    return found == std::end(NamedEnums) ? nullptr : &found->type->enumeration();
}

std::string_view SignalEnumName(const engine::EnumTable& enumeration) {
    // Compares addresses and not members. The controlTypeEnum of TimeControlSignal and that of
    // TimeControlDebugSignal list the same three members, yet each gets its own name back.
    for (const NamedEnum& named : NamedEnums)
        if (&named.type->enumeration() == &enumeration) return named.name;
    return {};
}

} // namespace game
