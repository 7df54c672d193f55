/// The values of trigger files: objects of the game that a file names, literals, and the file's own named variables.
///
/// A file writes a parameter as "Kind.SubKind:value", such as "UserValue.Float:1.5", "SystemValue.Operator:Equal" or
/// "CustomValue.Integer:wave".
#pragma once

#include "core/util/DeltaImp.h"
#include "core/util/MathEx.h"
#include "engine/base/NullableText.h"
#include "engine/classes/EnumTable.h"

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace game {

enum class TriggerOperatorType : std::int32_t {
    Equal,
    NotEqual,
    LessThan,
    GreatThan,
    LessThanOrEqual,
    GreatThanOrEqual
};

/// Compares by the type's own order: false before true, not-a-number below all numbers and equal to itself, an absent
/// text before the empty one. An operator outside the six never holds.
bool OperatorCompareTo(TriggerOperatorType operatorType, bool left, bool right);
bool OperatorCompareTo(TriggerOperatorType operatorType, std::int32_t left, std::int32_t right);
bool OperatorCompareTo(TriggerOperatorType operatorType, float left, float right);
bool OperatorCompareTo(TriggerOperatorType operatorType, const std::string& left, const std::string& right);
bool OperatorCompareTo(TriggerOperatorType operatorType, const engine::NullableText& left,
                       const engine::NullableText& right);

/// What a variable reads as.
using TriggerValue = std::variant<std::monostate, bool, std::int32_t, float, std::string, TriggerOperatorType>;

class TriggerVariable {
public:
    enum class VariableType : std::int32_t { SystemValue, UserValue, CustomValue };

    /// By the word before the first "."; SystemValue for an unknown one.
    static VariableType GetVariableType(std::string_view text);
    /// Like `GetVariableType`, in any letter case; none for an unknown word.
    static std::optional<VariableType> GetVariableTypeWithoutDic(std::string_view text);
    static std::shared_ptr<TriggerVariable> CreateVariable(std::string_view kind, std::string_view subKind,
                                                           std::string_view valueText);

    virtual ~TriggerVariable() = default;

    virtual TriggerValue value() const = 0;
    /// Stores the value as it is, whatever the variable's kind.
    virtual void Write(TriggerValue value) = 0;
    /// From the text that a file has for it. Raises an Error for a malformed one.
    virtual void SetValue(std::string_view text) = 0;

    VariableType variableType;

protected:
    explicit TriggerVariable(VariableType variableType) : variableType(variableType) {}
};

class TriggerSystemVariable : public TriggerVariable {
public:
    enum class SystemType : std::int32_t {
        EventArea,
        Operator,
        GameObject,
        Property,
        AnimationName,
        AudioClip,
        ChildObjectName,
        SceneName,
        VideoClip,
        TextAsset,
        Texture,
    };
    using OperatorType = TriggerOperatorType;

    /// The operators as an author sees them.
    static constexpr std::array<std::string_view, 6> OperatorTypeString = {"같다", "같지않다",   "작다",
                                                                           "크다", "작거나같다", "크거나같다"};

    /// By the word after the first ".", or the whole text without one; EventArea for an unknown word.
    static SystemType GetSystemType(std::string_view text);
    /// Like `GetSystemType`, in any letter case.
    static SystemType GetSystemTypeWithoutDic(std::string_view text);
    /// Equal for an unknown name.
    static OperatorType StringToOperator(std::string_view text);

    explicit TriggerSystemVariable(SystemType systemType);
    TriggerSystemVariable(std::string_view kindText, std::string_view defaultText);

    TriggerValue value() const override { return systemValue; }
    void Write(TriggerValue value) override;
    void SetValue(std::string_view text) override;

    TriggerValue systemValue;
    SystemType systemType;
};

class TriggerUserVariable : public TriggerVariable {
public:
    enum class UserType : std::int32_t {
        Unknown = -1,
        Float,
        Integer,
        Boolean,
        String,
        IntegerRandom,
        FloatRandom,
        Color, ///< kept as hexadecimal text
        Timer,
        AnimationCurve, ///< kept as text
    };
    using Stored = std::variant<std::monostate, bool, std::int32_t, float, std::string, MathEx::MinMaxInteger,
                                MathEx::MinMaxFloat, DeltaImp>;

    /// By the word after the first ".", or the whole text without one; Float for an unknown word.
    static UserType GetUserType(std::string_view text);
    /// Like `GetUserType`, in any letter case.
    static UserType GetUserTypeWithoutDic(std::string_view text);
    /// What a variable of that kind stores for the text; nothing for Unknown. Raises an Error for a malformed text.
    static Stored MakeValue(UserType userType, std::string_view text);

    explicit TriggerUserVariable(UserType userType);
    TriggerUserVariable(UserType userType, Stored stored);
    TriggerUserVariable(std::string_view kindText, std::string_view defaultText);

    /// A range draws anew at every read; a timer gives its remaining seconds, rounded up to an integer.
    TriggerValue value() const override;
    /// Ranges and timers ignore it.
    void Write(TriggerValue value) override;
    void SetValue(std::string_view text) override;

    /// What is stored, as SetValue reads it: a range's ends, a timer's full length.
    std::string StoredText() const;
    /// Null for a variable of another kind.
    DeltaImp* timer();
    TriggerUserVariable Clone() const;

    Stored userValue;
    UserType userType;
};

/// A named variable of a trigger file.
class TriggerCustomVariable : public TriggerUserVariable {
public:
    /// Constants have such names: those of one type and default are a single variable.
    static bool IsSharedName(std::string_view name) { return name.find("CV2V_") != std::string_view::npos; }

    explicit TriggerCustomVariable(UserType userType);
    TriggerCustomVariable(std::string keyName, UserType userType, Stored stored);
    TriggerCustomVariable(std::string keyName, std::string_view kindText, std::string_view defaultText);

    // The value as one type. Each raises an Error that names the variable when it holds another.

    bool Bool() const;
    std::int32_t Int() const;
    float Float() const;
    std::string Text() const;

    bool NeedUpdate() const { return userType == UserType::Timer; }
    /// Counts a running timer down by one frame; true when its whole seconds changed.
    bool Update();
    /// A cloned timer is stopped, at its full length.
    std::shared_ptr<TriggerCustomVariable> Clone() const;

    std::string keyName;
    /// Whether a timer counts down.
    bool doUpdate = false;
};

ENGINE_ENUM(TriggerOperatorType)
ENGINE_ENUM(TriggerVariable::VariableType)
ENGINE_ENUM(TriggerSystemVariable::SystemType)
ENGINE_ENUM(TriggerUserVariable::UserType)

/// The variables that all trigger files of the stage groups share.
class TriggerSystemReserveVariable {
public:
    enum SystemReservedID : std::int32_t {
        DraggingTriggerUnitGroupID = 33521, ///< of the unit that the player drags onto the field
        AlienceSummonTriggerUnitGroupID = -100,
        EnemySummonTriggerUnitGroupID = -200,
    };
    struct Entry {
        bool IsFor(std::string_view groupName) const;

        std::string_view groups; ///< joined by ","
        std::shared_ptr<TriggerCustomVariable> variable;
    };

    static std::span<const Entry> listReserveVariable();
};

} // namespace game
