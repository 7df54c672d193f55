/*
 * Turns solids, given as distance functions, into triangle meshes and reworks such meshes. The
 * solid is sampled on a lattice, the places where the sign changes become shared vertices, and
 * these are then drawn onto the exact skin. Further steps join, mirror, split and thin out a mesh.
 * They all work on one vertex list and a list of indices into it, three a triangle, whose winding
 * each step has to keep. Thinning out and dropping vertices renumber both, so indices and triangle
 * numbers kept from before no longer hold.
 */
#include "Surface.h"

#include <map>
#include <meshoptimizer.h>
#include <unordered_map>

namespace {

/// A solid's distances at the points of a lattice.
class Lattice {
public:
    using Point = std::array<int, 3>;

    // The lattice begins four cells before `low` and ends more than three beyond `high`, so that
    // the skin stays clear of its border.
    Lattice(const Solid& solid, float cell) : m_origin(solid.low - Vector3::One() * (cell * Margin)), m_cell(cell) {
        const Vector3 cells = (solid.high - solid.low) / cell;
        // Rounds up to whole bricks, as `FillBrick` writes four points in each direction. A length
        // of 10.3 cells gives (10 + 8) / 4 * 4 + 4 = 20 points.
        const auto count = [](float length) { return (static_cast<int>(length) + 2 * Margin) / Brick * Brick + Brick; };
        m_size = {count(cells.x), count(cells.y), count(cells.z)};
        // The index of the first point past the last layer is the number of all points.
        m_values.resize(Index({0, 0, m_size[2]}));
        ForEach({0, 0, 0}, m_size, Brick, [&](const Point& corner) { FillBrick(solid, corner); });
    }

    // `to` is exclusive. x runs fastest, as it does in `Index`.
    template <class Visit>
    static void ForEach(const Point& from, const Point& to, int step, Visit&& visit) {
        for (int z = from[2]; z < to[2]; z += step)
            for (int y = from[1]; y < to[1]; y += step)
                for (int x = from[0]; x < to[0]; x += step)
                    visit(Point{x, y, z});
    }

    const Point& Size() const { return m_size; }
    size_t Index(const Point& at) const { return static_cast<size_t>((at[2] * m_size[1] + at[1]) * m_size[0] + at[0]); }
    float Value(const Point& at) const { return m_values[Index(at)]; }
    Vector3 Place(const Point& at) const {
        return m_origin +
               Vector3{static_cast<float>(at[0]), static_cast<float>(at[1]), static_cast<float>(at[2])} * m_cell;
    }

private:
    static constexpr int Margin = 4;
    static constexpr int Brick = 4;

    /// Far from the skin only the side matters, so one value serves the whole brick.
    void FillBrick(const Solid& solid, const Point& corner) {
        const float middle = solid.distance(Place(corner) + Vector3::One() * (m_cell * (Brick - 1) / 2));
        // The brick's outermost points lie about 2.6 cells from its middle. The limit of 6 cells
        // leaves room for distances that are stated a little too large, so a sign change can't be
        // missed.
        const bool isFar = std::abs(middle) > m_cell * Brick * 1.5f;
        ForEach(corner, {corner[0] + Brick, corner[1] + Brick, corner[2] + Brick}, 1,
                [&](const Point& at) { m_values[Index(at)] = isFar ? middle : solid.distance(Place(at)); });
    }

    Vector3 m_origin;
    float m_cell;
    Point m_size = {};
    std::vector<float> m_values;
};

// The axis wraps around, so callers may pass `axis + 1` and `axis + 2` for the other two
// directions.
Lattice::Point Stepped(Lattice::Point point, size_t axis, int by) {
    point[axis % 3] += by;
    return point;
}

/// The nearest point of the skin, for one that is within a cell of it.
Vector3 OntoSkin(const Solid& solid, Vector3 point, float cell) {
    for (int round = 0; round < 2; ++round) {
        const Vector3 normal = solid.NormalAt(point);
        const float here = solid.distance(point);
        // A solid may understate its distance, so the slope along the normal is measured and
        // divided out: at 0.01 from the skin with slope 0.5 the step is 0.02. The floor of 0.1
        // prevents huge steps and a division by zero, and the clamp holds each round to a third of
        // a cell.
        const float slope = (solid.distance(point + normal * 0.001f) - here) / 0.001f;
        point -= normal * engine::Clamp(here / std::max(slope, 0.1f), -cell / 3, cell / 3);
    }
    return point;
}

} // namespace

