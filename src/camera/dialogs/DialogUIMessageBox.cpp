#include "camera/dialogs/DialogUIMessageBox.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "camera/dialogs/DialogUIModel.h"
#include "core/scene/SceneObjects.h"
#include "engine/objects/Instantiate.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageBoxButtons.h"

namespace game {

CLASS_TABLE(DialogUIMessageBox, FIELD(characterName), FIELD(characterID), FIELD(askActionName), FIELD(failedActionName),
            FIELD(successActionName), NEEDED_FIELD(dialogUIModelObject), NEEDED_FIELD(nameText),
            NEEDED_FIELD(messageDialogText), NEEDED_FIELD(parentOfModel), FIELD(hideObjects), NEEDED_FIELD(buttons),
            METHOD(OnAnswered))

engine::Routine DialogUIMessageBox::ShowAsk(std::string message, Action negativeButtonCallback,
                                            Action positiveButtonCallback) {
    return ShowBox(std::move(message), &DialogUIMessageBox::SetAskAction, std::move(negativeButtonCallback),
                   std::move(positiveButtonCallback));
}

engine::Routine DialogUIMessageBox::ShowFailed(std::string message, Action buttonCallback) {
    return ShowBox(std::move(message), &DialogUIMessageBox::SetFailedAction, std::nullopt, std::move(buttonCallback));
}

engine::Routine DialogUIMessageBox::ShowSuccess(std::string message, Action buttonCallback) {
    return ShowBox(std::move(message), &DialogUIMessageBox::SetSuccessAction, std::nullopt, std::move(buttonCallback));
}

engine::Routine DialogUIMessageBox::ShowBox(std::string message, Setter setAction, std::optional<Action> negative,
                                            Action positive) {
    const engine::Ref<DialogUIMessageBox> box = co_await CreateUIViewAsyncOperation<DialogUIMessageBox>::Start(NAME);
    if (!box) co_return;
    std::invoke(setAction, box->SetMessage(std::move(message)));
    if (negative) box->buttons->SetNegativeButton(StringMng::Get("BTN_CLOSE"), std::move(*negative));
    box->buttons->SetPositiveButton(StringMng::Get("BTN_OK"), std::move(positive));
    box->Open();
}

DialogUIMessageBox& DialogUIMessageBox::SetMessage(std::string text) {
    messageText = std::move(text);
    return *this;
}

DialogUIMessageBox& DialogUIMessageBox::SetAction(const std::string& name) {
    actionName = name;
    return *this;
}

DialogUIMessageBox& DialogUIMessageBox::SetName() {
    nameText->SetTextByTableID(characterName);
    return *this;
}

DialogUIMessageBox& DialogUIMessageBox::SetCharacter() {
    model = engine::Instantiate(dialogUIModelObject)->GetComponent<DialogUIModel>();
    model->Set(characterID);
    model->SetAnchor(parentOfModel);
    model->SetAction(actionName);
    return *this;
}

DialogUIMessageBox& DialogUIMessageBox::SetMessageDialogText() {
    messageDialogText->PartsComponent()->SetBlock(true);
    StartRoutine(messageDialogText->SetMessageTextSequential(messageText));
    return *this;
}

void DialogUIMessageBox::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    if (!first) return;
    for (const engine::Ref<engine::GameObject>& object : hideObjects)
        SundriesFunc::SetActive(object, false);
    buttons->Owner().SetActive(false);
    SetName().SetCharacter().SetMessageDialogText();
    StartRoutine(WaitPrinting());
}

void DialogUIMessageBox::OnViewDidAppear(bool first) {
    ViewControllerInModal::OnViewDidAppear(first);
    if (first) StartRoutine(ShowModel());
}

engine::Routine DialogUIMessageBox::WaitPrinting() {
    do
        co_await engine::EndOfFrame();
    while (messageDialogText->PartsComponent()->printingMessage());
    buttons->Owner().SetActive(true);
}

engine::Routine DialogUIMessageBox::ShowModel() {
    co_await engine::EndOfFrame();
    model->SetActive(true);
}

void DialogUIMessageBox::OnBackPressed(bool pressed) {
    if (IsPossibleToClose()) buttons->OnClickNegativeButton();
}

} // namespace game
