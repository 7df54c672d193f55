/*
 * Makes a signed distance field from a coverage picture. MakeDistanceField lays the picture into a
 * frame of whole texels, notes the depth of each edge pixel, has EdgeSearch measure one pixel
 * column after another, and averages blocks of pixels into bytes. EdgeSearch splits the search in
 * two: its constructor finds the nearest edge pixel along each row, and MeasureColumn combines
 * those rows for one column. The frame is stored by columns, but the picture and the texels by
 * rows. MeasureColumn reuses the search's buffers, so one search can't measure two columns at
 * once.
 */
#include "engine/fonts/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace engine {

namespace {

// Rounds down where C++ rounds towards zero: -5 by 4 gives -((5 + 3) / 4) = -2. With both the
// value and the result negated it rounds up: 5 by 4 gives 2. The divisor has to be positive.
int FloorDivide(int value, int divisor) {
    return value >= 0 ? value / divisor : -((-value + divisor - 1) / divisor);
}

/// Pixels through which the edge runs have a depth: how far inside the shape their middle lies. This marks all others.
constexpr float NoEdge = 2.0f;

/// Finds the nearest edge pixel of every pixel. Everything is stored column by column, so that each step reads and
/// writes memory in order.
class EdgeSearch {
public:
    // Keeps a reference to `depths`, which therefore has to outlive the search. The borders have
    // one place more than there are rows, for the end mark that FindCandidates sets.
    EdgeSearch(int width, int height, int reach, const std::vector<float>& depths)
        : m_width(width),
          m_height(height),
          m_reach(reach),
          m_depths(depths),
          m_nearestInRow(depths.size()),
          m_candidates(static_cast<std::size_t>(height)),
          m_borders(static_cast<std::size_t>(height) + 1) {
        FindNearestInRows();
    }

    /// Writes for each pixel how far it is from the edge: positive inside, as far as it reaches.
    void MeasureColumn(int x, const std::uint8_t* isInside, float* distances) {
        const int count = FindCandidates(x);
        // No edge lies within reach of this column. The reach is a texel more than the spread, so
        // a texel made of such pixels goes past the ends of the byte range and is clamped to 0 or
        // 255.
        if (count == 0) {
            for (int y = 0; y < m_height; ++y)
                distances[y] = static_cast<float>(isInside[y] ? m_reach : -m_reach);
            return;
        }
        const Candidate* edge = m_candidates.data();
        // Border 0 lies before every row, so the walk starts with border 1, where the second
        // candidate takes over. Rows only go up, so neither pointer has to go back, and the last
        // border, m_height, stops them without a count.
        const float* border = m_borders.data() + 1;
        for (int y = 0; y < m_height; ++y) {
            while (*border < static_cast<float>(y)) {
                ++border;
                ++edge;
            }
            const int up = y - edge->y;
            const auto way = std::sqrt(static_cast<float>(edge->squared + up * up));
            // The way leads to the middle of the edge pixel, and its depth corrects that to the
            // edge itself. Three pixels outside of a full edge pixel, this gives 0.5 - 3 = -2.5.
            distances[y] = edge->depth + (isInside[y] ? way : -way);
        }
    }

private:
    // Has to be further from every column than the reach, so frames must stay well below 10000
    // pixels in width. Its negative serves the same purpose on the right.
    static constexpr std::int16_t Nowhere = -10000;

    /// The nearest edge pixel of one row, seen from a column.
    struct Candidate {
        int y = 0;
        int squared = 0; ///< The square of the way along the row.
        float depth = 0.0f;
    };

    std::size_t Column(int x) const { return static_cast<std::size_t>(x) * static_cast<std::size_t>(m_height); }

    void FindNearestInRows() {
        std::vector<std::int16_t> last(static_cast<std::size_t>(m_height), Nowhere);
        for (int x = 0; x < m_width; ++x) {
            const float* depths = m_depths.data() + Column(x);
            std::int16_t* nearest = m_nearestInRow.data() + Column(x);
            for (int y = 0; y < m_height; ++y) {
                last[y] = depths[y] != NoEdge ? static_cast<std::int16_t>(x) : last[y];
                nearest[y] = last[y];
            }
        }
        std::ranges::fill(last, static_cast<std::int16_t>(-Nowhere));
        for (int x = m_width - 1; x >= 0; --x) {
            const float* depths = m_depths.data() + Column(x);
            std::int16_t* nearest = m_nearestInRow.data() + Column(x);
            for (int y = 0; y < m_height; ++y) {
                last[y] = depths[y] != NoEdge ? static_cast<std::int16_t>(x) : last[y];
                // At a tie the left one stays. With edges in columns 3 and 9, column 6 keeps 3,
                // and column 7 takes 9, as 2 is less than 4.
                nearest[y] = last[y] - x < x - nearest[y] ? last[y] : nearest[y];
            }
        }
    }

