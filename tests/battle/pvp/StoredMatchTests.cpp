#include "tests/battle/pvp/StoredMatchFixture.h"

namespace game {
namespace {

class StoredMatchTest : public StoredMatchFixture {};

// Both have a healer, who would outlast plain blows for as long as the stage's time.
TEST_F(StoredMatchTest, TwoBeginnersWithTheSameDeckDecideTheirMatchInTwoMinutes) {
    Attack(DeckJson(Stranger, 6));
    SwitchToAutoPlay();
    FightAndRecord();
    const engine::JsonValue& finish = m_server.Posted().back().jsonDatas;
    EXPECT_NE(finish.Find("finished")->AsInt64(), static_cast<std::int64_t>(BattleResultType::Draw));
    EXPECT_LT(Rules().battleTime, 120);
    Leave();
}

} // namespace
} // namespace game
