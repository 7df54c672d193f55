#include "sample/servers/game/rules/Medals.h"

#include "battle/actors/QZActorFormula.h"
#include "state/inventory/QZMedal.h"
#include "tables/rows/CharacterRows.h"

namespace standin {

using namespace game;

namespace {

/// All the experience that the medal has when it leaves that level.
std::int64_t ExperienceAtEndOf(const Call& call, const MedalInfo& medal, std::int32_t level) {
    if (level < 1) return 0;
    const std::int32_t statusID = call.RowOf<THCharList>(medal.fennikID).statusID;
    return call.RowOf<THStatus>(QZActorFormula::GetConvertStatusID(statusID, medal.bRank, medal.rank, level)).exp;
}

} // namespace

MedalInfo SpendMedal(Call& call, std::int64_t medalNo) {
    const MedalInfo medal = call.Medal(medalNo);
    Account& account = call.account();
    Require(!medal.locked() && account.info.titleMedalNo != medalNo, Code::InUse);
    for (DeckInfo& deck : account.decks) {
        using enum TableEnum::StageDeck;
        const auto type = static_cast<TableEnum::StageDeck>(deck.deckID);
        Require((type != Lobby && type != DefensePVP) || std::ranges::count(deck.medals, medalNo) == 0, Code::InUse);
        std::ranges::replace(deck.medals, medalNo, 0);
    }
    std::erase_if(account.medals, [&](const MedalInfo& each) { return each.medalNo == medalNo; });
    std::erase_if(account.items,
                  [&](const ItemInfo& item) { return item.isn == medal.eSlot || item.isn == medal.sSlot; });
    return medal;
}

std::int32_t SpendItem(Call& call, std::int64_t isn, std::int64_t quantity) {
    ItemInfo& item = call.Item(isn);
    Require(quantity > 0);
    Require(!item.Equiped() && !item.Locked(), Code::InUse);
    Require(quantity <= item.qty, Code::NotOwned);
    const std::int32_t left = item.qty -= static_cast<std::int32_t>(quantity);
    if (left == 0) std::erase_if(call.account().items, [isn](const ItemInfo& each) { return each.isn == isn; });
    return left;
}

std::int64_t ExperienceOfLevel(const Call& call, const MedalInfo& medal) {
    return ExperienceAtEndOf(call, medal, medal.lv) - ExperienceAtEndOf(call, medal, medal.lv - 1);
}

std::int32_t MaxLevelOf(const Call& call, const MedalInfo& medal) {
    return call.tables.Setting("CHAR_" + QZMedal::GetRankString(medal.rank) + "_RANK_MAX_LEVEL");
}

void GrantMedalExperience(Call& call, MedalInfo& medal, std::int64_t amount) {
    using Fact = TableEnum::goalValueType;
    const std::int32_t maxLevel = MaxLevelOf(call, medal);
    std::int64_t left = medal.exp + amount;
    while (medal.lv < maxLevel) {
        const std::int64_t needed = ExperienceOfLevel(call, medal);
        if (left < needed) break;
        left -= needed;
        ++medal.lv;
        call.Count(Call::Goal::COUNT_QZ_LEVEL, 1, {{Fact::Level, medal.lv}, {Fact::CharacterID, medal.fennikID}});
    }
    medal.exp = medal.lv < maxLevel ? static_cast<std::int32_t>(left) : 0;
}

} // namespace standin
