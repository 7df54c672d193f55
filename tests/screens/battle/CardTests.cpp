/*
 * Tests how a player swaps a resting medal for a fighting one by dragging its card. The fixture
 * sets up two fighters, three cards and a full gauge. Most tests then go through Grab, MoveTo and
 * LetGo, which call the card's drag handlers in the order of a real finger and let frames pass
 * between them. What comes out is read from the status in the deck, from the pictures on the bar
 * and from the actors. The deck and the limits of Medal are shared state, so a change made by one
 * step still holds in the next.
 */
#include "battle/flow/GameTimerTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/objects/Engine.h"
#include "screens/battle/BattleSkillTooltipUI.h"
#include "screens/battle/cards/Medal.h"
#include "state/Holder.h"
#include "tests/screens/battle/HudFixture.h"

namespace game {

namespace {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

/// Two medals fight, and the deck's last three are on the cards.
class CardTest : public HudFixture {
protected:
    // The members below are initialised before this body runs, so the fighters, the bar and its
    // first card exist by now.
    CardTest() {
        for (std::int32_t slot = 0; slot < 3; ++slot) {
            // The first card gets medal 4 in deck slot 3, the last one medal 6 in slot 5. Slots 0
            // and 1 belong to the fighters.
            Deck().AddDeck(QZMedal::Search({UserNo, slot + 4}), slot + 3, OwnTeam);
            Set(*m_bar, "slot" + std::to_string(slot + 1) + "DeckIndex", slot + 3);
        }
        // A full gauge has three segments and a tag takes one, so no test starts short of charge.
        Deck().ResetTagCooltime(1.0f);
        // A static limit, set for each test so that the distances used below have a known measure.
        Medal::maxTagDistance = 4.0f;
        Steps(20);
    }

    static Vector2 OnScreen(const Vector3& point) {
        const Vector3 seen = engine::Camera::Main()->WorldToScreen(point);
        return {seen.x, seen.y};
    }
    // Half a unit above the feet, so that the finger is on the body and not on the ground beside
    // it.
    static Vector2 Over(const Actor& actor) { return OnScreen(actor->Owner().Position() + Vector3{0, 0.5f, 0}); }
    // Taken from the card's parent, because the card itself moves with the finger.
    Vector2 Home() const { return UI::Manager::canvas()->WorldToScreen(m_card->Owner().Parent()->Position()); }

    const engine::PointerEvent& FingerAt(const Vector2& point) {
        m_finger.position = point;
        // One event is reused for the whole drag, so LetGo ends it at the last point without being
        // told where.
        return m_finger;
    }
    void Grab() { m_card->OnBeginDrag(FingerAt(Home())); }
    void MoveTo(const Vector2& point, int frames = 1) {
        m_card->OnDrag(FingerAt(point));
        // The finger is reported once and then rests there while the frames run, which is how the
        // tests measure waiting.
        Pass(frames * ScriptPlayer::FrameSeconds);
    }
    void LetGo() {
        m_card->OnEndDrag(m_finger);
        Pass(0.5);
    }
    /// The medal that the card would take the place of, as the card shows it.
    std::string Target() const { return SpriteOf(*m_bar, "Slot1/Reserved/Next/Creature"); }
    static DeckStatus StatusOfSlot(std::int32_t deckIndex) { return Deck().GetDeck(deckIndex)->status; }

    // Checks both sides of a swap that did not happen: the statuses are as before, the dragged
    // actor is still there without a trigger group, and the fighter has lost its mark as a target.
    void ExpectBackOnTheBench() const {
        EXPECT_EQ(StatusOfSlot(3), DeckStatus::Bench);
        EXPECT_EQ(StatusOfSlot(0), DeckStatus::Active);
        EXPECT_FALSE(Medal::medalDragging);
        ASSERT_TRUE(Deck().GetDeckActor(3));
        EXPECT_EQ(Deck().GetDeckActor(3)->triggerUnitGroupID, -1);
        EXPECT_FALSE(m_left->ExistMixedAction("Buff_PossibleTag"));
    }

