#include "ui/parts/families/OpponentParts.h"

#include "battle/actors/QZActorFormula.h"
#include "core/util/MathEx.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SkillIcons.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/common/Stats.h"

namespace game {

CLASS_TABLE(SetByOpponent)
CLASS_TABLE(SetToAllOpponentComponents)

} // namespace game

namespace game::Parts::Opponents {

CLASS_TABLE(OnSetOpponent, FIELD(m_OnSetOpponent))
CLASS_TABLE(OpponentLevel)
CLASS_TABLE(OpponentStageDescription)
CLASS_TABLE(OpponentStats)
CLASS_TABLE(OpponentStageRewards, FIELD(setOnce))
CLASS_TABLE_NAMED("OpponentSkills.ShowSkill", OpponentSkills::ShowSkill, FIELD(mobType), FIELD(showSkillID1),
                  FIELD(showSkillID2), FIELD(showSkillID3), FIELD(showSkillID4), FIELD(showSkillID5),
                  FIELD(showSkillID6), FIELD(showLv1), FIELD(showLv2), FIELD(showLv3), FIELD(showLv4), FIELD(showLv5),
                  FIELD(showLv6))
CLASS_TABLE(OpponentSkills, FIELD(skillIcons), FIELD(showSkills))
CLASS_TABLE(OpponentSkillsPrefabParts, FIELD(showSkills))
CLASS_TABLE(ShowOrHideBoss, FIELD(showMobTypes), FIELD(hideMobTypes))
CLASS_TABLE(SetBossColor, FIELD(normalColor), FIELD(bossColor), FIELD(normalColorMobTypes), FIELD(bossColorMobTypes),
            FIELD(images))
CLASS_TABLE(ShowBoss)

namespace {

/// The balance is in ten-thousandths.
std::int32_t Balanced(float raw, std::int32_t balance) {
    return MathEx::RoundToInt(raw * static_cast<float>(balance) * 0.0001f);
}

void ShowStats(Stats& stats, std::int32_t hp, std::int32_t attack, std::int32_t defense, float critical) {
    stats.SetHPValue(hp, 0);
    stats.SetAttackValue(attack, 0);
    stats.SetDefenseValue(defense, 0);
    stats.SetCriticalValue(critical, 0.0f);
}

} // namespace

void OnSetOpponent::Set(RecordRef data) {
    m_OnSetOpponent.Call(data);
}

void OpponentLevel::Set(RecordRef data) {
    const auto level = GetComponent<Level>();
    if (level && data->stageBalanceItem) level->Set(data->stageBalanceItem->level);
}

void OpponentStageDescription::Set(RecordRef data) {
    if (data->stageInfoItem) SetTextKey(GetComponent<LocalizeText>(), data->stageInfoItem->desc);
}

void OpponentStats::OnCreate() {
    if (const auto stats = GetComponent<Stats>(); stats && !m_isSet) ShowStats(*stats, 0, 0, 0, 0.0f);
}

void OpponentStats::Set(RecordRef data) {
    const auto stats = GetComponent<Stats>();
    if (!stats || !data->CharListItem() || !data->statusItem || !data->stageBalanceItem) return;
    const THCharList& character = *data->CharListItem();
    const THStatus& status = *data->statusItem;
    const THStageBalance& balance = *data->stageBalanceItem;
    m_isSet = true;
    ShowStats(*stats, Balanced(QZActorFormula::GetRawHP(character, status), balance.hpBalance),
              Balanced(QZActorFormula::GetRawAttack(character, status), balance.attackBalance),
              Balanced(QZActorFormula::GetRawDefense(character, status), balance.defenseBalance),
              QZActorFormula::GetRawCritical(character));
}

void OpponentStageRewards::Set(RecordRef data) {
    const auto rewards = GetComponent<StageRewards>();
    if ((setOnce && m_isSet) || !rewards || !data->stageInfoItem) return;
    rewards->SetItems(data->stageInfoItem->stageID);
    m_isSet = true;
}

void OpponentSkills::Set(RecordRef data) {
    const THStageInfo* info = data->stageInfoItem;
    const auto rule = info ? std::ranges::find(showSkills, info->type, &ShowSkill::mobType) : showSkills.end();
    if (rule == showSkills.end()) return;
    const auto show = [this](std::int32_t index, std::int32_t skillID, bool showSkill, bool showLv) {
        if (const Ref<SkillIcon> icon = SafeGet(skillIcons, index)) icon->Set(showSkill ? skillID : 0, showLv);
    };
    show(0, info->skillID1, rule->showSkillID1, rule->showLv1);
    show(1, info->skillID2, rule->showSkillID2, rule->showLv2);
    show(2, info->skillID3, rule->showSkillID3, rule->showLv3);
    show(3, info->skillID4, rule->showSkillID4, rule->showLv4);
    show(4, info->skillID5, rule->showSkillID5, rule->showLv5);
    show(5, info->skillID6, rule->showSkillID6, rule->showLv6);
}

bool OpponentSkillsPrefabParts::OnCreateParts() {
    PartsComponent()->SetShowSkills(showSkills);
    return true;
}

void ShowOrHideBoss::Set(RecordRef data) {
    if (!data->stageBalanceItem) return;
    const bool hides = Contains(hideMobTypes, data->stageBalanceItem->type);
    if (hides || Contains(showMobTypes, data->stageBalanceItem->type)) Show(this, !hides);
}

void SetBossColor::Set(RecordRef data) {
    if (!data->stageBalanceItem) return;
    const bool isBoss = Contains(bossColorMobTypes, data->stageBalanceItem->type);
    if (!isBoss && !Contains(normalColorMobTypes, data->stageBalanceItem->type)) return;
    for (const ImageRef& image : images)
        if (image) image->SetColor(isBoss ? bossColor : normalColor);
}

void ShowBoss::Set(RecordRef data) {
    m_isLastBoss = data->stageBalanceItem && data->stageBalanceItem->type == TableEnum::mobType::lastBoss;
    Show(this, m_isLastBoss);
}

} // namespace game::Parts::Opponents
