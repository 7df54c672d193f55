#include "screens/settings/ChannelOperations.h"

#include "core/config/Config.h"
#include "logs/ZTLogManager.h"
#include "screens/settings/ConnectToChannelList.h"
#include "screens/settings/ConnectToChannelSelectOptionPopup.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/core/Session.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using ZanthorS::ChannelConnectOptionType;
using ZanthorS::GameCenter;
using ZanthorS::Result;

namespace {

ZanthorS::Session& TheSession() {
    ZanthorS::Session* session = ZanthorS::Session::GetInstance();
    if (!session) throw engine::Error("sign-in channels need the SDK's session");
    return *session;
}

bool IsConflict(const std::optional<Result>& result) {
    return result && (result->Code() == Result::CONNECT_CHANNEL_OPTION_USED_CHANNELID ||
                      result->Code() == Result::CONNECT_CHANNEL_OPTION_NEW_CHANNELID);
}

} // namespace

// Connecting and signing in

void BaseConnectToChannelAsyncOperation::OnConnectToChannel(const Result& answer) {
    result = answer;
    const ZanthorSRuleTable::Rule& rule = GetRule();
    SetDone(rule.done() || !m_defaultShowAlertIfDone);
    showAlertIfDone = rule.showAlertIfDone() && m_defaultShowAlertIfDone;
    if (channelCode == GameCenter::CHANNEL_CODE && rule.setNotAuthenticatedGameCenter())
        GameCenterOption::notAuthenticated = true;
    waitDoSomething = false;
}

engine::Routine ConnectToChannelAsyncOperation::DoSomething() {
    waitDoSomething = true;
    if (channelCode != GameCenter::CHANNEL_CODE || GameCenter::IsAuthenticated())
        ConnectToChannel();
    else
        GameCenter::Authenticate(Handler([this](const Result& answer) { OnAuthenticate(answer); }));
    co_await WaitForAnswer();
}

void ConnectToChannelAsyncOperation::ConnectToChannel() {
    TheSession().ConnectToChannel(channelCode, Handler([this](const Result& answer, const Options& options) {
                                      OnConnectToChannel(answer, options);
                                  }));
}

void ConnectToChannelAsyncOperation::OnAuthenticate(const Result& answer) {
    if (answer.IsSuccess()) return ConnectToChannel();
    OnConnectToChannel(answer, {});
}

void ConnectToChannelAsyncOperation::OnConnectToChannel(const Result& answer, const Options& options) {
    m_channelConnectOptionList = options;
    BaseConnectToChannelAsyncOperation::OnConnectToChannel(answer);
}

engine::Routine AuthenticateGameCenterChannelAsyncOperation::DoSomething() {
    waitDoSomething = true;
    const auto onAnswer = Handler([this](const Result& answer) { OnConnectToChannel(answer); });
    if (Config::isDevice_IOS())
        GameCenter::Authenticate(onAnswer);
    else if (Config::isDevice_Android())
        ZanthorS::Google::Authenticate(onAnswer);
    else
        waitDoSomething = false;
    co_await WaitForAnswer();
}

// Conflicts

engine::Routine SelectChannelChannelOptionAsyncOperation::DoSomething() {
    waitDoSomething = true;
    TheSession().SelectChannelConnectOption(
        m_channelConnectOption, Handler([this](const Result& answer) { OnSelectChannelConnectOption(answer); }));
    co_await WaitForAnswer();
}

ConnectToChannelAndSelectOptionAsyncOperation::ConnectToChannelAndSelectOptionAsyncOperation(std::int32_t channelCode)
    : ZanthorSAsyncOperation("", channelCode, WhenFailed::GoOn) {
    SetDone(true); // the inner operations ask for retries themselves
}

