/// The mark on what the player hasn't seen yet: medals, items, friends, stages, quests.
#pragma once

#include "core/prefs/NewState.h"

namespace game {

class INewState {
public:
    virtual NewState newState() const = 0;
    virtual void SetNewState(NewState state) = 0;

protected:
    ~INewState() = default;
};

} // namespace game
