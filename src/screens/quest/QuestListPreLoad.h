/// Has the quests fetched anew when a screen that lists them appears, unless they are fresh.
#pragma once

#include "core/util/Action.h"
#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

class QuestListForData;
class QuestTF;

class QuestListPreLoad : public AbstractWaitViewAppear {
    ENGINE_CLASS(QuestListPreLoad, AbstractWaitViewAppear)

public:
    /// The screen doesn't wait for the reply: its lists hear of it from the holder.
    engine::Routine Wait(bool first) override;
    /// Calls back when the reply has come, whatever it is, and at once if nothing was asked.
    void Wait(bool first, Action callback);

    bool done() const { return current >= total; }

protected:
    /// One of these whose time has come makes the quests stale.
    virtual QuestListForData& Missions(QuestTF& quests) const = 0;
    /// By the server's clock. It outlives the screen.
    virtual std::int64_t& LoadedTime() const = 0;

private:
    /// Whether it has asked the server.
    bool GetList();
    void OnReply(bool succeeded);
    void OnWait();

    std::int32_t checkTermOfLastLoadedEventQuest = 0; // minutes for which a list is fresh
    std::int32_t current = 0;                         // replies that have come
    std::int32_t total = 0;                           // replies that the screen waits for
    Action onWait;
};

class QuestUIPreLoad : public QuestListPreLoad {
    ENGINE_CLASS(QuestUIPreLoad, QuestListPreLoad)

public:
    static inline std::int64_t lastLoadedTime = 0;

protected:
    QuestListForData& Missions(QuestTF& quests) const override;
    std::int64_t& LoadedTime() const override { return lastLoadedTime; }
};

class SeasonUIPreLoad : public QuestListPreLoad {
    ENGINE_CLASS(SeasonUIPreLoad, QuestListPreLoad)

public:
    static inline std::int64_t lastLoadedTime = 0;

protected:
    QuestListForData& Missions(QuestTF& quests) const override;
    std::int64_t& LoadedTime() const override { return lastLoadedTime; }
};

} // namespace game
