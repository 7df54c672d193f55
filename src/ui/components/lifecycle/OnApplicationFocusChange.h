/// Tells a template when the player leaves the client and comes back.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

class OnApplicationFocusChange : public engine::Component {
    ENGINE_CLASS(OnApplicationFocusChange, engine::Component)

public:
    bool lastApplicationFocus() const { return m_lastApplicationFocus; }
    /// False if it is so already.
    bool SetApplicationFocus(bool focus);

protected:
    void OnFocus(bool gained) override { SetApplicationFocus(gained); }
    void OnPause(bool paused) override { SetApplicationFocus(!paused); }

private:
    engine::BoundEvent<> onSetFalse;
    engine::BoundEvent<> onSetTrue;
    engine::BoundEvent<bool> onChange;

    bool m_lastApplicationFocus = true;
};

} // namespace game
