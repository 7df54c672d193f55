#include "screens/pvp/result/PvPStageResultEffect.h"

#include "battle/flow/BattleRuleTF.h"
#include "engine/animation/ClipPlayer.h"
#include "records/stages/BattleResults.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/PvpRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(PvPStageResultEffect, NEEDED_FIELD(anim), NEEDED_FIELD(pointText), FIELD(tierIcons), FIELD(tierUpIcons),
            NEEDED_FIELD(winModifyPointText), NEEDED_FIELD(loseModifyPointText), NEEDED_FIELD(tierUpText),
            FIELD(scoreStartEffects), FIELD(scoreUpEffects), FIELD(scoreDownEffects), FIELD(scoreStartEffectsDummy),
            FIELD(scoreUpEffectDummy), FIELD(scoreDownEffectDummy), METHOD(OnScoreEffectComplete),
            READ_ONLY_PROPERTY(IsTierUp), TRIGGER_ACCESS)

namespace {

std::string DigitsOf(std::int64_t points) {
    return std::to_string(std::max<std::int64_t>(points, 0));
}

void ShowFirstOf(const std::vector<engine::Ref<engine::GameObject>>& objects, std::size_t count) {
    for (std::size_t index = 0; index < std::min(count, objects.size()); ++index)
        Parts::Show(objects[index], true);
}

void SetTierOfAll(const std::vector<engine::Ref<PVPUserTierIcon>>& icons, std::int32_t tier) {
    for (const engine::Ref<PVPUserTierIcon>& icon : icons)
        if (icon) icon->Set(tier);
}

} // namespace

PvPStageResultEffect::Roll PvPStageResultEffect::Roll::Between(std::int64_t before, std::int64_t after) {
    const std::string oldDigits = DigitsOf(before);
    const std::string newDigits = DigitsOf(after);
    if (oldDigits.size() != newDigits.size()) return {std::max(oldDigits.size(), newDigits.size()), newDigits.size()};
    const auto changed = static_cast<std::size_t>(newDigits.end() - std::ranges::mismatch(newDigits, oldDigits).in1);
    return {changed, changed};
}

bool PvPStageResultEffect::IsTierUp() {
    const engine::Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    return rules && rules->pvpResultInfo() && rules->pvpResultInfo()->IsTierUp();
}

void PvPStageResultEffect::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const BattleResultType resultType = Holder<BattleRuleTF>().resultType();
    const std::shared_ptr<PvPStageClearResultInfo> result = Holder<BattleRuleTF>().pvpResultInfo();
    if (!result || !result->myUserInfo) return Close(Tween::No); // the result screen tells what is wrong

    const PVPUserRank rank = result->myUserInfo->rankInfo ? *result->myUserInfo->rankInfo : PVPUserRank();
    point = rank.point;
    ShowTiers(*result, rank.tier, resultType);
    SetEffectAndPointText(resultType, result->myModifyPoint);
    if (resultType == BattleResultType::Success) winModifyPointText->SetText(std::to_string(result->myModifyPoint));
    if (resultType == BattleResultType::Fail || resultType == BattleResultType::Giveup)
        loseModifyPointText->SetText(std::to_string(result->myModifyPoint));
    if (const auto clip = anim->StateAt(static_cast<std::size_t>(ClipFor(resultType)))) anim->Play(clip->Name());
}

void PvPStageResultEffect::ShowTiers(const PvPStageClearResultInfo& result, std::int32_t tier,
                                     BattleResultType resultType) {
    if (resultType != BattleResultType::Success || !result.IsTierUp()) return SetTierOfAll(tierIcons, tier);
    SetTierOfAll(tierIcons, result.GetBeforeTier());
    SetTierOfAll(tierUpIcons, tier);
    if (const THTier* row = Parts::RowOf<THTier>(tier))
        tierUpText->SetTextByTableID("PVP_RESULT_RANK_UP", {StringMng::Get(row->name)});
}

void PvPStageResultEffect::SetEffectAndPointText(BattleResultType resultType, std::int32_t change) {
    if (change == 0) return OnScoreEffectComplete();
    const Roll roll = Roll::Between(std::int64_t{point} - change, point);
    const std::size_t length = DigitsOf(point).size();
    const bool rises = resultType == BattleResultType::Success;
    ShowFirstOf(scoreStartEffects, roll.leaving);
    ShowFirstOf(rises ? scoreUpEffects : scoreDownEffects, roll.coming);
    ShowFirstOf(scoreStartEffectsDummy, length - std::min(length, roll.leaving));
    ShowFirstOf(rises ? scoreUpEffectDummy : scoreDownEffectDummy, length - roll.coming);

    // The rolling digits keep their room in the text, unseen.
    std::string text = std::to_string(point);
    text.insert(text.size() - roll.coming, "<color=#FFFFFF00>");
    pointText->SetText(text + "</color>");
}

PvPStageResultEffect::Clip PvPStageResultEffect::ClipFor(BattleResultType resultType) {
    const bool isLive = StageTF::CurrentStageType() == TableEnum::StageType::Pvp;
    switch (resultType) {
    case BattleResultType::Success:
        return IsTierUp() ? Clip::TierUp : isLive ? Clip::LiveWin : Clip::Win;
    case BattleResultType::Fail:
    case BattleResultType::Giveup:
        return isLive ? Clip::LiveLose : Clip::Lose;
    case BattleResultType::Draw:
    case BattleResultType::FailDraw:
        return isLive ? Clip::LiveDraw : Clip::Draw;
    default:
        return Clip::TierUp;
    }
}

void PvPStageResultEffect::OnScoreEffectComplete() {
    pointText->SetText(std::to_string(point));
}

} // namespace game
