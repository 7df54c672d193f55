#include "ui/parts/families/PeriodSkillParts.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "battle/abilities/QZAbility.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/DetailToolTips.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(SetByPeriodSkill)
CLASS_TABLE(SetToAllPeriodSkillComponents)

void PeriodSkillBroadcaster::ShowTooltip(engine::Ref<engine::CanvasRect> parent) {
    if (const auto texts = TooltipAt(parent)) ToolTipItem::OpenMine(parent, texts->title, texts->desc, texts->addDesc);
}

auto PeriodSkillBroadcaster::GetTooltipTitleAndDesc() const -> std::optional<TooltipTexts> {
    const auto data = Data();
    if (!BaseItemData::Has(data)) return std::nullopt;
    return TooltipTexts{StringMng::Get("FIXED_TERM_PACKAGE_TITLE"), StringMng::Get(data->abilityDesc())};
}

namespace Parts::PeriodSkills {

CLASS_TABLE(PeriodSkillPortrait, FIELD(portrait))

void PeriodSkillPortrait::Set(RecordRef data) {
    SetPicture(portrait, BaseItemData::Has(data) ? data->ability()->iconName() : "");
}

} // namespace Parts::PeriodSkills
} // namespace game
