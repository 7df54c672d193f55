/*
 * Plays clips written as text on a small tree of objects and compares the fields they move after
 * each frame of an eighth of a second. A player on the root finds its targets by path and
 * component name, while a Doll on the child records what was set. Clips are read through the asset
 * loader without files, added under a name and then played, faded, queued or sampled. After Play
 * the first frame shows the clip where it stands, and movement starts with the second.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

enum class Mood { Calm, Angry };
ENGINE_ENUM(Mood)
ENUM_TABLE(Mood, MEMBER(Calm), MEMBER(Angry))

/// What clips move, and whom their events call.
class Doll : public Component {
    ENGINE_CLASS(Doll, Component)

public:
    void Say(const std::string& text) { said += text; }
    // Doubling shows that the argument arrived as a number: the text "21" becomes 42.
    void Count(int32_t number) { said += std::to_string(number * 2); }
    // Receives the whole event, and a missing argument is recorded as "-".
    void Hear(const ClipEvent& event) { said += "[" + event.argument.value_or("-") + "]"; }

    std::string said;

    float m_size = 0.0f;
    int32_t m_steps = 0;
    Color m_color;
    Mood m_mood = Mood::Calm;
    AssetRef<AnimationClip> m_picture; // any asset will do
};
CLASS_TABLE(Doll, FIELD(m_size), FIELD(m_steps), FIELD(m_color), FIELD(m_mood), FIELD(m_picture), METHOD(Say),
            METHOD(Count), METHOD(Hear))

class ClipPlayerTest : public testing::Test {
protected:
    static constexpr double Frame = 0.125;

    ClipPlayerTest() {
        ClipPlayer::Join(engine);
        Classes::RegisterListed();
        RegisterAnimationAssets();
        // Clips name their components by class, so the table of Doll has to be registered besides
        // the listed ones.
        static const ClassTable* const tables[] = {&Doll::Class()};
        Classes::Register(tables);
        root = GameObject::Make("Root");
        doll = GameObject::Make("Doll", root)->AddComponent<Doll>();
        player = root->AddComponent<ClipPlayer>();
    }

    Ref<AnimationClip> Read(const std::string& name, const std::string& text) {
        const std::string bytes = "AnimationClip {" + text + "}";
        AssetSource source{.path = name + ".anim", .bytes = bytes, .find = {}, .prepared = {}};
        // Any asset a clip names resolves to picture, whatever the path, so picture must be set
        // before such a clip is read.
        source.find = [this](std::string_view, const ClassTable&) -> Ref<Object> { return picture; };
        return static_cast<AnimationClip*>(AssetLoaders::Load(source, AnimationClip::Class()).Get());
    }
    void Add(const std::string& name, const std::string& text) { player->AddClip(Read(name, text)); }

    /// A clip that moves the doll's size evenly from one value to another in a second.
    void AddLine(const std::string& name, float from, float to, const std::string& more = "") {
        const auto number = [](float value) { return std::to_string(value); };
        // Using the whole difference as slope at both keys keeps the curve straight. From 0 to 8,
        // for example, each frame adds 1.
        const std::string slope = number(to - from);
        Add(name, more + "m_curves = [{ path = \"Doll\" component = \"Doll\" field = \"m_size\" keys = [(0, " +
                      number(from) + ", 0, " + slope + "), (1, " + number(to) + ", " + slope + ", 0)] }]");
    }

    /// The doll's size after each of the next frames.
    std::vector<float> Sizes(int frames) {
        std::vector<float> sizes;
        for (int frame = 0; frame < frames; ++frame) {
            engine.RunFrame(Frame);
            sizes.push_back(doll->m_size);
        }
        return sizes;
    }

    Engine engine;
    Ref<GameObject> root;
    Ref<Doll> doll;
    Ref<ClipPlayer> player;
    Ref<AnimationClip> picture;
};

TEST_F(ClipPlayerTest, ARewindTakesAllClipsBackToTheirBeginning) {
    AddLine("Grow", 0.0f, 8.0f);
    player->Play("Grow");
    engine.RunFrames(4, Frame);
    EXPECT_GE(doll->m_size, 3.0f);
    player->Rewind();
    // The rewind sets the time to 0 without a new start, so the next frame already shows 0.125
    // seconds, not the beginning.
    EXPECT_EQ(Sizes(2), (std::vector{1.0f, 2.0f}));
}

TEST_F(ClipPlayerTest, AClipMovesEveryKindOfField) {
    picture = Read("Picture", "");
    Add("All", R"(
        m_curves = [
            { path = "Doll" component = "Doll" field = "m_steps" keys = [(0, 3.6)] }
            { path = "Doll" component = "Doll" field = "m_color.a" keys = [(0, 0.5)] }
            { path = "Doll" component = "Doll" field = "m_mood" keys = [(0, 0), (0.5, 1)] }
            { path = "Doll" field = "position.y" keys = [(0, 7)] }
            { path = "Doll" field = "rotation.z" keys = [(0, 90)] }
            { path = "Doll" field = "scale.x" keys = [(0, 2)] }
            { path = "Doll" field = "active" keys = [(0, 1), (0.5, 0)] }
        ]
        m_assets = [{ path = "Doll" component = "Doll" field = "m_picture" keys = [{ time = 0 asset = "Picture" }] }])");
    doll->Owner().SetLocalPosition({1.0f, 2.0f, 3.0f});
    player->Play("All");
    engine.RunFrame(Frame);
    // Whole numbers are rounded, so 3.6 gives 4.
    EXPECT_EQ(doll->m_steps, 4);
    // A curve for one part of a value leaves the other parts alone, as with x and z of the
    // position below.
    EXPECT_EQ(doll->m_color, Color(0.0f, 0.0f, 0.0f, 0.5f));
    EXPECT_EQ(doll->m_mood, Mood::Calm);
    EXPECT_EQ(doll->Owner().LocalPosition(), Vector3(1.0f, 7.0f, 3.0f));
    EXPECT_NEAR(doll->Owner().LocalEulerAngles().z, 90.0f, 0.001f);
    EXPECT_EQ(doll->Owner().LocalScale(), Vector3(2.0f, 1.0f, 1.0f));
    EXPECT_EQ(doll->m_picture, picture);
    // These frames reach 0.375 seconds. Rounding a value on its way from 0 to 1 would already give
    // Angry here, but names and switches wait for their key at 0.5.
    engine.RunFrames(3, Frame);
    EXPECT_EQ(doll->m_mood, Mood::Calm) << "it changes at its key";
    EXPECT_TRUE(doll->Owner().IsActive());
    engine.RunFrame(Frame);
    EXPECT_EQ(doll->m_mood, Mood::Angry);
    EXPECT_FALSE(doll->Owner().IsActive());
}

TEST_F(ClipPlayerTest, WhatAClipShowsIsKnownBeforeItIsRead) {
    const AssetLoaders::Preparation* preparation = AssetLoaders::PreparationFor(".anim");
    ASSERT_TRUE(preparation);
    // Only the text is prepared, so the paths are known before any of the assets is loaded.
    const auto prepared = preparation->prepare(R"(AnimationClip {
        m_events = [{ method = "Play" asset = "Sounds/Click" }]
        m_assets = [{ component = "Doll" field = "m_picture" keys = [{ asset = "A" }, { time = 1 asset = "B" }] }]
    })");
    std::string paths;
    for (const AssetPath& path : preparation->references(prepared.get()))
        paths += path.path + ":" + path.assetClass->name + " ";
    // An event can carry any kind of asset, hence the general class, while a curve's assets take
    // the class of the field they are meant for.
    EXPECT_EQ(paths, "Sounds/Click:Asset A:AnimationClip B:AnimationClip ");
}

TEST_F(ClipPlayerTest, WrapModesTellWhatFollowsTheEnd) {
    struct Case {
        const char* wrap;
        float speed;
        float start;
        std::vector<float> sizes;
        bool isPlaying;
    };
    const Case cases[] = {
        {"Once", 4.0f, 0.0f, {0.0f, 0.5f, 1.0f, 1.0f}, false},
        {"Once", -4.0f, 1.0f, {1.0f, 0.5f, 0.0f, 0.0f}, false},
        {"Once", 1.0f, 1.0f, {1.0f, 1.0f}, false}, // a jump to the end
        {"Once", 0.0f, 0.25f, {0.25f, 0.25f}, true},
        {"Loop", 4.0f, 0.0f, {0.0f, 0.5f, 0.0f, 0.5f}, true},
        {"PingPong", 4.0f, 0.0f, {0.0f, 0.5f, 1.0f, 0.5f, 0.0f, 0.5f}, true},
        {"ClampForever", 4.0f, 0.0f, {0.0f, 0.5f, 1.0f, 1.0f}, true},
    };
    for (const Case& each : cases) {
        AddLine("Clip", 0.0f, 1.0f, "m_wrap = " + std::string(each.wrap) + " ");
        // Each round adds a clip of the same name, so the state is looked up anew.
        const std::shared_ptr<ClipState> state = player->FindState("Clip");
        state->SetSpeed(each.speed);
        // Play continues from the time set here and does not go back to the beginning.
        state->SetTime(each.start);
        EXPECT_TRUE(player->Play("Clip"));
        // A clip placed at its end counts as playing until a frame has shown it.
        EXPECT_TRUE(player->IsPlaying("Clip"));
        EXPECT_EQ(Sizes(static_cast<int>(each.sizes.size())), each.sizes) << each.wrap << " " << each.speed;
        EXPECT_EQ(player->IsPlaying("Clip"), each.isPlaying) << each.wrap << " " << each.speed;
    }
}

TEST_F(ClipPlayerTest, ClipsFadeAndFollowEachOther) {
    AddLine("Low", 1.0f, 1.0f, "m_wrap = Loop ");
    AddLine("High", 3.0f, 3.0f);
    player->Play("Low");
    EXPECT_EQ(Sizes(1), std::vector{1.0f});
    player->CrossFade("High", 0.25f);
    // The fade takes two frames after the one in which it starts: halfway, 1 and 3 blend to 2.
    EXPECT_EQ(Sizes(3), (std::vector{1.0f, 2.0f, 3.0f}));
    EXPECT_FALSE(player->IsPlaying("Low"));

    player->PlayQueued("Low");
    // High has shown three frames and needs nine to reach its end, so it still hides the queued
    // clip, which already counts as playing.
    EXPECT_EQ(Sizes(5), std::vector(5, 3.0f));
    EXPECT_TRUE(player->IsPlaying("Low"));
    Sizes(2);
    EXPECT_FALSE(player->IsPlaying("High"));
    EXPECT_EQ(doll->m_size, 1.0f);

    // A higher layer hides the lower one as far as its weight reaches.
    player->FindState("High")->SetLayer(1);
    player->Play("High");
    player->FindState("High")->SetWeight(0.25f);
    // A quarter of 3 and three quarters of 1 make 1.5.
    EXPECT_EQ(Sizes(1), std::vector{1.5f});
    EXPECT_TRUE(player->IsPlaying("Low"));
}

TEST_F(ClipPlayerTest, EventsAreCalledOnceEachWay) {
    // Events go to components on the player's own object, so this test needs a Doll on the root.
    doll = root->AddComponent<Doll>();
    // The events are listed out of order to show that they are called by time. The two at 0.3 keep
    // their listed order, and a method nobody has is passed over.
    const std::string events = R"(m_length = 1 m_events = [
        { time = 1 method = "Say" argument = "end" } { time = 0 method = "Say" argument = "start" }
        { time = 0.3 method = "Count" argument = "21" } { time = 0.3 method = "Hear" }
        { time = 0.4 method = "Unknown" }])";
    Add("Once", events);
    player->Play("Once");
    // One and a half seconds go well past the end, where a second call would show.
    Sizes(12);
    EXPECT_EQ(std::exchange(doll->said, {}), "start42[-]end");

    player->FindState("Once")->SetSpeed(-1.0f);
    player->FindState("Once")->SetTime(1.0f);
    player->Play("Once");
    Sizes(12);
    // Backwards the times are met in reverse, but the two events at 0.3 still come in listed
    // order.
    EXPECT_EQ(std::exchange(doll->said, {}), "end42[-]start");

    Add("Loop", "m_wrap = Loop " + events);
    player->Play("Loop");
    // The other twelve frames last one and a half rounds, so the second round gets past 0.3 but
    // not to its end.
    Sizes(13); // the first shows the beginning
    EXPECT_EQ(std::exchange(doll->said, {}), "start42[-]endstart42[-]");

    // Of two methods of a name, the one that needs nothing is for an event that says nothing.
    Add("Last", R"(m_wrap = Loop m_length = 1 m_events = [{ time = 0.5 method = "Stop" }])");
    player->Play("Last");
    Sizes(6);
    // A looping clip has no end of its own, so only the event can have stopped it.
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(ClipPlayerTest, AnAutomaticClipPlaysFromTheCallThatActivatesIt) {
    AddLine("Show", 5.0f, 6.0f);
    const Ref<GameObject> page = GameObject::Make("Page");
    page->SetActive(false);
    const Ref<ClipPlayer> other = page->AddComponent<ClipPlayer>();
    other->SetDefaultClip(player->FindState("Show")->Clip());
    EXPECT_FALSE(other->IsPlaying());
    page->SetActive(true);
    // No frame has run since the activation, so playing must have begun inside SetActive.
    EXPECT_TRUE(other->IsPlaying());
    page->SetActive(false);
    EXPECT_FALSE(other->IsPlaying()) << "nobody may wait for it for ever";
}

TEST_F(ClipPlayerTest, PosesCanBeShownInTheCallAndOnRealTime) {
    AddLine("Show", 0.0f, 1.0f);
    Clock::SetTimeScale(0.0f);
    player->Play("Show");
    player->FindState("Show")->SetNormalizedTime(0.5f);
    // Sample writes the pose at once, without waiting for a frame.
    player->Sample();
    EXPECT_EQ(doll->m_size, 0.5f);
    EXPECT_EQ(Sizes(2), (std::vector{0.5f, 0.5f}));
    player->SetClock(ClipClock::Real);
    EXPECT_EQ(Sizes(2), (std::vector{0.625f, 0.75f}));
}

TEST_F(ClipPlayerTest, AnglesBlendTheShortWay) {
    for (const std::string angle : {"170", "-170"}) {
        Add(angle, "m_length = 1 m_curves = [{ field = \"rotation.y\" keys = [(0, " + angle + ")] }]");
        // Both states are switched on directly, because playing the second would stop the first.
        player->FindState(angle)->SetEnabled(true);
    }
    engine.RunFrame(Frame);
    // The plain average of 170 and -170 would be 0, facing the opposite way.
    EXPECT_NEAR(root->LocalEulerAngles().y, 180.0f, 0.01f);
}

TEST_F(ClipPlayerTest, WhatIsMissingIsNamedOnceAndMovedWhenItComes) {
    int warnings = 0;
    const auto listener = Log::AddListener(Log::Delivery::MainThread, [&](const LogLine&) { ++warnings; });
    Add("Wag", "m_curves = [{ path = \"Tail\" field = \"position.x\" keys = [(0, 3)] }]");
    const auto wag = [&] {
        player->Play("Wag");
        engine.RunFrames(2, Frame);
    };
    wag();
    // The second play misses the same object again but must not add a warning.
    wag();
    const Ref<GameObject> tail = GameObject::Make("Tail", root);
    // The earlier failure must not be remembered for good: the object exists now and has to be
    // moved.
    wag();
    Log::RemoveListener(listener);
    EXPECT_EQ(warnings, 1);
    EXPECT_EQ(tail->LocalPosition().x, 3.0f);
}

TEST_F(ClipPlayerTest, WhatWasExchangedIsFoundAgain) {
    AddLine("Show", 2.0f, 2.0f);
    player->Play("Show");
    Sizes(1);
    // The player has already bound its curve to this object and must let go of it while the clip
    // is still running.
    DestroyNow(&doll->Owner());
    engine.RunFrames(12, Frame); // nothing left to move
    doll = GameObject::Make("Doll", root)->AddComponent<Doll>();
    player->Play("Show");
    // The new object is found by the same path when the clip is played again.
    EXPECT_EQ(Sizes(1), std::vector{2.0f});
    player->RemoveClip("Show");
    EXPECT_FALSE(player->Play("Show"));
}

} // namespace
} // namespace engine
