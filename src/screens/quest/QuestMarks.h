/// The badges of the quest screen and of the buttons that lead to it.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

class QuestList;
class QuestTF;

/// Counts the quests of one list that are new, or whose reward waits.
class QuestListMark : public AbstractNewMarkAndCountPrefabPartsWithType<QuestRef> {
protected:
    virtual const QuestList& ListOf(const QuestTF& quests) const = 0;

    Quests items() override;
    bool IsNew(const QuestRef& quest) override;
};

#define QUEST_LIST_MARK(Name, BaseMark)                                                                                \
    class Name : public BaseMark {                                                                                     \
        ENGINE_CLASS(Name, BaseMark)                                                                                   \
                                                                                                                       \
    protected:                                                                                                         \
        const QuestList& ListOf(const QuestTF& quests) const override;                                                 \
    };

QUEST_LIST_MARK(StoryQuestsNewMarkPrefabParts, QuestListMark)
QUEST_LIST_MARK(MissionQuestsNewMarkPrefabParts, QuestListMark)
QUEST_LIST_MARK(EventQuestsNewMarkPrefabParts, QuestListMark)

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

} // namespace game
