/*
 * Keeps a count of hits that the holder can still shrug off. Each arriving instance adds its
 * share, Block spends from the count, and OnDamageRoutine then breaks the barrier if the count has
 * run out. When instances leave, OnLeave lowers the ceiling and OnAllLeft cuts the count down to
 * it.
 */
#include "battle/abilities/kinds/BarrierAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actors/QZActor.h"
#include "core/CommonConst.h"

namespace game {

bool BarrierAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    if (ability->barrier() != TableEnum::Apply::Apply) {
        ability->Remove();
        return false;
    }
    UpdateAbility::AddAbility(ability, cloneAbility);
    SetCount(m_barrierCnt + ability->Data()->barrierCount);
    m_isRemove = false;
    return true;
}

void BarrierAbility::SetCount(std::int32_t count) {
    m_barrierCnt = count;
    m_maxCnt = std::max(m_maxCnt, count);
}

bool BarrierAbility::Block(std::int32_t removeCnt) {
    const bool blocks = m_barrierCnt >= 1;
    if (blocks) SetCount(m_barrierCnt - removeCnt);
    // The hit that spends the last point is still blocked: with a count of 1 and a removeCnt of 1,
    // this returns true and marks the barrier for breaking.
    if (m_barrierCnt < 1) m_isRemove = true;
    return blocks;
}

void BarrierAbility::OnDamageRoutine() {
    if (!m_isRemove) return;
    if (HasActor()) actorBase->SetActionQueue(CommonConst::ACTION_BARRIER_BREAK, QZActor::SameAction::Ignore);
    Uninitialize();
}

void BarrierAbility::OnLeave(const QZAbility& ability) {
    m_maxCnt -= ability.Data()->barrierCount;
    if (abilityList.empty()) StopReservedAction(ability);
}

void BarrierAbility::OnAllLeft() {
    // Instances of 3 and 2 make a ceiling of 5. If one hit leaves 4 and the instance of 2 then
    // goes, the ceiling is 3 and so is the count.
    m_barrierCnt = std::min(m_barrierCnt, m_maxCnt);
    abilityState->RefreshOwner();
}

bool BarrierAbility::Uninitialize() {
    if (UpdateAbility::Uninitialize()) SetCount(0);
    return true;
}

} // namespace game
