#include "screens/quest/QuestItemHeader_Weekly.h"

#include "engine/canvas/CanvasRect.h"
#include "screens/quest/WeeklyQuestRewardPopup.h"
#include "tables/rows/RewardRows.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/common/Rewards.h"

namespace game {

CLASS_TABLE(QuestItemHeader_Weekly, FIELD(gaugeSprites), FIELD(gaugeTerm), FIELD(newIcon), FIELD(gauge),
            FIELD(gaugeNumbers), FIELD(minGaugeNumber), FIELD(midGaugeNumber), FIELD(maxGaugeNumber), FIELD(gaugePoint),
            FIELD(rewards), FIELD(remainingTimeOpened), FIELD(showWhenHasRewards), FIELD(showWhenHasntRewards),
            METHOD(SetNew), METHOD(IncreaseRewardCount), METHOD(DecreaseRewardCount))

void QuestItemHeader_Weekly::SetCleared(std::int32_t count) {
    rewardCount = std::max(0, std::min(count, gaugeTerm * static_cast<std::int32_t>(gaugeSprites.size())));
    SetReward();
    SetGauge();
    ShowEitherObjects(rewardCount != 0, showWhenHasRewards, showWhenHasntRewards);
}

bool QuestItemHeader_Weekly::SetRemainingTime(std::int64_t targetTime) {
    if (!remainingTimeOpened) return false;
    remainingTimeOpened->SetTargetTime(targetTime);
    return true;
}

void QuestItemHeader_Weekly::SetReward() {
    if (!rewards) return;
    const std::vector<const THRewardGroup*> groups = WeeklyRewardGroups();
    const auto group = std::ranges::find(groups, rewardCount, &THRewardGroup::contentsID);
    rewards->Set(group == groups.end() ? nullptr : Parts::RowOf<THRewardList>((*group)->rewardListID));
}

void QuestItemHeader_Weekly::SetGauge() {
    // A full page stays until the next mission is done. The division cuts towards 0, so none is on the first too.
    const std::int32_t page = gaugeTerm == 0 ? 0 : std::max(0, (rewardCount - 1) / gaugeTerm);
    Parts::SetSprite(gauge, Parts::Nearest(gaugeSprites, page));

    const std::int32_t least = page * gaugeTerm;
    const std::int32_t greatest = least + gaugeTerm;
    Parts::SetText(minGaugeNumber, std::to_string(least));
    Parts::SetText(midGaugeNumber, std::to_string((least + greatest) / 2));
    Parts::SetText(maxGaugeNumber, std::to_string(greatest));
    if (!gaugeNumbers || gaugeTerm == 0) return;

    const float width = gaugeNumbers->Width();
    const float offset = static_cast<float>(rewardCount - least) * width / static_cast<float>(gaugeTerm);
    if (gaugePoint)
        gaugePoint->SetAnchoredPosition(
            {gaugeNumbers->AnchoredPosition().x - width / 2.0f + offset, gaugePoint->AnchoredPosition().y});
    if (const float whole = gauge ? engine::CanvasRect::Of(gauge->Owner()).Width() : 0.0f; whole > 0.0f)
        Parts::SetFill(gauge, ((whole - width) / 2.0f + offset) / whole);
}

} // namespace game
