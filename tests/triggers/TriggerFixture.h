/// Small trigger files that are written in the test, and a stage's or any other system to run them.
///
///     Host(Trigger("<Event Type='OnRecvEvent' EventID='#1'/>"
///                  "<Condition Type='OperatorCustomValueInteger' Value1='$gate=0' Value2='#0' Operator='?Equal'/>"
///                  "<Action Type='Note' Text='=passed'/>"));
///     Send(1);
///     EXPECT_EQ(Notes(), "passed");
///
/// Short forms of parameters, in single quotes: '#1' a constant, '$gate=0' a variable with its default, '$gate' one
/// that is declared elsewhere, '=1' a literal, '@Gate' an event area, '?Equal' an operator. The type is the one that
/// the text looks like: 1, 1.0, True, or else a text. Anything else is written as in a real file.
#pragma once

#include "engine/base/NumberParse.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

#include <set>

namespace game {

/// All of it without a fixture of its own, to be mixed into another: `class X : public BattleFixture, public
/// TriggerScripts`.
class TriggerScripts {
public:
    using EventType = TriggerEvent::EventType;

    /// Registers the action "Note", which writes its "Text" down.
    TriggerScripts() {
        s_notes.clear();
        TriggerSystem::GenerateClassCaching().Add<Test_Note>();
    }

    /// What has been noted since the last call, joined by blanks.
    static std::string Notes() { return std::exchange(s_notes, {}); }
    static void Note(std::string_view text) { s_notes.append(s_notes.empty() ? "" : " ").append(text); }

    /// Write a trigger that repeats, one that doesn't, and one that runs its parts at every Send(eventID).
    static std::string Trigger(const std::string& parts) { return "<Trigger Repeat='True'>" + parts + "</Trigger>"; }
    static std::string Once(const std::string& parts) { return "<Trigger Repeat='False'>" + parts + "</Trigger>"; }
    static std::string On(int eventID, const std::string& parts) {
        return Trigger("<Event Type='OnRecvEvent' EventID='#" + std::to_string(eventID) + "'/>" + parts);
    }

    /// The whole file, with the short forms written out.
    static std::string TriggerFileText(std::string_view body, const std::string& group = "Stage") {
        std::set<std::string> declarations;
        std::string text;
        for (std::size_t start = 0; (start = body.find("='")) != std::string_view::npos;) {
            const std::size_t end = body.find('\'', start + 2);
            text.append(body.substr(0, start + 2)) += LongForm(body.substr(start + 2, end - start - 2), declarations);
            body.remove_prefix(end);
        }
        text += body;
        for (const std::string& declaration : declarations)
            text += declaration;
        return "<TriggerSystem Group='" + group + "'>" + text + "</TriggerSystem>";
    }
    static engine::Ref<engine::TextAsset> TriggerFile(std::string_view body, const std::string& group = "Stage") {
        return engine::TextAsset::Make("Test", TriggerFileText(body, group));
    }

    /// Makes it the script of the stage, on a new host unless there is one. The host runs it in every frame.
    static QZStageTriggerSystem& Host(std::string_view body) {
        if (!QZTriggerSystem::Instance()) engine::GameObject::Make("Host")->AddComponent<QZTriggerSystem>();
        EXPECT_TRUE(QZTriggerSystem::Instance()->Load(TriggerFile(body)));
        return *QZTriggerSystem::Instance();
    }
    /// A system that the test updates itself.
    template <class System>
    static std::shared_ptr<System> Loaded(std::string_view body) {
        auto system = std::make_shared<System>();
        EXPECT_TRUE(system->Load(TriggerFile(body, "Test")));
        return system;
    }

    // To and of the stage's script.

    static void Send(std::int32_t eventID) { QZTriggerSystem::OnEvent(EventType::OnRecvEvent, {eventID}); }
    static TriggerCustomVariable& Variable(std::string_view name,
                                           const TriggerSystem& system = *QZTriggerSystem::Instance()) {
        const std::shared_ptr<TriggerCustomVariable> variable = system.GetCustomVariable(name);
        if (!variable) throw engine::Error("the script has no variable " + std::string(name));
        return *variable;
    }

private:
    struct Test_Note : TriggerAction {
        PARAMETERS((std::string, Text))
        bool Doing() override {
            Note(data().Text);
            return true;
        }
    };

    static std::string TypeOfText(std::string_view text) {
        if (engine::ParseInt32(text)) return "Integer";
        if (engine::ParseFloat(text)) return "Float";
        return engine::ParseBool(text) ? "Boolean" : "String";
    }

    static std::string LongForm(std::string_view written, std::set<std::string>& declarations) {
        if (written.empty()) return {};
        const std::string rest(written.substr(1));
        const auto declare = [&](const std::string& name, const std::string& value) {
            declarations.insert("<CustomValue Name='" + name + "' Type='UserValue." + TypeOfText(value) +
                                "' Default='" + value + "'/>");
            return "CustomValue." + TypeOfText(value) + ":" + name;
        };
        switch (const std::size_t equals = rest.find('='); written.front()) {
        case '#':
            return declare("CV2V_" + rest, rest);
        case '$':
            return equals == rest.npos ? "CustomValue:" + rest
                                       : declare(rest.substr(0, equals), rest.substr(equals + 1));
        case '=':
            return "UserValue." + TypeOfText(rest) + ":" + rest;
        case '@':
            return "SystemValue.EventArea:" + rest;
        case '?':
            return "SystemValue.Operator:" + rest;
        default:
            return std::string(written);
        }
    }

    static inline std::string s_notes;
};

class TriggerFixture : public ClientFixture, public TriggerScripts {};

} // namespace game
