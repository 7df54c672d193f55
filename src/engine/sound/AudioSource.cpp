/*
 * Plays clips through the mixer: m_voice is the source's main sound, m_once holds those laid over
 * it. Setters store their value and pass it on only if there is a mixer, so a source keeps its
 * settings without one. UpdateAll then brings the voices of all enabled sources in line with
 * fields that changed and objects that moved.
 */
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"

namespace engine {

ENUM_TABLE(SoundSpace, MEMBER(Everywhere), MEMBER(World))
CLASS_TABLE(AudioSource, FIELD(m_clip), FIELD(m_volume), FIELD(m_pitch), FIELD(m_loop), FIELD(m_loopStart),
            FIELD(m_playAutomatically), FIELD(m_space), FIELD(m_fullVolumeDistance), METHOD(SetClip), METHOD(Play),
            METHOD(Pause), METHOD(Stop))

namespace {

std::vector<AudioSource*> g_sources; // those that are switched on

bool IsUnderWay(const Mixer& mixer, Voice voice) {
    return mixer.IsPlaying(voice) || mixer.IsPaused(voice);
}

} // namespace

void AudioSource::UpdateAll(Mixer& mixer) {
    // Nothing in Update may switch a source on or off, as that would change the list during the
    // walk.
    for (AudioSource* source : g_sources)
        source->Update(mixer);
}

void AudioSource::Update(Mixer& mixer) {
    // Voices that have ended go first, so the loops below reach only live ones; paused ones stay.
    std::erase_if(m_once, [&](const Once& once) { return !IsUnderWay(mixer, once.voice); });
    // Each overlaid sound keeps its own share: one played at 0.5 is heard at 0.4 while the source
    // is at 0.8, and at 0.2 once that falls to 0.4.
    if (m_volume != m_heardVolume) {
        m_heardVolume = m_volume;
        mixer.SetVolume(m_voice, m_volume);
        for (const Once& once : m_once)
            mixer.SetVolume(once.voice, once.volume * m_volume);
    }
    if (m_pitch != m_heardPitch) {
        m_heardPitch = m_pitch;
        // Overlaid sounds keep the pitch they began with.
        mixer.SetPitch(m_voice, m_pitch);
    }
    if (m_space != SoundSpace::World) return;
    if (mixer.IsPlaying(m_voice)) mixer.SetPlace(m_voice, Place());
    for (const Once& once : m_once)
        mixer.SetPlace(once.voice, Place());
}

void AudioSource::SetClip(const Ref<AudioClip>& clip) {
    // Setting the same clip again doesn't interrupt it.
    if (clip == m_clip) return;
    if (Mixer* mixer = Sound::GetMixer()) mixer->Stop(m_voice);
    // A start position belongs to the old clip, so SetPosition must come after SetClip.
    m_startPosition = 0.0;
    m_clip = clip;
}

void AudioSource::SetVolume(float volume) {
    m_volume = volume;
    if (Mixer* mixer = Sound::GetMixer()) Update(*mixer);
}

void AudioSource::SetPitch(float pitch) {
    m_pitch = pitch;
    if (Mixer* mixer = Sound::GetMixer()) Update(*mixer);
}

void AudioSource::SetLooping(bool loops) {
    m_loop = loops;
    if (Mixer* mixer = Sound::GetMixer()) mixer->SetLoop(m_voice, Loop());
}

void AudioSource::SetLoopStart(double seconds) {
    m_loopStart = seconds;
    if (Mixer* mixer = Sound::GetMixer()) mixer->SetLoop(m_voice, Loop());
}

void AudioSource::SetSpace(SoundSpace space) {
    m_space = space;
    Mixer* mixer = Sound::GetMixer();
    if (!mixer) return;
    mixer->SetPlace(m_voice, Place());
    for (const Once& once : m_once)
        mixer->SetPlace(once.voice, Place());
}

std::optional<LoopSection> AudioSource::Loop() const {
    return m_loop ? std::optional(LoopSection{.start = m_loopStart}) : std::nullopt;
}

std::optional<SoundPlace> AudioSource::Place() const {
    if (m_space == SoundSpace::Everywhere) return std::nullopt;
    return SoundPlace{Owner().Position(), m_fullVolumeDistance};
}

double AudioSource::Position() const {
    const Mixer* mixer = Sound::GetMixer();
    // A paused voice still reports its own place. After an end by itself this gives 0, unless a
    // new start was set, because Start has used up the old one.
    return mixer && IsUnderWay(*mixer, m_voice) ? mixer->Position(m_voice) : m_startPosition;
}

void AudioSource::SetPosition(double seconds) {
    Mixer* mixer = Sound::GetMixer();
    if (mixer && IsUnderWay(*mixer, m_voice))
        mixer->SetPosition(m_voice, seconds);
    else
        m_startPosition = seconds;
}

void AudioSource::Play() {
    Mixer* mixer = Sound::GetMixer();
    if (mixer && mixer->IsPaused(m_voice))
        mixer->Resume(m_voice);
    else
        Start(std::nullopt);
}

void AudioSource::PlayAt(double clock) {
    // Unlike Play, this begins anew even during a pause.
    Start(clock);
}

void AudioSource::Start(std::optional<double> clock) {
    Mixer* mixer = Sound::GetMixer();
    // Returning here leaves m_startPosition for a later attempt.
    if (!mixer || !m_clip || !IsActiveAndEnabled()) return;
    mixer->Stop(m_voice);
    // The voice gets these values below, so the next Update needn't send them again.
    m_heardVolume = m_volume;
    m_heardPitch = m_pitch;
    // The start position serves once: after SetPosition(12.5) the first Play begins at 12.5, the
    // next at 0.
    m_voice = mixer->Play(m_clip->Sound(), {.volume = m_volume,
                                            .pitch = m_pitch,
                                            .loop = Loop(),
                                            .position = std::exchange(m_startPosition, 0.0),
                                            .startTime = clock,
                                            .place = Place()});
}

void AudioSource::PlayOnce(const Ref<AudioClip>& clip, float volume) {
    Mixer* mixer = Sound::GetMixer();
    if (!mixer || !clip || !IsActiveAndEnabled()) return;
    VoiceSettings settings;
    settings.volume = volume * m_volume;
    settings.pitch = m_pitch;
    settings.place = Place();
    // Stored without the source's volume, so that Update can multiply by the current one.
    m_once.push_back({mixer->Play(clip->Sound(), settings), volume});
}

void AudioSource::Pause() {
    // Overlaid sounds play on.
    if (Mixer* mixer = Sound::GetMixer()) mixer->Pause(m_voice);
}

void AudioSource::Resume() {
    if (Mixer* mixer = Sound::GetMixer(); mixer && mixer->IsPaused(m_voice)) mixer->Resume(m_voice);
}

void AudioSource::Stop() {
    m_startPosition = 0.0;
    Mixer* mixer = Sound::GetMixer();
    if (!mixer) return;
    mixer->Stop(m_voice);
    // Emptied as well, so Update doesn't meet stopped voices.
    for (const Once& once : std::exchange(m_once, {}))
        mixer->Stop(once.voice);
}

bool AudioSource::IsPlaying() const {
    const Mixer* mixer = Sound::GetMixer();
    // An overlaid sound counts even while the main voice is paused.
    return mixer && (mixer->IsPlaying(m_voice) ||
                     std::ranges::any_of(m_once, [&](const Once& once) { return mixer->IsPlaying(once.voice); }));
}

void AudioSource::OnEnable() {
    g_sources.push_back(this);
    if (m_playAutomatically) Play();
}

void AudioSource::OnDisable() {
    std::erase(g_sources, this);
    // This also clears the start position, so a source switched on again plays from the beginning.
    Stop();
}

} // namespace engine