engine::Routine ConnectToChannelAndSelectOptionAsyncOperation::DoSomething() {
    if (channelCode == 0) co_return;
    const auto connecting = std::make_shared<ConnectToChannelAsyncOperation>(channelCode);
    connecting->DoSomethingAndWait();
    co_await connecting;
    result = connecting->result;
    showAlertIfDone = isSuccess();
    if (!IsConflict(result)) co_return;

    const auto choosing =
        ConnectToChannelSelectOptionPopup::OpenAndWaitAsyncOperation::Start(connecting->channelConnectOptionList());
    co_await choosing;
    const auto popup = choosing->popup();
    if (popup && popup->selectedChannelConnectOption()) co_await SelectOption(*popup->selectedChannelConnectOption());
}

engine::Routine ConnectToChannelAndSelectOptionAsyncOperation::SelectOption(ZanthorS::ChannelConnectOption option) {
    const engine::NullableText lastPlayerID = TheSession().GetPlayerID();
    const auto selecting = std::make_shared<SelectChannelChannelOptionAsyncOperation>(option);
    selecting->DoSomethingAndWait();
    co_await selecting;
    result = selecting->result;
    m_optionType = option.Type();
    if (!isSuccess() || m_optionType == ChannelConnectOptionType::Cancel) co_return;
    // An id that isn't known counts as another one.
    if (lastPlayerID && TheSession().GetPlayerID() == lastPlayerID)
        OpenResultPopup();
    else
        OpenResultPopupAndReset();
}

void ConnectToChannelAndSelectOptionAsyncOperation::OpenResultPopupAndReset() const {
    ZTLogManager::Instance().ChannelConnect();
    OpenResultPopup([] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); });
}

std::string ConnectToChannelAndSelectOptionAsyncOperation::GetTitle() const {
    return isSuccess() ? StringMng::Get("CONNECT_COMPLETE_POP_TITLE") : ZanthorSAsyncOperation::GetTitle();
}

std::string ConnectToChannelAndSelectOptionAsyncOperation::GetMessage() const {
    return isSuccess() ? StringMng::Get("CONNECT_COMPLETE_POP_MSG") : ZanthorSAsyncOperation::GetMessage();
}

// Disconnecting

engine::Routine DisconnectFromChannelAsyncOperation::DoSomething() {
    if (channelCode == GameCenter::CHANNEL_CODE) {
        SetDone(true);
        OpenFailedToDisconnectToChannelPopup(nullptr);
        co_return;
    }
    waitDoSomething = true;
    TheSession().DisconnectFromChannel(channelCode,
                                       Handler([this](const Result& answer) { OnDisconnectFromChannel(answer); }));
    co_await WaitForAnswer();
}

void DisconnectFromChannelAsyncOperation::OnDisconnectFromChannel(const Result& answer) {
    TakeResult(answer);
    ZTLogManager::Instance().ChannelDisconnect();
}

void DisconnectFromChannelAsyncOperation::OpenFailedToDisconnectToChannelPopup(std::function<void()> callback) {
    engine::AsyncStepExecutor::Start(OpenFailedToDisconnectToChannelPopupByCoroutine(
        FailureTitle, "DISCONNECT_FAILED_POP_TITLE_GAMECENTER", std::move(callback)));
}

engine::Routine DisconnectFromChannelAsyncOperation::OpenFailedToDisconnectToChannelPopupByCoroutine(
    std::string titleKey, std::string messageKey, std::function<void()> onClickPositiveButton) {
    return ShowPopup(std::move(titleKey), std::move(messageKey), std::move(onClickPositiveButton));
}

// Views of the channels

engine::Routine ShowChannelConnectionAsyncOperation::DoSomething() {
    waitDoSomething = true;
    Plugins::zanthorS().ShowChannelConnectView(m_location, Handler([this](bool) { OnClose(); }));
    co_await WaitForAnswer();
}

void ShowChannelConnectionAsyncOperation::OnClose() {
    SetDone(true);
    waitDoSomething = false;
}

engine::Routine OpenAndWaitConnectToChannel::DoSomething() {
    const engine::NullableText lastPlayerID = TheSession().GetPlayerID();
    co_await OpenAndWaitViewControllerAsyncOperation<ConnectToChannelPopup>::Start();
    m_changedPlayerID = TheSession().GetPlayerID() != lastPlayerID;
    SetDone(true);
}

} // namespace game
