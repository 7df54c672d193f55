/*
 * Sets the engine's cost for components, routines and copies of objects beside plain C++ that does
 * the least comparable work. Each measurement builds its own Engine and its objects, lets the
 * clock run over frames or copies, and then times the plain counterpart. Only the engine's figures
 * have limits; the plain ones show how much of the time the machine itself needs. As each Engine
 * is local to its function, it is gone before the next measurement begins.
 */
#include "bench/Bench.h"

#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"

#include <memory>
#include <string>
#include <vector>

using namespace engine;

namespace {

class EmptyStep : public Component {
    ENGINE_CLASS(EmptyStep, Component)

public:
    // Never returns: whenever it is resumed, it goes round the loop once and suspends again, so a
    // frame pays for one resumption and nothing else.
    Routine WaitForEver() {
        while (true)
            co_await NextFrame();
    }

protected:
    void OnFrame() override {}
};

CLASS_TABLE(EmptyStep)

/// What a plain loop over objects of different classes costs: one virtual call each.
struct PlainStep {
    virtual ~PlainStep() = default;
    virtual void OnFrame() { bench::Keep(*this); }
};

class SavedPart : public Component {
    ENGINE_CLASS(SavedPart, Component)

public:
    int m_count = 3;
    float m_speed = 1.5f;
    // At 36 characters it is too long for the buffer inside a string of the common standard
    // libraries, so each copy has to allocate.
    std::string m_title = "A title that needs memory of its own";
    Ref<SavedPart> m_next;
    Vector3 m_offset{1, 2, 3};
};

// PlainPart mirrors these five fields. A field added to one of the two belongs in the other as
// well, or their figures can't be compared.
CLASS_TABLE(SavedPart, FIELD(m_count), FIELD(m_speed), FIELD(m_title), FIELD(m_next), FIELD(m_offset))

/// The same content copied by hand, as the least that a copy can cost.
struct PlainPart {
    int count = 3;
    float speed = 1.5f;
    std::string title = "A title that needs memory of its own";
    PlainPart* next = nullptr;
    Vector3 offset{1, 2, 3};
};

// One root and 20 children with two parts each make 42 components. The benchmark's name in
// MeasureCopies spells out both numbers and doesn't follow a change here.
constexpr int TemplateObjects = 21;
constexpr int PartsEach = 2;

void MeasureFrames(int count) {
    Engine frames;
    for (int index = 0; index < count; ++index)
        GameObject::Make("Object")->AddComponent<EmptyStep>();
    // Lets the new components get through their first frames before the clock runs.
    frames.RunFrames(2);

    std::vector<std::unique_ptr<PlainStep>> plain;
    for (int index = 0; index < count; ++index)
        plain.push_back(std::make_unique<PlainStep>());

    const std::string name = std::to_string(count) + " components with an empty step";
    const double per = count;
    // The limit is for one component: 10,000 at 4 ns allow a frame of 40 us, and 50,000 at 6 ns
    // one of 300 us.
    bench::Figure(name + ", each", "ns", [&] { frames.RunFrame(); }, {.per = per, .atMost = count > 10'000 ? 6 : 4});
    bench::Figure(name + ", plain loop", "ns",
                  [&] {
                      for (const auto& step : plain)
                          step->OnFrame();
                  },
                  {.per = per});
}

void MeasureRoutines() {
    constexpr int Count = 10'000;
    Engine frames;
    const Ref<EmptyStep> owner = GameObject::Make("Runner")->AddComponent<EmptyStep>();
    // All the routines belong to one component, so that the frame's time is spent on routines and
    // not on their owners.
    for (int index = 0; index < Count; ++index)
        owner->StartRoutine(owner->WaitForEver());
    frames.RunFrames(2);

    std::vector<std::unique_ptr<PlainStep>> plain;
    for (int index = 0; index < Count; ++index)
        plain.push_back(std::make_unique<PlainStep>());

    bench::Figure("10000 routines that wait for the next frame, each", "ns", [&] { frames.RunFrame(); },
                  {.per = Count, .atMost = 10});
    bench::Figure("10000 routines that wait for the next frame, plain loop", "ns",
                  [&] {
                      for (const auto& step : plain)
                          step->OnFrame();
                  },
                  {.per = Count});
}

void MeasureCopies() {
    Engine frames;
    const Ref<GameObject> source = GameObject::Make("Template");
    source->SetActive(false);
    Ref<SavedPart> last = source->AddComponent<SavedPart>();
    // The root's second part stays out of the chain, since last still points to the first. The 40
    // parts of the children each refer to the part before them, so a copy has 40 references to
    // deal with.
    last->Owner().AddComponent<SavedPart>();
    for (int index = 1; index < TemplateObjects; ++index) {
        const Ref<GameObject> child = GameObject::Make("Child", source);
        for (int part = 0; part < PartsEach; ++part) {
            const Ref<SavedPart> next = child->AddComponent<SavedPart>();
            next->m_next = last;
            last = next;
        }
    }

    constexpr int Copies = 200;
    const std::string name = "copying 21 objects with 42 components";
    if (!bench::IsWanted(name)) return;
    std::vector<Ref<GameObject>> copies;
    // Room for a whole round, so that the vector doesn't grow while the clock runs.
    copies.reserve(Copies);
    const double seconds = bench::SecondsBetweenTidying(
        Copies,
        [&] {
            copies.push_back(Instantiate(source));
            copies.back()->SetActive(true);
        },
        [&] {
            // Destroys the copies before letting go of the references, then runs a frame, so that
            // a round doesn't begin with the objects of the last one.
            for (const Ref<GameObject>& copy : copies)
                DestroyNow(copy);
            copies.clear();
            frames.RunFrame();
        });
    bench::Value(name, "us", bench::InUnit(seconds, "us"), {.atMost = 15});

    const std::vector<PlainPart> plainSource(TemplateObjects * PartsEach);
    std::vector<std::unique_ptr<PlainPart>> plainCopies;
    plainCopies.reserve(Copies * plainSource.size());
    const double plainSeconds = bench::SecondsBetweenTidying(
        Copies,
        [&] {
            for (const PlainPart& part : plainSource)
                plainCopies.push_back(std::make_unique<PlainPart>(part));
        },
        [&] { plainCopies.clear(); });
    bench::Value(name + ", plain loop over the components", "us", bench::InUnit(plainSeconds, "us"));
}

} // namespace

void MeasureObjects() {
    MeasureFrames(10'000);
    MeasureFrames(50'000);
    MeasureRoutines();
    MeasureCopies();
}
