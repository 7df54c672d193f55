/// Plays an MP4 file into a texture or over a camera's picture, in real time and in step with its sound. Pictures are
/// decoded beside the main thread, a few ahead; those that come too late are left out.
///
///     player->SetUrl("file://" + path);
///     player->SetAudioSource(source);
///     player->Play();
#pragma once

#include "engine/draw/scene/Camera.h"
#include "engine/sound/AudioSource.h"
#include "engine/video/MovieFile.h"

#include <deque>

namespace engine {

class Letterbox;

class VideoPlayer : public Component {
    ENGINE_CLASS(VideoPlayer, Component)

public:
    /// A path, with or without "file://". Ends what is playing.
    void SetUrl(std::string url);
    const std::string& Url() const { return m_url; }
    bool IsLooping() const { return m_loop; }
    void SetLooping(bool loops) { m_loop = loops; }

    // Where it goes, beside its own texture.

    /// Its first sound track plays there. Set it before preparing: without a source the sound isn't read.
    void SetAudioSource(const Ref<AudioSource>& source) { m_audioSource = source; }
    /// The whole picture shows in front of what that camera sees.
    void SetTargetCamera(const Ref<Camera>& camera);
    /// The picture fills it.
    void SetTargetTexture(const Ref<RenderTexture>& texture) { m_targetTexture = texture; }
    Ref<RenderTexture> TargetTexture() const { return m_targetTexture; }

    /// Opens the file in the background, then calls `Prepared` or `Failed`. The object needn't be active for that.
    void Prepare();
    bool IsPrepared() const { return m_state == State::Prepared; }
    /// The file is missing or no movie, which is logged.
    bool HasFailed() const { return m_state == State::Failed; }

    /// Prepares first if need be. After the end it begins anew. The movie stands still while its object is inactive.
    void Play();
    void Pause();
    /// Lets go of the file, the sound and the texture.
    void Stop();
    bool IsPlaying() const { return m_isPlaying && IsPrepared(); }

    // These are 0 or absent until it is prepared.

    Ref<Texture> GetTexture() const { return m_picture; }
    int Width() const { return m_format.width; }
    int Height() const { return m_format.height; }
    int64_t FrameCount() const { return m_format.frameCount; }
    /// The one that is due; `FrameCount` after the end.
    int64_t Frame() const;
    void SetFrame(int64_t frame);
    /// The one that is in the texture.
    int64_t ShownFrame() const { return m_shownFrame; }
    /// In seconds.
    double Time() const { return m_time; }

    BoundEvent<Ref<VideoPlayer>>& Prepared() { return m_prepared; }
    BoundEvent<Ref<VideoPlayer>>& Failed() { return m_failed; }
    /// Also each time that it loops. A damaged movie ends where its damage begins.
    BoundEvent<Ref<VideoPlayer>>& Ended() { return m_ended; }

protected:
    void OnEnable() override;
    void OnFrame() override;
    void OnDestroy() override { Stop(); }

private:
    enum class State { Idle, Preparing, Prepared, Failed };
    struct Opening;
    struct Decoding;

    void Take(Opening& opened);
    void Take(Decoding& decoded);
    void DecodeAhead();
    void Advance();
    void DropFrame();
    void Show(const MovieFrame& frame);
    void PlaySound();
    void End();

    std::string m_url;
    bool m_loop = false;
    bool m_playAutomatically = false;
    Ref<AudioSource> m_audioSource;
    AssetRef<RenderTexture> m_targetTexture;

    State m_state = State::Idle;
    bool m_isPlaying = false;
    double m_time = 0.0;
    MovieFormat m_format;
    AssetRef<RenderTexture> m_picture;
    AssetRef<AudioClip> m_sound;
    Ref<Letterbox> m_onCamera;

    std::shared_ptr<MovieFile> m_file; // absent while a job has it
    std::deque<MovieFrame> m_ahead;
    std::vector<MovieFrame> m_used; // fresh memory for each frame would cost more than decoding it
    int64_t m_nextFrame = 0;        // to be decoded
    int64_t m_endFrame = 0;         // the first that can't be
    int64_t m_shownFrame = 0;
    uint32_t m_run = 0;   // jobs of an earlier file bring nothing
    uint32_t m_jumps = 0; // nor those from before a jump

    BoundEvent<Ref<VideoPlayer>> m_prepared;
    BoundEvent<Ref<VideoPlayer>> m_failed;
    BoundEvent<Ref<VideoPlayer>> m_ended;
};

} // namespace engine
