#include "screens/pvp/live/SyncPVPMatchingHistory.h"

#include "screens/social/FriendUserProfilePopup.h"
#include "screens/social/OtherPlayers.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE_NAMED("SyncPVPMatchingHistoryItem.ResultObjects", SyncPVPMatchingHistoryItem::ResultObjects, FIELD(objects))
CLASS_TABLE(SyncPVPMatchingHistoryItem, PVP_USER_FIELDS, FIELD(resultObjectRoot), FIELD(listResultObjects),
            METHOD(OnClickFriendProfile), METHOD(OnClickReplay))
CLASS_TABLE(SyncPVPMatchingHistoryItems, LIST_EVENTS, OVERLOAD(SetItems, void))
CLASS_TABLE(SyncPVPMatchingHistoryPopup, FIELD(items), METHOD(RequestSyncMatchHistories))

bool SyncPVPMatchingHistoryItem::Set() {
    if (!Base::Set()) return false;
    const std::shared_ptr<PVPHistoryInfo> match = Data();
    SetUserLevel(match->level);
    SetUserName(match->nick.Get());
    SetResultAndPoint(match->pvpResult, match->addValue);
    SetThumbnail(OtherPlayers::AvatarOf(match->avatarInfo), match->frameID);
    return true;
}

bool SyncPVPMatchingHistoryItem::SetResultAndPoint(std::int32_t result, std::int32_t point) {
    if (!resultObjectRoot) return false;
    resultObjectRoot->SetActive(result >= 0);
    Parts::Show(tierPoint, result >= 0);
    for (std::int32_t index = 0; const ResultObjects& group : listResultObjects) {
        for (const engine::Ref<engine::GameObject>& object : group.objects)
            Parts::Show(object, index == result);
        ++index;
    }
    SetTierPoint(point);
    return true;
}

void SyncPVPMatchingHistoryItem::OnClickFriendProfile() {
    if (Data()) engine::AsyncStepExecutor::Start(FriendUserProfilePopup::OpenMine(*Data()));
}

} // namespace game
