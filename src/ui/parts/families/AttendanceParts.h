/// The family of the calendars that reward each day's visit.
#pragma once

#include "records/server/EventRecords.h"
#include "state/season/AttendanceTF.h"
#include "ui/parts/Binding.h"

namespace game {

NAMED_CLASS(SetByAttendance, SetBy<AttendanceInfo>)
template <class T>
using SetToAllAttendanceComponentsWithType = ForRecord<T, SetToAll<SetByAttendance>>;
NAMED_CLASS(SetToAllAttendanceComponents, SetToAllAttendanceComponentsWithType<AttendanceInfo>)

namespace Parts::Attendances {

class ShowOrHideByAttendancePrefabType : public SetByAttendance {
    LEAF_PART(ShowOrHideByAttendancePrefabType, SetByAttendance)
    std::vector<AttendanceTF::AttendancePrefabType> showByPrefabTypes;
};

} // namespace Parts::Attendances
} // namespace game
