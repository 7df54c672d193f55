/// What cells show as characters and medals. A `Set` without a source clears the record and answers false; what the
/// record kept beside its id then stays, so readers ask `HasItem` first.
#pragma once

#include "records/items/ItemData.h"
#include "tables/rows/CharacterRows.h"

#include <optional>

namespace game {

class QZMedal;
struct FriendInfo;
struct THCharSkill;

/// A kind of medal.
class CharacterData : public BaseItemData {
public:
    std::string_view prefix() const override { return "CharacterItemData"; }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<CharacterData>(*this); }
    bool HasItem() const override { return BaseItemData::HasItem() && m_charListItem; }

    std::int32_t CharacterID() const { return ItemID(); }
    const THCharList* CharListItem() const { return m_charListItem; }

    using BaseItemData::Set;
    virtual bool Set(const THCharList* row, unique::id uniqueID = {}, std::int32_t quantity = 1);
    bool SetCharacterID(std::int32_t characterID, const unique::id& uniqueID = {}, std::int32_t quantity = 1);
    /// Takes one medal, whatever the reward's quantity.
    bool SetCharacterID(const RewardInfo& reward);
    /// Drops the unique id and the quantity.
    void Refresh() override { Set(m_charListItem); }

    bool showDim = false;

private:
    const THCharList* m_charListItem = nullptr;
};

/// A medal with its level, rank and skills: those of a live one, or those that a new one would have.
class MedalData : public CharacterData, public INewState {
public:
    /// `index` is a TableEnum::SkillType. Null without such a skill.
    static const THCharSkill* GetCharSkillItem(std::int32_t skillGroupID, std::int32_t index, std::int32_t level);

    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<MedalData>(*this); }
    bool HasItem() const override { return m_medal && CharacterData::HasItem(); }

    const std::shared_ptr<QZMedalData>& Medal() const { return m_medal; }
    NewState newState() const override { return m_medal ? m_medal->newState : NewState::Old; }
    void SetNewState(NewState state) override;

    using CharacterData::Set;
    virtual bool Set(std::shared_ptr<QZMedalData> data, const unique::id& uniqueID = {});
    /// Becomes a medal with its character's first skills. Rank 0 is the character's own.
    bool Set(std::int32_t characterID, std::int32_t level, std::int32_t maxLevel, std::int32_t rank,
             const unique::id& uniqueID = {});
    bool Set(const THRewardList& row);
    /// The player's own medal, if the reward has become one.
    bool Set(const RewardInfo& reward);
    bool Set(const std::shared_ptr<CharacterData>& character);
    /// Replaces the medal's data alone. The character must be set.
    bool SetMedalData(std::int32_t characterID, std::int32_t level, std::int32_t maxLevel, std::int32_t curRank);
    /// Drops the unique id.
    void Refresh() override { Set(m_medal); }

    // What the screen knows about the stage that it is shown for.

    bool IsFixedSlotMedal = false;
    std::int32_t RevisedLevel = 0; ///< 0 where the stage fixes none.
    TableEnum::StageType UsingStageType{};

private:
    std::shared_ptr<QZMedalData> m_medal;
};

/// What the records of a live medal share.
class LiveMedalData : public MedalData {
public:
    /// False once the pooled object has become another medal.
    bool HasItem() const override;

    const engine::Ref<game::QZMedal>& QZMedal() const { return m_liveMedal; }

    using MedalData::Set;
    virtual bool Set(engine::Ref<game::QZMedal> medal);
    void Refresh() override { Set(HasItem() ? m_liveMedal : nullptr); }

private:
    engine::Ref<game::QZMedal> m_liveMedal;
};

/// One of the player's own medals.
class MyMedalData : public LiveMedalData {
public:
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<MyMedalData>(*this); }

    const engine::Ref<game::QZMedal>& MyMedal() const { return QZMedal(); }
    bool SetUniqueID(const unique::id& uniqueID);
    /// A set of them.
    TableEnum::LockState_Test lockStates() const;
    /// Whether the medal can't gain a level, and the screen wants that shown.
    bool ShowMaximumLevelIcon() const;

    std::int32_t remainHpRatio = 0; ///< In percent; the caller copies it from the medal.
    std::int32_t extraHpRatio = 0;  ///< What a stage's result adds.
};

/// A medal as it was before a stage.
struct LastMedalInfo {
    std::int32_t level = 0;
    std::int32_t exp = 0;
    std::int32_t oriRemainHp = 0;
    std::int32_t extraHp = 0;
};

/// One of the player's own medals in a stage's result.
class MyMedalDataWithExtra : public MyMedalData {
public:
    struct UpdateExpData {
        std::int32_t characterID = 0;
        std::int32_t rank = 0;
        std::int32_t level = 0;
        std::int32_t exp = 0;          ///< After what the stage gave every medal.
        std::int32_t expWithExtra = 0; ///< After all bonuses.
        std::int32_t prevExp = 0;
        std::int32_t prevLevel = 0;
    };

    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<MyMedalDataWithExtra>(*this); }

    /// None until it was set with the medal's former state.
    const std::optional<UpdateExpData>& updateExp() const { return m_updateExp; }

    using MyMedalData::Set;
    bool Set(const engine::Ref<game::QZMedal>& medal, std::optional<LastMedalInfo> info, std::int32_t baseExp);
    bool SetUpdateExp();
    /// Drops the base experience.
    void Refresh() override { Set(HasItem() ? MyMedal() : nullptr, m_info, 0); }

    std::int32_t oriRemainHP = 0; ///< In percent, before the stage.

private:
    std::optional<UpdateExpData> m_updateExp;
    std::optional<LastMedalInfo> m_info;
    std::int32_t m_baseExp = 0;
};

/// A medal of a friend whose lobby is visited.
class FriendInvenMedalData : public LiveMedalData {
public:
    FriendInvenMedalData() = default;
    explicit FriendInvenMedalData(const engine::Ref<game::QZMedal>& medal) { LiveMedalData::Set(medal); }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<FriendInvenMedalData>(*this); }
};

/// A medal in the deck of an opponent or of a ranked player.
class UserMedalData : public LiveMedalData {
public:
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<UserMedalData>(*this); }
};

/// The one that a friend lends for a stage.
class FriendMedalData : public MedalData {
public:
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<FriendMedalData>(*this); }
    bool HasItem() const override { return m_friendInfo && MedalData::HasItem(); }

    const std::shared_ptr<FriendInfo>& FriendMedal() const { return m_friendInfo; }
    /// Absent when the medal has no live object.
    const engine::Ref<game::QZMedal>& QZMedal() const { return m_liveMedal; }
    const unique::id& EquipIsn() const { return m_equipIsn; }

    using MedalData::Set;
    virtual bool Set(std::shared_ptr<FriendInfo> friendInfo, bool isSystem);
    void Refresh() override { Set(m_friendInfo, IsSystem); }

    bool IsSystem = false;

private:
    std::shared_ptr<FriendInfo> m_friendInfo;
    engine::Ref<game::QZMedal> m_liveMedal;
    unique::id m_equipIsn;
};

} // namespace game
