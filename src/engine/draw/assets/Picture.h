/// A picture in memory, 32 bits a pixel, row 0 at the bottom. Reads PNG and JPEG, and writes them.
#pragma once

#include "engine/math/Color.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Picture {
public:
    Picture() = default;
    Picture(int width, int height, Color32 fill = {});

    /// None for bytes that are neither format or damaged. A side above `largestSide` is refused before memory is taken.
    /// `reason` gets why, in words for the log.
    static std::optional<Picture> FromBytes(std::string_view bytes, int largestSide = 16384,
                                            std::string* reason = nullptr);

    struct Size {
        int width;
        int height;
    };
    /// From the head of the file; none for what is no PNG.
    static std::optional<Size> SizeOfPng(std::string_view bytes);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    bool IsEmpty() const { return m_pixels.empty(); }

    /// Row by row from the bottom, each from left to right.
    const std::vector<Color32>& Pixels() const { return m_pixels; }
    std::vector<Color32>& Pixels() { return m_pixels; }

    /// Raises an Error outside the picture.
    Color32 At(int x, int y) const { return m_pixels[Place(x, y)]; }
    void Set(int x, int y, Color32 color) { m_pixels[Place(x, y)] = color; }

    std::string ToPng() const;
    /// Quality 1 to 100. Alpha is dropped.
    std::string ToJpeg(int quality = 90) const;

private:
    size_t Place(int x, int y) const;

    int m_width = 0;
    int m_height = 0;
    std::vector<Color32> m_pixels;
};

} // namespace engine
