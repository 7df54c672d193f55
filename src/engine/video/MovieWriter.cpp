/*
 * Encodes pictures and optional sound into an MP4 file with FFmpeg. Both encoders add their
 * streams before the header is written. Then, for each picture in turn, the picture is converted
 * and encoded, followed by the sound due up to its end, so that the two streams advance together.
 * Finally both encoders are drained and the trailer completes the file. A failed check raises an
 * Error, and the owning pointers release what was made so far.
 */
#include "engine/video/MovieWriter.h"

#include "engine/base/Error.h"
#include "engine/sound/Mixer.h"
#include "engine/video/Libraries.h"

namespace engine {

namespace {

using video::Owned;

void Check(int result, const char* work) {
    if (result < 0) throw Error(std::string("the movie can't be written: ") + work + " has failed");
}

// Also runs when a step before avio_open fails; pb is still null then, which avio_closep accepts.
void CloseOutput(AVFormatContext** file) {
    avio_closep(&(*file)->pb);
    avformat_free_context(*file);
}

/// One stream of the file with its encoder.
class Encoder {
public:
    Encoder(AVFormatContext& file, AVCodecID kind, const std::function<void(AVCodecContext&)>& setUp) : m_file(file) {
        const AVCodec* codec = avcodec_find_encoder(kind);
        Check(codec ? 0 : -1, "finding an encoder");
        m_codec.reset(avcodec_alloc_context3(codec));
        m_codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT;
        // The settings must be in place before avcodec_open2, and the stream's description is
        // copied after it, when the encoder has filled in its global header.
        setUp(*m_codec);
        Check(avcodec_open2(m_codec.get(), codec, nullptr), "starting an encoder");
        m_stream = avformat_new_stream(&file, nullptr);
        m_stream->time_base = m_codec->time_base;
        Check(avcodec_parameters_from_context(m_stream->codecpar, m_codec.get()), "describing a track");
    }

    const AVCodecContext& Codec() const { return *m_codec; }

    /// An empty frame of the encoder's form.
    AVFrame& NewFrame(int64_t time) {
        // The encoder may still hold the previous frame's buffer, so each frame lets go of it and
        // gets a new one instead of writing over it. Sizes that don't apply are 0 in the codec,
        // which lets FFmpeg choose between picture and sound buffers.
        av_frame_unref(m_frame.get());
        m_frame->pts = time;
        m_frame->format = m_codec->codec_type == AVMEDIA_TYPE_VIDEO ? int{m_codec->pix_fmt} : int{m_codec->sample_fmt};
        m_frame->width = m_codec->width;
        m_frame->height = m_codec->height;
        m_frame->nb_samples = m_codec->frame_size;
        av_channel_layout_copy(&m_frame->ch_layout, &m_codec->ch_layout);
        Check(av_frame_get_buffer(m_frame.get(), 0), "taking memory");
        return *m_frame;
    }

