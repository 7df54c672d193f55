#include "records/stages/WantedDungeonData.h"

#include "core/util/GameConfig.h"
#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/SpecialModeRows.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

bool WantedDungeonData::isMine() const {
    return wantedStageInfo && wantedStageInfo->userNo == UserInfoTF::usn;
}

bool WantedDungeonData::isJoinedStage() const {
    return wantedStageInfo && wantedStageInfo->IsJoinedStage();
}

bool WantedDungeonData::Set(std::shared_ptr<WantedStageInfo> info) {
    const THWantedGroup* group = info ? GTableMng::Instance().Key2Item<THWantedGroup>(info->wantedID) : nullptr;
    if (!group || !SetStageID(group->stageID)) {
        Clear();
        wantedGroupTableItem = nullptr;
        return false;
    }
    userPartsData = UserPartsData::FromText(info->avatarInfo);
    thumbnailFrameID = info->frameID;
    key = wantedDungeonID = info->wantedID;
    wantedStageInfo = std::move(info);
    wantedGroupTableItem = group;
    return true;
}

void WantedDungeonData::Clear() {
    StageData::Clear();
    wantedDungeonID = NO_ID;
}

bool WantedDungeonData::CheckOpenTime(bool showMessage) const {
    const engine::Ref<WantedDungeonTF> holder = FindHolder<WantedDungeonTF>();
    const bool isOpen =
        hasItem() && wantedStageInfo->IsOpened() && holder && holder->ExistsWantedStage(wantedGroupTableItem->stageID);
    if (!isOpen && showMessage) MessageAlarmUI::Refuse("WANTED_TIME_OUT");
    return isOpen;
}

bool WantedDungeonData::CheckGuestCount(bool showMessage) const {
    if (isJoinedStage() || isMine()) return true;
    const bool hasRoom = wantedStageInfo && wantedStageInfo->cur < SundriesFunc::GetGameConfigInt("WANTED_GUEST_MAX");
    if (!hasRoom && showMessage) MessageAlarmUI::Refuse("WANTED_FRIEND_FULL");
    return hasRoom;
}

} // namespace game
