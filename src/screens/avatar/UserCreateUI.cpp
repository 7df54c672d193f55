#include "screens/avatar/UserCreateUI.h"

#include "battle/actors/ActorTypes.h"
#include "engine/base/Random.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/widgets/InputField.h"
#include "engine/fonts/EscapeMarkup.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/WornParts.h"
#include "screens/avatar/CustomizeItems.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/common/DragRotater.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {

CLASS_TABLE(UserCreateUI, NEEDED_FIELD(contentsView), NEEDED_FIELD(userModelPrefabParts),
            OVERLOAD(OnClickChangeParts, void, std::shared_ptr<BaseItemData>), METHOD(UpdateModel),
            METHOD(OnClickCreateUserCharacter), METHOD(OnRecvCreateUserCharacter),
            PROTOCOL_METHOD("CustomUserCharacter", Last))
CLASS_TABLE(UserCreateSelectGenderPanel, NEEDED_FIELD(nextButton), FIELD(maleModelCharID), FIELD(femaleModelCharID),
            METHOD(OnChangeToggleMale), METHOD(OnChangeToggleFemale), METHOD(OnClickConfirmSelectGender))
CLASS_TABLE(UserCreateSelectPartsPanel, NEEDED_FIELD(items), NEEDED_FIELD(userModelPrefabParts),
            NEEDED_FIELD(dragRotater), METHOD(OnClickShuffle))
CLASS_TABLE(UserCreateNicknamePanel, NEEDED_FIELD(inputField), NEEDED_FIELD(nextButton), METHOD(CheckButton))

namespace {

/// Picks by chance one of the player's parts for that body; 0 if there is none.
std::int32_t PickOwnedPart(TableEnum::ItemType type, std::int32_t charID) {
    std::vector<std::int32_t> fitting;
    for (const engine::Ref<QZItem>& item : InvenTF::Items()->GetItemsByType(type))
        if (const auto* part = Parts::RowOf<THPartsTable>(item->itemID()); part && part->playerCharID == charID)
            fitting.push_back(part->key);
    return SundriesFunc::SafeGet(fitting, engine::Random::Shared().Range(0, static_cast<int>(fitting.size())));
}

/// Cap and glasses stay.
UserPartsData Shuffled(UserPartsData avatar) {
    using enum TableEnum::ItemType;
    for (const auto type : {Parts_Hair, Parts_Face, Parts_Top, Parts_Bottom, Parts_Shoes})
        avatar.SetParts(type, PickOwnedPart(type, avatar.charID));
    return avatar;
}

std::string NickNameFault(const std::string& errorKey) {
    if (errorKey == StringMng::ERROR_ENTER_MSG_FAIL_MIN)
        return StringMng::Instance().GetFormattedString(errorKey, UserInfoTF::NickNameLengthMin());
    if (errorKey == StringMng::ERROR_ENTER_MSG_FAIL_MAX)
        return StringMng::Instance().GetFormattedString(errorKey, UserInfoTF::NickNameLengthMax());
    return StringMng::Get(errorKey);
}

} // namespace

void UserCreateUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (first) StartRoutine(StringMng::Instance().LoadBanAndWhiteStringsAsync());
}

void UserCreateUI::OnViewDestroy() {
    StringMng::Instance().UnloadBanAndWhiteStrings();
    Base::OnViewDestroy();
}

void UserCreateUI::OnBackPressed(bool) {
    if (contentsView->IsFirstStep())
        UI::Manager::ShowExitView();
    else
        contentsView->OpenBeforeStep();
}

void UserCreateUI::OnClickChangeParts(const UserPartsData& avatar) {
    Holder<UserInfoTF>().SetTempUserCustomizeInfo(avatar);
    UpdateModel();
}

void UserCreateUI::OnClickChangeParts(std::shared_ptr<BaseItemData> item) {
    if (!BaseItemData::Has(item)) return;
    UserPartsData avatar = Holder<UserInfoTF>().tempUserPartsData();
    avatar.SetParts(item->ItemType(), item->ItemID());
    OnClickChangeParts(avatar);
}

