// A script shows the player a drag to make, and says where a tag may be dropped.

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/stage/QZStage.h"
#include "screens/battle/cards/Medal.h"
#include "state/Holder.h"
#include "triggers/actions/guides/GuideTargets.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "triggers/tutorial/DragInduceUI.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

// The two ways to show a drag

/// With `Loop` above 0 the action waits for that many rounds. Otherwise it is done once the guide is open, which then
/// stays until QuestCloseDragInduce.
struct DragAction : TriggerAction {
    PARAMETERS((float, Duration), (bool, ShowBack), (std::int32_t, Loop))
    using ObjectRef = GuideTargets::ObjectRef;
    using Way = std::optional<DragInduceUI::Points>;

    // True from the opening of the guide until IsOver resets it, so that later polls don't open a
    // second one.
    bool showing = false;
    // Set by the callback that GuideOptions gives to the guide, and read by IsOver.
    bool close = false;
    // Absent until the guide has opened, and still absent afterwards if it couldn't be made.
    // IsOver takes an absent guide as nothing to wait for.
    engine::Ref<ViewController> View;

    /// The points for the finger; none when one of them isn't there.
    virtual Way CalculateWayTransform() const = 0;

    float GetDuration() const { return data().Duration; }
    bool IsShowBack() const { return data().ShowBack; }
    std::int32_t GetLoopCount() const { return data().Loop; }
    DragInduceUI::Options GuideOptions() {
        // The guide can outlive this action, as it does with a Loop of 0, so the callback that
        // captures `this` is wrapped in WhileAlive.
        return {GetDuration(), IsShowBack(), GetLoopCount(), WhileAlive([this] { close = true; })};
    }
    /// Whether nothing is left to wait for, now that the guide has opened or can't be made. A trigger that repeats then
    /// shows it anew.
    bool IsOver() {
        // There are three cases. With a Loop of 0 or less the open guide is handed to the trigger
        // system and the action is done. With a Loop of 3, say, it holds until the guide has
        // called back or is hidden. Without a guide it is done at once.
        if (View && GetLoopCount() <= 0)
            triggerSystem().AddCreateUIInfo(GuideNames::Drags, View);
        else if (View && !close && !View->IsHidden()) // a cleared stack calls nobody back
            return false;
        // `close` has to be cleared along with the rest: left true, it would end the next run at
        // its first check, before any round was shown.
        showing = close = false;
        View = nullptr;
        return true;
    }

    // For the points.

    static Way Through(DragInduceUI::Points points) {
        // One missing point drops the whole way. If the unit of an element, unit and area is gone,
        // the finger isn't sent from the element straight to the area.
        return std::ranges::all_of(points, [](const ObjectRef& point) { return bool(point); }) ? Way(points) : Way();
    }
    static ObjectRef ElementOf(std::string_view viewPath, std::string_view elementName) {
        return GuideTargets::Element(engine::Ref<game::View>(TriggerViews::FindOpen(viewPath)), elementName);
    }
    /// The first member that exists.
    engine::Ref<QZActor> FindUnit(const VariableParameter& groupID) const {
        // An unknown group is treated like an empty one. Members whose actor can't be found any
        // more are skipped, so the result can be a later member of the list.
        for (const unique::id& id :
             triggerSystem().GetUnitListByGroupID(groupID.Int()).value_or(std::vector<unique::id>()))
            if (const engine::Ref<QZActor> unit = QZActor::Search(id)) return unit;
        return nullptr;
    }
    ObjectRef UnitOf(const VariableParameter& groupID) const {
        const engine::Ref<QZActor> unit = FindUnit(groupID);
        return unit ? &unit->Owner() : nullptr;
    }
    // Goes from the group to its first existing unit, from there to the unit's slot in the deck,
    // and then to the area with that key. The point is the area's effect object, so the area must
    // have been added before the drag is shown, as TriggerAction_QuestForceTagAreaAndEffect does.
    ObjectRef TagAreaOf(const VariableParameter& groupID, const VariableParameter& areaKey) const {
        const engine::Ref<QZActor> unit = FindUnit(groupID);
        if (!unit) return nullptr;
        const BattleDeckTF& deck = Holder<BattleDeckTF>();
        const auto* area = deck.GetRestrictiveTagArea(deck.GetDeckIndex(unit), areaKey.Int());
        return area ? area->effectObject : nullptr;
    }
};

