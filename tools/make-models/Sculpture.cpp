/*
 * Turns lumps, given as distance functions that are negative inside, into a painted mesh with
 * bones. A piece melts its lumps into one distance, skins it, cuts the skin along the sharp coats,
 * doubles vertices where colours meet, thins the mesh and then reads normals and bone weights from
 * the distance again. A sculpture gathers the meshes of its pieces, mirrors the pairs, drops
 * buried triangles and darkens creases. A piece must have a lump before it is measured, which
 * `Add` and `AddPair` see to.
 */
#include "Sculpture.h"

#include <map>
#include <numeric>

namespace {

float SmoothStep(float share) {
    share = engine::Clamp01(share);
    return share * share * (3 - 2 * share);
}

/// 0 for a vertex under the open sky, 1 for one deep in a crease.
float Enclosure(const Vertex& vertex, const std::vector<Solid>& solids) {
    float sum = 0;
    // Each probe goes out along the normal and asks how much room is left there. Over a flat skin
    // the room equals the reach and adds nothing; 0.02 free at a reach of 0.04 adds 0.5, and a
    // probe that ends inside a solid adds 1.
    for (const float reach : {0.04f, 0.08f, 0.14f}) {
        float free = reach;
        for (const Solid& solid : solids)
            free = std::min(free, solid.distance(vertex.position + vertex.normal * reach));
        sum += engine::Clamp01(1 - free / reach);
    }
    return sum / 3;
}

} // namespace

Piece& Piece::Melt(const Solid& lump, Bone bone, float softness) {
    m_lumps.push_back({lump, bone, softness});
    return *this;
}

Piece& Piece::MeltPair(const Solid& lump, Bone bone, float softness) {
    return Melt(lump, bone, softness).Melt(lump.Mirrored(), Twin(bone), softness);
}

Piece& Piece::Paint(Rgb color, const Solid& area) {
    return Blush(color, area, 0);
}

Piece& Piece::Blush(Rgb color, const Solid& area, float softness) {
    m_coats.push_back({color, area, softness});
    return *this;
}

float Piece::DistanceTo(const Vector3& point) const {
    // The first lump's softness has no part here, as there is nothing yet to flow into. The others
    // melt in the order they were added, and another order can give a slightly different skin.
    float distance = m_lumps.front().solid.distance(point);
    for (size_t index = 1; index < m_lumps.size(); ++index)
        distance = ::Melt(distance, m_lumps[index].solid.distance(point), m_lumps[index].softness);
    return distance;
}

Solid Piece::Whole() const {
    Solid whole = m_lumps.front().solid;
    // One melt pushes the skin out by at most a quarter of its softness, so the boxes grow by that
    // much. Only the box of this union is kept; its distance is replaced below.
    for (const Lump& lump : m_lumps)
        whole = whole.With(lump.solid.Grown(lump.softness / 4));
    whole.distance = [this](const Vector3& point) { return DistanceTo(point); };
    return whole;
}

void Piece::Fit(Vertex& vertex) const {
    vertex.normal = Solid{[this](const Vector3& point) { return DistanceTo(point); }, {}, {}}.NormalAt(vertex.position);
    if (vertex.normal == Vector3{}) vertex.normal = Vector3::Up();

    constexpr float Blend = 0.022f; // a lump that is this much farther away has about a third of the say
    // A bone gets the say of its nearest lump, not a sum, so many lumps on one bone don't outweigh
    // a single lump on another.
    std::array<float, BoneCount> says = {};
    for (const Lump& lump : m_lumps)
        says[lump.bone] = std::max(says[lump.bone], std::exp(-lump.solid.distance(vertex.position) / Blend));
    // Takes the strongest bone and zeroes its say, so the next round finds the next one;
    // `IsBuried` relies on slot 0 being the strongest. Lumps at distances 0 and 0.022 on two bones
    // say 1 and 0.37, which end as weights of 0.73 and 0.27.
    for (size_t slot = 0; slot < 4; ++slot) {
        const auto strongest = std::ranges::max_element(says);
        const bool counts = slot == 0 || *strongest > vertex.weights[0] * 0.02f;
        vertex.bones[slot] = counts ? static_cast<Bone>(strongest - says.begin()) : Root;
        vertex.weights[slot] = counts ? std::exchange(*strongest, 0.0f) : 0;
    }
    const float sum = std::accumulate(vertex.weights.begin(), vertex.weights.end(), 0.0f);
    for (float& weight : vertex.weights)
        weight /= sum;
}

Color Piece::ColorAt(const Vector3& point, size_t covered) const {
    Color color = covered ? m_coats[covered - 1].color : m_color;
    // Starts after the sharp coat on top, since that one hides the soft coats before it. A fade is
    // centred on the area's edge: half the colour at distance 0, none at half the softness
    // outside, all of it at half the softness inside.
    for (size_t index = covered; index < m_coats.size(); ++index)
        if (const Coat& coat = m_coats[index]; coat.softness > 0)
            color = Lerp(color, coat.color, SmoothStep(0.5f - coat.area.distance(point) / coat.softness));
    return color;
}

