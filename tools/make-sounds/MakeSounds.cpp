/// Writes the sample's sounds as Ogg Vorbis files: make_sounds FOLDER
#include "tools/make-sounds/Sounds.h"
#include "tools/make-sounds/Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <sndfile.h>
#include <stdexcept>
#include <string>

namespace {

using namespace sounds;

struct Output {
    const char* name;
    std::vector<float> (*make)();
    double quality; ///< The encoder's, from 0 to 1.
};

constexpr Output Outputs[] = {
    {"MenuTheme", MenuTheme, 0.5},     {"BattleTheme", BattleTheme, 0.5},
    {"BossTheme", BossTheme, 0.3},     {"VictoryTheme", VictoryTheme, 0.3},
    {"NightTheme", NightTheme, 0.3},   {"StarlightTheme", StarlightTheme, 0.3},
    {"ButtonClick", ButtonClick, 0.4}, {"Confirm", Confirm, 0.4},
    {"Cancel", Cancel, 0.4},           {"Error", Error, 0.4},
    {"Notice", Notice, 0.4},           {"Reward", Reward, 0.4},
};

void Write(const std::filesystem::path& path, const std::vector<float>& samples, double quality) {
    SF_INFO info = {};
    info.samplerate = SampleRate;
    info.channels = 2;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(path.string() + ": " + sf_strerror(nullptr));
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    // In parts: the encoder takes what it is given onto the stack.
    constexpr sf_count_t FramesAtOnce = 4096;
    const auto frames = static_cast<sf_count_t>(samples.size() / 2);
    sf_count_t written = 0;
    for (sf_count_t done = 0; done < frames; done += FramesAtOnce) {
        written += sf_writef_float(file, samples.data() + 2 * done, std::min(FramesAtOnce, frames - done));
    }
    if (sf_close(file) != 0 || written != frames) throw std::runtime_error(path.string() + " couldn't be written");
}

void WriteAll(const std::filesystem::path& folder, const std::vector<NamedSound>& sounds, double quality) {
    for (const NamedSound& sound : sounds)
        Write(folder / (std::string(sound.name) + ".ogg"), sound.samples, quality);
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_sounds FOLDER\n", stderr);
        return 2;
    }
    try {
        for (const Output& output : Outputs) {
            Write(std::filesystem::path(arguments[1]) / (std::string(output.name) + ".ogg"), output.make(),
                  output.quality);
        }
        const std::filesystem::path effects = std::filesystem::path(arguments[1]) / "Effect";
        std::filesystem::create_directories(effects);
        WriteAll(arguments[1], BodySounds(), 0.3);
        WriteAll(effects, BattleSounds(), 0.2);
        WriteAll(effects, ShowSounds(), 0.3);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
