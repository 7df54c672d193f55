// A script computes with its own values: arithmetic, copies, timers, cells of tables and stored settings.
#include "battle/stage/QZStage.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "engine/base/Saturate.h"
#include "tables/GTableMng.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

// Arithmetic

enum class OperatorEnum : std::int32_t { Change, Add, Sub, Mul, Div };

// Change ignores the old value and returns the operand. Integer division drops the fraction, so 7
// / 2 gives 3 and -7 / 2 gives -3, and division by 0 gives 0. Floats aren't guarded: dividing by
// 0.0f yields infinity or NaN.
template <class T>
T Calculate(OperatorEnum operation, T value, T operand) {
    switch (operation) {
    case OperatorEnum::Add:
        return value + operand;
    case OperatorEnum::Sub:
        return value - operand;
    case OperatorEnum::Mul:
        return value * operand;
    case OperatorEnum::Div:
        return std::is_integral_v<T> && operand == 0 ? 0 : value / operand;
    default:
        return operand;
    }
}

/// Integers are worked out in 64 bits, so that they wrap and never trap.
template <class T, class Wide>
struct ModifyNumber : TriggerAction {
    // Value is both the left operand and the place where the result goes.
    PARAMETERS((Variable, Value), (Variable, ModifyValue), (OperatorEnum, Operator))
    bool Doing() override {
        Wide value = data().Value.template As<T>();
        // An operator outside the enum leaves the value unchanged. Without this test it would
        // reach Calculate's default branch and act as Change.
        if (data().Operator >= OperatorEnum::Change && data().Operator <= OperatorEnum::Div)
            value = Calculate<Wide>(data().Operator, value, data().ModifyValue.template As<T>());
        // Narrowing happens only here. 2147483647 + 1 is 2147483648 in 64 bits and becomes
        // -2147483648; the lowest integer divided by -1 ends up at the same value, where a 32-bit
        // division would overflow.
        data().Value.Write(static_cast<T>(value));
        return true;
    }
};

// The empty struct gives this instantiation a class name of its own to be registered under, as do
// those further down.
struct TriggerAction_ModifyCustomValueInteger : ModifyNumber<std::int32_t, std::int64_t> {};
struct TriggerAction_ModifyCustomValueFloat : ModifyNumber<float, float> {};

struct TriggerAction_ModifyCustomValueBool : TriggerAction {
    PARAMETERS((Variable, Value), (Variable, ModifyValue))
    bool Doing() override {
        // There is no operator for booleans: the old value is replaced, whatever it was.
        data().Value.Write(data().ModifyValue.Bool());
        return true;
    }
};

struct TriggerAction_ToggleCustomValueBool : TriggerAction {
    PARAMETERS((Variable, Value))
    bool Doing() override {
        data().Value.Write(!data().Value.Bool());
        return true;
    }
};

/// The lower bound is tested first, which decides when the bounds are crossed.
template <class T>
struct ClampNumber : TriggerAction {
    PARAMETERS((Variable, Value), (Variable, MinValue), (Variable, MaxValue))
    bool Doing() override {
        const T value = data().Value.template As<T>();
        const T lowest = data().MinValue.template As<T>();
        const T highest = data().MaxValue.template As<T>();
        // Bounds 0 and 5 turn 7 into 5. With crossed bounds 10 and 3, a value of 5 is below the
        // lower one and becomes 10, while 12 passes that test and becomes 3.
        data().Value.Write(value < lowest ? lowest : std::min(value, highest));
        return true;
    }
};

struct TriggerAction_ClampCustomValueInteger : ClampNumber<std::int32_t> {};
struct TriggerAction_ClampCustomValueFloat : ClampNumber<float> {};

// Copies

template <class T>
struct CopyValue : TriggerAction {
    // Here Value is the source and TargetValue is written, unlike the actions above, which write
    // to Value.
    PARAMETERS((Variable, Value), (Variable, TargetValue))
    bool Doing() override {
        data().TargetValue.Write(data().Value.template As<T>());
        return true;
    }
};

struct TriggerAction_CopyCustomValueInteger : CopyValue<std::int32_t> {};
struct TriggerAction_CopyCustomValueFloat : CopyValue<float> {};
struct TriggerAction_CopyCustomValueBool : CopyValue<bool> {};

/// Copies whatever the source holds, unconverted.
struct TriggerAction_CopyCustomValueString : CopyValue<std::string> {
    bool Doing() override {
        // Replaces the inherited Doing, whose As<std::string> would turn a number into text before
        // writing it.
        data().TargetValue.Write(data().Value->value());
        return true;
    }
};

// Timers

struct TriggerAction_OnOffTimer : TriggerAction {
    PARAMETERS((Variable, Timer), (bool, OnOff))
    bool Doing() override {
        // Only the flag changes; the time that the timer holds is left alone.
        data().Timer->doUpdate = data().OnOff;
        return true;
    }
};

/// Whether the timer runs stays as it is.
struct TriggerAction_ResetTimer : TriggerAction {
    PARAMETERS((Variable, Timer), (Variable, Time))
    bool Doing() override {
        // An unset variable, or one that holds no timer, makes this a step that does nothing. Time
        // is read as an integer, so the timer is set to a whole number.
        if (DeltaImp* timer = data().Timer ? data().Timer->timer() : nullptr)
            timer->Reset(static_cast<float>(data().Time.Int()), false);
        return true;
    }
};

// Cells of tables

