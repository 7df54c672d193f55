/// Tells the scripts of the stage and the quests when the button on its object is clicked.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class TriggerTouchReceiver : public ComponentEx {
    ENGINE_CLASS(TriggerTouchReceiver, ComponentEx)

public:
    void OnTouchUp();

protected:
    void OnCreate() override;
};

} // namespace game
