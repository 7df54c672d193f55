/*
 * Reads sound files into shared objects and hands out their samples. A short sound keeps its
 * decoded samples in `m_kept`; a long one keeps the file's bytes in `m_file`, from which `Samples`
 * starts a decoder when no voice still holds an earlier result.
 */
#include "engine/sound/SoundData.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundFile.h"
#include "engine/sound/SoundSamples.h"

namespace engine {

namespace {

bool IsShort(const SoundFormat& format) {
    return format.frames <= SoundSamples::ShortSeconds * format.sampleRate;
}

} // namespace

std::shared_ptr<const SoundSamples> SoundData::DecodeShort(std::string_view file) {
    auto decoder = std::make_unique<SoundFile>(std::make_shared<const std::string>(file));
    // A broken file gives null just as a long one does; `Read` then opens the file itself and logs
    // the fault.
    if (!decoder->Format() || !IsShort(*decoder->Format())) return nullptr;
    return std::make_shared<const SoundSamples>(std::string(), std::move(decoder));
}

std::shared_ptr<const SoundData> SoundData::Read(std::string name, std::string file,
                                                 std::shared_ptr<const SoundSamples> decoded) {
    // The constructor is private, so `make_shared` can't be used.
    std::shared_ptr<SoundData> sound(new SoundData);
    sound->m_name = std::move(name);
    SoundFormat format;
    if (decoded) {
        format = decoded->Format();
    } else {
        auto bytes = std::make_shared<const std::string>(std::move(file));
        auto decoder = std::make_unique<SoundFile>(bytes);
        if (!decoder->Format()) {
            Log::Error("The sound " + sound->m_name + " can't be played: " + decoder->Fault());
            return nullptr;
        }
        format = *decoder->Format();
        if (IsShort(format))
            decoded = std::make_shared<const SoundSamples>(std::string(), std::move(decoder));
        else
            sound->m_file = std::move(bytes);
    }
    sound->m_sampleRate = format.sampleRate;
    sound->m_channels = format.channels;
    sound->m_frames = format.frames;
    sound->m_length = static_cast<float>(static_cast<double>(format.frames) / format.sampleRate);
    // Short sounds are decoded without a name, so damage is reported here, where the name is
    // known.
    if (decoded && decoded->IsDamaged()) SoundSamples::LogDamage(sound->m_name);
    sound->m_kept = std::move(decoded);
    return sound;
}

std::shared_ptr<const SoundSamples> SoundData::Samples() const {
    if (m_kept) return m_kept;
    // Voices that overlap share one decoding. The weak pointer lets it go with the last of them,
    // and it is checked and replaced without a lock, hence the single calling thread.
    std::shared_ptr<const SoundSamples> samples = m_playing.lock();
    if (!samples) {
        samples = std::make_shared<const SoundSamples>(m_name, std::make_unique<SoundFile>(m_file));
        m_playing = samples;
    }
    return samples;
}

} // namespace engine
