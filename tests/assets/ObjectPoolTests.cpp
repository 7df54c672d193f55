/*
 * Checks the pools behind SundriesFunc::Instantiate and its Destroy calls: copies go back instead
 * of dying, and the next request gets them again. Two small components write each step they go
 * through into one shared text, and TakeSteps reads and empties it, so a test can compare the
 * exact order of steps. A pool goes by the name of its template and grows when no idle copy is
 * left. The tests follow a copy through taking, first frame, return and reuse, then turn to what
 * ends a pool and to what holds on to a copy.
 */
#include "assets/bundles/DontDestroyManager.h"
#include "assets/pools/HeldCopy.h"
#include "assets/pools/ObjectPoolMng.h"
#include "core/ClassPool.h"
#include "core/scene/EngineEventListener.h"
#include "core/scene/SceneObjects.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"

#include <gtest/gtest.h>

using namespace game;
using engine::GameObject;
using engine::Ref;

namespace {

// Spark and Glow both write here. A test must empty it with TakeSteps before the part that it
// checks, or earlier steps show up there.
std::string g_steps;

// Stands for a component that knows pools: as a ComponentEx it gets OnDestroy at each return,
// though its object lives on.
class Spark : public ComponentEx {
    ENGINE_CLASS(Spark, ComponentEx)

protected:
    void OnCreate() override {
        ComponentEx::OnCreate();
        g_steps += "create ";
    }
    void OnFirstFrame() override {
        ComponentEx::OnFirstFrame();
        g_steps += "first ";
    }
    void OnFrame() override { g_steps += "frame "; }
    void OnDestroy() override {
        g_steps += "destroy ";
        // The tests expect a single "destroy " for a return, so a call from within the step must
        // not start it anew.
        SundriesFunc::DestroyImmediate(this); // already under way
    }
};
CLASS_TABLE(Spark)

/// Knows nothing of pools.
class Glow : public engine::Component {
    ENGINE_CLASS(Glow, engine::Component)

protected:
    // Writes the name of its object, so that the steps of a parent and its child can be told
    // apart.
    void OnCreate() override { g_steps += Name() + ".create "; }
    void OnFirstFrame() override { g_steps += Name() + ".first "; }
    void OnDestroy() override { g_steps += Name() + ".destroy "; }
};
CLASS_TABLE(Glow)

std::string TakeSteps() {
    return std::exchange(g_steps, {});
}

class ObjectPoolTest : public testing::Test {
protected:
    // The steps of the template itself are thrown away, so each test starts with an empty text.
    // The odd position lets a test see whether a reused copy is put back to where the template
    // stands.
    ObjectPoolTest() {
        m_pools.InitializeActiveScenePool();
        m_template = GameObject::Make("Hit");
        m_template->AddComponent<Spark>();
        m_template->SetLocalPosition({1, 2, 3});
        TakeSteps();
    }
    // Makes a pool for the template if there is none yet, so a test needs no Allocation first.
    Ref<GameObject> Take() { return SundriesFunc::Instantiate(m_template); }

    // Stands before the template because members are made in this order and destroyed in reverse,
    // and objects need a living engine.
    engine::Engine m_engine;
    ObjectPoolMng& m_pools = ObjectPoolMng::Instance();
    Ref<GameObject> m_template;
};

} // namespace

TEST_F(ObjectPoolTest, StepsRunAgainForACopyTakenAgain) {
    m_pools.Allocation(m_template, 1, ObjectPoolMng::Source::TakenOver);
    TakeSteps();
    const Ref<GameObject> copy = Take();
    // A pooled copy goes through the same steps as a new object: create when it is taken, first
    // with the next frame.
    EXPECT_EQ(TakeSteps(), "create ");
    EXPECT_EQ(copy->Name(), "Hit");
    EXPECT_EQ(copy->Parent(), m_pools.rootActiveScene());
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), "first frame ");

    // Moves the copy so that the check further down can see its position being reset when it is
    // taken again.
    copy->SetPosition({9, 9, 9});
    SundriesFunc::DestroyImmediate(copy);
    EXPECT_EQ(TakeSteps(), "destroy ");
    EXPECT_FALSE(copy->IsActive());
    // An idle copy is inactive, and frames pass it by.
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), "");

    // Given back and taken again within a frame, it still has one first frame.
    Take();
    // The pool holds one copy, so the request above handed out the same object that is given back
    // here.
    SundriesFunc::DestroyImmediate(copy);
    EXPECT_EQ(Take(), copy);
    EXPECT_EQ(copy->LocalPosition(), engine::Vector3(1, 2, 3));
    // Two uses began but just one is left when the frame comes, and it gets one "first ".
    EXPECT_EQ(TakeSteps(), "create destroy create ");
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), "first frame ");
}

