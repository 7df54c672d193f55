#include "sample/servers/game/GMEndpoint.h"

#include "devtools/simulation/GMTool.h"
#include "engine/base/NumberParse.h"
#include "engine/content/json/RecordJson.h"
#include "records/stages/QuestData.h"
#include "sample/servers/game/rules/Medals.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/QuestRows.h"

namespace standin {

using namespace game;

namespace {

template <class Request>
Request Read(std::string_view json) {
    Request request;
    Require(static_cast<bool>(engine::FromJsonText(json, request)));
    return request;
}

std::int32_t KeyOf(const std::string& text) {
    return engine::ParseInt32(text).value_or(0);
}

/// The level is the table's last at most.
void SetAccountInfo(Call& call, const GMTool::AccountInfo& wanted) {
    LoginAccountInfo& info = call.account().info;
    info.level = 1;
    while (info.level < wanted.level && call.tables.Find<THUserLevel>(info.level + 1))
        ++info.level;
    const auto* before = call.tables.Find<THUserLevel>(info.level - 1);
    info.exp = std::int64_t{wanted.exp} + (before ? before->userLevelExp : 0);
    info.cash = wanted.cash;
    info.cashPay = wanted.cashPay;
    info.gold = wanted.gold;
    info.energy = wanted.energy;
    info.energyMaxCount = wanted.energyMaxCount;
    info.pvpBattery = wanted.pvpBattery;
    info.pvpMaxBattery = wanted.pvpMaxBattery;
    info.fsPnt = wanted.friendshipPoint;
    info.pvpCoin = wanted.pvpCoin;
    // The tool sends its own present, in a zone that it doesn't name.
    info.energyChargeTime = info.pvpBatteryChargeTime = call.now;
}

void DeleteMedals(Account& account) {
    account.medals.clear();
    account.info.titleMedalNo = 0;
    for (DeckInfo& deck : account.decks)
        std::ranges::fill(deck.medals, 0);
    for (ItemInfo& item : account.items)
        item.equipYN = 0;
}

/// Clothes, frames and furniture stay: the avatar and the garden are made of them.
void DeleteItems(Call& call) {
    std::erase_if(call.account().items, [&](const ItemInfo& item) {
        return call.RowOf<THItemList>(item.itemID).inven <= TableEnum::Inven::Etc;
    });
    for (MedalInfo& medal : call.account().medals)
        medal.eSlot = medal.sSlot = 0;
}

/// For a `GMTool::Medal` or a `GMTool::MedalUpdate`.
void SetGrowth(const Call& call, MedalInfo& medal, const auto& wanted) {
    medal.rank = wanted.rank;
    medal.lv = wanted.lv;
    medal.skills = wanted.skills;
    Require(medal.lv >= 1 && medal.lv <= MaxLevelOf(call, medal));
    medal.exp = static_cast<std::int32_t>(ExperienceOfLevel(call, medal) * std::clamp(wanted.expPer, 0, 99) / 100);
}

void AddMedals(Call& call, const std::vector<GMTool::Medal>& medals) {
    Account& account = call.account();
    for (const GMTool::Medal& wanted : medals)
        for (std::int32_t count = 0; count < wanted.cnt; ++count) {
            call.Grant(TableEnum::ItemType::Char, KeyOf(wanted.charID), 1);
            SetGrowth(call, account.medals.back(), wanted);
        }
    if (account.info.titleMedalNo != 0 || account.medals.empty()) return;
    // An account that had no medal begins again as a new one does.
    account.info.titleMedalNo = account.medals.front().medalNo;
    for (DeckInfo& deck : account.decks)
        for (std::size_t slot = 0; slot < std::min(deck.medals.size(), account.medals.size()); ++slot)
            deck.medals[slot] = account.medals[slot].medalNo;
}

void UpdateMedal(Call& call, const GMTool::MedalUpdate& wanted) {
    MedalInfo& medal = call.Medal(engine::ParseInt64(wanted.medalNo).value_or(0));
    SetGrowth(call, medal, wanted);
    medal.skillp = wanted.skillPnt;
    medal.lockYN = wanted.lockYN;
}

void AddItem(Call& call, const GMTool::Item& wanted) {
    const auto& kind = call.RowOf<THItemList>(KeyOf(wanted.itemID));
    const std::int64_t lastBefore = call.account().lastSerial;
    call.Grant(kind.itemType, kind.key, wanted.itemQty);
    for (ItemInfo& item : call.account().items)
        if (item.isn > lastBefore) item.opt = wanted.opt;
}

void ClearMainQuests(Call& call) {
    Account& account = call.account();
    for (const THQuestList* row : call.tables.All<THQuestList>()) {
        if (row->questType != TableEnum::QuestType::Main_Quest) continue;
        std::erase_if(account.quests, [&](const QuestInfo& quest) { return quest.qID == row->key; });
        QuestInfo& quest = account.quests.emplace_back();
        quest.qID = row->key;
        quest.qcnt = row->goalComplete;
        quest.qst = static_cast<std::int32_t>(QuestClearState::Rewarded);
        account.info.lastMainQuestID = row->key;
    }
}

} // namespace

void CarryOutForGM(Call& call, std::string_view json) {
    // Nothing names the kind of a request: each member that is there is carried out.
    const auto setting = Read<GMTool::RequestAccountSetting>(json);
    const UserNo user = engine::ParseInt64(setting.userNo).value_or(Everybody);
    Require(user != Everybody && call.Users().contains(user), Code::NoSuchAccount);
    Require(setting.rewardYN == 0);
    call.ActAs(user);

    if (setting.accountInfo) SetAccountInfo(call, *setting.accountInfo);
    if (setting.medalDeleteAll != 0) DeleteMedals(call.account());
    if (setting.itemDeleteAll != 0) DeleteItems(call);
    AddMedals(call, setting.medalAdd);
    if (setting.qID != 0) ClearMainQuests(call);
    if (const auto update = Read<GMTool::RequestMedalUpgrade>(json).medalUpdate) UpdateMedal(call, *update);
    for (const GMTool::Item& item : Read<GMTool::RequestAddEquip>(json).itemAdd)
        AddItem(call, item);
}

} // namespace standin
