/// What keeps the lists of quests up to date while they show.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

namespace game {

class QuestItems;

/// While it is enabled, tells its template that the holder's lists have changed.
class CheckRefreshQuest : public engine::Component {
    ENGINE_CLASS(CheckRefreshQuest, engine::Component)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRefresh() { onRefresh.Call(); }

    engine::BoundEvent<> onRefresh;
};

/// From its creation on, tells its template of every reply that may have brought quests or their rewards.
class OnGetQuestReward : public engine::Component {
    ENGINE_CLASS(OnGetQuestReward, engine::Component)

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnRefresh() { onRefresh.Call(); }

    engine::BoundEvent<> onRefresh;
};

/// Beside a list of quests: asks the server for fresh ones when the time of one of them is over.
class QuestItemsRemainingTime : public engine::Component {
    ENGINE_CLASS(QuestItemsRemainingTime, engine::Component)

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { updateTime.Stop(); }

private:
    engine::Routine UpdateTime();
    void Check();

    engine::Ref<QuestItems> questItems;
    engine::RoutineHandle updateTime;
    bool refreshing = false;
    std::int64_t m_retryTime = 0; // by the server's clock, after a request that failed
};

} // namespace game
