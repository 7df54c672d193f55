/*
 * Answers whether a point lies in a marked area of the stage and picks random points there.
 * EventArea takes its shape from its object's transform, while EventAreaContainer gathers the
 * areas below its own object and files them by type and by name. Its queries go through
 * GetEventAreas and read what RefreshInfo last collected, so areas added later are unknown until
 * it runs again.
 */
#include "battle/stage/EventArea.h"

#include "engine/base/Random.h"

namespace game {

ENUM_TABLE(EventArea::AreaType, MEMBER(Sphere), MEMBER(Box))
ENUM_TABLE(EventArea::EventType, MEMBER(Unknown))
CLASS_TABLE(EventArea, FIELD(areaType), FIELD(eventType))
CLASS_TABLE(EventAreaContainer)

bool EventArea::IsInside(const engine::Vector3& vPos, CheckYAxis checkYAxis) const {
    const engine::Vector3& size = Owner().LocalScale();
    const bool atAnyHeight = checkYAxis == CheckYAxis::No;
    switch (areaType) {
    case AreaType::Sphere: {
        // Only the x scale counts, as the radius and not the diameter. With a scale of 3, a point
        // 2.9 away is inside (8.41 < 9), and one exactly 3 away is not. Without the height the
        // sphere becomes an endless upright column.
        engine::Vector3 way = vPos - Owner().Position();
        if (atAnyHeight) way.y = 0.0f;
        return engine::LengthSquared(way) < size.x * size.x;
    }
    case AreaType::Box: {
        // The scale counts twice, in the object's space and as the size. Stages are laid out for that.
        const engine::Vector3 point = engine::Inverse(Owner().LocalToWorld()).Point(vPos);
        // For an unrotated box of scale 4 without a parent, a point 6 away along x becomes 1.5 in
        // the object's space and passes the limit of 2.
        return std::abs(point.x) <= size.x / 2.0f && std::abs(point.z) <= size.z / 2.0f &&
               (atAnyHeight || std::abs(point.y) <= size.y / 2.0f);
    }
    }
    return false;
}

engine::Vector3 EventArea::GetRandomPosition(float decraseRatio) const {
    const auto within = [](float reach) { return engine::Random::Shared().Range(-reach, reach); };
    const engine::Vector3 reach = Owner().LocalScale() * decraseRatio;
    switch (areaType) {
    case AreaType::Sphere:
        // The direction is normalized, so the point lies on the sphere's surface, not within it: a
        // scale of 5 and a ratio of 0.5 put it 2.5 from the centre.
        return Owner().Position() + engine::Normalize(engine::Vector3{within(1), within(1), within(1)}) * reach.x;
    case AreaType::Box:
        // The offset is turned with the object but the scale is applied just once, so a scale of 4
        // reaches 4 to each side.
        return Owner().Position() +
               Owner().Rotation() * engine::Vector3{within(reach.x), within(reach.y), within(reach.z)};
    }
    return Owner().Position();
}

void EventAreaContainer::OnCreate() {
    ComponentEx::OnCreate();
    RefreshInfo();
}

void EventAreaContainer::RefreshInfo() {
    // Both are emptied first, so a repeated call doesn't enter an area twice.
    listEventAreas = {};
    dicEventAreas = {};
    for (const auto& area : Owner().GetComponentsInChildren<EventArea>(engine::Search::WithInactive)) {
        const auto kind = static_cast<std::size_t>(area->eventType);
        listEventAreas.at(kind).push_back(area);
        dicEventAreas.at(kind)[area->Name()].push_back(area);
        // Disabled areas stay in the lists and still answer, because the container calls them
        // directly.
        area->SetEnabled(false);
    }
}

// An empty name means all areas of the type, and the list may then be empty but the pointer isn't
// null. An unknown name gives null, so callers must check both. The pointer holds until the next
// RefreshInfo.
const EventAreaContainer::Areas* EventAreaContainer::GetEventAreas(EventArea::EventType eventType,
                                                                   const std::string& areaName) const {
    const auto kind = static_cast<std::size_t>(eventType);
    if (areaName.empty()) return &listEventAreas.at(kind);
    const auto found = dicEventAreas.at(kind).find(areaName);
    return found == dicEventAreas[kind].end() ? nullptr : &found->second;
}

engine::Ref<EventArea> EventAreaContainer::GetEventArea(EventArea::EventType eventType,
                                                        const std::string& areaName) const {
    const Areas* areas = GetEventAreas(eventType, areaName);
    return areas && !areas->empty() ? areas->front() : nullptr;
}

// Height is ignored here, and one matching area is enough. Without areas the answer is false.
bool EventAreaContainer::IsInside(const engine::Vector3& vPos, EventArea::EventType eventType,
                                  const std::string& areaName) const {
    const Areas* areas = GetEventAreas(eventType, areaName);
    return areas && std::ranges::any_of(*areas, [&](const engine::Ref<EventArea>& area) {
               return area->IsInside(vPos, EventArea::CheckYAxis::No);
           });
}

engine::Vector3 EventAreaContainer::GetRandomPosition(EventArea::EventType eventType,
                                                      const std::string& areaName) const {
    const Areas* areas = GetEventAreas(eventType, areaName);
    // Without an area a default vector comes back, which a caller can't tell from a real position.
    if (!areas || areas->empty()) return {};
    // The area is drawn first and the point after it, so an area's size has no weight in the
    // choice.
    return (*areas)[engine::Random::Shared().Range(0, static_cast<std::int32_t>(areas->size()))]->GetRandomPosition(
        1.0f);
}

} // namespace game
