// An actor's death, what it drops, and its revival. The object stays, so that it can come back with its ids and stats.

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "core/util/IntExtention.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/base/Random.h"
#include "engine/base/Saturate.h"
#include "screens/battle/BattleUnitHUD.h"
#include "screens/battle/QuestDropItemUI.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/StageRuleRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

// In PvP each side decides on the death of its own units, elsewhere this side decides on all.
// While a replay plays, nothing is decided here.
bool QZActor::NeedCalculateDie() const {
    return !IsReplayPlaying() && (!IsRule(BattleRuleType::PvP) || IsLocalActor());
}

// Scripts hear of the death first, while the actor still has its abilities. Only then are these
// cleared, and whichever body is present after that falls.
void QZActor::OnDie(const Death& death) {
    const Actor self = this;
    AnnounceDeath(death);
    if (!IsInPlay(self)) return; // a script has taken it away

    // A transformed actor changes back as it loses its abilities.
    const unique::id id = uniqueID();
    // The id is read before this call, because the change of body may leave this object out of
    // play.
    m_stateBase->abilityStateBase->AbilityClear(MBAbilityState::Kinds::Uninitialize);
    if (const Actor body = PresentBody(id)) body->Fall(death);
}

void QZActor::Fall(const Death& death) {
    const Actor self = this;
    EndMixedActions();
    if (m_materialChangerBase) m_materialChangerBase->RevertAllMaterialEffect();
    m_actionBase->InitFPS();
    hitDownDelta.Reset(true);
    hitStiffDelta.Reset(true);

    if (!isSummonActor && m_battleLogBase) m_battleLogBase->Die();
    if (const engine::Ref<BattleRuleTF> rules = battleRuleTF()) {
        // A summoned actor takes no place in the order of deaths, but its time is recorded like
        // the others'.
        if (!isSummonActor) dieSort = rules->AddDie();
        rules->RecordActorRestTime(uniqueID());
    }
    if (currentUsingType == UsingType::Battle) {
        // Kills count for any unit that isn't local, summoned ones too. The death display is only
        // for local units that weren't summoned.
        if (!IsLocalActor())
            CountKill();
        else if (!isSummonActor)
            CreateDieUnitHUD(ShowNow::Yes);
    }

    // The condition comes after the counts, since a skill that answers it may bring the unit back.
    // The quests' scripts may have removed the actor by now, hence the check.
    if (!death.unconditional && IsInPlay(self)) IsConditionSkill(TableEnum::ActionCondition::Die);
    // Destroying the object has to be the last step, as nothing here may touch the actor
    // afterwards.
    if (death.immediate && !dontDestroyImmediate && IsInPlay(self)) SundriesFunc::DestroyImmediate(&Owner());
}

void QZActor::AnnounceDeath(const Death& death) {
    // Both values are copied before the first script runs, so the later events still carry them.
    const unique::id id = uniqueID();
    const std::int32_t group = triggerUnitGroupID;
    OnAIEvent(TriggerEventType::AIOnUnitDead, {id});
    if (m_aiBase && m_aiBase->targetedMeActor)
        m_aiBase->targetedMeActor->OnAIEvent(TriggerEventType::AIOnUnitDead, {id});

    // For the stage, one that is about to come back hasn't fallen.
    const bool comesBack = !death.unconditional && m_skillBase &&
                           m_skillBase->conditionSkillBase()->IsReviveIncludeAbility(TableEnum::ActionCondition::Die);
    if (!comesBack) QZTriggerSystem::OnEvent(TriggerEventType::OnUnitDead, {id, group, true});
    // Quests hear of the death in either case, even if the unit is about to come back.
    QZQuestTriggerManager::OnEvent(TriggerEventType::OnUnitDead, {id, group, true});
}

void QZActor::CountKill() {
    const THCharList* character = GTableMng::Instance().Key2Item<THCharList>(m_charListTableID);
    // Without a table row the kill counts neither for the battle nor for a quest, and nothing
    // drops.
    if (!character) return;
    if (battleRuleTF()) battleRuleTF()->killedOpponents.Add(character->key);
    GenerateQuestDropItem(character->key);
    CheckAndAddCountKill(*character);
}

// Returns true only if a quest has counted the item. A character without a row for this stage
// drops nothing.
bool QZActor::GenerateQuestDropItem(std::int32_t characterID) {
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    if (!stages || !questTF()) return false;
    const auto rows = GTableMng::Instance().Value2Items<THStageBalance>("stageID", stages->StageID());
    const auto row = std::ranges::find(rows, m_charListTableID, &THStageBalance::charID);
    if (row == rows.end()) return false;

    // Rounded up to whole percent, so 12.3 becomes 13 and the smallest ratio above 0 still gives
    // 1.
    const std::int32_t percent =
        engine::ToInt32(std::ceil(IntExtention::MillionPercent((*row)->questItemRatio) * 100.0f));
    if (engine::Random::Shared().Range(1, 100) > percent && !QuestTF::cheatGetQuestItem100Percents) return false;

    // An item drops only for a quest that wants it.
    const Actor self = this;
    const Quests quests = questTF()->CheckAndAddQuests_CountQuestItem({.characterID = {m_charListTableID}}, 1);
    if (quests.empty()) return false;
    if (battleRuleTF()) battleRuleTF()->questItems.Add(characterID);
    // The display runs as a routine of this actor, so it is left out if a quest's script has
    // removed it. The item counts all the same.
    if (IsInPlay(self))
        StartRoutine(QuestDropItemUI::Show(std::string(quests.front()->questListTableItem->questItemIcon), &Owner()));
    return true;
}

