/*
 * Keeps a stage's areas by name, counts which areas and unit groups are being watched, and works
 * out who entered or left since the last look. LookAtEventAreas compares the present units with
 * the kept lists and returns notices; it raises no event itself. The inside and outside lists it
 * fills stay in place afterwards, because the caller reads them while announcing the notices.
 */
#include "triggers/engine/core/TriggerEventAreas.h"

#include "battle/actors/QZActor.h"
#include "triggers/engine/core/TriggerVariable.h"

#include <algorithm>

namespace game {

namespace {

using UnitIds = std::vector<unique::id>;
using AreaNotices = std::vector<TriggerEventAreas::AreaAndGroup>;

// Registered as a group, this makes IsWatched true for units of whatever group.
constexpr std::int32_t EveryGroup = -1;

/// A watched area with its lists; for as long as no event is raised.
struct WatchedArea {
    const TriggerEventArea& area;
    // Who is inside, carried from one look to the next; the other two are rebuilt from it each
    // time.
    UnitIds& keep;
    UnitIds& inside;
    UnitIds& outside;
};

/// For a unit that died or was tagged out: its group leaves with one notice, whatever the areas.
void Drop(const unique::id& id, std::int32_t group, const std::vector<WatchedArea>& areas, AreaNotices& left) {
    for (const WatchedArea& watched : areas) {
        // Erased in each area even when the notice is held back. If group 7 loses a unit that
        // stood in areas A and B, both lists drop it, but only the first area gives a notice.
        const bool wasInside = std::erase(watched.keep, id) > 0;
        if (wasInside && std::ranges::count(left, group, &TriggerEventAreas::AreaAndGroup::unitGroupID) == 0)
            left.push_back({watched.area.keyName, group});
    }
}

/// Both lists of an area begin as those who were inside, and lose each unit for which they turn out to be wrong.
void LookAt(const QZActor& unit, const std::vector<WatchedArea>& areas, TriggerEventAreas::Passages& passages) {
    const unique::id id = unit.uniqueID();
    const engine::Vector3 position = unit.GetTriggerEventAreaInsideCheckPosition();
    const float size = unit.GetTriggerEventAreaInsideCheckUnitSize();
    for (const WatchedArea& watched : areas) {
        const auto notice = [&] {
            return TriggerEventAreas::AreaAndGroup{watched.area.keyName, unit.triggerUnitGroupID};
        };
        // Erasing also answers whether the unit was inside before. A unit that stayed must not
        // remain in this list, which is to show arrivals.
        const bool wasInside = std::erase(watched.inside, id) > 0;
        if (watched.area.IsInside(position, size, TriggerEventArea::IgnoreYAxis::No)) {
            watched.keep.push_back(id);
            std::erase(watched.outside, id);
            if (wasInside) continue;
            watched.inside.push_back(id);
            // Entering gives one notice per unit, while leaving gives one per area and group: two
            // units of one group add two notices here, but only one below.
            passages.listInsideOnEvent.push_back(notice());
        } else if (wasInside && std::ranges::count(passages.listOutsideOnEvent, notice()) == 0) {
            passages.listOutsideOnEvent.push_back(notice());
        }
    }
}

} // namespace

std::shared_ptr<TriggerEventArea> TriggerEventAreas::GetEventArea(std::string_view keyName) const {
    const auto found = dicEventArea.find(keyName);
    return found == dicEventArea.end() ? nullptr : found->second;
}

std::shared_ptr<TriggerEventArea> TriggerEventAreas::GetEventArea(const TriggerVariable& keyVariable) const {
    if (keyVariable.variableType != TriggerVariable::VariableType::SystemValue) return nullptr;
    // A named local, since the pointer to the string below points into it.
    const TriggerValue value = keyVariable.value();
    const std::string* name = std::get_if<std::string>(&value);
    return name ? GetEventArea(*name) : nullptr;
}

void TriggerEventAreas::AddEventArea(const std::shared_ptr<TriggerEventArea>& area) {
    // The first area of a name wins. The list grows only when the map took the area, which keeps
    // the two in step.
    if (dicEventArea.emplace(area->keyName, area).second) listEventAreas.push_back(area);
}

// The watch counts stay. Units that still stand in an area count as entering it anew at the next
// look.
void TriggerEventAreas::ForgetUnitsInAreas() {
    dicKeepEventArea.clear();
    dicInsideEventArea.clear();
    dicOutsideEventArea.clear();
    listReserveOutsideUnit.clear();
}

void TriggerEventAreas::RegisterOnEventByEventArea(const std::string& eventAreaName, std::int32_t triggerUnitGroupID) {
    // An unknown area is not counted, but the group below is counted all the same.
    if (GetEventArea(eventAreaName)) {
        ++dicInOutEventAreas[eventAreaName];
        for (UnitsByArea* lists : {&dicInsideEventArea, &dicOutsideEventArea, &dicKeepEventArea})
            lists->try_emplace(eventAreaName);
    }
    ++dicInOutTriggerUnitGroupID[triggerUnitGroupID];
}

// What was asked for n times stays watched after n releases, and goes with the next.
void TriggerEventAreas::UnregisterOnEventByEventArea(const std::string& eventAreaName,
                                                     std::int32_t triggerUnitGroupID) {
    // The test sees the count before it is lowered. Registered once, the count is 1: the first
    // release makes it 0 and keeps the area, the second finds 0 and removes it with its lists.
    // Checking contains first keeps the index operator from adding an unknown name.
    if (dicInOutEventAreas.contains(eventAreaName) && dicInOutEventAreas[eventAreaName]-- <= 0) {
        dicInOutEventAreas.erase(eventAreaName);
        for (UnitsByArea* lists : {&dicInsideEventArea, &dicOutsideEventArea, &dicKeepEventArea})
            lists->erase(eventAreaName);
    }
    const auto group = dicInOutTriggerUnitGroupID.find(triggerUnitGroupID);
    if (group != dicInOutTriggerUnitGroupID.end() && group->second-- <= 0) dicInOutTriggerUnitGroupID.erase(group);
}

bool TriggerEventAreas::IsWatched(std::int32_t unitGroupID) const {
    return dicInOutTriggerUnitGroupID.contains(EveryGroup) || dicInOutTriggerUnitGroupID.contains(unitGroupID);
}

TriggerEventAreas::Passages TriggerEventAreas::LookAtEventAreas() {
    Passages passages;
    if (dicInOutEventAreas.empty()) return passages;

    std::vector<WatchedArea> areas;
    for (const auto& [name, count] : dicInOutEventAreas)
        if (const auto area = GetEventArea(name))
            areas.push_back({*area, dicKeepEventArea[name], dicInsideEventArea[name], dicOutsideEventArea[name]});
    // The queue is emptied before the loop, so each entry is handled once. This must precede the
    // copying below, or the dropped units would show up again as having been inside.
    for (const auto& [group, id] : std::exchange(listReserveOutsideUnit, {}))
        if (IsWatched(group)) Drop(id, group, areas, passages.listOutsideOnEvent);

    for (const WatchedArea& watched : areas) {
        // Suppose units 1 and 2 were inside; now 1 has left, 2 stays and 3 arrives. Both lists
        // start as {1, 2} and keep is emptied. Afterwards keep holds {2, 3}, inside {3} and
        // outside {1}.
        watched.inside = watched.outside = watched.keep;
        watched.keep.clear();
    }
    // Nothing in this loop raises events, whose actions could change the list of units during the
    // walk.
    for (const engine::Ref<QZActor>& unit : Association<QZActor>::listObject) {
        // Dead units are passed over, except exhibits. As keep was emptied above, a unit skipped
        // here is no longer counted as inside at the next look.
        if (!IsInPlay(unit) || (unit->IsDie() && unit->usingType() != UsingType::Exhibit)) continue;
        if (IsWatched(unit->triggerUnitGroupID)) LookAt(*unit, areas, passages);
    }
    return passages;
}

} // namespace game
