/// The small views that go with the AR viewer. It opens the first itself; a stage's triggers open the others.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

/// Asks whether the stage is to stand on the surface that was found.
class ARConfirmHUD : public ViewControllerInCommon {
    ENGINE_CLASS(ARConfirmHUD, ViewControllerInCommon)

public:
    using ViewController::Open;
    static engine::Routine Open(Action callback);
    /// Closes the one that was opened last. One that is still being made never opens.
    static void HideCurrent();

    void Init(Action callback) { clickListener = std::move(callback); }
    void OnClickConfirm();
    void OnClickReRecognizing();
    void OnBackPressed(bool) override {}

private:
    static inline engine::Ref<ARConfirmHUD> instance;
    static inline std::uint32_t s_hideCount = 0;

    Action clickListener;
};

/// How far the search for a surface has come. It goes when one is found.
class ARRecognizeHUD : public ViewControllerInCommon {
    ENGINE_CLASS(ARRecognizeHUD, ViewControllerInCommon)

protected:
    void OnFrame() override;

private:
    void UpdateProgress(float target);

    engine::Ref<engine::Image> gauge;
};

class ARExitHUD : public ViewControllerInMain {
    ENGINE_CLASS(ARExitHUD, ViewControllerInMain)

public:
    void OnBackPressed(bool pressed) override;
    bool CanComeBack() const override { return false; }
    void OnClickExit();
};

} // namespace game
