/// The parts that show a grade in the season's tower. They need the season's holder.
#pragma once

#include "state/season/SeasonGradeData.h"
#include "ui/parts/Binding.h"
#include "ui/parts/Pieces.h"

namespace game {

ENGINE_ENUM(SeasonPassTF::ClearState)

NAMED_CLASS(SetBySeason, SetBy<SeasonGradeData>)
template <class T>
using SetToAllSeasonComponentsWithType = ForRecord<T, SetToAll<SetBySeason>>;
NAMED_CLASS(SetToAllSeasonComponents, SetToAllSeasonComponentsWithType<SeasonGradeData>)

} // namespace game

namespace game::Parts {
class Rewards;
} // namespace game::Parts

namespace game::Parts::Seasons {

// The tower

class SeasonGrade : public SetBySeason {
    LEAF_PART(SeasonGrade, SetBySeason)
    TextRef gradeText;
};

/// Full below the player's grade, and empty above it.
class PointGauge : public SetBySeason {
    LEAF_PART(PointGauge, SetBySeason)
    ImageRef gauge;
    TextRef progressText; // shows in one cell at most
};

/// The tower's foot.
class FirstGradeGaugeBotton : public SetBySeason {
    LEAF_PART(FirstGradeGaugeBotton, SetBySeason)
    bool isShow = true; // if off, its object hides at the first grade and is left alone at others
    TextRef descText;
};

class LastGradeGaugeTop : public SetBySeason {
    LEAF_PART(LastGradeGaugeTop, SetBySeason)
};

class TowerBackgroundChanger : public SetBySeason {
    LEAF_PART(TowerBackgroundChanger, SetBySeason)
    std::vector<ObjectRef> bg; // four
};

class ShowOrHideByClearGrade : public SetBySeason {
    LEAF_PART(ShowOrHideByClearGrade, SetBySeason)
    bool isShow = false; // shows for the complete grades, or else for the others
};

/// Shows until the pass is bought.
class PremiumLock : public SetBySeason {
    LEAF_PART(PremiumLock, SetBySeason)
};

/// Shows at the grade in progress, for a player with the pass.
class PointBuyButton : public SetBySeason {
    LEAF_PART(PointBuyButton, SetBySeason)

public:
    void OnClickGoToShop();
};

// The rewards

/// The base of the parts for one of a grade's two rewards.
class SeasonRewardPart : public SetBySeason {
    ENGINE_CLASS(SeasonRewardPart, SetBySeason)

protected:
    SeasonPassTF::Track track() const {
        return isPremiumReward ? SeasonPassTF::Track::Premium : SeasonPassTF::Track::Normal;
    }

private:
    bool isPremiumReward = false;
};

class SeasonTowerListReward : public SeasonRewardPart {
    LEAF_PART(SeasonTowerListReward, SeasonRewardPart)
    std::vector<ObjectRef> showHideObject; // hidden for a grade without the reward
    Ref<Rewards> m_Rewards;
};

/// A state in both lists hides, and one in neither changes nothing. With states to show, a missing reward hides.
class ShowOrHideByClearState : public SeasonRewardPart {
    LEAF_PART(ShowOrHideByClearState, SeasonRewardPart)
    std::vector<SeasonPassTF::ClearState> showStates;
    std::vector<SeasonPassTF::ClearState> hideStates;
    std::vector<ObjectRef> addObject; // come and go with its own
};

class GetSeasonTowerReward : public SeasonRewardPart {
    LEAF_PART(GetSeasonTowerReward, SeasonRewardPart)

public:
    void OnClickReceiveReward();

private:
    std::shared_ptr<SeasonGradeData> m_seasonData;
};

class RewardDetailButton : public SeasonRewardPart {
    LEAF_PART(RewardDetailButton, SeasonRewardPart)

public:
    /// The popup offers to take a reward that waits, and to buy the pass for a premium one.
    void OnClickReward();

private:
    std::shared_ptr<SeasonGradeData> m_gradeData;
};

} // namespace game::Parts::Seasons
