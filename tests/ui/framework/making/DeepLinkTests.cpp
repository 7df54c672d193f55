#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/DeepLinkManager.h"

using namespace game;

namespace {

/// "first A B x=1 y=", or "nothing".
std::string Describe(std::string_view deepLink) {
    const std::optional<DeepLinkParts> link = DeepLinkManager::Parse(deepLink);
    if (!link) return "nothing";
    std::string text = link->isFirst ? "first" : "on top";
    for (const std::string& name : link->viewNames)
        text += " " + name;
    for (const auto& [key, value] : link->parameters)
        text += " " + key + "=" + value;
    return text;
}

class DeepLinkTest : public ViewTest {};

TEST_F(DeepLinkTest, IsReadByItsSigns) {
    const std::pair<const char*, const char*> cases[] = {
        {"/A/B?x=1&y", "first A B x=1 y="},
        {"A/B", "on top A B"},
        {"/A//B/", "first A B"},
        {"A?x=1=2", "on top A x=1"},
        {"A?x=1?y=2", "on top A x=1"},
        {"?x=1", "on top x=1"},
        {"", "on top"},
    };
    for (const auto& [link, expected] : cases)
        EXPECT_EQ(Describe(link), expected) << link;
    EXPECT_EQ(Describe("A?x=1&x=2"), "nothing");
    EXPECT_EQ(TakeProblems().size(), 1U);
}

TEST_F(DeepLinkTest, OpensAPathOfViewsWithItsParameters) {
    DeepLinkManager::MoveWithDeepLink("Room");
    Run(DeepLinkManager::MoveWithDeepLinkByCoroutine("/Room/Cupboard/Nowhere/Attic?x=1"));
    EXPECT_EQ(MainPath(), "/Room/Room");
    EXPECT_EQ(TakeProblems().size(), 1U) << "Nowhere";
    const auto attic = UI::Manager::main()->GetLastView();
    EXPECT_EQ(attic->viewName(), "Attic");
    EXPECT_TRUE(attic->IsShown());
    const auto room = static_cast<Room*>(UI::Manager::main()->GetPlaying(Room::Class()).Get());
    EXPECT_TRUE(room->IsHidden());
    EXPECT_TRUE(room->cupboardIsOpen);
    EXPECT_EQ(room->parameters.at("x"), "1");
    EXPECT_EQ(Indicator()->loadingCount(), 0U);

    // A popup stands on the stack of the path's first view then, and closes there.
    DeepLinkManager::MoveWithDeepLink("/Room/Popup");
    ASSERT_EQ(MainPath(), "/Room/Popup");
    UI::Manager::GetPlaying<Popup>()->Close();
    EXPECT_EQ(MainPath(), "/Room");

    DeepLinkManager::MoveWithDeepLinkAsync("Room");
    WaitUntil([] { return MainPath() == "/Room/Room"; });
    DeepLinkManager::MoveWithDeepLink("/Room");
    m_engine.RunFrame();
    EXPECT_EQ(MainPath(), "/Room");
}

} // namespace
