#include "core/prefs/LocalSavePrefs.h"

#include "engine/base/NumberFormat.h"
#include "engine/platform/Settings.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"

namespace game {

void LocalSavePrefs::DeleteAll() {
    engine::Settings::Delete("DAY_NIGHT");
    const auto all = [](const THDialogGroup&) { return true; };
    for (const THDialogGroup* group : GTableMng::Instance().FindItems<THDialogGroup>(all))
        engine::Settings::Delete(engine::ToText(group->key));
}

} // namespace game
