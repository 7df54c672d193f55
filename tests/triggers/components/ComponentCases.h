/// One event, condition or action at a time, in the script of the stage. Each is written as its type and its
/// parameters: "CheckBattlePhase Phase='#1' Operator='?Equal'".
#pragma once

#include "tests/triggers/TriggerFixture.h"

namespace game {

class ComponentCases : public TriggerScripts {
public:
    struct ConditionCase {
        std::string condition;
        bool holds;
    };
    struct EventCase {
        std::string event;
        TriggerArguments matching;
        std::vector<TriggerArguments> others = {};
    };

    static std::string Element(const std::string& kind, const std::string& component) {
        const size_t end = std::min(component.find(' '), component.size());
        return "<" + kind + " Type='" + component.substr(0, end) + "'" + component.substr(end) + "/>";
    }

    /// Loads a script with just this trigger. The stage's record of its groups stays, and `declarations` are added.
    QZStageTriggerSystem& Script(const std::string& trigger) const {
        QZStageTriggerSystem* before = QZTriggerSystem::Instance();
        auto living = before ? before->dicCreateUnitGroupInfo : std::map<std::int32_t, UnitIdSet>();
        auto dead = before ? before->dicHistoryRemoveUnitGroupInfo : std::map<std::int32_t, UnitIdSet>();
        QZStageTriggerSystem& script = Host(trigger + declarations);
        script.dicCreateUnitGroupInfo = std::move(living);
        script.dicHistoryRemoveUnitGroupInfo = std::move(dead);
        Notes();
        return script;
    }

    /// Starts the actions as one trigger, and tells whether they ended in that call. Send(1) starts them again.
    bool Start(const std::vector<std::string>& actions, const std::string& otherTriggers = "") const {
        std::string parts;
        for (const std::string& action : actions)
            parts += Element("Action", action);
        Script(On(1, parts) + otherTriggers);
        Send(1);
        return IsDone();
    }
    static bool IsDone() { return !QZTriggerSystem::Instance()->hasProcessingAction(); }
    /// For an action that ends in its first poll.
    void Do(const std::string& action) const { EXPECT_TRUE(Start({action})) << action; }

    /// A trigger that notes the text when the event matches.
    static std::string Noting(const std::string& event, const std::string& text) {
        return Trigger(Element("Event", event) + "<Action Type='Note' Text='=" + text + "'/>");
    }

    void Expect(const std::vector<ConditionCase>& cases) const {
        for (const auto& [condition, holds] : cases) {
            Script(On(1, Element("Condition", condition) + "<Action Type='Note' Text='=holds'/>"));
            Send(1);
            EXPECT_EQ(Notes(), holds ? "holds" : "") << condition;
        }
    }

    void ExpectMatches(const std::vector<EventCase>& cases) const {
        for (const auto& [event, matching, others] : cases) {
            QZStageTriggerSystem& script = Script(Noting(event, "matches"));
            const EventType type = TriggerEvent::GetComponentType(event.substr(0, event.find(' ')));
            for (const TriggerArguments& other : others)
                script.OnEvent(type, other);
            EXPECT_EQ(Notes(), "") << event;
            script.OnEvent(type, matching);
            EXPECT_EQ(Notes(), "matches") << event;
        }
    }

    /// Areas and variables of every script.
    std::string declarations;
};

} // namespace game
