#include "screens/avatar/UserCustomizePanels.h"

#include "engine/fonts/EscapeMarkup.h"
#include "net/http/HttpPackets.h"
#include "records/items/ItemData.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(UserCustomizePanel, OVERLOAD(Show, void), OVERLOAD(Hide, void))
CLASS_TABLE(UserCustomizeIntroPanel)
CLASS_TABLE(UserCustomizeItemPanel, NEEDED_FIELD(unlockButton), NEEDED_FIELD(undressButton),
            NEEDED_FIELD(confirmButton), FIELD(undressableTypes), FIELD(onCompleteUnlockParts),
            METHOD(SetInteractableButton), METHOD(ShowUndressButton), METHOD(ShowNothingSelected),
            METHOD(OnRecvUnlockUserCharParts), PROTOCOL_METHOD("UnlockUserCharParts", Last))
CLASS_TABLE(UserCustomizeMakeupEntryUI, FIELD(autoHideTime))
CLASS_TABLE(UserCustomizeWearListPanel, NEEDED_FIELD(txt))

void UserCustomizeItemPanel::OnViewCreate() {
    Base::OnViewCreate();
    customizeUI = Owner().GetComponentInParents<UserCustomizeUI>(engine::Search::WithInactive);
}

void UserCustomizeItemPanel::SetInteractableButton(UserCustomizeUI::Item data) {
    if (!data) return;
    const auto* part = Parts::RowOf<THPartsTable>(data->ItemID());
    unlockButton->SetInteractable(!data->HasItem() && part && part->unlockType == TableEnum::unlockType::GOODS);
    confirmButton->SetInteractable(customizeUI->CheckAllUnlockedCurParts() &&
                                   !Holder<UserInfoTF>().userPartsData().Contain(data->ItemID()));
}

void UserCustomizeItemPanel::ShowUndressButton(UserCustomizeUI::Item data) {
    const UserPartsData& saved = Holder<UserInfoTF>().userPartsData();
    const bool canUndress = BaseItemData::Has(data) && Parts::Contains(undressableTypes, data->ItemType()) &&
                            saved.GetPartsID(UserPartsData::GetPartsType(data->ItemType())) == data->ItemID();
    Parts::Show(undressButton, canUndress);
    undressButton->SetInteractable(canUndress);
    Parts::Show(confirmButton, !canUndress);
}

void UserCustomizeItemPanel::ShowNothingSelected() {
    ShowUndressButton(nullptr);
    unlockButton->SetInteractable(false);
    confirmButton->SetInteractable(false);
}

void UserCustomizeItemPanel::OnRecvUnlockUserCharParts(const HttpResponsePacket& response) {
    if (response.IsSuccess() && Owner().IsActive()) onCompleteUnlockParts.Call();
}

void UserCustomizeMakeupEntryUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    StartRoutine(AutoHide());
}

engine::Routine UserCustomizeMakeupEntryUI::AutoHide() {
    co_await engine::WaitSeconds{autoHideTime};
    View::Hide();
}

void UserCustomizeWearListPanel::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    txt->SetTextByTableID("PLAYER_CHAR_GUIDE_WEAR_2", {engine::EscapeMarkup(Holder<UserInfoTF>().userName())});
}

} // namespace game
