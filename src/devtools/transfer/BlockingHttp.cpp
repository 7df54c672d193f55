/*
 * Drives the engine's HTTP polling from the calling thread until one request has ended or the
 * limit has passed, sleeping a millisecond between rounds.
 */
#include "devtools/transfer/BlockingHttp.h"

#include <thread>

namespace game {

bool BlockUntilDone(engine::HttpRequest& request, std::chrono::milliseconds limit) {
    const auto end = std::chrono::steady_clock::now() + limit;
    for (engine::Http::Poll(); !request.IsDone(); engine::Http::Poll()) {
        if (std::chrono::steady_clock::now() >= end) {
            request.Dispose();
            return false;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

} // namespace game
