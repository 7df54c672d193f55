/*
 * Decides whether a deed that the game reports counts towards a quest's goal. The counters that
 * the header's macros make go through Count, which refuses while a replay updates and otherwise
 * hands the deed to LoopQuests, along with the VerifyQuest_ function of its kind. That function
 * takes its own struct out of the variant and lists the facts that the deed can answer with. Meets
 * then picks the fact that the goal's condition asks for and lets the goal compare it.
 */
#include "state/quests/QuestCounters.h"

#include "battle/pvp/ReplayControlTF.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"

namespace game {

namespace {

using Condition = TableEnum::goalValueType;

/// What a deed answers to one condition.
struct Fact {
    // Both constructors end in a list, so that Meets can hand every answer to Compare in one form:
    // {Condition::Level, 5} is kept as the list {5}.
    Fact(Condition condition, QuestCounters::Ids values) : condition(condition), values(std::move(values)) {}
    Fact(Condition condition, std::int32_t value) : condition(condition), values{value} {}

    Condition condition;
    QuestCounters::Ids values;
};

bool Meets(const QuestData::GoalValue& goal, std::initializer_list<Fact> facts) {
    // The first fact with the asked condition is the one used, so a check should list each
    // condition once. The pointer leads into the array behind `facts`, which lives until the call
    // of Meets is over.
    const Fact* asked = std::ranges::find(facts, goal.condition, &Fact::condition);
    // A condition without a fact passes. A CountUse goal that asks for Tribe isn't held back,
    // because that check offers ItemID alone.
    return asked == facts.end() || goal.Compare(asked->values);
}

// Where the deed was done.

Fact InChapter() {
    // The parameters of a deed carry no place. The three place facts are read from the StageTF
    // while the check runs, so a deed must be counted before the player moves on.
    return {Condition::ChapterID, QuestTF::stageTF()->ChapterID()};
}

Fact InArea() {
    return {Condition::AreaID, QuestTF::stageTF()->CurrentAreaID()};
}

Fact InStage() {
    return {Condition::StageID, QuestTF::stageTF()->StageID()};
}

} // namespace

Quests QuestCounters::Count(GoalKind kind, SetValue setValue, std::int32_t value, const ExtraParameters& parameters,
                            const CheckQuestCallback& check, bool doTriggerEvent) {
    const engine::Ref<ReplayControlTF> replay = FindHolder<ReplayControlTF>();
    // The holder may exist without blocking anything; doUpdate decides. LoopQuests isn't reached
    // then, so no count changes, and the caller gets the same empty list as when no quest has met
    // its goal.
    if (replay && replay->doUpdate) return {};
    return LoopQuests(kind, setValue, value, parameters, check, doTriggerEvent);
}

bool QuestCounters::VerifyQuest_CountClear(const GoalValue& goal, const ExtraParameters& parameters) {
    // std::get throws std::bad_variant_access if the variant holds another struct. The macro keeps
    // the two matched, since it derives the parameter type and the check from the same Name.
    const auto& deed = std::get<CountClearParameters>(parameters);
    return Meets(goal, {InChapter(),
                        InStage(),
                        InArea(),
                        {Condition::CharacterID, deed.characterID},
                        {Condition::Tribe, deed.tribe},
                        {Condition::Survive, deed.survive}});
}

// Unlike CountClear, this offers no chapter, so a ChapterID condition on a kill goal passes in
// whichever chapter the kill happens. Each condition sees its own list: nothing here ties a
// character to its tribe.
bool QuestCounters::VerifyQuest_CountKill(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountKillParameters>(parameters);
    return Meets(goal, {InStage(),
                        InArea(),
                        {Condition::CharacterID, deed.characterID},
                        {Condition::equipCharGroup, deed.equipCharGroup},
                        {Condition::Tribe, deed.tribe}});
}

// Both facts are plain numbers, so a field that the caller left at 0 is compared as 0 and doesn't
// count as absent.
bool QuestCounters::VerifyQuest_CountComplete(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountCompleteParameters>(parameters);
    return Meets(goal, {{Condition::QuestType, deed.questType}, {Condition::QuestID, deed.questID}});
}

bool QuestCounters::VerifyQuest_CountQzGrowth(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountQzGrowthParameters>(parameters);
    return Meets(goal, {{Condition::CharacterID, deed.characterID}, {Condition::Level, deed.level}});
}

bool QuestCounters::VerifyQuest_CountUse(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountUseParameters>(parameters);
    return Meets(goal, {{Condition::ItemID, deed.itemID}});
}

bool QuestCounters::VerifyQuest_CountUserLevel(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountUserLevelParameters>(parameters);
    return Meets(goal, {{Condition::UserLevel, deed.userLevel}});
}

bool QuestCounters::VerifyQuest_CountDamage(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountDamageParameters>(parameters);
    return Meets(goal, {{Condition::Damage, deed.damage}});
}

// Whether the time must be below or above the goal's is settled by Compare, not here.
bool QuestCounters::VerifyQuest_CountClearTime(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountClearTimeParameters>(parameters);
    return Meets(goal, {InStage(), {Condition::Seconds, deed.seconds}});
}

// The area is not among the facts, so an AreaID condition passes here.
bool QuestCounters::VerifyQuest_CountQuestItem(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountQuestItemParameters>(parameters);
    return Meets(goal, {InChapter(), InStage(), {Condition::CharacterID, deed.characterID}});
}

bool QuestCounters::VerifyQuest_CountFrnd(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountFrndParameters>(parameters);
    return Meets(goal, {{Condition::CurrentFriends, deed.currentFriends}});
}

bool QuestCounters::VerifyQuest_CountCodexa(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountCodexaParameters>(parameters);
    return Meets(goal, {{Condition::CharacterID, deed.characterID},
                        {Condition::Tribe, deed.tribe},
                        {Condition::CharType, deed.charType}});
}

// The goal's condition picks which of the two is looked at. The other one has no influence on that
// call.
bool QuestCounters::VerifyQuest_CountHave(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountHaveParameters>(parameters);
    return Meets(goal, {{Condition::CharacterID, deed.characterID}, {Condition::ItemID, deed.itemID}});
}

bool QuestCounters::VerifyQuest_CountPvpTier(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountPvpTierParameters>(parameters);
    return Meets(goal, {{Condition::PVPTier, deed.pVPTier}});
}

bool QuestCounters::VerifyQuest_CountGrade(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountGradeParameters>(parameters);
    return Meets(goal, {{Condition::ItemGroupID, deed.itemGroupID}, {Condition::ItemGrade, deed.itemGrade}});
}

bool QuestCounters::VerifyQuest_CountRankUp(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountRankUpParameters>(parameters);
    return Meets(goal, {{Condition::CharacterID, deed.characterID}});
}

// Called once for each condition: a goal that asks for a character and a skill level needs both
// calls to pass.
bool QuestCounters::VerifyQuest_CountSkillLv(const GoalValue& goal, const ExtraParameters& parameters) {
    const auto& deed = std::get<CountSkillLvParameters>(parameters);
    return Meets(goal, {{Condition::CharacterID, deed.characterID}, {Condition::SkillLevel, deed.skillLevel}});
}

} // namespace game
