/*
 * Checks how a BoundEvent calls its listeners and how a Ref behaves once its object is gone.
 * Bindings name a method by text and may fix its argument; listeners added in code receive the
 * event's own. Target's methods write what they received through Note, TakeSteps hands those notes
 * over, and TakeErrors does the same for errors that the event caught and didn't pass on to its
 * caller.
 */
#include "engine/classes/EnumTable.h"
#include "tests/engine/objects/Recorder.h"

#include <unordered_set>

using namespace engine;

// The values have gaps, so 5 is a number without a member: it is written as "5", while 8 has the
// name "Dark".
enum class Shade { Light = 3, Dark = 8 };
ENGINE_ENUM(Shade)
ENUM_TABLE(Shade, MEMBER(Light), MEMBER(Dark))

namespace {

class Target : public Component {
    ENGINE_CLASS(Target, Component)

public:
    void Take() { Note("nothing"); }
    void TakeInt(int value) { Note("int " + std::to_string(value)); }
    void TakeShort(uint16_t value) { Note("short " + std::to_string(value)); }
    void TakeFloat(float value) { Note("float " + std::to_string(value)); }
    void TakeBool(bool value) { Note(value ? "yes" : "no"); }
    void TakeText(const std::string& value) { Note("text " + value); }
    void TakeShade(Shade value) { Note("shade " + EnumText(value)); }
    void TakeTarget(Ref<Target> value) { Note(value ? "target" : "no target"); }
    void Fail(int) { throw Error("on purpose"); }
};
CLASS_TABLE(Target, METHOD(Take), METHOD(TakeInt), METHOD(TakeShort), METHOD(TakeFloat), METHOD(TakeBool),
            METHOD(TakeText), METHOD(TakeShade), METHOD(TakeTarget), METHOD(Fail))

class EventTest : public ObjectsTest {
protected:
    Ref<Target> m_target = GameObject::Make("Target")->AddComponent<Target>();
};

TEST_F(EventTest, ATemplatesListenersGetTheirFixedArgumentOrTheEvents) {
    struct Case {
        const char* method;
        FixedArgument argument;
        const char* noted; ///< none for an error
    };
    // An empty argument passes on the event's 7; a fixed one is converted to the parameter's type,
    // so the integer 2 arrives as 2.000000. What doesn't fit is an error: 0.5 for an int, an
    // unknown member name, an object that is no Target, or the event's int for a text.
    const Case cases[] = {{"TakeInt", {}, "int 7"},
                          {"TakeInt", int64_t{-3}, "int -3"},
                          {"TakeShort", int64_t{65535}, "short 65535"},
                          {"TakeFloat", int64_t{2}, "float 2.000000"},
                          {"TakeFloat", 0.5, "float 0.500000"},
                          {"TakeBool", true, "yes"},
                          {"TakeText", std::string("a"), "text a"},
                          {"TakeShade", std::string("Dark"), "shade Dark"},
                          {"TakeShade", int64_t{5}, "shade 5"},
                          {"TakeTarget", Ref<Object>(m_target), "target"},
                          {"TakeTarget", Ref<Object>(), "no target"},
                          {"Take", {}, "nothing"},
                          {"TakeShade", std::string("Purple"), nullptr},
                          {"TakeTarget", Ref<Object>(&m_target->Owner()), nullptr},
                          {"TakeInt", 0.5, nullptr},
                          {"TakeText", {}, nullptr},
                          {"Missing", {}, nullptr},
                          {"Fail", {}, nullptr}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.method);
        BoundEvent<int> event;
        // The binding without a target is skipped without an error, and the last one shows that a
        // failed case doesn't stop those after it.
        event.SetBindings({{m_target, one.method, one.argument}, {Ref<Object>(), "Take", {}}, {m_target, "Take", {}}});
        event.Call(7);
        EXPECT_EQ(TakeSteps(), one.noted ? (Steps{one.noted, "nothing"}) : Steps{"nothing"});
        const Steps errors = TakeErrors();
        ASSERT_EQ(errors.size(), one.noted ? 0u : 1u);
        if (!one.noted) EXPECT_NE(errors[0].find(std::string("Target.") + one.method), std::string::npos) << errors[0];
    }
}

