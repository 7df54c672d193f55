/// A hero and a foe, three apart, who do nothing but what the test gives them.
#pragma once

#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/skills/MASkillBase.h"
#include "tests/battle/BattleFixture.h"
#include "tests/battle/abilities/AbilityRows.h"

namespace game {

class AbilityFixture : public BattleFixture {
protected:
    AbilityFixture() { Steps(2); }

    /// These frames are a 32nd of a second long, so that their sums are exact.
    static constexpr float Frames(int count) { return static_cast<float>(count) / 32.0f; }
    void Steps(int count = 1) { m_engine.RunFrames(count, Frames(1)); }

    static MAAbilityState& Abilities(const Actor& actor) { return *actor->stateBase()->abilityStateBase; }

    /// From the foe, unless another caster is named.
    AbilityPtr Give(const Actor& holder, const AbilityRows& rows, Actor caster = {}) const {
        if (!caster) caster = m_foe;
        const AbilityPtr ability = rows.Make();
        ability->CalculateHitAbility(caster, 1.0f, &StatusOf(caster));
        Abilities(holder).AddAbilityData(ability);
        return ability;
    }

    const Actor m_hero = Ally();
    const Actor m_foe = Enemy(Capling, {3.0f, 0.0f, 0.0f});
};

} // namespace game
