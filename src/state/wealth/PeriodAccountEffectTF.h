/// The effects that lie on the player's account for a time: bought, won or granted.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/medals/SkillViewData.h"
#include "records/server/UserRecords.h"

namespace game {

class QZAbility;
struct PeriodSkillInfoResponseBundle;

class PeriodAccountEffectTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(PeriodAccountEffectTF, ListeningComponent)

public:
    using Skills = std::vector<std::shared_ptr<PeriodSkillInfo>>;

    /// As the server last listed them, with those that have ended since.
    const Skills& listSkill() const { return m_skills; }
    /// The effects in force now in such a stage.
    Skills GetValidSkillInfoList(TableEnum::StageType stageType) const;
    /// What each win in a row earns, in THFixedTermAbility.
    static std::vector<std::int32_t> AsyncStreakBonusIDs();
    /// The level of the bonus for wins in a row.
    std::int32_t GetCountByAsyncStreakBonus() const;

    /// What those in force give to a battle.
    std::vector<std::shared_ptr<QZAbility>> GenerateAccountAbility(TableEnum::StageType stageType) const;
    // Null without a row in THFixedTermAbility.
    static std::shared_ptr<QZAbility> GenerateAccountAbility(const PeriodSkillInfo& info) {
        return GenerateAccountAbility(info.id);
    }
    static std::shared_ptr<QZAbility> GenerateAccountAbility(std::int32_t id);
    static std::shared_ptr<SkillViewData> GenerateAccountSkillData(const PeriodSkillInfo& info);

    /// Whether the ability is a daily delivery of crystals or energy.
    static bool IsDailyTermService(TableEnum::AbilityID abilityId);
    /// Whether the account has that daily delivery already, so that a second one must NOT be sold.
    bool IsNotDuplicateTermService(TableEnum::AbilityID abilityId) const;

private:
    void OnRecvPeriodSkillInfo(const PeriodSkillInfoResponseBundle& response);

    Skills m_skills;
};

} // namespace game
