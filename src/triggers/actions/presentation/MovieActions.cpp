// A script shows a movie.
#include "camera/movies/MoviePlayerMng.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

/// Without `PauseAction` the script goes on while the movie plays.
struct TriggerAction_PlayMovie : TriggerAction {
    PARAMETERS((std::string, ObjectName), (std::string, CaptionName), (bool, ShowSkipButton), (bool, PauseAction))
    bool doPlayMovie = false;

    bool Doing() override {
        MoviePlayerMng& movies = MoviePlayerMng::Instance();
        if (!std::exchange(doPlayMovie, true))
            engine::AsyncStepExecutor::Start(
                movies.Play(data().ObjectName, data().CaptionName, {.showSkipButton = data().ShowSkipButton}));
        if (data().PauseAction && movies.IsPlaying()) return false;
        doPlayMovie = false;
        return true;
    }
};

} // namespace

void RegisterMovieActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_PlayMovie>();
}

} // namespace game
