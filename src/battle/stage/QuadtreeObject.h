/// Makes its object one that the stage's grid can find, and says as which of its components.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class QuadtreeCell;
class QuadtreeGrid;

class QuadtreeObject : public ComponentEx {
    ENGINE_CLASS(QuadtreeObject, ComponentEx)

public:
    float GetRadius() const { return std::max(radius, additionalRadius); }
    /// An object without a size gets 1.
    void CalculateInitialRadius();

    /// Null while it is in no grid.
    const QuadtreeCell* SearchCell() const { return grid ? searchCell : nullptr; }
    /// Moves it to the cell of its position. The grid does that once a frame.
    void UpdateSearchCell();

    /// Searches for T find the object's component of that class from now on.
    template <class T>
    void RegisterRepresentationClass() {
        if (!IsRegisterRepresentationClass<T>()) dicRepresentationClass.push_back({&T::Class(), GetComponent<T>()});
    }
    template <class T>
    void UnregisterRepresentationClass() {
        std::erase_if(dicRepresentationClass, [](const Representation& one) { return one.type == &T::Class(); });
    }
    template <class T>
    bool IsRegisterRepresentationClass() const {
        return FindRepresentation(T::Class()) != nullptr;
    }
    template <class T>
    engine::Ref<T> GetRepresentationClass() const {
        const Representation* found = FindRepresentation(T::Class());
        return found ? static_cast<T*>(found->component.Get()) : nullptr;
    }

    float radius = 0.5f;
    float additionalRadius = 0.0f; ///< how far its hit shapes reach

protected:
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class QuadtreeGrid;

    struct Representation {
        const engine::ClassTable* type;
        engine::Ref<engine::Component> component;
    };

    const Representation* FindRepresentation(const engine::ClassTable& type) const;
    void LeaveGrid();

    std::vector<Representation> dicRepresentationClass;
    engine::Ref<QuadtreeGrid> grid;
    QuadtreeCell* searchCell = nullptr; // the grid's own: good only while that lives
    engine::Vector3 lastPosition;
    bool addNeeded = false;
};

} // namespace game
