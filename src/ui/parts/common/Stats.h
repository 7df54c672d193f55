/// The four stats of a battle with what equipment adds, and the lines of an item's options.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"

namespace game::Parts {

/// A bonus as an arrow and its size; blank for none.
class ExtraArrow : public engine::Component {
    ENGINE_CLASS(ExtraArrow, engine::Component)

public:
    void SetUpAndDown(std::int32_t value);
    void Set(std::int32_t value);
    void SetNone() { Set(0); }
    // Percentages are given as ratios: 0.25 is "25%".
    void Set(std::int32_t value, float percent);
    /// Below 1 % there is a number, but no arrow.
    void SetPercent(float percent);

private:
    ObjectRef up;
    ObjectRef down;
    TextRef valueText;
};

class Stats : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(Stats, BindFiendsByViewTableEditor)

public:
    void SetHPValue(std::int32_t value, std::int32_t extraValue) { SetValue(hpValue, extraHp, value, extraValue); }
    void SetAttackValue(std::int32_t value, std::int32_t extraValue) {
        SetValue(attackValue, extraAttack, value, extraValue);
    }
    void SetDefenseValue(std::int32_t value, std::int32_t extraValue) {
        SetValue(defenseValue, extraDefense, value, extraValue);
    }
    void SetCriticalValue(float percent, float extraPercent);
    /// Whether the values include the bonus, and the arrows show it; from the next values on.
    void SetPrintSum(bool printsSum) { printSum = printsSum; }

protected:
    void OnCreate() override;

private:
    void SetValue(const TextRef& text, const Ref<ExtraArrow>& arrow, std::int32_t value, std::int32_t extraValue);

    TextRef hpValue;
    TextRef attackValue;
    TextRef defenseValue;
    TextRef criticalValue;
    Ref<ExtraArrow> extraHp;
    Ref<ExtraArrow> extraAttack;
    Ref<ExtraArrow> extraDefense;
    Ref<ExtraArrow> extraCritical;
    bool printSum = false;

    bool m_isSet = false;
};

class StatsPrefabParts : public PrefabPartsWithType<Stats> {
    ENGINE_CLASS(StatsPrefabParts, PrefabPartsWithType<Stats>)

protected:
    bool OnCreateParts() override;

private:
    bool printSum = false;
};

/// One option of an item: "Attack 12%".
class EquipValue : public engine::Component {
    ENGINE_CLASS(EquipValue, engine::Component)

public:
    /// A ratio, under the text of a key; hidden for 0.
    void Set(float value, std::string_view key, bool hide);
    virtual void ShowAndSet(std::string name, std::string value);
    bool Show(bool isShown) { return Parts::Show(root, isShown); }
    bool SetName(std::string name) { return SetText(nameText, std::move(name)); }
    bool SetValue(std::string value) { return SetText(text, std::move(value)); }

private:
    ObjectRef root;
    TextRef nameText;
    TextRef text;
};

/// One option of an item, with its value after an upgrade.
class EquipValueWithStatDiff : public EquipValue {
    ENGINE_CLASS(EquipValueWithStatDiff, EquipValue)

public:
    void ShowAndSet(std::string name, std::string value) override;
    void ShowAndSetWithStatDiff(std::string name, std::string beforeValue, std::string afterValue);

private:
    ObjectRef icon;
    TextRef afterValueText;
};

} // namespace game::Parts