    const Actor m_left = DeckUnit(0, DeckStatus::Active, {-1.5f, 0, 0});
    const Actor m_right = DeckUnit(1, DeckStatus::Active, {1.5f, 0, 0});
    const Ref<CardHUD> m_bar = Open<CardHUD>();
    // Depends on the bar above, so the order of the declarations matters.
    const Ref<Medal> m_card = m_bar->Card(0);
    engine::PointerEvent m_finger;
};

TEST_F(CardTest, ACardPutsItsMedalOnTheBenchAndShowsHowItRests) {
    EXPECT_EQ(StatusOfSlot(4), DeckStatus::Bench);
    EXPECT_EQ(m_bar->FindSlot(4), 1);
    // There are three cards, with the indices 0 to 2, so index 3 has no deck slot.
    EXPECT_EQ(m_bar->GetSlotDeckIndex(3), -1);
    EXPECT_EQ(SpriteOf(*m_card, "Own/Creature"), "Lumipip");
    EXPECT_EQ(SpriteOf(*m_card, "Support_Type"), "RoleSupport");
    EXPECT_EQ(SpriteOf(*m_card, "Attack_Type"), "");

    MBStateBase& status = StatusOf(Deck().GetDeckActor(3));
    // With a quarter of its health the first bar must stand at 0.25, while the second runs ahead
    // of it to show what resting will bring.
    status.hp = status.maxHp / 4;
    Deck().RefreshHeal(3);
    Steps();
    EXPECT_NEAR(FillOf(*m_bar, "Health/Fill"), 0.25f, 0.02f);
    EXPECT_GT(FillOf(*m_bar, "Health/Goal"), FillOf(*m_bar, "Health/Fill"));

    for (const bool isVisible : {false, true}) {
        Set(*m_bar, "slot1Visible", isVisible);
        EXPECT_EQ(m_card->Owner().IsActive(), isVisible);
    }
}

TEST_F(CardTest, TheGaugeFillsOneSegmentAfterTheOther) {
    // The ratio is spread over three segments: 0.5 makes 1.5, so one is full and the next is half
    // filled, and 0.25 makes 0.75 of the first.
    const struct {
        float ratio;
        std::int32_t full;
        std::array<float, 3> fills;
    } cases[] = {{0.0f, 0, {0, 0, 0}}, {0.5f, 1, {1, 0.5f, 0}}, {1.0f, 3, {1, 1, 1}}, {0.25f, 0, {0.75f, 0, 0}}};
    CardHUD::TagGaugeUI& gauge = m_bar->tagGaugeUI;
    for (const auto& [ratio, full, fills] : cases) {
        gauge.SetGauge(ratio);
        EXPECT_EQ(gauge.count, full);
        for (size_t segment = 0; segment < fills.size(); ++segment) {
            const bool isFull = gauge.gaugeFullImage[segment]->IsEnabled();
            // A full segment is drawn by an image of its own and its partial image is switched
            // off, so that one's fill is not read then.
            EXPECT_EQ(isFull ? 1.0f : gauge.gaugeImage[segment]->FillAmount(), fills[segment]) << ratio;
            EXPECT_NE(gauge.gaugeImage[segment]->IsEnabled(), isFull);
        }
    }
}

TEST_F(CardTest, ACardThatIsDraggedOntoAMedalTakesItsPlace) {
    const Vector2 to = Over(m_left);
    // Played through the input script in whole pixels, so here the card is found and dragged as by
    // a real finger instead of by calls to its handlers.
    m_player.Feed(engine::Format("drag {0:0} {1:0} to {2:0} {3:0} in 0.5s", Home().x, Home().y, to.x, to.y));
    Steps(45);
    EXPECT_EQ(StatusOfSlot(3), DeckStatus::Active);
    EXPECT_EQ(StatusOfSlot(0), DeckStatus::Bench);
    // The card now holds the medal that was replaced, which is the one from slot 0.
    EXPECT_EQ(m_card->currentDeckIndex(), 0);
    EXPECT_EQ(SpriteOf(*m_card, "Own/Creature"), "Embercub");
    EXPECT_EQ(Deck().GetTagGaugeValue(), 2);
    EXPECT_EQ(m_card->Owner().LocalPosition(), Vector3{});
    const Actor arrived = Deck().GetDeckActor(3);
    EXPECT_TRUE(arrived->Owner().IsActive());
    EXPECT_LT(Distance(arrived->Owner().Position(), {-1.5f, 0, 0}), 2.0f);
}

TEST_F(CardTest, TheTargetMustBePointedAtAndChangesOnlyAfterAWhile) {
    Grab();
    // This ground is 1.5 units from the left medal and well within the reach of 4. Being near is
    // still not enough to become the first target.
    MoveTo(OnScreen({-3.0f, 0, 0}), 10);
    EXPECT_EQ(Target(), "");
    MoveTo(Over(m_left), 2);
    EXPECT_EQ(Target(), "Embercub");
    EXPECT_TRUE(m_left->ExistMixedAction("Buff_PossibleTag"));
    // About 1.5 units from the right medal and 2.1 from the left one.
    MoveTo(OnScreen({0.4f, 0, -1.0f}), 30); // nearer to the other one, but on the ground
    EXPECT_EQ(Target(), "Embercub");
    MoveTo(Over(m_right), 2);
    EXPECT_EQ(Target(), "Embercub");
    // Two frames on the other medal did not change the target; after thirty more they do.
    Steps(30);
    EXPECT_EQ(Target(), "Tideling");
    // More than 9 units from both fighters, so the target is dropped.
    MoveTo(OnScreen({0, 0, 9}), 10);
    EXPECT_EQ(Target(), "");
}

// The ground under the finger is then farther behind it than a card reaches, and may be nearer to somebody else.
TEST_F(CardTest, ATallCreatureIsATargetUpToItsCrownAlsoAStepFarther) {
    const std::string portrait = "Mosshorn"; // the medal's before it becomes the oak's
    // Changed before the unit is created, so that its actor becomes the tall one.
    QZMedal::Search({UserNo, 3})->data()->charListTableID = Gnarloak;
    const Actor oak = DeckUnit(2, DeckStatus::Active, {0, 0, 5});
    Steps();
    Grab();
    MoveTo(OnScreen(oak->Owner().Position() + Vector3{0, 3.2f, 0}), 10);
    // Makes sure that the case is really given: measured on the ground, the oak would be out of
    // reach.
    EXPECT_GT(Distance(Deck().dropPickPosition, oak->Owner().Position()), Medal::maxTagDistance);
    EXPECT_EQ(Target(), portrait);
    // Somebody else now stands 0.2 units from the point on the ground, but the finger is still on
    // the oak.
    m_left->Owner().SetPosition(Deck().dropPickPosition + Vector3{0.2f, 0, 0});
    Steps(30);
    EXPECT_EQ(Target(), portrait);

    m_left->Owner().SetPosition({-1.5f, 0, 0});
    // The finger is not moved again after this, so the drop has to use the target that was held
    // and not look for a new one.
    oak->Owner().SetPosition({2, 0, 5});
    LetGo();
    EXPECT_EQ(StatusOfSlot(2), DeckStatus::Bench) << "it has walked on below the finger, and is still the target";
}

TEST_F(CardTest, ADropThatCannotTagSendsTheMedalBack) {
    const struct {
        const char* name;
        std::function<void()> drag;
        std::string warning;
    } cases[] = {
        {"over the bar", [&] { MoveTo(Home() + Vector2{30, 30}); }, ""},
        {"over nobody", [&] { MoveTo(OnScreen({0, 0, 9})); }, StringMng::Get("WARRING_TAG3")},
        {"outside the area",
         [&] {
             // Added during the drag, so the card has already been taken when the place of its
             // target is ruled out.
             Deck().AddRestrictiveTagArea(0, 1, RestrictiveTagAreaSpace::World, 180, 1, 0.2f, nullptr);
             MoveTo(Over(m_left), 2);
         },
         ""},
        {"tags are switched off",
         [&] {
             // Nothing switches tags on again, so this case has to be the last.
             Deck().enableTag = false;
             MoveTo(Over(m_left));
         },
         StringMng::Get("WARRING_TAG2")},
    };
    for (const auto& [name, drag, warning] : cases) {
        SCOPED_TRACE(name);
        Grab();
        // Without a drag that has really begun, finding the medal on the bench afterwards would
        // prove nothing.
        ASSERT_EQ(StatusOfSlot(3), DeckStatus::Drag);
        drag();
        LetGo();
        ExpectBackOnTheBench();
        EXPECT_EQ(Alarm(), warning);
        Steps(120);
    }
}

TEST_F(CardTest, AnEmptyGaugeWarnsUntilItHasCharged) {
    Deck().ResetTagCooltime(0.0f);
    Grab();
    MoveTo(Over(m_left), 10);
    EXPECT_EQ(Alarm(), StringMng::Get("WARRING_TAG1"));
    LetGo();
    ExpectBackOnTheBench();
    EXPECT_EQ(Alarm(), "");

    Grab();
    MoveTo(Over(m_left), 10);
    // 0.4 of three segments is 1.2, so one is full and the tag can be paid. The card has been in
    // the hand all the time: the warning goes and the drop counts.
    Deck().ResetTagCooltime(0.4f);
    Steps(10);
    EXPECT_EQ(Alarm(), "");
    LetGo();
    EXPECT_EQ(StatusOfSlot(3), DeckStatus::Active);
}

TEST_F(CardTest, ADragThatIsInterruptedNeverTags) {
    // Closing the bar comes last, because the loop does not open it again.
    const std::function<void()> interruptions[] = {
        [] {
            engine::Engine::SetFocus(false);
            engine::Engine::SetFocus(true);
        },
        [] { UI::Manager::EnableEventSystem(UI::EventSystemLayer{}, false); },
        [&] { Set(*m_bar, "slot1Enable", false); },
        [&] { m_bar->Close(Tween::No); },
    };
    for (const auto& interrupt : interruptions) {
        // Undoes what the interruptions before may have switched off, so that the card can be
        // grabbed again.
        UI::Manager::EnableEventSystem(UI::EventSystemLayer{}, true);
        m_card->SetEnable(true);
        Steps(2);
        Grab();
        MoveTo(Over(m_left), 3);
        // The drag must have a target, or there would be no tag for the interruption to prevent.
        ASSERT_EQ(Target(), "Embercub");
        interrupt();
        Steps(10);
        ExpectBackOnTheBench();
    }
}

TEST_F(CardTest, TheMedalFollowsTheFingerWhileTheGameStandsStill) {
    const Actor dragged = Deck().GetDeckActor(3);
    for (const float timeScale : {0.0f, 1.0f}) {
        Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, timeScale, 0.0f);
        // Grabbed once, while time stands still. The second round goes on with the same drag at
        // normal speed and moves the finger from x = 3 to x = 4.
        if (timeScale == 0.0f) Grab();
        MoveTo(OnScreen({3 + timeScale, 0, 2}), 45);
        EXPECT_NEAR(dragged->Owner().Position().x, Deck().expectedDropPosition.x, 0.1f) << timeScale;
        // The medal is carried above the ground, by no more than the drag's lift and a small
        // margin.
        EXPECT_LT(std::abs(dragged->Owner().Position().y), Medal::dragOffsetHeight + 0.1f) << timeScale;
    }
}

TEST_F(CardTest, ACarriedMedalLooksAheadFromEitherEndOfTheField) {
    engine::GameObject& eye = engine::Camera::Main()->Owner();
    for (const float end : {-1.0f, 1.0f}) {
        // For end = -1 the camera is at z = -17 and looks towards +z. The medal must face the same
        // way, so its forward z is 1, the opposite of end.
        eye.SetPosition({0, 12, 17 * end});
        eye.SetForward({0, -12, -17 * end});
        Grab();
        MoveTo(OnScreen({3, 0, 2}), 45);
        EXPECT_NEAR(Deck().GetDeckActor(3)->Owner().Forward().z, -end, 0.01f);
        LetGo();
    }
}

TEST_F(CardTest, TheBarFollowsTheTagsOfAReplayOnly) {
    // The packet names units by their short number, so the actor in slot 4 must carry the one that
    // belongs to its slot.
    Deck().GetDeckActor(4)->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(4, OwnTeam));
    const auto tagIn = [&](std::int32_t deckIndex) {
        // The two units, around the time of sending; the place and the state of the new one follow.
        const std::uint16_t units[] = {BattleDeckTF::GetShortUniqueID(0, OwnTeam), 0, 0,
                                       BattleDeckTF::GetShortUniqueID(deckIndex, OwnTeam)};
        ProtoBufPacket packet;
        packet.body.datas.resize(40); // without the marks, nothing is packed
        // Four numbers of two bytes fill the first 8 of the 40 bytes: the unit that leaves, two
        // for the time and the unit that comes. The rest stays zero.
        std::memcpy(packet.body.datas.data(), units, sizeof units);
        MessageListener& listener = *m_bar->Listener();
        // Calls the bar's handler directly, without a connection in between.
        listener.Invoke(listener.GetMethodList("CmdTag")->begin()->second, std::make_shared<ProtoBufPacket>(packet),
                        {});
        return m_bar->FindSlot(0);
    };
    // Outside a replay the bar ignores the command, so the unit that left appears on no card.
    EXPECT_EQ(tagIn(4), -1);
    Holder<ReplayControlTF>().doUpdate = true;
    EXPECT_EQ(tagIn(1), -1); // on no card
    // Unit 4 was on the card with index 1, and the unit it replaced takes that place.
    EXPECT_EQ(tagIn(4), 1);
    // During a replay the cards cannot be dragged by hand, so grabbing has no effect.
    Grab();
    EXPECT_FALSE(Medal::medalDragging);
}

TEST_F(CardTest, ALongPressExplainsTheTagSkill) {
    m_card->OnPointerDown({});
    // Five frames are too short for a long press, and the frames after letting go must not
    // complete it.
    Steps(5);
    m_card->OnPointerUp({});
    Steps(30);
    EXPECT_FALSE(Playing<BattleSkillTooltipUI>());

    m_card->OnPointerDown({});
    Steps(30);
    const Ref<BattleSkillTooltipUI> tooltip = Playing<BattleSkillTooltipUI>();
    ASSERT_TRUE(tooltip);
    EXPECT_EQ(SpriteOf(*tooltip, "Creature"), "Lumipip");
    EXPECT_EQ(SpriteOf(*tooltip, "Bottom/Box/Skill"), "Tag");
    // Switching tags off closes the tooltip although the finger is still down. The reference then
    // tests as false, because its object is gone.
    Deck().enableTag = false;
    Steps(15);
    EXPECT_FALSE(tooltip);
    m_card->OnPointerUp({});
}

} // namespace

} // namespace game
