/// A tiny movie for tests.
#pragma once

#include "engine/video/MovieWriter.h"

/// 30 frames a second. Its upper half grows redder by 4 with each frame, its lower half is blue, and it hums.
inline void WriteTestMovie(const std::string& path, int frameCount) {
    std::vector<float> sound(static_cast<size_t>(frameCount) * 1600 * 2);
    for (size_t index = 0; index < sound.size(); ++index)
        sound[index] = 0.3f * std::sin(static_cast<float>(index / 2) * 0.05f);
    const auto draw = [](int frame) {
        engine::Picture picture(32, 48, {0, 0, 255, 255});
        const engine::Color32 red{static_cast<uint8_t>(frame * 4), 0, 0, 255};
        std::fill(picture.Pixels().begin() + 32 * 24, picture.Pixels().end(), red);
        return picture;
    };
    engine::WriteMovie(path, {32, 48, 30, frameCount, draw, sound, 10});
}
