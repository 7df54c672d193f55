/*
 * Measures how much a pool saves for an effect whose emitters own curves, lists and text. Copying
 * the template is timed first, then taking a pooled copy and giving it back at once. Each is
 * repeated in batches, with a tidying step between them that runs a frame. The first result gives
 * the second its limit.
 */
#include "bench/Bench.h"

#include "assets/pools/ObjectPoolMng.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"

using engine::GameObject;
using engine::Ref;

namespace {

/// As much as an effect's emitter has to copy: numbers, curves, lists of colours.
class Emitter : public engine::Component {
    ENGINE_CLASS(Emitter, engine::Component)

protected:
    void OnFrame() override {}

private:
    float m_duration = 1.5f;
    float m_rate = 30.0f;
    int m_mostParticles = 100;
    bool m_loops = false;
    engine::Vector3 m_speed{0, 1, 0};
    engine::Curve m_size{{{0.0f, 1.0f}, {0.5f, 2.0f}, {1.0f, 0.0f}}};
    engine::Curve m_turn{{{0.0f, 0.0f}, {1.0f, 90.0f}}};
    std::vector<engine::Color> m_colors{{1, 0.5f, 0, 1}, {1, 0, 0, 0}};
    std::vector<float> m_bursts{0.0f, 0.2f, 0.4f};
    // With 26 characters this is too long for the buffer inside std::string in the common
    // libraries, so a copy needs memory from the heap, as the vectors do.
    std::string m_sortingLayer = "Effects in front of actors";
};

CLASS_TABLE(Emitter, FIELD(m_duration), FIELD(m_rate), FIELD(m_mostParticles), FIELD(m_loops), FIELD(m_speed),
            FIELD(m_size), FIELD(m_turn), FIELD(m_colors), FIELD(m_bursts), FIELD(m_sortingLayer))

class Effect : public game::ComponentEx {
    ENGINE_CLASS(Effect, game::ComponentEx)
};

CLASS_TABLE(Effect)

Ref<GameObject> MakeEffect(int emitters) {
    // The root holds the Effect alone and each emitter has a child of its own: 8 emitters make 9
    // objects.
    const Ref<GameObject> effect = GameObject::Make("Effect");
    effect->AddComponent<Effect>();
    for (int index = 0; index < emitters; ++index)
        GameObject::Make("Emitter", effect)->AddComponent<Emitter>();
    return effect;
}

constexpr int Copies = 100;

} // namespace

void MeasurePools() {
    const std::string name = "a pooled effect of 8 emitters, taken and given back";
    if (!bench::IsWanted(name)) return;

    engine::Engine frames;
    game::ObjectPoolMng& pools = game::ObjectPoolMng::Instance();
    pools.InitializeActiveScenePool();
    const Ref<GameObject> effect = MakeEffect(8);

    std::vector<Ref<GameObject>> copies;
    // Reserved once for a whole batch, so that growth of the vector isn't measured as copying.
    copies.reserve(Copies);
    const double copying = bench::SecondsBetweenTidying(
        Copies, [&] { copies.push_back(engine::Instantiate(effect)); },
        [&] {
            // The copies are held until here, which keeps their destruction out of the time for
            // making them.
            for (const Ref<GameObject>& copy : copies)
                engine::DestroyNow(copy);
            copies.clear();
            frames.RunFrame();
        });

    pools.Instantiate(effect);
    frames.RunFrame(); // a copy can go back once it has had its first frame
    const double pooling = bench::SecondsBetweenTidying(
        Copies, [&] { pools.Instantiate(effect)->GetComponent<game::ObjectPoolComponent>()->PoolDestroy(); },
        [&] { frames.RunFrame(); });

    // Relative to the copying measured just before: 50 us there would allow 10 us here.
    bench::Value(name, "us", bench::InUnit(pooling, "us"), {.atMost = bench::InUnit(copying / 5, "us")});
    bench::Value("copying its template", "us", bench::InUnit(copying, "us"));
}
