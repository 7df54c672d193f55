#include "screens/profile/UserProfileUI.h"

#include "battle/actions/signals/SignalEnums.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/common/PVPUserRankingInfo.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {

CLASS_TABLE(UserProfileUI, NEEDED_FIELD(userNickName), NEEDED_FIELD(userNickNameBalloon),
            NEEDED_FIELD(introMessageText), NEEDED_FIELD(userLevel), NEEDED_FIELD(rankingInfo),
            NEEDED_FIELD(userPrefabParts), NEEDED_FIELD(exp), NEEDED_FIELD(likePoint), METHOD(SetUserInfo),
            METHOD(SetRankInfo), METHOD(OnRecvChangeNickName), PROTOCOL_METHOD("ChangeUserNick", Last),
            METHOD(OnRecvChangeIntroMessage), PROTOCOL_METHOD("ChangeUserIntroMessage", Last))

engine::Routine UserProfileUI::Open() {
    if (const engine::Ref<ViewController> view = co_await CreateUIViewAsyncOperation<UserProfileUI>::Start())
        view->Open();
}

void UserProfileUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    SetUserInfo();
    SetRankInfo();
    SetUserModel();
}

void UserProfileUI::SetUserInfo() {
    const auto user = FindHolder<UserInfoTF>();
    if (!user) return;
    Parts::SetPlayersText(userNickName, user->userName());
    Parts::SetPlayersText(userNickNameBalloon, user->userName());
    if (user->introMessage().empty())
        introMessageText->SetTextByTableID("USERMESSAGE_DEFAULT");
    else
        Parts::SetPlayersText(introMessageText, user->introMessage());
    userLevel->SetTextByFormat({user->level()});
    exp->Set(static_cast<std::int32_t>(user->experience() - user->prevExperience()),
             static_cast<std::int32_t>(user->nextExperience() - user->prevExperience()));
    likePoint->SetText(std::to_string(user->fromLikeIt()));
}

void UserProfileUI::SetRankInfo() {
    const auto arena = FindHolder<PvPStageTF>();
    rankingInfo->Set(arena ? arena->myRankInfo() : nullptr, PVPUserRankingInfo::IfEmpty::LowestTier);
}

void UserProfileUI::SetUserModel() {
    const auto user = FindHolder<UserInfoTF>();
    const engine::Ref<UserAvatarModel> model = userPrefabParts->PartsComponent();
    if (user && model) engine::AsyncStepExecutor::Start(model->SetAsync(user->userPartsData(), UsingType::UI));
}

} // namespace game
