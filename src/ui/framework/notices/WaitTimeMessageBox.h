/// A message box that presses its positive button when the player takes too long.
#pragma once

#include "ui/framework/notices/MessageBox.h"

namespace game {

class WaitTimeMessageBox : public MessageBox {
    ENGINE_CLASS(WaitTimeMessageBox, MessageBox)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
    /// Seconds of game time; below 0 it waits for ever.
    WaitTimeMessageBox& SetStartWaitTime(float time);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void ShowTime();

    engine::Ref<engine::GameObject> waitTime; // a bar that gets shorter

    float m_maxWaitTime = -1.0f;
    float m_currentWaitTime = -1.0f;
};

} // namespace game
