/*
 * Builds live medals on pooled objects from server records, finds them again, and answers
 * questions about rank, level, locks and skills. Both forms of Create end in the one Initialize,
 * which copies the record into fields and shared data, derives experience and level cap, and links
 * the worn items back to the medal. The searches walk the shared list of registered medals, so
 * they depend on the id that Initialize sets and Remove releases.
 */
#include "state/inventory/QZMedal.h"

#include "battle/actors/QZActorFormula.h"
#include "battle/skills/MASkillBase.h"
#include "core/util/GameConfig.h"
#include "records/server/InventoryRecords.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/PooledHost.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/SkillRows.h"

namespace game {

CLASS_TABLE(QZMedal)

namespace {

// Indexed by rank minus LowestRank, so the letters must stand in the order of the enum, from E up
// to S.
constexpr std::string_view RankLetters = "EDCBAS";
constexpr auto LowestRank = static_cast<std::int32_t>(TableEnum::RANK::E_Rank);
constexpr auto HighestRank = static_cast<std::int32_t>(TableEnum::RANK::S_Rank);

// The member pointer chooses which slot is compared, so equipment and souls share one search. The
// zero id stands for no item and has no wearer. Entries of the list may be absent, hence the check
// before the slot is read.
engine::Ref<QZMedal> FindWearer(unique::id QZMedal::* slot, const unique::id& item) {
    if (item == unique::id::zero) return nullptr;
    for (const engine::Ref<QZMedal>& medal : Association<QZMedal>::listObject)
        if (const QZMedal* live = medal.Get(); live && live->*slot == item) return medal;
    return nullptr;
}

} // namespace

void QZMedal::OnCreate() {
    ComponentEx::OnCreate();
    m_data = std::make_shared<Data>(); // cells may still show that of the object's last use
    m_itemBase = GetComponent<MIBase>();
}

void QZMedal::OnDestroy() {
    ReleaseID();
    ComponentEx::OnDestroy();
}

engine::Ref<QZMedal> QZMedal::Create(std::int64_t usn, const MedalInfo& medalInfo, bool isNew) {
    // Full health is requested because the pooled object may still carry the ratio of its last
    // use.
    return CreateOnPooledHost<QZMedal>(usn, medalInfo, isNew, RemainHp::Full);
}

engine::Ref<QZMedal> QZMedal::Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t charListTableID,
                                     std::int32_t level, std::int32_t exp, std::int32_t curRank,
                                     const std::vector<std::int32_t>& skillList, std::int32_t totalSkillPoint,
                                     std::int64_t equipIsn, std::int64_t soulIsn, bool locked,
                                     std::string_view customizedName, bool isNew) {
    // Packs loose values into a server record so that there is a single way to fill a medal.
    // Skills and name are encoded here because Initialize decodes them. The exp is that within the
    // current level, as in a record.
    const MedalInfo described{.medalNo = uniqueID,
                              .fennikID = charListTableID,
                              .rank = curRank,
                              .lv = level,
                              .exp = exp,
                              .lockYN = locked,
                              .eSlot = equipIsn,
                              .sSlot = soulIsn,
                              .skills = ListForms::DottedNumbers(skillList),
                              .skillp = totalSkillPoint,
                              .fennikNick = Base64String::FromText(customizedName)};
    return Create(usn, described, isNew);
}

bool QZMedal::Initialize(std::int64_t usn, const MedalInfo& medalInfo, bool isNew, RemainHp remainHp) {
    const THCharList* row = GTableMng::Instance().Key2Item<THCharList>(medalInfo.fennikID);
    // Nothing has been written yet, so a refused record leaves the medal as it was.
    if (!row) return false;

    const unique::id id(usn, medalInfo.medalNo);
    SetUniqueID(id);
    equipIsn = {usn, medalInfo.eSlot};
    soulIsn = {usn, medalInfo.sSlot};
    locked = medalInfo.locked();
    position = row->type;
    // With another RemainHp the ratio stays as it is, so a medal can be filled again without being
    // healed.
    if (remainHp == RemainHp::Full) remainHpRatio = CommonConst::MedalRemainHPMax;

    Data& data = *m_data;
    data.charListTableID = medalInfo.fennikID;
    data.level = medalInfo.lv;
    // The marker for unknown experience must pass through untouched, since adding the earlier
    // levels would make it look like a real amount.
    data.exp = medalInfo.exp == UnknownExp
                   ? UnknownExp
                   : GetAccumulatedExp(medalInfo.fennikID, medalInfo.rank, medalInfo.lv, medalInfo.exp);
    data.skills = ListForms::ReadDottedNumbers(medalInfo.skills);
    data.totalSkillPoint = medalInfo.skillp;
    data.baseRank = static_cast<std::int32_t>(row->rank);
    // A medal never ranks below its table row: with base rank 3, a record that says 2 gives 3. The
    // level cap on the next line depends on this result.
    data.curRank = std::max(data.baseRank, medalInfo.rank);
    data.maxLevel = GetMaxLevel(data.curRank);
    data.customizedName = medalInfo.fennikNick.Get();
    data.portraitName = row->portraitName;
    data.limitedType = row->limitedType;
    data.newState = isNew ? NewState::New : NewState::Old;

    // Items that are already live learn their wearer here. One that is created later looks for its
    // medal in its own Initialize.
    for (const unique::id& worn : {equipIsn, soulIsn})
        if (const engine::Ref<QZItem> item = QZItem::Search(worn)) item->assignedMedalNo = id;
    return true;
}

