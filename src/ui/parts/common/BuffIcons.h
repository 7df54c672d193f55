/// The badges of what makes a stage more worthwhile for now. Each explains itself while it is pressed.
#pragma once

#include "core/util/DeltaImp.h"
#include "engine/canvas/widgets/Pointer.h"
#include "records/medals/SkillViewData.h"
#include "records/server/EventRecords.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"

namespace game {
class QZAbility;
class ToolTip;
struct PeriodSkillInfo;
struct THAbilityList;
} // namespace game

namespace game::Parts {

/// An ability that the account has for some time. It destroys its object when the time is over.
class PeriodSkillIcon : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(PeriodSkillIcon, BindFiendsByViewTableEditor)

public:
    static constexpr const char* TemplatePath = "Assets/Resources/UI/OutGame/Common/Views/PeriodSkillIcon.prefab";

    /// A pooled copy of the template below the parent; none for a skill that the tables don't know.
    static void Make(const ObjectRef& loaded, engine::GameObject& parent, const PeriodSkillInfo& info,
                     int poolSize = 1);

    /// `time` is its end, by the server's clock.
    void Set(SkillViewData data, std::int64_t time, std::int32_t rewardCount);
    void Set(std::shared_ptr<QZAbility> ability, std::int64_t time, std::int32_t rewardCount);
    void SetPeriodSkillImageUI();
    std::string GetDescription() const;

    void OnSelected(ObjectRef button);
    void OnDeselected() { CloseToolTip(); }
    void CloseToolTip();

protected:
    void OnFrame() override;

private:
    ImageRef image;

    std::optional<SkillViewData> m_viewData;
    std::shared_ptr<QZAbility> m_ability;
    std::int64_t m_time = 0;
    std::int32_t m_rewardCount = 0;
    DeltaImp m_holdingTime{0.0f, VariationType::Decrease, false};
    engine::RoutineHandle m_imageLoad;
};

/// Makes those icons below its object, whose layout places them.
class PeriodSkillIconGroup : public engine::Component {
    ENGINE_CLASS(PeriodSkillIconGroup, engine::Component)

public:
    using Skills = std::vector<std::shared_ptr<PeriodSkillInfo>>;

    // Icons that were made before stay.
    void Set(TableEnum::StageType type);
    void Set(Skills validList);
    /// Icons that are still being loaded don't come either.
    void Clear();

private:
    static engine::Routine MakeIcons(Ref<PeriodSkillIconGroup> group, Skills validList);

    std::uint32_t m_clearCount = 0;
};

class PeriodSkillIconGroupPerfabParts : public PrefabPartsWithType<PeriodSkillIconGroup> {
    ENGINE_CLASS(PeriodSkillIconGroupPerfabParts, PrefabPartsWithType<PeriodSkillIconGroup>)

protected:
    bool OnCreateParts() override;

private:
    TableEnum::StageType stageType{};
};

/// A bonus for one stage, as that of a friend who was called.
class OneTimeStageBuffIcon : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OneTimeStageBuffIcon, BindFiendsByViewTableEditor)

public:
    /// A ratio of 0.1 is 10 %.
    void SetData(std::int32_t abilityId, float ratio, TableEnum::BuffTitle title);
    std::string Description() const;

    void OnSelected(ObjectRef button);
    void OnDeselected();

private:
    ImageRef icon;

    const THAbilityList* m_abilityData = nullptr;
    float m_paramValue = 0.0f;
    TableEnum::BuffTitle m_buffTitle{};
    engine::RoutineHandle m_imageLoad;
};

/// The events that run for a stage; hidden without any.
class Fever : public BindFiendsByViewTableEditor, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_CLASS(Fever, BindFiendsByViewTableEditor)

public:
    void SetSimpleFeverEvents(const std::vector<std::shared_ptr<SimpleEventInfo>>& events);
    /// With the time that each has left.
    void SetFeverEvents(const std::vector<std::shared_ptr<EventInfo>>& events);
    void RemoveFeverEvents() { SetLines({}); }
    /// An open tooltip follows.
    void SetActive(bool active);
    const std::string& description() const { return m_description; }

    void OpenToolTip();
    void CloseToolTip();
    void OnPointerDown(const engine::PointerEvent& event) override { OpenToolTip(); }
    void OnPointerUp(const engine::PointerEvent& event) override { CloseToolTip(); }

protected:
    void OnCreate() override { SetActive(!m_description.empty()); }

private:
    void SetLines(const std::vector<std::string>& lines);

    std::vector<ObjectRef> objects;

    std::string m_description;
    Ref<ToolTip> m_toolTip;
};

} // namespace game::Parts
