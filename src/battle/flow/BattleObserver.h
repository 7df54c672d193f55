/// Follows the battles, and may play them in the player's place, as the simulation of battles does.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "engine/objects/Ref.h"

namespace game {

class QZActor;

class BattleObserver {
public:
    /// The one that follows them now, or one that only lets the player play.
    static BattleObserver& Current() {
        static BattleObserver none;
        return s_current ? *s_current : none;
    }

    BattleObserver() = default;
    BattleObserver(const BattleObserver&) = delete;
    BattleObserver& operator=(const BattleObserver&) = delete;
    virtual ~BattleObserver() { StopFollowing(); }

    /// Whether somebody is there to press buttons and to answer questions.
    virtual bool HasPlayer() const { return true; }
    /// The units of all decks are made.
    virtual void OnUnitsMade() {}
    virtual void OnMobMade(const engine::Ref<QZActor>&) {}
    /// While the units still exist. True when the observer goes on from here, and no server is to hear of the result.
    virtual bool OnBattleCompleted(BattleRuleType, BattleResultType) { return false; }

protected:
    void StartFollowing() { s_current = this; }
    void StopFollowing() {
        if (s_current == this) s_current = nullptr;
    }

private:
    static inline BattleObserver* s_current = nullptr;
};

} // namespace game
