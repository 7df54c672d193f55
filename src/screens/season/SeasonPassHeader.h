/// The player's grade in the season, and how far it is to the next.
#pragma once

#include "net/http/Listening.h"
#include "ui/framework/views/View.h"
#include "ui/parts/Pieces.h"

namespace game {

class MyItemSimplePrefabParts;
struct GetQuestRewardResponse;

class SeasonPassHeader : public Listening<View> {
    ENGINE_CLASS(SeasonPassHeader, Listening<View>)

public:
    void SetSeasonPassTextUI();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnReceiveQuestReward(const GetQuestRewardResponse& response);

    Parts::ImageRef gauge; // its parent is hidden in a complete season
    Parts::TextRef gradeText;
    Parts::TextRef descText;
    Parts::TextRef exchangePointText;
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    Parts::ObjectRef exchangePointRoot;
    std::int32_t currentSeasonPoint = 0; // as it was last shown
};

} // namespace game
