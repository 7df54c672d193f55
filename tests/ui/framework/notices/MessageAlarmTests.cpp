/*
 * Checks which alarm lines reach the player, and in what order, when several are asked for at
 * once. The tests call the static functions of MessageAlarmUI, then let the fixture run frames and
 * collect the texts that are fully shown. Queue and switches are shared by all tests, so the
 * fixture clears the one and a test sets back the switch it turned off.
 */
#include "engine/canvas/TextHolder.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/notices/MessageAlarmParts.h"

using namespace game;
using enum MessageAlarmUI::PriorityLevel;
using CharType = MessageAlarmUI::CharType;

namespace {

class MessageAlarmTest : public NoticeTest {
protected:
    MessageAlarmTest() { ViewPool::Instance()->Add("MessageAlarmUI", 3); }
    ~MessageAlarmTest() override { MessageAlarmUI::Clear(); }

    /// What the player reads; the lines of several frames, each once.
    std::vector<std::string> Read(double seconds) {
        std::vector<std::string> lines;
        // Steps of 0.02 s make about 50 frames a second. A text is compared only with the last one
        // noted, so a line that stays is listed once. Each call begins a new list, so a line still
        // on screen is read again.
        for (double passed = 0.0; passed < seconds; passed += 0.02) {
            m_engine.RunFrame(0.02);
            for (const auto& view : UI::Manager::autoHide()->GetAllPlaying(MessageAlarmUI::Class())) {
                const std::string text =
                    view->Owner().FindByName("Message")->FindInterface<engine::TextHolder>()->Text();
                if (view->IsShown() && (lines.empty() || lines.back() != text)) lines.push_back(text);
            }
        }
        return lines;
    }
    using Lines = std::vector<std::string>;
};

TEST_F(MessageAlarmTest, GoesByPriority) {
    MessageAlarmUI::ShowAlarmByText("first", {.priorityLevel = Higher});
    // A line of equal priority replaces the one before it unless useContinue is set, which queues
    // it instead. The Normal line is below the current Higher one and is dropped.
    MessageAlarmUI::ShowAlarmByText("in its place", {.priorityLevel = Higher});
    MessageAlarmUI::ShowAlarmByText("too low", {.priorityLevel = Normal});
    MessageAlarmUI::ShowAlarmByText("after it", {.priorityLevel = Higher, .useContinue = true});
    EXPECT_EQ(Read(10.0), (Lines{"in its place", "after it"}));
    EXPECT_EQ(Read(1.0), Lines());

    MessageAlarmUI::ShowAlarmByText("low", {.priorityLevel = Normal, .delta = 1000.0f});
    MessageAlarmUI::ShowAlarmByText("waits", {.priorityLevel = Normal, .useContinue = true});
    EXPECT_EQ(Read(2.0), Lines{"low"});
    // This displaces the line that would have stayed for long, and takes the queued "waits" with
    // it: neither is read in the next 8 seconds.
    MessageAlarmUI::ShowAlarmByText("high");
    EXPECT_EQ(Read(8.0), Lines{"high"});
}

TEST_F(MessageAlarmTest, WhatWasClearedLeavesTheNextAlone) {
    MessageAlarmUI::ShowAlarmByText("old", {.delta = 1000.0f});
    EXPECT_EQ(Read(1.0), Lines{"old"});
    MessageAlarmUI::Clear();
    // The long delta of the cleared line must not hold this one up, nor may its clearing cut this
    // one short.
    MessageAlarmUI::ShowAlarmByText("new", {.priorityLevel = Normal, .delta = 2.0f});
    EXPECT_EQ(Read(1.5), Lines{"new"});
    MessageAlarmUI::ShowAlarmByText("behind", {.priorityLevel = Normal, .useContinue = true});
    EXPECT_EQ(Read(6.0), (Lines{"new", "behind"}));
}

TEST_F(MessageAlarmTest, ALineThatIsLeavingGoesThoughTheNextHasCome) {
    MessageAlarmUI::ShowAlarmByText("one", {.delta = 1.0f});
    MessageAlarmUI::ShowAlarmByText("two", {.delta = 1.0f, .useContinue = true});
    EXPECT_EQ(Read(3.0), (Lines{"one", "two"}));
    // Both lines have had their time, so no view may be left in the stack, including the one that
    // was leaving when the next came.
    EXPECT_FALSE(UI::Manager::autoHide()->HasViewsInStack());
}

TEST_F(MessageAlarmTest, ATemplateMayRaiseOne) {
    const auto button = engine::GameObject::Make("Button")->AddComponent<ShowMessageAlarmUI>();
    button->Show("HELP_RANK");
    button->Show(); // names none
    EXPECT_EQ(Read(1.0), Lines{"HELP_RANK"});
}

TEST_F(MessageAlarmTest, OneCharacterMayBeSilenced) {
    // Turning alarms off silences only the character named in disableCharType; a line without that
    // character is still heard.
    MessageAlarmUI::enableMessageAlarm = false;
    MessageAlarmUI::disableCharType = CharType::OfficialMr;
    MessageAlarmUI::ShowAlarmByText("silent", {.charType = CharType::OfficialMr});
    MessageAlarmUI::ShowAlarmByText("heard");
    EXPECT_EQ(Read(1.0), Lines{"heard"});
    MessageAlarmUI::enableMessageAlarm = true;
}

} // namespace
