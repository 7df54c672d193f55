/// The family of the timed effects on the account, which are shown as items.
#pragma once

#include "records/items/PeriodSkillData.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class LoadSpriteInSpriteAtlasImage;

NAMED_CLASS(SetByPeriodSkill, SetBy<PeriodSkillData>)

class PeriodSkillBroadcaster : public SetToAll<SetByPeriodSkill, BaseItemBroadcaster> {
public:
    void ShowTooltip(engine::Ref<engine::CanvasRect> parent) override;
    std::optional<TooltipTexts> GetTooltipTitleAndDesc() const override;
};

template <class T>
using SetToAllPeriodSkillComponentsWithType = ForRecord<T, PeriodSkillBroadcaster>;
NAMED_CLASS(SetToAllPeriodSkillComponents, SetToAllPeriodSkillComponentsWithType<PeriodSkillData>)

namespace Parts::PeriodSkills {

class PeriodSkillPortrait : public SetByPeriodSkill {
    LEAF_PART(PeriodSkillPortrait, SetByPeriodSkill)
    engine::Ref<LoadSpriteInSpriteAtlasImage> portrait;
};

} // namespace Parts::PeriodSkills
} // namespace game
