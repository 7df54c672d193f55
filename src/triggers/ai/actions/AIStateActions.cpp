// The actions of a unit's script on numbers and on what the unit shows: HP, shields, abilities, the script's own
// variables, and effects.

#include "battle/abilities/QZAbility.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/hits/HitResults.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "core/scene/SceneObjects.h"
#include "tables/rows/SkillRows.h"
#include "triggers/actions/presentation/EffectActions.h"
#include "triggers/actions/units/RatioActions.h"
#include "triggers/ai/AIComponent.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {
namespace {

// HP, shields and abilities

/// An action on the unit itself, or on its target if there is one.
struct AISubjectAction : AIAction {
    // ObjectType is handed to subject(), which may find nobody, so the actions built on this test
    // Subject() before they use it.
    PARAMETERS((ObjectTypeEnum, ObjectType))
    Actor Subject() const { return subject(data().ObjectType); }
};

// Picks the unit here and leaves the arithmetic to Change(). ChangeHPByRatio takes AISubjectAction
// as its argument so that Subject() and Change() meet in one action.
struct TriggerAction_AIUpdateHPByRatio : ChangeHPByRatio<AISubjectAction> {
    bool Doing() override {
        // Without a subject nothing changes, yet the action counts as done: returning false would
        // hold the trigger here.
        if (const Actor unit = Subject()) Change(*unit);
        return true;
    }
};

// The same split as for HP: the choice of the unit is made here, the change of the shield in the
// template.
struct TriggerAction_AIUpdateShieldByRatio : ChangeShieldByRatio<AISubjectAction> {
    bool Doing() override {
        if (const Actor unit = Subject()) Change(*unit);
        return true;
    }
};

/// With a `Duration` below 0 it never runs out.
struct TriggerAction_AIApplyAbility : AISubjectAction {
    // Names AISubjectAction so that its ObjectType stays a parameter next to these three.
    MORE_PARAMETERS(AISubjectAction, (Variable, SkillAbilityID), (float, Duration), (bool, ShowEffect))
    bool Doing() override {
        const Actor unit = Subject();
        if (!unit) return true;
        // The ability is made anew on each run from the ID that the variable holds at that moment.
        // If none comes back, the unit is left alone and the action is done.
        const AbilityPtr ability = MakeScriptAbility(data().SkillAbilityID.Int(), data().Duration, data().ShowEffect);
        if (!ability) return true;
        // Nothing here reads the record after OnAbility has had it. It is a local, so it is held
        // no longer than this run.
        const PooledRecord<AbilityHitResult> hitResult;
        unit->OnAbility(ability, hitResult.get());
        return true;
    }
};

/// The hit that takes the unit to `Ratio` of its most HP raises OnRecvEvent in its scripts, once.
struct TriggerAction_AICheckHitRemainHPRatioToSendEvent : AIAction {
    PARAMETERS((Variable, Ratio), (Variable, EventID), (HoldingHPRecoveryType, HoldHPType))
    bool Doing() override {
        const float ratio = data().Ratio.Float();
        // Leaves an order with the unit and is done at once; the trigger doesn't wait for the hit.
        // Ratio and EventID are read now, so changing the variables later doesn't alter an order
        // already given.
        me()->CmdHoldingHP(ratio, data().HoldHPType, data().EventID.Int());
        return true;
    }
};

// Into the script's variables. A column that isn't found writes 0 or no text.

struct TriggerAction_AIModfyCustomValueFloatByState : AIAction {
    PARAMETERS((StateTypeEnum, StateType), (Variable, Value))
    bool Doing() override {
        // A stat that StatOf can't give overwrites the variable with 0 instead of leaving its old
        // value, so the script can't tell it from a stat that really is 0.
        data().Value.Write(UnitMeasures::StatOf(*me(), data().StateType).value_or(0.0f));
        return true;
    }
};

// Makes a column fit for Variable::Write. Numbers convert as they are. Text may be null and must
// be tested before it is dereferenced; a null one becomes an empty TriggerValue. The branch is
// chosen at compile time because a number has nothing to dereference.
template <class T>
TriggerValue ColumnAsValue(const T& column) {
    if constexpr (std::is_same_v<T, engine::NullableText>)
        return column ? TriggerValue(*column) : TriggerValue();
    else
        return column;
}

// Goes from the skill type and index to the skill that the unit has, from that to its row by
// skillTableID, and from the row to the column FieldName. T is the type in which the column is
// read, and the three structs below differ only in it.
template <class T>
struct AISetSkillTableValue : AIAction {
    PARAMETERS((Variable, Value), (TableEnum::SkillType, SkillType), (Variable, Index), (Variable, FieldName))
    bool Doing() override {
        if (!data().Value) return true;
        const auto skill = me()->skillBase()->GetSkillInfo(data().SkillType, data().Index.Int());
        // A skill that the unit doesn't have leaves the variable as it was, whereas a missing
        // column overwrites it.
        if (!skill) return true;
        const std::string fieldName = data().FieldName.TextOrNone().value_or("");
        // Not const, because the two distances are scaled below: a skillDistance of 4 on a unit
        // with scaleFactor 1.5 is written as 6. The integer and text versions leave that step out
        // at compile time.
        T column = UnitMeasures::ColumnOf<THCharSkill, T>(skill->skillTableID, fieldName);
        // A unit reaches as much farther as it is larger. Both columns are floats.
        if constexpr (std::is_same_v<T, float>)
            if (fieldName == "skillDistance" || fieldName == "chaseDistance") column *= me()->stateBase()->scaleFactor;
        data().Value.Write(ColumnAsValue(column));
        return true;
    }
};
struct TriggerAction_AISetSkillTableValueToCustomValueFloat : AISetSkillTableValue<float> {};
struct TriggerAction_AISetSkillTableValueToCustomValueInteger : AISetSkillTableValue<std::int32_t> {};
struct TriggerAction_AISetSkillTableValueToCustomValueString : AISetSkillTableValue<engine::NullableText> {};

// Reads from the row of the unit itself, so it needs no skill type or index, and it applies no
// scaleFactor to what it reads.
template <class T>
struct AISetUserFilterTableValue : AIAction {
    PARAMETERS((Variable, Value), (Variable, FieldName))
    bool Doing() override {
        if (data().Value) data().Value.Write(ColumnAsValue(UnitMeasures::GetTableValue<T>(*me(), data().FieldName)));
        return true;
    }
};
struct TriggerAction_AISetUserFilterTableValueToCustomValueFloat : AISetUserFilterTableValue<float> {};
struct TriggerAction_AISetUserFilterTableValueToCustomValueInteger : AISetUserFilterTableValue<std::int32_t> {};
struct TriggerAction_AISetUserFilterTableValueToCustomValueString : AISetUserFilterTableValue<engine::NullableText> {};

// The stage. A deck's script tells it in the same way.

struct TriggerAction_AISendEventToStage : TriggerAction {
    // Derives from TriggerAction and not from AIAction, as it never asks for me(). That lets the
    // same struct serve a deck's script, which has no unit of its own.
    PARAMETERS((Variable, EventID))
    bool Doing() override {
        // Without a stage the event is dropped, not kept for the next one.
        if (!QZStage::currentStage()) return true;
        QZTriggerSystem::OnEvent(TriggerEventType::OnRecvEvent, {data().EventID.Int()});
        return true;
    }
};

// Effects

/// The effect ends by itself, or with the unit that it hangs on: AIDestroyEffect doesn't know of it.
struct TriggerAction_AICreateEffect : AIAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName), (Variable, Scale),
               (bool, AttachChild), (std::string, AttachBoneName))

    bool Doing() override {
        if (!data().ObjectName) return true;
        // Read once before the effect is made, and passed to PlayInRealTime below.
        const bool isTimeStopped = IsStageTimeStopped();
        if (!me()) return true;

        const EffectOnUnit where{FactorOf(data().Scale), data().AttachChild, data().AttachBoneName};
        // Only an attached effect takes the maintenance slot; a free one is held by nobody.
        const int held = where.attachChild ? EffectOnUnit::MaintenanceSlot : SpawnOptions::NotHeld;
        // The unit's Owner() is the offset whether or not the effect is attached. The scale is one
        // factor for all three axes: a where.scale of 2 gives (2, 2, 2).
        const auto effect = me()->actionBase()->CreateGameObjectInternal(
            data().ObjectName, {.canDuplicate = true,
                                .maintenanceIndex = held,
                                .maintenanceAction = where.MaintenanceAction(),
                                .offsetTrans = &me()->Owner(),
                                .scale = engine::Vector3::One() * where.scale,
                                .parentBone = where.ParentBone(),
                                .affectedParentPlaybackSpeed = false});
        // Called also while time runs; the flag tells it which case this is. There may be no
        // effect to play, hence the test.
        if (effect) PlayInRealTime(*effect, isTimeStopped);
        return true;
    }
};

} // namespace

