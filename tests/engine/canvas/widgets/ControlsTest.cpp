/*
 * Drives buttons, toggles, sliders, scrollbars and drop-downs with scripted touches and compares
 * what they tell, show and keep. Simple widgets are added in code; those that need parts, such as
 * a handle or a list, are read from a prefab text and put under the canvas. Play runs a script to
 * its end, whereas InputScript with RunFrames stops in the middle of a touch. Events go through
 * Record into one shared list, and Values empties it, so each check sees what came since the last
 * one.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/DropDown.h"
#include "engine/canvas/widgets/Scrollbar.h"
#include "engine/canvas/widgets/Slider.h"
#include "engine/canvas/widgets/Toggle.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/canvas/widgets/WidgetStage.h"

namespace engine {
namespace {

class ControlsTest : public WidgetStage {
protected:
    // Runs before the body of a test, so the classes are registered by the time a text names them.
    ControlsTest() { Classes::RegisterListed(); }

    // Turns whatever the event carries into a float, so that toggles (1 for on, 0 for off),
    // sliders and drop-downs share one list.
    template <class T>
    void Record(BoundEvent<T>& event) {
        event.Add(typename BoundEvent<T>::Listener([this](T value) { values.push_back(static_cast<float>(value)); }));
    }
    /// What the last event told, and how often.
    std::vector<float> Values() { return std::exchange(values, {}); }

    // For texts that refer to nothing outside themselves, as `find` is left empty. A text that
    // names sprites needs a source with a `find` of its own, like the one in
    // AStateMayHaveASpriteOfItsOwn.
    Ref<GameObject> Read(const std::string& text) {
        const AssetSource source{.path = "Test.prefab", .bytes = text, .find = {}, .prepared = {}};
        return Instantiate(TextForm::ReadTemplate(source), Ground());
    }

    std::vector<float> values;
};

TEST_F(ControlsTest, AButtonClicksUnlessItMayNot) {
    int clicks = 0;
    const Ref<Button> button = AddWidget<Button>({0.0f, 0.0f, 20.0f, 20.0f});
    button->Clicked().Add(BoundEvent<>::Listener([&] { ++clicks; }));
    const Ref<Graphic> graphic = button->TargetGraphic();
    Play("touch 5 5 for 12\nwait 12");
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(graphic->Tint(), button->Colors().normal);

    // After 12 of the 30 frames the finger is still down, so the pressed colour can be seen and no
    // second click has come. The next 30 frames go past the release, and that is what clicks.
    InputScript script("touch 5 5 for 30");
    script.Play();
    engine.RunFrames(12);
    EXPECT_EQ(graphic->Tint(), button->Colors().pressed);
    engine.RunFrames(30);
    EXPECT_EQ(clicks, 2);

    // Either switch is enough to stop a button: first the group's, while the button's own is on,
    // then the button's, with the group's on again. Both hold for Click() from code as well as for
    // touches.
    const Ref<CanvasGroup> group = canvas->Owner().AddComponent<CanvasGroup>();
    group->SetInteractable(false);
    Play("touch 5 5\nwait 12");
    button->Click();
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(graphic->Tint(), button->Colors().disabled);
    group->SetInteractable(true);
    button->SetInteractable(false);
    button->Click();
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, AStateMayHaveASpriteOfItsOwn) {
    // std::less<> lets the map be searched with the string_view that `find` receives. That lambda
    // uses the result without a check, so a sprite named in the text has to be in this map.
    std::map<std::string, AssetRef<Sprite>, std::less<>> sprites;
    for (const char* name : {"Own", "Down", "Off", "New"})
        sprites[name] = Sprite::Make(Texture::Make(Picture(1, 1, White)));
    const AssetSource source{
        .path = "Test.prefab",
        .bytes = R"(object Button {
        CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (0, 0) m_pivot = (0, 0) m_sizeDelta = (20, 20) }
        Image { m_sprite = "Own" }
        Button { m_look = Sprites m_sprites = { pressed = "Down" disabled = "Off" } }
    })",
        .find = [&](std::string_view path, const ClassTable&) -> Ref<Object> { return sprites.find(path)->second; },
        .prepared = {}};
    const Ref<GameObject> root = Instantiate(TextForm::ReadTemplate(source), Ground());
    const Ref<Button> button = root->GetComponent<Button>();
    const Ref<Image> image = root->GetComponent<Image>();
    InputScript script("touch 5 5 for 10");
    script.Play();
    // Frame 5 lies within the touch of 10 frames, and frame 15 after it.
    engine.RunFrames(5);
    EXPECT_EQ(image->GetSprite(), sprites["Down"]);
    engine.RunFrames(10);
    EXPECT_EQ(image->GetSprite(), sprites["Own"]);

    button->SetInteractable(false);
    EXPECT_EQ(image->GetSprite(), sprites["Off"]);
    // The image gets a new sprite while the button shows its disabled one. Going back to normal
    // must leave it there and not bring back "Own".
    image->SetSprite(sprites["New"]);
    button->SetInteractable(true);
    EXPECT_EQ(image->GetSprite(), sprites["New"]) << "whoever gave it one meanwhile meant its own";
}

// The button names its clips before the player has them; that works here because they are added
// before the first frame runs.
TEST_F(ControlsTest, AStateMayPlayAClip) {
    const Ref<GameObject> root = Read(R"(object Button {
        CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (0, 0) m_pivot = (0, 0) m_sizeDelta = (20, 20) }
        Image {}
        ClipPlayer {}
        Button { m_look = Clips m_clips = { normal = "Up" pressed = "Down" disabled = "" } }
    })");
    const Ref<ClipPlayer> player = root->GetComponent<ClipPlayer>();
    RegisterAnimationAssets();
    // Holds scale.z at 1 from key 0 to key 9, so nothing visible moves and the clip is still
    // playing at the checks after 5 and 15 frames. Both names get a clip from this same source.
    const AssetSource source{.path = "Wait.anim",
                             .bytes = R"(AnimationClip { m_curves = [{ field = "scale.z" keys = [(0, 1), (9, 1)] }] })",
                             .find = {},
                             .prepared = {}};
    for (const char* name : {"Up", "Down"})
        player->AddClip(static_cast<AnimationClip*>(AssetLoaders::Load(source, AnimationClip::Class()).Get()), name);
    const auto plays = [&] { return std::pair(player->IsPlaying("Up"), player->IsPlaying("Down")); };
    InputScript script("touch 5 5 for 10");
    script.Play();
    engine.RunFrames(5);
    EXPECT_EQ(plays(), std::pair(false, true));
    engine.RunFrames(10);
    EXPECT_EQ(plays(), std::pair(true, false));
    root->GetComponent<Button>()->SetInteractable(false);
    EXPECT_EQ(plays(), std::pair(true, false)) << "it goes on";
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
    const Ref<ToggleGroup> group = canvas->Owner().AddComponent<ToggleGroup>();
    const Ref<Toggle> first = AddWidget<Toggle>({0.0f, 0.0f, 20.0f, 20.0f});
    const Ref<Toggle> second = AddWidget<Toggle>({20.0f, 0.0f, 20.0f, 20.0f});
    Record(first->ValueChanged());
    first->SetGroup(group);
    second->SetGroup(group);
    // Both toggles join while off. The group switches the first one on in the next frame, and that
    // is told like any other change.
    engine.RunFrame();
    EXPECT_TRUE(first->IsOn()) << "one has to be";
    EXPECT_EQ(Values(), std::vector{1.0f});
    // A touch on the toggle that is on leaves it on. It tells nothing either: the list read after
    // the next touch holds a single 0.
    Play("touch 5 5");
    EXPECT_TRUE(first->IsOn());
    Play("touch 35 5");
    EXPECT_FALSE(first->IsOn());
    EXPECT_TRUE(second->IsOn());
    EXPECT_EQ(Values(), std::vector{0.0f});
    // The silent call changes the state without an event, and the second call finds nothing left
    // to change. The other toggle still goes off.
    first->SetOn(true, ChangeEvent::Silent);
    first->SetOn(true);
    EXPECT_EQ(Values(), std::vector<float>());
    EXPECT_FALSE(second->IsOn());
}

TEST_F(ControlsTest, ASliderFollowsTheFingerAndTellsRealChanges) {
    const Ref<GameObject> root = Read(R"(object Slider {
        CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (0, 0) m_pivot = (0, 0) m_sizeDelta = (50, 10) }
        Image { }
        Slider { m_handle = @Handle m_maximum = 10 m_wholeNumbers = true }
        object Handle { CanvasRect { m_sizeDelta = (4, 0) } Image { } }
    })");
    const Ref<Slider> slider = root->GetComponent<Slider>();
    Record(slider->ValueChanged());
    // The bar is 50 wide for values from 0 to 10, so x = 21 means 21 / 50 * 10 = 4.2, rounded to
    // 4. The handle goes to the rounded value, 4 / 10 * 50 = 20, and not to the finger.
    Play("touch 21 5");
    EXPECT_EQ(Values(), std::vector{4.0f});
    EXPECT_EQ(slider->GetComponent<CanvasRect>()->Owner().FindByPath("Handle")->LocalPosition().x, 20.0f);
    // Ends at 36 / 50 * 10 = 7.2, so 7. Whole numbers passed on the way are told once each, and
    // the 4 it starts from isn't told again.
    Play("drag 21 5 to 36 5 in 5");
    EXPECT_EQ(Values(), (std::vector{5.0f, 6.0f, 7.0f}));
    // 7.2 rounds to the 7 already there, 99 is held at the maximum of 10, and 10.4 ends at 10
    // again, so one event remains of three calls. The narrower range below then pulls the value to
    // 5, which counts as a change.
    slider->SetValue(7.2f);
    slider->SetValue(99.0f);
    slider->SetValue(10.4f);
    EXPECT_EQ(Values(), std::vector{10.0f});
    slider->SetRange(0.0f, 5.0f);
    EXPECT_EQ(Values(), std::vector{5.0f});
    slider->SetValue(1.0f, ChangeEvent::Silent);
    EXPECT_EQ(Values(), std::vector<float>());

    // The opener lies behind the slider at the same place and is reached only while the slider is
    // inactive. The first tap brings the slider back, and the second hits it at once. Had that one
    // counted, the value would have gone from 1 to 21 / 50 * 5 = 2.1, so 2, with an event.
    const Ref<Button> opener = AddWidget<Button>({0.0f, 0.0f, 50.0f, 10.0f});
    opener->Owner().SetSiblingIndex(0);
    opener->Clicked().Add(BoundEvent<>::Listener([&] { root->SetActive(true); }));
    root->SetActive(false);
    Play("wait 0.5s\ntouch 21 5\ntouch 21 5");
    EXPECT_TRUE(root->IsActive());
    EXPECT_EQ(Values(), std::vector<float>()) << "the second tap was for what lay there before";
}

TEST_F(ControlsTest, AScrollbarFollowsTheFingerThatHoldsItsHandle) {
    const Ref<GameObject> root = Read(R"(object Bar {
        CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (0, 0) m_pivot = (0, 0) m_sizeDelta = (50, 10) }
        Image { }
        Scrollbar { m_handle = @Handle m_size = 0.2 }
        object Handle { CanvasRect { m_sizeDelta = (0, 0) } Image { } }
    })");
    const Ref<Scrollbar> bar = root->GetComponent<Scrollbar>();
    // The handle takes 0.2 of 50, so it is 10 wide and has 40 to travel. The finger takes hold of
    // it at 2 and moves by 20, which is 20 / 40 = 0.5; the place where it was grabbed makes no
    // difference.
    Play("drag 2 5 to 22 5 in 5\nwait 1");
    EXPECT_NEAR(bar->Value(), 0.5f, 0.001f);
    Play("touch 48 5");
    EXPECT_EQ(bar->Value(), 1.0f) << "beside the handle";
}

// The text holds a single Item; once the list is open there is one for each of the three options.
// The labels take no touches, so a touch on their letters reaches the image behind them.
TEST_F(ControlsTest, ADropDownOffersItsOptions) {
    const Ref<GameObject> root = Read(R"(object Language {
        CanvasRect { m_anchorMin = (0, 1) m_anchorMax = (0, 1) m_pivot = (0, 1) m_sizeDelta = (60, 10) }
        Image { }
        DropDown { m_list = @List m_caption = @Caption
                   m_options = [{ text = "English" }, { text = "Korean" }, { text = "Thai" }] }
        object Caption { Label { m_takesTouches = false } }
        object List {
            active false
            CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (0, 0) m_pivot = (0, 1) m_sizeDelta = (40, 30) }
            VerticalLayout { }
            object Item {
                CanvasRect { m_sizeDelta = (40, 10) }
                Image { } Toggle { } DropDownItem { m_label = @Item/Text }
                object Text { Label { m_takesTouches = false } }
            }
        }
    })");
    const Ref<DropDown> dropDown = root->GetComponent<DropDown>();
    const Ref<Label> caption = root->FindByPath("Caption")->GetComponent<Label>();
    Record(dropDown->ValueChanged());
    EXPECT_EQ(caption->Text(), "English");
    Play("touch 5 60\nwait 2");
    ASSERT_TRUE(dropDown->IsOpen());
    const std::vector<Ref<DropDownItem>> items = root->GetComponentsInChildren<DropDownItem>();
    ASSERT_EQ(items.size(), 3u);
    // Read after the list has been laid out, so the touch finds the second item wherever the
    // layout has put it.
    const Vector3 second = items[1]->Owner().Position();
    Play("touch " + std::to_string(second.x) + " " + std::to_string(second.y) + "\nwait 2");
    EXPECT_EQ(Values(), std::vector{1.0f});
    EXPECT_EQ(caption->Text(), "Korean");
    EXPECT_FALSE(dropDown->IsOpen());

    // Closing by a touch elsewhere chooses nothing: no value is told, as the empty list at the end
    // shows.
    Play("touch 5 60\nwait 2\ntouch 60 2\nwait 2"); // beside it
    EXPECT_FALSE(dropDown->IsOpen());
    // -1 stands for no option at all, and the caption is emptied even though the change is silent.
    dropDown->SetValue(-1, ChangeEvent::Silent);
    EXPECT_EQ(caption->Text(), "");
    EXPECT_EQ(Values(), std::vector<float>());
}

} // namespace
} // namespace engine
