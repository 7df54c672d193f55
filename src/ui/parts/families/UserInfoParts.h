/// The parts that show a player: name, level, and the small picture of the avatar.
#pragma once

#include "assets/thumbnails/ThumbnailTF.h"
#include "records/UserInfoData.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Binding.h"
#include "ui/parts/Pieces.h"

namespace game {

class AbstractPreventDoubleClickButton;

NAMED_CLASS(SetByUserInfo, SetBy<UserInfoData>)
template <class T>
using SetToUserInfoComponentsWithType = ForRecord<T, SetToAll<SetByUserInfo>>;
NAMED_CLASS(SetToAllUserInfoComponents, SetToUserInfoComponentsWithType<UserInfoData>)

} // namespace game

namespace game::Parts {

class Level;

namespace Items {
class AvatarThumbnailBackPanel;
class ItemPortrait;
} // namespace Items

namespace Users {

class UserInfoLevel : public SetByUserInfo {
    LEAF_PART(UserInfoLevel, SetByUserInfo)
    Ref<Level> _level;
};

class UserInfoName : public SetByUserInfo {
    LEAF_PART(UserInfoName, SetByUserInfo)
    TextRef _label;
};

/// Switches its object by whose record it is. Where neither condition holds, the object stays as it is.
class UserInfoShowOrHide : public SetByUserInfo {
    LEAF_PART(UserInfoShowOrHide, SetByUserInfo)

public:
    enum class Condition : std::int32_t { None = 0, MyInfo = 1, OthersInfo = 2 };

private:
    Condition showType = Condition::MyInfo;
    Condition hideType = Condition::OthersInfo;
};
ENGINE_ENUM(UserInfoShowOrHide::Condition)

/// The picture comes from a server, and fades in when it is there.
class UserAvatarThumbnail : public SetByUserInfo {
    LEAF_PART(UserAvatarThumbnail, SetByUserInfo)

public:
    /// `quality` changes nothing: all pictures have the same.
    void Set(const UserPartsData& data, std::int32_t thumbnailFrameID, ThumbnailTF::Quality quality);
    void SetMine(ThumbnailTF::Quality quality);
    /// An id that no item has changes nothing.
    void SetThumbnailFrame(std::int32_t frameID);
    /// Whether the picture of the present parts has come.
    bool isDone() const { return m_isDone; }

    Ref<AbstractPreventDoubleClickButton> loadingButton;
    Ref<AbstractPreventDoubleClickButton> clickButton;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override { ReleaseThumbnail(); }

private:
    /// Nobody fetches its picture any more, though it hasn't come.
    bool IsForgotten() const;
    void RequestThumbnail(const UserPartsData& data);
    void OnThumbnail(const UserPartsData& data, const Ref<engine::Texture>& texture);
    engine::Routine HideLoadingImage(UserPartsData data);
    void ReleaseThumbnail();

    Ref<engine::RawImage> img;
    ObjectRef loadingImage;
    Ref<Items::ItemPortrait> framePortrait;
    Ref<Items::AvatarThumbnailBackPanel> backPortrait;

    UserPartsData m_partsData;
    ThumbnailTF::Request m_request;
    bool m_isDone = false;
};

} // namespace Users
} // namespace game::Parts

namespace game {

using Parts::Users::UserAvatarThumbnail;

class UserAvatarThumbnailPrefabParts : public PrefabPartsWithType<UserAvatarThumbnail> {
    ENGINE_CLASS(UserAvatarThumbnailPrefabParts, PrefabPartsWithType<UserAvatarThumbnail>)

public:
    engine::BoundEvent<> onClickPortrait; ///< Also while the picture is still on its way.

protected:
    bool OnCreateParts() override;

private:
    void OnClickPortrait() { onClickPortrait.Call(); }
};

} // namespace game
