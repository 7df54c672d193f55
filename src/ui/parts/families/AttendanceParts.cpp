/*
 * Shows a part only while the attendance record's prefab type is in the template's list; without a
 * record, or with an empty list, it hides.
 */
#include "ui/parts/families/AttendanceParts.h"

#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(SetByAttendance)
CLASS_TABLE(SetToAllAttendanceComponents)

namespace Parts::Attendances {

CLASS_TABLE(ShowOrHideByAttendancePrefabType, FIELD(showByPrefabTypes))

void ShowOrHideByAttendancePrefabType::Set(RecordRef data) {
    Show(this, data && Contains(showByPrefabTypes, static_cast<AttendanceTF::AttendancePrefabType>(data->prefabType)));
}

} // namespace Parts::Attendances
} // namespace game
