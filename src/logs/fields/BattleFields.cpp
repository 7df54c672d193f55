// The fields of the deck, of a battle and of the other players in it.
#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/MABattleLog.h"
#include "core/CommonConst.h"
#include "engine/base/Log.h"
#include "logs/ZTLogBuilder.h"
#include "records/RecordLists.h"
#include "records/server/ListForms.h"
#include "records/server/PvpRecords.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"

namespace game {

namespace {

// Tied to the size of the battle deck, so a change there also changes how many slots the logs
// have.
constexpr std::size_t LoggedSlots = BattleDeckTF::deckCount;

/// Not for an empty slot, nor for a medal that a friend has lent.
bool IsOwnMedal(const unique::id& id) {
    // The second test builds an id from the number alone. An id that carries anything besides that
    // number does not equal it, and so is not taken for the player's own.
    return QZMedal::IsValidUniqueID(id) && id == unique::id::Create(id.osn);
}

} // namespace

// The deck

std::vector<unique::id> ZTLogBuilder::CurrentDeck() {
    const engine::Ref<DeckTF> decks = FindHolder<DeckTF>();
    // Without a deck holder the result is an empty deck, so callers can loop over it without a
    // check of their own.
    return decks ? decks->GetCurrentDeck() : DeckTF::Deck();
}

std::shared_ptr<MedalInfo> ZTLogBuilder::FindRewardInfo(const RecordList<MedalInfo>& datas, const unique::id& medal) {
    // Records are matched by number alone, so without the ownership test a lent medal could pick
    // up the record of one of the player's own medals with the same number.
    return IsOwnMedal(medal) ? FindRecord(datas, medal.osn, &MedalInfo::medalNo) : nullptr;
}

// Writes one value to all slots as a starting point. Callers then write the used slots again under
// the same keys, which relies on the later AddToMap replacing the earlier value.
ZTLogBuilder& ZTLogBuilder::FillSlots(std::string_view suffix, std::int32_t value) {
    for (std::size_t index = 0; index < LoggedSlots; ++index)
        AddToMap(SlotKey(index, suffix), value);
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckInfo(Ids deck) {
    // Runs over the fixed number of slots, not over the deck, so a short or empty deck still fills
    // all the keys. With two medals in the deck, the slots from index 2 on get the empty details.
    for (std::size_t index = 0; index < LoggedSlots; ++index) {
        if (const engine::Ref<QZMedal> medal = index < deck.size() ? GetQZMedal(deck[index]) : nullptr)
            AddMedalDetail(SlotKey(index), medal);
        else
            AddEmptyMedalDetail(SlotKey(index));
    }
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckInfo(const RecordList<MedalInfo>& medals) {
    const std::vector<unique::id> deck = CurrentDeck();
    // With no deck or no records there is nothing to merge, and the plain form above does the
    // work.
    if (deck.empty() || !medals.IsPresent()) return AddMyDeckInfo(deck);
    for (std::size_t index = 0; index < deck.size(); ++index) {
        // A record from the reply comes first because it has the medal as it is after the battle;
        // a medal the reply does not mention is taken from the inventory.
        if (const std::shared_ptr<MedalInfo> record = FindRewardInfo(medals, deck[index])) {
            AddMedalDetail(SlotKey(index), record);
        } else if (const engine::Ref<QZMedal> medal = GetQZMedal(deck[index])) {
            AddMedalDetail(SlotKey(index), medal);
        } else {
            // An empty slot or a lent medal may well have no entry here and passes quietly. An own
            // medal that is missing is reported as an error, and the slot is still written as
            // empty.
            if (IsOwnMedal(deck[index])) engine::Log::Error("[Log] Medal is null!!");
            AddEmptyMedalDetail(SlotKey(index));
        }
    }
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckInfoSimple() {
    // The empty values have to go in first, or they would overwrite the ids written below.
    AddEmptyMyDeckInfoSimple();
    const std::vector<unique::id> deck = CurrentDeck();
    for (std::size_t index = 0; index < deck.size(); ++index)
        if (const engine::Ref<QZMedal> medal = GetQZMedal(deck[index]))
            AddToMap(SlotKey(index, "_ID"), medal->charListTableID());
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckHpInfo() {
    // Slots without a medal stay at 0 here, while the form below starts from full health.
    FillSlots("_HP", 0);
    const std::vector<unique::id> deck = CurrentDeck();
    for (std::size_t index = 0; index < deck.size(); ++index)
        if (const engine::Ref<QZMedal> medal = GetQZMedal(deck[index]))
            AddToMap(SlotKey(index, "_HP"), medal->remainHpRatio);
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckHpInfo(std::string_view hpInfo) {
    // Medals missing from the text count as unhurt. If it pairs medal 12 with 40, the slot of
    // medal 12 gets 40 and the other slots keep MedalRemainHPMax.
    FillSlots("_HP", CommonConst::MedalRemainHPMax);
    const std::vector<ListForms::NumberPair> pairs = ListForms::ReadPairList(hpInfo);
    const std::vector<unique::id> deck = CurrentDeck();
    for (std::size_t index = 0; index < deck.size(); ++index)
        if (const auto pair = std::ranges::find(pairs, deck[index].osn, &ListForms::NumberPair::first);
            pair != pairs.end())
            AddToMap(SlotKey(index, "_HP"), static_cast<std::int32_t>(pair->second));
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMyDeckGetExp(const RecordList<MedalInfo>& medals) {
    if (!medals.IsPresent()) return AddEmptyMyDeckGetExp();
    const std::vector<unique::id> deck = CurrentDeck();
    for (std::size_t index = 0; index < deck.size(); ++index) {
        const std::shared_ptr<MedalInfo> after = FindRewardInfo(medals, deck[index]);
        const engine::Ref<QZMedal> before = GetQZMedal(deck[index]);
        // The inventory's medal has all its experience, and a record only that within its level.
        const std::int64_t gain =
            before && after
                ? Rise(before->exp(), QZMedal::GetAccumulatedExp(after->fennikID, after->rank, after->lv, after->exp))
                : 0;
        AddToMap(SlotKey(index, "_GetExp"), static_cast<std::int32_t>(gain));
    }
    return *this;
}

// The battle

ZTLogBuilder& ZTLogBuilder::AddGameModeInfo(std::int32_t stageID) {
    const THStageList* stage = GTableMng::Instance().Key2Item<THStageList>(stageID);
    // For a stage that is not in the table neither key is written.
    if (!stage) return *this;
    return AddToMap("GameMode", stage->stageType).AddToMap("MultiPlay", StageTF::IsMultiPlay(stage->stageType));
}

ZTLogBuilder& ZTLogBuilder::AddBattleInfo() {
    const BattleRuleTF& rule = Holder<BattleRuleTF>();
    AddToMap("PlayTime", rule.requestClearTime())
        .AddToMap("TagCount", rule.tagSkillCount)
        .AddToMap("KillCount", rule.killedOpponents.Count())
        .AddToMap("StageWave", rule.currentPhase())
        .AddToMap("Rebirth", rule.reviveStageCount());

    // Summed over the medals whose actor is found below: deaths of 1, 0 and 2 give a DeathCount of
    // 3.
    std::int32_t deathCount = 0;
    const std::vector<unique::id> deck = CurrentDeck();
    for (std::size_t index = 0; index < deck.size(); ++index) {
        if (!GetQZMedal(deck[index])) continue;
        // The counters live on the battle actors, so this has to be called while they still exist.
        const engine::Ref<QZActor> actor = QZActor::Search(deck[index]);
        // A medal in the deck should have an actor. If it has none, the error names the slot, its
        // fields are left out and the remaining slots are still written.
        if (!actor) {
            engine::Log::Error("[Simulation] playerDeck 엑터가 없다." + std::to_string(index));
            continue;
        }
        const BattleCounters& counters = *actor->battleLogBase();
        AddToMap(SlotKey(index, "_Down"), counters.deathCount)
            .AddToMap(SlotKey(index, "_Revive"), counters.reviveCount)
            .AddToMap(SlotKey(index, "_ChangeCount"), counters.battleEntryCount)
            .AddToMap(SlotKey(index, "_RestCount"), counters.restCount)
            .AddToMap(SlotKey(index, "_Playtime"), rule.GetActorActiveTime(deck[index]))
            .AddToMap(SlotKey(index, "_TotalGiveDmg"), counters.totalGiveDamage)
            .AddToMap(SlotKey(index, "_TotalRecvDmg"), counters.totalRecvDamage)
            .AddToMap(SlotKey(index, "_TotalGiveHeal"), counters.totalGiveHeal)
            .AddToMap(SlotKey(index, "_TotalRecvHeal"), counters.totalRecvHeal)
            .AddToMap(SlotKey(index, "_TotalSkillCnt"), counters.totalSkillUseCount)
            .AddToMap(SlotKey(index, "_ActiveDmg"), counters.activeSkillTotalDamage)
            .AddToMap(SlotKey(index, "_ActiveCnt"), counters.activeSkillUseCount);
        deathCount += counters.deathCount;
    }
    return AddToMap("DeathCount", deathCount);
}

ZTLogBuilder& ZTLogBuilder::AddBattleResult(std::int32_t result) {
    // 0 is logged as S, 2 and 3 as D, and any other value, 1 included, as F.
    const bool isDraw = result == 2 || result == 3; // the second is one that counts as a failure
    return AddToMap("Result", result == 0 ? "S" : isDraw ? "D" : "F");
}

// The other players

ZTLogBuilder& ZTLogBuilder::AddBuddyInfo(std::int64_t userNo) {
    // User number 0 means that no friend took part. StageTF is needed only past this point, to
    // tell which slot the friend had.
    if (userNo == 0) return AddEmptyBuddyInfo();
    return AddToMap("Buddy", userNo).AddToMap("BuddySlot", stageTF()->FriendDeckIndex());
}

ZTLogBuilder& ZTLogBuilder::AddPVPUser(std::int64_t userNo) {
    // No opponent is written as an empty text, not as the number 0, so the field holds either a
    // text or a number.
    return userNo == 0 ? AddToMap("PvpUser", "") : AddToMap("PvpUser", userNo);
}

ZTLogBuilder& ZTLogBuilder::AddPVPInfo(Record<PVPUserRank> pvpUserRank) {
    // A missing record gives 0 in the three fields, so the keys are there in either case.
    return AddToMap("PvpRank", pvpUserRank ? pvpUserRank->rank : 0)
        .AddToMap("PvpPoint", pvpUserRank ? pvpUserRank->point : 0)
        .AddToMap("PvpTier", pvpUserRank ? pvpUserRank->tier : 0);
}

ZTLogBuilder& ZTLogBuilder::AddPVPUserPlay(Record<PVPUserPlay> pvpUserPlay) {
    return AddToMap("PvpWinCon", pvpUserPlay ? pvpUserPlay->winStreakCnt : 0);
}

} // namespace game
