/// A message box in the manner of the story: a character says the message, and the buttons come when it is written.
#pragma once

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DialogTextPrefabParts;
class DialogUIModel;
class LocalizeText;
class MessageBoxButtons;

class DialogUIMessageBox : public ViewControllerInModal {
    ENGINE_CLASS(DialogUIMessageBox, ViewControllerInModal)

public:
    static constexpr const char* NAME = "DialogUIMessageBox";

    // These end when the box is open.

    static engine::Routine ShowAsk(std::string message, Action negativeButtonCallback, Action positiveButtonCallback);
    static engine::Routine ShowFailed(std::string message, Action buttonCallback);
    static engine::Routine ShowSuccess(std::string message, Action buttonCallback);

    DialogUIMessageBox& SetMessage(std::string text);
    DialogUIMessageBox& SetAskAction() { return SetAction(askActionName); }
    DialogUIMessageBox& SetFailedAction() { return SetAction(failedActionName); }
    DialogUIMessageBox& SetSuccessAction() { return SetAction(successActionName); }
    DialogUIMessageBox& SetName();
    DialogUIMessageBox& SetCharacter();
    DialogUIMessageBox& SetMessageDialogText();

    /// For the row of buttons.
    void OnAnswered() { Close(); }
    void OnBackPressed(bool pressed) override;

    engine::Ref<MessageBoxButtons> buttons;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    using Setter = DialogUIMessageBox& (DialogUIMessageBox::*)();

    /// Without a negative action there is no such button.
    static engine::Routine ShowBox(std::string message, Setter setAction, std::optional<Action> negative,
                                   Action positive);
    DialogUIMessageBox& SetAction(const std::string& name);
    engine::Routine WaitPrinting();
    engine::Routine ShowModel();

    std::string characterName; // text key
    std::int32_t characterID = 0;
    std::string askActionName;
    std::string failedActionName;
    std::string successActionName;
    engine::AssetRef<engine::GameObject> dialogUIModelObject;
    engine::Ref<LocalizeText> nameText;
    engine::Ref<DialogTextPrefabParts> messageDialogText;
    engine::Ref<engine::GameObject> parentOfModel;
    std::vector<engine::Ref<engine::GameObject>> hideObjects;

    std::string actionName;
    std::string messageText;
    engine::Ref<DialogUIModel> model;
};

} // namespace game
