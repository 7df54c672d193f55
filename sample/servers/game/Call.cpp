#include "sample/servers/game/Call.h"

#include "engine/base/NumberFormat.h"
#include "records/server/ListForms.h"
#include "records/stages/QuestData.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/SeasonPass.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"

#include <algorithm>

namespace standin {

using namespace game;
using engine::JsonValue;

namespace {

constexpr std::int32_t QuestPlaying = 0;
constexpr std::int32_t QuestCleared = 1;

struct UserNumbers {
    ENGINE_RECORD(UserNumbers)
    UserNo last = 100'000; // those below are for the table's players
};
CLASS_TABLE(UserNumbers, FIELD(last))

/// Energy or battery: it comes back by itself, up to a limit.
struct Charge {
    std::int32_t& count;
    std::int32_t limit;
    std::int64_t& nextTime;
    std::int64_t interval;
    std::int64_t step;

    void CatchUp(std::int64_t now) const {
        if (count >= limit) return;
        nextTime = std::min(nextTime, now + interval); // the clock may have been set back
        if (now < nextTime) return;
        const std::int64_t steps = (now - nextTime) / interval + 1;
        count = static_cast<std::int32_t>(std::min<std::int64_t>(limit, count + steps * step));
        nextTime += steps * interval;
    }

    void Use(std::int64_t amount, std::int64_t now, const char* lack) const {
        Require(amount <= count, lack);
        if (count >= limit) nextTime = now + interval;
        count -= static_cast<std::int32_t>(amount);
    }
};

Charge EnergyOf(LoginAccountInfo& info, const Tables& tables) {
    return {info.energy, info.energyMaxCount, info.energyChargeTime,
            std::max(1, tables.Setting("ENERGY_COOLTIME", 300)), tables.Setting("ENERGY_RECHARGE_VALUE", 1)};
}

Charge BatteryOf(LoginAccountInfo& info, const Tables& tables) {
    return {info.pvpBattery, info.pvpMaxBattery, info.pvpBatteryChargeTime,
            std::max(1, tables.Setting("PVP_ENERGY_COOLTIME", 1800)), tables.Setting("PVP_ENERGY_RECHARGE_VALUE", 1)};
}

/// The first level of each of a character's skills, by the number of its kind.
std::string FirstSkills(const Tables& tables, const THCharList& character) {
    std::vector<std::int32_t> slots(3);
    for (const THCharSkill* skill : tables.All<THCharSkill>()) {
        const auto slot = static_cast<std::size_t>(skill->skillType);
        if (skill->skillGroupID != character.skillGroupID || skill->skillLevel != 1 ||
            skill->skillType == TableEnum::SkillType::None)
            continue;
        slots.resize(std::max(slots.size(), slot + 1));
        slots[slot] = skill->key;
    }
    return ListForms::DottedNumbers(slots);
}

bool Meets(TableEnum::goalValueType asked, std::int32_t wanted, std::initializer_list<Call::Fact> facts) {
    using enum TableEnum::goalValueType;
    if (asked == NONE) return true;
    const auto fact = std::ranges::find(facts, asked, &Call::Fact::first);
    if (fact == facts.end()) return false;
    if (asked == Seconds) return fact->second <= wanted;
    const bool isLeast = asked == Level || asked == Rank || asked == Damage || asked == SkillLevel ||
                         asked == UserLevel || asked == ItemGrade;
    return isLeast ? fact->second >= wanted : fact->second == wanted;
}

/// The records that are new or differ, but for the one that is `told` already, and the numbers of those that are gone.
template <class Record, class Number>
std::pair<JsonValue, JsonValue> Differences(const std::vector<Record>& before, const std::vector<Record>& after,
                                            Number Record::* number, const JsonValue* told = nullptr) {
    std::map<Number, const Record*> left;
    for (const Record& record : before)
        left[record.*number] = &record;
    JsonValue changed;
    for (const Record& record : after) {
        JsonValue json = RecordToJson(record);
        const auto old = left.extract(record.*number);
        if (told && json == *told) continue;
        if (!old || RecordToJson(*old.mapped()) != json) changed.Add(std::move(json));
    }
    JsonValue gone;
    for (const auto& [key, record] : left)
        gone.Add(key);
    return {std::move(changed), std::move(gone)};
}

/// The members of replies that tell a balance.
JsonValue BalancesOf(const LoginAccountInfo& info) {
    JsonValue json;
    json["gold"] = info.gold;
    json["fsPnt"] = info.fsPnt;
    json["pvpCoin"] = info.pvpCoin;
    json["cInfo"] = RecordToJson(CashInfo{info.cash, info.cashPay});
    json["eInfo"] = RecordToJson(EnergyInfo{info.energy, info.energyMaxCount, info.energyChargeTime});
    json["pbInfo"] = RecordToJson(BatteryInfo{info.pvpBattery, info.pvpMaxBattery, info.pvpBatteryChargeTime});
    json["lvInfo"] = RecordToJson(AccountLevelInfo{info.level, info.exp});
    return json;
}

} // namespace

// The caller

void Call::ActAs(UserNo user) {
    m_userNo = user;
    EnergyOf(account().info, tables).CatchUp(now);
    BatteryOf(account().info, tables).CatchUp(now);
}

MedalInfo& Call::Medal(std::int64_t medalNo) {
    MedalInfo* medal = account().FindMedal(medalNo);
    Require(medal != nullptr, Code::NotOwned);
    return *medal;
}

ItemInfo& Call::Item(std::int64_t isn) {
    ItemInfo* item = account().FindItem(isn);
    Require(item != nullptr, Code::NotOwned);
    return *item;
}

// Paying

void Call::Pay(WealthType type, std::int64_t amount) {
    Require(amount >= 0);
    LoginAccountInfo& info = account().info;
    const auto take = [](std::int64_t& balance, std::int64_t sum, const char* lack) {
        Require(sum <= balance, lack);
        balance -= sum;
    };
    switch (type) {
    case WealthType::Gold:
        return take(info.gold, amount, "E0040001");
    case WealthType::Cash:
        take(info.cashPay, std::max<std::int64_t>(0, amount - info.cash), "E0040002");
        info.cash -= std::min(amount, info.cash);
        return;
    case WealthType::CashPay:
        return take(info.cashPay, amount, "E0040002");
    case WealthType::PvPCoin:
        return take(info.pvpCoin, amount, "E0040007");
    case WealthType::FriendPoint:
        return take(info.fsPnt, amount, "E0040008");
    case WealthType::Energy:
        return EnergyOf(info, tables).Use(amount, now, "E0040006");
    case WealthType::PvPBattery:
        return BatteryOf(info, tables).Use(amount, now, "E0040014");
    case WealthType::SeasonPassChangePoint: {
        std::int32_t& points = ProgressInSeason(*this).exchangePoints;
        Require(amount <= points);
        points -= static_cast<std::int32_t>(amount);
        return;
    }
    default:
        throw Refusal{Code::BadRequest};
    }
}

void Call::Pay(ItemType type, std::int32_t id, std::int32_t quantity) {
    if (type == ItemType::Goods)
        Pay(static_cast<WealthType>(id), quantity);
    else
        PayItems(id, quantity);
}

void Call::PayItems(std::int32_t itemID, std::int32_t quantity) {
    Require(quantity >= 0);
    for (ItemInfo& item : account().items) {
        if (item.itemID != itemID || item.Equiped() || item.Locked()) continue;
        const std::int32_t taken = std::min(quantity, item.qty);
        item.qty -= taken;
        quantity -= taken;
    }
    Require(quantity == 0, Code::NotOwned);
    std::erase_if(account().items, [](const ItemInfo& item) { return item.qty == 0; });
}

// Granting

void Call::Grant(ItemType type, std::int32_t id, std::int32_t quantity) {
    Require(quantity >= 0);
    if (type == ItemType::Goods) {
        GrantWealth(static_cast<WealthType>(id), quantity);
        m_rewards.push_back({.itemID = id, .qty = quantity, .itemType = type});
    } else if (type == ItemType::Char) {
        for (std::int32_t count = 0; count < quantity; ++count)
            GrantMedal(id);
    } else if (type == ItemType::Package) {
        for (const THPackage* entry : tables.Where<THPackage>([id](const THPackage& row) { return row.packID == id; }))
            Grant(entry->itemType, entry->itemValue, entry->itemQty * quantity);
    } else {
        GrantItems(id, quantity);
    }
}

void Call::GrantFor(std::int64_t refNo, ItemType type, std::int32_t id, std::int32_t quantity) {
    const std::size_t first = m_rewards.size();
    Grant(type, id, quantity);
    for (RewardInfo& reward : std::span(m_rewards).subspan(first))
        reward.refNo = refNo;
}

void Call::GrantWealth(WealthType type, std::int64_t amount) {
    LoginAccountInfo& info = account().info;
    const auto add = [amount]<class Number>(Number& balance) { balance += static_cast<Number>(amount); };
    switch (type) {
    case WealthType::Gold:
        return add(info.gold);
    case WealthType::Cash:
        return add(info.cash);
    case WealthType::CashPay:
        return add(info.cashPay);
    case WealthType::PvPCoin:
        return add(info.pvpCoin);
    case WealthType::FriendPoint:
        return add(info.fsPnt);
    case WealthType::Energy:
        return add(info.energy);
    case WealthType::PvPBattery:
        return add(info.pvpBattery);
    case WealthType::SeasonPassPoint:
        return GrantSeasonPoints(*this, static_cast<std::int32_t>(amount));
    case WealthType::SeasonPassChangePoint:
        return add(ProgressInSeason(*this).exchangePoints);
    default:
        throw Refusal{Code::BadRequest};
    }
}

MedalInfo Call::FreshMedal(std::int32_t characterID) {
    const auto& character = RowOf<THCharList>(characterID);
    MedalInfo medal;
    medal.fennikID = characterID;
    medal.rank = medal.bRank = static_cast<std::int32_t>(character.rank);
    medal.lv = 1;
    medal.skills = FirstSkills(tables, character);
    return medal;
}

void Call::GrantMedal(std::int32_t characterID) {
    Account& own = account();
    Require(std::ssize(own.medals) < own.info.maxMedalCnt, Code::MedalsFull);
    MedalInfo& medal = own.medals.emplace_back(FreshMedal(characterID));
    medal.medalNo = ++own.lastSerial;

    const bool isNew = std::ranges::count(own.collectedMedals, characterID) == 0;
    if (isNew) own.collectedMedals.push_back(characterID);
    m_rewards.push_back(
        {.isn = medal.medalNo, .itemID = characterID, .qty = 1, .itemType = ItemType::Char, .newYN = isNew});
}

void Call::GrantItems(std::int32_t itemID, std::int32_t quantity) {
    const auto& kind = RowOf<THItemList>(itemID);
    const std::int32_t fullStack = std::max(1, kind.stackQty);
    Account& own = account();
    const auto takesRoom = [&](const ItemInfo& item) {
        // Parts, furniture and what a medal wears take none.
        return !item.Equiped() && RowOf<THItemList>(item.itemID).inven <= TableEnum::Inven::Etc;
    };
    while (quantity > 0) {
        auto stack = std::ranges::find_if(
            own.items, [&](const ItemInfo& item) { return item.itemID == itemID && item.qty < fullStack; });
        if (stack == own.items.end()) {
            stack =
                own.items.insert(stack, {.isn = ++own.lastSerial, .itemID = itemID, .grade = kind.grade, .opt = {}});
            Require(!takesRoom(*stack) || std::ranges::count_if(own.items, takesRoom) <= own.info.maxInvenCnt,
                    Code::ItemsFull);
        }
        const std::int32_t added = std::min(quantity, fullStack - stack->qty);
        stack->qty += added;
        quantity -= added;
        m_rewards.push_back({.isn = stack->isn, .itemID = itemID, .qty = added, .itemType = kind.itemType});
    }
}

void Call::GrantExperience(std::int64_t amount) {
    LoginAccountInfo& info = account().info;
    info.exp += amount;
    while (const auto* next = tables.Find<THUserLevel>(info.level + 1)) {
        if (info.exp < RowOf<THUserLevel>(info.level).userLevelExp) break;
        ++info.level;
        info.energyMaxCount = next->energyMax;
        info.energy = std::max(info.energy, next->energyMax);
        Count(Goal::COUNT_USER_LEVEL, 1, {{TableEnum::goalValueType::UserLevel, info.level}});
    }
}

// Counting

void Call::Count(Goal goal, std::int32_t amount, std::initializer_list<Fact> facts) {
    for (QuestInfo& quest : account().quests) {
        const auto* row = tables.Find<THQuestList>(quest.qID);
        const auto* rule = row ? tables.Find<THGoalTable>(row->goal) : nullptr;
        if (quest.qst != QuestPlaying || !rule || rule->goalCompleteType != goal) continue;
        if (!Meets(rule->goalValue1Type, row->goalValue1, facts) ||
            !Meets(rule->goalValue2Type, row->goalValue2, facts))
            continue;
        quest.qcnt += std::min(amount, row->goalComplete - quest.qcnt);
        if (quest.qcnt >= row->goalComplete) quest.qst = QuestCleared;
    }
}

// Accounts

UserNo Call::NextUserNo() {
    return ++Of<UserNumbers>(Everybody).last;
}

void Call::DeleteAccount(UserNo user) {
    Remove(user);
    world.sessions.erase(user);
}

const Account* Call::FindAccount(const std::string& playerID, std::int32_t slot) {
    for (const UserNo user : Users())
        if (const Account& each = Of<Account>(user); each.playerID == playerID && each.slot == slot) return &each;
    return nullptr;
}

void Call::MakeAccount(UserNo user, const Kit& kit, const std::string& playerID, std::int32_t slot) {
    m_userNo = user;
    Account& made = account();
    made.playerID = playerID;
    made.slot = slot;
    made.userTag = MakeSecret(8);
    made.info = kit.info;
    made.info.userNo = user;
    // A kit may name a level without the experience that leads to it.
    if (const auto* before = tables.Find<THUserLevel>(made.info.level - 1))
        made.info.exp = std::max<std::int64_t>(made.info.exp, before->userLevelExp);
    made.info.nick = Base64String::FromText(engine::Format(kit.nick, playerID));
    made.info.lastLoginTime = made.info.energyChargeTime = made.info.pvpBatteryChargeTime = now;
    made.pvpPoint = kit.pvpPoint;
    made.quests = kit.quests;
    for (const std::int32_t questID : kit.finishedQuests) {
        if (std::ranges::count(made.quests, questID, &QuestInfo::qID) != 0) continue;
        made.quests.emplace_back().qID = questID;
        made.quests.back().qst = static_cast<std::int32_t>(QuestClearState::Rewarded);
    }
    for (const MedalInfo& wanted : kit.medals) {
        GrantMedal(wanted.fennikID);
        MedalInfo& medal = made.medals.back();
        medal.rank = std::max(medal.rank, wanted.rank);
        // A level beyond its rank has no stats: such a medal would stand in a battle without health.
        medal.lv = std::clamp(wanted.lv, medal.lv, MaxLevelOf(*this, medal));
        medal.exp = wanted.exp;
    }
    for (const ItemInfo& wanted : kit.items) {
        GrantItems(wanted.itemID, wanted.qty);
        if (!wanted.opt.empty()) made.items.back().opt = wanted.opt;
    }
    // Clothes, frames and furniture that need no unlocking are everybody's.
    const auto isFree = [](const auto& row) { return row.unlockType == TableEnum::unlockType::NONE; };
    for (const THPartsTable* part : tables.Where<THPartsTable>(isFree))
        if (tables.Find<THItemList>(part->key)) GrantItems(part->key, 1);
    for (const THLobbyDecoTable* piece : tables.Where<THLobbyDecoTable>(isFree))
        GrantItems(piece->key, 1);
    for (const THUserFrame* frame : tables.Where<THUserFrame>(isFree))
        GrantItems(frame->key, 1);
    for (const THTrophyTable* trophy : tables.Where<THTrophyTable>(isFree))
        GrantItems(trophy->key, 1);
    for (std::size_t index = 0; index < kit.medals.size(); ++index)
        for (const auto slot : {&MedalInfo::eSlot, &MedalInfo::sSlot}) {
            const auto worn = std::ranges::find(made.items, kit.medals[index].*slot, &ItemInfo::itemID);
            if (worn == made.items.end()) continue;
            made.medals.at(index).*slot = worn->isn;
            worn->equipYN = 1;
        }
    m_rewards.clear();

    DeckInfo deck;
    for (std::size_t index = 0; index < std::min(deck.medals.size(), made.medals.size()); ++index)
        deck.medals[index] = made.medals[index].medalNo;
    made.info.titleMedalNo = deck.medals[0];
    using enum TableEnum::StageDeck;
    for (const TableEnum::StageDeck type : {PVE, SyncPVP, AsyncPVP, DefensePVP, Lobby}) {
        deck.deckID = static_cast<std::int32_t>(type);
        made.decks.push_back(deck);
    }
    for (const auto& [className, record] : kit.records.GetMembers())
        Set(user, className, record);
}

// The reply

void Call::WriteChanges(JsonValue& reply) {
    const auto before = Before<Account>(m_userNo);
    const Account& after = account();
    const auto offer = [](JsonValue& object, std::string_view name, JsonValue value) {
        if (const JsonValue* told = object.Find(name); !value.IsNull() && (!told || told->IsNull()))
            object[name] = std::move(value);
    };

    const JsonValue oldBalances = BalancesOf(before.info);
    const JsonValue newBalances = BalancesOf(after.info);
    for (const auto& [name, balance] : newBalances.GetMembers())
        if (balance != *oldBalances.Find(name)) reply[name] = balance;

    auto [medals, goneMedals] = Differences(before.medals, after.medals, &MedalInfo::medalNo);
    offer(reply, "medals", std::move(medals));
    offer(reply, "delMedals", std::move(goneMedals));
    // A purchase of one thing names it as "item"; told twice, it would no longer count as new.
    auto [items, goneItems] = Differences(before.items, after.items, &ItemInfo::isn, reply.Find("item"));
    offer(reply, "items", std::move(items));
    offer(reply, "delEquipItems", std::move(goneItems));
    if (JsonValue quests = Differences(before.quests, after.quests, &QuestInfo::qID).first; !quests.IsNull())
        offer(reply["quest"], "qInfo", std::move(quests));

    if (RecordToJson(Before<SeasonProgress>(m_userNo)) != RecordToJson(Own<SeasonProgress>()))
        offer(reply, "spInfo", RecordToJson(SeasonInfoOf(*this)));

    JsonValue rewards;
    for (const RewardInfo& reward : m_rewards)
        rewards.Add(RecordToJson(reward));
    offer(reply, "rewards", std::move(rewards));
}

} // namespace standin
