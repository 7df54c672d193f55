/*
 * Plays one movie from the download directory in place of the game's picture and music, then gives
 * both back. Play prepares the player, waits for the caption view and hands over to Begin, which
 * sets up a camera for the movie; the movie's end, a failure and a skip all meet in Stop. Reset
 * and Stop both raise m_run, and Play compares it after its waits, so a routine that has been
 * overtaken leaves the next movie's state alone. OnCreate must have run before Play, since it
 * makes the player.
 */
#include "camera/movies/VideoPlayerComponent.h"

#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/loader/AssetLoads.h"
#include "camera/movies/MovieCaptionUI.h"
#include "camera/rig/GCamera.h"
#include "core/sound/SoundMng.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioListener.h"
#include "engine/video/VideoPlayer.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(VideoPlayerComponent)

namespace {

// Without a loading manager nothing fades and done is never called, so whoever waits for it needs
// a limit of its own.
void FadeScreenOut(float seconds, Action done = {}) {
    if (const auto loading = UI::Manager::loadingManager()) loading->FadeOut(seconds, std::move(done));
}

void FadeScreenIn(float seconds) {
    if (const auto loading = UI::Manager::loadingManager()) loading->FadeIn(seconds);
}

void SetGameCameraActive(bool active) {
    if (const engine::Ref<GCamera> camera = GCamera::main()) camera->Owner().SetActive(active);
}

} // namespace

// Files

std::string VideoPlayerComponent::GetDirectory() {
    return GetLocalDirectory() + '/' + DIRECTORY_NAME;
}

// A name such as Event/Intro.MP4 becomes intro.mp4 in the movie directory; a variant found for
// that path replaces the whole path.
std::string VideoPlayerComponent::GetMoviePath(std::string_view movieFileName) {
    const size_t nameStart = movieFileName.find_last_of("/\\") + 1; // 0 for a name without folders
    const std::string path = GetDirectory() + '/' + engine::ToLower(movieFileName.substr(nameStart));
    const std::string_view variant = SundriesFunc::GetVariantString(path);
    return variant.empty() ? path : std::string(variant);
}

std::string VideoPlayerComponent::GetMoviePathAsUrl(std::string_view moviePath) {
    return "file://" + std::string(moviePath);
}

// Beginning

void VideoPlayerComponent::OnCreate() {
    playerBase = SundriesFunc::AddComponent<engine::VideoPlayer>(Owner());
    audioBase = SundriesFunc::AddComponent<engine::AudioSource>(Owner());
    playerBase->SetAudioSource(audioBase);
    playerBase->Ended().Add({this, [this](engine::Ref<engine::VideoPlayer> vp) { Stop(vp); }});
}

engine::Routine VideoPlayerComponent::Play(std::string movieFileName, std::string captionFileName, MovieSkip skip,
                                           Action onStop) {
    // Comes before run is read, because Reset raises m_run; the other way round this routine would
    // give itself up at its first check.
    Reset();
    const std::uint32_t run = m_run;
    stopCallback = std::move(onStop);
    FadeScreenOut(fadeDelta);
    m_indicator.emplace("MoviePlayer.Prepare").Begin();

    const std::string path = GetMoviePath(movieFileName);
    // A missing file still goes through Skip and so through Stop, which calls onStop after the
    // fade.
    if (!engine::Files::Exists(path)) {
        m_indicator.reset();
        co_return Skip();
    }
    playerBase->SetUrl(GetMoviePathAsUrl(path));
    playerBase->SetLooping(false);
    TakeMusic();
    playerBase->Prepare();
    // A player that is ready at once costs no frame. Running out of time or a failure ends in
    // Stop, so the caller's callback is still called.
    for (float timeOut = TIME_OUT; !playerBase->IsPrepared();) {
        timeOut -= engine::Clock::Delta();
        if (timeOut <= 0.0f || playerBase->HasFailed()) co_return Stop();
        co_await engine::NextFrame();
        if (run != m_run) co_return;
    }

    engine::AssetRef<engine::TextAsset> captions;
    if (!captionFileName.empty()) {
        captions = co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(
            SundriesFunc::GetAssetPath(captionFileName, ".txt"), {.usePool = UsePool::No});
        if (run != m_run) co_return;
    }
    // On the shared runner: a view that comes after the movie has stopped must still be taken away.
    co_await engine::AsyncStepExecutor::Start(MovieCaptionUI::Open(
        playerBase, captions, skip, [self = engine::Ref<VideoPlayerComponent>(this), run](const auto& view) {
            if (self && self->m_run == run)
                self->captionView = view;
            else
                view->Dismiss();
        }));
    if (run == m_run) Begin();
}