// Surface nets: a vertex in every cell that the skin passes, and a quad around every edge that it crosses.
Surface SkinOf(const Solid& solid, float cell) {
    const Lattice lattice(solid, cell);
    Surface skin;
    std::unordered_map<size_t, uint32_t> vertexOfCell;
    std::vector<float> crossings;
    // Finds or makes the vertex of the cell whose lowest corner is `at`, and adds the crossing to
    // its sum. As the cells around an edge share their vertices with other edges, the quads join
    // without gaps.
    const auto addCrossing = [&](const Lattice::Point& at, const Vector3& place) {
        const auto [found, isNew] = vertexOfCell.try_emplace(lattice.Index(at), skin.vertices.size());
        if (isNew) {
            skin.vertices.emplace_back();
            crossings.push_back(0);
        }
        skin.vertices[found->second].position += place;
        ++crossings[found->second];
        return found->second;
    };

    const auto [width, height, depth] = lattice.Size();
    // The outermost points are left out because each step looks one point ahead and up to one back
    // on the other axes.
    Lattice::ForEach({1, 1, 1}, {width - 1, height - 1, depth - 1}, 1, [&](const Lattice::Point& at) {
        for (size_t axis = 0; axis < 3; ++axis) {
            const Lattice::Point next = Stepped(at, axis, 1);
            const float here = lattice.Value(at);
            const float there = lattice.Value(next);
            // A distance of exactly 0 counts as outside. Past this line the signs differ, so `here
            // - there` can't be 0; with -0.2 and 0.6 the crossing lies at a quarter of the edge.
            if ((here < 0) == (there < 0)) continue;
            const Vector3 place = Lerp(lattice.Place(at), lattice.Place(next), here / (here - there));
            const Lattice::Point beside = Stepped(at, axis + 1, -1);
            std::array quad = {addCrossing(at, place), addCrossing(beside, place),
                               addCrossing(Stepped(beside, axis + 2, -1), place),
                               addCrossing(Stepped(at, axis + 2, -1), place)};
            // The order suits a skin that faces up the axis. When the lower end is outside it
            // faces down, and swapping two opposite corners turns the winding round.
            if (here >= 0) std::swap(quad[1], quad[3]);
            skin.corners.insert(skin.corners.end(), {quad[0], quad[1], quad[2], quad[0], quad[2], quad[3]});
        }
    });
    // Every vertex was made by a crossing, so no count is 0. The mean of the crossings only lies
    // near the skin, and `OntoSkin` brings it there.
    for (size_t index = 0; index < crossings.size(); ++index)
        skin.vertices[index].position = OntoSkin(solid, skin.vertices[index].position / crossings[index], cell);
    return skin;
}

void Surface::Append(const Surface& other, const engine::Matrix4& place) {
    // Taken before anything is added, as the other's indices shift by it. `other` must not be this
    // surface, since it is read while this one grows.
    const auto first = static_cast<uint32_t>(vertices.size());
    for (Vertex vertex : other.vertices) {
        vertex.position = place.Point(vertex.position);
        vertex.normal = Normalize(place.Direction(vertex.normal));
        vertices.push_back(vertex);
    }
    for (const uint32_t corner : other.corners)
        corners.push_back(first + corner);
}

Surface Surface::Mirrored() const {
    Surface image = *this;
    for (Vertex& vertex : image.vertices) {
        vertex.position.x = -vertex.position.x;
        vertex.normal.x = -vertex.normal.x;
        std::ranges::transform(vertex.bones, vertex.bones.begin(), Twin);
    }
    // Mirroring turns triangles inside out. Reversing the whole list restores the winding, and
    // also the order of triangles: a b c, d e f becomes f e d, c b a.
    std::ranges::reverse(image.corners);
    return image;
}

