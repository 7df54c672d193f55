#include "battle/hits/MBHitableObject.h"

#include "battle/actions/ActionSignal.h"
#include "battle/actors/QZActor.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeGrid.h"
#include "battle/stage/QuadtreeObject.h"
#include "core/util/MathEx.h"

namespace game {

CLASS_TABLE_NAMED("MBHitableObject.HitInfo", MBHitableObject::HitInfo, FIELD(radius), FIELD(offset), FIELD(boneName))
CLASS_TABLE(MBHitableObject, FIELD(representationClass), FIELD(listHitInfo))

void MBHitableObject::HitInfo::AttachBone(engine::GameObject& parent) {
    linkBone = boneName.empty() ? nullptr : parent.FindByName(boneName);
    if (!linkBone) linkBone = &parent;
}

engine::Vector3 MBHitableObject::HitInfo::GetPosition() const {
    if (!linkBone) return {};
    return linkBone->Position() + linkBone->Forward() * offset.z + linkBone->Right() * offset.x +
           linkBone->Up() * offset.y;
}

void MBHitableObject::OnCreate() {
    ComponentEx::OnCreate();
    m_quadBase = GetComponent<QuadtreeObject>();
    if (!representationClass)
        representationClass = dynamic_cast<engine::Component*>(Owner().FindInterface<IMBHitableObject>());
}

void MBHitableObject::OnEnable() {
    if (m_quadBase) m_quadBase->RegisterRepresentationClass<MBHitableObject>();
}

void MBHitableObject::OnDisable() {
    if (m_quadBase) m_quadBase->UnregisterRepresentationClass<MBHitableObject>();
}

void MBHitableObject::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    for (HitInfo& circle : listHitInfo)
        circle.AttachBone(Owner());
}

void MBHitableObject::OnFrame() {
    CalcQuadtreeRadius();
}

void MBHitableObject::CalcQuadtreeRadius() {
    if (listHitInfo.empty() || !m_quadBase) return;
    if (listHitInfo.size() == 1) {
        m_quadBase->additionalRadius = listHitInfo.front().radius;
        return;
    }
    constexpr float Far = std::numeric_limits<float>::max();
    engine::Vector2 low{Far, Far};
    engine::Vector2 high{-Far, -Far};
    for (const HitInfo& circle : listHitInfo) {
        const engine::Vector3 position = circle.GetPosition();
        const float half = circle.radius * 0.5f;
        low = {std::min(low.x, position.x - half), std::min(low.y, position.z - half)};
        high = {std::max(high.x, position.x + half), std::max(high.y, position.z + half)};
    }
    m_quadBase->additionalRadius = std::max(high.x - low.x, high.y - low.y);
}

engine::Ref<QZActor> MBHitableObject::ActorOf(const engine::Ref<MBHitableObject>& hitableObject) {
    if (!hitableObject || !hitableObject->representationClass) return nullptr;
    const engine::Ref<QZActor> actor = hitableObject->representationClass->As<QZActor>();
    return IsInPlay(actor) ? actor : nullptr;
}

bool MBHitableObject::Search(const engine::Vector3& pos, float radius, HitableObjects& list) {
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    return stage && stage->quadGridBase() && Search(*stage->quadGridBase(), pos, radius, list);
}

bool MBHitableObject::Search(QuadtreeGrid& grid, const engine::Vector3& pos, float radius, HitableObjects& list) {
    return grid.Search(MathEx::Vec3toVec2(pos), radius, list);
}

bool MBHitableObject::IsExistIgnoreSignalTarget(const ActionSignal& signal, const engine::Ref<MBHitableObject>& target,
                                                DamageIgnoreLists& dictionary) {
    HitableObjects& touched = dictionary[signal.signalListArrayIndex];
    if (std::ranges::find(touched, target) != touched.end()) return true;
    touched.push_back(target);
    return false;
}

bool MBHitableObject::IsExistIgnoreSignalTarget(const ActionSignal& signal, const MBAbilityHitableObject& target,
                                                AbilityIgnoreLists& dictionary, AddTarget addTargetObjectToList) {
    std::vector<MBAbilityHitableObject>& touched = dictionary[signal.signalListArrayIndex];
    if (std::ranges::find(touched, target) != touched.end()) return true;
    if (addTargetObjectToList == AddTarget::Yes) touched.push_back(target);
    return false;
}

} // namespace game