void VideoPlayerComponent::Reset() {
    ++m_run;
    doInit = isStop = isPause = false;
    // A fade begun by Skip for the earlier movie would otherwise reach its Stop and end the new
    // one.
    m_skipping.Stop();
    playerBase->Stop();
    // The view of the movie before may still be on its way out, and would stop this one at its end.
    if (const engine::Ref<MovieCaptionUI> earlier = std::exchange(captionView, nullptr)) earlier->Dismiss();
}

void VideoPlayerComponent::TakeMusic() {
    SoundMng& sounds = SoundMng::Instance();
    reserveBgmVolume = sounds.ownBgmVolume();
    if (sounds.IsPlayingBGM()) sounds.MuteBgm(this);
    audioBase->SetVolume(reserveBgmVolume);
}

void VideoPlayerComponent::Begin() {
    SetGameCameraActive(false);
    // Reset leaves the camera standing, so a movie that replaces a running one uses it again;
    // after Stop a new one is made.
    if (!movieCamera) {
        const engine::Ref<engine::GameObject> object = engine::GameObject::Make("MovieCamera", &Owner());
        audioListener = object->AddComponent<engine::AudioListener>();
        movieCamera = object->AddComponent<engine::Camera>();
        movieCamera->SetDepth(0.0f);
        movieCamera->SetLayerMask(0);
        movieCamera->SetClear(engine::ClearMode::Color);
        movieCamera->SetClearColor(engine::Color::Black());
    }
    m_indicator.reset();
    playerBase->SetTargetCamera(movieCamera);
    playerBase->Play();
    endTime = static_cast<double>(playerBase->FrameCount());
    doInit = true;
    // Pause reaches the player only once doInit is set, so a pause asked for during preparation is
    // carried out here, after the start.
    if (isPause) Pause();
    FadeScreenIn(0.0f);
}

// Playing

bool VideoPlayerComponent::IsPlaying() {
    if (isStop) return false;
    if (!doInit) return true;
    if (!playerBase) return false;
    if (isPause) return true;
    currentTime = static_cast<double>(playerBase->Frame());
    if (currentTime >= endTime) return false;
    if (!playerBase->IsPlaying()) playerBase->Play();
    return true;
}

void VideoPlayerComponent::OnFrame() {
    // Repeated in each frame, so that a game camera switched on by something else goes off again;
    // IsPlaying also restarts an interrupted player.
    if (doInit && IsPlaying()) SetGameCameraActive(false);
}

void VideoPlayerComponent::Pause() {
    if (isStop) return;
    isPause = true;
    if (!doInit) return; // it will begin in its pause
    playerBase->Pause();
    audioListener->SetEnabled(false);
}

void VideoPlayerComponent::Resume() {
    if (isStop) return;
    isPause = false;
    if (!doInit) return;
    playerBase->Play();
    audioListener->SetEnabled(true);
}

void VideoPlayerComponent::OnFocus(bool gained) {
    gained ? Resume() : Pause();
}

// Ending

void VideoPlayerComponent::Skip() {
    if (!m_skipping.IsRunning()) m_skipping = StartRoutine(FadeOutAndStop());
}

engine::Routine VideoPlayerComponent::FadeOutAndStop() {
    // Shared with the callback, since the fade may finish after this routine has gone.
    const auto isDark = std::make_shared<bool>(false);
    FadeScreenOut(fadeDelta, [isDark] { *isDark = true; });
    // A fade never ends while time stands still, or when another takes its place.
    for (float waited = 0.0f; !*isDark && waited < 2.0f * fadeDelta; waited += engine::Clock::UnscaledDelta())
        co_await engine::NextFrame();
    Stop();
}

void VideoPlayerComponent::Stop() {
    // Closing the view may come back here and destroy this component, so all of its own state is settled first.
    ++m_run;
    isStop = true;
    m_skipping.Stop();
    m_indicator.reset();
    // Taken out first, so a nested Stop can't call it again, and kept in a local that outlives the
    // component.
    const Action onStop = std::exchange(stopCallback, {});

    FadeScreenOut(0.0f);
    SoundMng::Instance().UnmuteBgm(this);
    playerBase->Stop();
    SundriesFunc::DestroyImmediate(movieCamera);
    SetGameCameraActive(true);
    if (captionView) captionView->CloseOnce();
    // From here on only a local and static members are used, as the component may be gone.
    onStop();
    // With time standing still a fade would not end, so the picture comes back at once.
    FadeScreenIn(engine::Clock::TimeScale() > 0.0f ? fadeDelta : 0.0f);
}

} // namespace game
