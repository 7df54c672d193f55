/// A thing on a stage that actors can break: it counts hits, whatever their damage, and plays an action file with
/// "Idle", "Hit" and "Die". Abilities never land on it.
#pragma once

#include "battle/hits/IMBHitableObject.h"
#include "core/ComponentEx.h"
#include "effects/layers/StageLayerUse.h"

#include <map>

namespace game {

class ActionSignal;
class MaterialChanger;
class MBActionBase;
class QuadtreeObject;
struct Object_TransparentEffectSignal;
struct StateSignal;

class QZStageProp : public ComponentEx, public IMBHitableObject {
    ENGINE_CLASS(QZStageProp, ComponentEx)

public:
    /// `size` is the radius of its one hit circle. Always true.
    bool Initialize(std::int32_t team, std::int32_t dieCnt, float size);
    void LoadAction(const std::string& path);
    /// True also without a model: the prop can be hit all the same.
    bool LoadPropModel(const std::string& path);

    /// The action's first state holds at once, before its signal fires.
    void SetActionQueue(const std::string& actionName, int loopCount, float blendFrame, float startFrame);
    bool IsState(ActionState state) const;
    void LookDir(const engine::Vector3& dir);
    void PreCalculateSignals();
    void RefreshPreCalculateActionState(const std::string& actionName);

    bool CanHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                    bool ignoreHitableState) const override;
    bool CanAbilityHitable(const engine::Ref<MBHitableObject>&, HitTargetFilter, bool) const override { return false; }
    bool CanAbilityHitable(std::int32_t, const AbilityHitResult&) const override { return false; }
    virtual bool PossibleAbilityHitable(std::int32_t, const engine::Ref<MBHitableObject>&) const { return true; }
    bool CalculateDamage(HitResult&) override { return !IsDie(); }
    void OnDamage(HitResult& hitResult) override;
    void OnAbility(const std::shared_ptr<QZAbility>&, const AbilityHitResult*) override {}
    bool IsDie() const override { return IsState(ActionState::Die) || dieCount < 1; }
    bool IsPossibleRevive() const override { return IsDie(); }
    void AddConditionAbility(const std::shared_ptr<QZConditionAbility>&, bool) override {}
    bool IsConditionSkill(TableEnum::ActionCondition) override { return true; }

    virtual void OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                          bool firstEnterSignal);
    virtual void OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex);

    // The components of the same object; each may be absent.
    engine::Ref<MBActionBase> actionBase;
    engine::Ref<QuadtreeObject> quadBase;
    engine::Ref<MBHitableObject> hitBase;
    engine::Ref<MaterialChanger> materialChangerBase;

    std::int32_t dieCount = 0; ///< hits that are left
    std::int32_t maxDieCount = 0;
    std::int32_t team = 0;
    engine::Ref<engine::GameObject> baseObject; ///< the model
    ActionState actionState = ActionState::None;
    bool hitable = false;
    engine::Vector3 lastHitDir; ///< towards where the last hit came from

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void TakeState(const StateSignal& record);
    void Fade(const ActionSignal& signal, const Object_TransparentEffectSignal& record, double seconds);

    std::map<std::string, std::shared_ptr<const StateSignal>> dicPreCalculateActionState;
    StageLayerUse m_transparentLayerUse;
};

/// Stands in a stage's scene, and builds a prop there from a few settings.
class QZStagePropParts : public ComponentEx {
    ENGINE_CLASS(QZStagePropParts, ComponentEx)

public:
    /// Builds the prop from its components.
    bool GenerateParts();
    /// Takes it from a ready template instead.
    void GenerateParts(const std::string& path);
    void MakeBaseObject(const std::string& path);

    std::string actionPath;
    std::string initObjectPath; ///< the model's template
    std::int32_t dieCount = 1;
    float size = 1.0f;

    engine::Ref<engine::GameObject> Parts;
    engine::Ref<engine::GameObject> BaseObject;
    engine::Ref<QZStageProp> Prop;

protected:
    void OnCreate() override;
};

} // namespace game
