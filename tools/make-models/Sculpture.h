/// Models as from clay: lumps melt into pieces, pieces are painted and stuck together.
///
///     Sculpture mushroom;
///     mushroom.Add(0xFFF4E0, Tube({{{0, 0, 0}, 0.1f}, {{0, 0.3f, 0}, 0.07f}}));
///     mushroom.Add(0xE05070, Egg({0, 0.3f, 0}, {0.3f, 0.15f, 0.3f})).Paint(0xFFFFFF, Ball({0.1f, 0.43f, 0}, 0.06f));
///     const Surface surface = mushroom.ToSurface();
#pragma once

#include "Surface.h"

#include <deque>

/// A colour from its six hexadecimal digits.
struct Rgb : Color {
    constexpr Rgb(int digits) : Color(::Paint(digits)) {}
};

/// One smooth skin.
class Piece {
public:
    explicit Piece(Rgb color) : m_color(color) {}

    /// Adds a lump that follows the bone, and flows into what is there over about `softness`.
    Piece& Melt(const Solid& lump, Bone bone = Root, float softness = 0.06f);
    /// Adds the lump on the right and, mirrored, on the left.
    Piece& MeltPair(const Solid& lump, Bone bone = Root, float softness = 0.06f);
    /// Colours what lies in the area, with a sharp edge. Later coats cover earlier ones.
    Piece& Paint(Rgb color, const Solid& area);
    /// Colours like `Paint`, with an edge that fades over `softness`.
    Piece& Blush(Rgb color, const Solid& area, float softness);

    /// It lasts as long as the piece does.
    Solid Whole() const;
    float DistanceTo(const Vector3& point) const;
    /// Fills in the normal and the bones for the vertex's position.
    void Fit(Vertex& vertex) const;
    Surface ToSurface(float tolerance) const;

private:
    struct Lump {
        Solid solid;
        Bone bone;
        float softness;
    };
    struct Coat {
        Color color;
        Solid area;
        float softness;
    };

    /// `covered` counts the coats up to the last sharp one that lies on the point.
    Color ColorAt(const Vector3& point, size_t covered) const;

    /// Keeps enough of the doubled vertices for round coats to stay round.
    void PinEdges(Surface& painted, const std::vector<std::pair<uint32_t, size_t>>& edges) const;

    Color m_color;
    std::vector<Lump> m_lumps;
    std::vector<Coat> m_coats;
};

class Sculpture {
public:
    /// Begins a piece with its first lump. The piece stays where it is while others are added.
    Piece& Add(Rgb color, const Solid& lump, Bone bone = Root);
    /// Begins a piece on the right that has a mirror image on the left.
    Piece& AddPair(Rgb color, const Solid& lump, Bone bone = Root);

    /// Hollows and the places where pieces meet are a little darker. What can never be seen is left out.
    Surface ToSurface(float tolerance = 0.004f) const;

    const Piece& FirstPiece() const { return m_pieces.front().piece; }

private:
    struct Entry {
        Piece piece;
        bool isPair;
    };

    /// Whether the vertex is deep inside a piece that moves with it.
    bool IsBuried(const Vertex& vertex) const;

    std::deque<Entry> m_pieces;
};
