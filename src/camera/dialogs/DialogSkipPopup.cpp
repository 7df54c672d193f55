/*
 * Makes a message box for skipping and closes it when the view it was opened for is gone.
 * ShowWithDescription stores that view in the box as it is made, and OnFrame then watches it.
 */
#include "camera/dialogs/DialogSkipPopup.h"

#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(DialogSkipPopup, NEEDED_FIELD(descriptionText))

engine::RoutineHandle
DialogSkipPopup::ShowWithDescription(const std::string& title, const std::string& message,
                                     const std::string& descriptionText, const std::string& okButtonString,
                                     Action onClickOK, const std::string& noButtonString, Action onClickNO,
                                     CheckViewIsAlive checkViewIsAlive, const engine::Ref<View>& mainView,
                                     std::function<void(const engine::Ref<DialogSkipPopup>&)> createView) {
    // Copies all arguments, because the box is made by a routine and the caller's references may
    // have ended by then.
    const auto describe = [=](MessageBox& box) {
        DialogSkipPopup* popup = box.As<DialogSkipPopup>();
        if (!popup) return;
        popup->descriptionText->SetText(descriptionText);
        popup->targetView = mainView;
        popup->enableCheckView = checkViewIsAlive == CheckViewIsAlive::Yes;
        if (createView) createView(popup);
    };
    return Create("SkipPopup", title, message, {.createView = describe}, [=](MessageBox& box) {
        box.SetButtons(PopupType::Selection, okButtonString, onClickOK, noButtonString, onClickNO);
    });
}

void DialogSkipPopup::OnFrame() {
    MessageBox::OnFrame();
    if (!enableCheckView || targetView) return;
    // Cleared first, so that Close is called once even if further frames follow. A null mainView
    // with Yes closes the box in its first frame.
    enableCheckView = false;
    Close();
}

} // namespace game