/// Whatever is missing gives 0. A float column is read into an integer as a percentage.
template <class KeyType, class T>
struct ReadTableCell : TriggerAction {
    PARAMETERS((Variable, Value), (Variable, TableName), (Variable, Key), (Variable, FieldName))
    bool Doing() override {
        const GTableMng& tables = GTableMng::Instance();
        const std::string table = data().TableName.Text();
        const std::string field = data().FieldName.Text();
        const KeyType key = data().Key.template As<KeyType>();
        // The column's own type is looked up first, because it decides as which type the cell must
        // be read before it is converted.
        const GTable::FieldType column = tables.GetFieldType(table, field);

        // A float action on an integer column turns 3 into 3.0. An integer action on a float
        // column turns 0.25 into 25 and 1.5 into 150, so scripts must compare with percentages
        // there. In all other cases the cell is read directly as T.
        if (std::is_same_v<T, float> && column == GTable::FieldType::Integer)
            data().Value.Write(static_cast<float>(tables.Key2ItemValue<std::int32_t>(table, key, field)));
        else if (std::is_same_v<T, std::int32_t> && column == GTable::FieldType::Float)
            data().Value.Write(engine::ToInt32(tables.Key2ItemValue<float>(table, key, field) * 100.0f));
        else
            data().Value.Write(tables.Key2ItemValue<T>(table, key, field));
        return true;
    }
};

// The first argument is the type of the row's key, the second that of the variable written.
struct TriggerAction_SetTableValueByIntegerKeyToCustomValueInteger : ReadTableCell<std::int32_t, std::int32_t> {};
struct TriggerAction_SetTableValueByIntegerKeyToCustomValueFloat : ReadTableCell<std::int32_t, float> {};
struct TriggerAction_SetTableValueByStringKeyToCustomValueInteger : ReadTableCell<std::string, std::int32_t> {};
struct TriggerAction_SetTableValueByStringKeyToCustomValueFloat : ReadTableCell<std::string, float> {};

/// Reads a cell of the current stage's row. Without such a cell the variable keeps its value.
template <class T>
struct ReadStageCell : TriggerAction {
    PARAMETERS((Variable, Value), (Variable, FieldName))
    bool Doing() override {
        const std::string field = data().FieldName.Text();
        // The row comes from the stage being played, so a current stage must exist when this runs.
        const std::int32_t stage = QZStage::currentStage()->stageListTableID();
        // Fetched as a variant, which can tell a cell that is absent from one that holds 0;
        // ReadTableCell can't.
        const auto cell = GTableMng::Instance().Key2ItemValue<game::VariableType>("stagelist", stage, field);
        if (std::holds_alternative<std::monostate>(cell)) return true;
        // Unlike ReadTableCell, nothing is converted between integer and float: the integer action
        // on a float column raises this error.
        if (!std::holds_alternative<T>(cell)) throw engine::Error("the column " + field + " is of another type");
        data().Value.Write(std::get<T>(cell));
        return true;
    }
};

struct TriggerAction_SetStageListTableValueToCustomValueInteger : ReadStageCell<std::int32_t> {};
struct TriggerAction_SetStageListTableValueToCustomValueFloat : ReadStageCell<float> {};

// The player's stored settings

template <class T>
struct SaveSetting : TriggerAction {
    // Value is a plain T, not a Variable, so the script itself fixes what is stored.
    PARAMETERS((std::string, Name), (T, Value))
    bool Doing() override {
        // The branch must be chosen at compile time, since a string can't be passed as an integer.
        // Booleans take the integer path and are stored as 1 or 0.
        if constexpr (std::is_same_v<T, std::string>)
            UserPlayerPrefs::SetString(data().Name, data().Value);
        else
            UserPlayerPrefs::SetInt(data().Name, data().Value);
        return true;
    }
};

struct TriggerAction_SavePlayerPrefsValueInteger : SaveSetting<std::int32_t> {};
struct TriggerAction_SavePlayerPrefsValueBool : SaveSetting<bool> {};
struct TriggerAction_SavePlayerPrefsValueString : SaveSetting<std::string> {};

} // namespace

void RegisterValueActions(TriggerRegistry& registry) {
    // Only the named structs are registered, not the templates behind them; a new instantiation
    // must be added here to be usable from scripts.
    registry.Add<TriggerAction_ModifyCustomValueInteger, TriggerAction_ModifyCustomValueFloat,
                 TriggerAction_ModifyCustomValueBool, TriggerAction_ToggleCustomValueBool,
                 TriggerAction_ClampCustomValueInteger, TriggerAction_ClampCustomValueFloat,
                 TriggerAction_CopyCustomValueInteger, TriggerAction_CopyCustomValueFloat,
                 TriggerAction_CopyCustomValueBool, TriggerAction_CopyCustomValueString, TriggerAction_OnOffTimer,
                 TriggerAction_ResetTimer, TriggerAction_SetTableValueByIntegerKeyToCustomValueInteger,
                 TriggerAction_SetTableValueByIntegerKeyToCustomValueFloat,
                 TriggerAction_SetTableValueByStringKeyToCustomValueInteger,
                 TriggerAction_SetTableValueByStringKeyToCustomValueFloat,
                 TriggerAction_SetStageListTableValueToCustomValueInteger,
                 TriggerAction_SetStageListTableValueToCustomValueFloat, TriggerAction_SavePlayerPrefsValueInteger,
                 TriggerAction_SavePlayerPrefsValueBool, TriggerAction_SavePlayerPrefsValueString>();
}

} // namespace game
