/// Plays a deck in place of a player: its script says which unit leaves the field, which one comes in, and when.
///
/// Filter conditions narrow the two lists of candidates, detect actions choose from what is left, and tag actions swap
/// the chosen units.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "triggers/engine/core/TriggerSystem.h"

namespace game {

class BattleDeckTF;
class QZActor;

class QZUserAITriggerSystem : public TriggerSystem {
public:
    void SetBattleDeckTF(BattleDeckTF* deck, std::int32_t team);

    float timer() const override;
    /// The deck and the team stay.
    void Free() override;
    /// True when it ticked.
    bool Update() override;

    /// The deck's units on the field, also the dead.
    void RefreshFilterActiveUnitList();
    void RefreshFilterBenchUnitList();
    /// In the order of their slots; one that is being dragged isn't among them.
    std::vector<engine::Ref<QZActor>> BenchUnits() const;

    // What the script has chosen.
    Held<QZActor> expectEventTarget;
    Held<QZActor> expectActiveTarget;
    Held<QZActor> expectBenchTarget;
    /// The unit of the last skill, damage or ability event.
    Held<QZActor> reserveEventTarget;

    std::vector<engine::Ref<QZActor>> listFilterActiveUnit;
    std::vector<engine::Ref<QZActor>> listFilterBenchUnit;

    /// Its owner.
    BattleDeckTF* battleDeckTF = nullptr;
    std::int32_t currentTeam = 0;

protected:
    void CalculateAdditionalFlag(TriggerObject& triggerObject) override;
    void OnPreEvent(EventType eventType, TriggerArguments& arguments) override;
    void OnPreCondition(EventType eventType, TriggerObject& triggerObject) override;

private:
    /// The bits of TriggerObject::additionalFlag.
    enum Flag : std::int32_t { DetectsActiveUnit = 1, DetectsBenchUnit = 2 };
};

} // namespace game
