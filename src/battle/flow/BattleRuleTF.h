/// How the running battle stands: its rules, its result.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class BattleRuleTF : public ComponentEx {
    ENGINE_CLASS(BattleRuleTF, ComponentEx)

public:
    /// A battle is being fought.
    bool doUpdate() const { return m_doUpdate; }
    /// The battle has ended.
    bool completeBattle() const { return m_completeBattle; }

    /// The last battle was a success.
    // TODO: answer by the result of the last battle.
    static bool HasWon() { return false; }

private:
    // TODO: set both as a battle begins and ends.
    bool m_doUpdate = false;
    bool m_completeBattle = false;
};

} // namespace game
