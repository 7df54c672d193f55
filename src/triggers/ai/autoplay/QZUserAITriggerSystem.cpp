/*
 * Runs a deck's script and supplies the units that its detect actions choose from. Each tick
 * raises UserOnGameTime, while skill, damage and ability events pass through OnPreEvent, which
 * remembers the unit they name. CalculateAdditionalFlag derives from a trigger's actions which
 * lists it needs, and OnPreCondition refills just those before the conditions narrow them.
 * SetBattleDeckTF has to come first, as both lists stay empty without a deck.
 */
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"

#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/GameTimerTF.h"
#include "triggers/ai/UnitMeasures.h"
#include "triggers/engine/core/TriggerObject.h"

namespace game {

void QZUserAITriggerSystem::SetBattleDeckTF(BattleDeckTF* deck, std::int32_t team) {
    battleDeckTF = deck;
    currentTeam = team;
}

float QZUserAITriggerSystem::timer() const {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    // The script's clock is the stage timer; it reads 0 while there are no timers.
    return timers ? timers->GetTime(TimerType::Stage) : 0.0f;
}

void QZUserAITriggerSystem::Free() {
    TriggerSystem::Free();
    expectBenchTarget = reserveEventTarget = expectEventTarget = expectActiveTarget = nullptr;
    listFilterActiveUnit.clear();
    listFilterBenchUnit.clear();
}

bool QZUserAITriggerSystem::Update() {
    const CallScope call(*this);
    // Leaving here when the base didn't tick keeps UserOnGameTime to once a tick instead of once a
    // call.
    if (!TriggerSystem::Update()) return false;
    OnEvent(EventType::UserOnGameTime);
    return true;
}

void QZUserAITriggerSystem::OnPreEvent(EventType eventType, TriggerArguments& arguments) {
    TriggerSystem::OnPreEvent(eventType, arguments);
    const bool namesUnit = eventType == EventType::UserOnUseSkill || eventType == EventType::UserOnDamage ||
                           eventType == EventType::UserOnAbility;
    if (!namesUnit) return;
    // Actors of a derived class, such as the player's avatar, are no units of a battle.
    const auto unit = arguments.Get<QZActor::Actor>(0);
    // Compares the exact class. Null or a derived class leaves the unit of the earlier event in
    // place.
    if (unit && &unit->GetClass() == &QZActor::Class()) reserveEventTarget = unit;
}

void QZUserAITriggerSystem::CalculateAdditionalFlag(TriggerObject& triggerObject) {
    using enum TriggerAction::ActionType;
    // Starts from 0 so that a repeated call leaves no old bits. A trigger with an active and a
    // bench detect action ends with 1 | 2 = 3.
    triggerObject.additionalFlag = 0;
    if (triggerObject.HasAction(
            {UserDetectActiveUnitByNearest, UserDetectActiveUnitByRandom, UserDetectActiveUnitByState}))
        triggerObject.additionalFlag |= DetectsActiveUnit;
    if (triggerObject.HasAction({UserDetectBenchUnitByRandom, UserDetectBenchUnitByState}))
        triggerObject.additionalFlag |= DetectsBenchUnit;
}

// The triggers share the two lists, and the conditions of an earlier one may have narrowed them,
// so they are rebuilt for each trigger that needs them.
void QZUserAITriggerSystem::OnPreCondition(EventType, TriggerObject& triggerObject) {
    if (triggerObject.additionalFlag & DetectsActiveUnit) RefreshFilterActiveUnitList();
    if (triggerObject.additionalFlag & DetectsBenchUnit) RefreshFilterBenchUnitList();
}

void QZUserAITriggerSystem::RefreshFilterActiveUnitList() {
    // Cleared before the deck is tested, so that without a deck the list is empty and not stale.
    listFilterActiveUnit.clear();
    if (!battleDeckTF) return;
    std::ranges::copy_if(battleDeckTF->listActiveActor(), std::back_inserter(listFilterActiveUnit),
                         UnitMeasures::IsInBattle);
}

void QZUserAITriggerSystem::RefreshFilterBenchUnitList() {
    listFilterBenchUnit = BenchUnits();
}

std::vector<engine::Ref<QZActor>> QZUserAITriggerSystem::BenchUnits() const {
    QZActor::Actors units;
    for (std::int32_t slot = 0; battleDeckTF && slot < BattleDeckTF::deckCount; ++slot) {
        if (battleDeckTF->GetDeck(slot)->status != DeckStatus::Bench) continue;
        // A bench slot without an actor is skipped, so a position in the result is not a slot
        // number.
        if (const QZActor::Actor unit = battleDeckTF->GetDeckActor(slot)) units.push_back(unit);
    }
    return units;
}

} // namespace game
