/// Adds damage to each hit that gets through to its holder.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class ShockDamageAbility : public UpdateAbility {
public:
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;

    std::int32_t shockDamage() const { return m_shockDamage; }

private:
    void OnLeave(const QZAbility& ability) override;
    void OnAllLeft() override;
    void UpdateValue();

    std::int32_t m_shockDamage = 0;
};

} // namespace game
