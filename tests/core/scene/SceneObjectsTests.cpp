/*
 * Checks the helpers that search, switch, reset and measure objects of a scene. Most tests share
 * one small tree, Root with First and Second below it and Title below First, and hang components
 * on it to see which of them a search reaches. Three small classes serve as material: a bare
 * component, one whose start takes several frames, and a saved dictionary with a repeated key.
 * What differs between the searches is whether they heed hide flags, activity, letter case and the
 * object they start from.
 */
#include "core/ComponentEx.h"
#include "core/scene/EngineEventListener.h"
#include "core/scene/RectTransformExtensions.h"
#include "core/scene/SceneObjects.h"
#include "core/scene/TransformExtentions.h"
#include "core/util/MathEx.h"
#include "core/util/SafeGet.h"
#include "devtools/studio/SerializableDictionary.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

using namespace game;
using engine::GameObject;
using engine::Ref;

namespace {

class Mark : public engine::Component {
    ENGINE_CLASS(Mark, engine::Component)
};
CLASS_TABLE(Mark)

class SlowStart : public ComponentExAsync {
    ENGINE_CLASS(SlowStart, ComponentExAsync)

public:
    // Counts the starts that got to their end, not those that were begun.
    int runs = 0;

protected:
    engine::Routine StartWithAsyncStep() override {
        // Three frames of waiting leave a time in which the start is under way but not done.
        for (int frame = 0; frame < 3; ++frame)
            co_await engine::NextFrame();
        ++runs;
    }
};
CLASS_TABLE(SlowStart)

class Prices : public Vantor::SerializableDictionary<std::string, int32_t> {
    ENGINE_CLASS(Prices, engine::DataAsset)

public:
    Prices() {
        // "tea" is there twice, with 1 and then 3, to show which of the two wins on loading.
        keys = {"tea", "bun", "tea"};
        values = {1, 2, 3};
    }
};
CLASS_TABLE(Prices, FIELD(keys), FIELD(values))

class SceneObjectsTest : public testing::Test {
protected:
    // Declared before the objects, so it is made first and destroyed last, when the references to
    // them have gone.
    engine::Engine m_engine;
    Ref<GameObject> m_root = GameObject::Make("Root");
    Ref<GameObject> m_first = GameObject::Make("First", m_root);
    Ref<GameObject> m_deep = GameObject::Make("Title", m_first);
    Ref<GameObject> m_second = GameObject::Make("Second", m_root);
};

} // namespace

TEST_F(SceneObjectsTest, FindsByNameOrByPath) {
    EXPECT_EQ(SundriesFunc::FindChildObject(m_root, "Title"), m_deep);
    // The search by name includes the object it starts from, but a path begins below it:
    // "First/Title" is found and "Root/First" isn't.
    EXPECT_EQ(SundriesFunc::FindChildObject(m_root, "Root"), m_root);
    EXPECT_EQ(SundriesFunc::FindChildObject(m_root, "First/Title"), m_deep);
    EXPECT_FALSE(SundriesFunc::FindChildObject(m_root, "Root/First"));
    EXPECT_FALSE(SundriesFunc::FindChildObject(nullptr, "Title"));

    // Now two objects are called Title, one below First and one below Second; First was made
    // earlier, so its tree is searched earlier.
    GameObject::Make("Title", m_second);
    EXPECT_EQ(FindChildren(*m_root, "Title"), m_deep) << "the first child's tree comes first";
    const Ref<GameObject> child = GameObject::Make("Title", m_root);
    EXPECT_EQ(FindChildren(*m_root, "Title"), child) << "but children come before all trees";
}

TEST_F(SceneObjectsTest, HiddenObjectsHideWhatIsBelow) {
    m_deep->AddComponent<Mark>();
    m_second->AddComponent<Mark>();
    m_second->SetActive(false);
    constexpr int HideInTree = 2;
    // 52 is 32 + 16 + 4, without the bit of 2, so it doesn't hide anything from the search. A test
    // for any flag at all would wrongly skip First here.
    constexpr int DontSave = 52;
    m_first->SetHideFlags(HideInTree);
    // The one that is found is on Second, which is switched off: a hide flag stops the search,
    // inactivity doesn't.
    EXPECT_EQ(SundriesFunc::GetComponentsInChildren<Mark>(*m_root).size(), 1u);
    EXPECT_EQ(SundriesFunc::GetComponentsInChildren<Mark>(*m_deep).size(), 1u)
        << "what is above the root doesn't count";
    m_first->SetHideFlags(DontSave);
    EXPECT_EQ(SundriesFunc::GetComponentsInChildren<Mark>(*m_root).size(), 2u);
}

