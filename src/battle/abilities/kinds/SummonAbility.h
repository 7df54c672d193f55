/// Brings another actor onto the field. The summon has a life time of its own, and doesn't end with the ability.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class SummonAbility : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;

private:
    bool Summon(const QZAbility& ability);
    void SetUpSummon(QZActor& summon, std::int32_t team, const QZAbility& ability) const;
};

} // namespace game
