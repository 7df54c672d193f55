/// The holders of quests, stages and events, on the sample's tables. The clock stands at noon.
#pragma once

#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "state/events/EventTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tests/state/InventoryFixture.h"

namespace game {

// Adds the four progress holders to the inventory's fixture. They are made after the clock and the
// next midnight are set, and LogIn then fills them, so a test calls it before asking about quests.
class ProgressFixture : public InventoryFixture {
protected:
    using Ids = std::vector<std::int32_t>;
    // In seconds. Half a day later is 1,000,000 + 43,200 = 1,043,200, the midnight that LogIn's
    // reply repeats.
    static constexpr std::int64_t Noon = 1'000'000;

    ProgressFixture() {
        SetClock(Noon);
        TimeManager::Instance()->SetNextMidnight(Noon + TimeManager::DaySecond / 2);
        m_wanted = MakeHolder<WantedDungeonTF>();
        m_stages = MakeHolder<StageTF>();
        m_quests = MakeHolder<QuestTF>();
        m_events = MakeHolder<EventTF>();
    }

    static void SetClock(std::int64_t now) { TimeManager::Instance()->SetLastServerNow(now); }

    /// With the first area, the festival's and the wanted one.
    void LogIn(const std::string& members = R"("quest": {"qInfo": []})") {
        // The closing brace of the base reply becomes a comma so that more members can follow. The
        // argument must therefore be at least one JSON member, without outer braces. Area 10102 is
        // left out between 10101 and 10103, and tests rely on it being closed.
        std::string reply = Login;
        reply.back() = ',';
        m_server.Deliver("Login", reply + R"("midnight": 1043200, "openedWorlds": [
            {"worldID": 1, "chapters": [{"id": 101, "areas": [{"areaID": 10101}, {"id": 10103}]}]},
            {"worldID": 2, "chapters": [{"id": 301, "areas": [{"id": 30101}]}]},
            {"worldID": 9, "chapters": [{"id": 102, "areas": [{"id": 10201}]}]}], )" +
                                      members + "}");
    }

    // Takes the entries without their brackets. An empty string gives an empty qInfo, which is not
    // the same as a reply that has none.
    void DeliverQuests(const std::string& entries, const char* command = "GetQuestList") {
        m_server.Deliver(command, R"({"quest": {"qInfo": [)" + entries + "]}}");
    }

    static Ids IdsOf(const Quests& quests) {
        Ids ids;
        for (const QuestRef& quest : quests)
            ids.push_back(quest->questID);
        return ids;
    }

    engine::Ref<WantedDungeonTF> m_wanted;
    engine::Ref<StageTF> m_stages;
    engine::Ref<QuestTF> m_quests;
    engine::Ref<EventTF> m_events;
};

} // namespace game
