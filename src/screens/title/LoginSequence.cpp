#include "screens/title/LoginSequence.h"

#include "core/config/Config.h"
#include "net/login/NetworkFramePackets.h"
#include "screens/settings/SelectAccountPopup.h"
#include "screens/title/TitleSequences.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/Profile.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/manager/Manager.h"

namespace game {

void LoginSequence::SetDone(bool success) {
    m_isSuccess = success;
    m_wait = false;
}

bool LoginSequence::NeedsGameCenter() const {
    return Config::Instance().useZanthorS() && m_isFirst && m_getAccountInfo->isNew() && UseTitleChannelConnect() &&
           !Plugins::zanthorS().IsConnectedAnyChannel();
}

engine::Routine LoginSequence::DoSequence() {
    if (NeedsGameCenter()) co_await AuthenticateGameCenterQuietly();
    Plugins::gameCenter().SetViewForPopups();

    int slot = SelectAccountPopup::NoChoice;
    {
        const auto choosing = OpenAndWaitViewControllerAsyncOperation<SelectAccountPopup>::Start();
        co_await choosing;
        if (choosing->view()) slot = choosing->view()->selectedIndex();
    }
    if (slot == SelectAccountPopup::NoChoice) co_return SetDone(false);

    co_await LogIn(slot);
    SetDone(!UI::Manager::readyReset());
    Plugins::zanthorS().LeaveBreadcrumb("[Config] Build Name : " + Config::Instance().fileName());
}

engine::Routine LoginSequence::LogIn(int slot) {
    using namespace NetworkFramePackets;
    // Not from the title's look-up: the player may have deleted that account since.
    const std::shared_ptr<UserSlot> account = Holder<UserInfoTF>().GetUserSlot(slot);
    const std::string clientID = Plugins::zanthorS().clientID();
    co_await Plugins::utility().GetPlatformADID("");

    const auto preLogin = SendPreLoginAsyncOperation::Start(clientID, account ? account->userNo : 0, slot);
    co_await WaitAsLoginStep(preLogin);
    co_await WaitAsLoginStep(SendLoginAsyncOperation::Start(clientID));
    co_await WaitAsLoginStep(SendLoginHash::Start());
    co_await WaitAsLoginStep(SendGetHushelMessage::Start());

    const std::int64_t userNo = preLogin->response().userNo;
    if (Config::Instance().useZanthorS() && userNo != 0) ZanthorS::Profile::SetCharacterID(std::to_string(userNo));
}

} // namespace game
