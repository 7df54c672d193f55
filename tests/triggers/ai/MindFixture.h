/// A battle whose units and deck run scripts that are written in the test.
///
/// Components are written short, several joined by ";": "AIExistTarget Exist='=True'; AICanMovable".
#pragma once

#include "battle/abilities/QZAbility.h"
#include "tests/battle/BattleFixture.h"
#include "tests/triggers/TriggerFixture.h"
#include "triggers/ai/QZAITriggerSystem.h"

namespace game {

class MindFixture : public BattleFixture, public TriggerScripts {
protected:
    using SkillType = TableEnum::SkillType;

    /// Rows of SkillAbility, and the id of the first's kind.
    static constexpr std::int32_t Might = 2011, Shield = 2031;
    static constexpr auto MightID = static_cast<TableEnum::AbilityID>(104);

    static std::string Event(std::string_view components) { return Elements("Event", components); }
    static std::string If(std::string_view components) { return Elements("Condition", components); }
    static std::string Do(std::string_view components) { return Elements("Action", components); }
    static std::string Say(const std::string& word) { return Do("Note Text='=" + word + "'"); }

    /// Gives the unit a new script. It gets frames only if the unit's mind is on.
    QZAITriggerSystem& Script(const Actor& unit, const std::string& body) {
        unit->aiBase()->LoadAI(ScriptFile("Script" + std::to_string(++m_scriptCount), body));
        EXPECT_TRUE(unit->aiBase()->triggerSystem()->isLoaded()) << body;
        return *unit->aiBase()->triggerSystem();
    }
    static engine::Ref<engine::TextAsset> ScriptFile(const std::string& name, const std::string& body) {
        return engine::TextAsset::Make(name, TriggerFileText(body, "AI"));
    }
    /// Makes the unit run these conditions and actions once.
    QZAITriggerSystem& Think(const Actor& unit, const std::string& parts) {
        QZAITriggerSystem& script = Script(unit, On(1, parts));
        script.OnEvent(EventType::OnRecvEvent, {1});
        return script;
    }

    static Actor TargetOf(const Actor& unit) { return unit->aiBase()->targetActor(); }
    static void SetHp(const Actor& unit, float hp, float maxHp) {
        StatusOf(unit).hp = hp;
        StatusOf(unit).maxHp = maxHp;
    }
    static void Give(const Actor& unit, std::int32_t skillAbilityID) {
        ASSERT_TRUE(unit->CmdAddAbility(QZAbility::CreateAbility(skillAbilityID, 100.0f, SkillType::Normal)));
    }

    /// Runs frames until the condition holds; false after that many seconds.
    template <class Condition>
    bool Within(int seconds, Condition holds) {
        for (int frame = 0; frame < seconds * 30 && !holds(); ++frame)
            Steps();
        return holds();
    }

private:
    static std::string Elements(const std::string& tag, std::string_view components) {
        std::string text;
        std::istringstream list{std::string(components)};
        for (std::string component; std::getline(list >> std::ws, component, ';');) {
            component.insert(std::min(component.find(' '), component.size()), "'");
            text += "<" + tag + " Type='" + component + "/>";
        }
        return text;
    }

    int m_scriptCount = 0;
};

} // namespace game
