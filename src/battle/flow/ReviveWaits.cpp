#include "battle/flow/ReviveWaits.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/kinds/ReviveAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "engine/base/StableSort.h"

namespace game {

namespace {

std::vector<std::shared_ptr<ReviveAbility>> ReviveAbilitiesOf(const engine::Ref<QZActor>& actor) {
    if (!IsInPlay(actor)) return {};
    return actor->stateBase()->abilityStateBase->GetUpdateAbility<ReviveAbility>();
}

std::int32_t DeathOrderOf(const engine::Ref<QZActor>& actor) {
    return actor ? actor->dieSort : 0;
}

} // namespace

void ReviveWaits::Clear() {
    m_reviveRoutine.Stop();
    reviveWaitDic.clear();
}

bool ReviveWaits::Add(const engine::Ref<QZActor>& caster, const engine::Ref<QZActor>& reviveActor,
                      std::int32_t applyCount) {
    if (!caster || !reviveActor) return false;
    return AddReviveWaitList(reviveWaitDic[caster->uniqueID()], reviveActor, applyCount);
}

bool ReviveWaits::AddReviveWaitList(ReviveWaitList& list, const engine::Ref<QZActor>& actor, std::int32_t applyCount) {
    const bool isListed = std::ranges::find(list, actor) != list.end();
    const bool hasRoom = applyCount == 0 || std::ssize(list) < applyCount;
    // The list is sorted, so if any died before this unit, the first one did.
    const bool takesPlace = !isListed && !hasRoom && !list.empty() && DeathOrderOf(list.front()) < actor->dieSort;
    engine::Ref<QZActor> displaced;
    if (takesPlace)
        displaced = std::exchange(list.front(), actor);
    else if (!isListed && hasRoom)
        list.push_back(actor);
    engine::StableSort(list, [](const auto& a, const auto& b) { return DeathOrderOf(a) < DeathOrderOf(b); });
    for (const std::shared_ptr<ReviveAbility>& ability : ReviveAbilitiesOf(displaced))
        ability->Uninitialize();

    m_reviveRoutine.Stop();
    m_reviveRoutine = m_holder.StartRoutine(OnReviveRoutine());
    return takesPlace || (!isListed && hasRoom);
}

engine::Routine ReviveWaits::OnReviveRoutine() {
    co_await engine::EndOfFrame();
    OnReviveStart();
}

void ReviveWaits::OnReviveStart() {
    // A unit that several casters revive is on the list of each.
    std::vector<engine::Ref<QZActor>> units;
    // A revival may add new waits, which get a pass of their own.
    for (const auto& [caster, list] : std::exchange(reviveWaitDic, {}))
        for (const engine::Ref<QZActor>& actor : list)
            if (std::ranges::find(units, actor) == units.end()) units.push_back(actor);

    for (const engine::Ref<QZActor>& actor : units)
        for (const std::shared_ptr<ReviveAbility>& ability : ReviveAbilitiesOf(actor)) {
            if (actor->IsDie())
                ability->OnRevive();
            else
                ability->Uninitialize(); // another ability has revived it
        }
}

} // namespace game
