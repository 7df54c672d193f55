/// The parts that show an opponent of a stage.
#pragma once

#include "records/OpponentData.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

NAMED_CLASS(SetByOpponent, SetBy<OpponentData>)
template <class T>
using SetToAllOpponentComponentsWithType = ForRecord<T, SetToAll<SetByOpponent, CharacterBroadcaster>>;
NAMED_CLASS(SetToAllOpponentComponents, SetToAllOpponentComponentsWithType<OpponentData>)

} // namespace game

namespace game::Parts::Opponents {

/// A kind in both lists has the boss's colour, and one in neither leaves the colours as they are.
class SetBossColor : public SetByOpponent {
    LEAF_PART(SetBossColor, SetByOpponent)
    engine::Color normalColor = engine::Color::White();
    engine::Color bossColor = engine::Color::White();
    std::vector<TableEnum::mobType> normalColorMobTypes;
    std::vector<TableEnum::mobType> bossColorMobTypes;
    std::vector<ImageRef> images;
};

/// Its object shows for the last boss alone.
class ShowBoss : public SetByOpponent {
    LEAF_PART(ShowBoss, SetByOpponent)

protected:
    void OnCreate() override { Show(this, m_isLastBoss); }

private:
    bool m_isLastBoss = false;
};

} // namespace game::Parts::Opponents