void RegisterAIStateActions(TriggerRegistry& registry) {
    // A new action has to be added to this list as well: a struct left out still compiles but
    // isn't registered.
    registry.Add<TriggerAction_AIUpdateHPByRatio, TriggerAction_AIUpdateShieldByRatio, TriggerAction_AIApplyAbility,
                 TriggerAction_AICheckHitRemainHPRatioToSendEvent, TriggerAction_AIModfyCustomValueFloatByState,
                 TriggerAction_AISetSkillTableValueToCustomValueFloat,
                 TriggerAction_AISetSkillTableValueToCustomValueInteger,
                 TriggerAction_AISetSkillTableValueToCustomValueString,
                 TriggerAction_AISetUserFilterTableValueToCustomValueFloat,
                 TriggerAction_AISetUserFilterTableValueToCustomValueInteger,
                 TriggerAction_AISetUserFilterTableValueToCustomValueString, TriggerAction_AISendEventToStage,
                 TriggerAction_AICreateEffect>();
    // Shares the general action under a name for unit scripts, so there is no struct for it in
    // this namespace.
    registry.AddAs<TriggerAction_DestroyEffect>({"AIDestroyEffect"});
    // A second name for the struct already added above; a change to its parameters or its Doing
    // affects both names.
    registry.AddAs<TriggerAction_AISendEventToStage>({"UserSendEventToStage"});
}

} // namespace game
