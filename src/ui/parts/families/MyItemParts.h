/// The parts that show one of the player's live items.
#pragma once

#include "records/medals/MBStateBase.h"
#include "ui/parts/common/Stats.h"
#include "ui/parts/families/CharacterParts.h"

namespace engine {
class Button;
class Label;
} // namespace engine

namespace game::Parts::MyItems {

/// The button that enchants, with the price.
class EquipmentEnchant : public SetByMyItem {
    LEAF_PART(EquipmentEnchant, SetByMyItem)
    Ref<engine::Button> button;
    Ref<engine::Label> text;
};

/// Whether it is worn.
class MyItemEquip : public SetByMyItem {
    LEAF_PART(MyItemEquip, SetByMyItem)
    ObjectRef used;   // by another medal
    ObjectRef myUsed; // by the medal that the list is for
};

/// Who wears it.
class MyItemEquipPortrait : public SetByMyItem {
    LEAF_PART(MyItemEquipPortrait, SetByMyItem)

public:
    bool SetActive(bool active) { return Show(root, active); }

private:
    ObjectRef root;
    Ref<Characters::CharacterPortrait> characterPortrait;
};

/// Shown for a full stack.
class MyItemMaxStack : public SetByMyItem {
    LEAF_PART(MyItemMaxStack, SetByMyItem)
};

NAMED_CLASS(MyItemPrivateUse, Characters::PrivateUseBy<SetByMyItem>)

/// The main option and the random ones.
class MyItemStats : public SetByMyItem {
    LEAF_PART(MyItemStats, SetByMyItem)

public:
    /// The line for main options of one type.
    struct BasicOption {
        ENGINE_RECORD(BasicOption)
        AbilityValueType abilityValueType{};
        Ref<EquipValue> detailEquipValue;
    };

private:
    void SetBasicOption(const BasicOption& option, const QZItem* item) const;

    bool hideDetailEquipValue = false;
    TextRef basicOption;
    std::vector<BasicOption> basicOptions;
    Ref<EquipValue> hp;
    Ref<EquipValue> attack;
    Ref<EquipValue> defense;
    Ref<EquipValue> critical;
    Ref<EquipValue> skillCoolTime;
    Ref<EquipValue> criticalDamage;
    bool isShowNextLevelBasicOption = false;
};

} // namespace game::Parts::MyItems
