/// Plays movies over the whole screen.
///
///     co_await MoviePlayerMng::Instance().Play("Opening.mp4", "Movie/Captions/Opening", MovieSkip{});
///     while (MoviePlayerMng::Instance().IsPlaying()) co_await engine::NextFrame();
#pragma once

#include "core/Singleton.h"
#include "core/util/Action.h"

namespace game {

class VideoPlayerComponent;

/// How the player may leave a movie.
struct MovieSkip {
    bool showSkipButton = true;
    bool showSkipMessage = true; ///< Skipping asks first.
};

class MoviePlayerMng : public Singleton<MoviePlayerMng> {
    friend Singleton;

public:
    enum class When { AfterFade, Immediate };

    /// Ends when the movie has begun, or can't.
    engine::Routine Play(std::string movieFileName, std::string captionFileName, MovieSkip skip,
                         Action stopCallback = {});
    /// From the call of `Play` on, and also during a pause.
    bool IsPlaying() const;
    void Stop(When when);
    void Pause();
    void Resume();

    void CreateComponent();
    void DestroyComponent();

private:
    MoviePlayerMng() = default;

    engine::Ref<VideoPlayerComponent> playerBase;
};

} // namespace game