/// Loads the guide over frames.
struct TriggerAction_QuestDragInduceBase : DragAction {
    bool done = false; ///< the guide has opened, or can't be made

    // Looked up by name because this base doesn't declare the parameter. Of the types derived from
    // it here, only TriggerAction_QuestDragInduceUItoUI does.
    bool GetBlock() const { return GetVariableData<bool>(*this, "Block"); }

    // One run goes through three stages: hold while a scene loads, start the opening once, then
    // wait until the guide has reported and IsOver agrees.
    bool Doing() final {
        if (!showing) {
            if (UI::Manager::doSceneLoading()) return false;
            Way points = CalculateWayTransform();
            // Returns before any state is set, so a repeated run simply looks for its points
            // again.
            if (!points) return true;
            // `done` is kept apart from `View` because the guide passed in may be absent. The
            // report alone ends the wait for loading, whether or not there is a guide to show.
            const auto onOpen = WhileAlive([this](const engine::Ref<DragInduceUI>& guide) {
                done = true;
                View = guide;
            });
            const auto block = GetBlock() ? DragInduceUI::Block::Yes : DragInduceUI::Block::No;
            engine::AsyncStepExecutor::Start(
                DragInduceUI::OpenAndWait(GuideOptions(), block, onOpen, *std::move(points)));
            // Set after the start, and `done` is checked right below, so a guide that reports
            // during Start is already handled in this same poll.
            showing = true;
        }
        // The order matters. While the guide is still loading, `View` is absent, and IsOver would
        // take that for a guide that can't be made, reset the state and end the action too early.
        if (!done || !IsOver()) return false;
        // Cleared only when the run ends. If it stayed true, a repeated run would ask IsOver
        // before its new guide had reported.
        done = false;
        return true;
    }
};

/// Takes the guide from the view pool at once. Its finger stops when the game does.
struct TriggerAction_QuestDragInduceBaseSync : DragAction {
    // Read by name, as with `Block` above: the parameter is declared further down, by
    // TriggerAction_QuestDragInduceUItoUISync.
    ObjectRef GetTouchEffect() const { return GetVariableData<VariableData::SceneObject>(*this, "TouchEffect"); }

    bool Doing() final {
        if (!showing) {
            if (UI::Manager::doSceneLoading()) return false;
            const Way points = CalculateWayTransform();
            if (!points) return true;
            // The guide, or its absence, is known as soon as the call returns. That is why this
            // variant needs no `done` flag and can ask IsOver in the same poll.
            View = DragInduceUI::OpenAndWaitPool(GuideOptions(), GetTouchEffect(), *points);
            showing = true;
        }
        return IsOver();
    }
};

// From an element of a view

template <class Drag = TriggerAction_QuestDragInduceBase>
struct DragFromView : Drag {
    MORE_PARAMETERS(Drag, (std::string, FromUIViewObject_origFileName), (std::string, FromChildName))

    GuideTargets::ObjectRef Start() const {
        // An element that is named "None" or not at all stands for the whole view, so the drag
        // then starts from the view's own object.
        return Drag::ElementOf(data().FromUIViewObject_origFileName, data().FromChildName);
    }
};

// The parameter chooses how the guide is opened, over frames or at once. The points are found the
// same way for both.
template <class Drag = TriggerAction_QuestDragInduceBase>
struct DragBetweenViews : DragFromView<Drag> {
    MORE_PARAMETERS(DragFromView<Drag>, (std::string, ToUIViewObject_origFileName), (std::string, ToChildName))

    DragAction::Way CalculateWayTransform() const override {
        // The base depends on a template parameter, so inherited members need `this->` or `Drag::`
        // in front; a bare name wouldn't be looked up there.
        return Drag::Through({this->Start(), Drag::ElementOf(data().ToUIViewObject_origFileName, data().ToChildName)});
    }
};

// `Block` is the parameter that GetBlock of the base looks up by its name, so the two spellings
// have to stay the same.
struct TriggerAction_QuestDragInduceUItoUI : DragBetweenViews<> {
    MORE_PARAMETERS(DragBetweenViews, (bool, Block))
};

struct TriggerAction_QuestDragInduceUItoUISync : DragBetweenViews<TriggerAction_QuestDragInduceBaseSync> {
    MORE_PARAMETERS(DragBetweenViews, (SceneObject, TouchEffect), (std::string, TouchEffect_origFileName))
};

