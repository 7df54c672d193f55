#include "screens/season/SeasonPassHeader.h"

#include "net/packets/QuestPackets.h"
#include "records/items/ItemData.h"
#include "records/items/WealthType.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SeasonPassHeader, NEEDED_FIELD(gauge), NEEDED_FIELD(gradeText), NEEDED_FIELD(descText),
            NEEDED_FIELD(exchangePointText), NEEDED_FIELD(itemParts), NEEDED_FIELD(exchangePointRoot),
            METHOD(SetSeasonPassTextUI), METHOD(OnReceiveQuestReward), PROTOCOL_METHOD("GetQuestReward", Last))

/// The pass, which covers this screen, may have brought or taken points.
void SeasonPassHeader::OnEnable() {
    SetSeasonPassTextUI();
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->AddRefreshCallback(engine::Callback<>::To<&SeasonPassHeader::SetSeasonPassTextUI>(this));
}

void SeasonPassHeader::OnDisable() {
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->RemoveRefreshCallback(engine::Callback<>::To<&SeasonPassHeader::SetSeasonPassTextUI>(this));
}

void SeasonPassHeader::OnReceiveQuestReward(const GetQuestRewardResponse& response) {
    if (response.rewards.IsPresent() && Holder<SeasonPassTF>().userSeasonPoint() != currentSeasonPoint)
        SetSeasonPassTextUI();
}

void SeasonPassHeader::SetSeasonPassTextUI() {
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    currentSeasonPoint = season.userSeasonPoint();
    itemParts->Set(BaseItemData::GetRewardData(TableEnum::ItemType::Goods,
                                               static_cast<std::int32_t>(WealthType::SeasonPassPoint), 1));
    gradeText->SetTextByTableID("SPASS_BAR_GRADE_NOW", {season.userSeasonGradeView()});

    gauge->Owner().Parent()->SetActive(!season.seasonComplete());
    exchangePointRoot->SetActive(season.seasonComplete());
    if (season.seasonComplete()) return exchangePointText->SetText(std::to_string(season.userExchangePoint()));

    descText->SetTextByTableID("SPASS_BAR_PROGRESS", {season.currentPoint(), season.nextPoint()});
    const auto needed = static_cast<float>(season.nextPoint());
    Parts::SetFill(gauge, needed >= 1.0f ? static_cast<float>(season.currentPoint()) / needed : 0.0f);
}

} // namespace game