void QZActor::CheckAndAddCountKill(const THCharList& character) {
    const engine::Ref<DeckTF> decks = FindHolder<DeckTF>();
    if (!decks || !questTF()) return;
    std::vector<std::int32_t> groups;
    for (const unique::id& id : decks->GetCurrentDeck()) {
        const engine::Ref<QZMedal> medal = id == unique::id::zero ? nullptr : QZMedal::Search(id);
        const THCharList* row = medal ? GTableMng::Instance().Key2Item<THCharList>(medal->charListTableID()) : nullptr;
        // An empty or unknown slot adds -1, so the list keeps one entry for each place in the
        // deck.
        groups.push_back(row ? row->charGroupID : -1);
    }
    questTF()->CheckAndAddQuests_CountKill({.characterID = {character.key},
                                            .equipCharGroup = std::move(groups),
                                            .tribe = {static_cast<std::int32_t>(character.tribe)}},
                                           1);
}

// Only the side that decides on the death may revive, and summoned actors stay dead.
bool QZActor::IsPossibleRevive() const {
    return NeedCalculateDie() && m_stateBase->enableRevive && IsDie() && !isSummonActor;
}

// The actor is made active and gets its state back before the displays and the action are set up.
// Events come last, when it is whole again.
void QZActor::OnRevive(float chargeHp, float chargeSkillGauge) {
    const Actor self = this;
    const unique::id id = uniqueID();
    SetActorActive(true);
    m_stateBase->RefreshState(true, chargeHp);
    m_skillBase->ChargeSkillGauge(chargeSkillGauge, MASkillBase::Gauge::Set);
    m_skillBase->conditionSkillBase()->ResetCooltime();
    if (m_battleLogBase) m_battleLogBase->Revive();
    if (battleRuleTF()) battleRuleTF()->RecordActorEntryTime(id);
    ForgetHitTargets();
    CreateBattleUnitHUD(ShowNow::Yes);
    SetActionQueue("Revive", SameAction::Restart);

    // If the configured ability can't be created, the unit comes back without this protection.
    if (const AbilityPtr invincibility = QZAbility::CreateAbility(
            SundriesFunc::GetGameConfigInt("REVIVE_INVINCIBILITY_SKILL_ID"),
            SundriesFunc::GetGameConfigFloat("REVIVE_INVINCIBILITY_TIME"), TableEnum::SkillType::Normal)) {
        // The ability has no attacker behind it, so an empty result stands in for the hit.
        const AbilityHitResult byNobody;
        OnAbility(invincibility, &byNobody);
    }
    if (!IsInPlay(self)) return;

    // An actor that died transformed returns to its own character and stands. The Revive condition
    // and the events below aren't raised on this path.
    if (const std::int32_t ownCharacter = m_stateBase->originalTransActorCharListTableID; ownCharacter >= 1) {
        ChangeBody(ownCharacter, {.actionName = "Stand"});
        return;
    }
    const std::int32_t group = triggerUnitGroupID;
    IsConditionSkill(TableEnum::ActionCondition::Revive);
    TellStageAndQuests(TriggerEventType::OnUnitRevive, {id, group, true});
}

// The actor's place on the stage

void QZActor::OnDrop() {
    // A dead actor keeps its death action instead of starting to fall.
    if (!IsDie()) SetActionQueue("Air_Fall", SameAction::Ignore);
}

// The flag set here also keeps the actor out of the order of deaths, the death display and
// revival.
void QZActor::SetSummonInfo(const Actor& maintainParentActor, float lifetime) {
    isSummonActor = true;
    summonMaintainParent = maintainParentActor;
    summonLifetime.Reset(lifetime, false);
}

void QZActor::AddQuadtreeObject() {
    if (const engine::Ref<QZStage> stage = QZStage::currentStage(); stage && m_quadBase)
        stage->AddObjectToQuadtree(m_quadBase);
}

void QZActor::CreateIdentifyCircle() {
    const engine::Ref<GlobalResourceTF> resources = GlobalResourceTF::Instance();
    // The circle is made once; further calls leave the present one alone.
    if (playerCharCircle || !resources) return;
    playerCharCircle = SundriesFunc::Instantiate(
        IsLocalActor() ? resources->playerCharCircleLoaded() : resources->enemyCharCircleLoaded(), {}, {});
    if (!playerCharCircle) return;
    SundriesFunc::ChangeLayer(playerCharCircle, "Effect");
    playerCharCircle->SetParent(&Owner());
    playerCharCircle->SetLocalPosition({});
    playerCharCircle->SetLocalRotation({});
    // Without a table row the circle keeps the scale it came with.
    if (const THActorTable* row = GetActorTableItem(GetCharListItem(m_charListTableID)))
        playerCharCircle->SetLocalScale(engine::Vector3::One() * row->shadowSize);
    // It is created even while switched off, and merely hidden.
    playerCharCircle->SetActive(enableIdentifyCircle);
}

} // namespace game
