#include "screens/avatar/UserCustomizeUI.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/WornParts.h"
#include "records/items/ItemData.h"
#include "screens/lobby/FirstUnitOf.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(UserCustomizeUI, FIELD(onSelectParts), FIELD(onChangeParts), FIELD(onCompleteChangeParts),
            FIELD(isDummyPlay), WRITE_ONLY_PROPERTY(targetActorGroupID, SetTargetActorGroupID), TRIGGER_ACCESS,
            METHOD(OnClickChangeParts), METHOD(OnClickConfirmCustomize), METHOD(UndressParts), METHOD(UnlockParts),
            METHOD(ResetUserCharacter), METHOD(PushView), METHOD(PopView), METHOD(MoveToLobbyScene),
            METHOD(SendTriggerEvent), METHOD(OnRecvChangeUserCharacter), PROTOCOL_METHOD("ChangeUserCharacter", Third),
            METHOD(OnRecvUnlockUserPart), PROTOCOL_METHOD("UnlockUserCharParts", Third))

namespace {

const THPartsTable* PartOf(const UserCustomizeUI::Item& data) {
    return data ? Parts::RowOf<THPartsTable>(data->ItemID()) : nullptr;
}

} // namespace

void UserCustomizeUI::OnViewCreate() {
    Base::OnViewCreate();
    subPanelStack.clear();
}

// The avatar in the stage

void UserCustomizeUI::SetTargetActorGroupID(std::int32_t groupID) {
    if (const engine::Ref<QZActor> actor = FirstUnitOf(groupID)) m_userActor = actor;
}

engine::Ref<MAPartsBody> UserCustomizeUI::partsBody() const {
    return m_userActor ? m_userActor->GetComponent<MAPartsBody>() : nullptr;
}

void UserCustomizeUI::UpdateModel() {
    const engine::Ref<MAPartsBody> body = partsBody();
    if (!body) return;
    body->SetParts(Holder<UserInfoTF>().tempUserPartsData());
    body->BuildMesh(MAPartsBody::BlockedParts::Skip);
    if (const engine::Ref<MAFaceControl> face = m_userActor->faceControlBase()) face->Initialize();
    onChangeParts.Call(lastChangedPartsType);
}

void UserCustomizeUI::ResetUserCharacter() {
    Holder<UserInfoTF>().SetTempUserCustomizeInfo(Holder<UserInfoTF>().userPartsData());
    UpdateModel();
}

// Changing

void UserCustomizeUI::OnClickChangeParts(Item data) {
    const THPartsTable* part = PartOf(data);
    UserPartsData avatar = Holder<UserInfoTF>().tempUserPartsData();
    if (!part || avatar.GetPartsID(part->parts) == part->key) return;
    onSelectParts.Call(part->parts);
    avatar.SetParts(data->ItemType(), part->key);
    Holder<UserInfoTF>().SetTempUserCustomizeInfo(avatar);
    UpdateModel();
}

void UserCustomizeUI::OnClickConfirmCustomize() {
    const UserInfoTF& user = Holder<UserInfoTF>();
    std::set<std::int32_t> changed;
    for (const std::int32_t partsID : user.tempUserPartsData().ToList(false))
        if (!user.userPartsData().Contain(partsID)) changed.insert(partsID);
    const auto* part = changed.size() == 1 ? Parts::RowOf<THPartsTable>(*changed.begin()) : nullptr;
    if (!part) return;
    lastChangedPartsType = part->parts;
    const Action save = {this, [this] { RequestChangeCustomize(Holder<UserInfoTF>().tempUserPartsData()); }};
    if (isDummyPlay || part->priceType == 0) return save();
    BuyPopup::Show({.priceType = WealthType(part->priceType),
                    .price = part->priceValue,
                    .message = StringMng::Get("PLAYER_CHAR_GUIDE_MAKEUP_3"),
                    .confirmText = StringMng::Get("PLAYER_CHAR_BTN_OK_MAKEUP"),
                    .cancelText = StringMng::Get("PLAYER_CHAR_BTN_BACK_MAKEUP"),
                    .confirmCallback = save});
}

