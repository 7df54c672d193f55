/*
 * Looks a tier up by its key and shows its icon or its name, each answering whether there was
 * something to show. The overloads by key only find the row, and pass null on when there is none.
 * The abilities of a tier are written into a tooltip as a title and a text.
 */
#include "ui/parts/common/PVPUserTier.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "battle/skills/MASkillBase.h"
#include "core/text/StringExtension.h"
#include "tables/rows/PvpRows.h"
#include "ui/framework/making/OpenToolTipController.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(PVPUserTierIcon, FIELD(_tierIcon))
CLASS_TABLE(PVPUserTierName)

bool PVPUserTierIcon::Set(std::int32_t tier) {
    return Set(Parts::RowOf<THTier>(tier));
}

bool PVPUserTierIcon::Set(const THTier* tier) {
    if (!Parts::Own(this, _tierIcon)) return false;
    // Emptied before the test, so that a null tier doesn't leave the icon of the one before.
    _tierIcon->ResetPortrait();
    return tier && Parts::SetPicture(_tierIcon, tier->icon);
}

bool PVPUserTierName::Set(std::int32_t tier) {
    return Set(Parts::RowOf<THTier>(tier));
}

bool PVPUserTierName::Set(const THTier* tier) {
    const bool hasName = tier && Parts::SetTextKey(Parts::Own(this, tierName), tier->name);
    SetActive(hasName);
    return hasName;
}

void DescribeTierAbilities(const THTier& tier, OpenToolTipController& toolTip) {
    std::string text = MASkillBase::SkillInfo::GetSkillDescription(
        tier.skillAbilityDesc, {tier.fixedTermAbilityID1, tier.fixedTermAbilityID2, tier.fixedTermAbilityID3,
                                tier.fixedTermAbilityID4, tier.fixedTermAbilityID5});
    std::string title;
    // "A\nB" gives the title "A" and the text "B". A single line stays whole as the text, and the
    // title is empty.
    if (const std::size_t lineEnd = text.find('\n'); lineEnd != std::string::npos) {
        title = text.substr(0, lineEnd);
        StringExtension::ReplaceAll(text, title + '\n', "");
    }
    toolTip.SetTitleText(std::move(title));
    toolTip.SetDescText(std::move(text));
}

} // namespace game
