#include "sample/servers/game/Account.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/content/json/RecordJson.h"

#include <algorithm>

namespace standin {

CLASS_TABLE(Account, FIELD(playerID), FIELD(slot), FIELD(userTag), FIELD(language), FIELD(info), FIELD(medals),
            FIELD(items), FIELD(decks), FIELD(quests), FIELD(collectedMedals), FIELD(lastSerial), FIELD(pvpPoint),
            FIELD(hasMadeCharacter))
CLASS_TABLE(Kit, FIELD(nick), FIELD(info), FIELD(medals), FIELD(items), FIELD(quests), FIELD(finishedQuests),
            FIELD(pvpPoint))

game::MedalInfo* Account::FindMedal(std::int64_t medalNo) {
    const auto found = std::ranges::find(medals, medalNo, &game::MedalInfo::medalNo);
    return found == medals.end() ? nullptr : &*found;
}

game::ItemInfo* Account::FindItem(std::int64_t isn) {
    const auto found = std::ranges::find(items, isn, &game::ItemInfo::isn);
    return found == items.end() ? nullptr : &*found;
}

bool Account::Owns(std::int32_t itemID) const {
    return std::ranges::count(items, itemID, &game::ItemInfo::itemID) > 0;
}

void Kit::ReadOver(const std::string& file) {
    const engine::FileResult<std::string> text = engine::Files::Read(file);
    if (!text) throw engine::Error(text.error().message);
    if (const engine::JsonReading reading = engine::FromJsonText(*text, *this); !reading)
        throw engine::Error(file + ": " + reading.problem);
    if (engine::JsonValue json = *engine::JsonValue::Parse(*text); json.Find("records")) records = json["records"];
}

} // namespace standin
