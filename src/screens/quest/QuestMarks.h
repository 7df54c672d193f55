/// The badges of the quest screen and of the buttons that lead to it.
#pragma once

#include "records/stages/QuestData.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/parts/Binding.h"

namespace game {

/// The base of the badges whose things don't age by being looked at.
class AgelessCountMark : public AbstractNewMarkAndCountPrefabParts {
public:
    void SetOldButShowNew() final {}
    void SetOldIfOldButShowNew() final {}
    void SetOld() final {}
};

/// All that is new or waits on the quest screen.
class QuestNewMarkPrefabParts : public AgelessCountMark {
    ENGINE_CLASS(QuestNewMarkPrefabParts, AgelessCountMark)

public:
    std::int32_t GetNewCount() override;
};

/// The base of the badges on buttons that take several rewards at once. It tells the template which those are.
class WaitingRewardsMark : public AgelessCountMark {
    ENGINE_CLASS(WaitingRewardsMark, AgelessCountMark)

public:
    std::int32_t GetNewCount() final;
    bool SetActive(std::int32_t newCount) final;

    static bool IsCleared(const QuestRef& quest) { return quest->clearState() == QuestClearState::Cleared; }

protected:
    virtual Quests FindWaiting(const QuestTF& quests) const = 0;

private:
    engine::BoundEvent<Quests> onRefresh;
    Quests newQuests;
};

/// Counts the quests of one of the holder's lists that are new, or whose reward waits.
template <auto List>
class QuestListMark : public AbstractNewMarkAndCountPrefabPartsWithType<QuestRef> {
protected:
    Quests items() override {
        const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
        return quests ? ((*quests).*List).list() : Quests();
    }
    bool IsNew(const QuestRef& quest) override {
        return AbstractNewMarkAndCountPrefabPartsWithType::IsNew(quest) || WaitingRewardsMark::IsCleared(quest);
    }
};

NAMED_CLASS(StoryQuestsNewMarkPrefabParts, QuestListMark<&QuestTF::playingStoryQuests>)
NAMED_CLASS(MissionQuestsNewMarkPrefabParts, QuestListMark<&QuestTF::playingOrWaitingMissionQuests>)
NAMED_CLASS(EventQuestsNewMarkPrefabParts, QuestListMark<&QuestTF::playingOrWaitingEventQuests>)

} // namespace game
