/// The parts that show a medal with its level and rank, whoever owns it.
#pragma once

#include "ui/parts/common/LevelAndProgress.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/BaseItemParts.h"

namespace game::Parts::Medals {

/// A medal's stats without its items; all 0 without the rows.
struct BaseStats {
    explicit BaseStats(const std::shared_ptr<MedalData>& data);

    std::int32_t hp = 0;
    std::int32_t attack = 0;
    std::int32_t defence = 0;
    float critical = 0.0f;
};

/// What a ratio of an item adds to one of them.
std::int32_t BonusOf(std::int32_t base, float ratio);

// Each of these fills the piece of that kind on its own object.

/// Hidden without a NewMarkPrefabParts.
class IsNewMedal : public SetByMedal {
    LEAF_PART(IsNewMedal, SetByMedal)
};

class MedalLevel : public SetByMedal {
    LEAF_PART(MedalLevel, SetByMedal)
};

class MedalMaxLevel : public SetByMedal {
    LEAF_PART(MedalMaxLevel, SetByMedal)
};

class MedalRankString : public SetByMedal {
    LEAF_PART(MedalRankString, SetByMedal)
};

class MedalLevelAndProgress : public SetByMedal {
    LEAF_PART(MedalLevelAndProgress, SetByMedal)
    bool m_UseUpdateExp = false; // plays the gain of a stage's result
};

/// The medal's stats with the bonus of its equipment and soul.
class MedalStats : public SetByMedal {
    LEAF_PART(MedalStats, SetByMedal)
};

/// Gives the medal's equipment to the SetToAllMyItemComponents of its object; an empty record for none.
class EquippedItem : public SetByMedal {
    LEAF_PART(EquippedItem, SetByMedal)

public:
    using ClickEvent = engine::BoundEvent<std::shared_ptr<MyItemData>>;

    void OnClick() { onClick.Call(m_item); }
    void OnUpdateMyItems();
    ClickEvent& OnClickEvent() { return onClick; }

private:
    ClickEvent onClick;

    std::shared_ptr<MedalData> m_medal;
    std::shared_ptr<MyItemData> m_item;
};

/// Like `EquippedItem`, for the soul of one of the player's own medals.
class EquippedSoul : public SetByMedal {
    LEAF_PART(EquippedSoul, SetByMedal)
};

enum class MedalKind : std::int32_t { None = 0, MyMedal = 1, FriendMedal = 2 };
ENGINE_ENUM(MedalKind)

class MedalShowOrHide : public BaseItems::ShowOrHideByKind<MedalKind, SetByMedal> {
    LEAF_PART(MedalShowOrHide, ShowOrHideByKind)
};

/// Switches what the head of a medal's panel offers.
class MedalInfo : public SetByMedal {
    LEAF_PART(MedalInfo, SetByMedal)

public:
    void OnClickAddExp();
    /// Holds from the next record on.
    void OnShowLevelAndExpToggle(bool isOn) { showAddExpButton = isOn; }

    bool showAddExpButton = true;
    bool showLevelAndExp = true;
    bool isUnknownMedal = false;

private:
    ObjectRef addExpButton;
    ObjectRef characterName;
    ObjectRef changeCharacterName;
    ObjectRef levelAndExp;
    ObjectRef unknownName;

    std::shared_ptr<MedalData> m_medalData;
};

class MedalInfoPrefabParts : public PrefabPartsWithType<MedalInfo> {
    ENGINE_CLASS(MedalInfoPrefabParts, PrefabPartsWithType<MedalInfo>)

public:
    /// Reaches the part only if the template lets it offer experience at all.
    void OnShowLevelAndExpToggle(bool isOn);

protected:
    bool OnCreateParts() override;

private:
    bool showAddExpButton = false;
};

} // namespace game::Parts::Medals
