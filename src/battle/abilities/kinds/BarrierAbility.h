/// Blocks a number of hits, whatever their damage.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class BarrierAbility : public UpdateAbility {
public:
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    bool Uninitialize() override;

    /// Whether the hit is blocked.
    bool Block(std::int32_t removeCnt);
    /// Called after a blocked hit. A barrier that is used up breaks.
    void OnDamageRoutine();

    std::int32_t Count() const { return m_barrierCnt; }
    std::int32_t MaxCount() const { return m_maxCnt; }

private:
    void OnLeave(const QZAbility& ability) override;
    void OnAllLeft() override;
    void SetCount(std::int32_t count);

    std::int32_t m_barrierCnt = 0;
    std::int32_t m_maxCnt = 0;
    bool m_isRemove = false;
};

} // namespace game
