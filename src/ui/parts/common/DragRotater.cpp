#include "ui/parts/common/DragRotater.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "engine/base/Random.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {

CLASS_TABLE(DragRotater, FIELD(rotateTarget), FIELD(turnRate))
ENUM_TABLE(UserModelTouchInteraction::ShowType, MEMBER(Random), MEMBER(Serial))
CLASS_TABLE(UserModelTouchInteraction, NEEDED_FIELD(userModel), FIELD(isAllowDrag), FIELD(isAllowAction),
            FIELD(actionType), FIELD(actions), METHOD(ShowMotion), METHOD(SetAction))

void SetWorldYaw(engine::GameObject& object, float degrees) {
    const engine::Vector3 angles = object.Rotation().EulerAngles();
    object.SetRotation(engine::Quaternion::Euler(angles.x, degrees, angles.z));
}

void DragRotater::OnBeginDrag(const engine::PointerEvent& event) {
    if (!rotateTarget) return;
    draggingModel = true;
    firstTouch = event.position;
    firstTouchDegree = rotateTarget->Rotation().EulerAngles().y;
}

void DragRotater::OnDrag(const engine::PointerEvent& event) {
    if (rotateTarget) SetWorldYaw(*rotateTarget, (firstTouch.x - event.position.x) * turnRate + firstTouchDegree);
}

void UserModelTouchInteraction::OnBeginDrag(const engine::PointerEvent& event) {
    if (isAllowDrag) DragRotater::OnBeginDrag(event);
}

void UserModelTouchInteraction::OnDrag(const engine::PointerEvent& event) {
    if (isAllowDrag) DragRotater::OnDrag(event);
}

void UserModelTouchInteraction::OnPointerUp(const engine::PointerEvent& event) {
    if (!draggingModel) ShowMotion();
    if (isAllowDrag) DragRotater::OnPointerUp(event);
}

void UserModelTouchInteraction::ShowMotion() {
    if (!isAllowAction || !userModel->createdActor() || actions.empty()) return;
    const auto count = static_cast<int>(actions.size());
    playedAction =
        actionType == ShowType::Random ? engine::Random::Shared().Range(0, count) : (playedAction + 1) % count;
    SetAction(actions[static_cast<size_t>(playedAction)]);
}

void UserModelTouchInteraction::SetAction(const std::string& actionName) {
    if (const engine::Ref<QZActor> actor = userModel->createdActor())
        actor->CmdAction(actor->actionBase()->IsExistAction(actionName) ? actionName : "Stand");
}

} // namespace game
