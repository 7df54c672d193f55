/// Deletes the account of one slot, once the player has typed its name.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class InputField;
}

namespace game {

class InteractableOrNotButton;
class LocalizeText;
struct UserSlot;

class DeleteAccountPopup : public ViewControllerInModal {
    ENGINE_CLASS(DeleteAccountPopup, ViewControllerInModal)

public:
    /// Ends when the popup has closed; UserInfoTF then holds the slots that are left.
    static std::shared_ptr<engine::AsyncOperation> OpenAndWaitAsyncOperation(int selectedSlot);

    // For the template.
    void OnChangeInputField();
    void OnClickDelete();
    void OnClickImpossibleToDelete();
    void OnClickClose() { Close(); }

protected:
    void OnViewWillAppear(bool first) override;

private:
    void ShowPossibleToDelete(bool show);
    engine::Routine DeleteAndReload();

    engine::Ref<LocalizeText> messageText;
    engine::Ref<engine::InputField> nicknameInputField;
    std::vector<engine::Ref<engine::GameObject>> showWhenPossibleToDelete;
    std::vector<engine::Ref<engine::GameObject>> hideWhenPossibleToDelete;
    std::vector<engine::Ref<InteractableOrNotButton>> interactableButtons;

    int m_selectedSlot = 0;
    std::shared_ptr<UserSlot> m_selectedUserSlot;
    engine::RoutineHandle m_deleting;
};

} // namespace game
