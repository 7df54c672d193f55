/// The skip button over a cutscene. While its question is open, the stage's time and its triggers stand still.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class MessageBox;

class CutsceneUI : public ViewControllerInModal {
    ENGINE_CLASS(CutsceneUI, ViewControllerInModal)

public:
    /// The callback gets the opened view, or an absent one when it can't be made.
    static engine::Routine OpenMine(std::function<void(const engine::Ref<CutsceneUI>&)> callback = {});

    void OnBackPressed(bool pressed) override;
    void OnClickSkipCutScene();

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    void SetAsking(bool isAsking);
    void OnConfirmSkip();

    engine::Ref<engine::Button> skipButton;
    engine::BoundEvent<> onABBWhenSkipButtonHide; // the back key, while the button is hidden
    bool stopCutScene = false;
    engine::RoutineHandle m_makingQuestion;
    engine::Ref<MessageBox> m_question;
};

} // namespace game
