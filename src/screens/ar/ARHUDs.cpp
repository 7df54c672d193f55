#include "screens/ar/ARHUDs.h"

#include "engine/canvas/Image.h"
#include "engine/objects/Clock.h"
#include "screens/ar/ARViewer.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(ARConfirmHUD, METHOD(OnClickConfirm), METHOD(OnClickReRecognizing))
CLASS_TABLE(ARRecognizeHUD, NEEDED_FIELD(gauge))
CLASS_TABLE(ARExitHUD, METHOD(OnClickExit))

engine::Routine ARConfirmHUD::Open(Action callback) {
    const std::uint32_t hideCount = s_hideCount;
    const engine::Ref<ARConfirmHUD> view = co_await CreateUIViewAsyncOperation<ARConfirmHUD>::Start();
    if (!view) co_return;
    if (hideCount != s_hideCount) co_return view->Destroy();
    view->Open();
    view->Init(std::move(callback));
    instance = view;
}

void ARConfirmHUD::HideCurrent() {
    ++s_hideCount;
    if (const engine::Ref<ARConfirmHUD> view = std::exchange(instance, nullptr)) view->Close();
}

void ARConfirmHUD::OnClickConfirm() {
    if (instance.Get() == this) instance = nullptr;
    clickListener();
    Close();
}

void ARConfirmHUD::OnClickReRecognizing() {
    ARViewer::Instance()->ReRecognizing();
}

void ARRecognizeHUD::OnFrame() {
    constexpr float PointsForWhole = 50.0f;
    Base::OnFrame();
    const engine::Ref<ARViewer> viewer = ARViewer::Instance();
    if (!viewer) return;
    if (!viewer->IsDetectPlane())
        return UpdateProgress(engine::Clamp(static_cast<float>(viewer->GetPointCount()) / PointsForWhole, 0.0f, 0.95f));
    UpdateProgress(1.0f);
    if (!IsHiding() && (gauge->FillAmount() >= 1.0f || viewer->IsActivePlaneObject())) Close();
}

void ARRecognizeHUD::UpdateProgress(float target) {
    const float rest = target - gauge->FillAmount();
    gauge->SetFillAmount(std::abs(rest) < 0.001f ? target
                                                 : gauge->FillAmount() + rest * 2.0f * engine::Clock::UnscaledDelta());
}

void ARExitHUD::OnBackPressed(bool pressed) {
    Base::OnBackPressed(pressed);
    OnClickExit();
}

void ARExitHUD::OnClickExit() {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPauseARSession);
}

} // namespace game
