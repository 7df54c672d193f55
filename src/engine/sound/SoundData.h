/// One sound of the game, read from a WAV or Ogg Vorbis file.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class SoundSamples;

/// A short sound is decoded when it is read. A long one stays as its file until it is played; it is then decoded in the
/// background and given up again when nothing plays it any more.
class SoundData {
public:
    /// `file` is the whole file. One that can't be played gives nothing and a line in the log.
    /// `decoded` is what `DecodeShort` made of the same file, if it was asked.
    static std::shared_ptr<const SoundData> Read(std::string name, std::string file,
                                                 std::shared_ptr<const SoundSamples> decoded = nullptr);

    /// Most of the work of reading a short sound, on any thread. None for others.
    static std::shared_ptr<const SoundSamples> DecodeShort(std::string_view file);

    const std::string& Name() const { return m_name; }

    /// In seconds. Always the identical number, so that callers may compare it for equality.
    float Length() const { return m_length; }

    int SampleRate() const { return m_sampleRate; }
    int Channels() const { return m_channels; }
    int64_t Frames() const { return m_frames; }

    /// What a mixer plays. Called by the main thread only.
    std::shared_ptr<const SoundSamples> Samples() const;

private:
    SoundData() = default;

    std::string m_name;
    float m_length = 0.0f;
    int m_sampleRate = 0;
    int m_channels = 0;
    int64_t m_frames = 0;
    std::shared_ptr<const std::string> m_file;
    std::shared_ptr<const SoundSamples> m_kept;
    mutable std::weak_ptr<const SoundSamples> m_playing;
};

} // namespace engine
