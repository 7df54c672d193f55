/// A box with a title, a message and up to three buttons, each of which closes it. Boxes wait for one another.
///
///     MessageBox::Show(title, message);
///     MessageBox::ShowSelection(title, question, "", {this, [this] { Buy(); }});
#pragma once

#include "engine/base/NumberFormat.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DialogTextPrefabParts;
class InteractableOrNotButton;
class LocalizeText;
class PlaySoundInActive;
class ToolTip;

class MessageBox;

/// What few boxes need.
struct MessageBoxOptions {
    std::function<void(MessageBox&)> createView = {}; ///< Changes the box before it opens.
    std::string helpString = {};                      ///< For developers, behind a help button.
    bool isTopAlert = false;                          ///< On the top stack, above other boxes.
    /// Comes again when a change of scenes has swept it away unanswered: its button is the only way on.
    bool outlivesScenes = false;
    bool isRefusal = false; ///< Something asked for isn't done, and the box is heard as it opens.
    bool isUnasked = false; ///< Comes up amid touches for something else, and takes answers once it has been seen.
};

/// The third button of a box.
struct MessageBoxExtraButton {
    std::string text = {};
    Action onClick = {};
    bool interactable = true;
    Action notInteractableCallback = {}; ///< Called instead while it refuses; the box stays open.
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

    /// Makes a box from the built-in template, for the caller to fill and open.
    struct CreateBuildViewAsyncOperation {
        static std::shared_ptr<CreateUIViewAsyncOperation<MessageBox>> Start();
    };

    // Queue a box. An empty text of a button reads "OK" or "Close" in the player's language. The result is the routine
    // that makes the box.

    static engine::RoutineHandle Show(const std::string& title, const std::string& message,
                                      const std::string& okButton = {}, Action onClickOK = {},
                                      MessageBoxOptions options = {});
    /// Tells why what the player has asked for isn't done.
    static engine::RoutineHandle Refuse(const std::string& title, const std::string& message, Action onClickOK = {}) {
        return Show(title, message, {}, std::move(onClickOK), {.isRefusal = true});
    }
    static engine::RoutineHandle ShowSelection(const std::string& title, const std::string& message,
                                               const std::string& okButton = {}, Action onClickOK = {},
                                               const std::string& noButton = {}, Action onClickNO = {},
                                               MessageBoxOptions options = {});
    static engine::RoutineHandle ShowExtraSelection(const std::string& title, const std::string& message,
                                                    const std::string& okButton, Action onClickOK,
                                                    const std::string& noButton, Action onClickNO,
                                                    MessageBoxExtraButton extraButton, MessageBoxOptions options = {});
    /// In the built-in template: works before anything is downloaded.
    static engine::RoutineHandle ShowSelectionInBuild(const std::string& title, const std::string& message,
                                                      const std::string& okButton, Action onClickOK,
                                                      const std::string& noButton, Action onClickNO,
                                                      MessageBoxOptions options = {});
    using Fill = std::function<void(MessageBox&)>;
    /// In a template of one's own, whose class derives from this one.
    static engine::RoutineHandle Create(std::string templateName, const std::string& title, const std::string& message,
                                        MessageBoxOptions options, Fill setButtons);
    /// Tells the player that the server has refused a request.
    static void ShowError(std::string_view packetName, std::string_view code, const std::string& errorDesc,
                          Action okCallback = {}, MessageBoxOptions options = {});
    static void ShowError(std::string_view packetName, int code, const std::string& errorDesc, Action okCallback = {},
                          MessageBoxOptions options = {}) {
        ShowError(packetName, std::to_string(code), errorDesc, std::move(okCallback), std::move(options));
    }
    /// Opens at once, in the built-in template; the texts are ids of built-in texts.
    static void ShowBuiltIn(const std::string& title, const std::string& message, const std::string& okButton,
                            Action onClickOK = {});

    /// The box that waits for the player's answer, the latest if there are several; absent when none is open.
    static engine::Ref<MessageBox> openedView();
    /// Ends when the player has answered all boxes, and those that the answers lead to.
    static engine::Routine UntilAllAnswered();
    /// Closes the queued box that is open, and drops those that wait. No button's action runs. A box that is still
    /// being made comes all the same, and one that outlives scenes comes again.
    static void Clear();

