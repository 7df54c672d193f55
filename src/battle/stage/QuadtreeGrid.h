/// Finds the actors and props around a point without looking at all of them. Despite its name it is one level of square
/// cells over the ground: its points are (x, z).
#pragma once

#include "battle/stage/QuadtreeObject.h"

#include <array>
#include <limits>

namespace game {

class QuadtreeCell {
public:
    using Neighbourhood = std::array<std::array<const QuadtreeCell*, 3>, 3>;

    QuadtreeCell(const engine::Vector2& min, const engine::Vector2& max, std::int32_t gridX, std::int32_t gridZ)
        : m_oMinCellPoint(min), m_oMaxCellPoint(max), m_nGridX(gridX), m_nGridZ(gridZ) {}

    /// A point on a border is in both cells.
    bool IsPointInCell(const engine::Vector2& point) const;
    /// Itself, or one of the eight around it.
    bool IsCellAdjacent(const QuadtreeCell& cell) const;

    const engine::Vector2& MinCellPoint() const { return m_oMinCellPoint; }
    const engine::Vector2& MaxCellPoint() const { return m_oMaxCellPoint; }
    engine::Vector2 CenterCellPoint() const { return (m_oMinCellPoint + m_oMaxCellPoint) / 2.0f; }
    /// By [dx + 1][dz + 1]; null outside the grid.
    const Neighbourhood& AdjacentCells() const { return m_aoAdjacentCells; }
    /// In the order of their arrival.
    const std::vector<engine::Ref<QuadtreeObject>>& Objects() const { return m_oObjects; }
    std::int32_t GridX() const { return m_nGridX; }
    std::int32_t GridZ() const { return m_nGridZ; }

private:
    friend class QuadtreeGrid;
    friend class QuadtreeObject;

    engine::Vector2 m_oMinCellPoint;
    engine::Vector2 m_oMaxCellPoint;
    Neighbourhood m_aoAdjacentCells{};
    std::vector<engine::Ref<QuadtreeObject>> m_oObjects;
    std::int32_t m_nGridX;
    std::int32_t m_nGridZ;
};

class QuadtreeGrid : public ComponentEx {
    ENGINE_CLASS(QuadtreeGrid, ComponentEx)

public:
    enum class ClearList { No, Yes };

    static engine::Vector2 OnGround(const engine::Vector3& position) { return {position.x, position.z}; }

    /// Lays the cells out by the three settings.
    void RecalculateGrid();
    /// Widens the area to whole cells. A grid that would need more than 10,000 has none, and finds nothing.
    void Setup(engine::Vector2 min, engine::Vector2 max, float fCellSize);

    void AddObject(const engine::Ref<QuadtreeObject>& object);
    void RemoveObject(const engine::Ref<QuadtreeObject>& object);

    // A search finds the objects whose circle touches its own, column by column, row by row, and within a cell in the
    // order of their arrival.

    /// Appends those that are registered as a T, and tells whether there were any.
    template <class T>
    bool Search(const engine::Vector2& position, float radius, std::vector<engine::Ref<T>>& list,
                ClearList clearList = ClearList::Yes) const {
        if (clearList == ClearList::Yes) list.clear();
        const std::size_t before = list.size();
        VisitHits(position, radius, [&](const QuadtreeObject& hit, float) {
            if (const engine::Ref<T> found = hit.GetRepresentationClass<T>()) list.push_back(found);
        });
        return list.size() > before;
    }
    /// The nearest object that is registered as a T; of equally near ones the first.
    template <class T>
    engine::Ref<T> SearchByNearest(const engine::Vector2& position, float radius) const {
        engine::Ref<T> nearest;
        float best = std::numeric_limits<float>::max();
        VisitHits(position, radius, [&](const QuadtreeObject& hit, float squaredDistance) {
            const engine::Ref<T> found = hit.GetRepresentationClass<T>();
            if (!found || squaredDistance >= best) return;
            nearest = found;
            best = squaredDistance;
        });
        return nearest;
    }
    bool SearchByCheckedInRadius(const engine::Vector2& position, float radius,
                                 const engine::Ref<QuadtreeObject>& target) const;

    // What lies outside belongs to the nearest column, row or cell.

    std::int32_t GetGridX(float fXPos) const;
    std::int32_t GetGridZ(float fZPos) const;
    /// Null when the grid has no cells.
    QuadtreeCell* GetCell(const engine::Vector2& point);

    /// Column after column.
    const std::vector<QuadtreeCell>& QuadtreeCells() const { return m_aoQuadtreeCells; }
    std::int32_t GridWidth() const { return m_nGridWidth; }
    std::int32_t GridDepth() const { return m_nGridDepth; }
    std::int64_t NumCells() const { return std::int64_t{m_nGridWidth} * m_nGridDepth; }
    float CellSize() const { return m_fCellSize; }
    const engine::Vector2& MinWorldPoint() const { return m_oMinWorldPoint; }
    const engine::Vector2& MaxWorldPoint() const { return m_oMaxWorldPoint; }
    engine::Vector2 CenterWorldPoint() const { return (m_oMinWorldPoint + m_oMaxWorldPoint) / 2.0f; }
    engine::Vector2 WorldSize() const { return m_oMaxWorldPoint - m_oMinWorldPoint; }
    /// In the order in which they were added.
    const std::vector<engine::Ref<QuadtreeObject>>& Objects() const { return m_oObjects; }

    float desiredCellSize = 1.0f;
    float gridSize = 100.0f;    ///< the edge of the square that it covers
    engine::Vector2 gridOffset; ///< from the object to the grid's centre

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    template <class Visitor>
    void VisitHits(const engine::Vector2& position, float radius, Visitor&& visit) const {
        if (m_aoQuadtreeCells.empty()) return;
        const float reach = m_fMaxObjectRadius + radius;
        const std::int32_t lastX = GetGridX(position.x + reach);
        const std::int32_t firstZ = GetGridZ(position.y - reach);
        const std::int32_t lastZ = GetGridZ(position.y + reach);
        for (std::int32_t x = GetGridX(position.x - reach); x <= lastX; ++x)
            for (std::int32_t z = firstZ; z <= lastZ; ++z)
                for (const engine::Ref<QuadtreeObject>& object : m_aoQuadtreeCells[x * m_nGridDepth + z].Objects())
                    if (const std::optional<float> distance = SquaredDistanceOfHit(object, position, radius))
                        visit(*object, *distance);
    }
    /// None for an object that the circle doesn't touch.
    static std::optional<float> SquaredDistanceOfHit(const engine::Ref<QuadtreeObject>& object,
                                                     const engine::Vector2& position, float radius);
    void MakeCells();

    std::vector<QuadtreeCell> m_aoQuadtreeCells;
    std::int32_t m_nGridWidth = 0;
    std::int32_t m_nGridDepth = 0;
    engine::Vector2 m_oMinWorldPoint;
    engine::Vector2 m_oMaxWorldPoint;
    float m_fCellSize = 0.0f;
    std::vector<engine::Ref<QuadtreeObject>> m_oObjects;
    float m_fMaxObjectRadius = 0.0f; // as of the last frame's pass
};

} // namespace game
