// Films the sample's movies: each is a script that places models, the camera and sounds by the clock.
#include "client/Client.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/content/Resources.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Mixer.h"
#include "engine/video/MovieWriter.h"

#include <filesystem>
#include <iostream>

using namespace engine;

namespace {

constexpr int Width = 540;
constexpr int Height = 960;
constexpr int FrameRate = 30;
constexpr float FadeSeconds = 0.5f;

template <class T>
Ref<T> Load(const std::string& path) {
    const Ref<T> asset = Resources::Load<T>(path);
    if (!asset) throw Error("\"" + path + "\" doesn't load");
    return asset;
}

/// 0 before `from`, 1 after `to`, and without a jolt at either.
float Ease(float time, float from, float to) {
    const float share = Clamp01((time - from) / (to - from));
    return share * share * (3 - 2 * share);
}

/// The meadow with a camera on it, and all that one movie has put there.
class Set {
public:
    Set(Engine& engine, const std::string& preset) : m_engine(engine) {
        // Only the meadow's look is wanted: what makes it a battle's stage goes before it wakes up.
        m_root->SetActive(false);
        const Ref<GameObject> meadow = Put("Stage/Meadow/Meadow", {});
        for (const char* name : {"QZStage", "QZTriggerSystem", "HeightDivision", "EventAreaContainer"})
            DestroyNow(meadow->FindComponent(*Classes::Find(name)));
        for (const Ref<GameObject>& child : meadow->Children())
            if (child->Name() == "CameraInfo" || child->Name() == "Middle") DestroyNow(child);
        m_root->SetActive(true);
        engine.RunFrames(2, 0);
        meadow->GetComponent<game::IntegratedEnvironment>()->ApplyPreset(preset);
        m_camera->SetFieldOfView(52);
        m_camera->SetTarget(m_film);
    }
    ~Set() { DestroyNow(m_root); }

    Ref<GameObject> Put(const std::string& path, const Vector3& place, float turn = 0) {
        const Ref<GameObject> object = Instantiate(Load<GameObject>(path), m_root);
        object->SetPosition(place);
        object->SetLocalEulerAngles({0, turn, 0});
        return object;
    }

    Ref<GameObject> Cast(const std::string& name, const Vector3& place, float turn) {
        const Ref<GameObject> figure = Put("Actor/" + name + "/" + name + "_Figure", place, turn);
        figure->SetName(name);
        Act(0, figure, "Stand");
        return figure;
    }

    void At(float time, std::function<void()> cue) { m_cues.emplace(time, std::move(cue)); }

    void Act(float time, const Ref<GameObject>& figure, const std::string& action) {
        At(time, [=] {
            const auto player = figure->GetComponentInChildren<ClipPlayer>(Search::WithInactive);
            player->AddClip(Load<AnimationClip>("Actor/" + figure->Name() + "/Ani/" + action), action);
            player->CrossFade(action, 0.15f);
        });
    }

    void Hear(float time, const std::string& sound, float volume = 1, float pitch = 1) {
        m_mixer.Play(Load<AudioClip>(sound)->Sound(),
                     {.volume = volume, .pitch = pitch, .loop = {}, .startTime = time, .place = {}});
    }

    void Look(const Vector3& from, const Vector3& at) {
        m_camera->Owner().SetPosition(from);
        m_camera->Owner().SetForward(at - from);
    }