TEST_F(EventTest, ListenersAreRemovedByEqualityAndCalledAsTheyWere) {
    BoundEvent<int> event;
    event.SetBindings({{m_target, "Take", {}}});
    event.Add<&Target::TakeInt>(m_target.Get());
    event.Add<&Target::TakeInt>(m_target.Get());
    event.Remove<&Target::TakeInt>(m_target.Get());
    // Fail was never added, so removing it changes nothing. Of the two equal TakeInt listeners one
    // is left, and the binding isn't touched.
    event.Remove<&Target::Fail>(m_target.Get());
    EXPECT_EQ(event.AddedCount(), 1u);
    EXPECT_EQ(event.Bindings().size(), 1u);

    // It takes the others away, adds one and destroys an owner: only what is destroyed isn't called.
    const Ref<Target> other = GameObject::Make("Other")->AddComponent<Target>();
    const Callback<int> changes(m_target, [&](int) {
        event.RemoveAll();
        event.Add<&Target::TakeInt>(m_target.Get());
        DestroyNow(other);
    });
    event.Add(changes);
    event.Add<&Target::TakeInt>(other.Get());
    event.Add(Callback<int>([](int) { throw Error("on purpose"); }));
    event.Add<&Target::Fail>(m_target.Get());
    event.Add(Callback<int>([](int value) { Note("last " + std::to_string(value)); }));
    event.Call(1);
    // The call works through the listeners it began with: the TakeInt that changes adds waits for
    // the next call, while removed ones still get their turn. The two errors are the throwing
    // lambda's and Fail's, in that order.
    EXPECT_EQ(TakeSteps(), (Steps{"nothing", "int 1", "last 1"}));
    const Steps errors = TakeErrors();
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_NE(errors[1].find("Target"), std::string::npos) << errors[1];
    // RemoveAll spared the binding, so it answers again, followed by the one TakeInt that changes
    // added.
    event.Call(2);
    EXPECT_EQ(TakeSteps(), (Steps{"nothing", "int 2"}));
    event.Remove(changes);
    EXPECT_EQ(event.AddedCount(), 1u);
}

TEST_F(EventTest, ReferencesReadAsAbsentOnceTheirObjectIsDestroyed) {
    const Ref<Target> kept = m_target;
    const Ref<Target> never;
    const int32_t id = kept->InstanceId();
    // The hash must not depend on whether the object lives, or the lookup after its destruction
    // could miss.
    std::unordered_set<Ref<Target>> found{kept};
    EXPECT_NE(kept, never);
    DestroyNow(kept);
    EXPECT_FALSE(kept);
    // A reference to a destroyed object equals one that was never set; WasSet tells them apart.
    EXPECT_TRUE(kept.WasSet());
    EXPECT_EQ(kept, nullptr);
    EXPECT_EQ(kept, never);
    EXPECT_EQ(kept.Get(), nullptr);
    EXPECT_TRUE(found.contains(kept));
    // Another object in the same slot is another object.
    const Ref<Target> next = GameObject::Make("Next")->AddComponent<Target>();
    EXPECT_FALSE(kept);
    EXPECT_NE(next->InstanceId(), id);
    // Going through a dead reference throws and doesn't call the method, and the error still names
    // the class.
    try {
        kept->Take();
        FAIL();
    } catch (const AbsentObjectError& error) {
        EXPECT_NE(std::string(error.what()).find("Target"), std::string::npos);
    }
    EXPECT_EQ(Ref<Component>(next), next);
    EXPECT_EQ(next->As<Recorder>(), nullptr);
    EXPECT_EQ(Ref<Object>(next)->As<Target>(), next.Get());
}

} // namespace
