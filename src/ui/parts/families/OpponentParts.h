/// The parts that show an opponent of a stage. One whose row the record lacks stays as it is.
#pragma once

#include "records/medals/OpponentData.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

NAMED_CLASS(SetByOpponent, SetBy<OpponentData>)
template <class T>
using SetToAllOpponentComponentsWithType = ForRecord<T, SetToAll<SetByOpponent, CharacterBroadcaster>>;
NAMED_CLASS(SetToAllOpponentComponents, SetToAllOpponentComponentsWithType<OpponentData>)

} // namespace game

namespace game::Parts {
class SkillIcon;
} // namespace game::Parts

namespace game::Parts::Opponents {

/// Tells the template's listeners of the record.
class OnSetOpponent : public SetByOpponent {
    LEAF_PART(OnSetOpponent, SetByOpponent)

public:
    using Event = engine::BoundEvent<std::shared_ptr<OpponentData>>;
    Event& onSetOpponent() { return m_OnSetOpponent; }

private:
    Event m_OnSetOpponent;
};

// Each of these four writes to the fitting component of its object.

class OpponentLevel : public SetByOpponent {
    LEAF_PART(OpponentLevel, SetByOpponent)
};

class OpponentStageDescription : public SetByOpponent {
    LEAF_PART(OpponentStageDescription, SetByOpponent)
};

class OpponentStats : public SetByOpponent {
    LEAF_PART(OpponentStats, SetByOpponent)

protected:
    void OnCreate() override;

private:
    bool m_isSet = false;
};

class OpponentStageRewards : public SetByOpponent {
    LEAF_PART(OpponentStageRewards, SetByOpponent)
    bool setOnce = false;

    bool m_isSet = false;
};

class OpponentSkills : public SetByOpponent {
    LEAF_PART(OpponentSkills, SetByOpponent)

public:
    /// Which skills of one kind of opponent show, and which with their level.
    struct ShowSkill {
        ENGINE_RECORD(ShowSkill)
        TableEnum::mobType mobType{};
        bool showSkillID1 = false, showSkillID2 = false, showSkillID3 = false;
        bool showSkillID4 = false, showSkillID5 = false, showSkillID6 = false;
        bool showLv1 = true, showLv2 = true, showLv3 = true, showLv4 = true, showLv5 = true, showLv6 = true;
    };

    void SetShowSkills(std::vector<ShowSkill> rules) { showSkills = std::move(rules); }

private:
    std::vector<Ref<SkillIcon>> skillIcons;
    std::vector<ShowSkill> showSkills; // a kind without an entry changes nothing
};

class OpponentSkillsPrefabParts : public PrefabPartsWithType<OpponentSkills> {
    ENGINE_CLASS(OpponentSkillsPrefabParts, PrefabPartsWithType<OpponentSkills>)

protected:
    bool OnCreateParts() override;

private:
    std::vector<OpponentSkills::ShowSkill> showSkills;
};

/// A kind in both lists hides its object, and one in neither changes nothing.
class ShowOrHideBoss : public SetByOpponent {
    LEAF_PART(ShowOrHideBoss, SetByOpponent)
    std::vector<TableEnum::mobType> showMobTypes;
    std::vector<TableEnum::mobType> hideMobTypes;
};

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
