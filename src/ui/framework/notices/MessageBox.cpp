#include "ui/framework/notices/MessageBox.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "core/config/Config.h"
#include "core/util/SceneObjects.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/input/Input.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/ToolTip.h"

#include <deque>
#include <ranges>

namespace game {

using engine::Ref;
using engine::Routine;

ENUM_TABLE(MessageBox::PopupType, MEMBER(Confirm), MEMBER(Selection), MEMBER(ExtraSelection))
CLASS_TABLE(MessageBox, FIELD(m_title), FORMER_NAME("title"), FIELD(messageDialogText), FIELD(m_message),
            FORMER_NAME("message"), FIELD(positiveButton), FIELD(positiveButtonText), FIELD(negativeButton),
            FIELD(negativeButtonText), FIELD(extraButton), FIELD(extraButtonText), FIELD(helpButton),
            METHOD(OnClickPositiveButton), METHOD(OnClickNegativeButton), METHOD(OnClickExtraButton),
            METHOD(OnClickExtraButton_NotInteractable), METHOD(OnClickHelpTooltip), METHOD(OnClickCloseHelpTooltip))

namespace {

/// Under this name boxes keep the loading indicator out of sight.
constexpr const char* HoldName = "MessageBox";

std::deque<Ref<MessageBox>> g_queue;
Ref<MessageBox> g_current; // of the queue
engine::RoutineHandle g_processing;
uint32_t g_clearCount = 0;
std::vector<Ref<MessageBox>> g_opened; // also those outside the queue

/// Boxes may be needed before anything else of the interface. Without its template, as in a client without content,
/// they have nothing to show themselves on.
bool HasInterface() {
    try {
        return static_cast<bool>(UI::Manager::Instance());
    } catch (const engine::Error&) {
        return false;
    }
}

void SetLabel(const Ref<LocalizeText>& label, std::string_view text) {
    if (label) label->SetText(std::string(text));
}

} // namespace

// Making boxes

void MessageBox::Show(const std::string& title, const std::string& message, const std::string& okButton,
                      Action onClickOK, MessageBoxOptions options) {
    engine::AsyncStepExecutor::Start(Make(MESSAGE_BOX_NAME, [=](MessageBox& box) {
        box.SetTitle(title).SetMessage(message).SetPositiveButton(okButton, onClickOK);
        box.Apply(options);
        Queue(&box);
    }));
}

void MessageBox::ShowSelection(const std::string& title, const std::string& message, const std::string& okButton,
                               Action onClickOK, const std::string& noButton, Action onClickNO,
                               MessageBoxOptions options) {
    engine::AsyncStepExecutor::Start(Make(MESSAGE_BOX_NAME, [=](MessageBox& box) {
        box.SetTitle(title).SetMessage(message);
        box.SetPositiveButton(okButton, onClickOK).SetNegativeButton(noButton, onClickNO);
        box.Apply(options);
        Queue(&box);
    }));
}

void MessageBox::ShowExtraSelection(const std::string& title, const std::string& message, const std::string& okButton,
                                    Action onClickOK, const std::string& noButton, Action onClickNO,
                                    const std::string& extraButton, Action onClickExtra, MessageBoxOptions options) {
    engine::AsyncStepExecutor::Start(Make(MESSAGE_BOX_NAME, [=](MessageBox& box) {
        box.SetTitle(title).SetMessage(message);
        box.SetPositiveButton(okButton, onClickOK).SetNegativeButton(noButton, onClickNO);
        box.SetExtraButton(extraButton, onClickExtra);
        box.Apply(options);
        Queue(&box);
    }));
}

void MessageBox::ShowSelectionInBuild(const std::string& title, const std::string& message, const std::string& okButton,
                                      Action onClickOK, const std::string& noButton, Action onClickNO,
                                      MessageBoxOptions options) {
    engine::AsyncStepExecutor::Start(Make(BUILD_MESSAGE_BOX_NAME, [=](MessageBox& box) {
        const StringMng& texts = StringMng::Instance();
        box.SetTitle(title).SetMessage(message);
        box.SetPositiveButton(okButton.empty() ? texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_OK") : okButton,
                              onClickOK);
        box.SetNegativeButton(noButton.empty() ? texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_CLOSE") : noButton,
                              onClickNO);
        box.Apply(options);
        Queue(&box);
    }));
}

void MessageBox::ShowError(std::string_view packetName, int code, const std::string& errorDesc, Action okCallback) {
    const StringMng& texts = StringMng::Instance();
    std::string message;
    if (!errorDesc.empty()) {
        message = texts.GetString(errorDesc);
        if (message.empty()) return;
        if (message.find("{0}") != std::string::npos) message = engine::Format(message, errorDesc);
    }
    Show(texts.GetString("ERROR_TITLE"), message, "", std::move(okCallback),
         {.helpString = engine::Format("Usn :{0}, Command : {1}, Code : {2}, desc : {3}", UserInfoTF::usn, packetName,
                                       code, errorDesc)});
}

void MessageBox::ShowBuiltIn(const std::string& title, const std::string& message, const std::string& okButton,
                             Action onClickOK) {
    engine::AsyncStepExecutor::Start(Make(BUILD_MESSAGE_BOX_NAME, [=](MessageBox& box) {
        const StringMng& texts = StringMng::Instance();
        if (!title.empty()) box.SetTitle(texts.GetBuiltInString(title));
        box.SetMessage(texts.GetBuiltInString(message));
        box.SetPositiveButton(texts.GetBuiltInString(okButton.empty() ? "BUILT_IN_CONTENT_BTN_OK" : okButton),
                              onClickOK);
        box.Open();
    }));
}

Routine MessageBox::Make(std::string templateName, std::function<void(MessageBox&)> fill) {
    const uint32_t clearCount = g_clearCount;
    Ref<MessageBox> box;
    if (HasInterface()) {
        const auto making = CreateUIViewAsyncOperation<MessageBox>::Start(templateName);
        co_await making;
        box = making->View();
    } else {
        const Ref<engine::GameObject> object = engine::GameObject::Make(templateName);
        object->KeepAcrossScenes();
        box = object->AddComponent<MessageBox>();
    }
    if (!box) co_return;
    if (clearCount != g_clearCount) {
        box->Destroy();
        co_return;
    }
    fill(*box);
}

void MessageBox::Apply(const MessageBoxOptions& options) {
    m_isTopAlert = options.isTopAlert;
    SetHelpString(options.helpString);
    if (options.createView) options.createView(*this);
}

// The queue

void MessageBox::Queue(const Ref<MessageBox>& box) {
    if (!box) return;
    g_queue.push_back(box);
    if (!g_current && !g_processing.IsRunning()) g_processing = engine::AsyncStepExecutor::Start(OpenOneByOne());
}

Routine MessageBox::OpenOneByOne() {
    while (!g_queue.empty()) {
        g_current = g_queue.front();
        g_queue.pop_front();
        if (g_current) g_current->Open();
        while (g_current)
            co_await engine::NextFrame();
    }
}

Ref<MessageBox> MessageBox::openedView() {
    for (const Ref<MessageBox>& box : std::views::reverse(g_opened))
        if (box && !box->m_isAnswered) return box;
    return nullptr;
}

void MessageBox::Clear() {
    ++g_clearCount;
    std::exchange(g_processing, {}).Stop();
    for (const Ref<MessageBox>& box : std::exchange(g_queue, {}))
        if (box) box->Destroy();
    const Ref<MessageBox> current = std::exchange(g_current, nullptr);
    if (!current) return;
    current->m_isAnswered = true;
    current->Close();
}

// What a box says

MessageBox& MessageBox::SetTitle(std::string_view text) {
    if (text.empty()) return SetTitleByTableID("BUY_POP_TITLE");
    m_titleText = text;
    SetLabel(m_title, m_titleText);
    return *this;
}

MessageBox& MessageBox::SetTitleByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments) {
    m_titleText = StringMng::Instance().GetFormattedString(id, arguments);
    if (m_title) m_title->SetTextByTableID(std::string(id), std::move(arguments));
    return *this;
}

