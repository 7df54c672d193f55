/// The state holders as trigger components reach them: `Holder<BattleRuleTF>().currentPhase()`.
#pragma once

#include "state/TFMng.h"

namespace game {

/// Raises an Error while the holder isn't there, which is logged with the component's file and trigger.
template <class T>
T& Holder() {
    return *TFMng::Instance().GetTF<T>();
}

} // namespace game
