/// One live medal: the player's, a friend's, or one of a battle's decks. Anyone finds it by its id.
///
/// Its object is pooled. A reference that is kept beyond its removal may come to name another medal: keep the id.
#pragma once

#include "core/CommonConst.h"
#include "records/Association.h"
#include "records/medals/OwnedData.h"
#include "state/inventory/MIBase.h"

namespace game {

struct MedalInfo;

class QZMedal : public ComponentEx, public IAssociation<QZMedal>, public INewState {
    ENGINE_CLASS(QZMedal, ComponentEx)

public:
    using Data = QZMedalData;
    /// In place of the experience within the level.
    static constexpr std::int32_t UnknownExp = -1;
    enum class RemainHp { Kept, Full };

    // Absent for a character that the table doesn't have.

    static engine::Ref<QZMedal> Create(std::int64_t usn, const MedalInfo& medalInfo, bool isNew);
    /// Makes a medal that no server has told of, as those of a stage's opponents.
    static engine::Ref<QZMedal> Create(std::int64_t usn, std::int64_t uniqueID, std::int32_t charListTableID,
                                       std::int32_t level, std::int32_t exp, std::int32_t curRank,
                                       const std::vector<std::int32_t>& skillList, std::int32_t totalSkillPoint,
                                       std::int64_t equipIsn, std::int64_t soulIsn, bool locked,
                                       std::string_view customizedName, bool isNew);
    bool Initialize(std::int64_t usn, const MedalInfo& medalInfo, bool isNew, RemainHp remainHp);
    /// Its id is free at once.
    static void Remove(const engine::Ref<QZMedal>& medal);
    static void Remove(const unique::id& uniqueID) { Remove(Search(uniqueID)); }

    // Among all live medals, in the order of their registration.

    static engine::Ref<QZMedal> Search(const unique::id& uniqueID) { return Association<QZMedal>::Search(uniqueID); }
    static std::vector<engine::Ref<QZMedal>> SearchByCharID(std::int32_t charListTableID);
    static engine::Ref<QZMedal> SearchByEquipISN(const unique::id& equipIsn);
    static engine::Ref<QZMedal> SearchBySoulISN(const unique::id& soulIsn);

    static bool IsValidUniqueID(const unique::id& uniqueID) { return uniqueID != unique::id::zero; }
    static bool IsQZMedalType(TableEnum::ItemType itemType) { return itemType == TableEnum::ItemType::Char; }
    /// 0 for a number that is no rank.
    static std::int32_t GetMaxLevel(std::int32_t rank);
    /// "E" to "S"; empty for a number that is no rank.
    static std::string GetRankString(std::int32_t rank);
    /// All experience of a medal that has `curExp` within its level.
    static std::int32_t GetAccumulatedExp(std::int32_t charListID, std::int32_t rank, std::int32_t level,
                                          std::int32_t curExp);

    const engine::Ref<MIBase>& itemBase() const { return m_itemBase; }
    /// Never null. The values below are changed through it.
    const std::shared_ptr<Data>& data() const { return m_data; }
    std::int32_t charListTableID() const { return m_data->charListTableID; }
    std::int32_t level() const { return m_data->level; }
    std::int32_t revisedlevel() const { return m_data->revisedlevel; }
    std::int32_t maxLevel() const { return m_data->maxLevel; }
    std::int32_t curRank() const { return m_data->curRank; }
    std::int32_t revisedRank() const { return m_data->revisedRank; }
    std::int32_t baseRank() const { return m_data->baseRank; }
    std::int32_t exp() const { return m_data->exp; }
    const std::string& customizedName() const { return m_data->customizedName; }
    const std::string& portraitName() const { return m_data->portraitName; }
    TableEnum::limitedType limitedType() const { return m_data->limitedType; }
    const std::vector<std::int32_t>& skills() const { return m_data->skills; }
    std::int32_t totalSkillPoint() const { return m_data->totalSkillPoint; }
    NewState newState() const override { return m_data->newState; }
    void SetNewState(NewState state) override { m_data->newState = state; }

    /// For a stage that fixes the level of the deck. Gives that level back.
    std::int32_t SetRevisedData(std::int32_t revisedlevel);
    void ClearRevisedData();

    /// Why it may not be sold or spent: a set of TableEnum::LockState_Test.
    std::int32_t GetLockStatesFlag() const;
    bool IsMaxLevel() const { return m_data->IsMaxLevel(); }
    std::vector<std::int32_t> GetSkillLevelArray() const;
    /// A skill that it doesn't have doesn't count.
    bool IsMaxSkillLevel() const;

    unique::id equipIsn;
    unique::id soulIsn;
    bool favorite = false;
    bool locked = false;
    TableEnum::PositionType position{};
    std::int32_t remainHpRatio =
        CommonConst::MedalRemainHPMax; ///< In percent; the train carries it from stage to stage.

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Ref<MIBase> m_itemBase;
    std::shared_ptr<Data> m_data = std::make_shared<Data>();
};

} // namespace game
