/// How the running battle stands: its rules, its result.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class BattleRuleTF : public ComponentEx {
    ENGINE_CLASS(BattleRuleTF, ComponentEx)

public:
    /// The battle has ended.
    bool completeBattle() const { return m_completeBattle; }

private:
    bool m_completeBattle = false;
};

} // namespace game
