#include "screens/settings/ConnectToChannelItem.h"

#include "core/config/Config.h"
#include "core/scene/SceneObjects.h"
#include "core/util/Answer.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/core/Session.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(ConnectToChannelItem, NEEDED_FIELD(m_Disconnected), NEEDED_FIELD(m_Connected),
            NEEDED_FIELD(m_DisconnectedText), NEEDED_FIELD(m_ConnectedText), FIELD(m_FontNameForApple),
            FIELD(onClickConnectToChannel), FIELD(onClickDisconnectFromChannel), METHOD(OnClickConnectToChannel),
            METHOD(OnClickDisconnectFromChannel))
CLASS_TABLE(ConnectToChannelItemGameCenter)
CLASS_TABLE(ConnectToChannelItemGoogle, NEEDED_FIELD(m_BlockCover))
CLASS_TABLE(ChannelIcon, FIELD(m_FacebookIcon), FIELD(m_TwitterIcon), FIELD(m_GoogleIcon), FIELD(m_GameCenterIcon),
            METHOD(Set))

namespace {

bool IsBoundAccount(int channelCode, const std::string& accountID) {
    return !accountID.empty() && ZanthorS::Session::GetInstance()->GetChannelID(channelCode) == accountID;
}

} // namespace

engine::Routine RequestGoogleID(std::string& googleID) {
    const auto answer = Answer<std::string>::Make();
    ZanthorS::Google::RequestMyProfile(
        [tell = answer->Receiver()](const ZanthorS::Result& result, const auto& profile) {
            tell(result.IsSuccess() && profile ? profile->GoogleID().value_or("") : "");
        });
    googleID = (co_await answer).value_or("");
}

void ConnectToChannelItem::Set(int channelCode) {
    m_channelCode = channelCode;
    if (Config::isDevice_IOS()) {
        for (const auto& label : {m_DisconnectedText, m_ConnectedText}) {
            label->SetFontName(m_FontNameForApple);
            label->RefreshFont();
        }
    }
    SetConnected();
}

void ConnectToChannelItem::SetConnected(bool isConnected) {
    m_isConnected = isConnected;
    m_Disconnected->SetActive(!isConnected);
    m_Connected->SetActive(isConnected);
}

bool ConnectToChannelItem::IsConnected() const {
    return Plugins::zanthorS().IsConnected(m_channelCode);
}

bool ConnectToChannelItemGameCenter::IsConnected() const {
    return ConnectToChannelItem::IsConnected() &&
           IsBoundAccount(ZanthorS::GameCenter::CHANNEL_CODE, ZanthorS::GameCenter::PlayerID().value_or(""));
}

void ConnectToChannelItemGoogle::OnCreate() {
    m_BlockCover->SetActive(false);
}

void ConnectToChannelItemGoogle::SetConnected() {
    const bool connected = IsConnected();
    m_setConnectedAsync.Stop();
    if (connected) {
        // On the shared runner, so that the check ends also while the item's tab is hidden.
        m_setConnectedAsync = engine::AsyncStepExecutor::Start(SetConnectedAsync());
        return;
    }
    SetConnected(false);
    m_BlockCover->SetActive(false);
}

engine::Routine ConnectToChannelItemGoogle::SetConnectedAsync() {
    m_BlockCover->SetActive(true);
    std::string googleID;
    co_await RequestGoogleID(googleID);
    m_BlockCover->SetActive(false);
    SetConnected(IsBoundAccount(ZanthorS::Google::CHANNEL_CODE, googleID));
}

void ChannelIcon::Set(int channelCode) {
    SundriesFunc::SetActive(m_FacebookIcon, channelCode == ZanthorS::Facebook::CHANNEL_CODE);
    SundriesFunc::SetActive(m_TwitterIcon, channelCode == ZanthorS::Twitter::CHANNEL_CODE);
    SundriesFunc::SetActive(m_GoogleIcon, channelCode == ZanthorS::Google::CHANNEL_CODE);
    SundriesFunc::SetActive(m_GameCenterIcon, channelCode == ZanthorS::GameCenter::CHANNEL_CODE);
}

} // namespace game
