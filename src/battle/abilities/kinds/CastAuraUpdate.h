/// What the caster of auras holds: an instance for each, which keeps its mixed action playing unless it is silenced.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class CastAuraUpdate : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    bool UpdateRoutine() override;
    bool Uninitialize() override;

    const std::vector<std::string>& castMixedAction() const { return m_castMixedAction; }

private:
    void Advance(const AbilityPtr& ability) override;
    void OnLeave(const QZAbility& ability) override;

    std::vector<std::string> m_castMixedAction;
    bool m_isSilenced = false; // as of the start of this update
};

} // namespace game