MessageBox& MessageBox::SetTitleEmpty() {
    m_titleText.clear();
    SetLabel(m_title, "");
    return *this;
}

MessageBox& MessageBox::SetMessage(std::string_view text) {
    m_messageText = text;
    if (messageDialogText || !m_message) return *this;
    SundriesFunc::SetActive(&m_message->Owner(), !text.empty());
    if (!text.empty()) SetLabel(m_message, text);
    return *this;
}

MessageBox& MessageBox::SetMessageByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments) {
    m_messageText = StringMng::Instance().GetFormattedString(id, arguments);
    if (!messageDialogText && m_message) m_message->SetTextByTableID(std::string(id), std::move(arguments));
    return *this;
}

MessageBox& MessageBox::SetPositiveButton(std::string_view text, Action callback) {
    SetAnswer(m_positive, positiveButton, std::move(callback));
    SetLabel(positiveButtonText, text.empty() ? StringMng::Get("BTN_OK") : text);
    return *this;
}

MessageBox& MessageBox::SetNegativeButton(std::string_view text, Action callback) {
    SetAnswer(m_negative, negativeButton, std::move(callback));
    SetLabel(negativeButtonText, text.empty() ? StringMng::Get("BTN_CLOSE") : text);
    return *this;
}

MessageBox& MessageBox::SetExtraButton(std::string_view text, Action callback) {
    SetAnswer(m_extra, extraButton ? &extraButton->Owner() : nullptr, std::move(callback));
    if (extraButton) extraButton->SetInteractable(true);
    if (!text.empty()) SetLabel(extraButtonText, text);
    return *this;
}

