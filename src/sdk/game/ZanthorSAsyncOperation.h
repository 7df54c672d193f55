/// Calls of the platform SDK that a sequence waits for, with the retry question and the popup that tells the result.
#pragma once

#include "core/config/WaitRetryAsyncOperation.h"
#include "sdk/game/ZanthorSRuleTable.h"

namespace game {

/// A subclass's attempt has three steps, and its handler ends with `waitDoSomething = false`:
///
///     waitDoSomething = true;
///     session->SignIn(Handler([this](const ZanthorS::Result& answer) { OnSignIn(answer); }));
///     co_await WaitForAnswer();
class ZanthorSAsyncOperation : public WaitRetryAsyncOperation {
public:
    // Result codes of the Google domain.
    static constexpr std::int32_t GOOGLE_NOT_INSTALLED_PLAY_GAMES = 6;
    static constexpr std::int32_t GOOGLE_INTERNAL_ERROR = 8;
    static constexpr std::int32_t GOOGLE_ERROR = 13;

    /// An empty key shows no loading indicator.
    ZanthorSAsyncOperation(std::string loadingKey, WhenFailed whenFailed)
        : ZanthorSAsyncOperation(std::move(loadingKey), 0, whenFailed) {}
    ZanthorSAsyncOperation(std::string loadingKey, std::int32_t channelCode, WhenFailed whenFailed)
        : WaitRetryAsyncOperation(std::move(loadingKey), whenFailed, AskRetry::Yes), channelCode(channelCode) {}

    bool isSuccess() const { return result && result->IsSuccess(); }
    /// The operation's name in the rule table.
    virtual engine::NullableText methodName() const { return std::nullopt; }
    /// The table's default rule while there is no result.
    const ZanthorSRuleTable::Rule& GetRule() const;
    /// The rule's text, or else a general one with the result's numbers.
    std::string GetMessage() const override;

    /// Returns at once; the popup outlives the operation.
    void OpenResultPopup(std::function<void()> onClickPositiveButton = nullptr) const;
    /// Ends when the popup is gone.
    engine::Routine OpenPopupByCoroutine(std::function<void()> onClickPositiveButton = nullptr) const;

    /// The channel of the platform's own game service; 0 where there is none.
    static std::int32_t GetGameCenterChannelCode();

    std::int32_t channelCode = 0;
    bool waitDoSomething = false;
    /// The last answer.
    std::optional<ZanthorS::Result> result;
    /// Whether the result popup opens when the operation ends done.
    bool showAlertIfDone = false;

protected:
    engine::Routine Done() override;

    /// The popup itself, with one button. Either text may be a key.
    static engine::Routine ShowPopup(std::string title, std::string message,
                                     std::function<void()> onClickPositiveButton);

    /// Wraps a reply handler, which the SDK keeps for good: it runs once at most, and never after a later one was
    /// wrapped or the operation is gone. A doubled or late reply is thus dropped.
    template <class Function>
    auto Handler(Function function) {
        m_isAnswered = std::make_shared<bool>(false);
        return [function, mark = std::weak_ptr(m_isAnswered)](const auto&... answer) {
            if (const auto isAnswered = mark.lock(); isAnswered && !std::exchange(*isAnswered, true))
                function(answer...);
        };
    }
    /// Waits until `waitDoSomething` is false. Where no native side could answer, the attempt fails as not supported.
    engine::Routine WaitForAnswer();
    /// The plainest handler: keeps the answer, and is done if it is a success.
    void TakeResult(const ZanthorS::Result& answer);

private:
    std::shared_ptr<bool> m_isAnswered; // of the handler that was wrapped last
};

/// Signs in to the SDK's session. If the player gives up, the game starts again.
class SignInAsyncOperation : public ZanthorSAsyncOperation {
public:
    static constexpr const char* NAME = "SignInAsyncOperation";

    static std::shared_ptr<SignInAsyncOperation> Start();
    SignInAsyncOperation() : ZanthorSAsyncOperation(NAME, WhenFailed::Restart) {}

protected:
    engine::Routine DoSomething() override;

private:
    void OnSignIn(const ZanthorS::Result& answer) { TakeResult(answer); }
};

/// Gets the given result at once, in every attempt: for trying out what the player sees of it.
class DummyAsyncOperation : public ZanthorSAsyncOperation {
public:
    static constexpr const char* NAME = "DummyAsyncOperation";

    DummyAsyncOperation(engine::NullableText domain, std::int32_t resultCode, std::int32_t detailCode,
                        engine::NullableText message, std::int32_t channelCode)
        : ZanthorSAsyncOperation(NAME, channelCode, WhenFailed::Restart),
          m_dummyResult(std::move(domain), resultCode, detailCode, std::move(message)) {}

protected:
    engine::Routine DoSomething() override;

private:
    void OnGetResult(const ZanthorS::Result& answer) { TakeResult(answer); }

    ZanthorS::Result m_dummyResult;
};

} // namespace game
