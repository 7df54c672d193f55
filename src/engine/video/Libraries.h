/// FFmpeg's libraries, for the sources of this folder.
#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <mutex>

namespace engine::video {

template <class T, void (*Free)(T**)>
struct Freeing {
    void operator()(T* thing) const { Free(&thing); }
};
template <class T, void (*Free)(T**)>
using Owned = std::unique_ptr<T, Freeing<T, Free>>;

/// Faults are reported by this folder's own code, with the movie's name.
inline void SilenceLibraries() {
    static std::once_flag silenced;
    std::call_once(silenced, av_log_set_level, AV_LOG_QUIET);
}

} // namespace engine::video
