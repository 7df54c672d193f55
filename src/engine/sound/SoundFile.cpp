/*
 * Opens a sound held in memory with libsndfile, checks what it claims about itself, and decodes it
 * to 16-bit samples. The library reaches the bytes through a set of callbacks over a read
 * position. The constructor leaves either a format or a fault; reading is possible only with a
 * format, as it takes the channel count from there.
 */
#include "engine/sound/SoundFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <sndfile.h>

namespace engine {

namespace {

constexpr int MostChannels = 2;
constexpr int LowestSampleRate = 4000;
constexpr int HighestSampleRate = 96000;
constexpr int64_t LongestSeconds = 1800;
/// The smallest packet of Ogg Vorbis is one byte and holds at most this much.
constexpr int64_t MostFramesPerByte = 8192;
constexpr int64_t FramesPerRead = 4096;

} // namespace

struct SoundFile::Memory {
    std::shared_ptr<const std::string> bytes;
    sf_count_t position = 0;

    sf_count_t Size() const { return static_cast<sf_count_t>(bytes->size()); }

    static sf_count_t GetSize(void* self) { return static_cast<Memory*>(self)->Size(); }

    static sf_count_t Seek(sf_count_t offset, int from, void* self) {
        auto& memory = *static_cast<Memory*>(self);
        // With 1000 bytes and the position at 100, a seek from the current position accepts
        // offsets from -100 to 900. The position therefore stays between 0 and the size, which
        // Read relies on.
        const sf_count_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? memory.position : memory.Size();
        // A damaged file may ask for any offset: compare before adding.
        if (offset < -base || offset > memory.Size() - base) return -1;
        return memory.position = base + offset;
    }

    static sf_count_t Read(void* target, sf_count_t count, void* self) {
        auto& memory = *static_cast<Memory*>(self);
        // Near the end the count shrinks to the bytes that are left, down to 0, so the copy stays
        // inside the string.
        count = std::clamp<sf_count_t>(count, 0, memory.Size() - memory.position);
        std::memcpy(target, memory.bytes->data() + memory.position, static_cast<size_t>(count));
        memory.position += count;
        return count;
    }

    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
    static sf_count_t Tell(void* self) { return static_cast<Memory*>(self)->position; }
};

SoundFile::SoundFile(std::shared_ptr<const std::string> bytes) : m_memory(std::make_unique<Memory>(std::move(bytes))) {
    // The decoder knows many more forms, most of them hardly ever tested against damaged files.
    const std::string& file = *m_memory->bytes;
    if (!file.starts_with("RIFF") && !file.starts_with("OggS")) {
        m_fault = "neither WAV nor Ogg Vorbis";
        return;
    }
    SF_VIRTUAL_IO access = {Memory::GetSize, Memory::Seek, Memory::Read, Memory::Write, Memory::Tell};
    SF_INFO info = {};
    m_handle = sf_open_virtual(&access, SFM_READ, &info, m_memory.get());
    if (!m_handle) {
        m_fault = sf_strerror(nullptr);
        return;
    }
    const SoundFormat format{info.samplerate, info.channels, info.frames};
    m_fault = FindFault(format);
    // Even with a fault the handle stays open until the destructor; the empty format is what marks
    // the file as unplayable.
    if (m_fault.empty()) m_format = format;
}

SoundFile::~SoundFile() {
    // The handle is closed here, before the members go, because it still points to m_memory.
    if (m_handle) sf_close(m_handle);
}

std::string SoundFile::FindFault(const SoundFormat& format) const {
    if (format.channels < 1 || format.channels > MostChannels) return "neither mono nor stereo";
    if (format.sampleRate < LowestSampleRate || format.sampleRate > HighestSampleRate) return "odd sample rate";
    if (format.frames < 1) return "no sound in it";
    if (format.frames > LongestSeconds * format.sampleRate) return "longer than half an hour";
    // Dividing the frames avoids a product that might overflow. A file of 1000 bytes may claim up
    // to 8200191 frames; one more makes the quotient 1001 and is refused, before a caller reserves
    // memory for it.
    if (format.frames / MostFramesPerByte > m_memory->Size()) return "longer than its data";
    return {};
}

int64_t SoundFile::Read(std::span<int16_t> samples) {
    const int64_t channels = m_format->channels;
    const int64_t wanted = static_cast<int64_t>(samples.size()) / channels;
    m_decoded.resize(static_cast<size_t>(FramesPerRead * channels));
    int64_t done = 0;
    while (done < wanted) {
        const int64_t count = sf_readf_float(m_handle, m_decoded.data(), std::min(FramesPerRead, wanted - done));
        if (count <= 0) break;
        // The decoder's own 16-bit output wraps around where Vorbis overshoots.
        std::transform(m_decoded.begin(), m_decoded.begin() + count * channels, samples.begin() + done * channels,
                       [](float value) {
                           // 0.5 becomes 16384, while 1.2 becomes 39321.6 and is held at 32767.
                           // NaN has to go first, as the clamp would let it through and its
                           // conversion to an integer has no defined result.
                           const float scaled = std::isfinite(value) ? value * 32768.0f : 0.0f;
                           return static_cast<int16_t>(std::lrint(std::clamp(scaled, -32768.0f, 32767.0f)));
                       });
        done += count;
    }
    return done;
}

} // namespace engine
