/// Regions that a stage's template marks with spheres and boxes. The triggers' own areas are another matter.
#pragma once

#include "core/ComponentEx.h"
#include "engine/classes/EnumTable.h"

#include <map>

namespace game {

/// A sphere's radius is the x of its object's local scale, and a box's size is that scale.
class EventArea : public ComponentEx {
    ENGINE_CLASS(EventArea, ComponentEx)

public:
    enum class AreaType : std::int32_t { Sphere, Box };
    enum class EventType : std::int32_t { Unknown };
    enum class CheckYAxis { No, Yes };

    bool IsInside(const engine::Vector3& vPos, CheckYAxis checkYAxis) const;
    /// A place on the sphere or in the box, with the size multiplied by the ratio. Peers don't agree on it.
    engine::Vector3 GetRandomPosition(float decraseRatio) const;

    AreaType areaType = AreaType::Sphere;
    EventType eventType = EventType::Unknown;
};
ENGINE_ENUM(EventArea::AreaType)
ENGINE_ENUM(EventArea::EventType)

/// Knows the areas below its object. An empty name means all areas of the kind.
class EventAreaContainer : public ComponentEx {
    ENGINE_CLASS(EventAreaContainer, ComponentEx)

public:
    using Areas = std::vector<engine::Ref<EventArea>>;

    void RefreshInfo();

    /// In the order of the tree; null for a name that none has.
    const Areas* GetEventAreas(EventArea::EventType eventType, const std::string& areaName = {}) const;
    engine::Ref<EventArea> GetEventArea(EventArea::EventType eventType, const std::string& areaName = {}) const;
    /// Whether the place is in such an area, at any height.
    bool IsInside(const engine::Vector3& vPos, EventArea::EventType eventType, const std::string& areaName = {}) const;
    /// Zero where there is no area.
    engine::Vector3 GetRandomPosition(EventArea::EventType eventType, const std::string& areaName = {}) const;

protected:
    void OnCreate() override;

private:
    static constexpr std::size_t EventTypeCount = 1;

    std::array<Areas, EventTypeCount> listEventAreas;
    std::array<std::map<std::string, Areas>, EventTypeCount> dicEventAreas;
};

} // namespace game
