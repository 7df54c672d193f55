/*
 * Checks two ways in which events of a template reach other components: the events around a view's
 * appearance, and the values of a link handed out by key and type. The diary at the root receives
 * them, and its notes show which calls came and in what order.
 */
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/lifecycle/SetParameters.h"
#include "ui/framework/making/DeepLinkManager.h"

using namespace game;

namespace {

using ViewEventTest = ComponentFixture;

TEST_F(ViewEventTest, AViewAppearsWhenEveryListenerOfTheTemplateHasReported) {
    Make(R"(View {}
        WaitViewAppear { onWaitView = [@/:EventDiary.FinishAtOnce, @/:EventDiary.FinishLater] }
        OnViewDidAppear { onViewDidAppear = [@/:EventDiary.NoteFlag] }
        OnViewDidAppearFirst { onViewDidAppearFirst = [@/:EventDiary.Note("first")] })");
    // FinishLater holds the appearance back until the test calls finish, so a whole second passes
    // without a note. The flag is true for the first appearance and false for the second.
    for (const char* expected : {"<first><yes>", "<no>"}) {
        Part<View>()->Show();
        Pass(1.0);
        EXPECT_EQ(Notes(), "");
        Part<EventDiary>()->finish();
        Pass(0.1);
        EXPECT_EQ(Notes(), expected);
        Part<View>()->Hide();
    }
}

TEST_F(ViewEventTest, ParametersComeByTypeAndWhatIsNoSuchValueIsPassedOver) {
    Make(R"(SetParameters {
        m_SetUniqueIDParameterData = [{ m_Key = "id", m_SetParameter = [@/:EventDiary.NoteID] }]
        m_SetStringArrayParameterData = [{ m_Key = "list", m_SetParameter = [@/:EventDiary.NotePieces] }]
        m_SetStringParameterData = [{ m_Key = "text", m_SetParameter = [@/:EventDiary.Note] }]
        m_SetIntParameterData = [{ m_Key = "tab", m_SetParameter = [@/:EventDiary.NoteNumber] }]
        m_SetBoolParameterData = [{ m_Key = "big", m_SetParameter = [@/:EventDiary.NoteFlag] }]
    })");
    // The empty piece in "a,,b" counts, so there are three. A lone 123 is no id, x2 is no number,
    // and 4294967297 is beyond 32 bits and is dropped, not cut down to 1. A key without a value
    // gives an empty text but no flag.
    for (const auto& [link, expected] :
         {std::pair{"id=123 456&list=a,,b&tab=2&big=TRUE", "<yes><2><3 pieces><123 456>"},
          {"id=123&tab=x2&big&text", "<>"},
          {"id=123 0&tab=4294967297", "<0 0>"}}) {
        Part<SetParameters>()->Call(*DeepLinkManager::GetParameters(link));
        EXPECT_EQ(Notes(), expected) << link;
    }
}

} // namespace
