/*
 * Carries a medal from the battle bar over the field, with its actor hanging near the finger, and
 * tags it with one of the player's own actors when it is let go there. OnBeginDrag sets up the
 * state, OnDrag only stores the finger's place, and UpdateDrag turns that place into a target
 * through UpdateExhibit and marks it through UpdatePossibleReady. EndDrag closes the drag
 * whichever handler asks for it, with a tag or a return to the bench. m_doDragging guards these
 * steps, and m_lastTargetTagActor keeps the choice of a target steady from one update to the next.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "battle/skills/MASkillBase.h"
#include "core/prefs/GameOption.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/physics/Rays.h"
#include "screens/battle/BattleSkillTooltipUI.h"
#include "screens/battle/cards/Medal.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "triggers/engine/core/TriggerVariable.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"

#include <numbers>

namespace game {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float RayReach = 100.0f;

void RaiseTagEvent(TriggerEvent::EventType event, const TriggerArguments& arguments = {}) {
    QZQuestTriggerManager::OnEvent(event, arguments);
    QZTriggerSystem::OnEvent(event, arguments);
}

void WarnOfTag(std::string_view key, float seconds = 2.5f) {
    MessageAlarmUI::ShowAlarm(key, {.delta = seconds, .tone = MessageAlarmUI::Tone::Refusal});
}

bool IsOnOwnTeam(const QZActor& actor) {
    return actor.stateBase()->team == QZActor::localPlayerTeam;
}

Vector2 OnGround(const Vector3& point) {
    return {point.x, point.z};
}

/// The squared way on the ground plane from the actor to a finger's ray, between its feet and its head.
float WayToBody(const QZActor& actor, const engine::Ray& ray, const Vector3& ground) {
    const Vector2 way = OnGround(actor.Owner().Position() - ground);
    const float height = actor.stateBase()->height * actor.stateBase()->scaleFactor;
    // Going back up the ray from the ground to the height of the head covers this much ground.
    // With the direction (0, -0.8, 0.6) and a height of 2, it is 0.6 * (2 / -0.8) = -1.5 along z.
    // A ray that doesn't fall has no such stretch, and the plain distance to the feet remains.
    const Vector2 rise = ray.direction.y < 0.0f ? OnGround(ray.direction) * (height / ray.direction.y) : Vector2{};
    // The nearest point of that stretch: for an actor at z = -2 the share 3 / 2.25 is cut to 1,
    // which leaves 0.5, or 0.25 squared. The lower bound of the divisor prevents a division by
    // zero when the ray falls straight down.
    const float share = std::clamp(Dot(way, rise) / std::max(LengthSquared(rise), 0.0001f), 0.0f, 1.0f);
    return LengthSquared(way - rise * share);
}

/// Puts on the actor, or takes off it, the action that tells that it isn't the target.
void MarkImpossible(QZActor& actor, bool isMarked) {
    const Ref<MBActionBase> actions = actor.actionBase();
    const std::string mark = IsOnOwnTeam(actor) ? "ImpossibleTag_Ally" : "ImpossibleTag_Enemy";
    // Asking for the state that the actor is already in changes nothing, so callers may repeat the
    // call without queueing the action twice.
    if (!actions || actions->ExistMixedAction(mark) == isMarked) return;
    if (isMarked)
        actions->SetMixedActionQueue({.actionName = mark, .blendFrame = 3.0f});
    else
        actions->StopMixedAction(mark);
}

} // namespace

// From the screen to the canvas

Vector2 Medal::GetCenteredPointerPos(const Vector2& position) {
    // Both axes are divided by the scale of the width: on a screen 2160 wide with a reference
    // width of 1080, the pixel (500, 800) becomes (250, 400).
    const float referenceWidth = UI::Manager::canvasScaler()->ReferenceSize().x;
    return position / (static_cast<float>(engine::Screen::Width()) / referenceWidth);
}

// Tells how far from the medal's own position the finger took hold of it. UpdateExhibit subtracts
// this, so the medal doesn't jump to centre itself under the finger.
Vector2 Medal::GetPointerOffset(const engine::GameObject& area, const Vector2& position) {
    return GetCenteredPointerPos(position) - Vector2{area.LocalPosition().x, area.LocalPosition().y};
}

// The finger

void Medal::OnBeginDrag(const engine::PointerEvent& event) {
    const Ref<BattleDeckTF> deck = Deck();
    // The bar can carry one medal only, so a second finger moves nothing.
    if (ReplayControlTF::IsReplay() || !deck || !m_parentHUD || medalDragging) return;
    if (!deck->enableTag) return WarnOfTag("WARRING_TAG2");
    // Despite its name, the flag is true when the deck could not tag yet as the drag began. The
    // warning has no real time limit, so it stays until UpdateDrag sees that tagging has become
    // possible or EndDrag clears it.
    m_beginDragCanTag = !deck->canTag();
    if (m_beginDragCanTag) WarnOfTag("WARRING_TAG1", std::numeric_limits<float>::max());
    const ActorRef actor = DeckActor();
    if (!actor) return;

    // From here on the drag must finish in EndDrag, which either tags or gives the slot its Bench
    // status back.
    deck->ChangeDeckStatus(m_currentDeckIndex, DeckStatus::Drag);
    m_mouseOffset = GetPointerOffset(Owner(), event.position);
    m_beginPos = {};
    m_doDragging = medalDragging = true;
    m_dragPosition = event.position;

    m_parentHUD->MedalChangeChargeAnimation(false);
    m_parentHUD->EnablePhysicsExhibit(true);
    actor->Owner().SetParent(m_parentHUD->physicsDragPivot(), engine::KeepPlace::Local);
    actor->Owner().SetLocalPosition({0.0f, -dragOffsetHeight, 0.0f});
    actor->Owner().SetLocalRotation({});

    m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
    m_changeTargetDelta.Reset(true);
    // There is no target yet, so every other battle actor in play gets the mark of an impossible
    // one.
    RefreshReadyPossibleTag(nullptr, true, false, MarkOthers::Yes);
    // Set before the event goes out, so that triggers which it starts already find the dragged
    // actor under this group. ReturnToBench resets it to -1.
    actor->triggerUnitGroupID = TriggerSystemReserveVariable::DraggingTriggerUnitGroupID;
    RaiseTagEvent(TriggerEvent::EventType::QuestOnBeginTag);
}

void Medal::OnDrag(const engine::PointerEvent& event) {
    if (!m_doDragging) return;
    // Only the place is kept. UpdateDrag works from it, so the target is still followed when the
    // finger rests and the field moves.
    m_dragPosition = event.position;
    InvisibleSkillTooltipBack();
}

void Medal::OnEndDrag(const engine::PointerEvent& event) {
    HideSkillTooltip();
    EndDrag(event.position);
}

void Medal::OnRefreshEventSystem(bool enable) {
    // When input is switched off the drag ends without a position, and so without a tag.
    if (enable || !m_doDragging) return;
    HideSkillTooltip();
    EndDrag(std::nullopt);
}

void Medal::OnFocus(bool gained) {
    // A change of focus in either direction breaks off the drag, and the medal goes back to the
    // bench.
    if (m_doDragging) EndDrag(std::nullopt);
    HideSkillTooltip();
}

// While it is dragged

void Medal::UpdateDrag() {
    const Ref<BattleDeckTF> deck = Deck();
    if (!deck) return EndDrag(std::nullopt);
    // The deck has become ready during the drag, so the endless warning from OnBeginDrag goes.
    // Clearing the flag keeps later alarms from being wiped on the next update.
    if (m_beginDragCanTag && deck->canTag()) {
        MessageAlarmUI::Clear();
        m_beginDragCanTag = false;
    }
    const ActorRef target = UpdateExhibit(m_dragPosition);
    UpdatePossibleReady(target);
    healEffect->ShowEffect(false);
    if (!deck->enableTag) return EndDrag(std::nullopt);

    const std::int32_t targetIndex = target ? deck->GetDeckIndex(target) : -1;
    if (!deck->HasRestrictiveTagArea(targetIndex)) return;
    const bool isInside = deck->IsInsideRestrictiveTagArea(targetIndex);
    // The exchange stores the new state and yields the old one, so the device vibrates on the step
    // from outside to inside and not while the finger stays there.
    const bool hasEntered = !std::exchange(m_prevInsideRestrictiveTagArea, isInside) && isInside;
    if (hasEntered && GameOption::Instance().tagVibrate()) Plugins::utility().CallVibrate();
}

// Moves the medal and its actor to the finger and returns the actor that a release there would aim
// at, or null. EndDrag calls it once more with the final position, so what is dropped on follows
// the same rules as what was shown.
Ref<QZActor> Medal::UpdateExhibit(const Vector2& eventDataPos) {
    const Vector2 place = GetCenteredPointerPos(eventDataPos) - m_mouseOffset;
    const engine::Rect bar = m_parentHUD->slotRoot->Rectangle();
    Owner().SetLocalPosition({place.x, place.y, 0.0f});
    // The medal shrinks with its vertical distance from its place in the bar: with a bar 200 high
    // it has three quarters of its size at 50 and vanishes from 200 on.
    Owner().SetLocalScale(Vector3::One() *
                          std::clamp(1.0f - std::abs(m_beginPos.y - place.y) / bar.height, 0.0f, 1.0f));
    m_insideHUD = false;

    if (!m_mainCamera) m_mainCamera = engine::Camera::Main();
    const engine::Ray ray = m_mainCamera->RayThroughScreen(eventDataPos);
    if (!HoldActorOver(ray)) return nullptr;
    // Over the bar there is no target. m_insideHUD lets EndDrag tell a medal that was put back
    // from one that missed, and only the latter earns a warning.
    if (place.x > bar.x && place.x < bar.x + bar.width && place.y > bar.y && place.y < bar.y + bar.height) {
        m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
        m_insideHUD = true;
        return nullptr;
    }

    const Pointed pointed = FindPointed(ray);
    const Neighbours neighbours = FindNeighbours(ray, pointed.target);
    // The order matters: ChooseTarget may set the flag that DelayChange reads in the same call,
    // and the checks below then apply to the outcome, even to a former target that the delay has
    // kept.
    ActorRef chosen = DelayChange(ChooseTarget(neighbours, pointed));
    // The distances are squared, so the limit is squared as well.
    if (neighbours.toNearest > maxTagDistance * maxTagDistance) chosen = nullptr;
    if (chosen && (!IsOnOwnTeam(*chosen) || chosen->isSummonActor)) chosen = nullptr;
    // Losing the target also drops a running delay, so the next change starts afresh.
    if (!chosen && m_lastTargetTagActor) m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
    return chosen;
}

// Finds the ground under the finger and hangs the actor over it. False means that there is nothing
// to aim with. It must run before FindNeighbours, which measures from the dropPickPosition stored
// here.
bool Medal::HoldActorOver(const engine::Ray& ray) {
    const auto ground = engine::Rays::Nearest(ray, RayReach, engine::Rays::MaskOf({"Terrain", "Terrain_Exclusive"}));
    if (!ground) {
        m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
        return false;
    }
    BattleDeckTF& deck = *Deck();
    deck.dropPickPosition = ground->point;
    const ActorRef actor = DeckActor();
    if (!actor) return false;

    // The medal hangs below a point of the ray well above the ground, where the finger doesn't hide it.
    const Vector3 back = -ray.direction;
    const float lift = dragOffsetHeight * std::numbers::sqrt2_v<float>;
    // Scaling by lift / back.y makes the climb along the ray exactly `lift` high. With a lift of
    // 1.4 and back at (0, 0.8, -0.6) the point moves 1.05 along z. Only x and z of it are used;
    // the height comes from the ground and dragOffsetHeight. A level or rising ray gives no shift,
    // which also avoids dividing by zero.
    const Vector3 held = back.y > 0.0f ? ground->point + back * (lift / back.y) : ground->point;
    deck.expectedDropPosition = {held.x, ground->point.y, held.z};
    const Vector3 joint = deck.expectedDropPosition + Vector3::Up() * dragOffsetHeight;
    m_parentHUD->physicsDragJoint()->SetPosition(joint);
    // The medal looks ahead, whichever end of the field the player looks on from.
    m_parentHUD->physicsDragJoint()->SetLocalEulerAngles(
        {0.0f, m_mainCamera->Owner().Rotation().EulerAngles().y, 0.0f});

    const Ref<GameTimerTF> timers = GameTimerTF::Instance();
    if (timers && timers->GetRootTimeScale(TimerType::Stage) == 0.0f)
        actor->Owner().SetPosition(joint); // the pivot doesn't follow while the game stands still
    else if (actor->Owner().Parent() == m_parentHUD->physicsDragPivot())
        actor->Owner().SetLocalPosition({0.0f, -dragOffsetHeight, 0.0f});
    return true;
}

// Finds the closest actor that can be tagged and, separately, how far the last target is. Both
// distances are squared and lie on the ground plane.
Medal::Neighbours Medal::FindNeighbours(const engine::Ray& ray, const ActorRef& pointed) const {
    const BattleDeckTF& deck = *Deck();
    Neighbours found;
    for (const ActorRef& actor : deck.listActiveActor()) {
        if (!IsInPlay(actor) || !actor->CanTagable()) continue;
        float distance = LengthSquared(OnGround(actor->Owner().Position() - deck.dropPickPosition));
        // The ground behind the head of a tall creature can be out of reach, though the finger is on the creature, or
        // was before it walked on.
        if (actor == m_lastTargetTagActor) distance = WayToBody(*actor, ray, deck.dropPickPosition);
        // The actor under the finger counts as distance 0 and so wins over those whose feet are
        // closer to the ground point. This comes before toLastTarget is stored, so a last target
        // under the finger is at 0 there too.
        if (actor == pointed) distance = 0.0f;
        if (actor == m_lastTargetTagActor) found.toLastTarget = distance;
        // On equal distances the actor that comes first in the list stays.
        if (distance >= found.toNearest) continue;
        found.nearest = actor;
        found.toNearest = distance;
    }
    return found;
}

// Looks for an own actor that can be tagged among the bodies on the ray. isFree tells that the
// finger is on nothing, or on a capsule that can't be a target; hits on other shapes alone leave
// it false.
Medal::Pointed Medal::FindPointed(const engine::Ray& ray) {
    const std::vector<engine::RayHit> hits = engine::Rays::All(ray, RayReach, engine::Rays::MaskOf({"Actor"}));
    Pointed pointed{.target = nullptr, .isFree = hits.empty()};
    for (const engine::RayHit& hit : hits) {
        if (!hit.collider->GetClass().Is(engine::CapsuleCollider::Class())) continue;
        const ActorRef actor = hit.collider->Owner().GetComponentInParents<QZActor>();
        if (actor && IsOnOwnTeam(*actor) && !actor->isSummonActor && actor->CanTagable())
            return {.target = actor, .isFree = false};
        pointed.isFree = true;
    }
    return pointed;
}

// Proposes a target from the nearest actor, the last target and the one under the finger. The
// cases depend on their order: an unchanged nearest actor ends the question before the flag is
// touched.
Ref<QZActor> Medal::ChooseTarget(const Neighbours& neighbours, const Pointed& pointed) {
    const float reach = maxTagDistance * maxTagDistance;
    if (neighbours.nearest == m_lastTargetTagActor) return neighbours.nearest;
    if (neighbours.toLastTarget < reach && !pointed.isFree) {
        // A delay starts only from rest. Starting it on each update would reset the timer again
        // and again, and the target would never change.
        if (m_changeTargetFlag == ChangeTargetFlag::FinishDelay) m_changeTargetFlag = ChangeTargetFlag::BeginDelay;
        return neighbours.nearest;
    }
    if (m_lastTargetTagActor && neighbours.toNearest > reach) return nullptr;
    m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
    // A target sticks while the finger is on no other medal, and the first one must be pointed at.
    if (neighbours.toLastTarget < reach) return m_lastTargetTagActor;
    // The former target is out of reach here, so the nearest actor takes over without a delay.
    return m_lastTargetTagActor ? neighbours.nearest : pointed.target;
}

// Holds back a change between two actors. BeginDelay starts the timer, DoDelay keeps the former
// target while it is active, and FinishDelay lets the new one through. A first target, a loss of
// the target and an unchanged one pass at once.
Ref<QZActor> Medal::DelayChange(const ActorRef& chosen) {
    if (!m_lastTargetTagActor || !chosen || chosen == m_lastTargetTagActor) return chosen;
    if (m_changeTargetFlag == ChangeTargetFlag::BeginDelay) {
        m_changeTargetDelta.Reset();
        m_changeTargetFlag = ChangeTargetFlag::DoDelay;
        return m_lastTargetTagActor;
    }
    if (m_changeTargetFlag == ChangeTargetFlag::DoDelay) {
        m_changeTargetDelta.Update(1.0f);
        if (m_changeTargetDelta.isActive()) return m_lastTargetTagActor;
        m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
    }
    return chosen;
}

// Marks on the field

void Medal::UpdatePossibleReady(const ActorRef& resultActor) {
    if (resultActor != m_lastTargetTagActor) {
        const ActorRef former = m_lastTargetTagActor;
        // The others are left alone here, because MarkTarget goes through them again right after.
        RefreshReadyPossibleTag(former, false, false, MarkOthers::No);
        MarkTarget(resultActor);
        constexpr auto Event = TriggerEvent::EventType::OnDragTargetChange;
        if (resultActor) RaiseTagEvent(Event, {true, resultActor->triggerUnitGroupID});
        if (former) RaiseTagEvent(Event, {false, former->triggerUnitGroupID});
        // EndDrag has already cleared m_lastTargetTagActor in that case, and storing the target
        // now would carry it into the next drag.
        if (!m_doDragging) return; // a trigger has ended the drag
        m_lastTargetTagActor = resultActor;
    }
    // The target can stay the same while the deck becomes able to tag or stops being so. Its marks
    // are then taken off and put on again to show the new state.
    const bool canTag = Deck()->canTag();
    if (!resultActor || canTag == m_lastTargetTagCanTag) return;
    RefreshReadyPossibleTag(resultActor, false, false, MarkOthers::No);
    MarkTarget(resultActor);
    m_lastTargetTagCanTag = canTag;
}

void Medal::MarkTarget(const ActorRef& target) {
    RefreshReadyPossibleTag(target, true, Deck()->canTag(), MarkOthers::Yes);
    RefreshReservedMedal(target);
}

void Medal::RefreshReadyPossibleTag(const ActorRef& targetActor, bool possible, bool enoughCooltime,
                                    MarkOthers markOthers) {
    if (IsInPlay(targetActor))
        targetActor->SetReadyPossibleTag(
            {.possible = possible, .enoughCooltime = enoughCooltime, .drawTagArea = true, .refreshMixedAction = true});
    if (markOthers == MarkOthers::No) return;
    // The loop goes over a copy, so it stays valid if the list changes while actions are set.
    for (const ActorRef& actor : std::vector(Association<QZActor>::listObject))
        if (IsInPlay(actor) && actor != targetActor && actor->usingType() == UsingType::Battle)
            MarkImpossible(*actor, possible);
}

void Medal::RefreshAllImpossibleTag() {
    // This needs the last target, so EndDrag must call it before forgetting that actor.
    if (m_lastTargetTagActor) m_lastTargetTagActor->SetReadyPossibleTag({.refreshMixedAction = true});
    // Wider than the marking, which asks for UsingType::Battle: an actor whose use has changed
    // during the drag loses its mark too.
    for (const ActorRef& actor : std::vector(Association<QZActor>::listObject))
        if (IsInPlay(actor)) MarkImpossible(*actor, false);
}

void Medal::RefreshReservedMedal(const ActorRef& targetActor) {
    PlayReservedMedal(static_cast<bool>(targetActor));
    if (targetActor) ChangeReservePortrait(*targetActor);
}

void Medal::ChangeReservePortrait(const QZActor& actor) {
    reservedFrameAndPortrait.Set(actor.uniqueID());
}

// Letting go

void Medal::EndDrag(std::optional<Vector2> position) {
    // Comes before the check for a drag, since OnBeginDrag can raise the warning and then stop for
    // lack of an actor.
    if (std::exchange(m_beginDragCanTag, false)) MessageAlarmUI::Clear();
    if (!m_doDragging) return;
    // Cleared before anything below raises events, so a trigger that calls back into EndDrag finds
    // no drag to end.
    m_doDragging = medalDragging = false;
    RefreshAllImpossibleTag();
    PlayReservedMedal(false);
    m_prevInsideRestrictiveTagArea = false;
    if (!m_isGoingOff) m_parentHUD->MedalChangeChargeAnimation(true);

    const Ref<BattleDeckTF> deck = Deck();
    // Without a position the drag was broken off: there is no target, and TryTag fails.
    const ActorRef target = position && deck ? UpdateExhibit(*position) : nullptr;
    if (deck && !TryTag(target)) {
        if (!deck->enableTag)
            WarnOfTag("WARRING_TAG2");
        else if (position && !target && deck->canTag() && !m_insideHUD)
            WarnOfTag("WARRING_TAG3");
        ReturnToBench();
    }

    if (m_parentHUD) m_parentHUD->EnablePhysicsExhibit(false);
    // UpdateExhibit has just moved and shrunk the medal again, so its place and size are restored
    // after it.
    Owner().SetLocalPosition({m_beginPos.x, m_beginPos.y, 0.0f});
    Owner().SetLocalScale(Vector3::One());
    // Forgotten last, because UpdateExhibit above still needs it to keep the target steady.
    m_lastTargetTagActor = nullptr;
}

// Tags if the rules allow it. False leaves the deck as it was, and EndDrag must then return the
// medal.
bool Medal::TryTag(const ActorRef& target) {
    BattleDeckTF& deck = *Deck();
    const std::int32_t targetIndex = target ? deck.GetDeckIndex(target) : -1;
    if (targetIndex < 0) return false;
    if (!deck.IsInsideRestrictiveTagArea(targetIndex)) {
        RaiseTagEvent(TriggerEvent::EventType::QuestOnInvalidForceTagArea);
        return false;
    }
    if (!deck.canTag() || !deck.enableTag) return false;
    // The command takes the index of the dragged medal, so it goes out before SetInfo gives this
    // medal the target's index.
    target->CmdTag(m_currentDeckIndex);
    SetInfo(targetIndex, CardHUD::ChangeEffect::Yes);
    return true;
}

void Medal::ReturnToBench() {
    Deck()->ChangeDeckStatus(m_currentDeckIndex, DeckStatus::Bench);
    const ActorRef actor = DeckActor();
    if (!actor) return;
    actor->triggerUnitGroupID = -1;
    // Takes the actor off the drag pivot, where OnBeginDrag had hung it.
    actor->Owner().SetParent(ObjectPoolMng::Instance().rootActiveScene());
    RaiseTagEvent(TriggerEvent::EventType::QuestOnCancelTag, {actor->uniqueID(), true});
}

// A long press

void Medal::ShowSkillTooltip() {
    const ActorRef actor = DeckActor();
    const auto skill = actor ? actor->skillBase()->GetSkillInfo(TableEnum::SkillType::Tag, 0) : nullptr;
    if (!skill || !Deck()->enableTag) return;
    // Closes an earlier tooltip first, since the new view will take its place in
    // m_skillTooltipView.
    HideSkillTooltip();
    m_toolTipCoroutine = StartRoutine(
        BattleSkillTooltipUI::Open(BattleSkillTooltipUI::TooltipPosition::Bottom, actor, skill->skillTableID,
                                   [this](const auto& view) { m_skillTooltipView = view; }));
}

void Medal::HideSkillTooltip() {
    // Stopped first, so that a tooltip still being opened can't store its view after this.
    m_toolTipCoroutine.Stop();
    const Ref<BattleSkillTooltipUI> view = std::exchange(m_skillTooltipView, nullptr);
    if (view && !view->IsClosing()) view->Close();
}

void Medal::InvisibleSkillTooltipBack() {
    if (m_skillTooltipView) m_skillTooltipView->DoBackgroundInvisible();
}

} // namespace game
