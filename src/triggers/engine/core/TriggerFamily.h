/// All that a family of events, conditions or actions includes. A component is its parameters and one function:
///
///     namespace {
///
///     struct TriggerEvent_OnHitUnit : TriggerEvent {
///         PARAMETERS((Variable, GroupID))
///         bool Doing() override { return GetArgument<std::int32_t>(0) == data().GroupID.Int(); }
///     };
///
///     struct TriggerCondition_OperatorCustomValueFloat : TriggerCondition {
///         PARAMETERS((Variable, Value1), (Variable, Value2), (OperatorType, Operator))
///         bool Doing() override {
///             return OperatorCompareTo(data().Operator, data().Value1.Float(), data().Value2.Float());
///         }
///     };
///
///     struct TriggerAction_QuestCompleteQuestByQuestID : TriggerAction {
///         PARAMETERS((Variable, QuestID), (bool, IsSkipTutorial))
///         ReplyWait reply; // what it remembers between polls; a clone starts without it
///
///         bool Doing() override {
///             if (reply.request()) return reply.Poll();
///             const std::int32_t questID = data().QuestID.Int();
///             Holder<QuestTF>().CompleteQuest(questID, data().IsSkipTutorial, reply.Begin());
///             return reply.Poll();
///         }
///     };
///
///     } // namespace
///
///     void RegisterExamples(TriggerRegistry& registry) { // listed in triggers/TriggerFamilies.cpp
///         registry.Add<TriggerEvent_OnHitUnit, TriggerCondition_OperatorCustomValueFloat>();
///     }
///
/// Their names also stand in TriggerKinds.h. A parameter has the name of its attribute in the file, and one of the
/// types of ITriggerVariableData. Components needn't test for a missing variable or area, or for a variable of the
/// wrong type: the use raises an Error, which is logged with file and trigger. Components with the same parameters
/// share a base that lists them.
#pragma once

#include "core/util/Answer.h"
#include "triggers/engine/core/TriggerObject.h"
#include "triggers/engine/core/TriggerRecord.h"
#include "triggers/engine/core/TriggerRegistry.h"
#include "triggers/engine/core/TriggerSystem.h"

#include <cstddef>

namespace game {

/// An action's wait for one callback, whatever it reports. The callback may outlive the action. It may also be dropped
/// uncalled, as by a popup that a change of scene ends; the wait is over then too.
class ReplyWait {
public:
    /// Whether the call of this run has been made.
    bool request() const { return m_reply != nullptr; }

    /// The callback for the call; it takes any arguments, and hands them to the function.
    template <class Function>
    auto Begin(Function function) {
        m_reply = Answer<bool>::Make();
        return [received = m_reply->Is(true), function = std::move(function)](const auto&... values) {
            received();
            function(values...);
        };
    }
    auto Begin() {
        return Begin([](const auto&...) {});
    }

    /// True once nothing is left to wait for; the next run then begins anew.
    bool Poll() {
        if (!m_reply || m_reply->keepWaiting()) return false;
        m_reply.reset();
        return true;
    }

private:
    std::shared_ptr<Answer<bool>> m_reply;
};

/// A parameter by its name, for a base that serves components with different records; the zero of T without one.
template <class T>
T GetVariableData(const TriggerComponent& component, std::string_view fieldName) {
    const TriggerField* field = component.recordClass() ? component.recordClass()->FindField(fieldName) : nullptr;
    return field && field->type == TriggerField::TypeOf<T>() ? field->In<T>(*component.variableData) : T{};
}

} // namespace game

/// Declares the component's record `VariableData`, its table, and `data()` to read it.
#define PARAMETERS(...) MORE_PARAMETERS(::game::TriggerComponent, __VA_ARGS__)

/// Like PARAMETERS, in a component whose base has parameters already.
#define MORE_PARAMETERS(BaseComponent, ...)                                                                            \
public:                                                                                                                \
    struct VariableData : BaseComponent::VariableData {                                                                \
        TRIGGER_EACH(TRIGGER_DECLARE_FIELD, __VA_ARGS__)                                                               \
    };                                                                                                                 \
    const VariableData& data() const {                                                                                 \
        return static_cast<const VariableData&>(*this->variableData);                                                  \
    }                                                                                                                  \
    static const ::game::TriggerRecordClass& RecordClass() {                                                           \
        static constexpr ::game::TriggerField fields[] = {TRIGGER_EACH(TRIGGER_DESCRIBE_FIELD, __VA_ARGS__)};          \
        static constexpr ::game::TriggerRecordClass record{                                                            \
            &BaseComponent::RecordClass, fields, []() -> ::game::ITriggerVariableData* { return new VariableData; }};  \
        return record;                                                                                                 \
    }

#define TRIGGER_DECLARE_FIELD(Type, name) Type name{};
#define TRIGGER_DESCRIBE_FIELD(Type, name)                                                                             \
    {#name, offsetof(VariableData, name), ::game::TriggerField::TypeOf<decltype(VariableData::name)>()},

// Applies a macro to each of up to 40 pairs. Every rescan of the text gets one pair further.
#define TRIGGER_EACH(macro, ...) TRIGGER_RESCAN(TRIGGER_EACH_STEP(macro, __VA_ARGS__))
#define TRIGGER_EACH_STEP(macro, pair, ...)                                                                            \
    macro pair __VA_OPT__(TRIGGER_EACH_NEXT TRIGGER_PARENTHESES(macro, __VA_ARGS__))
#define TRIGGER_EACH_NEXT() TRIGGER_EACH_STEP
#define TRIGGER_PARENTHESES ()
#define TRIGGER_RESCAN(...) TRIGGER_RESCAN_13(TRIGGER_RESCAN_13(TRIGGER_RESCAN_13(__VA_ARGS__)))
#define TRIGGER_RESCAN_13(...) TRIGGER_RESCAN_4(TRIGGER_RESCAN_4(TRIGGER_RESCAN_4(__VA_ARGS__)))
#define TRIGGER_RESCAN_4(...) TRIGGER_RESCAN_1(TRIGGER_RESCAN_1(TRIGGER_RESCAN_1(__VA_ARGS__)))
#define TRIGGER_RESCAN_1(...) __VA_ARGS__
