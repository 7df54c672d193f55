/// What wins in live matches earn: a bar with a mark for each step, or the wait until they earn something again.
#pragma once

#include "net/http/ListeningComponent.h"
#include "records/server/PvpRecords.h"
#include "ui/components/lists/FreeList.h"

namespace game {

class LocalizeText;
class MyItemSimplePrefabParts;
namespace Parts {
class Progress;
}

struct SyncPVPRewardItemData : ComponentItemData {
    ENGINE_RECORD(SyncPVPRewardItemData)
    std::shared_ptr<PVPWinReward> reward;
    std::int32_t step = 0; ///< The wins that it takes.

    std::string_view prefix() const override { return "SyncPVPRewardData"; }
};

/// The mark of one step.
class SyncPVPMatchingRewardItem : public ListItemView {
    ENGINE_CLASS(SyncPVPMatchingRewardItem, ListItemView)

public:
    void SetData(const ComponentItemDataRef& data) override;

private:
    engine::Ref<engine::GameObject> received;
};

/// The marks, at even distances up to the list's right edge.
class SyncPVPMatchingRewardItems : public FreeListWithType<SyncPVPRewardItemData> {
    ENGINE_CLASS(SyncPVPMatchingRewardItems, FreeListWithType<SyncPVPRewardItemData>)

public:
    using Base::SetItems;
    /// The steps as the server has told them.
    void SetItems();
    void SetItems(SharedItemList list, ShowItems show, Tween tween) override;
    engine::Vector2 GetItemPostion(std::int32_t index) const;

private:
    std::int32_t totalSteps = 0;
};

class SyncPVPMatchingReward : public ListeningComponent {
    ENGINE_CLASS(SyncPVPMatchingReward, ListeningComponent)

public:
    void SetReward();
    /// Shows what that many wins earn, if they are a step.
    void SetRewardState(std::int32_t winCount);

    void OnClickReward(int index, std::shared_ptr<SyncPVPRewardItemData> data);
    void OnClickResetPVPReward();

protected:
    void OnEnable() override;

private:
    void OnReceiveSyncPVPEnterLobby(const HttpResponsePacket& response);
    engine::Routine RunTimer();
    void SetTimer();

    engine::Ref<engine::GameObject> toggleRewardIcon;
    engine::Ref<engine::GameObject> toggleCooltimeIcon;
    engine::Ref<MyItemSimplePrefabParts> rewardIcon;
    engine::Ref<LocalizeText> notice;
    engine::Ref<LocalizeText> description;
    engine::Ref<LocalizeText> count;
    engine::Ref<SyncPVPMatchingRewardItems> rewardItems;
    engine::Ref<Parts::Progress> progress;

    engine::RoutineHandle m_timer;
    bool m_isWaiting = false; // also while the timer rests, under another screen
};

} // namespace game
