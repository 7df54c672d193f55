#include "ui/parts/families/OpponentParts.h"

#include "tables/rows/StageRows.h"

namespace game {

CLASS_TABLE(SetByOpponent)
CLASS_TABLE(SetToAllOpponentComponents)

} // namespace game

namespace game::Parts::Opponents {

CLASS_TABLE(SetBossColor, FIELD(normalColor), FIELD(bossColor), FIELD(normalColorMobTypes), FIELD(bossColorMobTypes),
            FIELD(images))
CLASS_TABLE(ShowBoss)

void SetBossColor::Set(RecordRef data) {
    if (!data->stageBalanceItem) return;
    const bool isBoss = Contains(bossColorMobTypes, data->stageBalanceItem->type);
    if (!isBoss && !Contains(normalColorMobTypes, data->stageBalanceItem->type)) return;
    for (const ImageRef& image : images)
        if (image) image->SetColor(isBoss ? bossColor : normalColor);
}

void ShowBoss::Set(RecordRef data) {
    m_isLastBoss = data->stageBalanceItem && data->stageBalanceItem->type == TableEnum::mobType::lastBoss;
    Show(this, m_isLastBoss);
}

} // namespace game::Parts::Opponents