std::vector<size_t> Surface::CutAlong(const Solid& solid) {
    std::vector<float> distances;
    for (const Vertex& vertex : vertices)
        distances.push_back(solid.distance(vertex.position));

    // The key is the edge with its lower index first, so both triangles at an edge get the same
    // new vertex and no crack opens. Doubled vertices have indices of their own, and so their
    // borders stay doubled.
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> cuts;
    const auto cut = [&](uint32_t from, uint32_t to) {
        const auto [found, isNew] = cuts.try_emplace(std::minmax(from, to), vertices.size());
        if (!isNew) return found->second;
        // Cuts keep off the ends, since slivers can't be simplified.
        const float share = engine::Clamp(distances[from] / (distances[from] - distances[to]), 0.03f, 0.97f);
        // Only the position is blended; normal, colour, bones and the rest are those of `from`.
        Vertex between = vertices[from];
        between.position = Lerp(between.position, vertices[to].position, share);
        vertices.push_back(between);
        return found->second;
    };

    // Only the old triangles are walked, so `distances`, which knows just the old vertices, is
    // never asked for a new one.
    const std::vector<uint32_t> whole = std::exchange(corners, {});
    std::vector<size_t> origins;
    for (size_t first = 0; first < whole.size(); first += 3) {
        std::array three = {whole[first], whole[first + 1], whole[first + 2]};
        const auto isInside = [&](size_t corner) { return distances[three[corner]] < 0; };
        if (isInside(0) == isInside(1) && isInside(1) == isInside(2))
            corners.insert(corners.end(), three.begin(), three.end());
        else {
            // Exactly one corner is alone on its side. Rotating brings it to the front without
            // changing the winding.
            while (isInside(1) != isInside(2))
                std::ranges::rotate(three, three.begin() + 1);
            const auto [alone, second, third] = three;
            const uint32_t near = cut(alone, second);
            const uint32_t far = cut(alone, third);
            // One triangle at the lone corner, and two for the four-sided rest, all wound like the
            // whole.
            corners.insert(corners.end(), {alone, near, far, second, third, near, third, far, near});
        }
        // Fills in only the entries just added: if triangle 0 stays whole and 1 is split, the
        // result is 0, 1, 1, 1.
        origins.resize(corners.size() / 3, first / 3);
    }
    return origins;
}

// The simplifier leaves a place alone that more than two vertices share, be they on a triangle or not.
void Surface::Pin(uint32_t vertex) {
    const Vertex twin = vertices[vertex];
    // With the original that makes three at one place. No triangle uses the new two, so
    // `DropUnusedVertices` removes them and a pin lasts for one `Simplify`.
    vertices.insert(vertices.end(), 2, twin);
}

void Surface::Simplify(float tolerance) {
    if (vertices.empty()) return;
    const float* positions = &vertices[0].position.x;
    const float extent = meshopt_simplifyScale(positions, vertices.size(), sizeof(Vertex));
    // The target count of 0 leaves the error as the only limit. It is relative to the mesh's
    // extent: a tolerance of 0.01 on an extent of 2 is passed as 0.005.
    corners.resize(meshopt_simplify(corners.data(), corners.data(), corners.size(), positions, vertices.size(),
                                    sizeof(Vertex), 0, tolerance / extent, 0, nullptr));
    DropUnusedVertices();
}

void Surface::DropUnusedVertices() {
    // Triangles are ordered first, because the next call numbers the vertices by their first use
    // in that order and leaves out those without any.
    meshopt_optimizeVertexCache(corners.data(), corners.data(), corners.size(), vertices.size());
    vertices.resize(meshopt_optimizeVertexFetch(vertices.data(), corners.data(), corners.size(), vertices.data(),
                                                vertices.size(), sizeof(Vertex)));
}
