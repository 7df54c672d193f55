#include "camera/dialogs/DialogText.h"
#include "camera/dialogs/DialogTextHandlers.h"
#include "camera/dialogs/DialogTextVideoItemComponent.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "engine/base/Files.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Instantiate.h"
#include "engine/video/VideoPlayer.h"
#include "tests/client/RunningClient.h"
#include "tests/engine/video/TestMovie.h"

namespace game {

using engine::Ref;

/// The sample's own text, 200 wide, which knows pooled images too.
class DialogTextTest : public RunningClient {
protected:
    DialogTextTest() {
        m_folder.Write("Content/UI/Text.prefab", R"(copy "UI/Dialog/DialogText" Text { change "With" {
            DialogTextImages { tagNames = ["image"], space = 5, baseObject = "UI/Dialog/TextIcon" }
        } })");
        UseSampleResources(m_folder, {m_folder.Path() + "/Content", "sample/content/Assets/Resources"});
        const Ref<engine::GameObject> box = engine::GameObject::Make("Box");
        engine::CanvasRect::Of(*box).SetSizeDelta({200, 400});
        const Ref<engine::GameObject> canvas = engine::GameObject::Make("Canvas");
        canvas->AddComponent<engine::Canvas>();
        box->SetParent(canvas, engine::KeepPlace::Local);
        m_text = engine::Instantiate(engine::Resources::Load<engine::GameObject>("UI/Text"), box)
                     ->GetComponent<DialogText>();
    }

    void Start(const std::string& message) { m_text->StartRoutine(m_text->SetMessageTextSequential(message)); }
    std::string Print(const std::string& message) {
        Start(message);
        WaitUntil([&] { return !m_text->printingMessage(); });
        m_engine.RunFrame();
        return Message().Text();
    }
    Ref<engine::GameObject> Part(const char* name) { return SundriesFunc::FindChildObject(&m_text->Owner(), name); }
    engine::Label& Message() { return *Part("Message")->GetComponent<engine::Label>(); }

    Ref<DialogText> m_text;
};

TEST_F(DialogTextTest, WrapsEachLetterInItsTagsAndSurvivesBrokenOnes) {
    const std::pair<const char*, const char*> cases[] = {
        {"<b>ab</b>c", "<b>a</b><b>b</b>c"},
        {"<color=red x=1 x=2><i>a</i></color>", "<i><color=red>a</color></i>"},
        {"<b>\U0001F31F</b>", "<b>\U0001F31F</b>"},
        {"aaaaaaa <b>bbb cc d</b>",
         "aaaaaaa <b>b</b><b>b</b><b>b</b><b> </b><b>\n</b><b>c</b><b>c</b><b> </b><b>d</b>"},
        {"a<icon=None></icon>b", "a     b"},
        {"<b>a<i>b</b>c</i>", "abc"},
        {"</b>a<b>b", "ab"},
        {"1 < 2", "1 < 2"},
        {"<\u200Db>Kim", "<\u200Db>Kim"}, // a player's name
        {"a<b\nc><i>d</i>", "a<b\nc><i>d</i>"},
        {"<></><=>a", "a"},
        {"<ruby=x></ruby>a", "a"},
        {"<char=x></char>a", "        a"},
    };
    for (const auto& [message, shown] : cases)
        EXPECT_EQ(Print(message), shown) << message;
    EXPECT_TRUE(Print("</video></web></picture><video=x width=-1 height=99999999999></video>end").ends_with("end"));
}

TEST_F(DialogTextTest, ShowsAnObjectWhenItsPlaceIsWrittenAndAllAtATouch) {
    m_text->SetBlock(true);
    Start("<ruby=one>ab</ruby>cd<ruby=two>ef</ruby>");
    WaitUntil([&] { return Message().Text() == "abc"; });
    const std::vector<Ref<engine::GameObject>> readings = Part("With")->Children();
    ASSERT_EQ(readings.size(), 2u);
    EXPECT_TRUE(readings[0]->IsActiveSelf());
    EXPECT_FALSE(readings[1]->IsActiveSelf());
    EXPECT_NEAR(readings[0]->LocalPosition().x, (-100 + Message().Placed().Units()[2].x) / 2, 1);

    m_text->SetBlock(false);
    Pass(0.05);
    EXPECT_EQ(Message().Text(), "abcdef");
    EXPECT_TRUE(readings[1]->IsActiveSelf());

    m_text->ClearMessageText();
    m_engine.RunFrame();
    EXPECT_EQ(Part("With")->ChildCount(), 0u);
}

TEST_F(DialogTextTest, ASlowFrameBringsAllLettersThatAreDue) {
    m_text->SetBlock(true);
    Start("abcdefgh");
    WaitUntil([&] { return Message().Text() == "a"; });
    m_engine.RunFrame(0.11);
    EXPECT_EQ(Message().Text(), "abcde") << "one each 0.025 s";
}

TEST_F(DialogTextTest, TakesOnlyWebAddressesAndKeepsTheirQueries) {
    const std::string link = m_text->GetComponent<DialogTextHelper>()->GenerateTaggedString<DialogTextHyperLink>(
        "https://example.org/?page=2");
    EXPECT_EQ(FindTags(engine::ToUtf16(link)).front().mainParameter(), "https://example.org/?page=2");
    Print(link + "<link=file:///etc/passwd></link>");
    EXPECT_EQ(Part("With")->ChildCount(), 1u);
}

TEST_F(DialogTextTest, AnImageFromItsPoolKeepsNoPictureOfAnotherMessage) {
    const auto print = [&] {
        Print("a<image=None></image>b");
        return Part("With")->GetComponentInChildren<engine::Image>();
    };
    const Ref<engine::Image> image = print();
    ASSERT_TRUE(image);
    image->SetSprite(engine::Resources::Load<engine::Sprite>("UI/OutGame/Lobby/Sprite/MenuCamera"));
    ASSERT_TRUE(image->GetSprite());
    m_text->ClearMessageText();
    m_engine.RunFrame();
    ASSERT_EQ(print(), image);
    EXPECT_FALSE(image->GetSprite());
}

TEST_F(DialogTextTest, ShowsAMovieAsAStillUntilItIsTouched) {
    ASSERT_TRUE(engine::Files::MakeFolders(VideoPlayerComponent::GetDirectory()));
    WriteTestMovie(VideoPlayerComponent::GetMoviePath("Help.mp4"), 20);
    Print("<video=Help.mp4 width=64 height=96></video>");
    Pass(1);
    const auto item = Part("With")->GetComponentInChildren<DialogTextVideoItemComponent>();
    EXPECT_EQ(item->rawImage->GetTexture()->Height(), 96);
    EXPECT_EQ(item->videoPlayer->ShownFrame(), 1);

    item->OnClickPlay();
    WaitUntil([&] { return item->videoPlayer->ShownFrame() > 10; });
    WaitUntil([&] { return item->videoPlayer->ShownFrame() == 1; });
    EXPECT_FALSE(item->videoPlayer->IsPlaying());

    m_text->ClearMessageText();
    m_engine.RunFrame();
    Print("<video=Help.mp4></video>");
    ASSERT_EQ(Part("With")->GetComponentInChildren<DialogTextVideoItemComponent>(), item) << "from its pool";
    EXPECT_EQ(item->videoPlayer->Ended().AddedCount(), 1u);
}

} // namespace game
