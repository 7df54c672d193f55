/// Decodes a WAV or Ogg Vorbis file that is held in memory, from its beginning to its end.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

struct sf_private_tag;

namespace engine {

struct SoundFormat {
    int sampleRate = 0;
    int channels = 0;
    int64_t frames = 0;
};

class SoundFile {
public:
    explicit SoundFile(std::shared_ptr<const std::string> bytes);
    ~SoundFile();

    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    /// What the file says of itself, or why it can't be played.
    const std::optional<SoundFormat>& Format() const { return m_format; }
    const std::string& Fault() const { return m_fault; }

    /// Decodes the next frames and returns how many there were; fewer than asked for at the end or at damaged data.
    int64_t Read(std::span<int16_t> samples);

private:
    struct Memory;

    std::string FindFault(const SoundFormat& format) const;

    std::unique_ptr<Memory> m_memory;
    sf_private_tag* m_handle = nullptr;
    std::optional<SoundFormat> m_format;
    std::string m_fault;
    std::vector<float> m_decoded;
};

} // namespace engine
