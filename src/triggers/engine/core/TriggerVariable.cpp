#include "triggers/engine/core/TriggerVariable.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Saturate.h"
#include "engine/base/TextCase.h"
#include "triggers/engine/core/TriggerTexts.h"

#include <cmath>

namespace game {

ENUM_TABLE(TriggerOperatorType, MEMBER(Equal), MEMBER(NotEqual), MEMBER(LessThan), MEMBER(GreatThan),
           MEMBER(LessThanOrEqual), MEMBER(GreatThanOrEqual))
ENUM_TABLE(TriggerVariable::VariableType, MEMBER(SystemValue), MEMBER(UserValue), MEMBER(CustomValue))
ENUM_TABLE(TriggerSystemVariable::SystemType, MEMBER(EventArea), MEMBER(Operator), MEMBER(GameObject), MEMBER(Property),
           MEMBER(AnimationName), MEMBER(AudioClip), MEMBER(ChildObjectName), MEMBER(SceneName), MEMBER(VideoClip),
           MEMBER(TextAsset), MEMBER(Texture))
ENUM_TABLE(TriggerUserVariable::UserType, MEMBER(Unknown), MEMBER(Float), MEMBER(Integer), MEMBER(Boolean),
           MEMBER(String), MEMBER(IntegerRandom), MEMBER(FloatRandom), MEMBER(Color), MEMBER(Timer),
           MEMBER(AnimationCurve))

namespace {

bool OperatorHolds(TriggerOperatorType operatorType, std::strong_ordering order) {
    switch (operatorType) {
    case TriggerOperatorType::Equal:
        return order == 0;
    case TriggerOperatorType::NotEqual:
        return order != 0;
    case TriggerOperatorType::LessThan:
        return order < 0;
    case TriggerOperatorType::GreatThan:
        return order > 0;
    case TriggerOperatorType::LessThanOrEqual:
        return order <= 0;
    case TriggerOperatorType::GreatThanOrEqual:
        return order >= 0;
    }
    return false;
}

template <class Enumeration>
std::optional<Enumeration> MemberInAnyCase(std::string_view word) {
    for (const engine::EnumMember& member : EnumTableOf(Enumeration{}).members)
        if (engine::EqualsIgnoreCase(member.name, word)) return static_cast<Enumeration>(member.value);
    return std::nullopt;
}

std::string_view KindWord(std::string_view text) {
    return text.substr(0, text.find('.'));
}

std::string_view SubKindWord(std::string_view text) {
    return TriggerTexts::SecondPiece(text, '.').value_or(text);
}

DeltaImp TimerIn(std::string_view text) {
    if (text.empty()) return {0.0f, VariationType::Decrease, false};
    const std::string_view isRealTime =
        TriggerTexts::Needed(TriggerTexts::SecondPiece(text, ','), text, "timer, which is written as \"10,False\"");
    return {TriggerTexts::ToFloat(text.substr(0, text.find(','))), VariationType::Decrease,
            TriggerTexts::ToBool(isRealTime)};
}

std::int32_t WholeSeconds(const DeltaImp& timer) {
    return engine::ToInt32(std::ceil(timer.value()));
}

template <class T>
T ValueAs(const TriggerCustomVariable& variable, std::string_view wanted) {
    if (const T* stored = std::get_if<T>(&variable.userValue)) return *stored;
    const TriggerValue value = variable.value();
    if (const T* drawn = std::get_if<T>(&value)) return *drawn;
    throw engine::Error(engine::Format("the custom value {0} ({1}) is no {2}", variable.keyName,
                                       engine::EnumText(variable.userType), wanted));
}

} // namespace

// Operators

bool OperatorCompareTo(TriggerOperatorType operatorType, bool left, bool right) {
    return OperatorHolds(operatorType, left <=> right);
}

bool OperatorCompareTo(TriggerOperatorType operatorType, std::int32_t left, std::int32_t right) {
    return OperatorHolds(operatorType, left <=> right);
}

bool OperatorCompareTo(TriggerOperatorType operatorType, float left, float right) {
    if (std::isnan(left) || std::isnan(right))
        return OperatorHolds(operatorType, std::isnan(right) <=> std::isnan(left));
    return OperatorHolds(operatorType, (left > right) <=> (left < right));
}

// As in a dictionary: letter case decides only between texts that are otherwise the same, the small letter first.
bool OperatorCompareTo(TriggerOperatorType operatorType, const std::string& left, const std::string& right) {
    const std::strong_ordering order = engine::ToLower(left) <=> engine::ToLower(right);
    return OperatorHolds(operatorType, order != 0 ? order : right <=> left);
}

bool OperatorCompareTo(TriggerOperatorType operatorType, const engine::NullableText& left,
                       const engine::NullableText& right) {
    if (left && right) return OperatorCompareTo(operatorType, *left, *right);
    return OperatorHolds(operatorType, left.has_value() <=> right.has_value());
}

// TriggerVariable

TriggerVariable::VariableType TriggerVariable::GetVariableType(std::string_view text) {
    return engine::EnumFromText<VariableType>(KindWord(text)).value_or(VariableType::SystemValue);
}

std::optional<TriggerVariable::VariableType> TriggerVariable::GetVariableTypeWithoutDic(std::string_view text) {
    return MemberInAnyCase<VariableType>(KindWord(text));
}

std::shared_ptr<TriggerVariable> TriggerVariable::CreateVariable(std::string_view kind, std::string_view subKind,
                                                                 std::string_view valueText) {
    switch (GetVariableType(kind)) {
    case VariableType::SystemValue:
        return std::make_shared<TriggerSystemVariable>(subKind, valueText);
    case VariableType::UserValue:
        return std::make_shared<TriggerUserVariable>(subKind, valueText);
    case VariableType::CustomValue:
        return std::make_shared<TriggerCustomVariable>("", subKind, valueText);
    }
    return nullptr;
}

// TriggerSystemVariable

TriggerSystemVariable::SystemType TriggerSystemVariable::GetSystemType(std::string_view text) {
    return engine::EnumFromText<SystemType>(SubKindWord(text)).value_or(SystemType::EventArea);
}

TriggerSystemVariable::SystemType TriggerSystemVariable::GetSystemTypeWithoutDic(std::string_view text) {
    return MemberInAnyCase<SystemType>(SubKindWord(text)).value_or(SystemType::EventArea);
}

TriggerOperatorType TriggerSystemVariable::StringToOperator(std::string_view text) {
    return engine::EnumFromText<OperatorType>(text).value_or(OperatorType::Equal);
}

TriggerSystemVariable::TriggerSystemVariable(SystemType systemType)
    : TriggerVariable(VariableType::SystemValue),
      systemValue(systemType == SystemType::Operator ? TriggerValue(OperatorType::Equal) : std::string()),
      systemType(systemType) {}

TriggerSystemVariable::TriggerSystemVariable(std::string_view kindText, std::string_view defaultText)
    : TriggerSystemVariable(GetSystemType(kindText)) {
    TriggerSystemVariable::SetValue(defaultText);
}

void TriggerSystemVariable::Write(TriggerValue value) {
    systemValue = std::move(value);
}

void TriggerSystemVariable::SetValue(std::string_view text) {
    if (systemType == SystemType::Operator)
        systemValue = StringToOperator(text);
    else
        systemValue = std::string(text.empty() && systemType == SystemType::EventArea ? "None" : text);
}

// TriggerUserVariable

TriggerUserVariable::UserType TriggerUserVariable::GetUserType(std::string_view text) {
    return engine::EnumFromText<UserType>(SubKindWord(text)).value_or(UserType::Float);
}

TriggerUserVariable::UserType TriggerUserVariable::GetUserTypeWithoutDic(std::string_view text) {
    return MemberInAnyCase<UserType>(SubKindWord(text)).value_or(UserType::Float);
}

TriggerUserVariable::Stored TriggerUserVariable::MakeValue(UserType userType, std::string_view text) {
    switch (userType) {
    case UserType::Unknown:
        break;
    case UserType::Float:
        return text.empty() ? 0.0f : TriggerTexts::ToFloat(text);
    case UserType::Integer:
        return text.empty() ? 0 : TriggerTexts::ToInteger(text);
    case UserType::Boolean:
        return !text.empty() && TriggerTexts::ToBool(text);
    case UserType::String:
        return std::string(text);
    case UserType::IntegerRandom:
        return MathEx::MinMaxInteger::ToMinMaxInteger(text);
    case UserType::FloatRandom:
        return MathEx::MinMaxFloat::ToMinMaxFloat(text);
    case UserType::Color:
        return std::string(text.empty() ? "000000FF" : text);
    case UserType::Timer:
        return TimerIn(text);
    case UserType::AnimationCurve:
        return std::string(text.empty() ? "0,0,0,0,1,1,0,0" : text);
    }
    return {};
}

TriggerUserVariable::TriggerUserVariable(UserType userType) : TriggerUserVariable(userType, std::string()) {
    TriggerUserVariable::SetValue(userType == UserType::String ? "None" : "");
}

TriggerUserVariable::TriggerUserVariable(UserType userType, Stored stored)
    : TriggerVariable(VariableType::UserValue), userValue(std::move(stored)), userType(userType) {}

TriggerUserVariable::TriggerUserVariable(std::string_view kindText, std::string_view defaultText)
    : TriggerUserVariable(GetUserType(kindText), std::string()) {
    TriggerUserVariable::SetValue(defaultText);
}

TriggerValue TriggerUserVariable::value() const {
    return std::visit(
        []<class T>(const T& stored) -> TriggerValue {
            if constexpr (std::is_same_v<T, DeltaImp>)
                return WholeSeconds(stored);
            else if constexpr (requires { stored.value(); })
                return stored.value();
            else
                return stored;
        },
        userValue);
}

void TriggerUserVariable::Write(TriggerValue value) {
    if (userType == UserType::IntegerRandom || userType == UserType::FloatRandom || userType == UserType::Timer) return;
    std::visit(
        [this]<class T>(T& written) {
            if constexpr (std::is_enum_v<T>)
                userValue = static_cast<std::int32_t>(written);
            else
                userValue = std::move(written);
        },
        value);
}

void TriggerUserVariable::SetValue(std::string_view text) {
    Stored made = MakeValue(userType, text);
    if (!std::holds_alternative<std::monostate>(made)) userValue = std::move(made);
}

std::string TriggerUserVariable::StoredText() const {
    return std::visit(
        []<class T>(const T& stored) -> std::string {
            if constexpr (std::is_same_v<T, std::monostate>)
                return {};
            else if constexpr (std::is_same_v<T, bool>)
                return stored ? "True" : "False";
            else if constexpr (std::is_same_v<T, DeltaImp>)
                return engine::ToText(stored.maxValue()) + (stored.ignoreFps() ? ",True" : ",False");
            else if constexpr (requires { stored.ToString(); })
                return stored.ToString();
            else
                return engine::ToText(stored);
        },
        userValue);
}

DeltaImp* TriggerUserVariable::timer() {
    return std::get_if<DeltaImp>(&userValue);
}

TriggerUserVariable TriggerUserVariable::Clone() const {
    TriggerUserVariable clone(userType);
    clone.SetValue(StoredText());
    return clone;
}

// TriggerCustomVariable

TriggerCustomVariable::TriggerCustomVariable(UserType userType) : TriggerUserVariable(userType) {
    variableType = VariableType::CustomValue;
}

TriggerCustomVariable::TriggerCustomVariable(std::string keyName, UserType userType, Stored stored)
    : TriggerUserVariable(userType, std::move(stored)), keyName(std::move(keyName)) {
    variableType = VariableType::CustomValue;
}

TriggerCustomVariable::TriggerCustomVariable(std::string keyName, std::string_view kindText,
                                             std::string_view defaultText)
    : TriggerUserVariable(kindText, defaultText), keyName(std::move(keyName)) {
    variableType = VariableType::CustomValue;
}

bool TriggerCustomVariable::Bool() const {
    return ValueAs<bool>(*this, "Boolean");
}

std::int32_t TriggerCustomVariable::Int() const {
    return ValueAs<std::int32_t>(*this, "Integer");
}

float TriggerCustomVariable::Float() const {
    return ValueAs<float>(*this, "Float");
}

std::string TriggerCustomVariable::Text() const {
    return ValueAs<std::string>(*this, "String");
}

bool TriggerCustomVariable::Update() {
    DeltaImp* countdown = timer();
    if (!doUpdate || !countdown) return false;
    const std::int32_t before = WholeSeconds(*countdown);
    return countdown->Update(1.0f) && WholeSeconds(*countdown) != before;
}

std::shared_ptr<TriggerCustomVariable> TriggerCustomVariable::Clone() const {
    return std::make_shared<TriggerCustomVariable>(keyName, userType, TriggerUserVariable::Clone().userValue);
}

// TriggerSystemReserveVariable

bool TriggerSystemReserveVariable::Entry::IsFor(std::string_view groupName) const {
    return std::ranges::count(StringExtension::Split(groups, ','), groupName) > 0;
}

std::span<const TriggerSystemReserveVariable::Entry> TriggerSystemReserveVariable::listReserveVariable() {
    constexpr auto forStages = [](const char* name, std::int32_t value) {
        return Entry{"Stage,Stage(Infiltration),Stage(Lobby),Stage(Escort),Stage(Defence)",
                     std::make_shared<TriggerCustomVariable>(name, TriggerUserVariable::UserType::Integer, value)};
    };
    static const Entry entries[] = {
        forStages("DraggingTriggerUnitGroupID", DraggingTriggerUnitGroupID),
        forStages("AlienceSummonTriggerUnitGroupID", AlienceSummonTriggerUnitGroupID),
        forStages("EnemySummonTriggerUnitGroupID", EnemySummonTriggerUnitGroupID),
    };
    return entries;
}

} // namespace game
