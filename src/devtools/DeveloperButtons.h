/// The developers' bar over every screen, while `Config::showDeveloperButtons` says so: one button, which unfolds the
/// rest.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class Label;
}

namespace game {

class DeveloperButtons : public ComponentEx {
    ENGINE_CLASS(DeveloperButtons, ComponentEx)

public:
    /// The whole bar.
    void SetActive(bool active);
    /// What the first button unfolds.
    void SetRootActive(bool active);

    void OnClickToggle();
    void OnClickSendLog();
    void OnClickReset();
    /// Offers to start the console.
    void OnClickWeblog();
    /// Logs the screen's sizes, now and whenever they change.
    void OnClickDisplay();

    // Templates may bind these, which do nothing.
    void OnClickSkip() {}
    void OnClick5X() {}
    void OnClickInvincibility() {}
    void OnClickPowerUP() {}
    void OnClickPowerUP2() {}
    void OnClickSuicide() {}

protected:
    void OnCreate() override;

private:
    engine::Routine ShowUploadLogResult(std::string title, std::string message);
    engine::Routine WatchDisplay();
    static void SetOnDisplayUpdated();

    engine::Ref<engine::GameObject> root;
    engine::Ref<engine::Label> onOffText;
    std::string onText;
    std::string offText;

    engine::RoutineHandle m_watchingDisplay;
};

/// A place to try out a screen that has no class yet.
class NextUpdateTestUI : public ViewControllerInMain {
    ENGINE_CLASS(NextUpdateTestUI, ViewControllerInMain)
};

} // namespace game