TEST_F(SceneObjectsTest, AddingAnExistingComponentEnablesIt) {
    const Ref<Mark> mark = m_root->AddComponent<Mark>();
    mark->SetEnabled(false);
    // Only the lookup by text needs this; the typed call above found the class without it.
    const engine::ClassTable* const classes[] = {&Mark::Class()};
    engine::Classes::Register(classes);
    // The overload that takes a class name returns the component as it is, while the typed one
    // also enables it. Neither adds a second Mark. An unknown name gives an empty reference.
    EXPECT_EQ(SundriesFunc::AddComponent(*m_root, "Mark"), mark);
    EXPECT_FALSE(mark->IsEnabled());
    EXPECT_EQ(SundriesFunc::AddComponent<Mark>(*m_root), mark);
    EXPECT_TRUE(mark->IsEnabled());
    EXPECT_FALSE(SundriesFunc::AddComponent(*m_root, "Marc"));
}

TEST_F(SceneObjectsTest, ASlowStartWaitsForItsObjectAndIsDoneWhenItsWorkIs) {
    m_root->SetActive(false);
    const Ref<SlowStart> slow = m_root->AddComponent<SlowStart>();
    // An inactive object begins no work, so this call adds nothing to runs.
    EXPECT_FALSE(slow->StartWithAsyncStepAndSetStarted());
    m_root->SetActive(true);
    EXPECT_FALSE(slow->StartWithAsyncStepAndSetStarted()) << "it is under way";
    m_engine.RunFrame();
    EXPECT_FALSE(slow->StartedFirst());
    m_engine.RunFrames(5);
    EXPECT_TRUE(slow->StartedFirst());
    // The call after activation is one run, the component's own start in its first frame is the
    // other. Both wait three frames, so after six frames both are through.
    EXPECT_EQ(slow->runs, 2) << "its first frame begins the work anew";
}

TEST_F(SceneObjectsTest, AnglesHaveASide) {
    const engine::Vector3 forward{0, 0, 1};
    // The sign tells the side: from forward to the right is +90, and swapping the two vectors
    // turns it round.
    EXPECT_NEAR(AngleBetweenOther(forward, {1, 0, 0}), 90.0f, 1e-4f);
    EXPECT_NEAR(AngleBetweenOther({1, 0, 0}, forward), -90.0f, 1e-4f);
    const engine::Vector3 tilted{0.6f, 0.48f, 0.64f}; // its product with itself is above 1
    // The arc cosine of a number above 1 is NaN, which equals nothing, so the cosine has to be
    // limited before the angle is taken.
    EXPECT_EQ(AngleBetweenOther(tilted * 1.0000001f, tilted), 0.0f);
}

TEST_F(SceneObjectsTest, APlaceIsResetWithOrWithoutItsTurn) {
    const engine::Vector3 turn{0, 90, 0};
    // Both resets clear position and scale. Init leaves the turn of 90 degrees,
    // SetDefaultTransform clears it too.
    for (void (*reset)(GameObject&) : {&Init, &SetDefaultTransform}) {
        m_deep->SetLocalPosition({1, 2, 3});
        m_deep->SetLocalScale({2, 2, 2});
        m_deep->SetLocalEulerAngles(turn);
        reset(*m_deep);
        EXPECT_EQ(std::pair(m_deep->LocalPosition(), m_deep->LocalScale()),
                  std::pair(engine::Vector3(), engine::Vector3::One()));
        EXPECT_NEAR(m_deep->LocalEulerAngles().y, reset == &Init ? 90.0f : 0.0f, 0.001f);
    }
}

TEST(SafeGetTest, OutsideIsTheDefault) {
    const std::vector<std::string> texts{"a", "b"};
    EXPECT_EQ(SundriesFunc::SafeGet(texts, 1), "b");
    EXPECT_EQ(SundriesFunc::SafeGet(texts, 2), "");
    // A negative index must not be turned into a huge unsigned one; it counts as outside, as does
    // an index equal to the size.
    EXPECT_EQ(SundriesFunc::SafeGet(texts, -1), "");
}

