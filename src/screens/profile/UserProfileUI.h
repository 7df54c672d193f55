/// The player's own profile. Its buttons for a new name, message and frame are components beside it.
#pragma once

#include "net/http/Listening.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class PVPUserRankingInfo;
class UserAvatarModelPrefabParts;

namespace Parts {
class Progress;
}

class UserProfileUI : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(UserProfileUI, Listening<ViewControllerInMain>)

public:
    /// Makes it and opens it.
    static engine::Routine Open();

protected:
    void OnViewDidAppear(bool first) override;

private:
    void SetUserInfo();
    void SetRankInfo();
    void SetUserModel();

    void OnRecvChangeNickName() { SetUserInfo(); }
    void OnRecvChangeIntroMessage() { SetUserInfo(); }

    engine::Ref<LocalizeText> userNickName;
    engine::Ref<LocalizeText> userNickNameBalloon;
    engine::Ref<LocalizeText> introMessageText;
    engine::Ref<LocalizeText> userLevel; // its own text takes the level
    engine::Ref<PVPUserRankingInfo> rankingInfo;
    engine::Ref<UserAvatarModelPrefabParts> userPrefabParts;
    engine::Ref<Parts::Progress> exp;
    engine::Ref<LocalizeText> likePoint;
};

} // namespace game
