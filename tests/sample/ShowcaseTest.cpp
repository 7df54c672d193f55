// The showcase runs as players see it: what is drawn, heard and moved on it only comes out right if all of the engine
// works together.

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "tests/client/RunningClient.h"

using namespace engine;

namespace {

// The tests find objects by name and path, read pixels from a picture of the screen and let time
// run with Pass or a Play script, so each check needs enough time before it for the change to
// show.
class ShowcaseTest : public game::RunningClient {
protected:
    ShowcaseTest() : RunningClient("Showcase") { Pass(0.1); }

    /// By its path from a root object.
    static Ref<GameObject> Find(std::string_view root, std::string_view path) {
        // The first root with the name decides: a path missing below it is not looked up under a
        // second root of the same name. An unknown root gives null.
        for (const Ref<GameObject>& each : Scenes::Active().Roots())
            if (each->Name() == root) return each->FindByPath(path);
        return nullptr;
    }
};

int Brightness(const Color32& color) {
    // Alpha is left out. The limit of 330 in Ink therefore means an average of 110 for each
    // channel.
    return color.r + color.g + color.b;
}

/// Where the dark letters of a label begin and end, in pixels from its left edge.
std::pair<int, int> Ink(const Picture& screen, const Label& label) {
    const auto corners = label.Place().WorldCorners(); // pixels, since the canvas lies over the screen
    const auto left = static_cast<int>(corners[0].x);
    // Stays at -1 if no dark pixel is met, which the check for a start of at least 0 then reports.
    std::pair<int, int> ink{-1, -1};
    for (int x = left; x < static_cast<int>(corners[2].x); ++x)
        for (auto y = static_cast<int>(corners[0].y) + 6; y < static_cast<int>(corners[2].y) - 6; ++y)
            if (Brightness(screen.At(x, y)) < 330) {
                // Columns run from left to right: the first dark one sets the beginning, while the
                // end is overwritten by each later one.
                if (ink.first < 0) ink.first = x - left;
                ink.second = x - left;
            }
    return ink;
}

TEST_F(ShowcaseTest, DrawsALitModelAndTextsInFourScripts) {
    const Picture screen = Screen::TakePicture();
    const Color32 lit = screen.At(400, 1280 - 490), shaded = screen.At(272, 1280 - 560);
    EXPECT_GT(lit.g, lit.r);
    EXPECT_GT(lit.r, lit.b);
    // The margin is on the sum of three channels: with a shaded point of 300, the lit one must be
    // above 360.
    EXPECT_GT(Brightness(lit), Brightness(shaded) + 60);
    EXPECT_LT(Brightness(screen.At(330, 1280 - 537)), 200) << "the left eye, in front of the body";

    for (const char* guest : {"Guest1", "Guest2", "Guest3", "Guest4"}) {
        const Ref<GameObject> words = Find("Screen", std::string("Cards/GuestBook/List/Content/") + guest + "/Words");
        ASSERT_TRUE(words);
        const Ref<Label> label = words->GetComponent<Label>();
        const auto [first, last] = Ink(screen, *label);
        EXPECT_GE(first, 0) << label->Text();
        EXPECT_LT(first, 8) << label->Text();
        // Comparing the last dark column with the preferred width works because the text begins
        // within 8 pixels of the left edge. A script whose letters are not drawn would end too
        // early.
        EXPECT_NEAR(static_cast<float>(last), label->PreferredWidth(), 24.0f) << label->Text();
    }
}

TEST_F(ShowcaseTest, ATouchMakesTheCreatureHopWithASound) {
    const Ref<GameObject> hopper = Find("Fernling", "Model/c_c1/Drag_Dummy");
    const Ref<AudioSource> sound = Find("Screen", "Cards/Companion/Hop")->GetComponent<AudioSource>();
    // The colour is kept from before the touch. During the hop the same pixel must show something
    // else, which proves that the drawn creature has moved and not just its object.
    const Color32 foot = Screen::TakePicture().At(315, 1280 - 645);
    EXPECT_FALSE(sound->IsPlaying());

    Play("touch Companion/Hop");
    Pass(0.3); // to the top of the first hop
    EXPECT_GT(hopper->Position().y, 0.4f);
    EXPECT_NE(Screen::TakePicture().At(315, 1280 - 645), foot);
    EXPECT_TRUE(sound->IsPlaying());
    // With the 0.3 seconds above this makes 1.5, by which time the creature is down again and back
    // in its resting clip.
    Pass(1.2);
    EXPECT_NEAR(hopper->Position().y, 0.0f, 0.05f);
    EXPECT_TRUE(Find("Fernling", "Model")->GetComponent<ClipPlayer>()->IsPlaying("Stand"));
}

TEST_F(ShowcaseTest, AFingerScrollsTheGuestBook) {
    const Ref<ScrollView> list = Find("Screen", "Cards/GuestBook/List")->GetComponent<ScrollView>();
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1.0f);
    // The second of waiting lets the list settle, so that the lower limit is checked on its
    // resting place and not in the middle of a movement.
    Play("drag GuestBook/List by 0 140 in 0.2s\nwait 1s");
    EXPECT_LT(list->NormalizedPosition().y, 0.7f);
    EXPECT_GE(list->NormalizedPosition().y, 0.0f);
}

} // namespace