TEST_F(ObjectPoolTest, ACopyMayBeHandedOutInItsPlace) {
    const engine::Quaternion turn = engine::Quaternion::Euler(0, 90, 0);
    // The first pass gets a copy that is new to the test and the second comes after a return.
    // Neither the template's position nor that of the earlier use may show.
    for (int use = 0; use < 2; ++use) {
        const Ref<GameObject> copy = m_pools.Instantiate(m_template, {4, 5, 6}, turn, 1);
        EXPECT_EQ(std::pair(copy->Position(), copy->Rotation()), std::pair(engine::Vector3(4, 5, 6), turn));
        m_engine.RunFrame();
        SundriesFunc::DestroyImmediate(copy);
    }
    // Without a template there is nothing to copy, and the answer is an empty reference.
    EXPECT_FALSE(m_pools.Instantiate(nullptr, {}, turn, 1));
}

TEST_F(ObjectPoolTest, ReturnBeforeTheFirstFrameWaitsForIt) {
    const Ref<GameObject> copy = Take();
    SundriesFunc::DestroyImmediate(copy);
    // The copy hasn't had its first frame, so the return is put off and it stays active. Code that
    // needs it gone at once can't rely on DestroyImmediate here.
    EXPECT_TRUE(copy->IsActive());
    m_engine.RunFrame();
    EXPECT_FALSE(copy->IsActive());
    EXPECT_EQ(m_pools.GetRemainCapacity("Hit"), 1);
}

TEST_F(ObjectPoolTest, DelayedReturnCountsRealTimeAndEndsWithDeactivation) {
    const Ref<GameObject> copy = Take();
    const Ref<GameObject> other = Take();
    m_engine.RunFrame();
    // With a scale of 0 game time stands still, so a delay that ends proves that real time is
    // counted.
    engine::Clock::SetTimeScale(0.0f);
    SundriesFunc::Destroy(copy, 0.5f);
    SundriesFunc::Destroy(other, 0.5f);
    m_engine.RunFrame(0.3);
    SundriesFunc::Destroy(copy, 0.5f); // starts anew
    // Switching a waiting copy off gives it back on the spot, and the rest of its delay is
    // dropped.
    other->SetActive(false);
    EXPECT_EQ(m_pools.GetRemainCapacity("Hit"), 1);
    // Now 0.6 seconds have passed since the first request but just 0.3 since the second, which
    // counts. The copy goes with the next frame, at 0.6 of 0.5.
    m_engine.RunFrame(0.3);
    EXPECT_TRUE(copy->IsActive());
    m_engine.RunFrame(0.3);
    EXPECT_FALSE(copy->IsActive());
    EXPECT_EQ(m_pools.GetRemainCapacity("Hit"), 2);
}

TEST_F(ObjectPoolTest, CapacityFollowsRequestsAndLosses) {
    m_pools.Allocation(m_template, 3);
    const Ref<GameObject> lost = Take();
    const Ref<GameObject> used = Take();
    // Of three copies two are in use, so a request for one can drop just the idle one and leaves
    // 2.
    m_pools.Allocation(m_template, 1);
    EXPECT_EQ(m_pools.GetPoolCapacity("Hit"), 2) << "copies in use are never taken back";
    // Without the pool the copy is really destroyed, and the capacity shrinks with it.
    SundriesFunc::DestroyImmediate(lost, UsePool::No);
    EXPECT_EQ(m_pools.GetPoolCapacity("Hit"), 1);

    // The copy needs its first frame before it can be given back, otherwise it would still count
    // as in use below.
    m_engine.RunFrame();
    SundriesFunc::DestroyImmediate(used);
    engine::DestroyNow(used); // an idle one
    EXPECT_EQ(m_pools.GetPoolCapacity("Hit"), 0);
    // An empty pool isn't a dead end: the next request makes a new copy.
    EXPECT_TRUE(Take());
}

