#include "ui/framework/notices/MessageBox.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "core/config/Config.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundComponents.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/input/Input.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/AnswersOnceSeen.h"
#include "ui/framework/notices/ToolTip.h"

#include <deque>
#include <ranges>

namespace game {

using engine::Ref;
using engine::Routine;
using engine::RoutineHandle;

ENUM_TABLE(MessageBox::PopupType, MEMBER(Confirm), MEMBER(Selection), MEMBER(ExtraSelection))
CLASS_TABLE(MessageBox, FIELD(m_title), FORMER_NAME("title"), FIELD(messageDialogText), FIELD(m_message),
            FORMER_NAME("message"), NEEDED_FIELD(positiveButton), NEEDED_FIELD(positiveButtonText),
            FIELD(negativeButton), FIELD(negativeButtonText), FIELD(extraButton), FIELD(extraButtonText),
            FIELD(helpButton), FIELD(refusalSound), METHOD(OnClickPositiveButton), METHOD(OnClickNegativeButton),
            METHOD(OnClickExtraButton), METHOD(OnClickExtraButton_NotInteractable), METHOD(OnClickHelpTooltip),
            METHOD(OnClickCloseHelpTooltip))

namespace {

/// Under this name boxes keep the loading indicator out of sight.
constexpr const char* HoldName = "MessageBox";

std::deque<Ref<MessageBox>> g_queue;
Ref<MessageBox> g_current; // of the queue
engine::RoutineHandle g_processing;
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

void SetLabelByTableID(const Ref<LocalizeText>& label, std::string_view id) {
    if (label) label->SetTextByTableID(std::string(id));
}

} // namespace

// Making boxes

std::shared_ptr<CreateUIViewAsyncOperation<MessageBox>> MessageBox::CreateBuildViewAsyncOperation::Start() {
    return CreateUIViewAsyncOperation<MessageBox>::Start(BUILD_MESSAGE_BOX_NAME);
}

RoutineHandle MessageBox::Show(const std::string& title, const std::string& message, const std::string& okButton,
                               Action onClickOK, MessageBoxOptions options) {
    return Create(MESSAGE_BOX_NAME, title, message, std::move(options),
                  [=](MessageBox& box) { box.SetButtons(PopupType::Confirm, okButton, onClickOK); });
}

RoutineHandle MessageBox::ShowSelection(const std::string& title, const std::string& message,
                                        const std::string& okButton, Action onClickOK, const std::string& noButton,
                                        Action onClickNO, MessageBoxOptions options) {
    return Create(MESSAGE_BOX_NAME, title, message, std::move(options), [=](MessageBox& box) {
        box.SetButtons(PopupType::Selection, okButton, onClickOK, noButton, onClickNO);
    });
}

RoutineHandle MessageBox::ShowExtraSelection(const std::string& title, const std::string& message,
                                             const std::string& okButton, Action onClickOK, const std::string& noButton,
                                             Action onClickNO, MessageBoxExtraButton extraButton,
                                             MessageBoxOptions options) {
    return Create(MESSAGE_BOX_NAME, title, message, std::move(options), [=](MessageBox& box) {
        box.SetButtons(PopupType::ExtraSelection, okButton, onClickOK, noButton, onClickNO, extraButton);
    });
}

RoutineHandle MessageBox::ShowSelectionInBuild(const std::string& title, const std::string& message,
                                               const std::string& okButton, Action onClickOK,
                                               const std::string& noButton, Action onClickNO,
                                               MessageBoxOptions options) {
    const StringMng& texts = StringMng::Instance();
    const std::string ok = okButton.empty() ? texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_OK") : okButton;
    const std::string no = noButton.empty() ? texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_CLOSE") : noButton;
    return Create(BUILD_MESSAGE_BOX_NAME, title, message, std::move(options),
                  [=](MessageBox& box) { box.SetButtons(PopupType::Selection, ok, onClickOK, no, onClickNO); });
}

void MessageBox::ShowError(std::string_view packetName, std::string_view code, const std::string& errorDesc,
                           Action okCallback, MessageBoxOptions options) {
    const StringMng& texts = StringMng::Instance();
    // A code without a text still gets its box: the way on may hang on the button.
    const std::string* text = texts.FindString(errorDesc);
    if (!text || text->empty()) text = texts.FindString("ERROR_WITHOUT_TEXT");
    std::string message = text ? *text : errorDesc;
    if (message.find("{0}") != std::string::npos) message = engine::Format(message, errorDesc);
    options.helpString =
        engine::Format("Usn :{0}, Command : {1}, Code : {2}, desc : {3}", UserInfoTF::usn, packetName, code, errorDesc);
    options.isRefusal = true;
    Show(texts.GetString("ERROR_TITLE"), message, "", std::move(okCallback), std::move(options));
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

Routine MessageBox::Make(std::string templateName, Fill fill) {
    Ref<MessageBox> box;
    if (!HasInterface()) {
        const Ref<engine::GameObject> object = engine::GameObject::Make(templateName);
        object->KeepAcrossScenes();
        box = object->AddComponent<MessageBox>();
    } else if (const auto maker = ViewControllerMaker::Instance();
               maker && maker->creating() && templateName == BUILD_MESSAGE_BOX_NAME) {
        // The view that is being made may wait for this box's answer, as when its bundle has failed.
        box = CreateUIView<MessageBox>(templateName);
        if (box) maker->Park(box);
    } else {
        box = co_await CreateUIViewAsyncOperation<MessageBox>::Start(templateName);
    }
    if (box) fill(*box);
}

RoutineHandle MessageBox::Create(std::string templateName, const std::string& title, const std::string& message,
                                 MessageBoxOptions options, Fill setButtons) {
    return engine::AsyncStepExecutor::Start(Make(templateName, [=](MessageBox& box) {
        if (options.outlivesScenes)
            box.m_showAgain = [=] { Create(templateName, title, message, options, setButtons); };
        box.SetTopAlert(options.isTopAlert);
        box.SetRefusal(options.isRefusal);
        box.SetUnasked(options.isUnasked);
        box.SetTitle(title).SetMessage(message).SetHelpString(options.helpString);
        setButtons(box);
        if (options.createView) options.createView(box);
        Queue(&box);
    }));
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

Routine MessageBox::UntilAllAnswered() {
    const auto isMaking = [] { return ViewControllerMaker::Instance() && ViewControllerMaker::Instance()->creating(); };
    while (openedView() || !g_queue.empty() || isMaking())
        co_await engine::NextFrame();
}

void MessageBox::Clear() {
    std::exchange(g_processing, {}).Stop();
    std::vector<std::function<void()>> again;
    const auto keep = [&again](MessageBox& box) {
        if (box.m_showAgain && !box.m_isAnswered) again.push_back(box.m_showAgain);
    };
    if (const Ref<MessageBox> current = std::exchange(g_current, nullptr)) {
        keep(*current);
        current->m_isAnswered = true;
        current->Close();
    }
    for (const Ref<MessageBox>& box : std::exchange(g_queue, {})) {
        if (!box) continue;
        keep(*box);
        box->Destroy();
    }
    // The manager goes with a reset to the title, where these boxes lead, and takes the routine along.
    if (!again.empty() && UI::Manager::hasInstance())
        UI::Manager::Instance()->StartRoutine(ShowAgain(std::move(again)));
}

Routine MessageBox::ShowAgain(std::vector<std::function<void()>> boxes) {
    co_await engine::NextFrame();
    for (const std::function<void()>& show : boxes)
        show();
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

MessageBox& MessageBox::SetButtons(PopupType type, std::string_view positiveText, Action onClickPositive,
                                   std::string_view negativeText, Action onClickNegative, MessageBoxExtraButton extra) {
    SetPositiveButton(positiveText, std::move(onClickPositive));
    if (type != PopupType::Confirm) SetNegativeButton(negativeText, std::move(onClickNegative));
    if (type == PopupType::ExtraSelection)
        SetExtraButton(extra.text, extra.onClick, extra.interactable, extra.notInteractableCallback);
    return *this;
}

MessageBox& MessageBox::SetPositiveButtonByTableID(std::string_view id, Action callback) {
    SetAnswer(m_positive, positiveButton, std::move(callback));
    SetLabelByTableID(positiveButtonText, id.empty() ? "BTN_OK" : id);
    return *this;
}

MessageBox& MessageBox::SetNegativeButtonByTableID(std::string_view id, Action callback) {
    SetAnswer(m_negative, negativeButton, std::move(callback));
    SetLabelByTableID(negativeButtonText, id.empty() ? "BTN_CLOSE" : id);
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

MessageBox& MessageBox::SetExtraButton(Action callback, bool interactable, Action notInteractableCallback) {
    SetAnswer(m_extra, extraButton ? &extraButton->Owner() : nullptr, std::move(callback));
    if (extraButton) extraButton->SetInteractable(interactable);
    m_isExtraInteractable = interactable;
    m_extraButtonNotInteractableCallback = std::move(notInteractableCallback);
    return *this;
}

MessageBox& MessageBox::SetExtraButton(std::string_view text, Action callback, bool interactable,
                                       Action notInteractableCallback) {
    SetExtraButton(std::move(callback), interactable, std::move(notInteractableCallback));
    SetLabel(extraButtonText, text);
    return *this;
}

MessageBox& MessageBox::SetExtraButtonByTableID(std::string_view id, Action callback, bool interactable,
                                                Action notInteractableCallback) {
    SetExtraButton("", std::move(callback), interactable, std::move(notInteractableCallback));
    if (!id.empty()) SetLabelByTableID(extraButtonText, id);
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
    // The loading screen covers the alert stack.
    if (!IsVisible() && UI::Manager::isVisibleLoadingScreen() && UI::Manager::top()) m_isTopAlert = true;
    engine::Log::Info(m_titleText + ": " + m_messageText);
    if (m_isRefusal && refusalSound) refusalSound->PlaySound();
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
    if (!IsShown() || !TakesAnswers()) return;
    OnClickCloseHelpTooltip();
    if (CloseByNegativeButton()) return;
    if (m_positive.isShown)
        OnClickPositiveButton();
    else
        CloseByExtraButton();
}

bool MessageBox::TakesAnswers() const {
    return engine::CanvasGroup::Around(Owner()).isInteractable;
}

void MessageBox::OnKeyPressed() {
    using engine::Key;
    if (!TakesAnswers()) return;
    if (engine::Input::WasPressed(Key::Return))
        OnClickPositiveButton();
    else if (engine::Input::WasPressed(Key::E) && !engine::Input::IsTextOpen())
        OnClickExtraButton();
}

// The box's steps

void MessageBox::OnCreate() {
    ViewController::OnCreate();
    ResetUI();
}

void MessageBox::OnFrame() {
    using engine::Key;
    ViewController::OnFrame();
    if (engine::Input::IsTextOpen()) return; // the letters belong to a text
    if (!TakesAnswers()) return;
    // A key goes the button's way, on which a box may check or ask something first.
    if (engine::Input::WasPressed(Key::P)) OnClickPositiveButton();
    if (engine::Input::WasPressed(Key::E)) CloseByExtraButton();
    if (engine::Input::WasPressed(Key::N)) CloseByNegativeButton();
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
    if (m_isUnasked) StartRoutine(TakeAnswersOnceSeen(&Owner()));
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
    std::erase(g_opened, Ref<MessageBox>(this)); // it lives on for the next time
    m_isAnswered = m_isRefusal = m_isUnasked = false;
    m_showAgain = nullptr;
    ViewController::DestroyManually();
}

void MessageBox::ShowLoadingIndicatorAgain() {
    if (!std::exchange(m_hidesLoadingIndicator, false)) return;
    if (const Ref<LoadingManager> loading = UI::Manager::loadingManager())
        loading->RemoveInvisibleLoadingIndicator(HoldName);
}

} // namespace game