    /// `move` places things for each frame.
    void Film(const std::string& path, float seconds, const std::function<void(float time)>& move) {
        const auto loudness = [seconds](float time) { return Clamp01(std::min(time, seconds - time) / FadeSeconds); };
        std::vector<float> sound = m_mixer.Render(static_cast<int>(seconds * Mixer::SampleRate));
        for (size_t index = 0; index < sound.size(); ++index)
            sound[index] *= loudness(static_cast<float>(index) / (Mixer::SampleRate * Mixer::Channels));

        const auto take = [&](int frame) {
            const float time = static_cast<float>(frame) / FrameRate;
            while (!m_cues.empty() && m_cues.begin()->first <= time)
                m_cues.extract(m_cues.begin()).mapped()();
            move(time);
            m_engine.RunFrame(1.0 / FrameRate);
            Picture picture = m_film->ReadPixels();
            if (const float light = loudness(time); light < 1)
                for (Color32& pixel : picture.Pixels())
                    pixel = Color32(Color(pixel) * light);
            return picture;
        };
        WriteMovie(path, {Width, Height, FrameRate, static_cast<int>(seconds * FrameRate), take, sound});
    }

private:
    Engine& m_engine;
    Ref<GameObject> m_root = GameObject::Make("Set");
    Ref<Camera> m_camera = GameObject::Make("Camera", m_root)->AddComponent<Camera>();
    AssetRef<RenderTexture> m_film = RenderTexture::Make(Width, Height, {.samples = 4});
    std::multimap<float, std::function<void()>> m_cues;
    Mixer m_mixer;
};

/// A whale swallows the stars. The last one gets away, falls into the meadow, and is Lumipip.
void FilmOpening(Engine& engine, const std::string& path) {
    Set set(engine, "Preset2");
    const Vector3 landing{0, 0, -3.4f};
    constexpr float Fall = 8.0f, Landed = 9.6f;
    set.Put("Effect/Ambient/Fireflies", {0, 0, -1});
    const Ref<GameObject> owl = set.Cast("Noctuft", {-1.25f, 0, -1.6f}, 150);
    const Ref<GameObject> cub = set.Cast("Embercub", {1.25f, 0, -1.6f}, 210);
    const Ref<GameObject> whale = set.Cast("Rumblewhale", {}, 250);
    const Ref<GameObject> lumipip = set.Cast("Lumipip", landing, 180);
    whale->SetLocalScale(Vector3::One() * 1.5f);
    lumipip->SetActive(false);

    std::vector<std::pair<Ref<GameObject>, Vector3>> stars;
    for (int index = 0; index < 22; ++index) {
        const auto along = static_cast<float>(index);
        const Vector3 home{5.5f - along * 0.5f, 7.5f + std::fmod(along * 0.618f, 1.0f) * 7.5f, 14};
        stars.emplace_back(set.Put("Star", home), home);
    }
    const Vector3 lastHome{0.4f, 6.6f, 12};
    const Ref<GameObject> last = set.Put("Star", lastHome);
    const Ref<Material> sky = Load<Material>("Stage/Meadow/Meadow_NightSky");

    set.Hear(0, "Sound/StarlightTheme", 0.8f);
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
    set.At(Landed, [&] {
        last->SetActive(false);
        lumipip->SetActive(true);
        set.Put("Effect/Skill/Summon", landing);
    });
    set.Act(Landed, lumipip, "Appear");
    set.Act(11, lumipip, "Greet");

    set.Film(path, 13, [&](float time) {
        const float closeUp = Ease(time, Fall, Landed + 0.6f);
        set.Look(Lerp(Vector3{0, 1.5f, -10.5f + time * 0.08f}, {0, 1.9f, -9.6f}, closeUp),
                 Lerp(Vector3{0, 3.6f, 4}, {0, 1, -3}, closeUp));
        const float whaleX = 13 - (time - 2.6f) * 4.6f;
        whale->SetPosition({whaleX, 8 + 0.5f * std::sin(time * 2), 15.5f});
        sky->SetFloat(PropertyName("_Stars"), 1 - Ease(time, 4, 7));
        for (const auto& [star, home] : stars) {
            const float swallowed = Ease(home.x - whaleX, -6, -1.5f);
            star->SetPosition(Lerp(home, whale->Position() + Vector3{-1.8f, 1.6f, -1.5f}, swallowed));
            const float twinkle = 0.62f + 0.12f * std::sin(time * 4 + home.y * 9);
            star->SetLocalScale(Vector3::One() * (0.01f * twinkle * (1 - swallowed * swallowed)));
        }
        const float fallen = Ease(time, Fall, Landed + 0.2f);
        const float tremble = 0.08f * std::sin(time * 30) * Ease(time, 4, 5) * (1 - fallen);
        const Vector3 arc = Vector3{-1.5f, 1.5f, 0} * std::sin(fallen * Pi);
        last->SetPosition(Lerp(lastHome, landing + Vector3{0, 0.5f, 0}, fallen) + arc + Vector3{tremble, 0, 0});
        last->SetLocalEulerAngles({0, 0, fallen * 720});
        last->SetLocalScale(Vector3::One() * 0.007f);
    });
}

/// A card is dragged onto a creature, which makes room for that of the card.
void FilmTagHelp(Engine& engine, const std::string& path) {
    Set set(engine, "Preset1");
    const Vector3 place{-0.4f, 0, -3};
    constexpr float Dropped = 2.4f, Swapped = 3.0f;
    set.Look({0, 5, -11}, {0, 0.4f, -2.6f});
    const Ref<GameObject> foe = set.Cast("Capling", {0.8f, 0, -0.8f}, 205);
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

    set.Film(path, 6, [&](float time) {
        card->SetPosition(Lerp(Vector3{0.7f, 0.9f, -6.6f}, place + Vector3{0, 1.3f, -1}, Ease(time, 1.1f, 2.2f)));
    });
}

} // namespace

int main(int count, char** arguments) try {
    if (count != 3) throw Error("make_movies CONTENT-FOLDER SETS-FOLDER");
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    const std::string content = arguments[1];
    game::Client client({.contentFolders = {content + "/Resources", content + "/Assets/Resources", arguments[2]},
                         .dataFolder = std::filesystem::temp_directory_path() / "make-movies",
                         .firstScene = "",
                         .width = 16,
                         .height = 16,
                         .sound = game::ClientSound::Silent});
    const std::string folder = content + "/Assets/Resources/MovieFile/";
    FilmOpening(client.GetEngine(), folder + "Opening.bytes");
    FilmTagHelp(client.GetEngine(), folder + "TagHelp.bytes");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