    // A box of one's own: make it, fill it, open it. Only a button that was set shows, and closes the box.

    /// Without a text it reads as a question before a purchase.
    MessageBox& SetTitle(std::string_view text);
    MessageBox& SetTitleByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments = {});
    MessageBox& SetTitleEmpty();
    MessageBox& SetMessage(std::string_view text);
    MessageBox& SetMessageByTableID(std::string_view id, std::vector<engine::FormatArgument> arguments = {});
    MessageBox& SetHelpString(std::string helpString);
    /// Sets the buttons that the type has.
    MessageBox& SetButtons(PopupType type, std::string_view positiveText, Action onClickPositive,
                           std::string_view negativeText = {}, Action onClickNegative = {},
                           MessageBoxExtraButton extra = {});
    MessageBox& SetPositiveButton(std::string_view text = {}, Action callback = {});
    MessageBox& SetPositiveButtonByTableID(std::string_view id, Action callback = {});
    MessageBox& SetNegativeButton(std::string_view text = {}, Action callback = {});
    MessageBox& SetNegativeButtonByTableID(std::string_view id, Action callback = {});
    MessageBox& SetExtraButton(std::string_view text, Action callback, bool interactable = true,
                               Action notInteractableCallback = {});
    MessageBox& SetExtraButtonByTableID(std::string_view id, Action callback, bool interactable = true,
                                        Action notInteractableCallback = {});
    /// The template's label stays.
    MessageBox& SetExtraButton(Action callback, bool interactable = true, Action notInteractableCallback = {});
    void SetRefusal(bool isRefusal) { m_isRefusal = isRefusal; }
    void SetUnasked(bool isUnasked) { m_isUnasked = isUnasked; }
    /// Whether it is on the top stack, above other boxes.
    bool IsTopAlert() const { return m_isTopAlert; }
    void SetTopAlert(bool isTopAlert) { m_isTopAlert = isTopAlert; }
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

    // Run the button's action and close the box. False when the button isn't set, or the box has its answer already.

    bool CloseByPositiveButton() { return CloseBy(m_positive); }
    bool CloseByNegativeButton() { return CloseBy(m_negative); }
    /// Also false while the button refuses: no key gets past that.
    bool CloseByExtraButton() { return m_isExtraInteractable && CloseBy(m_extra); }

    // For the template's buttons.

    virtual void OnClickPositiveButton() { CloseByPositiveButton(); }
    virtual void OnClickNegativeButton() { CloseByNegativeButton(); }
    virtual void OnClickExtraButton() { CloseByExtraButton(); }
    virtual void OnClickExtraButton_NotInteractable();
    virtual void OnClickHelpTooltip();
    virtual void OnClickCloseHelpTooltip();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;
    /// Hides the buttons and empties the texts.
    virtual void ResetUI();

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
    engine::Ref<PlaySoundInActive> refusalSound;

private:
    struct Answer {
        bool isShown = false;
        Action callback;
    };

    static engine::Routine Make(std::string templateName, Fill fill);
    static void Queue(const engine::Ref<MessageBox>& box);
    static engine::Routine OpenOneByOne();
    static engine::Routine ShowAgain(std::vector<std::function<void()>> boxes);

    void SetAnswer(Answer& answer, const engine::Ref<engine::GameObject>& button, Action callback);
    /// Runs the button's action, if none has run yet, and closes the box.
    bool CloseBy(const Answer& answer);
    void ShowLoadingIndicatorAgain();
    bool TakesAnswers() const;

    std::string m_titleText;
    std::string m_messageText;
    std::string m_helpText;
    engine::Ref<ToolTip> m_helpTooltip;
    Answer m_positive;
    Answer m_negative;
    Answer m_extra;
    Action m_extraButtonNotInteractableCallback;
    bool m_isExtraInteractable = true;
    bool m_isTopAlert = false;
    bool m_isRefusal = false;
    bool m_isUnasked = false;
    bool m_isAnswered = false;
    bool m_hidesLoadingIndicator = false;
    std::function<void()> m_showAgain; // for one that outlives scenes
};
ENGINE_ENUM(MessageBox::PopupType)

} // namespace game
