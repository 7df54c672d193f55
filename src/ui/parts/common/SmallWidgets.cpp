/*
 * Small components that hand data on to the parts they refer to: a pair of items, a character
 * found by its ID, the clock's text, and numbers from the configuration.
 */
#include "ui/parts/common/SmallWidgets.h"

#include "core/time/TimeUtility.h"
#include "core/util/GameConfig.h"
#include "tables/rows/CharacterRows.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

CLASS_TABLE(ChangeStatPairUI, NEEDED_FIELD(beforeSetToAllComponent), NEEDED_FIELD(afterSetToAllComponent))
CLASS_TABLE(ShowSpecificModel, FIELD(characterID), NEEDED_FIELD(model))
CLASS_TABLE(CurrentShortTime, NEEDED_FIELD(currentTimeText))
CLASS_TABLE(ItemDataFromGameConfig, FIELD(itemTypeKey), FIELD(idKey), FIELD(quantityKey))
CLASS_TABLE(UserCharacterTooltipProp)

void ChangeStatPairUI::Set(const ComponentItemDataRef& before, const ComponentItemDataRef& after) {
    beforeSetToAllComponent->Set(before);
    afterSetToAllComponent->Set(after);
}

void ShowSpecificModel::OnFirstFrame() {
    const auto character = std::make_shared<CharacterData>();
    character->Set(Parts::RowOf<THCharList>(characterID));
    model->Set(character);
}

// Writes the text anew on each frame; both numbers are padded, so 9:05 reads "09:05".
void CurrentShortTime::OnFrame() {
    const DateTime now = TimeUtility::GetLocalNow();
    currentTimeText->SetText(engine::Format("{0:00}:{1:00}", now.hour, now.minute));
}

// The keys are read once, here. A later change of the configuration does not reach the getters,
// and before creation they return None and 0.
void ItemDataFromGameConfig::OnCreate() {
    m_itemType = TableEnum::ItemType(SundriesFunc::GetGameConfigInt(itemTypeKey));
    m_itemID = SundriesFunc::GetGameConfigInt(idKey);
    m_itemQty = SundriesFunc::GetGameConfigInt(quantityKey);
}

} // namespace game
