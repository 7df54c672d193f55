/// A small synthesizer: notes written as text, played by computed instruments onto a stereo track.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace sounds {

/// Half of what devices play: nothing here reaches above 12 kHz, and small files keep a clean sound.
inline constexpr int SampleRate = 24000;

/// One note as an instrument sees it.
struct Tone {
    double frequency = 440.0;
    double seconds = 1.0; ///< Until the key is let go.
    double start = 0.0; ///< On its track, in seconds. Noises tell by it where they stand: no two strokes are the same.
};

/// The sound of a tone at a time since its start. No state.
using Instrument = double (*)(const Tone& tone, double time);

double ElectricPiano(const Tone& tone, double time);
double Pad(const Tone& tone, double time);
double Flute(const Tone& tone, double time);
double Bell(const Tone& tone, double time);
double SoftBass(const Tone& tone, double time);
double DrivingBass(const Tone& tone, double time);
double Strings(const Tone& tone, double time);
double Brass(const Tone& tone, double time);
double Wood(const Tone& tone, double time);
double Kick(const Tone& tone, double time);
double Snare(const Tone& tone, double time);
double Shaker(const Tone& tone, double time);

/// How a part stands in the whole.
struct Part {
    Instrument instrument;
    double volume = 1.0;
    double side = 0.0; ///< -1 left, 1 right.
    double room = 0.3; ///< How much of it goes into the reverb.
};

/// An open track fades out over its last quarter. What rings past a joined track's end is heard at its beginning, so
/// that it can be played in a circle.
enum class Ends { Open, Joined };

/// How loud a sound is to an ear at a phone's speaker, in its loudest fifth of a second. In decibels: 0 is a full tone,
/// and 10 less are half as loud. Each kind of sound has its rank, so that a new one fits in.
namespace loudness {
inline constexpr double Blow = -16.0;
inline constexpr double Event = -18.0; ///< An arrival, a fall, a reward.
inline constexpr double State = -21.0; ///< What a skill leaves behind.
inline constexpr double Body = -24.0;  ///< Steps and swings, at the full volume that few of them have.
inline constexpr double Fight = -22.0; ///< The music below all these.
inline constexpr double Music = -16.0; ///< Any other: menus have little else.
inline constexpr double Button = -17.0;
/// What stands out from that music too is louder by this than its rank.
inline constexpr double OverMusic = 4.5;
} // namespace loudness

class Track {
public:
    Track(double beatsPerMinute, double beats, Ends ends);

    /// Plays notes one after the other from a beat on. A note is its name, octave and beats: "C4/1 F#4/0.5 -/2"; "-" is
    /// a rest, "+" joins the notes of a chord.
    void Play(const Part& part, double beat, std::string_view notes);

    /// Both channels in turn, with reverb, as loud as that in decibels. A sharp sound stays softer rather than clip.
    std::vector<float> Finish(double loudness);

private:
    using Frame = std::array<double, 2>;

    void AddTone(const Part& part, double beat, const Tone& tone);
    std::vector<Frame> Reverberate() const;

    double m_secondsPerBeat;
    Ends m_ends;
    std::vector<Frame> m_dry;
    std::vector<double> m_room;
};

} // namespace sounds