    /// Keeps the rows that are nearest somewhere in the column: the lower envelope of the parabolas that stand on them.
    int FindCandidates(int x) {
        const std::int16_t* nearest = m_nearestInRow.data() + Column(x);
        int count = 0;
        for (int y = 0; y < m_height; ++y) {
            const int along = x - nearest[y];
            // This has to come before m_depths is read below, because Nowhere is no column.
            if (std::abs(along) > m_reach) continue;
            const int squared = along * along;
            float border = -1.0f;
            while (count > 0) {
                // The border is where both rows are equally near: squared + (t - y)² is the same
                // for each. Rows 2 and 6 with no way along give (36 - 4) / 8 = 4. If the new row
                // takes over no later than the last one did, the last is nearest nowhere and goes.
                const Candidate& last = m_candidates[count - 1];
                border = static_cast<float>(squared - last.squared + y * y - last.y * last.y) /
                         static_cast<float>(2 * (y - last.y));
                if (border > m_borders[count - 1]) break;
                --count;
            }
            // If all the others went, the border still holds the comparison with the last of them.
            if (count == 0) border = -1.0f;
            m_candidates[count] = {y, squared, m_depths[Column(nearest[y]) + static_cast<std::size_t>(y)]};
            m_borders[count] = border;
            ++count;
        }
        m_borders[count] = static_cast<float>(m_height);
        return count;
    }

    int m_width;
    int m_height;
    int m_reach;
    const std::vector<float>& m_depths;
    std::vector<std::int16_t> m_nearestInRow;
    std::vector<Candidate> m_candidates;
    std::vector<float> m_borders;
};

} // namespace

DistanceField MakeDistanceField(const CoverageImage& image, int oversampling, int spread) {
    DistanceField field;
    if (image.width == 0 || image.height == 0) return field;

    // Rounds outwards to whole texels, then adds the spread on each side. With left 5, width 10,
    // oversampling 4 and spread 2, the field runs from 1 - 2 = -1 to 4 + 2 = 6, so it is 7 wide,
    // and the picture starts 5 + 4 = 9 pixels into the frame.
    field.left = FloorDivide(image.left, oversampling) - spread;
    field.bottom = FloorDivide(image.bottom, oversampling) - spread;
    field.width = -FloorDivide(-(image.left + image.width), oversampling) + spread - field.left;
    field.height = -FloorDivide(-(image.bottom + image.height), oversampling) + spread - field.bottom;

    const int width = field.width * oversampling;
    const int height = field.height * oversampling;
    const int shiftX = image.left - field.left * oversampling;
    const int shiftY = image.bottom - field.bottom * oversampling;

    std::vector<float> depths(static_cast<std::size_t>(width * height), NoEdge);
    std::vector<std::uint8_t> isInside(depths.size());
    const auto coverage = [&](int x, int y) -> int {
        // Outside of the picture nothing is covered, so a shape that touches the picture's border
        // has an edge there.
        if (x < 0 || y < 0 || x >= image.width || y >= image.height) return 0;
        return image.pixels[static_cast<std::size_t>(y * image.width + x)];
    };
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const int covered = coverage(x, y);
            if (covered == 0) continue;
            const auto place = static_cast<std::size_t>((x + shiftX) * height + y + shiftY);
            // Agrees with the sign of the depth below: 128 gives just over 0, and 127 just under.
            isInside[place] = covered > 127;
            // A partly covered pixel knows how far its middle is from the edge. Where full and empty ones meet, the
            // edge is half a pixel away.
            const bool isAtEdge = covered < 255 || coverage(x - 1, y) == 0 || coverage(x + 1, y) == 0 ||
                                  coverage(x, y - 1) == 0 || coverage(x, y + 1) == 0;
            if (isAtEdge) depths[place] = static_cast<float>(covered) / 255.0f - 0.5f;
        }
    }

    EdgeSearch search(width, height, (spread + 1) * oversampling, depths);
    std::vector<float> column(static_cast<std::size_t>(height));
    std::vector<float> sums(static_cast<std::size_t>(field.height));
    field.texels.resize(static_cast<std::size_t>(field.width * field.height));
    // Divides by the number of pixels in a texel for the mean, by oversampling for texels and by
    // the spread for the range. With 4 for both, 16 pixels that lie 8 inside add up to 128, which
    // gives 127.5 + 63.75, stored as 191.
    const float scale = 127.5f / static_cast<float>(spread * oversampling * oversampling * oversampling);
    for (int x = 0; x < field.width; ++x) {
        std::ranges::fill(sums, 0.0f);
        for (int pixel = x * oversampling; pixel < (x + 1) * oversampling; ++pixel) {
            search.MeasureColumn(pixel, isInside.data() + pixel * height, column.data());
            for (int y = 0; y < height; ++y)
                sums[y / oversampling] += column[y];
        }
        for (int y = 0; y < field.height; ++y) {
            const float value = std::clamp(127.5f + sums[y] * scale, 0.0f, 255.0f);
            field.texels[static_cast<std::size_t>(y * field.width + x)] = static_cast<std::uint8_t>(value + 0.5f);
        }
    }
    return field;
}

} // namespace engine
