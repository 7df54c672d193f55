/// Fighters with round numbers and no luck: 1,000 HP, an attack of 100, no defence, no spread, no critical hits.
#pragma once

#include "battle/abilities/MAAbilityState.h"
#include "core/prefs/GameOption.h"
#include "tests/battle/ActionsFixture.h"
#include "tests/battle/BattleFixture.h"

namespace game {

class HitsFixture : public BattleFixture {
protected:
    HitsFixture() { GameOption::Instance().RDM_DMG = 0.0f; }

    Actor Fighter(std::int32_t team, const engine::Vector3& position = {}) {
        return Even(MakeActor(Embercub, team, position));
    }
    /// Makes a fighter of an actor that the test has built itself.
    Actor Even(const Actor& actor) {
        actor->stateBase()->enableMass = false;
        MBStateBase& status = StatusOf(actor);
        status.rawHp = 1000.0f;
        status.rawAtk = 100.0f;
        status.rawDef = 0.0f;
        status.rawCritical = -1.0f;
        actor->stateBase()->RefreshState(true, 1.0f);
        Steps(2);
        return actor;
    }
    void Put(const Actor& actor, const engine::Vector3& position) {
        actor->Owner().SetPosition(position);
        actor->quadBase()->UpdateSearchCell();
    }

    static float HP(const Actor& actor) { return StatusOf(actor).hp; }
    static MAAbilityState& AbilitiesOf(const Actor& actor) { return *actor->stateBase()->abilityStateBase; }
};

} // namespace game
