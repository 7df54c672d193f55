/*
 * Deletes values from the device's store by going through two sources of names: the members of KEY
 * and the rows of the dialog group table.
 */
#include "core/prefs/LocalSavePrefs.h"

#include "engine/base/NumberFormat.h"
#include "engine/platform/Settings.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"

namespace game {

namespace LocalSavePrefs {
ENUM_TABLE(KEY, MEMBER(DAY_NIGHT))
} // namespace LocalSavePrefs

void LocalSavePrefs::DeleteAll() {
    for (const engine::EnumMember& key : EnumTableOf(KEY{}).members)
        engine::Settings::Delete(key.name);
    const auto all = [](const THDialogGroup&) { return true; };
    // Each group's entry lies under its key as plain text, without a prefix.
    for (const THDialogGroup* group : GTableMng::Instance().FindItems<THDialogGroup>(all))
        engine::Settings::Delete(engine::ToText(group->key));
}

} // namespace game
