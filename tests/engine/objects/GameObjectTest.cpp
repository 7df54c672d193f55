/*
 * Checks the object tree: the order of siblings, places relative to a parent, the search for
 * components, and messages sent by method name. Lookups follow the order of the children, and an
 * inactive object hides what lies below it from searches limited to active ones. Polite joins a
 * component class with a plain interface and an overloaded method, which the searches and messages
 * then have to find.
 */
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

// A plain C++ interface without a class table; FindInterface gets to it through a component that
// derives from it.
struct Greeter {
    virtual ~Greeter() = default;
    virtual std::string Greet() const = 0;
};

class Polite : public Recorder, public Greeter {
    ENGINE_CLASS(Polite, Recorder)

public:
    std::string Greet() const override { return "Good day"; }
    void Heard() { Note("heard"); }
    void Heard(const std::string& text) { Note("heard " + text); }
    void Touch(Ref<Component> other) { Note("touched by " + other->Name()); }
};
// Heard has two forms, so each entry spells out the return and argument types to pick one.
CLASS_TABLE(Polite, OVERLOAD(Heard, void), OVERLOAD(Heard, void, const std::string&), METHOD(Touch))

class GameObjectTest : public ObjectsTest {
protected:
    static std::string NamesOf(const std::vector<Ref<GameObject>>& objects) {
        std::string names;
        for (const Ref<GameObject>& object : objects)
            names += object->Name();
        return names;
    }
    // Rotating in floats leaves small errors, so places are compared by distance and not exactly.
    static void ExpectNear(const Vector3& actual, const Vector3& expected) {
        EXPECT_LT(Distance(actual, expected), 1e-5f) << actual.x << ", " << actual.y << ", " << actual.z;
    }
};

TEST_F(GameObjectTest, KeepsTheOrderOfItsTree) {
    const Ref<GameObject> root = GameObject::Make("root");
    std::map<std::string, Ref<GameObject>> made;
    for (const char* name : {"a", "b", "c", "d"})
        made[name] = GameObject::Make(name, root);
    const auto deep = GameObject::Make("d", made["b"]);
    // The search goes down into b before it looks at b's later sibling, so it finds the deeper d;
    // a path names each level and finds the direct child.
    EXPECT_EQ(root->FindByName("d"), deep);
    EXPECT_EQ(root->FindByPath("d"), made["d"]);
    EXPECT_EQ(root->FindByPath("b/d"), deep);
    EXPECT_EQ(root->FindByPath("b/e"), nullptr);
    made["b"]->SetActive(false);
    EXPECT_EQ(root->FindByName("d", Search::ActiveOnly), made["d"]);

    made["a"]->SetSiblingIndex(2);
    EXPECT_EQ(NamesOf(root->Children()), "bcad");
    // Indices out of range are clamped: bcad becomes dbca with -1, then dcab with 99.
    made["d"]->SetSiblingIndex(-1);
    made["b"]->SetSiblingIndex(99);
    EXPECT_EQ(NamesOf(root->Children()), "dcab");
    EXPECT_EQ(made["a"]->SiblingIndex(), 2);
    DestroyNow(made["c"]);
    EXPECT_EQ(made["a"]->SiblingIndex(), 1);
    EXPECT_EQ(Ref<GameObject>(new GameObject)->SiblingIndex(), -1);
    // An object can't go below its own child, and with c gone the last of the three children has
    // index 2.
    EXPECT_THROW(root->SetParent(made["a"]), Error);
    EXPECT_THROW(root->Child(3), Error);
}

TEST_F(GameObjectTest, ReparentingKeepsTheWorldPlaceOrTheNumbers) {
    const Ref<GameObject> parent = GameObject::Make("parent");
    parent->SetPosition({10, 0, 0});
    parent->SetLocalEulerAngles({0, 90, 0});
    parent->SetLocalScale({2, 2, 2});
    const Ref<GameObject> child = GameObject::Make("child");
    child->SetPosition({1, 2, 3});
    child->SetParent(parent);
    ExpectNear(child->Position(), {1, 2, 3});
    ExpectNear(child->Forward(), Vector3::Forward());
    ExpectNear(child->WorldScale(), Vector3::One());

    // Detaching with KeepPlace::Local keeps these numbers, so they become the world position and
    // can be compared exactly.
    const Vector3 local = child->LocalPosition();
    child->SetParent(nullptr, KeepPlace::Local);
    EXPECT_EQ(child->Position(), local);
    child->SetParent(parent, KeepPlace::Local);
    // Moving the parent must show in the child's version, though nothing was set on the child. The
    // parent moves by -10 in x, so the child's 1 becomes -9.
    const uint32_t version = child->PlaceVersion();
    parent->SetPosition({0, 0, 0});
    EXPECT_NE(child->PlaceVersion(), version);
    ExpectNear(child->Position(), {-9, 2, 3});
}

TEST_F(GameObjectTest, FindsComponentsByClassAndInterface) {
    const Ref<GameObject> root = GameObject::Make("root");
    const Ref<GameObject> middle = GameObject::Make("middle", root);
    const Ref<GameObject> leaf = GameObject::Make("leaf", middle);
    const Ref<Recorder> above = root->AddComponent<Recorder>();
    const Ref<Polite> below = leaf->AddComponent<Polite>();
    EXPECT_EQ(middle->GetComponent<Recorder>(), nullptr);
    EXPECT_EQ(middle->GetComponentInChildren<Recorder>(), below);
    EXPECT_EQ(middle->GetComponentInParents<Recorder>(), above);
    EXPECT_EQ(root->GetComponentsInChildren<Recorder>(), (std::vector<Ref<Recorder>>{above, below}));
    EXPECT_EQ(leaf->FindInterface<Greeter>()->Greet(), "Good day");
    // leaf wasn't switched off itself, but lying below an inactive object is enough for the
    // default search to skip it.
    middle->SetActive(false);
    EXPECT_EQ(root->GetComponentsInChildren<Recorder>(), std::vector{above});
    EXPECT_EQ(root->GetComponentsInChildren<Polite>(Search::WithInactive), std::vector{below});
}

TEST_F(GameObjectTest, MessagesFindTheMethodForTheirArguments) {
    const Ref<GameObject> object = GameObject::Make("object");
    const Ref<Recorder> recorder = object->AddComponent<Polite>();
    TakeSteps();
    object->SendMessage("Heard");
    object->SendMessage("Heard", std::string("text"));
    object->SendMessage("Heard", 5);        // none takes a number: the one that takes nothing
    object->SendMessage("Touch", recorder); // a reference to a derived class
    object->SendMessage("OnNumber", 3);     // the base class's
    // No class has a method by this name: the call returns without a note or an exception.
    object->SendMessage("NobodyHasThis", 3);
    EXPECT_EQ(TakeSteps(), (Steps{"heard", "heard text", "heard", "touched by object", " number 3"}));
}

} // namespace