void QZMedal::Remove(const engine::Ref<QZMedal>& medal) {
    if (!medal) return;
    medal->ReleaseID(); // the pool takes an object back only after its first frame
    SundriesFunc::DestroyImmediate(&medal->Owner());
}

std::vector<engine::Ref<QZMedal>> QZMedal::SearchByCharID(std::int32_t charListTableID) {
    std::vector<engine::Ref<QZMedal>> found;
    for (const engine::Ref<QZMedal>& medal : Association<QZMedal>::listObject)
        if (medal && medal->charListTableID() == charListTableID) found.push_back(medal);
    return found;
}

engine::Ref<QZMedal> QZMedal::SearchByEquipISN(const unique::id& equipIsn) {
    return FindWearer(&QZMedal::equipIsn, equipIsn);
}

engine::Ref<QZMedal> QZMedal::SearchBySoulISN(const unique::id& soulIsn) {
    return FindWearer(&QZMedal::soulIsn, soulIsn);
}

std::int32_t QZMedal::GetMaxLevel(std::int32_t rank) {
    const std::string letter = GetRankString(rank);
    // The config key is built from the letter, such as CHAR_A_RANK_MAX_LEVEL. A rank out of range
    // has no letter and gets a cap of 0.
    return letter.empty() ? 0 : SundriesFunc::GetGameConfigInt("CHAR_" + letter + "_RANK_MAX_LEVEL");
}

std::string QZMedal::GetRankString(std::int32_t rank) {
    if (rank < LowestRank || rank > HighestRank) return {};
    // The braces make a string of one character. A rank three above the lowest gives "B".
    return {RankLetters[static_cast<std::size_t>(rank - LowestRank)]};
}

std::int32_t QZMedal::GetAccumulatedExp(std::int32_t charListID, std::int32_t rank, std::int32_t level,
                                        std::int32_t curExp) {
    // At level 5 with 40 points, this is the total that the formula gives for level 4, plus 40.
    // From level 0 down nothing is added. The sum is made in 64 bits and clamped, so it can't wrap
    // around.
    const std::int64_t before = level > 0 ? QZActorFormula::GetAccumulatedEXP(charListID, rank, level - 1) : 0;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(before + curExp, INT32_MIN, INT32_MAX));
}

std::int32_t QZMedal::SetRevisedData(std::int32_t revisedlevel) {
    m_data->revisedlevel = revisedlevel;
    m_data->revisedRank = curRank();
    // A revised level within the medal's own cap keeps its current rank.
    if (maxLevel() >= revisedlevel) return revisedlevel;
    for (std::int32_t rank = LowestRank; rank <= HighestRank; ++rank)
        if (GetMaxLevel(rank) >= level()) m_data->revisedRank = rank;
    return revisedlevel;
}

void QZMedal::ClearRevisedData() {
    // Revised values equal to the medal's own mean that no revision applies.
    m_data->revisedlevel = level();
    m_data->revisedRank = curRank();
}

std::int32_t QZMedal::GetLockStatesFlag() const {
    using enum TableEnum::LockState_Test;
    const engine::Ref<MedalInven> inventory = InvenTF::Medals();
    const engine::Ref<DeckTF> decks = FindHolder<DeckTF>();
    // Each state is a separate bit, so several can hold at once. A missing inventory or deck
    // holder simply leaves its bits at 0.
    const auto bit = [](TableEnum::LockState_Test state, bool holds) {
        return holds ? static_cast<std::int32_t>(state) : 0;
    };
    // The representative is kept as a bare number without the user's part, so it is compared with
    // osn alone.
    return bit(Represent, inventory && inventory->representativeMedalNo() == uniqueID().osn) | bit(Locked, locked) |
           bit(LobbyDeck, decks && decks->GetLobbyDeckHelper()->HasSaved(uniqueID())) |
           bit(PVPDefenceDeck, decks && decks->GetDefenceDeckHelper()->HasSaved(uniqueID()));
}

std::vector<std::int32_t> QZMedal::GetSkillLevelArray() const {
    return MASkillBase::GetSkillLevelArray(skills());
}

bool QZMedal::IsMaxSkillLevel() const {
    const GTableMng& tables = GTableMng::Instance();
    const THCharList* row = tables.Key2Item<THCharList>(charListTableID());
    // Without a table row there is nothing to raise, so the medal counts as finished.
    if (!row) return true;
    const std::vector<std::int32_t> levels = GetSkillLevelArray();
    const auto isAboveOwn = [&levels](const THCharSkill* skill) {
        const auto slot = static_cast<std::size_t>(skill->skillType);
        // A negative skillType becomes a huge value in the cast and is dropped here along with
        // those beyond Tag, before it can index the array.
        if (slot > static_cast<std::size_t>(TableEnum::SkillType::Tag) || slot >= levels.size()) return false;
        // A slot at level 0 doesn't count as unfinished. With levels 3 and 0, a row of level 4 for
        // the first slot means there is more to gain, while rows for the second change nothing.
        return levels[slot] >= 1 && skill->skillLevel > levels[slot];
    };
    return std::ranges::none_of(tables.Value2Items<THCharSkill>("skillGroupID", row->skillGroupID), isAboveOwn);
}

} // namespace game
