/*
 * Lays out speech bubbles and a rotating object and compares their positions, texts and angles
 * with numbers worked out by hand. The bubble cases feed one bubble through its two routes, data
 * plus refresh over time or an editor refresh at once, and then through a holder that supplies
 * size and side itself. An opener picks among holders by the player's level, which is read from
 * shared user state. Timing matters: the deferred route shows its result after time has passed.
 */
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/misc/ContentsDescription.h"

using namespace game;
using engine::Vector3;

namespace {

using SmallComponentTest = ComponentFixture;

TEST_F(SmallComponentTest, TheTipOfABubblesTailLandsOnItsPlace) {
    using enum ContentsDescription::Anchor;
    Make(R"(copy "UI/Parts/Description" Bubble { ContentsDescription { padding = 40 } })");
    const auto bubble = Part<ContentsDescription>("Bubble");
    // The tail slides along its side over the length less the padding of 40. Bottom at 0.25 on a
    // width of 200 gives (0.25 - 0.5) * 160 = -40, and y is half the height, -40. Left at 0 gives
    // y (0 - 0.5) * (80 - 40) = -20.
    for (const auto& [anchor, offset, tip, atOnce] : {std::tuple{Bottom, 0.25f, Vector3(-40, -40, 0), false},
                                                      {Top, 0.75f, Vector3(40, 40, 0), true},
                                                      {Right, 0.5f, Vector3(100, 0, 0), false},
                                                      {Left, 0.0f, Vector3(-100, -20, 0), true}}) {
        const ContentsDescription::Place place{anchor, offset, {10, 20, 0}};
        const ContentsDescription::Size size{false, false, 200, 80};
        if (atOnce) {
            bubble->OnEditorRefresh("Hello", place, size);
        } else {
            bubble->SetData("Hello", place, size);
            bubble->OnRefresh();
            Pass(0.1);
        }
        EXPECT_EQ(Object("Tail")->LocalPosition(), tip);
        // The root is shifted by the opposite of the tip, so the tip falls on the bubble's own
        // origin, which sits at the place.
        EXPECT_EQ(Object("Root")->LocalPosition() + tip, Vector3());
        EXPECT_EQ(Object("Bubble")->LocalPosition(), Vector3(10, 20, 0));
    }
    EXPECT_EQ(Text("Text"), "Hello");

    // After Clear, neither a refresh nor an empty description brings the old text back; the next
    // SetData does.
    bubble->Clear();
    bubble->OnRefresh();
    bubble->SetDescription("");
    Pass(0.1);
    EXPECT_EQ(Text("Text"), "") << "it waits for its data";
    bubble->SetData("Later", {}, {});
    Pass(0.1);
    EXPECT_EQ(Text("Text"), "Later");
}

TEST_F(SmallComponentTest, ABubblesHolderGivesItItsOwnSizeAndSide) {
    Make(R"(copy "UI/Parts/Description" Bubble { ContentsDescription { padding = 40 } }
        ContentsDescriptionPrefabParts {
            m_InternalParts = @Bubble, description = "Hello", tailOffset = 1
            verticalOverflow = false, horizontalOverflow = false, clampWidth = 100, clampHeight = 60
        })");
    Part<ContentsDescriptionPrefabParts>()->SetOverflow();
    Part<ContentsDescriptionPrefabParts>()->SetAnchor(ContentsDescription::Anchor::Right);
    // Half the width of 100 gives x 50, and offset 1 gives y 0.5 * (60 - 40) = 10.
    EXPECT_EQ(Object("Tail")->LocalPosition(), Vector3(50, 10, 0));
    EXPECT_EQ(Text("Text"), "Hello");
}

TEST_F(SmallComponentTest, OneBubbleOpensForPlayersBetweenTheTwoLevels) {
    Make(R"(ContentsDescriptionOpener { descriptions = [@A, @B] }
        object A { ContentsDescriptionPrefabParts { m_Parts = "UI/Parts/Description" } }
        object B { ContentsDescriptionPrefabParts { m_Parts = "UI/Parts/Description" } })");
    // Levels 1 and 10 are both inside the range, 0 and 11 just outside. Inside it one of the two
    // holders gets a bubble, so the count is 1 and not 2.
    for (const auto& [level, count] : {std::pair{0, 0u}, {1, 1u}, {10, 1u}, {11, 0u}}) {
        Holder<UserInfoTF>().SetUserLevel(level, 0);
        Part<ContentsDescriptionOpener>()->Call();
        EXPECT_EQ(m_thing->GetComponentsInChildren<LocalizeText>().size(), count) << level;
    }
}

TEST_F(SmallComponentTest, ATurnStopsAtItsAngleAndBeginsAnewWhenEnabled) {
    Make("object Light { RotateUI { m_MaxDegree = 80 } }");
    Pass(1.0);
    EXPECT_NEAR(Object("Light")->LocalEulerAngles().z, 80.0f, 0.01f);
    Object("Light")->SetActive(false);
    Object("Light")->SetActive(true);
    // The angle starts again from 0: 36 degrees in 0.1 seconds is a rate of 360 a second, which
    // would have passed 80 within the first second without the limit.
    m_engine.RunFrame(0.1);
    EXPECT_NEAR(Object("Light")->LocalEulerAngles().z, 36.0f, 0.01f);
}

} // namespace
