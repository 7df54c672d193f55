/// Above the missions: how many were done this week, and what the week's end brings for that many.
#pragma once

#include "ui/framework/views/View.h"
#include "ui/parts/Pieces.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class RemainingTimeText;
namespace Parts {
class Rewards;
} // namespace Parts

class QuestItemHeader_Weekly : public View {
    ENGINE_CLASS(QuestItemHeader_Weekly, View)

public:
    void SetNew(bool isNew) { Parts::Show(newIcon, isNew); }
    /// The header counts no further than its last page.
    void SetCleared(std::int32_t count);
    void IncreaseRewardCount() { SetCleared(rewardCount + 1); }
    void DecreaseRewardCount() { SetCleared(rewardCount - 1); }
    /// False without a countdown.
    bool SetRemainingTime(std::int64_t targetTime);

private:
    void SetReward();
    void SetGauge();

    std::vector<Parts::SpriteRef> gaugeSprites; // one for each page
    std::int32_t gaugeTerm = 10;                // missions on a page
    Parts::ObjectRef newIcon;
    Parts::ImageRef gauge;
    engine::Ref<engine::CanvasRect> gaugeNumbers; // reaches from the least number to the greatest
    Parts::TextRef minGaugeNumber;
    Parts::TextRef midGaugeNumber;
    Parts::TextRef maxGaugeNumber;
    engine::Ref<engine::CanvasRect> gaugePoint;
    engine::Ref<Parts::Rewards> rewards;
    engine::Ref<RemainingTimeText> remainingTimeOpened;
    std::vector<Parts::ObjectRef> showWhenHasRewards;
    std::vector<Parts::ObjectRef> showWhenHasntRewards;
    std::int32_t rewardCount = 0;
};

} // namespace game
