/*
 * Checks the values that trigger scripts are built from: typed variables read from text,
 * comparisons, curves, areas and sets of units. Most tests feed text to a parser and compare what
 * is stored or answered, with malformed text among the cases, because some of it falls back to a
 * default and some throws. No script is run and no fixture is needed, so the tests share no state.
 */
#include "triggers/engine/core/TriggerSystem.h"

#include <set>

#include <gtest/gtest.h>

namespace game {

namespace {

using engine::Vector3;
using Flat = TriggerEventArea::IgnoreYAxis;

TEST(TriggerValues, ADefaultIsReadByItsTypeAndSurvivesCloning) {
    // Each case gives the type, the default's text and the text stored. Case matters in the type:
    // "integer" isn't Integer and falls to Float, so 1.50 is kept as 1.5. A range with one number
    // becomes 0,0.
    const std::array<const char*, 3> cases[] = {
        {"UserValue.Integer", " +7", "7"},
        {"Integer", "", "0"},
        {"UserValue.integer", "1.50", "1.5"}, // an unknown word means Float
        {"UserValue.Boolean", "tRUE", "True"},
        {"UserValue.String", "", ""},
        {"UserValue.IntegerRandom", "4", "0,0"},
        {"UserValue.FloatRandom", "0.5,2", "0.5,2"},
        {"UserValue.Color", "", "000000FF"},
        {"UserValue.Timer", "2.5,true", "2.5,True"},
        {"UserValue.AnimationCurve", "", "0,0,0,0,1,1,0,0"},
        {"UserValue.Unknown", "lost", ""},
    };
    for (const auto& [type, text, stored] : cases) {
        const TriggerCustomVariable variable("name", type, text);
        EXPECT_EQ(variable.StoredText(), stored) << type;
        EXPECT_EQ(variable.Clone()->StoredText(), stored) << type;
    }
    // These two throw instead of falling back: a timer needs both of its parts, and an integer
    // takes no fraction.
    EXPECT_THROW(TriggerCustomVariable("name", "UserValue.Timer", "3"), engine::Error);
    EXPECT_THROW(TriggerCustomVariable("name", "UserValue.Integer", "1.5"), engine::Error);
}

TEST(TriggerValues, AKindInWordsMakesItsVariable) {
    // An unknown operator word gives Equal, and an unknown kind gives an empty text. The value is
    // compared with its type, so 7 must come back as a number and not as text.
    const struct {
        const char *kind, *subKind, *text;
        TriggerValue value;
    } cases[] = {
        {"SystemValue", "SystemValue.Operator", "GreatThan", TriggerOperatorType::GreatThan},
        {"SystemValue", "Operator", "more", TriggerOperatorType::Equal},
        {"SystemValue", "EventArea", "", std::string("None")},
        {"unheard", "Property", "", std::string()},
        {"UserValue", "UserValue.Integer", "7", 7},
        {"CustomValue.Boolean", "CustomValue.Boolean", "true", true},
    };
    for (const auto& [kind, subKind, text, value] : cases)
        EXPECT_EQ(TriggerVariable::CreateVariable(kind, subKind, text)->value(), value) << kind << subKind << text;

    using User = TriggerUserVariable;
    using System = TriggerSystemVariable;
    // These lookups ignore case and what follows the type's word, and an unknown kind is told
    // apart by an empty result.
    EXPECT_EQ(TriggerVariable::GetVariableTypeWithoutDic("customVALUE.x"), TriggerVariable::VariableType::CustomValue);
    EXPECT_EQ(TriggerVariable::GetVariableTypeWithoutDic("unheard"), std::nullopt);
    EXPECT_EQ(User::GetUserTypeWithoutDic("UserValue.color.x"), User::UserType::Color);
    EXPECT_EQ(System::GetSystemTypeWithoutDic("audioclip"), System::SystemType::AudioClip);
}

TEST(TriggerValues, ARangeDrawsAtEveryReadAndCannotBeWritten) {
    TriggerCustomVariable dice("dice", "UserValue.IntegerRandom", "1,3");
    // The write has no effect: 9 must not turn up among the draws.
    dice.Write(9);
    std::set<std::int32_t> drawn;
    // Both bounds can be drawn. With 200 reads, the chance that one of three equally likely values
    // stays out is negligible.
    for (int read = 0; read < 200; ++read)
        drawn.insert(dice.Int());
    EXPECT_EQ(drawn, (std::set{1, 2, 3}));
}

TEST(TriggerValues, OperatorsFollowOneOrderForEachType) {
    // Whether Equal, NotEqual, LessThan, GreatThan, LessThanOrEqual, GreatThanOrEqual and an unknown operator hold.
    const auto answers = [](auto left, auto right) {
        std::string text;
        // Number 6 lies past the last operator and must hold for nothing, so the seventh mark is
        // '-' in all three patterns.
        for (int number = 0; number < 7; ++number)
            text += OperatorCompareTo(static_cast<TriggerOperatorType>(number), left, right) ? 'y' : '-';
        return text;
    };
    // In the order of the operators, equal values satisfy the 1st, 5th and 6th, a smaller left
    // side the 2nd, 3rd and 5th, a greater one the 2nd, 4th and 6th.
    const std::string same = "y---yy-", less = "-yy-y--", greater = "-y-y-y-";
    const float notANumber = std::nanf("");
    EXPECT_EQ(answers(3, 3), same);
    EXPECT_EQ(answers(false, true), less);
    EXPECT_EQ(answers(2.0f, 1.0f), greater);
    // Unlike in plain float comparison, not-a-number equals itself and lies below the numbers.
    EXPECT_EQ(answers(notANumber, notANumber), same);
    EXPECT_EQ(answers(notANumber, -1e30f), less);
    // Letters are compared without case first, so apple comes before Berry. Case decides between
    // equal words, the small letter being the lesser. A null text lies below an empty one.
    EXPECT_EQ(answers(std::string("apple"), std::string("Berry")), less);
    EXPECT_EQ(answers(std::string("Apple"), std::string("apple")), greater);
    EXPECT_EQ(answers(engine::NullableText(), engine::NullableText("")), less);
}

TEST(TriggerValues, ACurveNeedsWholeKeys) {
    // Reads a curve and writes it back, so a difference shows what the reader has replaced.
    const auto rewritten = [](const char* text) {
        const engine::Curve curve = TriggerSystem::CreateAnimationCurve(text);
        return TriggerSystem::GetAnimationCurveKey(&curve);
    };
    EXPECT_EQ(rewritten("0,0,0,2,1.5,3,2,0"), "0,0,0,2,1.5,3,2,0");
    // A key takes four numbers. Six make one key and a half, and then the whole text gives way to
    // the default curve, the first key included.
    EXPECT_EQ(rewritten("1,2,3,4,5,6"), "0,1,0,0,1,1,0,0");
    EXPECT_EQ(rewritten(""), "0,1,0,0,1,1,0,0");
}

TEST(TriggerAreas, ATouchCountsForABoxAndNotForASphere) {
    // The sphere has radius 2, and the point brings a radius of 1. At distance 3 they just touch,
    // which doesn't count; at 2.9 it does. Without the Y axis a point 9 above the centre is
    // inside.
    const auto sphere = TriggerEventArea::FromTexts({"", "Sphere", "0,0,4", "0,0,1", "2"});
    EXPECT_FALSE(sphere.IsInside({3, 0, 4}, 1.0f, Flat::No));
    EXPECT_TRUE(sphere.IsInside({2.9f, 0, 4}, 1.0f, Flat::No));
    EXPECT_FALSE(sphere.IsInside({0, 9, 4}, 0.0f, Flat::No));
    EXPECT_TRUE(sphere.IsInside({0, 9, 4}, 0.0f, Flat::Yes));

    EXPECT_TRUE(
        TriggerEventArea::FromTexts({"", "Box", "0,0,0", "0,0,1", "2,2,8"}).IsInside({2, 0, 0}, 1.0f, Flat::No));
    // Turned by 90 degrees about Y, the side of length 8 lies along X. It reaches 4 to either
    // side, so 3.9 is inside on X and outside on Z.
    const auto turned = TriggerEventArea::FromTexts({"", "Box", "0,0,0", "0,0,1", "2,2,8", "0,90,0"});
    EXPECT_TRUE(turned.IsInside({3.9f, 0, 0}, 0.0f, Flat::No));
    EXPECT_FALSE(turned.IsInside({0, 0, 3.9f}, 0.0f, Flat::No));

    // Parts that can't be read are replaced one by one: a box needs three numbers for its size and
    // gets zero, and an unknown shape gets the forward direction.
    EXPECT_EQ(TriggerEventArea::FromTexts({"", "Box", "1,2", "0,0,1", "2"}).size, Vector3());
    EXPECT_EQ(TriggerEventArea::FromTexts({"", "Cone", "1,2,3", "1,0,0", "2"}).direction, Vector3::Forward());
}

TEST(TriggerAreas, RandomPlacesLieInABoxAndAtHalfASpheresRadius) {
    const auto sphere = TriggerEventArea::FromTexts({"", "Sphere", "1,2,3", "0,0,1", "10"});
    const auto box = TriggerEventArea::FromTexts({"", "Box", "1,2,3", "0,0,1", "1,4,9", "0,30,0"});
    for (int draw = 0; draw < 50; ++draw) {
        // The distance is half the radius of 10 for each draw, not a random one; only the
        // direction varies.
        EXPECT_NEAR(Length(sphere.GetRandomPosition(Flat::No) - sphere.position), 5.0f, 1e-4f);
        // The small radius allows for rounding at the faces of the turned box.
        EXPECT_TRUE(box.IsInside(box.GetRandomPosition(Flat::No), 1e-3f, Flat::No));
        EXPECT_EQ(box.GetRandomPosition(Flat::Yes).y, 2.0f);
    }
}

TEST(UnitIdSet, ANewMemberTakesThePlaceThatWasFreedLast) {
    const auto unit = [](int number) { return unique::id(1, number); };
    UnitIdSet group;
    // The repeated 2 adds nothing. Removing 1 and then 2 frees places 0 and 1; 4 takes place 1, 5
    // takes place 0, and 6 goes to the end, which gives 5, 4, 3, 6.
    for (const int number : {1, 2, 3, 2})
        group.Add(unit(number));
    group.Remove(unit(1));
    group.Remove(unit(2));
    for (const int number : {4, 5, 6})
        group.Add(unit(number));
    EXPECT_EQ(group.ToList(), (std::vector{unit(5), unit(4), unit(3), unit(6)}));
}

} // namespace

} // namespace game
