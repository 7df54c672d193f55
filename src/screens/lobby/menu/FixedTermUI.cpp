#include "screens/lobby/menu/FixedTermUI.h"

#include "engine/base/StableSort.h"
#include "state/Holder.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/widgets/RemainingTimeText.h"

namespace game {

CLASS_TABLE(FixedTermUI)
CLASS_TABLE(FixedTermItems, FIELD(onClickView), FIELD(onSetView), OVERLOAD(SetItems, void))
CLASS_TABLE(FixedTermItem, NEEDED_FIELD(titleName), NEEDED_FIELD(contentText), NEEDED_FIELD(remainingTimeText))

void FixedTermItems::SetItems() {
    ItemList skills = Holder<PeriodAccountEffectTF>().GetValidSkillInfoList(TableEnum::StageType::All);
    engine::StableSort(skills, [](const Item& a, const Item& b) { return a->expireTime > b->expireTime; });
    SetItems(std::move(skills), ShowItems::Now, Tween::Yes);
}

bool FixedTermItem::Set() {
    if (!Base::Set()) return false;
    const auto* row = GTableMng::Instance().Key2Item<THFixedTermAbility>(Data()->id);
    if (!row) return false;
    titleName->SetText(engine::EnumText(Data()->stageType));
    contentText->SetTextByTableID(std::string(row->abilityDesc));
    remainingTimeText->SetTargetTime(Data()->expireTime);
    return true;
}

} // namespace game
