/*
 * Creates an actor for each new instance, and keeps the instance only if that worked. Summon picks
 * the team and makes the actor, while SetUpSummon, handed over as a callback, gives it its parent,
 * ids, place and trigger group. After that the summon uses its Tag skill.
 */
#include "battle/abilities/kinds/SummonAbility.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleTypes.h"
#include "battle/skills/MASkillBase.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

namespace {

constexpr std::int32_t StaysWithAttacker = 1;
constexpr std::int32_t StaysWithHolder = 2;

// The groups by which triggers know summons.
constexpr std::int32_t OwnSummonGroup = -100;
constexpr std::int32_t EnemySummonGroup = -200;

/// Both sides of a match count a team's summons alike, above the short ids of its deck. A medal of either deck may have
/// the number already. Whose it is doesn't matter, since the sides may take a summon for another player's.
std::int64_t NextSummonNumber(std::int32_t team) {
    std::int64_t number = 0;
    const auto hasNumber = [&](const engine::Ref<QZActor>& unit) { return unit && unit->uniqueID().osn == number; };
    // The lambda reads number by reference, so each pass tests the number just drawn. Team 1 with
    // a count of 5 gets 5 + 10000 + 11000 = 21005; if a listed unit has that osn, another is
    // drawn.
    do
        number = Association<QZActor>::GetLayerUniqueCount(team) + std::int64_t{team} * 10000 + 11000;
    while (std::ranges::any_of(Association<QZActor>::listObject, hasNumber));
    return number;
}

/// A peer or a record may ask for any number of summons, and each costs time in every frame.
bool IsFullOfSummons(std::int32_t team) {
    constexpr std::ptrdiff_t MostSummonsOfATeam = 24;
    // IsInPlay comes first, as the state is read right after it. Summons that have left play free
    // their place under the limit.
    return std::ranges::count_if(Association<QZActor>::listObject, [team](const engine::Ref<QZActor>& unit) {
               return IsInPlay(unit) && unit->isSummonActor && unit->stateBase()->team == team;
           }) >= MostSummonsOfATeam;
}

} // namespace

void SummonAbility::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    values = Values::Unused;
    stack = TableEnum::Apply::Apply;
}

bool SummonAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    // After a change of body the summon of the first instance has its own life on the field, so
    // the copy takes over the id and summons nothing.
    if (cloneAbility) {
        ability->summonID = cloneAbility->summonID;
    } else if (!Summon(*ability)) {
        ability->Remove();
        return false;
    }
    AddTimeAbility(ability);
    OnCancel(*ability);
    OnMiexedAction(*ability);
    return true;
}

bool SummonAbility::Summon(const QZAbility& ability) {
    if (!HasActor()) return false;
    const MAState& holder = *actorBase->stateBase();
    const engine::Ref<QZActor> attacker = ability.hitData.attacker;
    // The summon fights for whoever caused the ability, which may not be the holder's side. The
    // holder's team is used only when the attacker is out of play.
    const std::int32_t team = IsInPlay(attacker) ? attacker->stateBase()->team : holder.team;
    const bool isMatch = actorBase->IsRule(BattleRuleType::PvP) || actorBase->IsRule(BattleRuleType::PvPAsync);
    // The limit holds only in the two kinds of match; elsewhere a team may have more.
    if (isMatch && IsFullOfSummons(team)) return false;

    // Level and rank come from the holder, even when the team is the attacker's. The callback
    // holds references to the locals here, so it must not be kept beyond this call.
    const engine::Ref<QZActor> summon = QZActor::CreateActor(
        {.charListTableID = ability.summonID,
         .level = holder.level,
         .curRank = holder.rank,
         .skillList = MASkillBase::GetSkillTableIDList(ability.summonID, 1).value_or(MASkillBase::Numbers())},
        {.usingType = UsingType::Battle, .defaultTeam = team, .justBeforeByPostAction = [&](QZActor& actor) {
             SetUpSummon(actor, team, ability);
         }});
    if (!summon) return false;
    summon->stateBase()->RefreshCorrection(MAState::StateCorrectionType::Summon, ability.summonID);
    summon->CmdUseSkill(TableEnum::SkillType::Tag, 0, QZActor::LookTarget::Yes);
    return true;
}

void SummonAbility::SetUpSummon(QZActor& summon, std::int32_t team, const QZAbility& ability) const {
    // A parent type other than the two constants leaves the summon as its own parent. A parent out
    // of play counts as none, which gives a usn of 0 and no battle log base.
    engine::Ref<QZActor> parent = &summon;
    if (ability.summonMaintainParentType() == StaysWithHolder) parent = actorBase;
    if (ability.summonMaintainParentType() == StaysWithAttacker) parent = ability.hitData.attacker;
    if (!IsInPlay(parent)) parent = nullptr;

    const std::int64_t number = NextSummonNumber(team);
    summon.SetShortUniqueID(0);
    summon.SetUniqueID({parent ? parent->uniqueID().usn : 0, number});
    // The short id has 16 bits. 21005 fits, but team 6 starts at 71000, so its summons keep the 0
    // set above instead of a cut-off number that could match another's.
    if (number < std::numeric_limits<std::uint16_t>::max()) summon.SetShortUniqueID(static_cast<std::uint16_t>(number));
    summon.SetSummonInfo(parent, ability.time);

    summon.Owner().SetPosition(ability.additionalOffset);
    summon.Owner().SetForward(actorBase->Owner().Forward());
    summon.triggerUnitGroupID = team == QZActor::localPlayerTeam ? OwnSummonGroup : EnemySummonGroup;
    if (parent) summon.SetBattleLogBase(parent->battleLogBase());
    // Sent last, so that triggers that look the unit up find its id, position and group in place.
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnUnitCreate,
                             {summon.triggerUnitGroupID, std::vector{summon.uniqueID()}, true});
}

} // namespace game
