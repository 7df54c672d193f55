#include "ui/parts/families/UserInfoParts.h"

#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/rows/ItemRows.h"
#include "ui/components/buttons/PreventDoubleClickButton.h"
#include "ui/parts/common/LevelAndProgress.h"
#include "ui/parts/families/ItemParts.h"

namespace game {

CLASS_TABLE(SetByUserInfo)
CLASS_TABLE(SetToAllUserInfoComponents)
CLASS_TABLE(UserAvatarThumbnailPrefabParts, FIELD(onClickPortrait))

bool UserAvatarThumbnailPrefabParts::OnCreateParts() {
    for (const auto& button : {PartsComponent()->clickButton, PartsComponent()->loadingButton})
        if (button) button->onClick().Add<&UserAvatarThumbnailPrefabParts::OnClickPortrait>(this);
    return true;
}

} // namespace game

namespace game::Parts::Users {

CLASS_TABLE(UserInfoLevel, FIELD(_level))
CLASS_TABLE(UserInfoName, FIELD(_label))
ENUM_TABLE(UserInfoShowOrHide::Condition, MEMBER(None), MEMBER(MyInfo), MEMBER(OthersInfo))
CLASS_TABLE(UserInfoShowOrHide, FIELD(showType), FIELD(hideType))
CLASS_TABLE(UserAvatarThumbnail, FIELD(loadingButton), FIELD(clickButton), NEEDED_FIELD(img), FIELD(loadingImage),
            FIELD(framePortrait), FIELD(backPortrait))

namespace {

constexpr float ThumbnailFadeSeconds = 0.1f;

} // namespace

void UserInfoLevel::Set(RecordRef data) {
    if (Own(this, _level)) _level->Set(data->level);
}

void UserInfoName::Set(RecordRef data) {
    SetPlayersText(Own(this, _label), data->nickName);
}

void UserInfoShowOrHide::Set(RecordRef data) {
    const Condition whose = data->userNo == UserInfoTF::usn ? Condition::MyInfo : Condition::OthersInfo;
    if (showType == whose) Show(this, true);
    if (hideType == whose) Show(this, false);
}

// The thumbnail

void UserAvatarThumbnail::OnCreate() {
    if (!m_isDone) Show(img, false);
}

void UserAvatarThumbnail::OnEnable() {
    if (IsForgotten()) RequestThumbnail(m_partsData);
}

bool UserAvatarThumbnail::IsForgotten() const {
    return !m_isDone && !m_partsData.IsEmpty() && m_request.expired();
}

void UserAvatarThumbnail::Set(RecordRef data) {
    Set(data->partsData, data->frameID, ThumbnailTF::Quality::Low);
}

void UserAvatarThumbnail::Set(const UserPartsData& data, std::int32_t thumbnailFrameID, ThumbnailTF::Quality) {
    if (data != m_partsData || IsForgotten()) RequestThumbnail(data);
    SetThumbnailFrame(thumbnailFrameID);
}

void UserAvatarThumbnail::SetMine(ThumbnailTF::Quality quality) {
    if (const auto user = FindHolder<UserInfoTF>()) Set(user->userPartsData(), user->userThumbnailFrameID(), quality);
}

void UserAvatarThumbnail::SetThumbnailFrame(std::int32_t frameID) {
    const THItemList* frame = RowOf<THItemList>(frameID);
    if (!frame) return;
    if (framePortrait) framePortrait->SetPortrait(*frame);
    if (backPortrait) backPortrait->SetBackPanel(frameID);
}

void UserAvatarThumbnail::RequestThumbnail(const UserPartsData& data) {
    ReleaseThumbnail();
    m_partsData = data;
    const auto thumbnails = FindHolder<ThumbnailTF>();
    const Ref<engine::Texture> loaded = thumbnails ? thumbnails->FindLoaded(data) : nullptr;
    m_isDone = static_cast<bool>(loaded);
    Show(img, m_isDone);
    Show(loadingImage, !m_isDone);
    if (loaded) {
        img->SetTexture(loaded);
        img->CrossFadeAlpha(1.0f, 0.0f);
    } else if (thumbnails) {
        m_request = thumbnails->GetThumbnailAsync(
            data, {this, [this, data](const Ref<engine::Texture>& texture) { OnThumbnail(data, texture); }});
    }
}

void UserAvatarThumbnail::OnThumbnail(const UserPartsData& data, const Ref<engine::Texture>& texture) {
    if (data != m_partsData) { // the cell shows another player by now
        if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->UnloadCache(data);
        return;
    }
    img->SetTexture(texture);
    if (std::exchange(m_isDone, true)) return;
    if (texture) {
        Show(img, true);
        img->CrossFadeAlpha(0.0f, 0.0f);
        img->CrossFadeAlpha(1.0f, ThumbnailFadeSeconds);
    }
    engine::AsyncStepExecutor::Start(HideLoadingImage(data));
}

engine::Routine UserAvatarThumbnail::HideLoadingImage(UserPartsData data) {
    co_await engine::WaitRealSeconds(ThumbnailFadeSeconds);
    if (data == m_partsData) Show(loadingImage, false);
}

void UserAvatarThumbnail::ReleaseThumbnail() {
    if (!std::exchange(m_isDone, false)) return;
    if (img) img->SetTexture(nullptr);
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->UnloadCache(m_partsData);
}

} // namespace game::Parts::Users
