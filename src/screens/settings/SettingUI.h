/// The settings: the player's options, the account and its sign-in channels, and the maker's web pages.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;

/// Opens over the title too, where nobody is logged in. Parts that its template lacks are passed over.
class SettingUI : public ViewControllerInModal {
    ENGINE_CLASS(SettingUI, ViewControllerInModal)

public:
    // For the template.
    void OnClickCopy();
    void OnClickCommunity();
    void OnClickCustomerSupport();
    void OnClickTerms();
    void OnClickPolicy();
    void OnClickShowChannelConnectionRewardPopup();
    void OnClickLogout();

protected:
    void OnCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewDestroy() override;

private:
    void SetMyInfo();

    std::vector<engine::Ref<engine::GameObject>> myInfoRoots; // shown only to a player who is logged in
    engine::Ref<engine::GameObject> connectToChannelRoot;
    engine::Ref<LocalizeText> versionText;
    engine::Ref<LocalizeText> userTagText;
    engine::Ref<LocalizeText> playerIDText;
    engine::Ref<LocalizeText> cashText;
    engine::Ref<LocalizeText> cashPayText;
};

} // namespace game
