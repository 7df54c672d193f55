#include "screens/stage/map/WorldMapTimeChange.h"

#include "state/stages/StageTF.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(WorldMapTimeChange, FIELD(dayObjects), FIELD(nightObjects), FIELD(animPlayer), FIELD(effDayObject),
            FIELD(effNightObject), FIELD(StartEffectRoot), FIELD(changeShowAnimationName),
            FIELD(changeHideAnimationName), FIELD(effectWaitForTime), METHOD(OnClickDay), METHOD(OnClickNight),
            METHOD(SetDay))
CLASS_TABLE(TimeChange, FIELD(wait), FIELD(waitRealtime), FIELD(onChangeTime))

void WorldMapTimeChange::OnEnable() {
    if (effDayObject) Parts::Show(effDayObject->Parent(), false);
    SetDay(StageTF::GetWorldType()); // a covered map hears of no change
}

void WorldMapTimeChange::OnFirstFrame() {
    SetDay(StageTF::GetWorldType());
}

void WorldMapTimeChange::OnClickDay() {
    ChangeTo(TableEnum::WorldMode::Day);
}

void WorldMapTimeChange::OnClickNight() {
    if (!StageTF::EnableWorldNight()) return MessageAlarmUI::Refuse("LOCKED_MSG_DAYNIGHT");
    ChangeTo(TableEnum::WorldMode::Night);
}

void WorldMapTimeChange::SetDay(TableEnum::WorldMode mode) {
    for (const engine::Ref<engine::GameObject>& object : dayObjects)
        Parts::Show(object, mode == TableEnum::WorldMode::Day);
    for (const engine::Ref<engine::GameObject>& object : nightObjects)
        Parts::Show(object, mode == TableEnum::WorldMode::Night);
}

void WorldMapTimeChange::ChangeTo(TableEnum::WorldMode mode) {
    StageTF::SetWorldType(mode);
    StartRoutine(PlayTransition());
}

engine::Routine WorldMapTimeChange::PlayTransition() {
    Parts::Show(StartEffectRoot, false);
    Parts::Show(effDayObject, StageTF::IsWorldDay());
    Parts::Show(effNightObject, StageTF::IsWorldNight());
    if (animPlayer) {
        co_await animPlayer->PlayForwardByCoroutine(changeHideAnimationName);
        co_await animPlayer->PlayForwardByCoroutine(changeShowAnimationName);
    }
    co_await engine::WaitSeconds(effectWaitForTime);
}

void TimeChange::OnCreate() {
    StageTF::onChangeDayAndNight.Add<&Self::SetDay>(this);
}

void TimeChange::OnDestroy() {
    StageTF::onChangeDayAndNight.Remove<&Self::SetDay>(this);
}

void TimeChange::SetDay(TableEnum::WorldMode mode) {
    engine::AsyncStepExecutor::Start(TellLater(this, mode));
}

engine::Routine TimeChange::TellLater(engine::Ref<TimeChange> self, TableEnum::WorldMode mode) {
    if (self->waitRealtime)
        co_await engine::WaitRealSeconds(self->wait);
    else
        co_await engine::WaitSeconds(self->wait);
    if (self && self->Owner().IsActive()) self->onChangeTime.Call(mode);
}

} // namespace game
