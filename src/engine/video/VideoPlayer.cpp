/*
 * Plays a movie by decoding a few pictures ahead on the thread pool and showing them as its clock
 * reaches them. Opening and decoding jobs work on shared records of their own and hand them over
 * to the player when done. The movie file travels with a decoding job, so a null m_file means that
 * one is under way and no second may start. Stop raises m_run, which makes outstanding results
 * void, while a jump raises m_jumps, which voids only the pictures. When a sound is playing, it
 * corrects the clock.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/base/Log.h"
#include "engine/draw/scene/Letterbox.h"
#include "engine/objects/Clock.h"
#include "engine/platform/ThreadPool.h"
#include "engine/sound/SoundData.h"

namespace engine {

CLASS_TABLE(VideoPlayer, FIELD(m_url), FIELD(m_loop), FIELD(m_playAutomatically), FIELD(m_audioSource),
            FIELD(m_targetTexture), METHOD(Play), METHOD(Pause), METHOD(Stop))

namespace {

constexpr size_t FramesAhead = 4;
/// The sound's clock moves in steps, as the device takes its samples. The movie's own follows it beyond this distance.
constexpr double LargestDrift = 0.03;

} // namespace

struct VideoPlayer::Opening {
    std::shared_ptr<MovieFile> file;
    std::optional<MovieFrame> first;
    std::vector<MovieFrame> memory;
    std::string sound;
    std::shared_ptr<const SoundSamples> samples;
    std::string fault = "it has no picture";
};

struct VideoPlayer::Decoding {
    std::shared_ptr<MovieFile> file;
    uint32_t jumps = 0;
    int64_t next = 0;
    std::vector<MovieFrame> used;
    std::vector<MovieFrame> frames = {};
    bool isWhole = false; ///< All that were asked for have come.
};

void VideoPlayer::OnEnable() {
    if (m_playAutomatically && m_state == State::Idle) Play();
    if (IsPlaying()) PlaySound(); // its source fell silent with the object
}

void VideoPlayer::SetUrl(std::string url) {
    Stop();
    m_url = std::move(url);
}

void VideoPlayer::SetTargetCamera(const Ref<Camera>& camera) {
    if (m_onCamera) DestroyNow(m_onCamera);
    m_onCamera = camera ? camera->Owner().AddComponent<Letterbox>() : nullptr;
    if (m_onCamera) m_onCamera->SetPicture(m_picture);
}

// Preparing

void VideoPlayer::Prepare() {
    if (m_state == State::Preparing || m_state == State::Prepared) return;
    m_state = State::Preparing;
    constexpr std::string_view Scheme = "file://";
    const auto opening = std::make_shared<Opening>();
    ThreadPool::Run(
        [opening, path = m_url.substr(m_url.starts_with(Scheme) ? Scheme.size() : 0), hasSound = !!m_audioSource] {
            try {
                opening->file = std::make_shared<MovieFile>(path);
                opening->first = opening->file->Read(0);
                // Copies of the first picture serve as buffers that already have the right size,
                // so later decoding can reuse their memory.
                if (opening->first) opening->memory.assign(FramesAhead, *opening->first);
                if (hasSound) opening->sound = opening->file->ReadSound();
                if (!opening->sound.empty()) opening->samples = SoundData::DecodeShort(opening->sound);
            } catch (const Error& error) {
                opening->fault = error.what();
            }
        },
        [opening, self = Ref<VideoPlayer>(this), run = m_run](ThreadPool::Outcome) {
            // The player may be gone, or stopped and started anew, since the job began; its result
            // is then dropped.
            if (self && self->m_run == run) self->Take(*opening);
        });
}

void VideoPlayer::Take(Opening& opened) {
    if (!opened.first) {
        m_state = State::Failed;
        m_isPlaying = false;
        Log::Warning("The movie " + m_url + " can't be played: " + opened.fault);
        return m_failed.Call(this);
    }
    m_state = State::Prepared;
    m_file = std::move(opened.file);
    m_used = std::move(opened.memory);
    m_format = m_file->Format();
    m_endFrame = m_format.frameCount;
    m_nextFrame = opened.first->number + 1;
    // The texture has to exist before Show draws into it. The callback comes last, since its
    // handler may already steer or stop the player.
    m_picture = RenderTexture::Make(m_format.width, m_format.height, {.depth = DepthBits::None});
    if (m_onCamera) m_onCamera->SetPicture(m_picture);
    Show(*opened.first);
    if (!opened.sound.empty())
        if (const auto sound = SoundData::Read(m_url, std::move(opened.sound), opened.samples))
            m_sound = AudioClip::Make(m_url, sound);
    DecodeAhead();
    if (m_isPlaying) PlaySound();
    m_prepared.Call(this);
}

// Steering

void VideoPlayer::Play() {
    if (m_isPlaying) return;
    // A movie at its end starts over. The jump comes before m_isPlaying is set, or SetFrame would
    // start the sound as well.
    if (IsPrepared() && Frame() >= FrameCount()) SetFrame(0);
    m_isPlaying = true;
    IsPrepared() ? PlaySound() : Prepare();
}

void VideoPlayer::PlaySound() {
    if (!m_audioSource || !m_sound) return;
    m_audioSource->Stop();
    // The sound may be shorter than the movie; the clock then runs on frame time alone.
    if (m_time >= m_sound->Length()) return;
    m_audioSource->SetClip(m_sound);
    m_audioSource->SetPosition(m_time);
    m_audioSource->Play();
}

void VideoPlayer::Pause() {
    m_isPlaying = false;
    if (m_audioSource && m_sound) m_audioSource->Stop();
}

void VideoPlayer::Stop() {
    Pause();
    // Jobs that are still running keep their own share of the file, and their results no longer
    // match this number.
    ++m_run;
    m_state = State::Idle;
    m_time = 0.0;
    m_shownFrame = 0;
    m_format = {};
    m_file.reset();
    m_ahead.clear();
    m_used.clear();
    if (m_audioSource && m_sound) m_audioSource->SetClip(nullptr);
    if (m_sound) DestroyNow(m_sound);
    if (m_picture) DestroyNow(m_picture);
}

int64_t VideoPlayer::Frame() const {
    constexpr double Rounding = 1e-6;
    // A time made from a frame number may come back slightly too small: 28.9999999999 still has to
    // count as frame 29 when the fraction is cut off.
    return std::min(static_cast<int64_t>(m_time * m_format.frameRate + Rounding), m_format.frameCount);
}

void VideoPlayer::SetFrame(int64_t frame) {
    if (!IsPrepared()) return;
    m_nextFrame = std::clamp<int64_t>(frame, 0, m_endFrame - 1);
    m_time = static_cast<double>(m_nextFrame) / m_format.frameRate;
    // Pictures still being decoded for the old position are now stale. If a job has the file,
    // DecodeAhead below does nothing, and a later frame starts from m_nextFrame once the file is
    // back.
    ++m_jumps;
    while (!m_ahead.empty())
        DropFrame();
    DecodeAhead();
    if (m_isPlaying) PlaySound();
}

// Playing

void VideoPlayer::OnFrame() {
    if (!IsPrepared()) return;
    if (m_isPlaying) Advance();
    // Passes over pictures that are already overtaken. With 10, 11 and 12 waiting at frame 11, 10
    // is dropped, 11 is shown and 12 stays.
    while (m_ahead.size() > 1 && m_ahead[1].number <= Frame())
        DropFrame();
    if (!m_ahead.empty() && m_ahead.front().number <= Frame()) {
        Show(m_ahead.front());
        DropFrame();
    }
    DecodeAhead();
    if (m_isPlaying && Frame() >= m_endFrame) End();
}

void VideoPlayer::DropFrame() {
    // The pixels' memory goes back to the pool of buffers for the next decoding job.
    m_used.push_back(std::move(m_ahead.front()));
    m_ahead.pop_front();
}

void VideoPlayer::Advance() {
    m_time += Clock::UnscaledDelta();
    if (!m_sound || !m_audioSource || !m_audioSource->IsPlaying()) return;
    // Small differences are left alone, so the movie doesn't jerk with the sound's steps. At 2.000
    // s, a sound at 1.985 changes nothing, while one at 1.960 sets the clock back to 1.960.
    if (const double heard = m_audioSource->Position(); std::abs(heard - m_time) > LargestDrift) m_time = heard;
}

void VideoPlayer::Show(const MovieFrame& frame) {
    m_shownFrame = frame.number;
    m_picture->BeginDrawing(); // its first drawing makes its storage anew
    m_picture->SetPixels(0, 0, m_format.width, m_format.height, frame.pixels);
    if (m_targetTexture) CopyPicture(*m_picture, *m_targetTexture);
}

void VideoPlayer::End() {
    if (m_loop) {
        SetFrame(0);
    } else {
        Pause();
        // Uses the full length even if damage ended the movie earlier, so that Play recognizes the
        // end and starts over.
        m_time = static_cast<double>(m_format.frameCount) / m_format.frameRate;
    }
    m_ended.Call(this);
}

void VideoPlayer::DecodeAhead() {
    if (!m_file || m_ahead.size() >= FramesAhead || m_nextFrame >= m_endFrame) return;
    // If playing has fallen behind, decoding skips to the current frame: with 50 next and the
    // clock at 58, it asks for 58.
    const int64_t next = std::min(std::max(m_nextFrame, Frame()), m_endFrame - 1);
    // The number of buffers is also the number of pictures asked for: with one still waiting,
    // three.
    m_used.resize(FramesAhead - m_ahead.size());
    const auto decoding = std::make_shared<Decoding>(std::move(m_file), m_jumps, next, std::exchange(m_used, {}));
    ThreadPool::Run(
        [decoding] {
            for (MovieFrame& used : decoding->used) {
                std::optional<MovieFrame> frame = decoding->file->Read(decoding->next, std::move(used));
                if (!frame) return;
                decoding->next = frame->number + 1;
                decoding->frames.push_back(std::move(*frame));
            }
            decoding->isWhole = true;
        },
        [decoding, self = Ref<VideoPlayer>(this), run = m_run](ThreadPool::Outcome) {
            if (self && self->m_run == run) self->Take(*decoding);
        });
}

void VideoPlayer::Take(Decoding& decoded) {
    // The file comes back even when a jump has voided the pictures, or decoding could never start
    // again.
    m_file = std::move(decoded.file);
    if (decoded.jumps != m_jumps) return;
    std::ranges::move(decoded.frames, std::back_inserter(m_ahead));
    m_nextFrame = decoded.next;
    // Coming up short is normal at the end. Before it, the file is damaged: if 120 of 300 was the
    // last good picture, the end moves to 121. It stays at least 1, so that the range in SetFrame
    // isn't empty.
    if (decoded.isWhole || m_nextFrame >= m_endFrame) return;
    m_endFrame = std::max<int64_t>(m_nextFrame, 1);
    Log::Warning("The movie " + m_url + " is damaged: it ends at frame " + std::to_string(m_endFrame));
}

} // namespace engine
