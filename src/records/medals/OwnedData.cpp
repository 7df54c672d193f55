/*
 * Turns a medal record from the server into the values kept for an owned medal.
 */
#include "records/medals/OwnedData.h"

#include "records/server/InventoryRecords.h"
#include "records/server/ListForms.h"
#include "state/inventory/QZMedal.h"

namespace game {

// The revised level and rank start out equal to the plain ones. exp arrives counted within the
// level, so rank and level are needed to total it.
QZMedalData::QZMedalData(const MedalInfo& medalInfo)
    : charListTableID(medalInfo.fennikID),
      level(medalInfo.lv),
      revisedlevel(medalInfo.lv),
      maxLevel(QZMedal::GetMaxLevel(medalInfo.rank)),
      curRank(medalInfo.rank),
      revisedRank(medalInfo.rank),
      baseRank(medalInfo.bRank),
      exp(QZMedal::GetAccumulatedExp(medalInfo.fennikID, medalInfo.rank, medalInfo.lv, medalInfo.exp)),
      customizedName(medalInfo.fennikNick.Get()),
      skills(ListForms::ReadDottedNumbers(medalInfo.skills)),
      totalSkillPoint(medalInfo.skillp) {}

} // namespace game
