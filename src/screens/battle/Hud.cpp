#include "screens/battle/Hud.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "ui/framework/manager/Manager.h"

namespace game::Hud {

using engine::Ref;
using engine::Vector3;

float Share(float part, float whole) {
    return whole > 0.0f ? std::clamp(part / whole, 0.0f, 1.0f) : 0.0f;
}

float HpRatio(const QZActor& actor) {
    const MBStateBase& status = actor.stateBase()->status;
    return Share(status.hp, status.maxHp);
}

bool IsStanding(const Ref<QZActor>& actor) {
    return IsInPlay(actor) && !actor->IsDie() && actor->Owner().IsActive();
}

std::vector<std::string> ClipNames(const Ref<engine::ClipPlayer>& player) {
    std::vector<std::string> names;
    for (size_t index = 0; player && index < player->ClipCount(); ++index)
        names.push_back(player->StateAt(index)->Name());
    return names;
}

float PlayClip(const Ref<engine::ClipPlayer>& player, const std::vector<std::string>& names, size_t index) {
    if (!player || index >= names.size() || !player->Play(names[index], engine::ClipStop::All)) return 0.0f;
    return player->FindState(names[index])->Length();
}

void ShowUnitType(const Ref<engine::GameObject>& root, TableEnum::PositionType type) {
    if (!root) return;
    const std::string name = engine::EnumText(type);
    for (const Ref<engine::Image>& image : root->GetComponentsInChildren<engine::Image>(engine::Search::WithInactive))
        image->SetEnabled(image->Name() == name);
}

Ref<engine::GameObject> AttachPoint(QZActor& actor, const std::string& boneName) {
    const Ref<MBAniBase> animation = boneName.empty() ? nullptr : actor.aniBase();
    const Ref<engine::GameObject> bone = animation ? animation->GetBoneTransform(boneName) : nullptr;
    return bone ? bone : &actor.Owner();
}

Vector3 OverHead(const QZActor& actor) {
    return {0.0f, 2.0f * actor.stateBase()->height, 0.0f};
}

Vector3 OnCanvas(const engine::Camera& mainCamera, const Vector3& position) {
    const Vector3 point = mainCamera.WorldToScreen(position);
    const Ref<engine::Camera> renderCamera = UI::Manager::renderCamera();
    const Ref<engine::Canvas> canvas = UI::Manager::canvas();
    if (UI::Manager::IsRenderModeOverlay() || !renderCamera || !canvas) return {point.x, point.y, 0.0f};
    return renderCamera->ScreenToWorld({point.x, point.y, canvas->PlaneDistance()});
}

void CloseGently(ViewController& view) {
    view.Close(view.IsShowing() ? Tween::No : Tween::Yes);
}

} // namespace game::Hud
