// The places and changes that the sample's dozen players never reach.

#include "screens/social/ranking/RankingParts.h"

#include "assets/loader/AssetLoads.h"
#include "engine/objects/Instantiate.h"
#include "tests/client/PlayerFixture.h"

namespace game {
namespace {

// Works on copies of the shipped prefabs, so a changed order of their children breaks these tests
// as well.
class RankingParts : public PlayerFixture {
protected:
    template <class Part>
    static engine::Ref<Part> Copy(const std::string& name) {
        return engine::Instantiate(
                   SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/UI/Ranking/" + name + ".prefab"))
            ->template GetComponent<Part>();
    }
    /// The texts of the active labels, with "|" after each.
    static std::string Shown(const engine::Component& part) {
        std::string shown;
        // Labels without text are left out, so a part that shows nothing gives an empty string.
        for (const engine::Ref<LocalizeText>& label : part.Owner().GetComponentsInChildren<LocalizeText>())
            if (!label->text().empty()) shown += label->text() + "|";
        return shown;
    }
};

TEST_F(RankingParts, APlaceIsAMedalOrANumber) {
    const auto place = Copy<TopRankingText>("Place");
    // One copy takes all the ranks in turn, moving between medals and numbers, so Set must also
    // undo what the rank before it left. Numbers are written out up to 999, and 1000 becomes 999+.
    for (const auto& [rank, text] :
         {std::pair(4, "4|"), {3, "3|"}, {999, "999|"}, {1000, "999+|"}, {1, "1|"}, {0, "0|"}}) {
        place->Set(rank);
        EXPECT_EQ(Shown(*place), text);
        EXPECT_EQ(place->Owner().Child(3)->IsActive(), rank < 1 || rank > 3) << rank;
    }
}

TEST_F(RankingParts, AChangeCountsThePlacesRisen) {
    const auto change = Copy<RankingChangesText>("Change");
    // The change is the earlier place less the present one: from 5 to 2 gives 3, from 2 to 5 gives
    // -3. An earlier place of 0 marks a newcomer.
    for (const auto& [now, before, text] : {std::tuple(2, 5, "3|"), {7, 0, "MARK_NEW|"}, {5, 2, "-3|"}, {4, 4, "-|"}}) {
        change->Set(now, before);
        EXPECT_EQ(Shown(*change), text);
        // The first child shows for a real rise or fall only, not for a newcomer or an unchanged
        // place.
        EXPECT_EQ(change->Owner().Child(0)->IsActive(), before != 0 && before != now) << text;
    }
}

} // namespace
} // namespace game
