#include "screens/battle/stage/PvPBattleIntroUI.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "net/packets/RelayPackets.h"
#include "net/tcp/NetworkUtility.h"
#include "records/medals/MedalData.h"
#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPUser.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

CLASS_TABLE_NAMED("PvPBattleIntroUI.UserInfo", PvPBattleIntroUI::UserInfo, NEEDED_FIELD(userInfo),
                  NEEDED_FIELD(medalItem))
CLASS_TABLE(PvPBattleIntroUI, FIELD(localUserInfo), FIELD(enemyUserInfo), FIELD(closeDuration))

void PvPBattleIntroUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    const Ref<AsyncPvPTF> stored = FindHolder<AsyncPvPTF>();
    if (rules && stored && rules->ruleType() == BattleRuleType::PvPAsync) {
        SetInfo(localUserInfo, stored->localUserInfo, stored->localDetail);
        SetInfo(enemyUserInfo, stored->targetUserInfo, stored->targetDetail);
    } else if (rules && rules->ruleType() == BattleRuleType::PvP) {
        ShowRoomUser(localUserInfo, QZActor::localPlayerTeam);
        ShowRoomUser(enemyUserInfo, std::abs(QZActor::localPlayerTeam - 1));
    }
    StartRoutine(CloseInTime());
}

void PvPBattleIntroUI::ShowRoomUser(const UserInfo& target, std::int32_t team) {
    using DeckMedal = PVPTargetUserDetail::Medal;
    using NetworkUtility::ReplaceProtoBufPacketToClass;
    const Ref<RelayControlTF> relay = FindHolder<RelayControlTF>();
    const stRoomUserInfo* user = relay ? relay->GetRoomUserInfoByTeam(team) : nullptr;
    if (!user) return;
    const auto info = std::make_shared<PVPUserInfo>(ReplaceProtoBufPacketToClass<PVPUserInfo>(*user));
    const auto detail = std::make_shared<PVPTargetUserDetail>();
    for (const stMedalInfo& medal : user->medals)
        detail->medals.push_back(std::make_shared<DeckMedal>(ReplaceProtoBufPacketToClass<DeckMedal>(medal)));
    SetInfo(target, info, detail);
}

void PvPBattleIntroUI::SetInfo(const UserInfo& target, const std::shared_ptr<PVPUserInfo>& userInfo,
                               const std::shared_ptr<PVPTargetUserDetail>& detailInfo) {
    target.userInfo->SetInfo(userInfo);
    if (!userInfo || !detailInfo) return;
    for (size_t cell = 0; cell < std::min(detailInfo->medals.size(), target.medalItem.size()); ++cell) {
        const auto& listed = detailInfo->medals[cell];
        const Ref<QZMedal> medal = listed ? QZMedal::Search({userInfo->userNo, listed->medalNo}) : nullptr;
        if (!medal) continue;
        const auto data = std::make_shared<MedalData>();
        data->Set(medal->charListTableID(), medal->level(), medal->maxLevel(), medal->curRank());
        target.medalItem[cell]->Set(data);
    }
}

engine::Routine PvPBattleIntroUI::CloseInTime() {
    co_await engine::WaitRealSeconds(closeDuration);
    Close();
}

} // namespace game
