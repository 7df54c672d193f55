// The tag: a unit on the field changes places with one from the bench.

#include "assets/pools/ObjectPoolMng.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/HeightDivision.h"
#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"
#include "effects/objects/EffectLifetimes.h"
#include "screens/battle/TagTargetFollowArrowHUD.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

#include <cmath>

namespace game {

using engine::Ref;
using engine::Vector3;

namespace {

const std::string PossibleTagAction = "Buff_PossibleTag";

/// Absent for a unit of neither deck.
Ref<BattleDeckTF> DeckOf(const QZActor& actor) {
    if (actor.IsLocalActor()) return actor.battleDeckTF();
    return actor.asyncTF() && actor.asyncTF()->doUpdate ? actor.asyncTF() : nullptr;
}

/// The place as near to the picked one as one can stand.
Vector3 DropPosition(const QZActor& leaving, const Vector3& picked) {
    const MAMovementBase& movement = *leaving.movementBase();
    if (!movement.currentHeight) return picked;
    const Vector3 own = leaving.Owner().Position();
    const Vector3 drop = movement.currentHeight->GetPossibleDropAttribute(own, picked);
    const bool isWalledIn =
        engine::Approximately(LengthSquared(drop - own), 0.0f) && movement.currentHeight->GetAttribute(own) != 0;
    return isWalledIn ? movement.lastValidateValidAttributeBlock : drop;
}

MASkillBase::SkillPtr ActiveSkillOf(const QZActor& actor) {
    return actor.skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0);
}

} // namespace

void QZActor::CmdTag(std::int32_t tagDeckIndex) {
    const Ref<BattleDeckTF> deck = DeckOf(*this);
    const Actor incoming = deck ? deck->GetDeckActor(tagDeckIndex) : nullptr;
    if (!incoming) return;
    const unique::id ownID = uniqueID();
    const unique::id incomingID = incoming->uniqueID();
    const std::int32_t groupID = triggerUnitGroupID;
    const std::int32_t ownIndex = deck->GetDeckIndex(this);
    const bool enableSkill = m_stateBase->enableSkill;
    const bool isLocal = IsLocalActor();

    TellStageAndQuests(TriggerEventType::OnPlayerTagPre, {ownID, incomingID, groupID});
    SetReadyPossibleTag({.drawTagArea = true, .refreshMixedAction = true});
    // On its way to the bench a transformed unit changes back, and this body is gone.
    const Vector3 dropPosition = DropPosition(*this, deck->dropPickPosition);
    const Vector3 forward = Owner().Forward();
    deck->ChangeDeckStatus(ownIndex, DeckStatus::Bench);
    const Actor benched = deck->GetDeckActor(ownIndex);
    if (benched) benched->m_skillBase->conditionSkillBase()->ResetCooltime();

    if (deck->GetDeck(tagDeckIndex)->status == DeckStatus::Bench)
        deck->ChangeDeckStatus(tagDeckIndex, DeckStatus::Drag);
    engine::GameObject& object = incoming->Owner();
    object.SetParent(ObjectPoolMng::Instance().rootActiveScene());
    object.SetLocalRotation({});
    object.SetPosition(dropPosition);
    object.SetForward(forward);
    incoming->m_stateBase->enableSkill = enableSkill;

    if (benched) {
        const auto skill = ActiveSkillOf(*incoming);
        benched->SendCommand("CmdTag", {incoming->shortUniqueID(), object.Position(), object.Forward(),
                                        incoming->m_stateBase->status.hp, skill ? skill->coolTime.ratio() : 0.0f});
    }
    deck->ChangeDeckStatus(tagDeckIndex, DeckStatus::Active);
    TellStageAndQuests(TriggerEventType::OnPlayerTag, {ownID, incomingID, groupID, true});

    if (!isLocal) return;
    if (battleRuleTF()) ++battleRuleTF()->tagSkillCount;
    if (questTF()) questTF()->CheckAndAddQuests_CountUseTag(1);
}

void QZActor::OnCmdTag(std::uint16_t toActiveUnitUniqueID, Vector3 dropPos, Vector3 dir, float hp,
                       float coolTimeRatio) {
    if (!std::isfinite(hp)) return;
    if (IsState(ActionState::Stay)) m_movementBase->ResetMove();
    if (IsDie()) SetActorActive(true);

    Actor incoming = SearchByShort(toActiveUnitUniqueID);
    if (incoming && incoming->m_stateBase->team != m_stateBase->team) incoming = nullptr; // not the sender's to place
    const unique::id ownID = uniqueID();
    const unique::id incomingID = incoming ? incoming->uniqueID() : unique::id::zero;
    const std::int32_t groupID = triggerUnitGroupID;
    TellStageAndQuests(TriggerEventType::OnPlayerTagPre, {ownID, incomingID, groupID});

    m_stateBase->abilityStateBase->AbilityClear(MBAbilityState::Kinds::Uninitialize);
    if (const Actor body = Search(ownID)) {
        body->SetActionQueue("Tag_Return", SameAction::Ignore);
        body->ChangeUsingType(UsingType::None, ActiveSelf::Keep);
    }
    if (!IsInPlay(incoming)) return;

    incoming->ChangeUsingType(UsingType::Battle);
    incoming->Owner().SetPosition(dropPos);
    incoming->Owner().SetForward(dir);
    MBStateBase& status = incoming->m_stateBase->status;
    status.hp = std::min(std::max(hp, 0.0f), status.maxHp);
    incoming->SetActorActive(true);
    if (const auto skill = ActiveSkillOf(*incoming)) skill->coolTime.Reset(coolTimeRatio, true);
    TellStageAndQuests(TriggerEventType::OnPlayerTag, {ownID, incomingID, groupID, true});
}

void QZActor::SetReadyPossibleTag(const TagReadiness& readiness) {
    if (!readiness.possible) {
        if (followArrowHUD) followArrowHUD->Hide();
        if (readiness.refreshMixedAction && ExistMixedAction(PossibleTagAction)) StopMixedAction(PossibleTagAction);
        ShrinkTagArea();
        return;
    }

    if (readiness.refreshMixedAction) SetMixedActionQueue(PossibleTagAction, SameAction::Ignore);
    if (!readiness.enoughCooltime) return;
    if (followArrowHUD) followArrowHUD->UnHide();
    if (!readiness.drawTagArea) return;
    ShowTagArea();
    if (GameOption::Instance().tagVibrate()) Plugins::utility().CallVibrate();
}

void QZActor::ShowTagArea() {
    ShrinkTagArea(); // one that is still there would stay for good
    const Ref<GlobalResourceTF> resources = GlobalResourceTF::Instance();
    possibleTagAreaInst = resources ? SundriesFunc::Instantiate(resources->tagAreaLoaded(), {}, {}) : nullptr;
    if (!possibleTagAreaInst) return;
    SundriesFunc::ChangeLayer(possibleTagAreaInst, "Effect");
    possibleTagAreaInst->SetParent(&Owner());
    possibleTagAreaInst->SetLocalPosition({});
    possibleTagAreaInst->SetLocalScale(Vector3::One());
}

void QZActor::ShrinkTagArea() {
    const Ref<engine::GameObject> area = std::exchange(possibleTagAreaInst, nullptr);
    if (!area) return;
    // The area shrinks where it lies, and doesn't wait with an actor that leaves the field.
    area->SetParent(ObjectPoolMng::Instance().rootActiveScene());
    if (const Ref<DestroyWithScaling> scaling = area->GetComponent<DestroyWithScaling>())
        scaling->Destroy(0.0f);
    else
        SundriesFunc::Destroy(area);
}

} // namespace game