/// Between the views whose properties have the values. The operators don't count.
struct TriggerAction_QuestDragInduceUItoUIByProperty : DragBetweenViews<> {
    MORE_PARAMETERS(DragBetweenViews, (PropertyHandle, FromPropertyName), (Variable, FromValue),
                    (OperatorType, FromOperator), (PropertyHandle, ToPropertyName), (Variable, ToValue),
                    (OperatorType, ToOperator))

    static engine::Ref<game::View> FindView(std::string_view viewPath, const ViewProperty& property,
                                            const VariableParameter& value) {
        // The value is read as a whole number, so only properties of that type can match.
        return GuideTargets::ViewByProperty(viewPath, property, value.Int());
    }

    // Replaces the search by path alone, which can't tell two views of one template apart. With
    // the same path on both sides and the values 3 and 7, the drag runs from the view that holds 3
    // to the one that holds 7.
    Way CalculateWayTransform() const override {
        const auto from = FindView(data().FromUIViewObject_origFileName, data().FromPropertyName, data().FromValue);
        const auto to = FindView(data().ToUIViewObject_origFileName, data().ToPropertyName, data().ToValue);
        return Through(
            {GuideTargets::Element(from, data().FromChildName), GuideTargets::Element(to, data().ToChildName)});
    }
};

struct TriggerAction_QuestDragInduceUItoUnit : DragFromView<> {
    // The target is the first member of the group that exists, so a group of several units still
    // gives one end point.
    MORE_PARAMETERS(DragFromView, (Variable, GroupID))
    Way CalculateWayTransform() const override { return Through({Start(), UnitOf(data().GroupID)}); }
};

struct TriggerAction_QuestDragInduceUItoForceTagArea : DragFromView<> {
    MORE_PARAMETERS(DragFromView, (Variable, GroupID), (Variable, AreaKey))
    Way CalculateWayTransform() const override { return Through({Start(), TagAreaOf(data().GroupID, data().AreaKey)}); }
};

struct TriggerAction_QuestDragInduceUItoUnitAndForceTagArea : DragFromView<> {
    MORE_PARAMETERS(DragFromView, (Variable, GroupID), (Variable, AreaKey))
    Way CalculateWayTransform() const override {
        // The points are passed in the order of the drag: the element, the unit, then the area.
        // Unit and area come from the same group, and all three must be there.
        return Through({Start(), UnitOf(data().GroupID), TagAreaOf(data().GroupID, data().AreaKey)});
    }
};

// From a unit

struct TriggerAction_QuestDragInduceUnittoUnit : TriggerAction_QuestDragInduceBase {
    MORE_PARAMETERS(TriggerAction_QuestDragInduceBase, (Variable, GroupID1), (Variable, GroupID2))
    Way CalculateWayTransform() const override { return Through({UnitOf(data().GroupID1), UnitOf(data().GroupID2)}); }
};

/// The area is that of the second group's unit.
struct TriggerAction_QuestDragInduceUnittoForceTagArea : TriggerAction_QuestDragInduceBase {
    MORE_PARAMETERS(TriggerAction_QuestDragInduceBase, (Variable, GroupID1), (Variable, GroupID2), (Variable, AreaKey))
    Way CalculateWayTransform() const override {
        return Through({UnitOf(data().GroupID1), TagAreaOf(data().GroupID2, data().AreaKey)});
    }
};

struct TriggerAction_QuestCloseDragInduce : TriggerAction {
    bool Doing() override {
        // Reaches only guides that IsOver has registered, which are those with a Loop of 0 or
        // less. A guide that counts its rounds is never entered under this name.
        triggerSystem().CloseCreateUIInfo(GuideNames::Drags);
        return true;
    }
};

// Where a tag may be dropped

/// The group is always the stage's, also in the script of a quest.
struct TagAreaAction : TriggerAction {
    PARAMETERS((Variable, GroupID), (Variable, AreaKey))

    /// Calls `apply(unit, deckIndex)` for each member that has a slot in the player's deck.
    template <class Function>
    void ForDeckMembers(Function apply) const {
        // Asks the stage's own script rather than triggerSystem(), which may be that of a quest.
        // Without a stage or its script nothing is done.
        const QZStageTriggerSystem* stageScript = QZTriggerSystem::Instance();
        if (!QZStage::currentStage() || !stageScript) return;
        const auto members = stageScript->GetUnitListByGroupID(data().GroupID.Int());
        if (!members) return;
        for (const unique::id& id : *members) {
            const engine::Ref<QZActor> unit = QZActor::Search(id);
            // An actor that can't be found gets -1, the same as one without a slot, so the check
            // below skips both.
            const std::int32_t deckIndex = unit ? Holder<BattleDeckTF>().GetDeckIndex(unit) : -1;
            if (deckIndex >= 0) apply(*unit, deckIndex);
        }
    }
};