void Piece::PinEdges(Surface& painted, const std::vector<std::pair<uint32_t, size_t>>& edges) const {
    struct Pin {
        Vector3 position;
        Vector3 across;
    };
    std::vector<Pin> pins;
    for (const auto& [vertex, covered] : edges) {
        const Vector3 position = painted.vertices[vertex].position;
        const Vector3 across = m_coats[covered - 1].area.NormalAt(position);
        // A vertex needs no pin of its own if one is almost at the same spot, or is near and the
        // edge runs about the same way there. Straight edges thus get few pins and tight curves
        // many.
        const bool isServed = std::ranges::any_of(pins, [&](const Pin& pin) {
            const float distance = Distance(pin.position, position);
            return distance < 0.01f || (distance < 0.15f && Angle(pin.across, across) < 14);
        });
        if (isServed) continue;
        pins.push_back({position, across});
        painted.Pin(vertex);
    }
}

Surface Piece::ToSurface(float tolerance) const {
    const Solid whole = Whole();
    const Vector3 size = whole.high - whole.low;
    const float extent = std::max({size.x, size.y, size.z});
    Surface fine = SkinOf(whole, std::max(extent / 100, 0.005f));

    std::vector<size_t> covered(fine.corners.size() / 3); // for each triangle
    for (size_t coat = 0; coat < m_coats.size(); ++coat) {
        if (m_coats[coat].softness > 0) continue;
        // Gives, for each triangle after the cut, the number of the triangle it came from, so that
        // pieces outside the area inherit what covered their source.
        std::vector<size_t> parts = fine.CutAlong(m_coats[coat].area);
        for (size_t part = 0; part < parts.size(); ++part) {
            // A cut triangle begins with a corner that is not on the cut.
            const bool isInside = m_coats[coat].area.distance(fine.vertices[fine.corners[part * 3]].position) < 0;
            parts[part] = isInside ? coat + 1 : covered[parts[part]];
        }
        covered = std::move(parts);
    }

    // A vertex on the edge of a coat is doubled, once for each colour.
    Surface painted;
    // Sorted by source vertex, then by coat, which the search for edges below depends on.
    std::map<std::pair<uint32_t, size_t>, uint32_t> doubles;
    for (size_t corner = 0; corner < fine.corners.size(); ++corner) {
        const auto [found, isNew] =
            doubles.try_emplace({fine.corners[corner], covered[corner / 3]}, painted.vertices.size());
        const Vector3& position = fine.vertices[fine.corners[corner]].position;
        if (isNew) painted.vertices.push_back({.position = position, .color = ColorAt(position, covered[corner / 3])});
        painted.corners.push_back(found->second);
    }
    std::vector<std::pair<uint32_t, size_t>> edges; // a vertex, and the upper of the coats that meet there
    // The lowest coat at a source vertex is skipped and the ones above it are listed. With the
    // keys (7, 0) and (7, 2) only the second is an edge, so `covered` is at least 1 in `PinEdges`.
    for (const auto& [source, vertex] : doubles)
        if (doubles.lower_bound({source.first, 0})->second != vertex) edges.emplace_back(vertex, source.second);
    PinEdges(painted, edges);
    // Pins must be set before this. Pieces smaller than a sixth of a unit get a finer tolerance:
    // an extent of 0.1 turns 0.004 into 0.0024.
    painted.Simplify(std::min(tolerance, extent * tolerance * 6));
    // Normals come from the distance, not from the triangles, so doubles that share a position are
    // shaded alike and the paint's edge shows no crease.
    for (Vertex& vertex : painted.vertices)
        Fit(vertex);
    return painted;
}

Piece& Sculpture::Add(Rgb color, const Solid& lump, Bone bone) {
    m_pieces.push_back({Piece(color), false});
    return m_pieces.back().piece.Melt(lump, bone);
}

Piece& Sculpture::AddPair(Rgb color, const Solid& lump, Bone bone) {
    m_pieces.push_back({Piece(color), true});
    return m_pieces.back().piece.Melt(lump, bone);
}

bool Sculpture::IsBuried(const Vertex& vertex) const {
    // The piece is fitted at the same position to learn which bone leads there. If another bone
    // leads, the two can move apart and bare the vertex, so it stays.
    return std::ranges::any_of(m_pieces, [&](const Entry& entry) {
        if (entry.piece.DistanceTo(vertex.position) > -0.02f) return false;
        Vertex host = vertex;
        entry.piece.Fit(host);
        return host.bones[0] == vertex.bones[0];
    });
}

Surface Sculpture::ToSurface(float tolerance) const {
    Surface all;
    std::vector<Solid> solids;
    for (const auto& [piece, isPair] : m_pieces) {
        const Surface surface = piece.ToSurface(tolerance);
        all.Append(surface);
        if (isPair) all.Append(surface.Mirrored());
        // A pair counts with both halves, so that creases against the left one darken too.
        solids.push_back(isPair ? piece.Whole().BothSides() : piece.Whole());
    }
    std::vector<bool> isBuried;
    for (const Vertex& vertex : all.vertices)
        isBuried.push_back(IsBuried(vertex));
    // A triangle goes only if all three corners are buried; one that reaches out of its host is
    // still partly seen.
    const std::vector<uint32_t> corners = std::exchange(all.corners, {});
    for (auto first = corners.begin(); first != corners.end(); first += 3)
        if (!isBuried[first[0]] || !isBuried[first[1]] || !isBuried[first[2]])
            all.corners.insert(all.corners.end(), first, first + 3);
    // This has to wait until the corners are chosen, because `isBuried` is indexed by the old
    // vertex numbers.
    all.DropUnusedVertices();

    // A colour times itself is darker without turning grey.
    for (Vertex& vertex : all.vertices)
        vertex.color = Lerp(vertex.color, (vertex.color * vertex.color * 0.92f).WithAlpha(1),
                            SmoothStep(Enclosure(vertex, solids)) * 0.4f);
    return all;
}
