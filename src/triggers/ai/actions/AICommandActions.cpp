// The orders that a script gives its unit. Each is done once the order is given, whatever the unit makes of it.

#include "triggers/ai/AIComponent.h"

namespace game {
namespace {

// Scripts store this as a number, so values outside the two gaits can arrive and each user has to
// deal with them.
enum class MoveTypeEnum : std::int32_t { Walk, Run };

/// Null for an unknown gait.
const char* MoveActionOf(MoveTypeEnum moveType) {
    switch (moveType) {
    case MoveTypeEnum::Walk:
        return "Walk";
    case MoveTypeEnum::Run:
        return "Run";
    default:
        return nullptr;
    }
}

// Going

struct TriggerAction_AIMoveToTarget : AIAction {
    PARAMETERS((Variable, Distance), (MoveTypeEnum, MoveType))
    bool Doing() override {
        // Without a living target no order is given, yet the action counts as done, so it doesn't
        // stay unfinished.
        if (!UnitMeasures::IsAlive(target())) return true;
        const char* known = MoveActionOf(data().MoveType);
        // An unknown gait is handed on as its number in text: 5 becomes the action name "5". The
        // move to an area gives no order in that case.
        const std::string actionName = known ? known : std::to_string(static_cast<std::int32_t>(data().MoveType));
        me()->CmdMove(actionName, target(), data().Distance.Float());
        return true;
    }
};

/// Moves to one of the areas that the stage's script has given the unit.
struct TriggerAction_AIMoveToStageEventArea : AIAction {
    // Center and Random choose the point inside the area that PlaceIn returns.
    enum class GenRangeTypeEnum : std::int32_t { Center, Random };
    PARAMETERS((std::int32_t, AreaIndex), (GenRangeTypeEnum, GenRangeType), (MoveTypeEnum, MoveType))

    bool Doing() override {
        if (me()->IsDie()) return true;
        // The index refers to the controller's own areas. If it yields none, the action ends
        // without an order.
        const std::shared_ptr<TriggerEventArea> area = controller().GetStageEventArea(data().AreaIndex);
        if (!area) return true;
        const engine::Vector3 place = PlaceIn(*area);
        // Only x and z of the place are used and the height is set to 0. An unknown gait gives
        // null here, and the unit isn't moved.
        if (const char* actionName = MoveActionOf(data().MoveType))
            me()->CmdMove(actionName, engine::Vector3{place.x, 0.0f, place.z});
        return true;
    }

    // Both known ways ask the area to ignore its Y axis. Any other number falls through to a
    // default vector instead of failing.
    engine::Vector3 PlaceIn(const TriggerEventArea& area) const {
        constexpr auto flat = TriggerEventArea::IgnoreYAxis::Yes;
        switch (data().GenRangeType) {
        case GenRangeTypeEnum::Center:
            return area.GetCenterPosition(flat, TriggerEventArea::MicroRandom::No);
        case GenRangeTypeEnum::Random:
            return area.GetRandomPosition(flat);
        default:
            return {};
        }
    }
};

struct TriggerAction_AIMoveStop : AIAction {
    PARAMETERS((Variable, ActionName))
    bool Doing() override {
        // A dead unit gets no stop order, but the action is still done.
        if (!me()->IsDie()) me()->CmdStop(data().ActionName.Text());
        return true;
    }
};

struct TriggerAction_AIReadyBattleRun : AIAction {
    bool Doing() override {
        // Sends no command: it only raises a flag on the unit, and nothing here lowers it again.
        me()->readyBattleRun = true;
        return true;
    }
};

// Actions

struct TriggerAction_AIChangeAction : AIAction {
    PARAMETERS((Variable, ActionName), (Variable, LoopCount), (Variable, BlendFrame))
    bool Doing() override {
        // The three parameters may be left out, and each is tested before it is read: a missing
        // name becomes an empty text, and a missing loop count or blend becomes 0. The blend is
        // read as a whole number of frames and turned into a float only for the call.
        const std::string actionName = data().ActionName ? data().ActionName.Text() : "";
        const std::int32_t loopCount = data().LoopCount ? data().LoopCount.Int() : 0;
        const std::int32_t blendFrame = data().BlendFrame ? data().BlendFrame.Int() : 0;
        me()->CmdAction(actionName, loopCount, static_cast<float>(blendFrame));
        return true;
    }
};

struct TriggerAction_AIPlayMixedAction : AIAction {
    PARAMETERS((Variable, ActionName))
    bool Doing() override {
        me()->CmdMixedAction(data().ActionName.Text());
        return true;
    }
};

// Names the mixed action to stop, so a script has to give the name of the one it means.
struct TriggerAction_AIStopMixedAction : AIAction {
    PARAMETERS((Variable, ActionName))
    bool Doing() override {
        me()->CmdStopMixedAction(data().ActionName.Text());
        return true;
    }
};

// Skills

struct TriggerAction_AIUseSkill : AIAction {
    // Type and index are the same pair that the skill events compare, so a script can wait for the
    // skill that it ordered here by repeating both values.
    PARAMETERS((TableEnum::SkillType, SkillType), (Variable, Index), (bool, LookTarget))
    bool Doing() override {
        const auto look = data().LookTarget ? QZActor::LookTarget::Yes : QZActor::LookTarget::No;
        me()->CmdUseSkill(data().SkillType, data().Index.Int(), look);
        return true;
    }
};

struct TriggerAction_AIConditionSkillGameStart : AIAction {
    bool Doing() override {
        // The returned value is dropped, so whatever this action brings about happens inside the
        // call.
        me()->IsConditionSkill(TableEnum::ActionCondition::gameStart);
        return true;
    }
};

} // namespace

// The action types are local to this file, so one that isn't listed here stays unknown to the
// registry.
void RegisterAICommandActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_AIMoveToTarget, TriggerAction_AIMoveToStageEventArea, TriggerAction_AIMoveStop,
                 TriggerAction_AIReadyBattleRun, TriggerAction_AIChangeAction, TriggerAction_AIPlayMixedAction,
                 TriggerAction_AIStopMixedAction, TriggerAction_AIUseSkill, TriggerAction_AIConditionSkillGameStart>();
}

} // namespace game
