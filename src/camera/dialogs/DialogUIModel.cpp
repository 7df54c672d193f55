#include "camera/dialogs/DialogUIModel.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActor.h"
#include "engine/canvas/Image.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

CLASS_TABLE(DialogUIModel, FIELD(activeColor), FIELD(inactiveColor), FIELD(fadeTime))
CLASS_TABLE(DialogUIImage, FIELD(activeColor), FIELD(inactiveColor))

bool IsUserCharacter(std::int32_t characterID) {
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    return user && user->userPartsData().charID == characterID;
}

void PlaceForDialog(QZActor& actor, std::int32_t characterID, float depth) {
    constexpr float TableUnit = 0.0001f;
    if (IsUserCharacter(characterID))
        if (const auto* avatar = GTableMng::Instance().Key2Item<THPlayerCharList>(characterID))
            characterID = avatar->charID;
    const THActorTable* row = QZActor::GetActorTableItem(QZActor::GetCharListItem(characterID));
    actor.Owner().SetLocalPosition({0.0f, row ? static_cast<float>(row->yDialog) * TableUnit : 0.0f, depth});
    if (row) actor.Owner().SetLocalScale(engine::Vector3::One() * (static_cast<float>(row->zoomDialog) * TableUnit));
}

// The model

void DialogUIModel::OnFirstFrame() {
    Model::OnFirstFrame();
    SetActive(false);
}

void DialogUIModel::Set(std::int32_t characterID) {
    IsUserCharacter(characterID) ? SetCustomizedModel(characterID) : SetModel(characterID);
}

void DialogUIModel::SetCustomizedModel(std::int32_t characterID) {
    DestroyModel();
    SetCharacterID(characterID);
    ResetRotation();
    OnCreateActor(Holder<UserInfoTF>().CreateUserCharacter({.usingType = UsingType::UI}));
}

void DialogUIModel::OnCreateActor(const engine::Ref<QZActor>& actor) {
    Model::OnCreateActor(actor);
    if (!actor) return;
    PlaceForDialog(*actor, characterID(), 0.0f);
    if (!m_awaitedAction.empty()) SetAction(std::exchange(m_awaitedAction, {}));
}

void DialogUIModel::SetAction(const std::string& actionName) {
    if (!createdActor()) m_awaitedAction = actionName;
    Model::SetAction(actionName);
}

void DialogUIModel::SetAnchor(const engine::Ref<engine::GameObject>& anchor) {
    Owner().SetParent(anchor, engine::KeepPlace::Local);
    Owner().SetLocalPosition({});
    Owner().SetLocalScale(engine::Vector3::One());
}

void DialogUIModel::SetCurrent(bool current) {
    Picture().CrossFadeColor(current ? activeColor : inactiveColor, fadeTime, engine::FadeClock::Real,
                             engine::FadePart::Color);
}

// The picture

void DialogUIImage::OnCreate() {
    ComponentEx::OnCreate();
    image = GetComponent<engine::Image>();
}

void DialogUIImage::SetSprite(const std::string& assetPath) {
    image->SetSprite(SundriesFunc::LoadAsset<engine::Sprite>(assetPath));
}

void DialogUIImage::SetMaterial(const std::string& assetPath) {
    image->SetMaterial(SundriesFunc::LoadAsset<engine::Material>(assetPath));
}

void DialogUIImage::SetAnchorAndPivot(float value) {
    engine::CanvasRect& place = image->Place();
    place.SetPivot({value, place.Pivot().y});
    place.SetAnchors({value, place.AnchorMin().y}, {value, place.AnchorMax().y});
}

} // namespace game
