/*
 * Lets the player pick an account slot or, in edit mode, delete one. The first appearance fills
 * the cells from the slots in UserInfoTF. A click stores the cell's index and closes the popup,
 * after which the opener can read the choice. A deletion is handed to DeleteAccountPopup, and the
 * cells are filled again once that has closed.
 */
#include "screens/settings/SelectAccountPopup.h"

#include "core/scene/SceneObjects.h"
#include "screens/settings/ConnectToChannelAccountItems.h"
#include "screens/settings/DeleteAccountPopup.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

CLASS_TABLE(SelectAccountPopup, NEEDED_FIELD(accountItems), FIELD(showWhenSelect), FIELD(showWhenDelete),
            METHOD(OnClickItem), METHOD(OnClickDelete), METHOD(OnClickEdit), METHOD(OnClickClose))

void SelectAccountPopup::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    if (!first) return;
    // Set beforehand, so that a close without a click on an account counts as no choice.
    m_selectedIndex = NoChoice;
    SetItems();
    SetEditMode(false);
}

bool SelectAccountPopup::SetItems() {
    const RecordList<UserSlot>& slots = Holder<UserInfoTF>().userSlots();
    const ConnectToChannelAccountItems::ViewItem item(slots);
    // Without slots the cells are emptied all the same: the last account may just have been deleted.
    return accountItems->Set(slots.IsPresent() ? &item : nullptr, true);
}

void SelectAccountPopup::SetEditMode(bool editMode) {
    accountItems->SetEditMode(editMode);
    ShowEitherObjects(editMode, showWhenDelete, showWhenSelect);
}

int SelectAccountPopup::GetIndex(const ConnectToChannelAccountItem& item) {
    // Counts the cell's parent among its siblings, not the cell itself: a cell below the third
    // child gives 2. The parents must therefore stand in slot order, as both choice and deletion
    // use this number.
    return item.Owner().Parent()->SiblingIndex();
}

void SelectAccountPopup::OnClickItem(engine::Ref<ConnectToChannelAccountItem> item) {
    m_selectedIndex = GetIndex(*item);
    Close();
}

void SelectAccountPopup::OnClickDelete(engine::Ref<ConnectToChannelAccountItem> item) {
    StartRoutine(DeleteAccount(GetIndex(*item)));
}

void SelectAccountPopup::OnClickEdit() {
    SetEditMode(!accountItems->editMode());
}

void SelectAccountPopup::OnClickClose() {
    m_selectedIndex = NoChoice;
    Close();
}

engine::Routine SelectAccountPopup::DeleteAccount(int slot) {
    co_await DeleteAccountPopup::OpenAndWaitAsyncOperation(slot);
    // Runs after a cancelled deletion as well, and then shows the same slots again. Edit mode is
    // left as it was.
    SetItems();
}

} // namespace game
