#include "engine/fonts/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace engine {

namespace {

int FloorDivide(int value, int divisor) {
    return value >= 0 ? value / divisor : -((-value + divisor - 1) / divisor);
}

/// The pixels through which the shape's edge runs, and for every other pixel the nearest of them.
class EdgeMap {
public:
    EdgeMap(int width, int height, int reach)
        : m_width(width),
          m_height(height),
          m_reach(reach),
          m_depths(Count(), NoEdge),
          m_nearestInRow(Count(), Nowhere),
          m_candidates(static_cast<std::size_t>(height)),
          m_borders(static_cast<std::size_t>(height) + 1) {}

    /// How deep inside the shape the pixel's middle lies.
    void SetEdge(int x, int y, float depth) { m_depths[At(x, y)] = depth; }

    /// Writes for each pixel how far it is from the edge, at most `reach`.
    void Measure(std::vector<float>& distances, const std::vector<bool>& isInside) {
        distances.assign(Count(), static_cast<float>(m_reach));
        for (int y = 0; y < m_height; ++y)
            FindNearestInRow(y);
        for (int x = 0; x < m_width; ++x)
            MeasureColumn(x, distances, isInside);
    }

private:
    static constexpr float NoEdge = 2.0f;
    static constexpr int Nowhere = -10000;

    struct Candidate {
        int y = 0;
        int squared = 0; ///< Of the way along the row.
    };

    std::size_t Count() const { return static_cast<std::size_t>(m_width) * static_cast<std::size_t>(m_height); }
    std::size_t At(int x, int y) const { return static_cast<std::size_t>(y * m_width + x); }

    void FindNearestInRow(int y) {
        int last = Nowhere;
        for (int x = 0; x < m_width; ++x) {
            if (m_depths[At(x, y)] != NoEdge) last = x;
            m_nearestInRow[At(x, y)] = last;
        }
        last = -Nowhere;
        for (int x = m_width - 1; x >= 0; --x) {
            if (m_depths[At(x, y)] != NoEdge) last = x;
            int& nearest = m_nearestInRow[At(x, y)];
            if (last - x < x - nearest) nearest = last;
        }
    }

    /// The nearest of all rows: the lower envelope of the parabolas that stand on the rows' nearest.
    void MeasureColumn(int x, std::vector<float>& distances, const std::vector<bool>& isInside) {
        int count = 0;
        for (int y = 0; y < m_height; ++y) {
            const int along = x - m_nearestInRow[At(x, y)];
            if (std::abs(along) > m_reach) continue;
            const int squared = along * along;
            float border = 0.0f;
            while (count > 0) {
                const Candidate& last = m_candidates[static_cast<std::size_t>(count - 1)];
                border = static_cast<float>(squared - last.squared + y * y - last.y * last.y) /
                         static_cast<float>(2 * (y - last.y));
                if (border > m_borders[static_cast<std::size_t>(count - 1)]) break;
                --count;
            }
            m_candidates[static_cast<std::size_t>(count)] = {y, squared};
            m_borders[static_cast<std::size_t>(count)] = count > 0 ? border : -1.0f;
            ++count;
        }
        if (count == 0) return;

        m_borders[static_cast<std::size_t>(count)] = static_cast<float>(m_height);
        std::size_t nearest = 0;
        for (int y = 0; y < m_height; ++y) {
            while (m_borders[nearest + 1] < static_cast<float>(y))
                ++nearest;
            const Candidate& edge = m_candidates[nearest];
            const int up = y - edge.y;
            const float depth = m_depths[At(m_nearestInRow[At(x, edge.y)], edge.y)];
            const auto way = std::sqrt(static_cast<float>(edge.squared + up * up));
            distances[At(x, y)] = isInside[At(x, y)] ? way + depth : way - depth;
        }
    }

    int m_width;
    int m_height;
    int m_reach;
    std::vector<float> m_depths;
    std::vector<int> m_nearestInRow;
    std::vector<Candidate> m_candidates;
    std::vector<float> m_borders;
};

} // namespace

DistanceField MakeDistanceField(const CoverageImage& image, int oversampling, int spread) {
    DistanceField field;
    if (image.width == 0 || image.height == 0) return field;

    field.left = FloorDivide(image.left, oversampling) - spread;
    field.bottom = FloorDivide(image.bottom, oversampling) - spread;
    field.width = -FloorDivide(-(image.left + image.width), oversampling) + spread - field.left;
    field.height = -FloorDivide(-(image.bottom + image.height), oversampling) + spread - field.bottom;

    const int width = field.width * oversampling;
    const int height = field.height * oversampling;
    const int shiftX = image.left - field.left * oversampling;
    const int shiftY = image.bottom - field.bottom * oversampling;

    EdgeMap edges(width, height, (spread + 1) * oversampling);
    std::vector<bool> isInside(static_cast<std::size_t>(width * height));
    const auto coverage = [&](int x, int y) -> int {
        if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
        return image.pixels[static_cast<std::size_t>(y * image.width + x)];
    };
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const int covered = coverage(x, y);
            if (covered == 0) continue;
            isInside[static_cast<std::size_t>((y + shiftY) * width + x + shiftX)] = covered > 127;
            // A partly covered pixel knows how far its middle is from the edge. Where full and empty ones meet, the
            // edge is half a pixel away.
            const bool isAtEdge = covered < 255 || coverage(x - 1, y) == 0 || coverage(x + 1, y) == 0 ||
                                  coverage(x, y - 1) == 0 || coverage(x, y + 1) == 0;
            if (isAtEdge) edges.SetEdge(x + shiftX, y + shiftY, static_cast<float>(covered) / 255.0f - 0.5f);
        }
    }
    std::vector<float> distances;
    edges.Measure(distances, isInside);

    field.texels.resize(static_cast<std::size_t>(field.width * field.height));
    const float scale = 127.5f / static_cast<float>(spread * oversampling * oversampling * oversampling);
    for (int y = 0; y < field.height; ++y) {
        for (int x = 0; x < field.width; ++x) {
            float sum = 0.0f;
            for (int row = 0; row < oversampling; ++row) {
                const int first = (y * oversampling + row) * width + x * oversampling;
                for (int place = first; place < first + oversampling; ++place) {
                    const float distance = distances[static_cast<std::size_t>(place)];
                    sum += isInside[static_cast<std::size_t>(place)] ? distance : -distance;
                }
            }
            const float value = std::clamp(127.5f + sum * scale, 0.0f, 255.0f);
            field.texels[static_cast<std::size_t>(y * field.width + x)] = static_cast<std::uint8_t>(value + 0.5f);
        }
    }
    return field;
}

} // namespace engine
