/*
 * Reads pictures and sound from an MP4 file with FFmpeg. A track opens the file for one kind of
 * stream and turns packets into decoded frames. For pictures, timestamps become frame numbers,
 * earlier frames are passed over, and the wanted one is converted to RGBA with its rows turned
 * upside down. Sound goes through a second track of its own and is resampled into a WAV file in
 * memory. Reading pictures keeps a position, so a request at or before the last number has to seek
 * first.
 */
#include "engine/video/MovieFile.h"

#include "engine/base/Error.h"
#include "engine/video/Libraries.h"

#include <cmath>

namespace engine {

using video::Owned;

namespace {

constexpr int SoundRate = 48000;
constexpr int SoundChannels = 2;
constexpr int SoundFrameBytes = SoundChannels * sizeof(int16_t);
constexpr size_t WavHeadBytes = 44;
constexpr double HighestFrameRate = 240.0;

// Fills in the head last, because its sizes are known only then; the caller has kept 44 bytes free
// for it. One second of sound is 192000 bytes, so the file has 192044, with 192036 in the first
// size field and 192000 in the last.
void WriteWavHead(std::string& file) {
    const auto size = static_cast<uint32_t>(file.size());
    std::string head;
    // Writes the lowest byte first, as WAV wants: 48000 in four bytes becomes 80 BB 00 00 in
    // hexadecimal.
    const auto add = [&head](uint32_t value, int bytes) {
        for (int index = 0; index < bytes; ++index)
            head += static_cast<char>(value >> (8 * index));
    };
    head += "RIFF", add(size - 8, 4);
    head += "WAVEfmt ", add(16, 4), add(1, 2), add(SoundChannels, 2), add(SoundRate, 4);
    add(SoundRate * SoundFrameBytes, 4), add(SoundFrameBytes, 2), add(16, 2);
    head += "data", add(size - WavHeadBytes, 4);
    file.replace(0, WavHeadBytes, head);
}

} // namespace

/// One stream of the file with its decoder.
class MovieFile::Track {
public:
    Track(const std::string& path, AVMediaType type) {
        video::SilenceLibraries();
        // The libraries know hundreds of forms, among them lists that name other files and addresses.
        AVFormatContext* file = nullptr;
        // The "file:" prefix keeps a path with a colon in it from being taken for another
        // protocol.
        if (avformat_open_input(&file, ("file:" + path).c_str(), av_find_input_format("mp4"), nullptr) < 0)
            throw Error("it is missing, or no MP4 file");
        m_file.reset(file);

        // Takes the first stream of the wanted type. The others are marked to be discarded, so
        // that the demuxer can skip their packets.
        for (unsigned index = 0; index < file->nb_streams; ++index) {
            if (!m_stream && file->streams[index]->codecpar->codec_type == type)
                m_stream = file->streams[index];
            else
                file->streams[index]->discard = AVDISCARD_ALL;
        }
        const AVCodec* codec = m_stream ? avcodec_find_decoder(m_stream->codecpar->codec_id) : nullptr;
        if (!codec) throw Error("it has no track that can be decoded");
        m_decoder.reset(avcodec_alloc_context3(codec));
        // Has to be set before the decoder opens. It bounds the memory for a picture by 16777216
        // pixels, whatever size the data claims.
        m_decoder->max_pixels = int64_t{LargestSide} * LargestSide;
        m_decoder->pkt_timebase = m_stream->time_base;
        if (avcodec_parameters_to_context(m_decoder.get(), m_stream->codecpar) < 0 ||
            avcodec_open2(m_decoder.get(), codec, nullptr) < 0)
            throw Error("its decoder doesn't start");
    }

    const AVStream& Stream() const { return *m_stream; }
    AVFrame& Frame() const { return *m_frame; }

    /// Decodes the next frame. False at the end and at damaged data.
    bool Advance() {
        while (!m_isDamaged) {
            const int result = avcodec_receive_frame(m_decoder.get(), m_frame.get());
            if (result == 0) return true;
            if (result == AVERROR_EOF) break;
            // EAGAIN means that the decoder wants another packet, so the loop feeds it and asks
            // again. Another error, or a failed feed, sets the flag, and further calls return
            // false until a seek clears it.
            m_isDamaged = result != AVERROR(EAGAIN) || !Feed();
        }
        return false;
    }

    /// Goes to the last whole picture before that time.
    void Seek(double seconds) {
        av_seek_frame(m_file.get(), m_stream->index, std::llround(seconds / av_q2d(m_stream->time_base)),
                      AVSEEK_FLAG_BACKWARD);
        // Drops frames from the old position and lets a decoder that has been drained at the end
        // take packets again.
        avcodec_flush_buffers(m_decoder.get());
        m_isDamaged = false;
    }

private:
    bool Feed() {
        do {
            av_packet_unref(m_packet.get());
            const int result = av_read_frame(m_file.get(), m_packet.get());
            // At the end of the file an empty packet starts the draining: the decoder still hands
            // out the frames it holds, then reports its own end.
            if (result < 0) return result == AVERROR_EOF && avcodec_send_packet(m_decoder.get(), nullptr) == 0;
        } while (m_packet->stream_index != m_stream->index);
        return avcodec_send_packet(m_decoder.get(), m_packet.get()) == 0;
    }

    Owned<AVFormatContext, avformat_close_input> m_file;
    Owned<AVCodecContext, avcodec_free_context> m_decoder;
    Owned<AVPacket, av_packet_free> m_packet{av_packet_alloc()};
    Owned<AVFrame, av_frame_free> m_frame{av_frame_alloc()};
    AVStream* m_stream = nullptr;
    bool m_isDamaged = false;
};

struct MovieFile::Converter {
    ~Converter() { sws_freeContext(scaler); }

