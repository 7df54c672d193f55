#include "sdk/game/ZanthorSAsyncOperation.h"

#include "core/config/Config.h"
#include "core/text/StringExtension.h"
#include "sdk/channels/GameCenter.h"
#include "sdk/channels/Google.h"
#include "sdk/core/Kit.h"
#include "sdk/core/Session.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using ZanthorS::Result;

namespace {

/// As "ZANTHORS#30003(-1):5".
std::string DetailText(const Result& result, std::int32_t channelCode) {
    std::string domain = engine::TextOrEmpty(result.Domain());
    StringExtension::ReplaceAll(domain, "_DOMAIN", "");
    StringExtension::ReplaceAll(domain, "GOOGLEPLUS", "GOOGLE");
    return engine::Format("{0}#{1:x}({2}):{3}", domain, result.Code(), result.DetailCode(), channelCode);
}

} // namespace

const ZanthorSRuleTable::Rule& ZanthorSAsyncOperation::GetRule() const {
    const ZanthorSRuleTable& table = Plugins::zanthorS().ruleTable();
    return result ? table.GetRule(*result, methodName()) : table.defaultRule();
}

std::string ZanthorSAsyncOperation::GetMessage() const {
    const StringMng& texts = StringMng::Instance();
    const engine::NullableText key = Plugins::zanthorS().ruleTable().GetMessage(GetRule(), channelCode);
    if (std::string text = engine::IsNoneOrEmpty(key) ? "" : texts.GetBuiltInString(*key); !text.empty()) return text;
    return engine::Format(texts.GetBuiltInString("BUILT_IN_CONTENT_FAIL"),
                          result ? DetailText(*result, channelCode) : "none");
}

void ZanthorSAsyncOperation::OpenResultPopup(std::function<void()> onClickPositiveButton) const {
    engine::AsyncStepExecutor::Start(OpenPopupByCoroutine(std::move(onClickPositiveButton)));
}

engine::Routine ZanthorSAsyncOperation::OpenPopupByCoroutine(std::function<void()> onClickPositiveButton) const {
    return ShowPopup(GetTitle(), GetMessage(), std::move(onClickPositiveButton));
}

engine::Routine ZanthorSAsyncOperation::ShowPopup(std::string title, std::string message,
                                                  std::function<void()> onClickPositiveButton) {
    const engine::Ref<MessageBox> box =
        co_await CreateUIViewAsyncOperation<MessageBox>::Start(MessageBox::MESSAGE_BOX_NAME);
    if (!box) {
        // The action may be the restart that a changed player needs.
        if (onClickPositiveButton) onClickPositiveButton();
        co_return;
    }
    box->SetTitleByTableID(title).SetMessageByTableID(message);
    const auto isAnswered = std::make_shared<bool>(!onClickPositiveButton);
    const Action answer = [onClickPositiveButton, isAnswered] {
        if (!std::exchange(*isAnswered, true)) onClickPositiveButton();
    };
    box->SetPositiveButtonByTableID("BTN_OK", answer);
    const CurrentScene scene;
    box->Open();
    co_await UntilClosed(box, scene);
    // The restart is owed in the next scene, too, unless that is the title.
    if (scene.IsOver() && !*isAnswered && UI::Manager::hasInstance())
        MessageBox::Show(StringMng::Get(title), StringMng::Get(message), "", answer, {.outlivesScenes = true});
}

std::int32_t ZanthorSAsyncOperation::GetGameCenterChannelCode() {
    if (Config::isDevice_IOS()) return ZanthorS::GameCenter::CHANNEL_CODE;
    return Config::isDevice_Android() ? ZanthorS::Google::CHANNEL_CODE : 0;
}

engine::Routine ZanthorSAsyncOperation::Done() {
    if (done() && showAlertIfDone) OpenResultPopup();
    co_return;
}

engine::Routine ZanthorSAsyncOperation::WaitForAnswer() {
    if (waitDoSomething && !ZanthorS::ClassLoader::HasNativeSide())
        TakeResult({Result::ZANTHORS_DOMAIN, Result::NOT_SUPPORTED, "Not supported platform"});
    while (waitDoSomething)
        co_await UI::Constants::WaitForLoading;
}

void ZanthorSAsyncOperation::TakeResult(const Result& answer) {
    result = answer;
    SetDone(answer.IsSuccess());
    waitDoSomething = false;
}

std::shared_ptr<SignInAsyncOperation> SignInAsyncOperation::Start() {
    auto operation = std::make_shared<SignInAsyncOperation>();
    operation->DoSomethingAndWait();
    return operation;
}

engine::Routine SignInAsyncOperation::DoSomething() {
    waitDoSomething = true;
    if (ZanthorS::Session* session = ZanthorS::Session::GetInstance())
        session->SignIn(Handler([this](const Result& answer) { OnSignIn(answer); }));
    else
        OnSignIn({Result::ZANTHORS_DOMAIN, Result::SERVICE, "There is no session"});
    co_await WaitForAnswer();
}

engine::Routine DummyAsyncOperation::DoSomething() {
    waitDoSomething = true;
    OnGetResult(m_dummyResult);
    co_await WaitForAnswer();
}

} // namespace game
