/// The hit component of an actor or a stage prop: keeps it findable in the stage's grid, and works out the hits that
/// signals make.
///
/// Its sources: MBHitableObject.cpp (the component), HitShape.cpp (who is reached), HitCalculations.cpp.
#pragma once

#include "battle/hits/HitResults.h"
#include "battle/hits/IMBHitableObject.h"
#include "core/ComponentEx.h"

#include <map>
#include <optional>

namespace game {

class ActionSignal;
class MBAbilityState;
class QuadtreeGrid;
class QuadtreeObject;
struct MBStateBase;

/// A target that an ability signal has reached.
struct MBAbilityHitableObject {
    engine::Ref<MBHitableObject> hitableObject;
    bool isAura = false;

    bool operator==(const MBAbilityHitableObject& other) const { return hitableObject == other.hitableObject; }
};

using HitableObjects = std::vector<engine::Ref<MBHitableObject>>;

// Whom each signal has touched already, by its `signalListArrayIndex`. The caller of a calculation keeps them.
using DamageIgnoreLists = std::map<int, HitableObjects>;
using AbilityIgnoreLists = std::map<int, std::vector<MBAbilityHitableObject>>;

/// Who strikes, with what and from where.
struct HitSource {
    engine::Ref<QZActor> hitter; ///< a projectile names its owner
    TableEnum::SkillType skillType = TableEnum::SkillType::Normal;
    std::int32_t skillIndex = 0;
    const MBStateBase& hitterState;
    const engine::GameObject& transOffset;         ///< the origin of the shape
    engine::Ref<QZActor> targetActor = {};         ///< of the aimed kinds; without one, the hitter's AI target
    std::optional<engine::Vector3> attackDir = {}; ///< without one, the way from the origin to each target
};

class MBHitableObject : public ComponentEx {
    ENGINE_CLASS(MBHitableObject, ComponentEx)

public:
    using HitTargetFilter = game::HitTargetFilter;
    using HitResult = game::HitResult;
    using AbilityHitResult = game::AbilityHitResult;

    /// One hit circle.
    struct HitInfo {
        ENGINE_RECORD(HitInfo)

        /// Ties the circle to the first bone of its name, or else to `parent` itself.
        void AttachBone(engine::GameObject& parent);
        /// Zero until it is attached.
        engine::Vector3 GetPosition() const;

        float radius = 1.0f;
        engine::Vector3 offset = {}; ///< along the bone's axes
        std::string boneName = {};
        engine::Ref<engine::GameObject> linkBone = {};
    };

    enum class AddTarget { No, Yes };

    // Both calculations answer whether a target was reached, and refill `listResult` with those that were. A signal of
    // another kind changes nothing. Without a common record of the caller's, the signal's shared one counts.

    static bool CalculateDamage(const HitSource& source, const MBAbilityState& hitterAbilityState,
                                const ActionSignal& signal, HitableObjects& listResult,
                                DamageIgnoreLists& dicIgnoreBySignalArray,
                                const DamageCommonSignal* representationDamageInfo = nullptr);
    static bool CalculateAbility(const HitSource& source, const ActionSignal& signal, HitableObjects& listResult,
                                 AbilityIgnoreLists& dicAbilitySignalHitedActor,
                                 const AbilityCommonSignal* representationAbilityInfo = nullptr);

    /// Finds the objects whose circle touches the given one, seen from above, in the grid's order. False without a
    /// stage.
    static bool Search(const engine::Vector3& pos, float radius, HitableObjects& list);
    static bool Search(QuadtreeGrid& grid, const engine::Vector3& pos, float radius, HitableObjects& list);

    /// Whether the signal has touched the target before; from now on it has.
    static bool IsExistIgnoreSignalTarget(const ActionSignal& signal, const engine::Ref<MBHitableObject>& target,
                                          DamageIgnoreLists& dictionary);
    static bool IsExistIgnoreSignalTarget(const ActionSignal& signal, const MBAbilityHitableObject& target,
                                          AbilityIgnoreLists& dictionary, AddTarget addTargetObjectToList);

    /// The actor that a hit component stands for; absent for none, for a prop's, and for an actor in its pool.
    static engine::Ref<QZActor> ActorOf(const engine::Ref<MBHitableObject>& hitableObject);
    /// Its actor or prop, for use within the call; null without one.
    IMBHitableObject* target() const { return dynamic_cast<IMBHitableObject*>(representationClass.Get()); }
    engine::Ref<QuadtreeObject> quadBase() const { return m_quadBase; }

    /// Widens the grid entry to hold all hit circles.
    void CalcQuadtreeRadius();

    /// What it stands for. Where a template names none, the actor or prop on the same object.
    engine::Ref<engine::Component> representationClass;
    std::vector<HitInfo> listHitInfo;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    engine::Ref<QuadtreeObject> m_quadBase;
};

} // namespace game
