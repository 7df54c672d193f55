/// A box with a title, a message and up to three buttons, each of which closes it. Boxes wait for one another.
///
///     MessageBox::Show(title, message);
///     MessageBox::ShowSelection(title, question, "", {this, [this] { Buy(); }});
#pragma once

#include "engine/base/NumberFormat.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DialogTextPrefabParts;
class InteractableOrNotButton;
class LocalizeText;
class ToolTip;

class MessageBox;

/// What few boxes need.
struct MessageBoxOptions {
    std::function<void(MessageBox&)> createView = {}; ///< Changes the box before it opens.
    std::string helpString = {};                      ///< For developers, behind a help button.
    bool isTopAlert = false;                          ///< On the top stack, above other boxes.
};

class MessageBox : public ViewController {
    ENGINE_CLASS(MessageBox, ViewController)

public:
    static constexpr const char* MESSAGE_BOX_NAME = "MessageBox";
    /// Works before anything is downloaded.
    static constexpr const char* BUILD_MESSAGE_BOX_NAME = "MessageBox_Build";

    enum class PopupType : std::int32_t {
        Confirm = 0,        ///< Positive.
        Selection = 1,      ///< Positive and negative.
        ExtraSelection = 2, ///< All three.
    };

    // Queue a box. An empty text of a button reads "OK" or "Close" in the player's language.

    static void Show(const std::string& title, const std::string& message, const std::string& okButton = {},
                     Action onClickOK = {}, MessageBoxOptions options = {});
    static void ShowSelection(const std::string& title, const std::string& message, const std::string& okButton = {},
                              Action onClickOK = {}, const std::string& noButton = {}, Action onClickNO = {},
                              MessageBoxOptions options = {});
    /// Three buttons. `MessageBoxOptions::createView` can make the extra one refuse.
    static void ShowExtraSelection(const std::string& title, const std::string& message, const std::string& okButton,
                                   Action onClickOK, const std::string& noButton, Action onClickNO,
                                   const std::string& extraButton, Action onClickExtra, MessageBoxOptions options = {});
    /// In the built-in template: works before anything is downloaded.
    static void ShowSelectionInBuild(const std::string& title, const std::string& message, const std::string& okButton,
                                     Action onClickOK, const std::string& noButton, Action onClickNO,
                                     MessageBoxOptions options = {});
    /// For a refused request to the server.
    static void ShowError(std::string_view packetName, int code, const std::string& errorDesc, Action okCallback = {});
    /// Opens at once, in the built-in template; the texts are ids of built-in texts.
    static void ShowBuiltIn(const std::string& title, const std::string& message, const std::string& okButton,
                            Action onClickOK = {});

    /// The box that waits for the player's answer, the latest if there are several; absent when none is open.
    static engine::Ref<MessageBox> openedView();
    /// Closes the queued box that is open, and drops those that wait. No button's action runs.
    static void Clear();

    // A box of one's own: make it, fill it, open it. Only a button that was set shows, and closes the box.

    /// Without a text it reads as a question before a purchase.
    MessageBox& SetTitle(std::string_view text);
    MessageBox& SetTitleByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments = {});
    MessageBox& SetTitleEmpty();
    MessageBox& SetMessage(std::string_view text);
    MessageBox& SetMessageByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments = {});
    MessageBox& SetHelpString(std::string helpString);
    MessageBox& SetPositiveButton(std::string_view text = {}, Action callback = {});
    MessageBox& SetNegativeButton(std::string_view text = {}, Action callback = {});
    /// Without a text the template's stays.
    MessageBox& SetExtraButton(std::string_view text, Action callback = {});
    /// The extra button refuses, and calls this instead.
    MessageBox& SetExtraButtonNotInteractable(Action callback);
    bool ShownAnyButtons() const { return m_positive.isShown || m_negative.isShown || m_extra.isShown; }

    using ViewController::Show;
    void Open(Tween tween = Tween::Yes, ShowNow show = ShowNow::Yes) override;
    void Close(Tween tween = Tween::Yes) override;
    void DestroyManually() override;
    /// Opens it outside the queue and ends when it is gone.
    engine::Routine OpenAndWait();

    const std::string& title() const { return m_titleText; }
    const std::string& message() const { return m_messageText; }

    engine::Ref<ViewControllerStack> ViewStack() const override;
    void OnKeyPressed() override;
    void OnBackPressed(bool pressed) override;

    // For the template's buttons.

    virtual void OnClickPositiveButton() { CloseBy(m_positive); }
    virtual void OnClickNegativeButton() { CloseBy(m_negative); }
    virtual void OnClickExtraButton() { CloseBy(m_extra); }
    virtual void OnClickExtraButton_NotInteractable();
    virtual void OnClickHelpTooltip();
    virtual void OnClickCloseHelpTooltip();

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;
    /// Hides the buttons and empties the texts.
    virtual void ResetUI();

private:
    struct Answer {
        bool isShown = false;
        Action callback;
    };

    static engine::Routine Make(std::string templateName, std::function<void(MessageBox&)> fill);
    void Apply(const MessageBoxOptions& options);
    static void Queue(const engine::Ref<MessageBox>& box);
    static engine::Routine OpenOneByOne();

    void SetAnswer(Answer& answer, const engine::Ref<engine::GameObject>& button, Action callback);
    /// Runs the button's action, if none has run yet, and closes the box.
    bool CloseBy(const Answer& answer);
    void ShowLoadingIndicatorAgain();

    engine::Ref<LocalizeText> m_title;
    engine::Ref<DialogTextPrefabParts> messageDialogText; // writes the message letter by letter
    engine::Ref<LocalizeText> m_message;
    engine::Ref<engine::GameObject> positiveButton;
    engine::Ref<LocalizeText> positiveButtonText;
    engine::Ref<engine::GameObject> negativeButton;
    engine::Ref<LocalizeText> negativeButtonText;
    engine::Ref<InteractableOrNotButton> extraButton;
    engine::Ref<LocalizeText> extraButtonText;
    engine::Ref<engine::GameObject> helpButton;

    std::string m_titleText;
    std::string m_messageText;
    std::string m_helpText;
    engine::Ref<ToolTip> m_helpTooltip;
    Answer m_positive;
    Answer m_negative;
    Answer m_extra;
    Action m_extraButtonNotInteractableCallback;
    bool m_isTopAlert = false;
    bool m_isAnswered = false;
    bool m_hidesLoadingIndicator = false;
};
ENGINE_ENUM(MessageBox::PopupType)

} // namespace game
