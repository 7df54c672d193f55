#include "bench/Bench.h"

#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"
#include "engine/sound/Sound.h"
#include "engine/video/MovieWriter.h"
#include "engine/video/VideoPlayer.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <ctime>
#include <limits>
#include <thread>

using namespace engine;

namespace {

constexpr int MovieWidth = 720;
constexpr int MovieHeight = 1280;
constexpr int MovieFrames = 150;

/// All of it moves, so that no frame is cheap.
Picture DrawWaves(int frame) {
    Picture picture(MovieWidth, MovieHeight);
    Color32* pixel = picture.Pixels().data();
    for (int y = 0; y < MovieHeight; ++y)
        for (int x = 0; x < MovieWidth; ++x)
            *pixel++ = {static_cast<uint8_t>(x + 5 * frame), static_cast<uint8_t>(y - 3 * frame),
                        static_cast<uint8_t>((x + frame) * y / 256), 255};
    return picture;
}

double ThreadSeconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

struct Course {
    double busy = std::numeric_limits<double>::max(); ///< Seconds of the main thread for each frame that was shown.
    int leftOut = MovieFrames;
    double apart = std::numeric_limits<double>::max(); ///< Seconds between picture and sound, at most.
};

/// From its start, by the wall's clock at 30 frames a second.
Course Play(Engine& engine, VideoPlayer& player, const AudioSource& source) {
    player.Stop();
    for (player.Prepare(); !player.IsPrepared() && !player.HasFailed();)
        engine.RunFrame();
    if (player.HasFailed()) throw Error("the movie can't be played");
    engine.RunFrames(3);

    using Wall = std::chrono::steady_clock;
    double busy = 0, apart = 0;
    int shown = 1;
    player.Play();
    const Wall::time_point begin = Wall::now();
    for (Wall::time_point last = begin; player.IsPlaying();) {
        std::this_thread::sleep_until(last + std::chrono::microseconds(33'333));
        const Wall::time_point now = Wall::now();
        const int64_t before = player.ShownFrame();
        const double start = ThreadSeconds();
        engine.RunFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        busy += ThreadSeconds() - start;
        if (player.ShownFrame() == before) continue;
        ++shown;
        if (source.IsPlaying())
            apart = std::max(apart, std::abs(source.Position() - static_cast<double>(player.ShownFrame()) / 30));
    }
    // SDL's dummy device waits whole milliseconds, so it is up to 2 % fast. The movie keeps up with it and ends the
    // sooner: what it had no time for isn't left out.
    const double seconds = std::chrono::duration<double>(Wall::now() - begin).count();
    const int due = std::clamp(static_cast<int>(seconds * 30), MovieFrames * 98 / 100, MovieFrames);
    return {busy / shown, due - shown, apart};
}

} // namespace

/// The best of three times, on a sound device that keeps its own time: a computer that does something else for a moment
/// leaves out frames, too.
void MeasureMovie() {
    if (!bench::IsWanted("movie")) return;
    const TemporaryFolder folder;
    const std::string path = folder.Path() + "/waves.mp4";
    const std::vector<float> hum(size_t{MovieFrames} * 1600 * 2, 0.01f);
    WriteMovie(path, {MovieWidth, MovieHeight, 30, MovieFrames, DrawWaves, hum});

    setenv("SDL_AUDIODRIVER", "dummy", true);
    Engine engine;
    const Display display(engine, {.width = MovieWidth, .height = MovieHeight});
    Sound::Join(engine);
    const Ref<GameObject> object = GameObject::Make("Movie");
    const Ref<AudioSource> source = object->AddComponent<AudioSource>();
    const Ref<VideoPlayer> player = object->AddComponent<VideoPlayer>();
    player->SetAudioSource(source);
    player->SetTargetCamera(object->AddComponent<Camera>());
    player->SetUrl(path);

    Course best;
    for (int time = 0; time < 3; ++time) {
        const Course course = Play(engine, *player, *source);
        best = {std::min(best.busy, course.busy), std::min(best.leftOut, course.leftOut),
                std::min(best.apart, course.apart)};
    }
    bench::Value("movie of 720 x 1280, main thread for each of its frames", "ms", best.busy * 1000, {.atMost = 4});
    bench::Value("movie of 720 x 1280, frames of 150 left out", "frames", best.leftOut, {.atMost = 1});
    bench::Value("movie of 720 x 1280, picture and sound apart at most", "ms", best.apart * 1000, {.atMost = 80});
}
