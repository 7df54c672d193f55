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
};

/// The sound of a tone at a time since its start. No state, so a note sounds the same wherever it stands.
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

class Track {
public:
    Track(double beatsPerMinute, double beats, Ends ends);

    /// Plays notes one after the other from a beat on. A note is its name, octave and beats: "C4/1 F#4/0.5 -/2"; "-" is
    /// a rest, "+" joins the notes of a chord.
    void Play(const Part& part, double beat, std::string_view notes);

    /// Both channels in turn, with reverb, the loudest sample at `peak`.
    std::vector<float> Finish(double peak);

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