void UserCreateUI::UpdateModel() {
    if (const engine::Ref<UserAvatarModel> model = userModelPrefabParts->PartsComponent())
        StartRoutine(model->SetAsync(Holder<UserInfoTF>().tempUserPartsData(), UsingType::UI));
}

void UserCreateUI::OnClickCreateUserCharacter(engine::Ref<engine::InputField> inputField) {
    const std::string title = StringMng::Get("USER_CHAR_CREATE_POP");
    if (const auto errorKey = Holder<UserInfoTF>().CheckNickNameIsAvailable(inputField->Text()))
        MessageBox::Refuse(title, NickNameFault(*errorKey));
    else
        StartRoutine(AskToCreate(title, inputField->Text()));
}

engine::Routine UserCreateUI::AskToCreate(std::string title, std::string nickName) {
    // The box may outlive this routine.
    const auto isConfirmed = std::make_shared<bool>(false);
    const auto box = std::make_shared<engine::Ref<MessageBox>>();
    const std::string question =
        StringMng::Instance().GetFormattedString("NICKNAME_MSG_CONFIRM", engine::EscapeMarkup(nickName));
    co_await MessageBox::ShowSelection(title, question, StringMng::Get("NAME_BTN_OK"),
                                       [isConfirmed] { *isConfirmed = true; }, StringMng::Get("NAME_BTN_CANCEL"), {},
                                       {.createView = [box](MessageBox& made) { *box = &made; }});
    while (IsInPlay(*box))
        co_await engine::NextFrame();
    if (*isConfirmed) RequestCreateUserCharacter(nickName);
}

void UserCreateUI::RequestCreateUserCharacter(std::string_view nickName) {
    CreateUserCharacterRequest request;
    request.nick = Base64String::Convert(nickName);
    SetWornParts(request, Holder<UserInfoTF>().tempUserPartsData());
    SessionManager::Instance().RequestHttpPost(request);
}

void UserCreateUI::OnRecvCreateUserCharacter(const HttpResponsePacket& response) {
    if (response.IsSuccess()) Close(Tween::No);
}

// The body

void UserCreateSelectGenderPanel::OnViewCreate() {
    Base::OnViewCreate();
    nextButton->SetInteractable(false);
}

void UserCreateSelectGenderPanel::Choose(bool isOn, std::int32_t charID) {
    if (isOn) curCharID = charID;
    nextButton->SetInteractable(true);
}

void UserCreateSelectGenderPanel::OnClickConfirmSelectGender() {
    Holder<UserInfoTF>().SetTempUserCustomizeInfo(Shuffled({.charID = curCharID}));
}

// The clothes

void UserCreateSelectPartsPanel::OnViewCreate() {
    Base::OnViewCreate();
    rootUI = Owner().GetComponentInParents<UserCreateUI>(engine::Search::WithInactive);
}

void UserCreateSelectPartsPanel::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const engine::Ref<UserAvatarModel> model = userModelPrefabParts->PartsComponent();
    if (!first || !model) return;
    model->ResetRotation();
    dragRotater->SetRotateTarget(model->Root());
}

void UserCreateSelectPartsPanel::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (const engine::Ref<UserAvatarModel> model = userModelPrefabParts->PartsComponent()) model->ResetRotation();
}

void UserCreateSelectPartsPanel::OnClickShuffle() {
    rootUI->OnClickChangeParts(Shuffled(Holder<UserInfoTF>().tempUserPartsData()));
    items->RefreshAllViews();
}

// The name

void UserCreateNicknamePanel::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    inputField->SetText("");
    CheckButton();
}

void UserCreateNicknamePanel::CheckButton() {
    nextButton->SetInteractable(
        std::cmp_greater_equal(engine::Utf16Length(inputField->Text()), UserInfoTF::NickNameLengthMin()));
}

} // namespace game
