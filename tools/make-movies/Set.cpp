/*
 * Runs the engine without a visible window and turns what it draws into movies and pictures. A Set
 * loads a place, keeps everything that is put into it below one root, and points its camera at a
 * texture of its own. Act and Hear only note what shall happen at which time; Film then goes
 * through the frames, runs the cues that are due, and hands pictures and mixed sound to the movie
 * writer. Photograph takes a single picture and runs no cues, so figures for it are set with Pose.
 */
#include "Set.h"

#include "effects/environment/IntegratedEnvironment.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/sound/AudioClip.h"
#include "engine/video/MovieWriter.h"

#include <filesystem>

using namespace engine;

namespace {

constexpr int FrameRate = 30;
constexpr float FadeSeconds = 0.5f;

Ref<ClipPlayer> PlayerWith(const Ref<GameObject>& figure, const std::string& action) {
    const auto player = figure->GetComponentInChildren<ClipPlayer>(Search::WithInactive);
    // The clip's folder comes from the object's name, so this works only for figures that bear
    // their creature's name, as those from Cast do.
    player->AddClip(Load<AnimationClip>("Actor/" + figure->Name() + "/Ani/" + action), action);
    return player;
}

} // namespace

game::ClientOptions StudioOptions(const std::string& contentFolder, const std::string& setsFolder) {
    // The 0 leaves a driver that is already set in the environment as it is.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    return {.contentFolders = {contentFolder + "/Resources", contentFolder + "/Assets/Resources", setsFolder},
            .dataFolder = std::filesystem::temp_directory_path() / "make-movies",
            .firstScene = "",
            .width = 16,
            .height = 16,
            .sound = game::ClientSound::Silent};
}

Set::Set(Engine& engine, const std::string& place, const std::string& preset, Size size)
    : m_engine(engine), m_size(size), m_film(RenderTexture::Make(size.width, size.height, {.samples = 4})) {
    // Only the place's look is wanted: what makes it a stage goes before it wakes up.
    m_root->SetActive(false);
    // Put while the root is inactive, so nothing on the stage has woken when its parts are
    // removed.
    const Object stage = Put("Stage/" + place + "/" + place, {});
    for (const char* name : {"QZStage", "QZTriggerSystem", "HeightDivision", "EventAreaContainer"})
        DestroyNow(stage->FindComponent(*Classes::Find(name)));
    // A child that was destroyed is still compared with the remaining names, which is why it is
    // tested before its name is read.
    for (const Object& child : stage->Children())
        for (const char* name : {"CameraInfo", "Middle", "Decorations", "Fixtures"})
            if (child && child->Name() == name) DestroyNow(child);
    m_root->SetActive(true);
    // Two frames in which no time passes let the stage wake up before its preset is applied.
    engine.RunFrames(2, 0);
    stage->GetComponent<game::IntegratedEnvironment>()->ApplyPreset(preset);
    m_camera->SetTarget(m_film);
}

Set::~Set() {
    // Takes along all that was put into the set, since Put hangs everything below this root.
    DestroyNow(m_root);
}

Set::Object Set::Put(const std::string& path, const Vector3& place, float turn) {
    const Object object = Instantiate(Load<GameObject>(path), m_root);
    object->SetPosition(place);
    object->SetLocalEulerAngles({0, turn, 0});
    return object;
}

Set::Object Set::Cast(const std::string& name, const Vector3& place, float turn) {
    const Object figure = Put("Actor/" + name + "/" + name + "_Figure", place, turn);
    // Has to precede any action, because PlayerWith finds the clips by this name.
    figure->SetName(name);
    Act(0, figure, "Stand");
    return figure;
}

void Set::Look(const Vector3& from, const Vector3& at, float fieldOfView) {
    m_camera->SetFieldOfView(fieldOfView);
    // The two points must differ, as their difference is the direction.
    m_camera->Owner().SetPosition(from);
    m_camera->Owner().SetForward(at - from);
}

void Set::Act(float time, const Object& figure, const std::string& action) {
    // Copies its arguments, because the cue runs long after this call has returned.
    At(time, [=] { PlayerWith(figure, action)->CrossFade(action, 0.15f); });
}

void Set::Hear(float time, const std::string& sound, float volume, float pitch) {
    m_mixer.Play(Load<AudioClip>(sound)->Sound(),
                 {.volume = volume, .pitch = pitch, .loop = {}, .startTime = time, .place = {}});
}

void Set::Film(const std::string& path, float seconds, const std::function<void(float time)>& move, Opening opening) {
    // Rises during the first half second and falls during the last: in a film of 13 seconds it is
    // 0.5 at 0.25 and 0.2 at 12.9.
    const auto loudness = [seconds](float time) { return Clamp01(std::min(time, seconds - time) / FadeSeconds); };
    std::vector<float> sound = m_mixer.Render(static_cast<int>(seconds * Mixer::SampleRate));
    // The samples of the channels alternate, so the index is divided by their number as well to
    // get the time.
    for (size_t index = 0; index < sound.size(); ++index)
        sound[index] *= loudness(static_cast<float>(index) / (Mixer::SampleRate * Mixer::Channels));

    // Frames have to be taken in order, since cues are used up on the way. Cues come first, then
    // `move`, then the engine's frame, so that both show in the picture of the same moment.
    const auto take = [&](int frame) {
        const float time = static_cast<float>(frame) / FrameRate;
        // A cue leaves the list before it is run, so it may queue others.
        while (!m_cues.empty() && m_cues.begin()->first <= time)
            m_cues.extract(m_cues.begin()).mapped()();
        move(time);
        m_engine.RunFrame(1.0 / FrameRate);
        Picture picture = m_film->ReadPixels();
        // Affects the picture's beginning alone; the sound still fades in, and the end still goes
        // dark.
        const bool isLit = opening == Opening::IsLit && time < FadeSeconds;
        if (const float light = isLit ? 1 : loudness(time); light < 1)
            for (Color32& pixel : picture.Pixels())
                pixel = Color32(Color(pixel) * light);
        return picture;
    };
    WriteMovie(path, {m_size.width, m_size.height, FrameRate, static_cast<int>(seconds * FrameRate), take, sound});
}

void Set::Pose(const Object& figure, const std::string& action, float share) {
    const Ref<ClipPlayer> player = PlayerWith(figure, action);
    player->Play(action);
    player->FindState(action)->SetNormalizedTime(share);
    // Stops the clip at the given share of its length, so it stays there while the rest of the
    // scene moves on.
    player->FindState(action)->SetSpeed(0);
}

Picture Set::Photograph(float seconds) {
    // Nothing needs to be drawn while the scene settles. The camera returns for one more frame,
    // and that is the one which is read: with 1 second, the 31st.
    m_camera->SetEnabled(false);
    m_engine.RunFrames(static_cast<int>(seconds * FrameRate), 1.0 / FrameRate);
    m_camera->SetEnabled(true);
    m_engine.RunFrame(1.0 / FrameRate);
    return m_film->ReadPixels();
}
