/// Gives shield points, at the first update after an instance has landed.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class ShieldAbility : public UpdateAbility {
public:
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    bool UpdateRoutine() override;
    bool Uninitialize() override;

private:
    enum class Shield { Add, Clear };

    void AddShieldPoint();
    void ShieldProcess(float addShield, Shield how);

    bool m_isAddPending = false;
    float m_addShieldPoint = 0.0f; // as a share of the most HP
};

} // namespace game
