/*
 * Holds back the deletion of an account until the typed text matches its nick. The opener passes a
 * slot number, the first appearance turns it into the slot's record, and each change of the input
 * is compared with that record to switch the template between its two states. The delete click
 * starts a routine that waits for the deletion, then for fresh account info, and then closes the
 * popup. The record doubles as the permission: while it is null, neither the comparison nor the
 * click gets through.
 */
#include "screens/settings/DeleteAccountPopup.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/InputField.h"
#include "net/login/NetworkFramePackets.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizeText.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

CLASS_TABLE(DeleteAccountPopup, FIELD(messageText), NEEDED_FIELD(nicknameInputField), FIELD(showWhenPossibleToDelete),
            FIELD(hideWhenPossibleToDelete), FIELD(interactableButtons), METHOD(OnChangeInputField),
            METHOD(OnClickDelete), METHOD(OnClickImpossibleToDelete), METHOD(OnClickClose))

std::shared_ptr<engine::AsyncOperation> DeleteAccountPopup::OpenAndWaitAsyncOperation(int selectedSlot) {
    // The number has to be in place before the first appearance, which looks the slot up by it.
    return OpenAndWaitViewControllerAsyncOperation<DeleteAccountPopup>::Start(
        [selectedSlot](DeleteAccountPopup& popup) { popup.m_selectedSlot = selectedSlot; });
}

void DeleteAccountPopup::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    // A later appearance must not look the slot up again, since a deletion may have dropped the
    // record on purpose.
    if (!first) return;
    m_selectedUserSlot = Holder<UserInfoTF>().GetUserSlot(m_selectedSlot);
    if (messageText) messageText->SetTextByFormat({m_selectedUserSlot ? m_selectedUserSlot->nick.Get() : ""});
    ShowPossibleToDelete(false);
}

void DeleteAccountPopup::ShowPossibleToDelete(bool show) {
    ShowEitherObjects(show, showWhenPossibleToDelete, hideWhenPossibleToDelete);
    for (const auto& button : interactableButtons)
        if (button) button->SetInteractable(show);
}

void DeleteAccountPopup::OnChangeInputField() {
    ShowPossibleToDelete(m_selectedUserSlot && nicknameInputField->Text() == m_selectedUserSlot->nick.Get());
}

void DeleteAccountPopup::OnClickImpossibleToDelete() {
    MessageAlarmUI::Refuse("ACCOUNT_DELETE_POP_MSG_1");
}

void DeleteAccountPopup::OnClickDelete() {
    if (!m_selectedUserSlot) return;
    m_deleting.Stop(); // an attempt that was refused waits for ever
    m_deleting = StartRoutine(DeleteAndReload());
}

engine::Routine DeleteAccountPopup::DeleteAndReload() {
    const std::string playerID = Plugins::zanthorS().clientID();
    co_await NetworkFramePackets::DeleteAccountSlotAsyncOperation::Start(playerID, *m_selectedUserSlot,
                                                                         Holder<UserInfoTF>().dk4a());
    // Dropped before the second wait: a click during the reload then returns early, instead of
    // stopping this routine and asking for another deletion.
    m_selectedUserSlot.reset();
    ShowPossibleToDelete(false);
    // Closing waits for the reload, because SelectAccountPopup refills its cells from UserInfoTF
    // as soon as this popup has ended.
    co_await NetworkFramePackets::SendGetAccountInfoAsyncOperation::Start(playerID, true);
    Close();
}

} // namespace game
