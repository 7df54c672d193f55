/// Tabs whose old content moves out before the new one comes in. Tab buttons call `OnClickSwitchPanel`.
#pragma once

#include "ui/framework/views/SubTabViews.h"

namespace game {

class SubTabViewsWithTween : public SubTabViews {
    ENGINE_CLASS(SubTabViewsWithTween, SubTabViews)

public:
    void OnClickSwitchPanel(const engine::Ref<engine::GameObject>& button);

private:
    engine::Routine SwitchPanel(int hideIndex, int showIndex);

    bool ignoreAlreadySelected = true;
    float switchDelay = 4.0f; // seconds between the two

    engine::RoutineHandle m_switching; // clicks do nothing meanwhile
};

} // namespace game
