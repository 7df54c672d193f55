/// Asks for the player's agreement to the terms of service. Only agreeing closes it; any other way out is a reset.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class TermsOfServicePopup : public ViewControllerInMain {
    ENGINE_CLASS(TermsOfServicePopup, ViewControllerInMain)

public:
    void OnBackPressed(bool pressed) override;

    // For the template's buttons.

    void OnClickTermsOfService();
    void OnClickPrivacyPolicy();
    void OnClickAgree();
    void OnClickDisagree();

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;
};

} // namespace game
