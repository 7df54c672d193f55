// Questions about a script's own values, about chance and about what is stored for the player.
#include "core/prefs/UserPlayerPrefs.h"
#include "engine/base/Random.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

// T decides how both values are read before they are compared, so the two sides have the same type
// by the time the operator sees them.
template <class T>
struct CompareValues : TriggerCondition {
    PARAMETERS((Variable, Value1), (Variable, Value2), (OperatorType, Operator))
    bool Doing() override {
        // The keyword "template" is required because the type of data() depends on T; without it
        // "<" would be parsed as less-than.
        const T left = data().Value1.template As<T>();
        return OperatorCompareTo(data().Operator, left, data().Value2.template As<T>());
    }
};

struct TriggerCondition_OperatorCustomValueInteger : CompareValues<std::int32_t> {};
struct TriggerCondition_OperatorCustomValueFloat : CompareValues<float> {};
struct TriggerCondition_OperatorCustomValueBool : CompareValues<bool> {};
struct TriggerCondition_OperatorCustomValueString : CompareValues<engine::NullableText> {};

struct TriggerCondition_CheckRandomByHundred : TriggerCondition {
    PARAMETERS((Variable, Ratio))
    bool Doing() override { return engine::Random::Shared().Range(0, 100) < data().Ratio.Int(); }
};

struct TriggerCondition_CheckPlayerPrefs : TriggerCondition {
    PARAMETERS((std::string, Name), (bool, Value), (OperatorType, Operator), (bool, Default))
    bool Doing() override {
        // Only a stored 1 counts as true; 0, 2 or any other number is false. Default is turned
        // into 1 or 0 so that it passes through the same test.
        const bool stored = UserPlayerPrefs::GetInt(data().Name, data().Default ? 1 : 0) == 1;
        // Here the script's Value is the left operand and the stored one the right, the reverse of
        // the order in the stage conditions.
        return OperatorCompareTo(data().Operator, data().Value, stored);
    }
};

/// Always holds in the client.
struct TriggerCondition_CheckDebugStartBattleScene : TriggerCondition {
    PARAMETERS((bool, Value))
};

} // namespace

void RegisterValueConditions(TriggerRegistry& registry) {
    // The comparison template isn't listed itself; only its four named instances are, so a
    // comparison of a further type needs both a struct and an entry here.
    registry.Add<TriggerCondition_OperatorCustomValueInteger, TriggerCondition_OperatorCustomValueFloat,
                 TriggerCondition_OperatorCustomValueBool, TriggerCondition_OperatorCustomValueString,
                 TriggerCondition_CheckRandomByHundred, TriggerCondition_CheckPlayerPrefs,
                 TriggerCondition_CheckDebugStartBattleScene>();
}

} // namespace game
