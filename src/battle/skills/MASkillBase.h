/// An actor's skills: charges their cooldowns and starts them. A skill is addressed by its type and its place in it.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "engine/base/OrderedMap.h"
#include "records/medals/SkillViewData.h"
#include "tables/TableEnum.h"

#include <memory>
#include <optional>
#include <span>

namespace game {

class MAConditionSkillBase;
class QZActor;
class QZConditionAbility;
struct THCharSkill;

class MASkillBase : public ComponentEx {
    ENGINE_CLASS(MASkillBase, ComponentEx)

public:
    using SkillType = TableEnum::SkillType;
    using SkillAbilityIndex = game::SkillAbilityIndex;
    using Numbers = std::vector<std::int32_t>;

    /// The length of the lists that have a place each for Normal, Active and Tag.
    static constexpr int SkillCount = 3;
    static constexpr int AllOfType = -1;

    enum class Cooltime { Ignore, Check };
    enum class Gauge { Set, Add };

    struct SkillAbilityInfo {
        std::int32_t abilityID = 0; ///< THSkillAbility
        float lifeTime = 0.0f;
    };

    struct SkillInfo {
        using ViewData = SkillViewData;

        /// The text of a key, with {ability_value1}, {time1} and {tick1} filled from the first ability, and so on.
        static std::string GetSkillDescription(std::string_view key, const Numbers& skillAbilityIDList);
        static std::string GetSkillDescription(const THCharSkill& row);
        static std::string GetSkillDescription(const ViewData& viewData);

        std::int32_t skillTableID = 0; ///< THCharSkill
        SkillType skillType{};
        int index = 0;
        std::int32_t skillDamageID = 0; ///< THSkillAbility
        std::string actionName;
        DeltaImp coolTime{0.0f, VariationType::Increase, false}; ///< Ready when full; its ratio is the skill gauge.
        float prevCoolTimeRatio = 1.0f;
        float rawCoolTime = 0.0f;
        bool isFirstChangeOccurrence = false; ///< This charge has been announced.
        float timeScale = 1.0f;
        std::int32_t conditionSkillId = 0; ///< THConditionSkill
        bool hasCutscene = false;
        std::vector<SkillAbilityInfo> skillAbilityList;
        std::shared_ptr<QZConditionAbility> conditionAbility;
    };
    using SkillPtr = std::shared_ptr<SkillInfo>;
    using SkillMap = engine::OrderedMap<SkillType, std::vector<SkillPtr>>;

    /// The level of each key of THCharSkill; 0 without a row.
    static Numbers GetSkillLevelArray(const Numbers& skills);
    /// A character's skills of one level. None without the character, or when it has no skills at all.
    static std::optional<Numbers> GetSkillTableIDList(std::int32_t charTableID, std::int32_t skillLevel);
    /// Takes a level for each of three types, and adds all skills of the others.
    static std::optional<Numbers> GetSkillTableIDList(std::int32_t charTableID, std::int32_t normalSkillLevel,
                                                      std::int32_t activeSkillLevel, std::int32_t tagSkillLevel);
    /// Gives `level` if the type has it, else the type's highest.
    static std::int32_t GetSkillTypeMaxLevel(std::span<const THCharSkill* const> rows, SkillType type,
                                             std::int32_t level);

    /// Adds the skills of those keys to the ones that are there, and makes the condition skills anew. Without a list
    /// nothing happens.
    void Initialize(const std::optional<Numbers>& skillList);
    void ClearSkillInfo() { m_dicSkillInfo.clear(); }
    /// Loads the cut-ins ahead. Of the enemies, only the last boss has any.
    void CreateSkillCutscene();

    /// Null when there is none.
    SkillPtr GetSkillInfo(SkillType type, int index) const;
    int GetSkillCountByType(SkillType type) const;
    /// The ids of the first Normal, Active and Tag skill; 0 where there is none.
    Numbers GetSkillIDList() const;
    Numbers GetSkillLevelArray() const { return GetSkillLevelArray(GetSkillIDList()); }
    const SkillMap& dicSkillInfo() const { return m_dicSkillInfo; }

    bool IsEnoughCooltime(SkillType type, int index) const;
    /// In a battle, only the actor's command calls this.
    bool UseSkill(SkillType type, int index, Cooltime cooltime);
    /// 1 makes the skill ready, 0 starts its charge again. The index may be AllOfType.
    void ResetCooltime(SkillType type, int index, float ratio);
    /// Charges all Active skills, by a share of their whole time.
    void ChargeSkillGauge(float coolTimeRatio, Gauge gauge);
    /// `increaseGauge` gets the seconds by which they have changed in all; without an Active skill it stays as it is.
    void ChargeSkillGauge(float& increaseGauge, float coolTimeRatio, float fixedTime);

    /// The type of the skill that was started last.
    SkillType curSkillType() const { return m_curSkillType; }
    int curSkillIndex() const { return m_curSkillIndex; }
    engine::Ref<QZActor> actorBase() const { return m_actorBase; }
    engine::Ref<MAConditionSkillBase> conditionSkillBase() const { return m_conditionSkillBase; }

    /// The Active skill of the actor's own body goes on charging here while the actor is transformed.
    std::optional<DeltaImp> transActorActiveCoolTime;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    std::span<const SkillPtr> SkillsOf(SkillType type) const;
    void AddSkillInfo(const THCharSkill& row);
    bool IsLastBoss() const;
    void UpdateCooltime();
    /// Tells whether the skill was found ready.
    bool Charge(SkillInfo& skill);
    void FollowCoolTimeRatio(SkillInfo& skill) const;
    void RaiseUseConditions(SkillType type);
    static void AnnounceUse(QZActor& actor, SkillType type, int index);

    engine::Ref<QZActor> m_actorBase;
    SkillMap m_dicSkillInfo;
    engine::Ref<MAConditionSkillBase> m_conditionSkillBase;
    SkillType m_curSkillType = SkillType::Normal;
    int m_curSkillIndex = 0;
};

} // namespace game
