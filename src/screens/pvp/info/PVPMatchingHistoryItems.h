/// The player's last battles against stored decks, attacks and defences, each with its replay.
#pragma once

#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPUser.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

class PVPMatchingHistoryItem : public SetToAllComponentItemDataComponentsWithType<PVPHistoryInfo>, public PVPUserParts {
    ENGINE_CLASS(PVPMatchingHistoryItem, SetToAllComponentItemDataComponentsWithType<PVPHistoryInfo>)

public:
    /// What shows one result.
    struct ResultMarkers {
        ENGINE_RECORD(ResultMarkers)

        std::vector<engine::Ref<engine::GameObject>> objects;
        std::vector<engine::Ref<engine::GameObject>> atkType; ///< One for each type of attack.
    };

    /// A result below 0 is none.
    bool SetResultAndPoint(std::int32_t result, std::int32_t point, std::int32_t atkType);

    void OnClickReplay();
    /// Asks for the camera first.
    void OnClickARReplay();
    void OnClickFriendProfile();

protected:
    bool Set() override;

private:
    engine::Ref<engine::GameObject> resultObjectRoot;
    std::vector<ResultMarkers> listResultObjects; // by result
    engine::Ref<engine::GameObject> replayBtn;
    engine::Ref<engine::GameObject> arModeBtn;
    engine::Ref<PrefabParts> newHistoryMarkParts;
};

class PVPMatchingHistoryItems : public GridList<PVPHistoryInfo> {
    ENGINE_CLASS(PVPMatchingHistoryItems, GridList<PVPHistoryInfo>)

public:
    /// For its tab's appearance.
    void RequestAsyncMatchHistories(bool first);
    using GridList::SetItems;
    /// The newest first. The newest defence that the player hasn't seen gets a comment.
    void SetItems();
};

/// Shows while there are defences that the player hasn't seen. Only the server says when there are none.
class PVPHistoryNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabParts {
    ENGINE_CLASS(PVPHistoryNewMarkPrefabParts, AbstractNewMarkAndCountPrefabParts)

public:
    std::int32_t GetNewCount() override;
    void SetOldButShowNew() override {}
    void SetOldIfOldButShowNew() override {}
    void SetOld() override {}
};

} // namespace game
