/*
 * Keeps an object's place in the grid up to date. Enabling only asks for membership; the first
 * frame that has a grid then adds the object, and disabling or destroying takes it out. While it
 * is a member, UpdateSearchCell moves it from one cell's list to another's as it walks.
 */
#include "battle/stage/QuadtreeObject.h"

#include "battle/stage/QuadtreeGrid.h"

namespace game {

CLASS_TABLE(QuadtreeObject, FIELD(radius))

void QuadtreeObject::CalculateInitialRadius() {
    if (radius <= 0.0f) radius = 1.0f;
}

const QuadtreeObject::Representation* QuadtreeObject::FindRepresentation(const engine::ClassTable& type) const {
    const auto found = std::ranges::find(dicRepresentationClass, &type, &Representation::type);
    return found == dicRepresentationClass.end() ? nullptr : &*found;
}

void QuadtreeObject::OnEnable() {
    ComponentEx::OnEnable();
    addNeeded = true;
    lastPosition = {};
}

void QuadtreeObject::OnFrame() {
    if (!addNeeded || !grid) return;
    addNeeded = false;
    if (!searchCell) grid->AddObject(this);
}

void QuadtreeObject::OnDisable() {
    ComponentEx::OnDisable();
    lastPosition = {};
    LeaveGrid();
}

void QuadtreeObject::OnDestroy() {
    ComponentEx::OnDestroy();
    LeaveGrid();
}

void QuadtreeObject::LeaveGrid() {
    if (SearchCell()) grid->RemoveObject(this);
}

void QuadtreeObject::UpdateSearchCell() {
    const engine::Vector3 position = Owner().Position();
    const engine::Vector2 point = QuadtreeGrid::OnGround(position);
    if (point == QuadtreeGrid::OnGround(lastPosition)) return;
    lastPosition = position;
    // A border belongs to both cells, so an object standing on it stays where it was.
    if (!SearchCell() || searchCell->IsPointInCell(point)) return;

    QuadtreeCell* cell = grid->GetCell(point);
    if (cell == searchCell) return;
    // It joins the end of the new list, which decides between equally near objects in a search.
    std::erase(searchCell->m_oObjects, engine::Ref(this));
    cell->m_oObjects.push_back(this);
    searchCell = cell;
}

} // namespace game
