/// The client's own count towards the goals of quests. The server owns the progress; these counts run ahead of it, so
/// that a battle's display and triggers can answer at once.
///
///     quests->CheckAndAddQuests_CountDamage({.damage = 120}, 1);
///     quests->CheckAndAddQuests_CountUseTag(1);
///
/// A counter gives the playing quests whose goal it has met, also those whose count couldn't move. During a replay it
/// counts nothing.
#pragma once

#include "records/stages/QuestData.h"

#include <variant>

namespace game {

// Gives each kind of goal its named counters and leaves the walk over the quests to the derived
// class, which implements LoopQuests. The macros below turn a call into a kind, a direction, an
// amount, a parameter struct and a check, and pass these to the private Count. Count is not
// virtual, so the counters can't get round its test for a replay.
class QuestCounters {
public:
    using GoalKind = TableEnum::goalCompleteType;
    using GoalValue = QuestData::GoalValue;
    // The direction of a change. The amount goes along unchanged:
    // CheckAndSubtractQuests_CountKill(deed, 3) arrives as Subtract with 3, not as Add with -3, so
    // LoopQuests has to apply the sign. The counters made below send Add and Subtract, not Reset.
    enum class SetValue : std::int32_t { Add = 0, Subtract = 1, Reset = 2 };

    /// An absent list meets any condition.
    using Ids = engine::NullableList<std::int32_t>;

    // What a goal's conditions may ask of a deed.
    // clang-format off
    struct NoParameters {};
    // Callers may name the fields, as in {.damage = 120}, and C++20 then wants them in the order
    // of declaration. Changing the order of fields breaks such calls.
    struct CountClearParameters { Ids characterID = {}; Ids tribe = {}; std::int32_t survive = 0; };
    struct CountKillParameters { Ids characterID = {}; Ids equipCharGroup = {}; Ids tribe = {}; };
    // A number has no absent state: left out, it is 0, and the check compares the condition with
    // 0. Fill in each number that a goal of this kind may ask for.
    struct CountCompleteParameters { std::int32_t questType = 0; std::int32_t questID = 0; };
    struct CountQzGrowthParameters { Ids characterID = {}; std::int32_t level = 0; };
    struct CountUseParameters { std::int32_t itemID = 0; };
    // Several structs here have the same shape, but they must stay separate types. The type is
    // what selects the alternative of the variant, and each check asks for its own by std::get.
    struct CountUserLevelParameters { std::int32_t userLevel = 0; };
    // The damage is only tested against the goal's condition. What moves the count is the separate
    // argument: {.damage = 120} with 1 adds 1, not 120.
    struct CountDamageParameters { std::int32_t damage = 0; };
    struct CountClearTimeParameters { std::int32_t seconds = 0; };
    struct CountQuestItemParameters { Ids characterID = {}; };
    // As with the damage, the number of friends answers a condition and isn't added to the count.
    struct CountFrndParameters { std::int32_t currentFriends = 0; };
    struct CountCodexaParameters { Ids characterID = {}; Ids tribe = {}; std::int32_t charType = 0; };
    // For a deed about a character alone itemID stays 0, and an ItemID condition is then compared
    // with that 0.
    struct CountHaveParameters { Ids characterID = {}; std::int32_t itemID = 0; };
    struct CountPvpTierParameters { std::int32_t pVPTier = 0; };
    struct CountGradeParameters { std::int32_t itemGroupID = 0; std::int32_t itemGrade = 0; };
    struct CountRankUpParameters { Ids characterID = {}; };
    // The two fields answer separate conditions, each checked in a call of its own.
    struct CountSkillLvParameters { Ids characterID = {}; std::int32_t skillLevel = 0; };
    // clang-format on
    using ExtraParameters =
        std::variant<NoParameters, CountClearParameters, CountKillParameters, CountCompleteParameters,
                     CountQzGrowthParameters, CountUseParameters, CountUserLevelParameters, CountDamageParameters,
                     CountClearTimeParameters, CountQuestItemParameters, CountFrndParameters, CountCodexaParameters,
                     CountHaveParameters, CountPvpTierParameters, CountGradeParameters, CountRankUpParameters,
                     CountSkillLvParameters>;
    using CheckQuestCallback = std::function<bool(const GoalValue&, const ExtraParameters&)>;

