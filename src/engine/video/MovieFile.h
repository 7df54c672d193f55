/// Decodes an MP4 file: its pictures one after the other, and its sound as a whole. Any one thread at a time may use
/// it.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct MovieFormat {
    int width = 0;
    int height = 0;
    double frameRate = 0.0;
    int64_t frameCount = 0;
};

struct MovieFrame {
    int64_t number = 0;
    std::vector<uint8_t> pixels; ///< As textures take them: 4 bytes each, row 0 at the bottom.
};

class MovieFile {
public:
    static constexpr int LargestSide = 4096;
    /// Sound beyond this is left out, as all of it is held in memory.
    static constexpr int LongestSoundSeconds = 900;

    /// Raises an Error for a file that is missing or isn't a movie.
    explicit MovieFile(const std::string& path);
    ~MovieFile();
    MovieFile(const MovieFile&) = delete;
    MovieFile& operator=(const MovieFile&) = delete;

    const MovieFormat& Format() const { return m_format; }

    /// The first sound track as a WAV file, as far as it is whole; empty without one.
    std::string ReadSound() const;

    /// The next picture whose number is at least `earliest`, which may lie before the last one. None at the end, and
    /// from damaged data on. It uses the memory of a frame that is no longer needed, if it gets one.
    std::optional<MovieFrame> Read(int64_t earliest, MovieFrame used = {});

private:
    class Track;
    struct Converter;

    MovieFrame Convert(int64_t number, MovieFrame frame);

    std::string m_path;
    std::unique_ptr<Track> m_pictures;
    std::unique_ptr<Converter> m_converter;
    MovieFormat m_format;
    int64_t m_lastNumber = -1;
};

} // namespace engine
