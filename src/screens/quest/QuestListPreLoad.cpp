#include "screens/quest/QuestListPreLoad.h"

#include "core/time/TimeManager.h"
#include "net/packets/QuestPackets.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"

namespace game {

CLASS_TABLE(QuestListPreLoad, FIELD(checkTermOfLastLoadedEventQuest))
CLASS_TABLE(QuestUIPreLoad)
CLASS_TABLE(SeasonUIPreLoad)

engine::Routine QuestListPreLoad::Wait(bool) {
    const engine::Ref<QuestListPreLoad> self = this;
    onWait = {};
    if (!GetList()) co_return;
    while (self && !done())
        co_await engine::EndOfFrame();
}

void QuestListPreLoad::Wait(bool, Action callback) {
    if (!FindHolder<QuestTF>()) return callback();
    onWait = std::move(callback);
    if (!GetList()) OnWait();
}

bool QuestListPreLoad::GetList() {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quests) return false;

    const bool hasExpired =
        Missions(*quests).Find([](const QuestData& mission) { return mission.remainingTime() < 1; }) != nullptr;
    if (!hasExpired && ServerNow() < LoadedTime() + checkTermOfLastLoadedEventQuest * TimeManager::MinuteSecond) {
        current = total = 0;
        return false;
    }
    QuestTF::GetList(0, 0, std::numeric_limits<std::int64_t>::min(),
                     [self = engine::Ref<QuestListPreLoad>(this)](bool succeeded, const GetQuestListResponse&) {
                         if (self) self->OnReply(succeeded);
                     });
    return true;
}

void QuestListPreLoad::OnReply(bool succeeded) {
    if (!succeeded) return std::exchange(onWait, {})();
    ++current;
    if (done()) OnWait();
}

void QuestListPreLoad::OnWait() {
    LoadedTime() = ServerNow();
    std::exchange(onWait, {})();
}

QuestListForData& QuestUIPreLoad::Missions(QuestTF& quests) const {
    return quests.playingOrWaitingMissionQuests;
}

QuestListForData& SeasonUIPreLoad::Missions(QuestTF& quests) const {
    return quests.seasonDailyQuests;
}

} // namespace game
