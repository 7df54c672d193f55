#include "ui/framework/notices/NoticeInspectionPopup.h"

#include "engine/base/Saturate.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/TextHolder.h"
#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(NoticeInspectionPopup, NEEDED_FIELD(messageText))

void NoticeInspectionPopup::Open(std::string message) {
    if (s_activeNotice) s_activeNotice->Close();
    // An opening that is stopped hands its half-made popup on, or that one would stay hidden for good.
    std::shared_ptr<Creating> creating = s_openRoutine.IsRunning() ? s_creating.lock() : nullptr;
    s_openRoutine.Stop();
    if (!creating) creating = Creating::Start({}, LoadingManager::Object::None);
    s_creating = creating;
    s_openRoutine = engine::AsyncStepExecutor::Start(OpenWhenCreated(std::move(creating), std::move(message)));
}

engine::Routine NoticeInspectionPopup::OpenWhenCreated(std::shared_ptr<Creating> creating, std::string message) {
    const engine::Ref<NoticeInspectionPopup> popup = co_await creating;
    if (!popup) co_return;
    popup->Open();
    popup->Set(std::move(message));
}

void NoticeInspectionPopup::Set(std::string message) {
    constexpr float SecondsPerUnit = 0.01f;
    const auto canvas = Owner().GetComponentInParents<engine::Canvas>();
    m_canvasWidth = canvas->GetComponent<engine::CanvasRect>()->Width();
    messageText->SetText(std::move(message));
    m_messageLength = static_cast<float>(CalculateLengthOfMessage()) + m_canvasWidth;
    m_delta.Reset(m_messageLength * SecondsPerUnit, false);
}

std::int32_t NoticeInspectionPopup::CalculateLengthOfMessage() const {
    return engine::ToInt32(messageText->label()->PreferredWidth());
}

void NoticeInspectionPopup::OnFrame() {
    if (!m_delta.Update(1.0f)) return;
    engine::Vector3 place = messageText->Owner().LocalPosition();
    place.x = m_canvasWidth * 0.5f - m_messageLength * m_delta.ratio();
    messageText->Owner().SetLocalPosition(place);
    if (m_delta.isActive()) return;
    messageText->SetText("");
    Close();
}

void NoticeInspectionPopup::OnViewWillAppear(bool first) {
    ViewControllerInAutoHide::OnViewWillAppear(first);
    if (first) s_activeNotice = this;
}

void NoticeInspectionPopup::OnViewWillDisappear(bool last) {
    ViewControllerInAutoHide::OnViewWillDisappear(last);
    if (last && s_activeNotice.Get() == this) s_activeNotice = nullptr;
}

} // namespace game
