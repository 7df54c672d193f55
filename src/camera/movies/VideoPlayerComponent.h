/// Gives the screen and the loudspeakers to one movie, and takes them back however it ends.
#pragma once

#include "camera/movies/MoviePlayerMng.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

#include <optional>

namespace engine {
class AudioListener;
class AudioSource;
class Camera;
class VideoPlayer;
} // namespace engine

namespace game {

class MovieCaptionUI;

class VideoPlayerComponent : public engine::Component {
    ENGINE_CLASS(VideoPlayerComponent, engine::Component)

public:
    static constexpr const char* DIRECTORY_NAME = "MovieFile";
    static constexpr const char* MOVIE_FILE_EXTENSION = ".mp4";
    /// The extension of movies in their bundle.
    static constexpr const char* BYTES_EXTENSION = ".bytes";
    /// Seconds of game time for preparing a movie.
    static constexpr float TIME_OUT = 10.0f;
    static constexpr float fadeDelta = 0.5f;

    static std::string GetDirectory();
    /// Only the file's name counts, in small letters.
    static std::string GetMoviePath(std::string_view movieFileName);
    static std::string GetMoviePathAsUrl(std::string_view moviePath);

    /// Ends when the movie has begun, or can't. It takes the place of one that is playing.
    engine::Routine Play(std::string movieFileName, std::string captionFileName, MovieSkip skip, Action onStop);
    /// Makes a movie go on that something has interrupted.
    bool IsPlaying();
    /// May be called again, and at any point of `Play`.
    void Stop();
    /// Stops after a fade.
    void Skip();
    void Pause();
    void Resume();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnFocus(bool gained) override;

private:
    void Stop(engine::Ref<engine::VideoPlayer> vp) { Stop(); }
    void Reset();
    void TakeMusic();
    void Begin();
    engine::Routine FadeOutAndStop();

    engine::Ref<engine::VideoPlayer> playerBase;
    engine::Ref<engine::Camera> movieCamera;
    engine::Ref<engine::AudioListener> audioListener;
    engine::Ref<MovieCaptionUI> captionView;
    float reserveBgmVolume = 1.0f;
    engine::Ref<engine::AudioSource> audioBase;
    double currentTime = 0.0; // both count frames
    double endTime = 0.0;
    bool doInit = false;
    bool isPause = false;
    bool isStop = false;
    Action stopCallback;

    std::uint32_t m_run = 0; // a `Play` that waits gives up when this has changed
    std::optional<LoadingIndicatorHold> m_indicator;
    engine::RoutineHandle m_skipping;
};

} // namespace game
