#include "screens/title/TermsOfServicePopup.h"

#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/PushInfoToast.h"

namespace game {

CLASS_TABLE(TermsOfServicePopup, METHOD(OnClickTermsOfService), METHOD(OnClickPrivacyPolicy), METHOD(OnClickAgree),
            METHOD(OnClickDisagree))

void TermsOfServicePopup::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    if (const auto loading = UI::Manager::loadingManager()) loading->AddInvisibleLoadingIndicator(Class().name);
}

void TermsOfServicePopup::OnViewDidDisappear(bool last) {
    if (const auto loading = UI::Manager::loadingManager()) loading->RemoveInvisibleLoadingIndicator(Class().name);
    ViewControllerInMain::OnViewDidDisappear(last);
}

void TermsOfServicePopup::OnBackPressed(bool) {
    OnClickDisagree();
}

void TermsOfServicePopup::OnClickTermsOfService() {
    Plugins::zanthorS().ShowIntroTermsOfServiceWebView();
}

void TermsOfServicePopup::OnClickPrivacyPolicy() {
    Plugins::zanthorS().ShowPrivacyPolicyWebView();
}

void TermsOfServicePopup::OnClickAgree() {
    PushInfoToast::Show(true, PushInfoToast::PrefabType::Build);
    Close();
}

void TermsOfServicePopup::OnClickDisagree() {
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
