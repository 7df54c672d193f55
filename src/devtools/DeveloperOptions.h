/// The first view of a development build: the developer chooses servers, language and switches, and then starts.
///
/// Such a build is the same code. Only it has the content below Resources/Developer/, reads the developer's preferences
/// and reaches the GM tool. What the CDN's file sets is locked until the configuration is "Customized".
#pragma once

#include "core/config/DownloadAndSetAsyncOperation.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DeveloperOptions : public ViewControllerInMain {
    ENGINE_CLASS(DeveloperOptions, ViewControllerInMain)

public:
    /// Whether this build asks the developer before it starts.
    static bool isDevelopment();
    /// Goes on to the title.
    static void DoSequence();

    void OnClickDoSequence();
    /// Ends the client.
    void OnClickResetSession();
    void OnClickResetPlayerPrefs();
    /// The CDN's address and zone stay.
    void OnClickResetConfigurations();
    void OnValueChangedSetConfigurationsBy();
    void OnBackPressed(bool pressed) override {}

    /// Every option shows its preference anew.
    void Refresh();
    /// Locks the buttons, or frees them.
    void Wait(bool wait);

protected:
    void OnFirstFrame() override;

private:
    using Result = DownloadAndSetAsyncOperation::Result;

    engine::Routine DownloadZone();
    engine::Routine DownloadConfig();

    engine::Ref<engine::GameObject> developerOptions;
    std::vector<engine::Ref<engine::Button>> buttons;

    Result configResult = Result::DOWNLOAD_AND_SET_SUCCESS;
};

} // namespace game
