/// Waits on a dead actor until the battle's rules let it rise.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class ReviveAbility : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;

    /// The wait is over.
    void OnRevive();

private:
    bool IsPossibleRevive() const;

    Held<QZActor> m_attacker;
    float m_reviveDelay = 0.0f;
};

} // namespace game
