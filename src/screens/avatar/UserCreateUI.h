/// A new account makes its avatar: it chooses a body, then clothes, then a name. The template has the steps and their
/// order. Until the server has answered, the avatar is UserInfoTF's `tempUserPartsData`.
#pragma once

#include "net/http/Listening.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class InputField;
} // namespace engine

namespace game {

class BaseItemData;
class CustomizeItems;
class DragRotater;
class InteractableOrNotButton;
class SerialContentsViews;
class UserAvatarModelPrefabParts;
struct UserPartsData;

class UserCreateUI : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(UserCreateUI, Listening<ViewControllerInMain>)

public:
    void OnBackPressed(bool pressed) override;

    void OnClickChangeParts(const UserPartsData& avatar);
    void OnClickChangeParts(std::shared_ptr<BaseItemData> item);
    void UpdateModel();
    /// Says what is wrong with the name, or asks whether it is meant.
    void OnClickCreateUserCharacter(engine::Ref<engine::InputField> inputField);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;

private:
    engine::Routine AskToCreate(std::string title, std::string nickName);
    static void RequestCreateUserCharacter(std::string_view nickName);
    void OnRecvCreateUserCharacter(const HttpResponsePacket& response);

    engine::Ref<SerialContentsViews> contentsView;
    engine::Ref<UserAvatarModelPrefabParts> userModelPrefabParts;
};

class UserCreateSelectGenderPanel : public View {
    ENGINE_CLASS(UserCreateSelectGenderPanel, View)

public:
    void OnChangeToggleMale(bool value) { Choose(value, maleModelCharID); }
    void OnChangeToggleFemale(bool value) { Choose(value, femaleModelCharID); }
    /// Dresses the chosen body at random.
    void OnClickConfirmSelectGender();

protected:
    void OnViewCreate() override;

private:
    void Choose(bool isOn, std::int32_t charID);

    engine::Ref<InteractableOrNotButton> nextButton;
    std::int32_t maleModelCharID = 0; // THPlayerCharList
    std::int32_t femaleModelCharID = 0;

    std::int32_t curCharID = 0;
};

class UserCreateSelectPartsPanel : public View {
    ENGINE_CLASS(UserCreateSelectPartsPanel, View)

public:
    void OnClickShuffle();

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    engine::Ref<CustomizeItems> items;
    engine::Ref<UserAvatarModelPrefabParts> userModelPrefabParts;
    engine::Ref<DragRotater> dragRotater;

    engine::Ref<UserCreateUI> rootUI;
};

class UserCreateNicknamePanel : public View {
    ENGINE_CLASS(UserCreateNicknamePanel, View)

public:
    /// For the field's changes.
    void CheckButton();

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<engine::InputField> inputField;
    engine::Ref<InteractableOrNotButton> nextButton;
};

} // namespace game