TEST_F(SceneObjectsTest, SearchesGoByNameAndActivity) {
    m_deep->AddComponent<Mark>();
    m_second->AddComponent<Mark>();
    EXPECT_EQ(MathEx::GetBoneTransform(*m_root, "tITLE"), m_deep);
    // This changes the children's own flags, not First's, so Title itself becomes inactive.
    SetChildrenActive(*m_first, false);
    EXPECT_FALSE(m_deep->IsActiveSelf());
    // The spelling is exact here, so only the inactivity can be why nothing is found.
    // GetComponentsAll does find inactive objects unless it is told ActiveOnly.
    EXPECT_FALSE(MathEx::GetBoneTransform(*m_root, "Title"));
    EXPECT_EQ(SundriesFunc::GetComponentsAll<Mark>(*m_root, "Title").size(), 1u);
    EXPECT_TRUE(SundriesFunc::GetComponentsAll<Mark>(*m_root, "Title", engine::Search::ActiveOnly).empty());
    // The only Mark on the way up is on Title itself, and that one is left out.
    EXPECT_FALSE(SundriesFunc::GetComponentInParent<Mark>(m_deep, SundriesFunc::IncludeMine::No));
}

TEST_F(SceneObjectsTest, WhatIsDrawnBelowAnObjectIsHiddenAndShownTogether) {
    const Ref<engine::MeshRenderer> inner = m_deep->AddComponent<engine::MeshRenderer>();
    const Ref<engine::MeshRenderer> other = m_second->AddComponent<engine::MeshRenderer>();
    // The renderers have to be found even though the object above them is switched off.
    m_first->SetActive(false);
    const Ref<ObjectActiveDeactiveImp> all = m_first->AddComponent<ObjectActiveDeactiveImp>();
    all->OnDeactive();
    EXPECT_FALSE(inner->IsEnabled());
    EXPECT_TRUE(other->IsEnabled());
    all->OnActive();
    EXPECT_TRUE(inner->IsEnabled());
}

TEST_F(SceneObjectsTest, ARectanglesCornersAreCountedWhereTheCameraShowsThem) {
    using namespace RectTransformExtensions;
    const Ref<engine::Camera> camera = m_root->AddComponent<engine::Camera>();
    // Without perspective the depth of 10 doesn't change the proportions, so a size of 2 by 1 is
    // shown twice as wide as high.
    camera->SetProjection(engine::Projection::Orthographic);
    engine::CanvasRect& rect = engine::CanvasRect::Of(*m_second);
    rect.SetSizeDelta({2, 1});
    m_second->SetPosition({0, 0, 10});
    const engine::Rect shown = GetScreenPointBounds(rect, *camera);
    EXPECT_NEAR(shown.width, 2 * shown.height, 0.01f);
    EXPECT_GT(shown.height, 0.0f);
    const engine::Vector3 last = GetLastCornerScreenPoint(rect, *camera);
    EXPECT_NEAR(last.x, shown.Right(), 0.01f);
    EXPECT_NEAR(last.y, shown.Bottom(), 0.01f);

    // Bounds are derived from the measured rectangle: one pixel larger all round holds 4 corners,
    // half the width holds the 2 on one side, half of both holds 1. Bounds one pixel smaller all
    // round hold none, and then the rectangle counts as not visible although it covers them.
    const struct {
        engine::Rect bounds;
        int corners;
    } cases[] = {
        {{shown.x - 1, shown.y - 1, shown.width + 2, shown.height + 2}, 4},
        {{shown.x - 1, shown.y - 1, shown.width / 2, shown.height + 2}, 2},
        {{shown.x - 1, shown.y - 1, shown.width / 2, shown.height / 2}, 1},
        {{shown.x + 1, shown.y + 1, shown.width - 2, shown.height - 2}, 0},
    };
    for (const auto& [bounds, corners] : cases) {
        EXPECT_EQ(GetCountCornersVisibleFrom(rect, bounds, *camera), corners);
        EXPECT_EQ(IsVisibleFrom(rect, bounds, *camera), corners > 0);
        EXPECT_EQ(IsFullyVisibleFrom(rect, bounds, *camera), corners == 4);
    }
}

TEST_F(SceneObjectsTest, ASavedDictionaryKeepsTheLaterValueOfAKey) {
    const Ref<Prices> prices = new Prices();
    prices->OnLoaded();
    // Three saved pairs become two entries, as the second "tea" replaces the first.
    EXPECT_EQ(prices->count(), 2);
    EXPECT_EQ(prices->dictionary.at("tea"), 3);
}
