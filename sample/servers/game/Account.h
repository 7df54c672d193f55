/// What every player has, and what an account starts with.
#pragma once

#include "records/server/StageRecords.h"
#include "sample/servers/game/Store.h"

namespace standin {

struct Account {
    ENGINE_RECORD(Account)

    std::string playerID; ///< empty for a player who was made from the table
    std::int32_t slot = 0;
    std::string userTag;
    std::string language;
    game::LoginAccountInfo info;
    std::vector<game::MedalInfo> medals;
    std::vector<game::ItemInfo> items;
    std::vector<game::DeckInfo> decks;
    std::vector<game::QuestInfo> quests;
    std::vector<std::int32_t> collectedMedals;
    std::int64_t lastSerial = 0; ///< the latest number of its medals and items
    std::int32_t pvpPoint = 0;
    bool hasMadeCharacter = false; ///< further names and clothes have their prices

    // Null for what the player doesn't own.
    game::MedalInfo* FindMedal(std::int64_t medalNo);
    game::ItemInfo* FindItem(std::int64_t isn);
    bool Owns(std::int32_t itemID) const;
};

/// A file of "sample/accounts": "starter.json" for a player who has done the tutorial, and others that say what differs
/// from it, as "newcomer.json". Those may also hold "records" of features, by class name.
struct Kit {
    ENGINE_RECORD(Kit)

    std::string nick; ///< "{0}" is the player id. With "#GUEST_" before it, the player has yet to choose one
    game::LoginAccountInfo info;
    /// `fennikID`, and `lv`, `exp` or `rank` that aren't the first. `eSlot` and `sSlot` name an `itemID` of the kit.
    std::vector<game::MedalInfo> medals = {};
    std::vector<game::ItemInfo> items = {}; ///< `itemID`, `qty`, and the `opt` of equipment
    std::vector<game::QuestInfo> quests = {};
    std::vector<std::int32_t> finishedQuests = {}; ///< rewarded, unless `quests` has them: those of the tutorial
    std::int32_t pvpPoint = 0;
    engine::JsonValue records = {};

    /// Raises an Error that names the file.
    void ReadOver(const std::string& file);
};

/// Records as a reply holds them.
template <class Record>
game::RecordList<Record> Shared(const std::vector<Record>& records) {
    auto list = game::RecordList<Record>::Empty();
    for (const Record& record : records)
        list.push_back(std::make_shared<Record>(record));
    return list;
}

} // namespace standin
