// The part of TriggerSystem that watches who stands in its event areas.
#include "battle/actors/QZActor.h"
#include "triggers/engine/core/TriggerSystem.h"

#include <algorithm>

namespace game {

namespace {

using UnitIds = std::vector<unique::id>;

constexpr std::int32_t EveryGroup = -1;

/// A watched area with its lists; for as long as no event is raised.
struct WatchedArea {
    const TriggerEventArea& area;
    UnitIds& keep;
    UnitIds& inside;
    UnitIds& outside;
};

template <class Items, class Item>
bool Holds(const Items& items, const Item& item) {
    return std::ranges::find(items, item) != items.end();
}

using Pairs = std::vector<TriggerSystem::AreaAndGroup>;

/// For a unit that died or was tagged out: its group leaves with one notice, whatever the areas.
void Drop(const unique::id& id, std::int32_t group, const std::vector<WatchedArea>& areas, Pairs& left) {
    for (const WatchedArea& watched : areas) {
        const bool wasInside = std::erase(watched.keep, id) > 0;
        if (wasInside && std::ranges::count(left, group, &TriggerSystem::AreaAndGroup::unitGroupID) == 0)
            left.push_back({watched.area.keyName, group});
    }
}

/// Both lists of an area begin as those who were inside, and lose each unit for which they turn out to be wrong.
void LookAt(const QZActor& unit, const std::vector<WatchedArea>& areas, Pairs& entered, Pairs& left) {
    const unique::id id = unit.uniqueID();
    const engine::Vector3 position = unit.GetTriggerEventAreaInsideCheckPosition();
    const float size = unit.GetTriggerEventAreaInsideCheckUnitSize();
    for (const WatchedArea& watched : areas) {
        const auto pair = [&] { return TriggerSystem::AreaAndGroup{watched.area.keyName, unit.triggerUnitGroupID}; };
        const bool wasInside = std::erase(watched.inside, id) > 0;
        if (watched.area.IsInside(position, size, TriggerEventArea::IgnoreYAxis::No)) {
            watched.keep.push_back(id);
            std::erase(watched.outside, id);
            if (wasInside) continue;
            watched.inside.push_back(id);
            entered.push_back(pair());
        } else if (wasInside && !Holds(left, pair())) {
            left.push_back(pair());
        }
    }
}

/// Raises the plain event for each pair, and the one by team for each unit of the pair's group in the area's list.
/// Actions may change all of these lists meanwhile, so they are read by position.
void Announce(TriggerSystem& system, const Pairs& pending, const TriggerSystem::ByName<UnitIds>& unitsByArea,
              TriggerEvent::EventType plain, TriggerEvent::EventType byTeam) {
    for (size_t pair = 0; pair < pending.size(); ++pair) {
        const auto [areaName, group] = pending[pair];
        system.OnEvent(plain, {areaName, group});
        for (size_t place = 0;; ++place) {
            const auto units = unitsByArea.find(areaName);
            if (units == unitsByArea.end() || place >= units->second.size()) break;
            const unique::id id = units->second[place];
            const engine::Ref<QZActor> unit = QZActor::Search(id);
            if (unit && unit->triggerUnitGroupID == group) system.OnEvent(byTeam, {areaName, group, id});
        }
    }
}

} // namespace

void TriggerSystem::RegisterOnEventByEventArea(const std::string& eventAreaName, std::int32_t triggerUnitGroupID) {
    if (GetEventArea(eventAreaName)) {
        ++dicInOutEventAreas[eventAreaName];
        for (ByName<UnitIds>* lists : {&dicInsideEventArea, &dicOutsideEventArea, &dicKeepEventArea})
            lists->try_emplace(eventAreaName);
    }
    ++dicInOutTriggerUnitGroupID[triggerUnitGroupID];
}

// What was asked for n times stays watched after n releases, and goes with the next.
void TriggerSystem::UnregisterOnEventByEventArea(const std::string& eventAreaName, std::int32_t triggerUnitGroupID) {
    if (dicInOutEventAreas.contains(eventAreaName) && dicInOutEventAreas[eventAreaName]-- <= 0) {
        dicInOutEventAreas.erase(eventAreaName);
        for (ByName<UnitIds>* lists : {&dicInsideEventArea, &dicOutsideEventArea, &dicKeepEventArea})
            lists->erase(eventAreaName);
    }
    const auto group = dicInOutTriggerUnitGroupID.find(triggerUnitGroupID);
    if (group != dicInOutTriggerUnitGroupID.end() && group->second-- <= 0) dicInOutTriggerUnitGroupID.erase(group);
}

void TriggerSystem::UpdateEventAreaVariable() {
    if (dicInOutEventAreas.empty()) return;

    std::vector<WatchedArea> areas;
    for (const auto& [name, count] : dicInOutEventAreas)
        if (const auto area = GetEventArea(name))
            areas.push_back({*area, dicKeepEventArea[name], dicInsideEventArea[name], dicOutsideEventArea[name]});
    const auto isWatched = [&](std::int32_t group) {
        return dicInOutTriggerUnitGroupID.contains(EveryGroup) || dicInOutTriggerUnitGroupID.contains(group);
    };
    listInsideOnEvent.clear();
    listOutsideOnEvent.clear();

    for (const auto& [group, id] : std::exchange(listReserveOutsideUnit, {}))
        if (isWatched(group)) Drop(id, group, areas, listOutsideOnEvent);

    for (const WatchedArea& watched : areas) {
        watched.inside = watched.outside = watched.keep;
        watched.keep.clear();
    }
    for (const engine::Ref<QZActor>& unit : Association<QZActor>::listObject) {
        if (!IsInPlay(unit) || (unit->IsDie() && unit->usingType() != UsingType::Exhibit)) continue;
        if (isWatched(unit->triggerUnitGroupID)) LookAt(*unit, areas, listInsideOnEvent, listOutsideOnEvent);
    }

    using enum TriggerEventType;
    Announce(*this, listOutsideOnEvent, dicOutsideEventArea, OnOutsideEventArea, OnOutsideEventAreaByTeam);
    Announce(*this, listInsideOnEvent, dicInsideEventArea, OnInsideEventArea, OnInsideEventAreaByTeam);
}

} // namespace game
