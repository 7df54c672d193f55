/*
 * Fills the records of characters, medals and live medals. A live medal's `Set` passes its data to
 * the one for medal data, which sets the character by its table id and ends in the base record's
 * id. The medal layers store their own source only after the step below has succeeded. A medal
 * that doesn't exist yet gets data built from its character's row.
 */
#include "records/medals/MedalData.h"

#include "engine/base/Log.h"
#include "records/server/UserRecords.h"
#include "records/server/WealthRecords.h"
#include "state/inventory/InvenTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/SkillRows.h"

namespace game {

// CharacterData

bool CharacterData::Set(const THCharList* row, unique::id uniqueID, std::int32_t quantity) {
    if (!row) return Refuse();
    m_charListItem = row;
    SetQuantity(quantity);
    Set(TableEnum::ItemType::Char, row->key, uniqueID);
    return true;
}

bool CharacterData::SetCharacterID(std::int32_t characterID, const unique::id& uniqueID, std::int32_t quantity) {
    // Stored before the check, so a failed lookup also drops the former row. Ids up to `NO_ID` are
    // refused without a warning.
    m_charListItem = GTableMng::Instance().Key2Item<THCharList>(characterID);
    if (!m_charListItem && characterID > NO_ID)
        engine::Log::Warning("The table of characters has no row " + std::to_string(characterID));
    return Set(m_charListItem, uniqueID, quantity);
}

bool CharacterData::SetCharacterID(const RewardInfo& reward) {
    return SetCharacterID(reward.itemID);
}

// MedalData

const THCharSkill* MedalData::GetCharSkillItem(std::int32_t skillGroupID, std::int32_t index, std::int32_t level) {
    for (const THCharSkill* skill : GTableMng::Instance().Value2Items<THCharSkill>("skillGroupID", skillGroupID))
        if (static_cast<std::int32_t>(skill->skillType) == index && skill->skillLevel == level) return skill;
    return nullptr;
}

void MedalData::SetNewState(NewState state) {
    // The data is shared, so the new state shows in whatever else holds it.
    if (m_medal) m_medal->newState = state;
}

bool MedalData::Set(std::shared_ptr<QZMedalData> data, const unique::id& uniqueID) {
    if (!data) return Refuse();
    if (!SetCharacterID(data->charListTableID, uniqueID)) return false;
    m_medal = std::move(data);
    return true;
}

bool MedalData::Set(std::int32_t characterID, std::int32_t level, std::int32_t maxLevel, std::int32_t rank,
                    const unique::id& uniqueID) {
    // The order matters: `SetMedalData` needs the row that `SetCharacterID` stores.
    return SetCharacterID(characterID, uniqueID) && SetMedalData(characterID, level, maxLevel, rank);
}

bool MedalData::Set(const THRewardList& row) {
    // Level 1 at the character's own rank; the row's value is the character's id.
    return Set(row.itemValue, 1, 0, 0);
}

bool MedalData::Set(const RewardInfo& reward) {
    const unique::id uniqueID = unique::id::Create(reward.isn);
    const engine::Ref<MedalInven> inventory = InvenTF::Medals();
    // Only a positive number is searched for. If no owned medal is found, the record shows a new
    // one of level 1.
    const engine::Ref<QZMedal> owned = inventory && reward.isn > 0 ? inventory->Search(uniqueID) : nullptr;
    return owned ? Set(owned->data(), uniqueID) : Set(reward.itemID, 1, 0, 0, uniqueID);
}

bool MedalData::Set(const std::shared_ptr<CharacterData>& character) {
    if (!character) return Refuse();
    // `CharacterID()` is this record's own, set by the call before it. The unique id and quantity
    // of the source aren't taken over.
    return Set(character->CharListItem()) && SetMedalData(CharacterID(), 1, 0, 0);
}

bool MedalData::SetMedalData(std::int32_t characterID, std::int32_t level, std::int32_t maxLevel,
                             std::int32_t curRank) {
    const THCharList* row = CharListItem();
    if (!row) return false;
    // Makes a new object, so that data shared with a live medal or another record stays as it is.
    m_medal = std::make_shared<QZMedalData>();
    m_medal->charListTableID = characterID;
    m_medal->level = level;
    m_medal->maxLevel = maxLevel;
    m_medal->baseRank = static_cast<std::int32_t>(row->rank);
    // With a base rank of 3, a `curRank` of 0 gives 3 and one of 5 gives 5.
    m_medal->curRank = curRank != 0 ? curRank : m_medal->baseRank;
    using enum TableEnum::SkillType;
    // Fills four places in a fixed order, with 0 for a missing skill, so that a place always
    // stands for the same type.
    for (const TableEnum::SkillType type : {Normal, Active, Tag, Passive}) {
        const THCharSkill* skill = GetCharSkillItem(row->skillGroupID, static_cast<std::int32_t>(type), 1);
        m_medal->skills.push_back(skill ? skill->key : 0);
    }
    return true;
}

// The records of live medals

bool LiveMedalData::HasItem() const {
    // Compares the data that the live medal holds now with the data taken when the record was set.
    return m_liveMedal && m_liveMedal->data() == Medal() && MedalData::HasItem();
}

bool LiveMedalData::Set(engine::Ref<game::QZMedal> medal) {
    if (!medal) return Refuse();
    if (!Set(medal->data(), medal->uniqueID())) return false;
    m_liveMedal = medal;
    return true;
}

bool MyMedalData::SetUniqueID(const unique::id& uniqueID) {
    return Set(game::QZMedal::Search(uniqueID));
}

TableEnum::LockState_Test MyMedalData::lockStates() const {
    // Without a live medal the set of locks is empty.
    return static_cast<TableEnum::LockState_Test>(MyMedal() ? MyMedal()->GetLockStatesFlag() : 0);
}

bool MyMedalData::ShowMaximumLevelIcon() const {
    const engine::Ref<MedalInven> inventory = InvenTF::Medals();
    return inventory && inventory->NotUsedMaxinumLevel() && MyMedal() && MyMedal()->IsMaxLevel();
}

bool MyMedalDataWithExtra::Set(const engine::Ref<game::QZMedal>& medal, std::optional<LastMedalInfo> info,
                               std::int32_t baseExp) {
    if (!Set(medal)) return false;
    // The former state is optional: without it the medal alone is set, and `updateExp()` keeps
    // what it had.
    if (!info) return true;
    m_info = info;
    m_baseExp = baseExp;
    return SetUpdateExp();
}

bool MyMedalDataWithExtra::SetUpdateExp() {
    const engine::Ref<game::QZMedal> medal = MyMedal();
    if (!medal || !m_info) return false;
    // The live medal gives the final values. With 100 experience before and a base of 50, `exp` is
    // 150, while `expWithExtra` is whatever the medal now holds.
    m_updateExp = {.characterID = medal->charListTableID(),
                   .rank = medal->curRank(),
                   .level = medal->level(),
                   .exp = m_info->exp + m_baseExp,
                   .expWithExtra = medal->exp(),
                   .prevExp = m_info->exp,
                   .prevLevel = m_info->level};
    return true;
}

bool FriendMedalData::Set(std::shared_ptr<FriendInfo> friendInfo, bool isSystem) {
    if (!friendInfo || !friendInfo->medal) return Refuse();
    const MedalInfo& medal = *friendInfo->medal;
    // The unique id pairs the friend's number with the medal's.
    if (!Set(std::make_shared<QZMedalData>(medal), unique::id(friendInfo->userNo, medal.medalNo))) return false;
    m_equipIsn = {friendInfo->userNo, medal.eSlot};
    // Must follow the `Set` above, which gives this record the unique id searched for.
    m_liveMedal = game::QZMedal::Search(UniqueID());
    // Moved only now, because the lines above still read through `friendInfo`.
    m_friendInfo = std::move(friendInfo);
    IsSystem = isSystem;
    return true;
}

} // namespace game