MessageBox& MessageBox::SetExtraButtonNotInteractable(Action callback) {
    if (extraButton) extraButton->SetInteractable(false);
    m_extraButtonNotInteractableCallback = std::move(callback);
    return *this;
}

void MessageBox::SetAnswer(Answer& answer, const Ref<engine::GameObject>& button, Action callback) {
    answer = {.isShown = true, .callback = std::move(callback)};
    SundriesFunc::SetActive(button, true);
}

// Help for developers

MessageBox& MessageBox::SetHelpString(std::string helpString) {
    const bool shows = !helpString.empty() && Config::Instance().showDeveloperButtons();
    SundriesFunc::SetActive(helpButton, shows);
    m_helpText = shows ? std::move(helpString) : std::string();
    return *this;
}

void MessageBox::OnClickHelpTooltip() {
    if (!helpButton || m_helpText.empty()) return;
    m_helpTooltip = ToolTip::Show(engine::CanvasRect::Find(*helpButton), "", m_helpText, engine::Vector2{1.0f, 0.0f});
}

void MessageBox::OnClickCloseHelpTooltip() {
    if (const Ref<ToolTip> tooltip = std::exchange(m_helpTooltip, nullptr)) tooltip->Close();
}

// Opening and answering

Ref<ViewControllerStack> MessageBox::ViewStack() const {
    return m_isTopAlert ? UI::Manager::top() : UI::Manager::alert();
}

void MessageBox::Open(Tween tween, ShowNow show) {
    std::erase_if(g_opened, [this](const auto& box) { return !box || box.Get() == this; });
    g_opened.push_back(this);
    engine::Log::Info(m_titleText + ": " + m_messageText);
    ViewController::Open(tween, show);
}

void MessageBox::Close(Tween tween) {
    if (ViewStack())
        ViewController::Close(tween);
    else
        Destroy();
}

Routine MessageBox::OpenAndWait() {
    Open();
    while (IsVisible())
        co_await UI::Constants::WaitForLoading;
}

bool MessageBox::CloseBy(const Answer& answer) {
    if (!answer.isShown || m_isAnswered) return false;
    m_isAnswered = true;
    const Ref<MessageBox> self = this;
    try {
        answer.callback();
    } catch (...) {
        engine::Log::CurrentException("the answer to the message box \"" + m_titleText + "\"");
    }
    if (self) Close();
    return true;
}

void MessageBox::OnClickExtraButton_NotInteractable() {
    if (m_extra.isShown) m_extraButtonNotInteractableCallback();
}

void MessageBox::OnBackPressed(bool pressed) {
    if (!IsShown()) return;
    OnClickCloseHelpTooltip();
    if (!CloseBy(m_negative) && !CloseBy(m_positive)) CloseBy(m_extra);
}

void MessageBox::OnKeyPressed() {
    using engine::Key;
    if (engine::Input::WasPressed(Key::Return)) OnClickPositiveButton();
    if (engine::Input::IsTextOpen()) return; // the letters belong to a text
    if (engine::Input::WasPressed(Key::P)) OnClickPositiveButton();
    if (engine::Input::WasPressed(Key::E)) OnClickExtraButton();
    if (engine::Input::WasPressed(Key::N)) OnClickNegativeButton();
}

// Its steps

void MessageBox::OnViewCreate() {
    ViewController::OnViewCreate();
    ResetUI();
}

void MessageBox::ResetUI() {
    if (extraButton) SundriesFunc::SetActive(&extraButton->Owner(), false);
    SundriesFunc::SetActive(negativeButton, false);
    SundriesFunc::SetActive(positiveButton, false);
    SundriesFunc::SetActive(helpButton, false);
    SetLabel(m_title, "");
    SetLabel(m_message, "");
}

void MessageBox::OnViewWillAppear(bool first) {
    ViewController::OnViewWillAppear(first);
    const Ref<LoadingManager> loading = UI::Manager::loadingManager();
    if (loading && !std::exchange(m_hidesLoadingIndicator, true)) loading->AddInvisibleLoadingIndicator(HoldName);
    if (!first || !messageDialogText) return;
    messageDialogText->Owner().SetActive(true);
    if (const auto text = messageDialogText->PartsComponent())
        StartRoutine(text->SetMessageTextSequential(m_messageText));
}

void MessageBox::OnViewDestroy() {
    ShowLoadingIndicatorAgain();
    ViewController::OnViewDestroy();
}

void MessageBox::DestroyManually() {
    ShowLoadingIndicatorAgain();
    if (g_current.Get() == this) g_current = nullptr;
    m_isAnswered = false;
    ViewController::DestroyManually();
}

void MessageBox::ShowLoadingIndicatorAgain() {
    if (!std::exchange(m_hidesLoadingIndicator, false)) return;
    if (const Ref<LoadingManager> loading = UI::Manager::loadingManager())
        loading->RemoveInvisibleLoadingIndicator(HoldName);
}

} // namespace game
