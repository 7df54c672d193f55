// Films the sample's movies: each is a script that places models, the camera and sounds by the clock.
#include "Set.h"
#include "engine/draw/assets/Material.h"

#include <iostream>

using namespace engine;

namespace {

constexpr Set::Size MovieSize{540, 960};

/// 0 before `from`, 1 after `to`, and without a jolt at either.
float Ease(float time, float from, float to) {
    // The share of the way is clamped and then bent so that it starts and ends at rest: a quarter
    // of the way gives 0.16, half gives 0.5. The limits must differ, as their distance is the
    // divisor. They needn't be times; the whale's stars pass distances.
    const float share = Clamp01((time - from) / (to - from));
    return share * share * (3 - 2 * share);
}

/// A whale swallows the stars. The last one gets away, falls into the meadow, and is Lumipip.
void FilmOpening(Engine& engine, const std::string& path) {
    Set set(engine, "Meadow", "Preset2", MovieSize);
    const Vector3 landing{0, 0, -3.4f};
    constexpr float Fall = 8.0f, Landed = 9.6f;
    set.Put("Effect/Ambient/Fireflies", {0, 0, -1});
    const Ref<GameObject> owl = set.Cast("Noctuft", {-1.25f, 0, -1.6f}, 150);
    const Ref<GameObject> cub = set.Cast("Embercub", {1.25f, 0, -1.6f}, 210);
    const Ref<GameObject> whale = set.Cast("Rumblewhale", {}, 250);
    const Ref<GameObject> lumipip = set.Cast("Lumipip", landing, 180);
    whale->SetLocalScale(Vector3::One() * 1.5f);
    // Hidden until the landing. Its cues can be queued nevertheless, since they look for the
    // player among inactive objects too.
    lumipip->SetActive(false);

    std::vector<std::pair<Ref<GameObject>, Vector3>> stars;
    for (int index = 0; index < 22; ++index) {
        const auto along = static_cast<float>(index);
        // Multiples of 0.618 without their whole part spread the heights evenly yet without a
        // visible pattern, and the same way each time: star 1 is at 12.1, star 2 at 9.3.
        const Vector3 home{5.5f - along * 0.5f, 7.5f + std::fmod(along * 0.618f, 1.0f) * 7.5f, 14};
        stars.emplace_back(set.Put("Star", home), home);
    }
    const Vector3 lastHome{0.4f, 6.6f, 12};
    const Ref<GameObject> last = set.Put("Star", lastHome);
    const Ref<Material> sky = Load<Material>("Stage/Meadow/Meadow_NightSky");

    set.Hear(0, "Sound/StarlightTheme");
    set.Act(0, cub, "Sleep");
    set.Act(0.6f, owl, "Talk");
    set.Act(0, whale, "Walk");
    set.Hear(3.4f, "Sound/Thud", 1, 0.4f);
    for (const Ref<GameObject>& witness : {owl, cub}) {
        set.Act(4.2f, witness, "Surprise");
        set.Act(5.6f, witness, "Sad");
        set.Act(Landed, witness, "Surprise");
        set.Act(11.2f, witness, "Happy");
    }
    set.Hear(Fall, "Sound/Effect/Projectile");
    set.Hear(Landed, "Sound/Effect/Summon");
    // The captures are references to locals. That works because Film runs the cues before this
    // function returns.
    set.At(Landed, [&] {
        last->SetActive(false);
        lumipip->SetActive(true);
        set.Put("Effect/Skill/Summon", landing);
    });
    set.Act(Landed, lumipip, "Appear");
    set.Act(11, lumipip, "Greet");

    // Called once for each frame. What depends on the clock alone is worked out anew from it, so
    // nothing adds up from frame to frame.
    set.Film(path, 13, [&](float time) {
        const float closeUp = Ease(time, Fall, Landed + 0.6f);
        set.Look(Lerp(Vector3{0, 1.5f, -10.5f + time * 0.08f}, {0, 1.9f, -9.6f}, closeUp),
                 Lerp(Vector3{0, 3.6f, 4}, {0, 1, -3}, closeUp));
        // Enters from the right and passes x = 13 at 2.6 seconds. It reaches the first star's 5.5
        // at about 4.2, when the witnesses are surprised, so a change of speed means new times for
        // their cues.
        const float whaleX = 13 - (time - 2.6f) * 4.6f;
        // Has to come before the loop, which draws the stars to where the whale is in this frame.
        whale->SetPosition({whaleX, 8 + 0.5f * std::sin(time * 2), 15.5f});
        sky->SetFloat(PropertyName("_Stars"), 1 - Ease(time, 4, 7));
        for (const auto& [star, home] : stars) {
            // Goes by the distance to the whale and not by the clock: a star starts to move when
            // the whale is 6 to its right and is gone at 1.5. The star at 5.5 is swallowed between
            // about 2.9 and 3.9 seconds.
            const float swallowed = Ease(home.x - whaleX, -6, -1.5f);
            star->SetPosition(Lerp(home, whale->Position() + Vector3{-1.8f, 1.6f, -1.5f}, swallowed));
            const float twinkle = 0.62f + 0.12f * std::sin(time * 4 + home.y * 9);
            // The square keeps a star large for most of its way; halfway it still has three
            // quarters of its size.
            star->SetLocalScale(Vector3::One() * (0.01f * twinkle * (1 - swallowed * swallowed)));
        }
        // Ends 0.2 after the landing, so the star is still moving when it is hidden, at about 97
        // percent of its way, and isn't seen slowing down above the grass.
        const float fallen = Ease(time, Fall, Landed + 0.2f);
        const float tremble = 0.08f * std::sin(time * 30) * Ease(time, 4, 5) * (1 - fallen);
        // The sine is 0 at both ends, so the detour changes neither the start nor the landing.
        const Vector3 arc = Vector3{-1.5f, 1.5f, 0} * std::sin(fallen * Pi);
        last->SetPosition(Lerp(lastHome, landing + Vector3{0, 0.5f, 0}, fallen) + arc + Vector3{tremble, 0, 0});
        last->SetLocalEulerAngles({0, 0, fallen * 720});
        last->SetLocalScale(Vector3::One() * 0.007f);
    });
}

/// A card is dragged onto a creature, which makes room for that of the card.
void FilmTagHelp(Engine& engine, const std::string& path) {
    Set set(engine, "Meadow", "Preset1", MovieSize);
    const Vector3 place{-0.4f, 0, -3};
    // The gap is the time that the leaving creature has for its return before the other takes its
    // place.
    constexpr float Dropped = 2.4f, Swapped = 3.0f;
    set.Look({0, 5, -11}, {0, 0.4f, -2.6f});
    const Ref<GameObject> foe = set.Cast("Capling", {0.8f, 0, -0.8f}, 205);
    // Both stand on the same spot, so only one of them may be active at a time.
    const Ref<GameObject> leaving = set.Cast("Embercub", place, 30);
    const Ref<GameObject> coming = set.Cast("Tideling", place, 30);
    const Ref<GameObject> card = set.Put("Card", {});
    card->SetLocalEulerAngles({28, 0, 0});
    coming->SetActive(false);

    set.Act(0.4f, foe, "Atk");
    set.Act(0.8f, leaving, "Hit01");
    set.Hear(0.8f, "Sound/Thud");
    set.Act(1.4f, leaving, "Sad");
    set.Act(1.4f, foe, "Stand");
    set.Act(Dropped, leaving, "Tag_Return");
    set.At(Dropped, [&] { card->SetActive(false); });
    set.At(Swapped, [&] {
        leaving->SetActive(false);
        coming->SetActive(true);
        set.Put("Effect/State/Entrance", place);
    });
    set.Hear(Swapped, "Sound/Effect/Entrance");
    set.Act(Swapped, coming, "Tag");
    set.Act(4, coming, "Skill");
    set.Act(4.6f, foe, "Hit_Down");
    set.Hear(4.6f, "Sound/Effect/Hit_Fluxen");

    const auto moveCard = [&](float time) {
        // Rests at its start until 1.1 and arrives at 2.2, a moment before it is dropped and
        // disappears.
        card->SetPosition(Lerp(Vector3{0.7f, 0.9f, -6.6f}, place + Vector3{0, 1.3f, -1}, Ease(time, 1.1f, 2.2f)));
    };
    // Opens at full brightness instead of fading in.
    set.Film(path, 6, moveCard, Set::Opening::IsLit);
}

/// Makes the movie for the developers' panel.
void FilmTest(Engine& engine, const std::string& path) {
    Set set(engine, "Meadow", "Preset1", MovieSize);
    set.Look({0, 2, -8}, {0, 0.8f, -3});
    set.Act(0.1f, set.Cast("Embercub", {0, 0, -3}, 180), "Greet");
    set.Hear(0.1f, "Sound/Effect/Entrance");
    set.Film(path, 1.5f, [](float) {});
}

} // namespace

int main(int count, char** arguments) try {
    if (count != 3) throw Error("make_movies CONTENT-FOLDER SETS-FOLDER");
    const std::string content = arguments[1];
    game::Client client(StudioOptions(content, arguments[2]));
    const std::string folder = content + "/Assets/Resources/MovieFile/";
    // The three share one engine. Each set is gone when its function returns, so the next one
    // starts on an empty stage.
    FilmOpening(client.GetEngine(), folder + "Opening.bytes");
    FilmTagHelp(client.GetEngine(), folder + "TagHelp.bytes");
    FilmTest(client.GetEngine(), folder + "TestMovie02.bytes");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