void UserCustomizeUI::UndressParts(Item data) {
    if (!data) return;
    UserInfoTF& user = Holder<UserInfoTF>();
    UserPartsData edited = user.tempUserPartsData();
    edited.SetParts(data->ItemType(), 0);
    user.SetTempUserCustomizeInfo(edited);
    // What is only tried on doesn't go along: nobody has agreed to its price.
    UserPartsData outfit = user.userPartsData();
    outfit.SetParts(data->ItemType(), 0);
    RequestChangeCustomize(outfit);
}

void UserCustomizeUI::RequestChangeCustomize(const UserPartsData& outfit) {
    if (isDummyPlay) {
        Holder<UserInfoTF>().SetUserCustomizeInfo(outfit);
        return CompleteChange(lastChangedPartsType);
    }
    ChangeUserCharacterRequest request;
    SetWornParts(request, outfit);
    request.hat = outfit.cap;
    request.glasses = outfit.glasses;
    SessionManager::Instance().RequestHttpPost(request);
}

void UserCustomizeUI::OnRecvChangeUserCharacter(const HttpResponsePacket& response) {
    if (response.IsSuccess())
        CompleteChange(lastChangedPartsType);
    else
        ResetUserCharacter();
}

void UserCustomizeUI::CompleteChange(TableEnum::Parts partsType) {
    onCompleteChangeParts.Call(partsType);
    ResetUserCharacter();
}

// Buying

void UserCustomizeUI::UnlockParts(Item data) {
    const THPartsTable* part = PartOf(data);
    if (!part || data->HasItem()) return;
    UnlockUserCharPartsRequest request;
    request.charID = part->playerCharID;
    request.partsID = part->key;
    BuyPopup::TryUnlockItem(part->unlockType, part->key, WealthType(part->unlockValue1), part->unlockValue2,
                            part->unlockValue1, part->priceType != 0,
                            [request] { SessionManager::Instance().RequestHttpPost(request); });
}

void UserCustomizeUI::OnRecvUnlockUserPart(const UnlockUserCharPartsResponse& response) {
    if (response.IsFail()) return;
    const auto* item = response.item ? Parts::RowOf<THItemList>(response.item->itemID) : nullptr;
    if (!item) return ResetUserCharacter();
    MessageAlarmUI::ShowAlarmByText(
        StringMng::Instance().GetFormattedString("PLAYER_CHAR_BUY_COMPLETE", StringMng::Get(item->name)));
    CompleteChange(UserPartsData::GetPartsType(item->itemType));
}

bool UserCustomizeUI::CheckAllUnlockedCurParts() const {
    return std::ranges::none_of(Holder<UserInfoTF>().tempUserPartsData().ToList(false), [](std::int32_t partsID) {
        const auto* part = partsID != 0 ? Parts::RowOf<THPartsTable>(partsID) : nullptr;
        return part && part->unlockType != TableEnum::unlockType::NONE && !InvenTF::Items()->ContainsByItemID(partsID);
    });
}

// Panels, and the way out

void UserCustomizeUI::PopView(engine::Ref<View>) {
    if (!subPanelStack.empty()) subPanelStack.pop_back();
}

void UserCustomizeUI::OnBackPressed(bool) {
    if (!subPanelStack.empty()) {
        const engine::Ref<View> top = subPanelStack.back();
        subPanelStack.pop_back();
        top->Hide();
        if (!subPanelStack.empty()) return subPanelStack.back()->Show();
    }
    MoveToLobbyScene();
    if (!blockBackPressed()) CloseIfPossible();
}

void UserCustomizeUI::MoveToLobbyScene() {
    UI::Manager::LoadSceneAsync(
        "LobbyScene", {.viewControllerData = UI::Manager::lastViewControllerData().Get("LobbyScene", DeepLink::Main)});
}

void UserCustomizeUI::SendTriggerEvent(std::int32_t eventID) {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRecvEvent, {eventID});
}

} // namespace game
