/*
 * Builds small widgets from prefab text, lets frames or seconds pass and looks at what they show,
 * where they stand or what they report. The fixture sets the server's clock to a fixed moment, so
 * countdowns can be given as an offset from it, and a component that writes down its calls serves
 * as their listener. Widgets that depend on layout or pointer input are put below the manager's
 * canvas and given a frame or more before they are measured or touched. The last test needs none
 * of this and compares the sort orders directly.
 */
#include "camera/rig/GCamera.h"
#include "core/time/TimeManager.h"
#include "engine/base/StableSort.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/objects/Instantiate.h"
#include "records/medals/MedalData.h"
#include "state/inventory/DeckHelper.h"
#include "tables/localize/LocalizeText.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/fitting/CheckChangeScreenSize.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/widgets/CustomInputField.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/framework/widgets/IntervalTimeEventSender.h"
#include "ui/framework/widgets/PageIndicator.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/framework/widgets/ScrollHelpers.h"
#include "ui/framework/widgets/ScrollingText.h"
#include "ui/framework/widgets/SortManager.h"
#include "ui/framework/widgets/TextActions.h"
#include "ui/framework/widgets/UITextTypeWriter.h"

using engine::GameObject;
using engine::Ref;

namespace game {

// Has nothing of its own: the cameras differ by class alone, which is what the widget's list of
// names goes by.
class QuietCamera : public GCameraBase {
    ENGINE_CLASS(QuietCamera, GCameraBase)
};
CLASS_TABLE(QuietCamera)
class BattleCamera : public GCameraBase {
    ENGINE_CLASS(BattleCamera, GCameraBase)
};
CLASS_TABLE(BattleCamera)

/// Writes down what a countdown says.
class Ear : public engine::Component {
    ENGINE_CLASS(Ear, engine::Component)

public:
    void OnStart() { heard += "start "; }
    void OnUpdate(std::int64_t seconds) { heard += std::to_string(seconds) + " "; }
    void OnEnd() { heard += "end "; }
    std::string heard;
};
// The methods are listed so that prefab text can name them as listeners, as in @/:Ear.OnStart.
CLASS_TABLE(Ear, METHOD(OnStart), METHOD(OnUpdate), METHOD(OnEnd))

class WidgetTest : public NoticeTest {
protected:
    WidgetTest() {
        static const bool isRegistered = [] {
            // Ear has to be registered before a prefab names it. The constructor runs for each
            // test, but the static keeps this to one time.
            static const engine::ClassTable* const classes[] = {&Ear::Class()};
            engine::Classes::Register(classes);
            return true;
        }();
        EXPECT_TRUE(isRegistered);
        TimeManager::Instance()->SetLastServerNow(Now);
    }

    Ref<GameObject> Make(const std::string& text) {
        // The same file is written on each call, so the text given last is the one that is loaded.
        m_folder.Write("Content/Thing.prefab", "object Thing { " + text + " }");
        ServeContent();
        return engine::Instantiate(engine::Resources::Load<GameObject>("Thing"));
    }