    /// Changes the count of the playing quests of that kind whose conditions all pass the check.
    virtual Quests LoopQuests(GoalKind kind, SetValue setValue, std::int32_t value, const ExtraParameters& parameters,
                              const CheckQuestCallback& check, bool doTriggerEvent) = 0;

// Each kind of goal has one counter up, one down, and a check of one condition. A condition that means nothing to the
// kind passes.
#define QUEST_COUNTER(Name, KIND)                                                                                      \
    Quests CheckAndAddQuests_##Name(Name##Parameters deed, std::int32_t add, bool doTriggerEvent = true) {             \
        return Count(GoalKind::KIND, SetValue::Add, add, std::move(deed), VerifyQuest_##Name, doTriggerEvent);         \
    }                                                                                                                  \
    Quests CheckAndSubtractQuests_##Name(Name##Parameters deed, std::int32_t subtract, bool doTriggerEvent = true) {   \
        return Count(GoalKind::KIND, SetValue::Subtract, subtract, std::move(deed), VerifyQuest_##Name,                \
                     doTriggerEvent);                                                                                  \
    }                                                                                                                  \
    static bool VerifyQuest_##Name(const GoalValue& goal, const ExtraParameters& parameters);
// For kinds whose goals ask nothing about the deed: the check passes whatever the condition, so
// each playing quest of the kind counts. These counters have no doTriggerEvent parameter and pass
// true for it.
#define PLAIN_QUEST_COUNTER(Name, KIND)                                                                                \
    Quests CheckAndAddQuests_##Name(std::int32_t add) {                                                                \
        return Count(GoalKind::KIND, SetValue::Add, add, NoParameters(), VerifyQuest_##Name, true);                    \
    }                                                                                                                  \
    Quests CheckAndSubtractQuests_##Name(std::int32_t subtract) {                                                      \
        return Count(GoalKind::KIND, SetValue::Subtract, subtract, NoParameters(), VerifyQuest_##Name, true);          \
    }                                                                                                                  \
    static bool VerifyQuest_##Name(const GoalValue&, const ExtraParameters&) { return true; }

    // This line makes CheckAndAddQuests_CountClear and CheckAndSubtractQuests_CountClear, and
    // declares VerifyQuest_CountClear, which the .cpp defines. A new kind with parameters needs a
    // struct called Name##Parameters, a place for it in ExtraParameters, and that definition; a
    // plain kind needs only its line in the second group.
    QUEST_COUNTER(CountClear, COUNT_CLEAR)
    QUEST_COUNTER(CountKill, COUNT_KILL)
    QUEST_COUNTER(CountComplete, COUNT_COMPLETE)
    QUEST_COUNTER(CountQzGrowth, COUNT_QZ_GROWTH)
    QUEST_COUNTER(CountUse, COUNT_USE)
    QUEST_COUNTER(CountUserLevel, COUNT_USER_LEVEL)
    QUEST_COUNTER(CountDamage, COUNT_DAMAGE)
    QUEST_COUNTER(CountClearTime, COUNT_CLEAR_TIME)
    QUEST_COUNTER(CountQuestItem, COUNT_QUEST_ITEM)
    QUEST_COUNTER(CountFrnd, COUNT_FRND)
    QUEST_COUNTER(CountCodexa, COUNT_CODEXA)
    QUEST_COUNTER(CountHave, COUNT_HAVE)
    QUEST_COUNTER(CountPvpTier, COUNT_PVP_TIER)
    QUEST_COUNTER(CountGrade, COUNT_GRADE)
    QUEST_COUNTER(CountRankUp, COUNT_RANK_UP)
    QUEST_COUNTER(CountSkillLv, COUNT_SKILL_LV)

    PLAIN_QUEST_COUNTER(CountGacha, COUNT_GACHA)
    PLAIN_QUEST_COUNTER(CountGradeUp, COUNT_GRADE_UP)
    PLAIN_QUEST_COUNTER(CountUseActive, COUNT_USE_ACTIVE)
    PLAIN_QUEST_COUNTER(CountUseTag, COUNT_USE_TAG)
    PLAIN_QUEST_COUNTER(CountLogIn, COUNT_LOG_IN)
    PLAIN_QUEST_COUNTER(CountCompPage, COUNT_COMP_PAGE)
    PLAIN_QUEST_COUNTER(CountCompTrace, COUNT_COMP_TRACE)
    PLAIN_QUEST_COUNTER(CountFrndMedal, COUNT_FRND_MEDAL)
    PLAIN_QUEST_COUNTER(CountFrndpointSend, COUNT_FRNDPOINT_SEND)
    PLAIN_QUEST_COUNTER(CountFrndpointRcv, COUNT_FRNDPOINT_RCV)
    PLAIN_QUEST_COUNTER(CountFrndlikeSend, COUNT_FRNDLIKE_SEND)
    PLAIN_QUEST_COUNTER(CountFrndlikeRcv, COUNT_FRNDLIKE_RCV)

#undef QUEST_COUNTER
#undef PLAIN_QUEST_COUNTER

protected:
    // Protected and not virtual: nobody can delete an object through a pointer to QuestCounters,
    // so its lifetime is in the hands of the derived type.
    ~QuestCounters() = default;

private:
    // The one way from the counters to LoopQuests. The variant and the std::function are
    // temporaries made for this call, so LoopQuests must copy whatever it wants to keep after it
    // returns.
    Quests Count(GoalKind kind, SetValue setValue, std::int32_t value, const ExtraParameters& parameters,
                 const CheckQuestCallback& check, bool doTriggerEvent);
};

} // namespace game
