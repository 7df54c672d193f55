#include "screens/quest/QuestWatchers.h"

#include "core/time/TimeManager.h"
#include "net/packets/QuestPackets.h"
#include "screens/quest/QuestItems.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"

#include <set>

namespace game {

CLASS_TABLE(CheckRefreshQuest, FIELD(onRefresh))
CLASS_TABLE(OnGetQuestReward, FIELD(onRefresh))
CLASS_TABLE(QuestItemsRemainingTime)

void CheckRefreshQuest::OnEnable() {
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->AddRefreshCallback(engine::Callback<>::To<&CheckRefreshQuest::OnRefresh>(this));
}

void CheckRefreshQuest::OnDisable() {
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->RemoveRefreshCallback(engine::Callback<>::To<&CheckRefreshQuest::OnRefresh>(this));
}

void OnGetQuestReward::OnCreate() {
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->onGetRewards.Add<&OnGetQuestReward::OnRefresh>(this);
}

void OnGetQuestReward::OnDestroy() {
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        quests->onGetRewards.Remove<&OnGetQuestReward::OnRefresh>(this);
}

void QuestItemsRemainingTime::OnCreate() {
    questItems = GetComponent<QuestItems>();
}

void QuestItemsRemainingTime::OnEnable() {
    updateTime.Stop();
    updateTime = engine::AsyncStepExecutor::Start(UpdateTime());
}

engine::Routine QuestItemsRemainingTime::UpdateTime() {
    while (true) {
        Check();
        co_await engine::WaitRealSeconds{1.0f};
    }
}

void QuestItemsRemainingTime::Check() {
    if (refreshing || !questItems->questList() || ServerNow() < m_retryTime) return;

    const auto onReply = [self = engine::Ref<QuestItemsRemainingTime>(this)](bool succeeded,
                                                                             const GetQuestListResponse&) {
        if (!self) return;
        self->refreshing = false;
        // Each failure brings the player a box.
        if (!succeeded) self->m_retryTime = ServerNow() + TimeManager::MinuteSecond;
    };
    std::set<std::int64_t> askedTimes;
    for (const QuestRef& quest : *questItems->questList()) {
        if (!quest->HasRemainingTime() || quest->remainingTime() >= 0) continue;
        if (!askedTimes.insert(quest->nextTime()).second) continue;
        refreshing = true;
        QuestTF::GetList(0, 0, quest->remainingTime(), onReply);
    }
}

} // namespace game