    /// Null ends the stream.
    void Write(const AVFrame* frame) {
        Check(avcodec_send_frame(m_codec.get(), frame), "encoding");
        // One frame may yield no packet or several, since encoders hold frames back. A null frame
        // makes them give out the remainder here.
        while (avcodec_receive_packet(m_codec.get(), m_packet.get()) == 0) {
            if (m_codec->codec_type == AVMEDIA_TYPE_VIDEO) m_packet->duration = 1;
            // Writing the header may change the stream's time base, so times are converted for
            // each packet. From 1/30 to 1/15360, time 3 becomes 1536.
            av_packet_rescale_ts(m_packet.get(), m_codec->time_base, m_stream->time_base);
            m_packet->stream_index = m_stream->index;
            Check(av_interleaved_write_frame(&m_file, m_packet.get()), "writing");
        }
    }

private:
    AVFormatContext& m_file;
    AVStream* m_stream = nullptr;
    Owned<AVCodecContext, avcodec_free_context> m_codec;
    Owned<AVFrame, av_frame_free> m_frame{av_frame_alloc()};
    Owned<AVPacket, av_packet_free> m_packet{av_packet_alloc()};
};

void WritePicture(Encoder& encoder, SwsContext& scaler, const Picture& picture, int number) {
    AVFrame& frame = encoder.NewFrame(number);
    Check(picture.Width() == frame.width && picture.Height() == frame.height ? 0 : -1, "a picture of another size");
    const int rowBytes = picture.Width() * 4;
    // Picture rows run from bottom to top, while the video wants the top first. So the scaler
    // starts at the last row and steps backwards: at 640 by 480 it starts at byte 1226240 and
    // moves by -2560.
    const uint8_t* const topRow[4] = {reinterpret_cast<const uint8_t*>(picture.Pixels().data()) +
                                      static_cast<ptrdiff_t>(rowBytes) * (picture.Height() - 1)};
    const int steps[4] = {-rowBytes};
    sws_scale(&scaler, topRow, steps, 0, picture.Height(), frame.data, frame.linesize);
    encoder.Write(&frame);
}

/// Writes the sound from one sample up to about another, and tells how far it came.
size_t WriteSound(Encoder& encoder, std::span<const float> sound, size_t from, size_t to) {
    const auto step = static_cast<size_t>(encoder.Codec().frame_size);
    // Only whole encoder frames are written, so the result may lie beyond the goal. With steps of
    // 1024 and a goal of 1600, the frames at 0 and 1024 are written and 2048 is returned. The
    // caller passes that in again, which leaves no gap or overlap.
    for (; from < to; from += step) {
        AVFrame& frame = encoder.NewFrame(static_cast<int64_t>(from));
        for (size_t index = 0; index < step * Mixer::Channels; ++index) {
            const size_t sample = from * Mixer::Channels + index;
            // Turns alternating samples into one plane per channel, with silence after the end of
            // the sound. With two channels, index 5 goes to plane 1, position 2.
            reinterpret_cast<float*>(frame.data[index % Mixer::Channels])[index / Mixer::Channels] =
                sample < sound.size() ? sound[sample] : 0.0f;
        }
        encoder.Write(&frame);
    }
    return from;
}

} // namespace

void WriteMovie(const std::string& path, const MovieRecipe& recipe) {
    video::SilenceLibraries();
    AVFormatContext* made = nullptr;
    Check(avformat_alloc_output_context2(&made, nullptr, "mp4", ("file:" + path).c_str()), "making the file");
    // Declared before the encoders, so it outlives them; they keep a reference to it.
    const Owned<AVFormatContext, CloseOutput> file(made);
    file->flags |= AVFMT_FLAG_BITEXACT;

    Encoder pictures(*file, AV_CODEC_ID_H264, [&](AVCodecContext& codec) {
        codec.width = recipe.width;
        codec.height = recipe.height;
        codec.time_base = {1, recipe.frameRate};
        codec.framerate = {recipe.frameRate, 1};
        codec.pix_fmt = AV_PIX_FMT_YUV420P;
        codec.colorspace = AVCOL_SPC_SMPTE170M;
        // Key pictures are at most four seconds apart, 120 pictures at a rate of 30, which limits
        // how much has to be decoded after a seek.
        codec.gop_size = recipe.frameRate * 4;
        codec.thread_count = 1;
        av_opt_set_double(codec.priv_data, "crf", recipe.coarseness, 0);
    });
    std::optional<Encoder> sound;
    if (!recipe.sound.empty())
        sound.emplace(*file, AV_CODEC_ID_AAC, [](AVCodecContext& codec) {
            codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
            codec.sample_rate = Mixer::SampleRate;
            codec.time_base = {1, Mixer::SampleRate};
            codec.bit_rate = 64'000;
            av_channel_layout_default(&codec.ch_layout, Mixer::Channels);
        });
    const std::unique_ptr<SwsContext, void (*)(SwsContext*)> scaler(
        sws_getContext(recipe.width, recipe.height, AV_PIX_FMT_RGBA, recipe.width, recipe.height, AV_PIX_FMT_YUV420P,
                       SWS_BILINEAR, nullptr, nullptr, nullptr),
        sws_freeContext);
    Check(scaler ? 0 : -1, "converting colours");

    // Opened only after the encoders and the scaler have been made, so a failure there leaves an
    // existing file as it was.
    Check(avio_open(&file->pb, file->url, AVIO_FLAG_WRITE), "opening the file");
    AVDictionary* options = nullptr;
    av_dict_set(&options, "movflags", "faststart", 0);
    const int begun = avformat_write_header(file.get(), &options);
    // Freed before the check, which may throw.
    av_dict_free(&options);
    Check(begun, "beginning the file");

    size_t samples = 0;
    for (int number = 0; number < recipe.frameCount; ++number) {
        WritePicture(pictures, *scaler, recipe.picture(number), number);
        // Counted from the start rather than added up, so rounding errors don't accumulate. At
        // 44100 samples and 24 pictures a second, 1837 are due after the first picture and 3675
        // after the second.
        const auto due = static_cast<size_t>(int64_t{number + 1} * Mixer::SampleRate / recipe.frameRate);
        if (sound) samples = WriteSound(*sound, recipe.sound, samples, due);
    }
    // Both encoders have to give out their last packets before the trailer is written.
    pictures.Write(nullptr);
    if (sound) sound->Write(nullptr);
    Check(av_write_trailer(file.get()), "ending the file");
}

} // namespace engine
