/*
 * Groups the parts of a batch into runs, one draw call each, without changing what ends up on top.
 * ArrangeRuns takes the parts in drawing order, and FindRun looks backwards for a run that can
 * take each one, stopping where the part would slip beneath something it overlaps. Overlap is
 * judged on a coarse grid of bits per run, which may report a false overlap between close parts
 * and so cost an extra run. Join does the actual adding and writes into the part where its run
 * keeps its texture and clip.
 */
#include "engine/draw/device/BatchRuns.h"
#include "engine/draw/device/CanvasProgram.h"

namespace engine {

namespace {

/// A pixel costs as many look-ups as its run has textures, so runs share one only when there would be more calls than
/// this.
constexpr size_t CheapRunLimit = 6;
/// Up to this many runs, a shared one takes only a few textures.
constexpr size_t FairRunLimit = 9;
// From 6 to 8 runs, a part with a new texture may share the last run while that has fewer than 4
// textures; from 9 on, this limit no longer counts.
constexpr size_t FairTextureLimit = 4;

/// Which cells of a grid over the whole batch are covered.
class Coverage {
public:
    // One row of cells fits in two 64-bit words, so a whole row is compared with two ANDs. Another
    // count of columns needs changes in Cells, m_rows and CellsOf.
    static constexpr int Columns = 128;
    static constexpr int Rows = 256;

    struct Cells {
        std::array<uint64_t, 2> columns{};
        int firstRow = 0;
        int endRow = 0;
    };

    bool Overlaps(const Cells& cells) const {
        for (int row = cells.firstRow; row < cells.endRow; ++row) {
            const auto& covered = m_rows[static_cast<size_t>(row)];
            if ((covered[0] & cells.columns[0]) | (covered[1] & cells.columns[1])) return true;
        }
        return false;
    }

