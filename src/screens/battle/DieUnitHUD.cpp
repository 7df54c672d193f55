#include "screens/battle/DieUnitHUD.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "engine/canvas/Label.h"
#include "screens/battle/TagTargetFollowArrowHUD.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(DieUnitHUD, NEEDED_FIELD(actorName), NEEDED_FIELD(followArrowHUD))

void DieUnitHUD::OnCreate() {
    Base::OnCreate();
    m_followBase = GetComponent<MUFollowWorldTransform>();
    followArrowHUD->Hide();
}

void DieUnitHUD::Open(const engine::Ref<QZActor>& actor, ShowNow show) {
    Open(Tween::Yes, show);
    AttachActor(actor);
    m_createTime = engine::Clock::Now();
}

void DieUnitHUD::AttachActor(const engine::Ref<QZActor>& actor) {
    Owner().SetLocalScale(engine::Vector3::One());
    m_attachActor = actor;
    m_followBase->SetAttachTransform(&actor->Owner());
    m_destorySelf = false;

    const MAState& state = *actor->stateBase();
    if (state.originalTransActorCharListTableID < 1)
        actorName->SetText(state.actorName);
    else if (const THCharList* original = Parts::RowOf<THCharList>(state.originalTransActorCharListTableID))
        actorName->SetText(StringMng::Get(original->name));
}

void DieUnitHUD::OnFrame() {
    if (m_destorySelf) return;
    if (m_attachActor && m_attachActor->IsDie() && m_attachActor->usingType() != UsingType::None) return;
    m_destorySelf = true;
    Close(m_createTime == engine::Clock::Now() ? Tween::No : Tween::Yes);
}

} // namespace game
