#include "state/wealth/PeriodAccountEffectTF.h"

#include "battle/abilities/QZAbility.h"
#include "core/CommonConst.h"
#include "core/CustomEventManager.h"
#include "net/packets/ResponseBundles.h"
#include "records/stages/StageData.h"
#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

namespace game {

// clang-format off
CLASS_TABLE(PeriodAccountEffectTF,
    METHOD(OnRecvPeriodSkillInfo), PROTOCOL_METHOD("NonSyncPVPFinish", First),
        PROTOCOL_METHOD("Login", Last), PROTOCOL_METHOD("SyncPVPEnterLobby", Last),
        PROTOCOL_METHOD("SyncPVPRewardReset", Last), PROTOCOL_METHOD("SyncPVPFinish", Last),
        PROTOCOL_METHOD("NonSyncPVPEnterLobby", Last), PROTOCOL_METHOD("NonSyncPVPRewardReset", Last),
        PROTOCOL_METHOD("BuyGoods", Last), PROTOCOL_METHOD("PossibleStage", Last),
        PROTOCOL_METHOD("FinishStage", Last), PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", Last),
        PROTOCOL_METHOD("AbilityActivateByItem", Last), PROTOCOL_METHOD("AcquireMailItem", Last),
        PROTOCOL_METHOD("GetSeasonPassReward", Last), PROTOCOL_METHOD("AttendanceInfo", Last),
        PROTOCOL_METHOD("MurrowTrainEnterLobby", Last), PROTOCOL_METHOD("MurrowTrainFinish", Last))
// clang-format on

auto PeriodAccountEffectTF::GetValidSkillInfoList(TableEnum::StageType stageType) const -> Skills {
    const std::int64_t now = ServerNow();
    Skills valid;
    for (const auto& skill : m_skills)
        if (now < skill->expireTime && StageData::IsValidStageType(skill->stageType, stageType)) valid.push_back(skill);
    return valid;
}

std::vector<std::int32_t> PeriodAccountEffectTF::AsyncStreakBonusIDs() {
    const std::int32_t longestStreak = SundriesFunc::GetGameConfigInt("PVP_WIN_MAX");
    std::vector<std::int32_t> bonusIDs;
    for (std::int32_t wins = 1; wins <= longestStreak; ++wins)
        bonusIDs.push_back(SundriesFunc::GetGameConfigInt("PVP_WIN_FIXEDTERM_ABILITY_ID_" + std::to_string(wins)));
    return bonusIDs;
}

std::int32_t PeriodAccountEffectTF::GetCountByAsyncStreakBonus() const {
    const std::vector<std::int32_t> bonusIDs = AsyncStreakBonusIDs();
    const auto isBonus = [&](const auto& skill) { return std::ranges::count(bonusIDs, skill->id) > 0; };
    return static_cast<std::int32_t>(
        std::ranges::count_if(GetValidSkillInfoList(TableEnum::StageType::AsyncPvp), isBonus));
}

std::vector<std::shared_ptr<QZAbility>>
PeriodAccountEffectTF::GenerateAccountAbility(TableEnum::StageType stageType) const {
    std::vector<std::shared_ptr<QZAbility>> abilities;
    for (const auto& skill : GetValidSkillInfoList(stageType))
        if (auto ability = GenerateAccountAbility(*skill)) abilities.push_back(std::move(ability));
    return abilities;
}

std::shared_ptr<QZAbility> PeriodAccountEffectTF::GenerateAccountAbility(std::int32_t id) {
    const auto* row = GTableMng::Instance().Key2Item<THFixedTermAbility>(id);
    return row ? QZAbility::CreateAbilityOutGame(row->skillAbilityID, CommonConst::ABILITY_DEFAULT_TIME) : nullptr;
}

std::shared_ptr<SkillViewData> PeriodAccountEffectTF::GenerateAccountSkillData(const PeriodSkillInfo& info) {
    const auto* row = GTableMng::Instance().Key2Item<THFixedTermAbility>(info.id);
    if (!row) return nullptr;
    return std::make_shared<SkillViewData>(SkillViewData{std::string(row->abilityDesc), {row->skillAbilityID}});
}

bool PeriodAccountEffectTF::IsDailyTermService(TableEnum::AbilityID abilityId) {
    return abilityId >= TableEnum::AbilityID::GOODS_BUFF_CRYSTAL &&
           abilityId <= TableEnum::AbilityID::GOODS_BUFF_BATTERY_LOGIN;
}

bool PeriodAccountEffectTF::IsNotDuplicateTermService(TableEnum::AbilityID abilityId) const {
    const GTableMng& tables = GTableMng::Instance();
    return IsDailyTermService(abilityId) && std::ranges::any_of(m_skills, [&](const auto& skill) {
               const auto* effect = tables.Key2Item<THFixedTermAbility>(skill->id);
               const auto* ability = effect ? tables.Key2Item<THSkillAbility>(effect->skillAbilityID) : nullptr;
               return ability && ability->abilityID == abilityId;
           });
}

void PeriodAccountEffectTF::OnRecvPeriodSkillInfo(const PeriodSkillInfoResponseBundle& response) {
    // A refusal may carry the list too.
    if (!response.userPeriodSkillList.IsPresent()) return;
    m_skills = response.userPeriodSkillList;
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshPeriodAccountEffect);
}

} // namespace game
