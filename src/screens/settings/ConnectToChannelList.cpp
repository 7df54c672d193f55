#include "screens/settings/ConnectToChannelList.h"

#include "core/config/Config.h"
#include "logs/MarketingLogManager.h"
#include "screens/settings/ChannelOperations.h"
#include "screens/settings/ConnectToChannelItem.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"

namespace game {

CLASS_TABLE(ConnectToChannelList, NEEDED_FIELD(m_FacebookButton), NEEDED_FIELD(m_TwitterButton),
            NEEDED_FIELD(m_GoogleButton), NEEDED_FIELD(m_GameCenterButton), FIELD(m_SignInWithAppleButton),
            FIELD(onRefresh), METHOD(Refresh), METHOD(OnClickConnectToChannel), METHOD(OnClickDisconnectFromChannel),
            METHOD(RefreshChannelDisconnect), CUSTOM_EVENT(RefreshChannelDisconnected, First))
CLASS_TABLE(ConnectToChannelListPrefabParts, FIELD(m_OnRefresh))
CLASS_TABLE(ConnectToChannelPopup, NEEDED_FIELD(m_ChannelListPrefabParts))

namespace {

void RefreshMarketingProfile(int channelCode) {
    MarketingLogManager& marketing = MarketingLogManager::Instance();
    if (channelCode == ZanthorS::Facebook::CHANNEL_CODE)
        engine::AsyncStepExecutor::Start(marketing.RequestAndSetFacebookProfile());
    else if (channelCode == ZanthorS::Google::CHANNEL_CODE)
        engine::AsyncStepExecutor::Start(marketing.RequestAndSetGoogleProfile());
    else if (channelCode == ZanthorS::Twitter::CHANNEL_CODE)
        engine::AsyncStepExecutor::Start(marketing.RequestAndSetTwitterProfile());
}

} // namespace

void ConnectToChannelList::OnCreate() {
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void ConnectToChannelList::OnDestroy() {
    if (const auto events = CustomEventManager::Instance()) events->RemoveListener(*this);
}

void ConnectToChannelList::Refresh() {
    SetConnected();
    onRefresh.Call();
}

void ConnectToChannelList::SetConnected() {
    m_FacebookButton->Set(ZanthorS::Facebook::CHANNEL_CODE);
    m_TwitterButton->Set(ZanthorS::Twitter::CHANNEL_CODE);
    m_GoogleButton->SetActive(Config::isDevice_Android());
    if (Config::isDevice_Android()) m_GoogleButton->Set(ZanthorS::Google::CHANNEL_CODE);
    m_GameCenterButton->SetActive(Config::isDevice_IOS());
    if (Config::isDevice_IOS()) m_GameCenterButton->Set(ZanthorS::GameCenter::CHANNEL_CODE);
    if (m_SignInWithAppleButton) m_SignInWithAppleButton->SetActive(false);
}

engine::Routine ConnectToChannelList::OnClickConnectToChannel(engine::Ref<ConnectToChannelItem> item) {
    const int channelCode = item->channelCode();
    const auto connecting = std::make_shared<ConnectToChannelAndSelectOptionAsyncOperation>(channelCode);
    connecting->DoSomethingAndWait();
    co_await connecting;
    if (connecting->optionType() != ZanthorS::ChannelConnectOptionType::Cancel)
        CustomEventManager::Instance()->Dispatch(CustomEvent::Type::ConnectToChannelAndSelectOption);
    Refresh();
    RefreshMarketingProfile(channelCode);
}

engine::Routine ConnectToChannelList::OnClickDisconnectFromChannel(engine::Ref<ConnectToChannelItem> item) {
    const int channelCode = item->channelCode();
    const auto disconnecting = std::make_shared<DisconnectFromChannelAsyncOperation>(channelCode);
    disconnecting->DoSomethingAndWait();
    co_await disconnecting;
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshChannelDisconnected);
    Refresh();
    RefreshMarketingProfile(channelCode);
}

bool ConnectToChannelListPrefabParts::OnCreateParts() {
    OnDestroyParts();
    PartsComponent()->onRefresh.Add(engine::Callback<>::To<&Self::OnRefresh>(this));
    return true;
}

bool ConnectToChannelListPrefabParts::OnDestroyParts() {
    PartsComponent()->onRefresh.Remove(engine::Callback<>::To<&Self::OnRefresh>(this));
    return true;
}

} // namespace game
