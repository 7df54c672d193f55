/*
 * Compares two ways of getting a copy of an effect: instantiating its template, and taking a copy
 * from the pool and giving it back. Both are timed in batches by the same helper, with the
 * cleaning up left out. The time of plain copying then sets the limit for the pool, so the check
 * doesn't depend on the speed of the machine.
 */
#include "bench/Bench.h"

#include "assets/pools/ObjectPoolMng.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"

using engine::GameObject;
using engine::Ref;

namespace {

/// A part of an effect: a few saved fields and the usual steps.
class EffectPart : public game::ComponentEx {
    ENGINE_CLASS(EffectPart, game::ComponentEx)

public:
    float m_duration = 1.5f;
    std::string m_attachedTo = "a bone whose name needs memory of its own";
    engine::Vector3 m_offset{1, 2, 3};

protected:
    void OnFrame() override {}
};

CLASS_TABLE(EffectPart, FIELD(m_duration), FIELD(m_attachedTo), FIELD(m_offset))

Ref<GameObject> MakeEffect(int objects, int partsEach) {
    const Ref<GameObject> effect = GameObject::Make("Effect");
    for (int index = 0; index < objects; ++index) {
        // The root is the first of the `objects`, so 21 with 2 parts each makes a root, 20
        // children and 42 components.
        const Ref<GameObject> object = index == 0 ? effect : GameObject::Make("Part", effect);
        for (int part = 0; part < partsEach; ++part)
            object->AddComponent<EffectPart>();
    }
    return effect;
}

constexpr int Copies = 100;

/// Seconds for one call of `work`, at best; what `tidy` does after each run isn't counted.
template <class Work, class Tidy>
double BestSeconds(Work&& work, Tidy&& tidy) {
    // Starting from 1 second for a batch, the result can't exceed 10 ms a call.
    double best = 1.0;
    for (int run = 0; run < 50; ++run) {
        const double start = engine::Clock::RealSinceStart();
        for (int call = 0; call < Copies; ++call)
            work();
        // The least of 50 runs is the one that other work on the machine has disturbed least.
        best = std::min(best, engine::Clock::RealSinceStart() - start);
        tidy();
    }
    return best / Copies;
}

} // namespace

void MeasurePools() {
    const std::string name = "a pooled copy of 21 objects with 42 components, taken and given back";
    if (!bench::IsWanted(name)) return;

    engine::Engine frames;
    game::ObjectPoolMng& pools = game::ObjectPoolMng::Instance();
    pools.InitializeActiveScenePool();
    const Ref<GameObject> effect = MakeEffect(21, 2);

    std::vector<Ref<GameObject>> copies;
    // clear() keeps the capacity, so no push_back in a timed batch has to reallocate.
    copies.reserve(Copies);
    const double copying = BestSeconds([&] { copies.push_back(engine::Instantiate(effect)); },
                                       [&] {
                                           for (const Ref<GameObject>& copy : copies)
                                               engine::DestroyNow(copy);
                                           copies.clear();
                                           frames.RunFrame();
                                       });

    pools.Instantiate(effect);
    frames.RunFrame(); // a copy can go back once it has had its first frame
    const double pooling =
        BestSeconds([&] { pools.Instantiate(effect)->GetComponent<game::ObjectPoolComponent>()->PoolDestroy(); },
                    [&] { frames.RunFrame(); });

    // The pool may take a fifth of the time of a copy: if copying takes 100 us, the limit is 20
    // us.
    bench::Value(name, "us", bench::InUnit(pooling, "us"), {.atMost = bench::InUnit(copying / 5, "us")});
    bench::Value("copying its template", "us", bench::InUnit(copying, "us"));
}
