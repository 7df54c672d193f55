/// The event areas of a trigger file, and which units stand in those that its triggers watch.
#pragma once

#include "engine/base/OrderedMap.h"
#include "records/UniqueId.h"
#include "triggers/engine/core/TriggerEventArea.h"

#include <map>

namespace game {

class TriggerVariable;

class TriggerEventAreas {
public:
    using UnitsByArea = std::map<std::string, std::vector<unique::id>, std::less<>>;

    struct AreaAndGroup {
        std::string areaName;
        std::int32_t unitGroupID = 0;

        bool operator==(const AreaAndGroup&) const = default;
    };
    struct ReserveOutsideUnit {
        std::int32_t unitGroupID = 0;
        unique::id uniqueID;
    };
    /// Where units have come and gone between two looks.
    struct Passages {
        std::vector<AreaAndGroup> listInsideOnEvent;
        std::vector<AreaAndGroup> listOutsideOnEvent;
    };

    /// Seconds between two looks.
    static constexpr float eventAreaUpdateInterval = 0.1f;

    /// Null for an unknown name.
    std::shared_ptr<TriggerEventArea> GetEventArea(std::string_view keyName) const;
    std::shared_ptr<TriggerEventArea> GetEventArea(const TriggerVariable& keyVariable) const;

    /// Asks for the area and the group to be watched; the group -1 stands for all.
    void RegisterOnEventByEventArea(const std::string& eventAreaName, std::int32_t triggerUnitGroupID);
    void UnregisterOnEventByEventArea(const std::string& eventAreaName, std::int32_t triggerUnitGroupID);
    /// Drops the unit from every area at the next look.
    void AddReserveOutsideOnEvent(std::int32_t unitGroupID, const unique::id& uniqueID) {
        listReserveOutsideUnit.push_back({unitGroupID, uniqueID});
    }
    void UpdateEventAreaImmediately() { lastUpdateEventAreaTime = 0.0f; }

    /// In the order of the file.
    std::vector<std::shared_ptr<TriggerEventArea>> listEventAreas;
    float lastUpdateEventAreaTime = 0.0f;

    /// How often each watched area and group was asked for.
    engine::OrderedMap<std::string, std::int32_t> dicInOutEventAreas;
    std::map<std::int32_t, std::int32_t> dicInOutTriggerUnitGroupID;
    // As of the last look: who entered, who left, who is inside.
    UnitsByArea dicInsideEventArea;
    UnitsByArea dicOutsideEventArea;
    UnitsByArea dicKeepEventArea;

protected:
    /// The first area of a name stays.
    void AddEventArea(const std::shared_ptr<TriggerEventArea>& area);
    void ClearEventAreas() { *this = {}; }
    /// Forgets who stands where; the areas stay watched.
    void ForgetUnitsInAreas();
    Passages LookAtEventAreas();

private:
    bool IsWatched(std::int32_t unitGroupID) const;

    std::map<std::string, std::shared_ptr<TriggerEventArea>, std::less<>> dicEventArea;
    std::vector<ReserveOutsideUnit> listReserveOutsideUnit;
};

} // namespace game