    static constexpr std::int64_t Now = 1'700'000'000;
};

TEST_F(WidgetTest, CountsDownToAMoment) {
    const auto object =
        Make("Ear {} IntervalTimeEventSender { onStart = [@/:Ear.OnStart], onUpdate = [@/:Ear.OnUpdate], "
             "onEnd = [@/:Ear.OnEnd] }");
    const auto sender = object->GetComponent<IntervalTimeEventSender>();
    std::string& heard = object->GetComponent<Ear>()->heard;
    // The flag decides about a moment that has already gone by: with true it is passed over in
    // silence, with false it is reported as a countdown that starts at 0 and ends at once.
    sender->StartAlarm(Now - 5, true);
    EXPECT_EQ(heard, "");
    sender->StartAlarm(Now - 5, false);
    EXPECT_EQ(heard, "start 0 end ") << "though it was passed over before";

    heard.clear();
    sender->StartAlarm(Now + 2, true);
    // Starting again for the same moment changes nothing, so "start" is heard once.
    sender->StartAlarm(Now + 2, true);
    Pass(1.2);
    EXPECT_EQ(heard, "start 2 1 ");
    object->SetActive(false);
    Pass(1.0);
    object->SetActive(true);
    Pass(3.0);
    // 1.2 seconds awake and 1.0 switched off make 2.2, which is past the moment at 2. Switching
    // the object on starts the countdown again, and it finds nothing left: it says 0 as it starts
    // and 0 once more before it ends.
    EXPECT_EQ(heard, "start 2 1 start 0 0 end ");
}

TEST_F(WidgetTest, WritesCharactersWhole) {
    const auto object = Make("Label {} UITextTypeWriter { text = @/, letterPause = 0.15 }");
    const auto writer = object->GetComponent<UITextTypeWriter>();
    const auto label = object->GetComponent<engine::Label>();
    writer->TypeText("a😀b");
    // The first character comes at once and the second after 0.15 seconds, so 0.2 shows two. The
    // emoji takes four bytes in UTF-8 but counts as one character and must not be cut.
    Pass(0.2);
    EXPECT_EQ(label->Text(), "a😀");
    writer->TypeText("xyz");
    // A new text drops the one being typed, and its first character stands there without waiting.
    EXPECT_EQ(label->Text(), "x");
    writer->Skip();
    Pass(0.5);
    EXPECT_EQ(label->Text(), "xyz");
    // What is taken out lies beyond the Basic Multilingual Plane. The three that stay lie within
    // it, the smiling face among them.
    EXPECT_EQ(BlockEmoji::RemoveEmojiString("é😀漢☺"), "é漢☺");
}

TEST_F(WidgetTest, ShowsTheTimeThatIsLeft) {
    const auto object = Make("Ear {} RemainingTimeText { onUpdateRemainingTime = [@/:Ear.OnUpdate] } "
                             "object Text { Label {} LocalizeMeshText {} }");
    const auto time = object->GetComponent<RemainingTimeText>();
    const auto label = object->GetComponentInChildren<engine::Label>();
    time->SetTargetTime(Now + 61);
    EXPECT_EQ(label->Text(), "TIME_MINUTE_SEC");
    Pass(2.2);
    // The first report comes with the setting of the time, and the two after it within the 2.2
    // seconds.
    EXPECT_EQ(object->GetComponent<Ear>()->heard, "61 60 59 ");
    time->SetTargetTime(4102412400);
    EXPECT_EQ(label->Text(), "MAIL_TIME_INFINITE");
    // Going from a time without end back to an ordinary one has to bring the minutes and seconds
    // back too.
    time->SetTargetTime(Now + 61);
    EXPECT_EQ(label->Text(), "TIME_MINUTE_SEC");
}

TEST_F(WidgetTest, CountsDownOnAnInactiveObjectUntilItIsDestroyed) {
    const auto object =
        Make("Ear {} object Time { active false RemainingTimeText { onUpdateRemainingTime = [@/:Ear.OnUpdate] } }");
    const auto time = object->FindByName("Time");
    time->GetComponent<RemainingTimeText>()->SetTargetTime(Now + 61);
    Pass(1.2);
    // The countdown has gone on although the object was inactive, so being switched off doesn't
    // end it. Destroying does: the 2 seconds that follow would otherwise add 59 and 58.
    engine::Destroy(time);
    Pass(2.0);
    EXPECT_EQ(object->GetComponent<Ear>()->heard, "61 60 ");
}

TEST_F(WidgetTest, MovesOnlyATextThatIsTooWide) {
    // The frame is 60 wide and wrapping is off, so a long text stays on one line and sticks out
    // instead of breaking to fit.
    const auto frame =
        Make("CanvasRect { m_sizeDelta = (60, 40) } object Text { CanvasRect {} Label { m_wrapping = Off } "
             "LocalizeMeshText {} ScrollingText { text = @Text, startDelay = 0.5 } }");
    frame->SetParent(UI::Manager::childTransformOfCanvas());
    const auto text = frame->FindByName("Text");
    const auto moved = [&](const std::string& shown) {
        text->GetComponent<ScrollingText>()->SetTextAndStart(shown);
        // 0.5 of the 0.8 seconds is the delay before the start, which leaves 0.3 for the text to
        // leave its place at 0.
        Pass(0.8);
        return engine::CanvasRect::Of(*text).AnchoredPosition().x != 0.0f;
    };
    EXPECT_TRUE(moved("far too long for its frame"));
    EXPECT_FALSE(moved("a"));
}

TEST_F(WidgetTest, HidesWhileTheCameraDoesCertainThings) {
    const auto rigObject = GameObject::Make("Camera");
    const auto rig = rigObject->AddComponent<GCamera>();
    rigObject->AddComponent<QuietCamera>();
    rigObject->AddComponent<BattleCamera>();
    // A name without a class behind it does no harm to the others in the list.
    const auto object =
        Make("CanvasGroup {} MUHideByCameraType { listHideCameraType = [\"BattleCamera\", \"Unknown\"] }");
    m_engine.RunFrame();
    const auto group = object->GetComponent<engine::CanvasGroup>();
    rig->SetActive(BattleCamera::Class());
    EXPECT_EQ(group->Alpha(), 0.0f);
    rig->SetActive(QuietCamera::Class());
    EXPECT_EQ(group->Alpha(), 1.0f);
    engine::DestroyNow(object);
    // The widget is gone by now, so the rig must be able to change cameras without reaching it.
    rig->SetActive(BattleCamera::Class());
}

TEST_F(WidgetTest, FollowsAFadeAllOrNothing) {
    const auto object =
        Make("CanvasGroup {} object Inner { CanvasGroup {} SetCanvasGroupAlphaByParent { mine = @Inner } }");
    const auto inner = object->FindByName("Inner")->GetComponent<engine::CanvasGroup>();
    // The order matters, since the cases run on the same object. Outside at 0.5 leaves the inner
    // group as it was: at 1 in the first case, but at 0 in the third, after the outside had gone
    // to 0. Just the two ends change it.
    for (const auto& [outside, inside] : {std::pair(0.5f, 1.0f), {0.0f, 0.0f}, {0.5f, 0.0f}, {1.0f, 1.0f}}) {
        object->GetComponent<engine::CanvasGroup>()->SetAlpha(outside);
        m_engine.RunFrame();
        EXPECT_EQ(inner->Alpha(), inside);
    }
}

TEST_F(WidgetTest, AFrameFitsTheRowInside) {
    const auto frame = Make(R"(
        CanvasRect { m_sizeDelta = (200, 80) }
        LayoutGroupContentSizeFitter { layout = @Row, layoutTransform = @Row, rootTransform = @/, blocker = @Blocker }
        object Row {
            CanvasRect { m_sizeDelta = (150, 80) }
            HorizontalLayout { m_expandWidth = false }
            ScrollViewContent {}
            object One { CanvasRect { m_sizeDelta = (60, 80) } }
            object Two { CanvasRect { m_sizeDelta = (60, 80) } }
            object Three { CanvasRect { m_sizeDelta = (60, 80) } }
        }
        object Blocker {})");
    frame->SetParent(UI::Manager::childTransformOfCanvas());
    const auto width = [&] {
        // The layout gets three frames to settle before the width is read.
        m_engine.RunFrames(3);
        return engine::CanvasRect::Of(*frame).Width();
    };
    const auto row = frame->FindByName("Row");
    // The frame starts 50 wider than the row, 200 against 150, and keeps that margin. Three cells
    // of 60 make 180 and so 230; with one removed, 120 makes 170.
    EXPECT_EQ(width(), 230.0f);
    EXPECT_FALSE(frame->FindByName("Blocker")->IsActive());
    const auto content = row->GetComponent<ScrollViewContent>();
    EXPECT_TRUE(content->RemoveItem(row->Child(1)));
    // Two cells are left, at 0 and 1, so index 2 is out of range, and the frame is no item of the
    // row. Both calls have to refuse. This must come after the removal above, before which 2 was a
    // valid index.
    EXPECT_FALSE(content->RemoveItem(2) || content->RemoveItem(frame));
    EXPECT_EQ(width(), 170.0f);
    EXPECT_TRUE(frame->FindByName("Blocker")->IsActive());
    content->RemoveAll();
    // Read without a frame in between, so RemoveAll has to take the children off at once.
    EXPECT_EQ(row->ChildCount(), 0u);
}

TEST_F(WidgetTest, AListIsMovedByAButtonInItAndIsStifferWhileItRests) {
    // Content of 900 in a view of 300 leaves 600 to scroll, and the button inside it is where the
    // drag will start.
    const auto list = Make(R"(
        CanvasRect { m_sizeDelta = (300, 300) }
        Image {}
        ScrollView { m_content = @Content, m_horizontal = false, m_elasticity = 0.1 }
        ScrollRectBallaster {}
        object Content {
            CanvasRect { m_sizeDelta = (300, 900) }
            object Held { CanvasRect { m_sizeDelta = (200, 200) } Image {} LongPressButton {} }
        })");
    list->SetParent(UI::Manager::childTransformOfCanvas(), engine::KeepPlace::Local);
    const auto scroll = list->GetComponent<engine::ScrollView>();
    m_engine.RunFrames(3);
    // At rest the ballaster has put 0.4 in place of the 0.1 from the prefab. Once the content has
    // been moved, the list's own value is back.
    EXPECT_EQ(scroll->Elasticity(), 0.4f);
    const float before = scroll->Content()->AnchoredPosition().y;
    // The drag begins on the button, so the list moves only if the button hands the drag on.
    Play("drag Held by 0 80");
    EXPECT_GT(scroll->Content()->AnchoredPosition().y, before + 20.0f);
    scroll->SetNormalizedPosition(engine::Axis::Vertical, 1.0f);
    m_engine.RunFrame();
    EXPECT_EQ(scroll->Elasticity(), 0.1f);
}

TEST_F(WidgetTest, APopupKeepsThePictureOfWhatItCameFromWhileItFits) {
    const auto object = Make("CanvasRect {} RawImage {} TransparentBackground {}");
    const auto image = object->GetComponent<engine::RawImage>();
    ASSERT_TRUE(image->GetTexture());
    // The picture is kept at half the screen's width.
    EXPECT_EQ(image->GetTexture()->Width(), engine::Screen::Width() / 2);
    // The event is called by hand, without a real change of size. The picture no longer fits then,
    // and the image turns black.
    UI::Manager::Instance()->Owner().GetComponentInChildren<CheckChangeScreenSize>()->onChangeScreenSize().Call();
    EXPECT_EQ(image->GetColor(), engine::Color::Black());
}

TEST_F(WidgetTest, ATextCanBeCopiedAndExplainsItsLinks) {
    const auto object = Make(R"(
        CanvasRect { m_sizeDelta = (300, 60) }
        Label { m_horizontal = Center, m_vertical = Middle }
        LocalizeMeshText {}
        CopyTextToClipboard { m_LocalizeText = @/ }
        OpenHyperlink {})");
    object->SetParent(UI::Manager::childTransformOfCanvas(), engine::KeepPlace::Local);
    const std::string text = "<link=\"HELP_RANK\">Ranks</link>";
    object->GetComponent<LocalizeText>()->SetText(text);
    object->GetComponent<CopyTextToClipboard>()->Copy();
    // The copy holds the text with its link tags, not just the word that is seen.
    EXPECT_EQ(engine::Clipboard::Text(), text);

    m_engine.RunFrame();
    const auto links = object->GetComponent<OpenHyperlink>();
    // A fresh event doesn't point at the link, so nothing opens. CloseToolTip tells by its result
    // whether there was a tooltip to close, and closes it as well.
    engine::PointerEvent event;
    links->OnPointerDown(event);
    EXPECT_FALSE(ToolTip::CloseToolTip()) << "beside the link";
    // The label is centred and its object stands in the middle of the canvas, so the canvas centre
    // falls on the link.
    event.position = UI::Manager::canvas()->PixelRect().Center();
    links->OnPointerDown(event);
    EXPECT_TRUE(ToolTip::CloseToolTip());
    links->OnPointerDown(event);
    links->OnPointerUp(event);
    // After the release the tooltip goes by itself, so half a second later there is none left to
    // close.
    Pass(0.5);
    EXPECT_FALSE(ToolTip::CloseToolTip());
}

TEST_F(WidgetTest, AFieldForNamesTakesNoBlanks) {
    const auto object = Make("CanvasRect { m_sizeDelta = (400, 80) } Image {} CustomInputField { m_label = @Text, "
                             "m_content = Name } object Text { Label {} }");
    object->SetParent(UI::Manager::childTransformOfCanvas(), engine::KeepPlace::Local);
    m_engine.RunFrame();
    // The touch has to come first, since it is what lets the field take the typing that follows.
    // The blank is dropped and the letters around it stay.
    Play("touch Thing");
    Play("type \"Ro bin\"");
    EXPECT_EQ(object->GetComponent<CustomInputField>()->Text(), "Robin");
}

TEST_F(WidgetTest, AFollowerStandsOverItsTarget) {
    const auto cameraObject = GameObject::Make("Camera");
    const auto camera = cameraObject->AddComponent<engine::Camera>();
    camera->SetRole(engine::CameraRole::Main);
    const auto actor = GameObject::Make("Actor");
    // Straight ahead of the camera, so the gauge should stand near the middle of the canvas.
    // Moving the actor one unit to the right must then move the gauge right by more than 5 within
    // a frame.
    actor->SetPosition({0.0f, 0.0f, 10.0f});
    const auto gauge = Make("CanvasRect {} MUFollowWorldTransform {}");
    gauge->SetParent(UI::Manager::childTransformOfCanvas());
    gauge->GetComponent<MUFollowWorldTransform>()->SetAttachTransform(actor);
    m_engine.RunFrames(2);
    const engine::Vector3 middle = gauge->LocalPosition();
    EXPECT_NEAR(middle.x, 0.0f, 1.0f);
    actor->SetPosition({1.0f, 0.0f, 10.0f});
    m_engine.RunFrame();
    EXPECT_GT(gauge->LocalPosition().x, middle.x + 5.0f);
}

TEST(SortManagerTest, OrdersWhatListsMix) {
    const auto item = [](TableEnum::Inven inven) {
        // The data is given a bare pointer to its row, so the rows are kept for as long as the
        // program runs. Holding them by unique_ptr keeps their addresses the same when the vector
        // grows.
        static std::vector<std::unique_ptr<THItemList>> rows;
        rows.push_back(std::make_unique<THItemList>());
        rows.back()->inven = inven;
        const auto data = std::make_shared<RewardItemData>();
        data->SetExp(1); // gives it an amount without a table
        data->Set(rows.back().get());
        return data;
    };
    using enum TableEnum::Inven;
    // Stands in the order expected after sorting, with an owned medal in front and None at the
    // end.
    const std::shared_ptr<BaseItemData> ordered[] = {std::make_shared<MyMedalData>(),
                                                     item(Equip),
                                                     item(Soul),
                                                     item(Etc),
                                                     item(LobbyDeco),
                                                     item(Parts),
                                                     item(Trophy),
                                                     item(None)};
    // Starts out reversed. As the sort is stable and the comparison below goes by pointer, two
    // neighbours that counted as equal would stay the wrong way round and be noticed.
    std::vector<std::shared_ptr<BaseItemData>> list(std::rbegin(ordered), std::rend(ordered));
    engine::StableSort(list, [](const auto& left, const auto& right) {
        return SortManager::GetSortDelegateByClass(left.get(), right.get()) < 0;
    });
    EXPECT_TRUE(std::equal(list.begin(), list.end(), std::begin(ordered)));

    MyMedalData first, second;
    MedalData unowned;
    first.remainHpRatio = 80;
    second.remainHpRatio = 20;
    first.Set(TableEnum::ItemType::Char, 1, {1, 7});
    second.Set(TableEnum::ItemType::Char, 2, {1, 9});
    // The medal with 80 goes before the one with 20. Against a medal that isn't owned the
    // comparison makes no choice and gives 0.
    EXPECT_LT(SortManager::GetSortDelegateByHp(first, second), 0);
    EXPECT_EQ(SortManager::GetSortDelegateByHp(first, unowned), 0);
    // Here the second medal goes first, the one whose key ends in 9 against 7.
    EXPECT_GT(SortManager::GetSortDelegateByGet(first, second), 0);
    // The deck lists {1, 9} before {1, 7}, so the second medal goes first again. A medal that
    // isn't in the deck comes after one that is.
    const DeckHelper deck({{1, 5}, {1, 9}, {1, 7}}, 1);
    EXPECT_GT(SortManager::GetSortDelegateByDeck(deck, first, second), 0);
    EXPECT_LT(SortManager::GetSortDelegateByDeck(deck, first, unowned), 0);
    EXPECT_EQ(SortManager::GetSortDelegateByLevel(first, unowned), 0);
}

} // namespace game
