/*
 * Plays a movie over the battle and gives back what it took when it leaves. The view starts out
 * transparent; its first appearance begins the preparing, and the prepared event shows the
 * picture, starts playback and turns the stage cameras off. The movie's end or failure closes the
 * view, and the last disappearance removes the handlers and stops the player. Two flags remember
 * whether the indicator and the cameras are held, so the releasing steps can run more than once.
 */
#include "battle/stage/QZStage.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "core/sound/SoundMng.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/draw/device/Screen.h"
#include "engine/video/VideoPlayer.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// A short movie of how to tag, over a battle. It closes itself at its end, and when the movie can't be played.
class TutorialTagHelpMovieUI : public ViewControllerInModal {
    ENGINE_CLASS(TutorialTagHelpMovieUI, ViewControllerInModal)

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    void Prepare();
    void OnPrepared(engine::Ref<engine::VideoPlayer>);
    // Bound to both Ended and Failed, so a movie that fails closes the view just as one that
    // finishes does.
    void OnEnded(engine::Ref<engine::VideoPlayer>) { Close(Tween::Yes); }
    void FitPicture() const;

    void ShowIndicator(bool shows);
    void ShowStage(bool shows);

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::RawImage> rawImage; // it fills the screen
    engine::Ref<engine::AudioSource> audioBase;
    std::string videoPath; // the movie's file name
    bool useVideoAudio = true;

    float reserveBgmVolume = 1.0f;
    engine::Ref<engine::CanvasGroup> groupBase;
    bool m_holdsIndicator = false;
    bool m_hidesStage = false;
};

CLASS_TABLE(TutorialTagHelpMovieUI, NEEDED_FIELD(videoPlayer), NEEDED_FIELD(rawImage), NEEDED_FIELD(audioBase),
            FIELD(videoPath), FIELD(useVideoAudio))

// The view's steps

void TutorialTagHelpMovieUI::OnViewCreate() {
    Base::OnViewCreate();
    groupBase = SundriesFunc::AddComponent<engine::CanvasGroup>(Owner());
    groupBase->SetAlpha(0.0f);
}

void TutorialTagHelpMovieUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    ShowIndicator(!videoPlayer->IsPrepared()); // only the end of the preparing takes it away
    // The handlers are added only on the first appearance, which pairs with their removal on the
    // last disappearance. A return in between adds none twice.
    if (first) Prepare();
}

void TutorialTagHelpMovieUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    ShowIndicator(false);
    if (last) ShowStage(true);
}

void TutorialTagHelpMovieUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (!last) return;
    SoundMng::Instance().UnmuteBgm(this);
    // The handlers go before Stop, so nothing the player raises while stopping reaches this view.
    videoPlayer->Ended().Remove<&Self::OnEnded>(this);
    videoPlayer->Failed().Remove<&Self::OnEnded>(this);
    videoPlayer->Prepared().Remove<&Self::OnPrepared>(this);
    videoPlayer->Stop();
    groupBase->SetAlpha(0.0f); // for its next turn out of the view pool
}

// A scene change ends views without letting them disappear.
void TutorialTagHelpMovieUI::OnViewDestroy() {
    ShowIndicator(false);
    ShowStage(true);
    SoundMng::Instance().UnmuteBgm(this);
    Base::OnViewDestroy();
}

// The movie

void TutorialTagHelpMovieUI::Prepare() {
    videoPlayer->SetUrl(VideoPlayerComponent::GetMoviePathAsUrl(VideoPlayerComponent::GetMoviePath(videoPath)));
    // The handlers are in place before Prepare is called, so an early result or failure is not
    // missed.
    videoPlayer->Ended().Add<&Self::OnEnded>(this);
    videoPlayer->Failed().Add<&Self::OnEnded>(this);
    videoPlayer->Prepared().Add<&Self::OnPrepared>(this);
    if (useVideoAudio) {
        SoundMng& sound = SoundMng::Instance();
        // The music's volume is read before the muting and then given to the movie's sound, so
        // both play equally loud.
        reserveBgmVolume = sound.ownBgmVolume();
        if (sound.IsPlayingBGM()) sound.MuteBgm(this);
        videoPlayer->SetAudioSource(audioBase);
        audioBase->SetVolume(reserveBgmVolume);
    }
    videoPlayer->Prepare();
    rawImage->SetColor(engine::Color::Black());
}

void TutorialTagHelpMovieUI::OnPrepared(engine::Ref<engine::VideoPlayer>) {
    // Preparing can end after closing has begun. Going on would turn the cameras off after
    // OnViewWillDisappear had already turned them on again.
    if (IsClosing()) return;
    rawImage->SetTexture(videoPlayer->GetTexture());
    rawImage->SetColor(engine::Color::White());
    FitPicture();
    ShowIndicator(false);
    groupBase->SetAlpha(1.0f);
    videoPlayer->Play();
    ShowStage(false);
}

// Shrinks one axis so that the whole movie fits with its shape kept. A 16:9 movie on a 4:3 screen
// gets a height of 1.333 / 1.778 = 0.75; on a 2:1 screen it gets a width of 0.889. It needs a
// prepared player, which knows the movie's size.
void TutorialTagHelpMovieUI::FitPicture() const {
    const float movie = static_cast<float>(videoPlayer->Width()) / static_cast<float>(videoPlayer->Height());
    const float screen = engine::Screen::Size().x / engine::Screen::Size().y;
    rawImage->Owner().SetLocalScale(movie < screen ? engine::Vector3{movie / screen, 1.0f, 1.0f}
                                                   : engine::Vector3{1.0f, screen / movie, 1.0f});
}

// What it holds meanwhile

void TutorialTagHelpMovieUI::ShowIndicator(bool shows) {
    const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager();
    // The flag changes even without a loading manager. An unchanged state ends here, so each show
    // is matched by at most one hide under the same name.
    if (std::exchange(m_holdsIndicator, shows) == shows || !loading) return;
    if (shows)
        loading->ShowLoadingIndicator(Class().name);
    else
        loading->HideLoadingIndicator(Class().name);
}

void TutorialTagHelpMovieUI::ShowStage(bool shows) {
    // The flag is the opposite of the argument, so unequal values mean no change. With the flag
    // false, ShowStage(true) ends here, while ShowStage(false) sets it and turns the cameras off.
    if (std::exchange(m_hidesStage, !shows) != shows) return;
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->SetActiveCamera(CameraIndex::All, shows);
}

} // namespace game