    SwsContext* scaler = nullptr;
    Owned<AVFrame, av_frame_free> colors{av_frame_alloc()}; // with the room beside its rows that the scaler wants
};

MovieFile::MovieFile(const std::string& path)
    : m_path(path),
      m_pictures(std::make_unique<Track>(path, AVMEDIA_TYPE_VIDEO)),
      m_converter(std::make_unique<Converter>()) {
    const AVStream& stream = m_pictures->Stream();
    m_format = {stream.codecpar->width, stream.codecpar->height, av_q2d(stream.avg_frame_rate), stream.nb_frames};
    if (std::min(m_format.width, m_format.height) < 1 || std::max(m_format.width, m_format.height) > LargestSide)
        throw Error("its pictures have no size that can be shown");
    // Written as a negation so that NaN is refused too: a rate stored as 0/0 gives NaN, for which
    // both comparisons are false.
    if (!(m_format.frameRate >= 1.0 && m_format.frameRate <= HighestFrameRate) || m_format.frameCount < 1)
        throw Error("it has no length");

    AVFrame& colors = *m_converter->colors;
    colors.format = AV_PIX_FMT_RGBA;
    colors.width = m_format.width;
    colors.height = m_format.height;
    if (av_frame_get_buffer(&colors, 0) < 0) throw Error("there is no memory for its pictures");
}

MovieFile::~MovieFile() = default;

std::optional<MovieFrame> MovieFile::Read(int64_t earliest, MovieFrame used) {
    // The first Read(0) doesn't seek, as the last number starts at -1. A seek lands on a key
    // picture: if that is 120 and 130 is wanted, 120 to 129 are decoded and passed over without
    // conversion.
    if (earliest <= m_lastNumber) m_pictures->Seek(static_cast<double>(earliest) / m_format.frameRate);
    while (m_pictures->Advance()) {
        const double seconds =
            static_cast<double>(m_pictures->Frame().best_effort_timestamp) * av_q2d(m_pictures->Stream().time_base);
        // Rounding absorbs inexact timestamps: at 30 pictures a second, 0.0999 s gives 2.997 and
        // so number 3.
        m_lastNumber =
            std::llround(std::clamp(seconds * m_format.frameRate, 0.0, static_cast<double>(m_format.frameCount - 1)));
        if (m_lastNumber >= earliest) return Convert(m_lastNumber, std::move(used));
    }
    // Any number within the movie now counts as a step back, so the next such Read seeks and
    // thereby revives the decoder.
    m_lastNumber = m_format.frameCount;
    return std::nullopt;
}

MovieFrame MovieFile::Convert(int64_t number, MovieFrame frame) {
    const AVFrame& decoded = m_pictures->Frame();
    AVFrame& colors = *m_converter->colors;
    SwsContext*& scaler = m_converter->scaler;
    // Keeps the scaler as long as size and format stay the same, and makes a new one if they
    // change within the stream.
    scaler =
        sws_getCachedContext(scaler, decoded.width, decoded.height, static_cast<AVPixelFormat>(decoded.format),
                             colors.width, colors.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler) throw Error("its colours can't be converted");
    sws_setColorspaceDetails(scaler, sws_getCoefficients(decoded.colorspace), decoded.color_range == AVCOL_RANGE_JPEG,
                             sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
    sws_scale(scaler, decoded.data, decoded.linesize, 0, decoded.height, colors.data, colors.linesize);

    const size_t rowBytes = static_cast<size_t>(colors.width) * 4;
    frame.number = number;
    frame.pixels.clear();
    frame.pixels.reserve(rowBytes * static_cast<size_t>(colors.height));
    // Starts with the lowest row, because textures have row 0 at the bottom. Rows are copied one
    // by one, as linesize may be larger than the bytes of the pixels. Clearing the vector kept its
    // capacity, so a used frame of the same size needs no new memory.
    for (ptrdiff_t row = colors.height - 1; row >= 0; --row) {
        const uint8_t* first = colors.data[0] + row * colors.linesize[0];
        frame.pixels.insert(frame.pixels.end(), first, first + rowBytes);
    }
    return frame;
}

std::string MovieFile::ReadSound() const {
    // A track of its own leaves the position of the pictures untouched.
    std::optional<Track> track;
    try {
        track.emplace(m_path, AVMEDIA_TYPE_AUDIO);
    } catch (const Error&) {
        return {};
    }

    const Owned<SwrContext, swr_free> resampler(swr_alloc());
    const Owned<AVFrame, av_frame_free> samples(av_frame_alloc());
    std::string file(WavHeadBytes, '\0');
    while (file.size() < size_t{LongestSoundSeconds} * SoundRate * SoundFrameBytes && track->Advance()) {
        // This also resets layout, rate and format, so they are set again for each frame. The
        // resampler configures itself from the first pair of frames and allocates the output.
        av_frame_unref(samples.get());
        av_channel_layout_default(&samples->ch_layout, SoundChannels);
        samples->sample_rate = SoundRate;
        samples->format = AV_SAMPLE_FMT_S16;
        if (swr_convert_frame(resampler.get(), samples.get(), &track->Frame()) < 0) break;
        file.append(reinterpret_cast<const char*>(samples->data[0]),
                    static_cast<size_t>(samples->nb_samples) * SoundFrameBytes);
    }
    if (file.size() == WavHeadBytes) return {};
    WriteWavHead(file);
    return file;
}

} // namespace engine
