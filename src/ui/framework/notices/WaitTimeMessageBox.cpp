#include "ui/framework/notices/WaitTimeMessageBox.h"

#include "core/scene/SceneObjects.h"
#include "engine/objects/Clock.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(WaitTimeMessageBox, FIELD(waitTime))

engine::Ref<ViewControllerStack> WaitTimeMessageBox::ViewStack() const {
    return UI::Manager::top();
}

void WaitTimeMessageBox::OnCreate() {
    MessageBox::OnCreate();
    SetStartWaitTime(-1.0f);
}

WaitTimeMessageBox& WaitTimeMessageBox::SetStartWaitTime(float time) {
    m_maxWaitTime = m_currentWaitTime = time;
    SundriesFunc::SetActive(waitTime, time > 0.0f);
    ShowTime();
    return *this;
}

void WaitTimeMessageBox::ShowTime() {
    if (!waitTime || m_maxWaitTime <= 0.0f) return;
    engine::Vector3 scale = waitTime->LocalScale();
    scale.x = std::max(0.0f, m_currentWaitTime / m_maxWaitTime);
    waitTime->SetLocalScale(scale);
}

void WaitTimeMessageBox::OnFrame() {
    MessageBox::OnFrame();
    if (m_maxWaitTime < 0.0f) return;
    m_currentWaitTime -= engine::Clock::Delta();
    ShowTime();
    if (m_currentWaitTime > 0.0f) return;
    SetStartWaitTime(-1.0f);
    OnClickPositiveButton();
}

} // namespace game