TEST_F(ObjectPoolTest, ResetSparesWhatIsKeptAcrossScenes) {
    const Ref<GameObject> kept = GameObject::Make("Shadow");
    m_pools.Allocation(kept, 2);
    m_pools.Allocation(m_template, 2);
    const Ref<GameObject> used = Take();
    m_engine.RunFrame();
    // The manager is given the path of an asset and the pool has the name of an object. They meet
    // in the file's name without folder and extension, here Shadow.
    DontDestroyManager::Instance().Add(DontDestroyManager::PoolType::SceneObject,
                                       "Assets/Resources/Actor/Shadow.prefab", "actors");
    m_pools.ResetPools();
    EXPECT_TRUE(m_pools.IsPoolObject("Shadow"));
    EXPECT_FALSE(m_pools.IsPoolObject("Hit"));
    // The copy was in use while its pool was removed, so there is nowhere to return to.
    SundriesFunc::DestroyImmediate(used);
    m_engine.RunFrame();
    EXPECT_FALSE(used) << "its pool is gone, so it is destroyed";

    // Ending the protection also removes the pool that was spared and lets go of the bundle.
    DontDestroyManager::Instance().Reset();
    EXPECT_FALSE(m_pools.IsPoolObject("Shadow"));
    EXPECT_FALSE(DontDestroyManager::Instance().NeedDontUnload("actors"));
}

TEST_F(ObjectPoolTest, ReleasedObjectsCountAsAbsentToTheirClass) {
    const Ref<Spark> a = Take()->GetComponent<Spark>();
    const Ref<Spark> b = Take()->GetComponent<Spark>();
    m_engine.RunFrame();
    EXPECT_FALSE(ComponentEx::CheckNullOperator(a, nullptr));
    EXPECT_FALSE(ComponentEx::CheckNullOperator(a, b));
    SundriesFunc::DestroyImmediate(a);
    // A released component still exists in its pool, but it compares equal to null. Compared with
    // one in use it is different, as before.
    EXPECT_TRUE(ComponentEx::CheckNullOperator(a, nullptr));
    EXPECT_FALSE(ComponentEx::CheckNullOperator(a, b));
    SundriesFunc::DestroyImmediate(b);
    // Both are released now and count as null, so they are equal although they are two objects.
    EXPECT_TRUE(ComponentEx::CheckNullOperator(a, b));
    engine::DestroyNow(&b->Owner());
    EXPECT_FALSE(ComponentEx::CheckNullOperator(b, nullptr));
}

TEST_F(ObjectPoolTest, StepsReachEveryComponentOfTheCopy) {
    const Ref<GameObject> source = GameObject::Make("Torch");
    source->AddComponent<ComponentEx>();
    source->AddComponent<Glow>();
    // The child has nothing that knows pools, so its steps can come just from the pool component
    // at the root of the copy.
    GameObject::Make("Plain", source)->AddComponent<Glow>();
    TakeSteps();
    m_pools.Allocation(source, 1, ObjectPoolMng::Source::TakenOver);
    m_template->SetActive(false);
    EXPECT_EQ(TakeSteps(), "Torch.create Plain.create Torch.destroy ");
    // The pool can also be asked by name, without the template at hand.
    const Ref<GameObject> copy = m_pools.Instantiate("Torch");
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), "Torch.create Plain.create Torch.first Plain.first ");

    SundriesFunc::DestroyImmediate(copy);
    EXPECT_EQ(TakeSteps(), "") << "a return releases ComponentEx components alone";
    EXPECT_EQ(m_pools.Instantiate("Torch"), copy);
    m_engine.RunFrame();
    // Glow goes through create and first again with no destroy in between, so a component that
    // isn't a ComponentEx must bear being created several times.
    EXPECT_EQ(TakeSteps(), "Torch.create Plain.create Torch.first Plain.first ");
    EXPECT_EQ(m_pools.GetPoolCapacity("Torch"), 1);
}

/// The one that hung there may serve somebody else while the copy that it hung on lies in its pool.
TEST_F(ObjectPoolTest, WhatHangsOnACopyFromAnotherPoolIsNoPartOfIt) {
    const Ref<GameObject> copy = Take();
    const Ref<GameObject> source = GameObject::Make("Torch");
    source->AddComponent<Glow>();
    const Ref<GameObject> torch = SundriesFunc::Instantiate(source);
    torch->SetParent(copy);
    // UpdateComponent looks at what belongs to the copy, and it is called just while the torch
    // hangs there.
    copy->GetComponent<ObjectPoolComponent>()->UpdateComponent();
    torch->SetParent(m_pools.rootActiveScene());
    // The torch has its own first frame here, so a step of its name after TakeSteps could come
    // just from the copy.
    m_engine.RunFrame();
    SundriesFunc::DestroyImmediate(copy);
    TakeSteps();
    Take();
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps().find("Torch"), std::string::npos);
}

