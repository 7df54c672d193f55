/// Holds an actor still in the pose that it has.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class FreezeAbility : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    bool Uninitialize() override;

private:
    bool m_isMotionCancel = false;
};

} // namespace game
