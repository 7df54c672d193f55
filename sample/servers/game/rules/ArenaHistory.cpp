/*
 * Keeps a short list of battles for each player, with the replay beside each entry. RememberBattle
 * writes a battle twice, once as each side saw it, and drops the oldest when the list is full. A
 * defender's entry is marked as new until ReadHistory has handed it out, and HasUnseenDefence
 * looks for that mark without removing it.
 */
#include "sample/servers/game/rules/ArenaHistory.h"

namespace standin {

using namespace game;

struct ArenaHistory {
    ENGINE_RECORD(ArenaHistory)
    struct Battle {
        ENGINE_RECORD(Battle)
        PVPHistoryInfo entry;
        Replay replay;
    };

    std::vector<Battle> battles; // the oldest first
};
CLASS_TABLE_NAMED("ArenaHistory.Battle", ArenaHistory::Battle, FIELD(entry), FIELD(replay))
CLASS_TABLE(ArenaHistory, FIELD(battles))

namespace {

constexpr std::size_t KeptBattles = 10;
enum class AttackType : std::int32_t { Attack = 0, Defence = 1 };

void AddToHistory(Call& call, const Replay& battle, AttackType type) {
    const bool attacked = type == AttackType::Attack;
    const UserNo user = (attacked ? battle.attackUserInfo : battle.defenceUserInfo)->userNo;
    if (call.Of<Account>(user).playerID.empty()) return; // nobody would read it

    std::vector<ArenaHistory::Battle>& battles = call.Of<ArenaHistory>(user).battles;
    PVPHistoryInfo entry;
    // Fills only the inherited part, with the opponent's description. From here on entry.userNo is
    // the opponent, and `user` the one whose list this is.
    static_cast<PVPUserInfo&>(entry) = *(attacked ? battle.defenceUserInfo : battle.attackUserInfo);
    // Counts on from the newest entry, which is never the one dropped, so an ID isn't used twice
    // in a list.
    entry.historyID = battles.empty() ? 1 : battles.back().entry.historyID + 1;
    // 0 marks a battle that can't be watched.
    entry.replyID = battle.replayData.empty() ? 0 : entry.historyID;
    entry.targetUserNo = entry.userNo;
    // A winner who is neither of the two makes it a draw.
    entry.pvpResult = battle.winUserNo == user           ? PVPUserInfo::RESULT_WIN
                      : battle.winUserNo == entry.userNo ? PVPUserInfo::RESULT_LOSE
                                                         : PVPUserInfo::RESULT_DRAW;
    entry.addValue = attacked ? battle.attackUserAddPoint : battle.defenceUserAddPoint;
    entry.time = call.now;
    entry.attackType = static_cast<std::int32_t>(type);
    entry.defenseNew = !attacked;
    battles.push_back({entry, battle});
    // Each call adds one battle, so dropping one is enough to stay at ten.
    if (battles.size() > KeptBattles) battles.erase(battles.begin());
}

} // namespace

void RememberBattle(Call& call, const Replay& battle) {
    AddToHistory(call, battle, AttackType::Attack);
    AddToHistory(call, battle, AttackType::Defence);
}

std::vector<PVPHistoryInfo> ReadHistory(Call& call) {
    std::vector<PVPHistoryInfo> entries;
    for (ArenaHistory::Battle& battle : call.Own<ArenaHistory>().battles) {
        // Copied before the mark is removed, so the caller still sees once which entries are new.
        entries.push_back(battle.entry);
        battle.entry.defenseNew = 0;
    }
    return entries;
}

bool HasUnseenDefence(Call& call) {
    return std::ranges::any_of(call.Own<ArenaHistory>().battles,
                               [](const ArenaHistory::Battle& battle) { return battle.entry.IsNewHistory(); });
}

Replay ReplayOf(Call& call, std::int64_t replayID) {
    // Without the check for 0, a request for 0 would find the first battle that has no replay.
    for (const ArenaHistory::Battle& battle : call.Own<ArenaHistory>().battles)
        if (replayID != 0 && battle.entry.replyID == replayID) return battle.replay;
    throw Refusal{Code::BadRequest};
}

} // namespace standin
