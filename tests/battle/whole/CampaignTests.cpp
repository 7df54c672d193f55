// The sample's campaign is balanced for a player who wins each stage once and leaves all fighting to auto-play. Such a
// player has the first six medals and those of the main quests, and no luck with drops and no equipment.

#include "tests/battle/WholeBattleFixture.h"

#include "battle/actors/QZActorFormula.h"
#include "core/util/GameConfig.h"
#include "engine/base/StableSort.h"
#include "records/items/ItemData.h"
#include "tables/rows/QuestRows.h"

namespace game {
namespace {

constexpr std::int32_t FirstQuest = 1501;
constexpr std::int32_t LastQuest = 1514;

class CampaignTest : public WholeBattleFixture, public testing::WithParamInterface<std::int32_t> {
protected:
    enum class Deck { Rarest, First };

    /// Takes the experience and the rewards of the main quests before that one. Gives its stage.
    std::int32_t ComeAsFarAs(std::int32_t questID, Deck deck = Deck::Rarest) {
        m_keepsDeck = deck == Deck::First;
        for (std::int32_t character = Embercub; character <= Fernling; ++character)
            AddMedal(character);
        const THQuestList* quest = Row<THQuestList>(FirstQuest);
        for (; quest->key != questID; quest = NextQuest(*quest)) {
            for (Medal& medal : std::span(m_medals).first(BattleDeckTF::deckCount))
                medal.experience += Row<THStageList>(quest->stage)->charExp;
            for (const auto& reward : BaseItemData::GetRewardData(TableEnum::rewardType::REWARD_QUEST, quest->key, 0))
                Take(*reward);
        }
        return quest->stage;
    }
    /// The next main quest of a player whom the story has brought to the level that this stage shows.
    static std::int32_t QuestAtLevelOf(std::int32_t stageID) {
        const std::int32_t level = Row<THStageList>(stageID)->level;
        const THQuestList* quest = Row<THQuestList>(FirstQuest);
        while (quest->key != LastQuest && Row<THStageList>(quest->stage)->level <= level)
            quest = NextQuest(*quest);
        return quest->key;
    }
    /// To the three who begin the battle, in equal shares.
    void FeedAllBerries() {
        for (Medal& medal : std::span(m_medals).first(3))
            medal.experience += m_berryExperience / 3;
    }

    bool WinsByAutoPlay(std::int32_t stageID) {
        m_deck.clear();
        for (const Medal& medal : std::span(m_medals).first(BattleDeckTF::deckCount)) {
            m_deck.push_back(100 + std::ssize(m_deck));
            m_server.Deliver("GetQuestReward",
                             R"({"medals": [{)" +
                                 engine::Format(R"("medalNo": {0}, "fennikID": {1}, "bRank": {2}, "rank": {2}, )"
                                                R"("lv": {3}, "skills": "{1}01.{1}11.{1}21")",
                                                m_deck.back(), medal.character, medal.rank, LevelOf(medal)) +
                                 "}]}");
        }
        Begin(stageID);
        SwitchToAutoPlay();
        FightToTheEnd();
        return IsWon();
    }

private:
    struct Medal {
        std::int32_t character;
        std::int32_t rank;
        std::int32_t experience = 0;
    };

    template <class Kind>
    static const Kind* Row(std::int32_t key) {
        return GTableMng::Instance().Key2Item<Kind>(key);
    }
    static const THQuestList* NextQuest(const THQuestList& done) {
        const THQuestList* next = GTableMng::Instance().FindItem<THQuestList>([&](const THQuestList& row) {
            return row.questType == TableEnum::QuestType::Main_Quest && row.requireID1 == done.key;
        });
        if (!next) throw engine::Error("no main quest follows " + std::to_string(done.key));
        return next;
    }
    static std::int32_t LevelOf(const Medal& medal) {
        const std::int32_t top =
            SundriesFunc::GetGameConfigInt("CHAR_" + QZMedal::GetRankString(medal.rank) + "_RANK_MAX_LEVEL");
        std::int32_t level = 1;
        while (level < top && medal.experience >= QZActorFormula::GetAccumulatedEXP(medal.character, medal.rank, level))
            ++level;
        return level;
    }

    void AddMedal(std::int32_t character) {
        m_medals.push_back({character, static_cast<std::int32_t>(Row<THCharList>(character)->rank)});
        if (!m_keepsDeck)
            engine::StableSort(m_medals, [](const Medal& one, const Medal& other) { return one.rank > other.rank; });
    }
    void Take(const BaseItemData& reward) {
        if (reward.ItemType() == TableEnum::ItemType::Char) AddMedal(reward.ItemID());
        if (reward.ItemType() == TableEnum::ItemType::Char_Exp)
            m_berryExperience += Row<THItemList>(reward.ItemID())->useValue * reward.Quantity();
    }

    std::vector<Medal> m_medals; ///< Those of the deck come first.
    bool m_keepsDeck = false;
    std::int32_t m_berryExperience = 0;
};

TEST_P(CampaignTest, AStageIsWonWithWhatTheWayThereHasGiven) {
    EXPECT_TRUE(WinsByAutoPlay(ComeAsFarAs(GetParam()))) << m_server.LastBody();
}
INSTANTIATE_TEST_SUITE_P(Quest, CampaignTest, testing::Range(FirstQuest, LastQuest + 1),
                         testing::PrintToStringParamName());

// What lies beside the story is as hard as the level that it shows, even for a player who never changes the deck.

class CampaignSideTest : public CampaignTest {};

TEST_P(CampaignSideTest, AStageIsWonByTheFirstMedalsIfTheyWereFedUpToItsLevel) {
    ComeAsFarAs(QuestAtLevelOf(GetParam()), Deck::First);
    FeedAllBerries();
    EXPECT_TRUE(WinsByAutoPlay(GetParam())) << m_server.LastBody();
}
INSTANTIATE_TEST_SUITE_P(Stage, CampaignSideTest,
                         testing::Values(1010102, 1010301, 2010101, 2010301, 3010101, 3010201, 4010301),
                         testing::PrintToStringParamName());

// Of a player who never changes the deck, the last boss asks for more.

TEST_F(CampaignTest, TheLastBossBeatsTheFirstMedalsIfTheyWereNeverFed) {
    const std::int32_t stageID = ComeAsFarAs(LastQuest, Deck::First);
    EXPECT_FALSE(WinsByAutoPlay(stageID));
}

TEST_F(CampaignTest, TheLastBossFallsToTheFirstMedalsIfTheyWereFed) {
    const std::int32_t stageID = ComeAsFarAs(LastQuest, Deck::First);
    FeedAllBerries();
    EXPECT_TRUE(WinsByAutoPlay(stageID)) << m_server.LastBody();
}

} // namespace
} // namespace game
