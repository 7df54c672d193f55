/// What the game does with sign-in channels. Each operation serves once:
///
///     const auto connecting = std::make_shared<ConnectToChannelAndSelectOptionAsyncOperation>(channelCode);
///     connecting->DoSomethingAndWait();
///     co_await connecting;
#pragma once

#include "engine/classes/NullableList.h"
#include "sdk/core/ChannelConnectOption.h"
#include "sdk/game/ZanthorSAsyncOperation.h"

namespace game {

/// With `No`, any answer ends the operation, and the player sees nothing of it.
enum class ShowAlert { No, Yes };

struct GameCenterOption {
    /// Set for good by an answer whose rule says so.
    static inline bool notAuthenticated = false;
};

/// The rule table decides which answers count as done, and which of those the player is told of.
class BaseConnectToChannelAsyncOperation : public ZanthorSAsyncOperation {
public:
    static constexpr const char* METHOD_NAME = "BaseConnectToChannel";

    engine::NullableText methodName() const override { return METHOD_NAME; }

protected:
    BaseConnectToChannelAsyncOperation(std::string loadingKey, std::int32_t channelCode, ShowAlert showAlert)
        : ZanthorSAsyncOperation(std::move(loadingKey), channelCode, WhenFailed::GoOn),
          m_defaultShowAlertIfDone(showAlert == ShowAlert::Yes) {}

    void OnConnectToChannel(const ZanthorS::Result& answer);

private:
    bool m_defaultShowAlertIfDone;
};

class ConnectToChannelAsyncOperation : public BaseConnectToChannelAsyncOperation {
public:
    static constexpr const char* NAME = "ConnectToChannelAsyncOperation";
    using Options = engine::NullableList<ZanthorS::ChannelConnectOption>;

    explicit ConnectToChannelAsyncOperation(std::int32_t channelCode)
        : BaseConnectToChannelAsyncOperation(NAME, channelCode, ShowAlert::Yes) {}

    /// The ways out of a conflict with another account.
    const Options& channelConnectOptionList() const { return m_channelConnectOptionList; }

protected:
    engine::Routine DoSomething() override;

private:
    void ConnectToChannel();
    void OnAuthenticate(const ZanthorS::Result& answer);
    void OnConnectToChannel(const ZanthorS::Result& answer, const Options& options);

    Options m_channelConnectOptionList;
};

/// Signs in to the platform's own game service.
class AuthenticateGameCenterChannelAsyncOperation : public BaseConnectToChannelAsyncOperation {
public:
    static constexpr const char* NAME = "AuthenticateGameCenterChannelAsyncOperation";

    explicit AuthenticateGameCenterChannelAsyncOperation(ShowAlert defaultShowAlertIfDone)
        : BaseConnectToChannelAsyncOperation(NAME, GetChannelCode(), defaultShowAlertIfDone) {}

    /// 0 on a platform without one.
    static std::int32_t GetChannelCode() { return GetGameCenterChannelCode(); }

protected:
    engine::Routine DoSomething() override;
};

/// Tells the SDK the player's way out of a conflict.
class SelectChannelChannelOptionAsyncOperation : public ZanthorSAsyncOperation {
public:
    static constexpr const char* NAME = "SelectChannelChannelOptionAsyncOperation";

    explicit SelectChannelChannelOptionAsyncOperation(ZanthorS::ChannelConnectOption channelConnectOption)
        : ZanthorSAsyncOperation(NAME, WhenFailed::GoOn), m_channelConnectOption(std::move(channelConnectOption)) {}

protected:
    engine::Routine DoSomething() override;

private:
    void OnSelectChannelConnectOption(const ZanthorS::Result& answer) { TakeResult(answer); }

    ZanthorS::ChannelConnectOption m_channelConnectOption;
};

/// Connects a channel, and in a conflict lets the player choose. If the choice leads to another player id, the game
/// starts again from the title.
class ConnectToChannelAndSelectOptionAsyncOperation : public ZanthorSAsyncOperation {
public:
    explicit ConnectToChannelAndSelectOptionAsyncOperation(std::int32_t channelCode);

    /// What the player chose, also when the SDK refused it; `Cancel` without a choice.
    ZanthorS::ChannelConnectOptionType optionType() const { return m_optionType; }
    std::string GetMessage() const override;

protected:
    engine::Routine DoSomething() override;
    std::string GetTitle() const override;

private:
    engine::Routine SelectOption(ZanthorS::ChannelConnectOption option);
    void OpenResultPopupAndReset() const;

    ZanthorS::ChannelConnectOptionType m_optionType = ZanthorS::ChannelConnectOptionType::Cancel;
};

class DisconnectFromChannelAsyncOperation : public ZanthorSAsyncOperation {
public:
    explicit DisconnectFromChannelAsyncOperation(std::int32_t channelCode)
        : ZanthorSAsyncOperation(FailureTitle, channelCode, WhenFailed::GoOn) {}

    /// Ends when the box is gone.
    static engine::Routine OpenFailedToDisconnectToChannelPopupByCoroutine(std::string titleKey, std::string messageKey,
                                                                           std::function<void()> onClickPositiveButton);

protected:
    engine::Routine DoSomething() override;

private:
    static constexpr const char* FailureTitle = "DISCONNECT_FAILED_POP_TITLE";

    void OnDisconnectFromChannel(const ZanthorS::Result& answer);
    static void OpenFailedToDisconnectToChannelPopup(std::function<void()> callback);
};

/// Shows the SDK's own view of the channels until it closes or fails.
class ShowChannelConnectionAsyncOperation : public ZanthorSAsyncOperation {
public:
    static constexpr const char* NAME = "ShowChannelConnectionAsyncOperation";

    explicit ShowChannelConnectionAsyncOperation(std::int32_t location)
        : ZanthorSAsyncOperation(NAME, WhenFailed::GoOn), m_location(location) {}

protected:
    engine::Routine DoSomething() override;

private:
    void OnClose();

    std::int32_t m_location;
};

/// Shows the game's popup of the channels until it closes.
class OpenAndWaitConnectToChannel : public WaitRetryAsyncOperation {
public:
    OpenAndWaitConnectToChannel() : WaitRetryAsyncOperation("", WhenFailed::GoOn, AskRetry::Yes) {}

    bool changedPlayerID() const { return m_changedPlayerID; }

protected:
    engine::Routine DoSomething() override;

private:
    bool m_changedPlayerID = false;
};

} // namespace game
