#include "battle/stage/QuadtreeGrid.h"

#include "engine/base/Saturate.h"

namespace game {

CLASS_TABLE(QuadtreeGrid, FIELD(desiredCellSize), FIELD(gridSize), FIELD(gridOffset))

namespace {

constexpr float ApproxMaxCells = 5000.0f;
constexpr std::int64_t MaxCells = 10000;

float Validate(float value, float min, float max, float defaultValue) {
    return value >= min && value <= max ? value : defaultValue;
}

void WidenToWholeCells(float& min, float& max, float cellSize) {
    const float rest = std::fmod(max - min, cellSize);
    if (rest == 0.0f) return;
    min -= (cellSize - rest) / 2.0f;
    max += (cellSize - rest) / 2.0f;
}

std::int32_t CellIndexOf(float position, float min, float max, float cellSize, std::int32_t count) {
    if (position <= min) return 0;
    if (position >= max) return count - 1;
    return std::min(engine::ToInt32((position - min) / cellSize), count - 1);
}

} // namespace

bool QuadtreeCell::IsPointInCell(const engine::Vector2& point) const {
    return point.x >= m_oMinCellPoint.x && point.x <= m_oMaxCellPoint.x && point.y >= m_oMinCellPoint.y &&
           point.y <= m_oMaxCellPoint.y;
}

bool QuadtreeCell::IsCellAdjacent(const QuadtreeCell& cell) const {
    return std::ranges::any_of(m_aoAdjacentCells,
                               [&](const auto& column) { return std::ranges::count(column, &cell); });
}

// The cells

void QuadtreeGrid::OnCreate() {
    ComponentEx::OnCreate();
    RecalculateGrid();
}

void QuadtreeGrid::RecalculateGrid() {
    constexpr float Largest = std::numeric_limits<float>::max();
    const engine::Vector2 size{Validate(gridSize, 0.1f, Largest, 1.0f), Validate(gridSize, 0.01f, Largest, 1.0f)};
    // With this exponent the least size is near 1 for any grid. The stages' settings are tuned to that.
    const float least = std::min(std::pow(gridSize * gridSize / ApproxMaxCells, 0.005f), gridSize);
    desiredCellSize = Validate(desiredCellSize, least, gridSize, least + (gridSize - least) * 0.25f);

    const engine::Vector2 centre = gridOffset + OnGround(Owner().Position());
    Setup(centre - size / 2.0f, centre + size / 2.0f, desiredCellSize);
}

void QuadtreeGrid::Setup(engine::Vector2 min, engine::Vector2 max, float fCellSize) {
    // The objects point at the cells that are about to go.
    const std::vector<engine::Ref<QuadtreeObject>> objects = m_oObjects;
    for (const engine::Ref<QuadtreeObject>& object : objects)
        RemoveObject(object);

    WidenToWholeCells(min.x, max.x, fCellSize);
    WidenToWholeCells(min.y, max.y, fCellSize);
    m_oMinWorldPoint = min;
    m_oMaxWorldPoint = max;
    m_fCellSize = fCellSize;
    m_nGridWidth = engine::ToInt32(engine::RoundHalfToEven(WorldSize().x / fCellSize));
    m_nGridDepth = engine::ToInt32(engine::RoundHalfToEven(WorldSize().y / fCellSize));
    m_aoQuadtreeCells.clear();
    if (NumCells() <= MaxCells && m_nGridWidth >= 1 && m_nGridDepth >= 1) MakeCells();

    for (const engine::Ref<QuadtreeObject>& object : objects)
        AddObject(object);
}

void QuadtreeGrid::MakeCells() {
    for (std::int32_t x = 0; x < m_nGridWidth; ++x)
        for (std::int32_t z = 0; z < m_nGridDepth; ++z) {
            const engine::Vector2 corner =
                m_oMinWorldPoint + engine::Vector2{static_cast<float>(x), static_cast<float>(z)} * m_fCellSize;
            m_aoQuadtreeCells.emplace_back(corner, corner + engine::Vector2{m_fCellSize, m_fCellSize}, x, z);
        }

    for (QuadtreeCell& cell : m_aoQuadtreeCells)
        for (std::int32_t x = std::max(cell.GridX() - 1, 0); x <= std::min(cell.GridX() + 1, m_nGridWidth - 1); ++x)
            for (std::int32_t z = std::max(cell.GridZ() - 1, 0); z <= std::min(cell.GridZ() + 1, m_nGridDepth - 1); ++z)
                cell.m_aoAdjacentCells[x - cell.GridX() + 1][z - cell.GridZ() + 1] =
                    &m_aoQuadtreeCells[x * m_nGridDepth + z];
}

std::int32_t QuadtreeGrid::GetGridX(float fXPos) const {
    return CellIndexOf(fXPos, m_oMinWorldPoint.x, m_oMaxWorldPoint.x, m_fCellSize, m_nGridWidth);
}

std::int32_t QuadtreeGrid::GetGridZ(float fZPos) const {
    return CellIndexOf(fZPos, m_oMinWorldPoint.y, m_oMaxWorldPoint.y, m_fCellSize, m_nGridDepth);
}

QuadtreeCell* QuadtreeGrid::GetCell(const engine::Vector2& point) {
    if (m_aoQuadtreeCells.empty()) return nullptr;
    return &m_aoQuadtreeCells[GetGridX(point.x) * m_nGridDepth + GetGridZ(point.y)];
}

// The objects

void QuadtreeGrid::AddObject(const engine::Ref<QuadtreeObject>& object) {
    if (!object) return;
    object->LeaveGrid();
    object->grid = this;
    object->searchCell = GetCell(OnGround(object->Owner().Position()));
    if (!object->searchCell) return;
    object->searchCell->m_oObjects.push_back(object);
    m_oObjects.push_back(object);
}

void QuadtreeGrid::RemoveObject(const engine::Ref<QuadtreeObject>& object) {
    if (!object || !object->grid) return;
    std::erase(object->grid->m_oObjects, object);
    if (object->searchCell) std::erase(object->searchCell->m_oObjects, object);
    object->searchCell = nullptr;
    object->grid = nullptr;
}

void QuadtreeGrid::OnFrame() {
    m_fMaxObjectRadius = 0.0f;
    for (const engine::Ref<QuadtreeObject>& object : m_oObjects) {
        if (!object) continue;
        object->UpdateSearchCell();
        m_fMaxObjectRadius = std::max(m_fMaxObjectRadius, object->GetRadius());
    }
}

std::optional<float> QuadtreeGrid::SquaredDistanceOfHit(const engine::Ref<QuadtreeObject>& object,
                                                        const engine::Vector2& position, float radius) {
    if (!object) return std::nullopt;
    const float squaredDistance = engine::LengthSquared(OnGround(object->Owner().Position()) - position);
    const float reach = object->GetRadius() + radius;
    if (squaredDistance <= reach * reach) return squaredDistance;
    return std::nullopt;
}

bool QuadtreeGrid::SearchByCheckedInRadius(const engine::Vector2& position, float radius,
                                           const engine::Ref<QuadtreeObject>& target) const {
    bool isFound = false;
    VisitHits(position, radius, [&](const QuadtreeObject& hit, float) { isFound |= &hit == target.Get(); });
    return isFound;
}

} // namespace game