    void Add(const Cells& cells) {
        for (int row = cells.firstRow; row < cells.endRow; ++row) {
            m_rows[static_cast<size_t>(row)][0] |= cells.columns[0];
            m_rows[static_cast<size_t>(row)][1] |= cells.columns[1];
        }
    }

private:
    std::array<std::array<uint64_t, 2>, Rows> m_rows{};
};

Vector4 Intersection(const Vector4& left, const Vector4& right) {
    return {std::max(left.x, right.x), std::max(left.y, right.y), std::min(left.z, right.z), std::min(left.w, right.w)};
}

// Negating the comparison makes an area with a NaN side count as nothing too.
bool IsNothing(const Vector4& area) {
    return !(area.x < area.z && area.y < area.w);
}

Vector4 WholeArea(const std::vector<BatchPart>& parts) {
    constexpr float Far = std::numeric_limits<float>::max();
    // Starts inside out, so the first visible area replaces all four sides.
    Vector4 whole{Far, Far, -Far, -Far};
    for (const BatchPart& part : parts) {
        const Vector4 area = Intersection(part.area, part.clip);
        if (IsNothing(area)) continue;
        whole = {std::min(whole.x, area.x), std::min(whole.y, area.y), std::max(whole.z, area.z),
                 std::max(whole.w, area.w)};
    }
    return whole;
}

/// The bits from `first` to before `end`.
uint64_t Bits(int first, int end) {
    // Clamping lets CellsOf ask for both words with the same span: columns 60 to 70 give bits 60
    // to 63 here and, shifted by 64, bits 0 to 5 in the second word.
    first = Clamp(first, 0, 64);
    end = Clamp(end, 0, 64);
    if (first >= end) return 0;
    // For 2 to 5, shifting by 61 leaves 7, and moving that up by 2 gives binary 11100. The early
    // return above keeps the shift below 64.
    return (~uint64_t{0} >> (64 - (end - first))) << first;
}

Coverage::Cells CellsOf(const Vector4& area, const Vector4& whole) {
    constexpr float Touch = 0.01f; // neighbours that only touch don't overlap
    const auto cell = [](float place, float from, float to, int count) {
        return Clamp01((place - from) / (to - from)) * static_cast<float>(count);
    };
    const auto first = [&](float place, float from, float to, int count) {
        return std::min(static_cast<int>(cell(place, from, to, count) + Touch), count - 1);
    };
    const auto end = [&](float place, float from, float to, int count) {
        return static_cast<int>(std::ceil(cell(place, from, to, count) - Touch));
    };
    const int firstColumn = first(area.x, whole.x, whole.z, Coverage::Columns);
    // Even an area thinner than a cell covers one, or later parts could be sorted beneath it
    // unnoticed.
    const int endColumn = std::max(end(area.z, whole.x, whole.z, Coverage::Columns), firstColumn + 1);
    const int firstRow = first(area.y, whole.y, whole.w, Coverage::Rows);
    return {.columns = {Bits(firstColumn, endColumn), Bits(firstColumn - 64, endColumn - 64)},
            .firstRow = firstRow,
            .endRow = std::max(end(area.w, whole.y, whole.w, Coverage::Rows), firstRow + 1)};
}

/// The value's place in the list, added if there is room; the limit if there is none.
template <class Value>
size_t PlaceIn(std::vector<Value>& list, const Value& value, size_t limit) {
    const auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end()) return static_cast<size_t>(found - list.begin());
    if (list.size() == limit) return limit;
    list.push_back(value);
    return list.size() - 1;
}

enum class NewTextures { Refused, Welcome };

/// False when the run can't take the part.
bool Join(BatchRun& run, BatchPart& part, NewTextures newTextures) {
    if (run.hasMaterial != part.hasMaterial || !(run.material == part.material)) return false;
    const bool hasTexture = std::find(run.textures.begin(), run.textures.end(), part.texture) != run.textures.end();
    const bool isNew = run.textures.empty();
    if (!hasTexture && !isNew && (part.hasMaterial || newTextures == NewTextures::Refused)) return false;
    if (run.textures.size() == CanvasProgram::TextureLimit && !hasTexture) return false;

    const size_t clipLimit = part.hasMaterial ? 1 : CanvasProgram::ClipLimit;
    const size_t clip = PlaceIn(run.clips, part.clip, clipLimit);
    if (clip == clipLimit) return false;
    part.clipPlace = static_cast<uint8_t>(clip);
    part.texturePlace = static_cast<uint8_t>(PlaceIn(run.textures, part.texture, CanvasProgram::TextureLimit));
    if (part.look != BatchLook::Image) run.hasTexts = true;
    return true;
}

/// The last run that has the texture and from which nothing drawn later overlaps the part; the run count for none.
size_t FindRun(std::vector<BatchRun>& runs, const std::vector<Coverage>& coverages, BatchPart& part,
               const Coverage::Cells& cells) {
    // Joining is tried before the overlap test because a part may lie over others of its own run:
    // it is drawn after them.
    for (size_t place = runs.size(); place-- > 0;) {
        if (Join(runs[place], part, NewTextures::Refused)) return place;
        if (coverages[place].Overlaps(cells)) break;
    }
    const bool isCrowded =
        runs.size() >= FairRunLimit || (runs.size() >= CheapRunLimit && runs.back().textures.size() < FairTextureLimit);
    // Only the last run may take a new texture, as nothing is drawn after it that the part could
    // cover.
    if (isCrowded && Join(runs.back(), part, NewTextures::Welcome)) return runs.size() - 1;
    return runs.size();
}

} // namespace

std::vector<BatchRun> ArrangeRuns(std::vector<BatchPart>& parts) {
    std::vector<BatchRun> runs;
    std::vector<Coverage> coverages;
    const Vector4 whole = WholeArea(parts);
    for (size_t index = 0; index < parts.size(); ++index) {
        BatchPart& part = parts[index];
        const Vector4 area = Intersection(part.area, part.clip);
        if (!part.indexCount || IsNothing(area)) continue;

        const Coverage::Cells cells = CellsOf(area, whole);
        const size_t place = FindRun(runs, coverages, part, cells);
        // Runs and coverages grow together and share their places. The new run copies the material
        // first, so that Join accepts the part.
        if (place == runs.size()) {
            BatchRun& run = runs.emplace_back();
            run.material = part.material;
            run.hasMaterial = part.hasMaterial;
            coverages.emplace_back();
            Join(run, part, NewTextures::Welcome);
        }
        runs[place].parts.push_back(static_cast<uint32_t>(index));
        coverages[place].Add(cells);
    }
    return runs;
}

} // namespace engine
