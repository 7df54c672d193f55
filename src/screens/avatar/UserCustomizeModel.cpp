#include "screens/avatar/UserCustomizeModel.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "camera/rig/GCamera.h"
#include "core/util/MathEx.h"
#include "engine/base/Random.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Clock.h"
#include "screens/avatar/UserCustomizeUI.h"
#include "ui/parts/common/DragRotater.h"

namespace game {

CLASS_TABLE(UserCustomizeModelAction, FIELD(turnRate), FIELD(revertTurnRate), FIELD(animVariationStr),
            METHOD(OnDragBegin), METHOD(OnDragging), METHOD(OnDragEnd), METHOD(ChangeAction), METHOD(ChangeIdleAction),
            METHOD(OnChangePartsAction), METHOD(OnCompleteChangePartsAction))
CLASS_TABLE(UserCustomizeModelParticle, NEEDED_FIELD(effectRoot), METHOD(ShowParticle))
CLASS_TABLE(DragArea, FIELD(onBeginDrag), FIELD(onDrag), FIELD(onEndDrag))

engine::Ref<QZActor> UserCustomizeModelAction::Actor() {
    if (!m_actor) m_actor = GetComponent<UserCustomizeUI>()->userActor();
    return m_actor;
}

// Turning

void UserCustomizeModelAction::OnDragBegin() {
    if (!Actor()) return;
    firstRot = m_actor->Owner().Rotation().EulerAngles().y;
    isDragging = true;
}

void UserCustomizeModelAction::OnDragging(engine::PointerEvent eventData) {
    if (isDragging && Actor())
        SetWorldYaw(m_actor->Owner(), firstRot + turnRate * (eventData.pressPosition.x - eventData.position.x));
}

void UserCustomizeModelAction::OnLateFrame() {
    const engine::Ref<GCamera> rig = GCamera::main();
    if (isDragging || !Actor() || !rig || (rig->activeCamera() && rig->activeCamera()->firstActive())) return;
    engine::GameObject& avatar = m_actor->Owner();
    if (const auto facing =
            engine::Quaternion::LookAlong(MathEx::IgnoreYAxis(rig->Owner().Position() - avatar.Position())))
        avatar.SetRotation(Slerp(avatar.Rotation(), *facing, revertTurnRate * engine::Clock::Delta()));
}

// Motions

void UserCustomizeModelAction::ChangeAction(const std::string& actionName) {
    if (Actor()) m_actor->SetActionQueue(actionName, QZActor::SameAction::Ignore);
}

void UserCustomizeModelAction::ChangeIdleAction() {
    if (Actor()) m_actor->SetActionQueue("Stand", QZActor::SameAction::Restart);
}

void UserCustomizeModelAction::OnChangePartsAction(TableEnum::Parts partsType) {
    if (!Actor() || animVariationStr.empty()) return;
    const std::string kind = engine::EnumText(partsType);
    const auto variations = static_cast<int>(animVariationStr.size());
    if (partsType != lastChangedPartsType)
        curIdx = engine::Random::Shared().Range(0, variations);
    else if (m_actor->actionBase()->GetCurrentAction().find(kind) == std::string::npos)
        curIdx = (curIdx + 1) % variations;
    else
        return;
    lastChangedPartsType = partsType;
    ChangeAction("Equip_" + kind + animVariationStr[static_cast<size_t>(curIdx)]);
}

void UserCustomizeModelAction::OnCompleteChangePartsAction(TableEnum::Parts partsType) {
    const bool isOnHead = partsType == TableEnum::Parts::Hair || partsType == TableEnum::Parts::Face;
    ChangeAction(isOnHead ? "Equip_Complete01" : "Equip_Complete02");
}

// Sparkles

void UserCustomizeModelParticle::OnCreate() {
    customizeUI = GetComponent<UserCustomizeUI>();
}

void UserCustomizeModelParticle::OnEnable() {
    for (const engine::Ref<engine::GameObject>& effect : effectRoot->Children())
        effect->SetActive(false);
}

void UserCustomizeModelParticle::ShowParticle(TableEnum::Parts partsType) {
    const engine::Ref<MAPartsBody> body = customizeUI->partsBody();
    const MAPartsBody::PartsInfo* part = body ? body->GetParts(partsType) : nullptr;
    if (!part || !part->smr || !part->smr->RootBone()) return;
    const engine::Ref<engine::GameObject> effect = effectRoot->Child(static_cast<size_t>(partsType));
    effect->SetActive(false);
    effect->SetActive(true);
    const engine::Vector3 seen = GCamera::main()->cameraBase()->WorldToViewport(part->smr->RootBone()->Position());
    engine::CanvasRect& rect = engine::CanvasRect::Of(*effect);
    rect.SetAnchoredPosition({(seen.x - 0.5f) * rect.Width(), (seen.y - 0.5f) * rect.Height()});
}

} // namespace game