/// `DistRatio` is in percent of the longest tag.
struct TriggerAction_QuestForceTagAreaAndEffect : TagAreaAction {
    MORE_PARAMETERS(TagAreaAction, (RestrictiveTagAreaSpace, OffsetSpace), (std::int32_t, Angle),
                    (std::int32_t, DistRatio), (float, AreaRadius), (SceneObject, ObjectName),
                    (std::string, ObjectName_origFileName), (float, ObjectScale))

    static constexpr int FirstMaintenanceSlot = 20000; // beyond the signals of any action, and the effects of triggers

    bool Doing() override {
        // Without an object no area is added either, not just no marker. The action never waits
        // and is done in its first poll.
        if (data().ObjectName) ForDeckMembers([this](QZActor& unit, std::int32_t slot) { AddArea(unit, slot); });
        return true;
    }

    void AddArea(QZActor& unit, std::int32_t deckIndex) const {
        const std::int32_t key = data().AreaKey.Int();
        const auto angle = static_cast<float>(data().Angle);
        // A DistRatio of 50 becomes 0.5, which puts the marker at half of Medal::maxTagDistance
        // from the unit. The same ratio is stored with the area, so that marker and area agree.
        const float distRatio = static_cast<float>(data().DistRatio) * 0.01f;
        // The marker is made first because the area takes it as an argument. An ObjectScale of 4
        // gives a scale of 1, as the value is counted in quarters.
        const engine::Ref<engine::GameObject> marker = unit.actionBase()->CreateGameObjectInternal(
            data().ObjectName, {.canDuplicate = true,
                                .maintenanceIndex = key + FirstMaintenanceSlot,
                                .offsetTrans = &unit.Owner(),
                                .scale = engine::Vector3::One() * (data().ObjectScale * 0.25f),
                                .parentBone = "parent",
                                .affectedParentPlaybackSpeed = false});

        // In world space the angle starts from the fixed forward axis, otherwise from where the
        // unit faces at this moment. The turn is about the vertical axis, so 0 points straight
        // along that forward direction.
        const bool isInWorld = data().OffsetSpace == RestrictiveTagAreaSpace::World;
        const engine::Vector3 forward = isInWorld ? engine::Vector3::Forward() : unit.Owner().Forward();
        const engine::Vector3 direction = engine::Quaternion::Euler({0.0f, angle, 0.0f}) * forward;
        // Only the placing is skipped when no marker could be made. The area itself is still
        // offered to the deck below.
        if (marker) marker->SetPosition(unit.Owner().Position() + direction * (Medal::maxTagDistance * distRatio));

        // The deck can turn the area down. Its marker then belongs to no area, so it is destroyed
        // here instead of being left on the stage.
        if (!Holder<BattleDeckTF>().AddRestrictiveTagArea(deckIndex, key, data().OffsetSpace, angle, distRatio,
                                                          data().AreaRadius, marker))
            SundriesFunc::DestroyImmediate(marker);
    }
};

/// All of a slot's areas for the key -1.
struct TriggerAction_QuestRemoveForceTagArea : TagAreaAction {
    bool Doing() override {
        // Each member's slot is handled on its own, so a member that isn't in the deck doesn't
        // keep the others from losing their area.
        ForDeckMembers([this](QZActor&, std::int32_t deckIndex) {
            Holder<BattleDeckTF>().RemoveRestrictiveTagArea(deckIndex, data().AreaKey.Int());
        });
        return true;
    }
};

} // namespace

void RegisterDragActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_QuestDragInduceUItoUI, TriggerAction_QuestDragInduceUItoUISync,
                 TriggerAction_QuestDragInduceUItoUIByProperty, TriggerAction_QuestDragInduceUItoUnit,
                 TriggerAction_QuestDragInduceUItoForceTagArea, TriggerAction_QuestDragInduceUItoUnitAndForceTagArea,
                 TriggerAction_QuestDragInduceUnittoUnit, TriggerAction_QuestDragInduceUnittoForceTagArea,
                 TriggerAction_QuestCloseDragInduce, TriggerAction_QuestForceTagAreaAndEffect,
                 TriggerAction_QuestRemoveForceTagArea>();
}

} // namespace game