TEST_F(ObjectPoolTest, AHoldEndsWithTheUseThatItWasTakenOf) {
    const Held<Spark> first = Take()->GetComponent<Spark>();
    m_engine.RunFrame();
    EXPECT_TRUE(first);
    // The component still exists after the return, but the hold is on one use of it and so ends
    // here.
    SundriesFunc::DestroyImmediate(&first->Owner());
    EXPECT_FALSE(first);
    const Held<Spark> second = Take()->GetComponent<Spark>();
    // The new use doesn't bring the old hold back to life, even when the pool hands out the same
    // copy.
    EXPECT_TRUE(second && !first);

    // An object from no pool can be held too, and that hold ends when the object is destroyed.
    const HeldCopy plain = GameObject::Make("Plain");
    EXPECT_TRUE(plain);
    engine::DestroyNow(plain.Get());
    EXPECT_FALSE(plain);
}

TEST_F(ObjectPoolTest, AReturnIsNoDestructionToAnEventListener) {
    const Ref<GameObject> copy = Take();
    const Ref<EngineEventListener> listener = copy->AddComponent<EngineEventListener>();
    // Reaches the listener's fields by name through its class table. What comes back has no type,
    // so each cast must name the type that the field really has.
    const auto field = [&](const char* name) { return listener->GetClass().FindField(name)->In(listener.Get()); };
    static_cast<std::vector<EngineEventType>*>(field("eventType"))->push_back(EngineEventType::OnDestruction);
    int calls = 0;
    static_cast<engine::BoundEvent<>*>(field("onEvent"))->Add(engine::Callback<>([&] { ++calls; }));
    // The listener was added after the copy was made, so the pool component has to look through
    // its object again to know of it.
    copy->GetComponent<ObjectPoolComponent>()->UpdateComponent();
    m_engine.RunFrame();
    SundriesFunc::DestroyImmediate(copy);
    EXPECT_EQ(calls, 0);
    // A real destruction raises the event, and the count of 1 shows that the earlier return
    // didn't.
    engine::DestroyNow(copy);
    EXPECT_EQ(calls, 1);
}

TEST_F(ObjectPoolTest, APoolWhoseTemplateDiedMakesWayWithAllItsCopies) {
    m_pools.Allocation(m_template, 2);
    engine::DestroyNow(m_template);
    m_template = GameObject::Make("Hit");
    // The new template has the same name but no Spark, so a copy with one would have come from the
    // old pool.
    EXPECT_FALSE(Take()->GetComponent<Spark>());
    // One child is left under the root, so the old pool went together with its idle copies.
    EXPECT_EQ(ObjectPoolMng::rootHierarchy()->ChildCount(), 1u);
}

TEST_F(ObjectPoolTest, FlushSparesPoolsInUse) {
    // The copy that InstantiateOnly gives doesn't count as one in use, so this pool may be
    // flushed, while the one that lent a copy to Take stays.
    EXPECT_TRUE(m_pools.InstantiateOnly(GameObject::Make("Shadow"), 0));
    EXPECT_TRUE(m_pools.IsRemainPool("Shadow"));
    Take();
    m_pools.FlushPools();
    EXPECT_FALSE(m_pools.IsPoolObject("Shadow"));
    EXPECT_TRUE(m_pools.IsPoolObject("Hit"));
}

TEST_F(ObjectPoolTest, ADelayBelowZeroDestroysAtOnce) {
    // The template belongs to no pool, so this is a real destruction, and no frame is needed for
    // it.
    SundriesFunc::Destroy(m_template, -1.0f);
    EXPECT_FALSE(m_template);
}

TEST(ClassPoolTest, RecordsComeBackAsTheyWereUntilThePoolsAreCleared) {
    using Pool = ClassPoolGenerator<engine::Vector2>;
    const auto first = Pool::Get();
    first->x = 3.0f;
    Pool::Release(first);
    // The record still has the 3 from its last use: Get doesn't reset it, so whoever takes one
    // must set the fields it reads.
    EXPECT_EQ(Pool::Get()->x, 3.0f);
    // The Get above took the record out again, so giving it back a second time is in order. After
    // ClearLeaks a new one comes, with x at 0.
    Pool::Release(first);
    ClassPoolCleaner::ClearLeaks();
    EXPECT_EQ(Pool::Get()->x, 0.0f);
}
