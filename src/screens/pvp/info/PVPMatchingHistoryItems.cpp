#include "screens/pvp/info/PVPMatchingHistoryItems.h"

#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/base/StableSort.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/PermissionHelper.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE_NAMED("PVPMatchingHistoryItem.ResultMarkers", PVPMatchingHistoryItem::ResultMarkers, FIELD(objects),
                  FIELD(atkType))
CLASS_TABLE(PVPMatchingHistoryItem, FIELD(thumbnailPrefab), FIELD(userLevel), FIELD(userName), FIELD(resultObjectRoot),
            FIELD(listResultObjects), FIELD(tierPoint), FIELD(replayBtn), FIELD(arModeBtn), FIELD(newHistoryMarkParts),
            METHOD(OnClickReplay), METHOD(OnClickARReplay), METHOD(OnClickFriendProfile))
CLASS_TABLE(PVPMatchingHistoryItems, FIELD(onClickView), FIELD(onSetView), METHOD(RequestAsyncMatchHistories))
CLASS_TABLE(PVPHistoryNewMarkPrefabParts)

namespace {

enum class ReplayPlace { Screen, Room };

void WatchReplay(std::int64_t replayID, ReplayPlace place) {
    Holder<AsyncPvPTF>().isARMode = place == ReplayPlace::Room;
    Holder<ReplayControlTF>().RequestAsyncPvPReplay(replayID);
}

void CommentOnDefence(const PVPHistoryInfo& defence) {
    using enum MessageAlarmUI::CharType;
    if (defence.pvpResult == PVPUserInfo::RESULT_WIN)
        MessageAlarmUI::ShowAlarm("PVP_FEEDBACK_LOG_WIN", {.charType = OfficialLady});
    else if (defence.pvpResult == PVPUserInfo::RESULT_LOSE)
        MessageAlarmUI::ShowAlarm("PVP_FEEDBACK_LOG_LOSE", {.charType = OfficialMr});
}

} // namespace

// One battle

bool PVPMatchingHistoryItem::Set() {
    if (!Base::Set()) return false;
    const std::shared_ptr<PVPHistoryInfo> battle = Data();
    SetUserLevel(battle->level);
    SetUserName(battle->nick.Get());
    SetResultAndPoint(battle->pvpResult, battle->addValue, battle->attackType);
    SetThumbnail(UserPartsData::FromText(battle->avatarInfo), battle->frameID);
    Parts::Show(replayBtn, battle->replyID > 0);
    Parts::Show(arModeBtn, battle->replyID > 0 && Plugins::utility().IsARSupported());
    if (const auto mark = newHistoryMarkParts ? newHistoryMarkParts->GetComponentInParts<NewMark>() : nullptr)
        mark->SetActive(battle->IsNewHistory());
    return true;
}

bool PVPMatchingHistoryItem::SetResultAndPoint(std::int32_t result, std::int32_t point, std::int32_t atkType) {
    if (!resultObjectRoot || !tierPoint) return false;
    Parts::Show(resultObjectRoot, result >= 0);
    Parts::Show(tierPoint, result >= 0);
    for (std::int32_t group = 0; const ResultMarkers& markers : listResultObjects) {
        for (const engine::Ref<engine::GameObject>& object : markers.objects)
            Parts::Show(object, group == result);
        for (std::int32_t type = 0; const engine::Ref<engine::GameObject>& object : markers.atkType)
            Parts::Show(object, type++ == atkType);
        ++group;
    }
    return SetTierPoint(point);
}

void PVPMatchingHistoryItem::OnClickReplay() {
    if (Data()) WatchReplay(Data()->replyID, ReplayPlace::Screen);
}

void PVPMatchingHistoryItem::OnClickARReplay() {
    if (!Data()) return;
    const std::int64_t replayID = Data()->replyID; // the cell may show another battle when the answer comes
    if (PermissionHelper::HasAccessCameraPermission()) return WatchReplay(replayID, ReplayPlace::Room);
    StartRoutine(PermissionHelper::RequestAccessCameraPermission([replayID](bool isGranted) {
        isGranted ? WatchReplay(replayID, ReplayPlace::Room) : MessageAlarmUI::Refuse("LOBBY_QZ_CAM_ALT");
    }));
}

void PVPMatchingHistoryItem::OnClickFriendProfile() {
    if (Data()) engine::AsyncStepExecutor::Start(FriendUserProfilePopup::OpenMine(*Data()));
}

// The list

void PVPMatchingHistoryItems::RequestAsyncMatchHistories(bool first) {
    if (!first) return;
    Holder<PvPStageTF>().RequestMatchHistories([self = engine::Ref(this)](bool succeeded) {
        if (self && succeeded) self->SetItems();
    });
}

void PVPMatchingHistoryItems::SetItems() {
    const RecordList<PVPHistoryInfo>& history = Holder<PvPStageTF>().asyncHistoryList();
    ItemList battles(history.begin(), history.end());
    engine::StableSort(battles, [](const Item& a, const Item& b) { return a->time > b->time; });
    SetItems(battles, ShowItems::Now, Tween::Yes);
    if (const auto unseen = std::ranges::find_if(battles, &PVPHistoryInfo::IsNewHistory); unseen != battles.end())
        CommentOnDefence(**unseen);
}

std::int32_t PVPHistoryNewMarkPrefabParts::GetNewCount() {
    const engine::Ref<PvPStageTF> pvp = FindHolder<PvPStageTF>();
    return pvp && pvp->IsNonSyncPvpNewHistory ? 1 : 0;
}

} // namespace game
