/// The opponent's deck in a battle against a stored deck, and who plays whom.
#pragma once

#include "battle/flow/BattleDeckTF.h"

namespace game {

struct PVPTargetUserDetail;
struct PVPUserInfo;

// TODO: the requests and replies that choose the opponent, and the medals and items that are made for one battle.
class AsyncPvPTF : public BattleDeckTF {
    ENGINE_CLASS(AsyncPvPTF, BattleDeckTF)

public:
    // TODO: make the units of the opponent's medals, and start the user AI.
    engine::Routine InitializeEnemyDeck() { co_return; }
    engine::Routine InitializeEnemyDeckAsync() { co_return; }

    /// Sends the defence deck as it is being edited.
    void RequestNonSyncPVPChangeDefenceDeck(std::function<void(bool succeeded)> callback);

    // TODO: ask the server to start the battle against the chosen opponent.
    void RequestStartAsyncPvP() {}

    // Null before an opponent is chosen.
    std::shared_ptr<PVPTargetUserDetail> targetDetail;
    std::shared_ptr<PVPTargetUserDetail> localDetail;
    std::shared_ptr<PVPUserInfo> targetUserInfo;
    std::shared_ptr<PVPUserInfo> localUserInfo;
    /// The replay is watched in the augmented-reality viewer.
    bool isARMode = false;
};

} // namespace game
