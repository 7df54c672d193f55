/*
 * Sets up a figure with root motion, animation and actions from its row of the actor table, then
 * plays its cues round after round. One routine does it all: it loads, waits until the scene's
 * other performers have loaded, then queues each action at its time. Signals from the action
 * player switch the root motion's axis setting along the way.
 */
#include "screens/sample/SamplePerformer.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "engine/objects/Clock.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

CLASS_TABLE(SampleCue, FIELD(time), NEEDED_FIELD(action), FIELD(isMixed))
CLASS_TABLE(SamplePerformer, FIELD(m_actorID), FIELD(m_roundSeconds), FIELD(m_cues))

void SamplePerformer::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    StartRoutine(Perform());
}

engine::Routine SamplePerformer::Perform() {
    // All performers share one object through a weak pointer: the first makes it, later ones take
    // a share, and it expires when the last share is dropped. A throw below drops the share too,
    // so a failed performer doesn't hold up the rest.
    std::shared_ptr<int> loading = s_loading.lock();
    if (!loading) s_loading = loading = std::make_shared<int>();
    const auto* row = GTableMng::Instance().Key2Item<THActorTable>(m_actorID);
    if (!row) throw engine::Error("the actor table has no row " + std::to_string(m_actorID));

    SundriesFunc::AddComponent<RootMotionBase>(Owner())->Load(std::string(row->rootMotionName));
    const engine::Ref<MBAniBase> animation = SundriesFunc::AddComponent<MBAniBase>(Owner());
    // The animations lie beside the prefab: "Char/Wolf/Wolf" gives "Char/Wolf/Ani/".
    animation->rootPath = std::string(row->prefabName.substr(0, row->prefabName.rfind('/'))) + "/Ani/";
    animation->applyRootmotionOffset = true;
    const engine::Ref<MBActionBase> player = SundriesFunc::AddComponent<MBActionBase>(Owner());
    player->InsertSignalReceiver(MBActionBase::OnSignalFunc::To<&SamplePerformer::OnSignal>(this),
                                 MBActionBase::Insert::Append);
    player->InsertOutRangeSignalReceiver(
        MBActionBase::OnOutRangeSignalFunc::To<&SamplePerformer::OnOutRangeSignal>(this));

    co_await player->LoadActionAsync(UsingType::Battle, std::string(row->actionName), {}, {}, {}, {});
    if (!player->isLoaded()) throw engine::Error("there are no actions at " + std::string(row->actionName));
    player->SetAction("Stand");

    // All performers of a scene begin together, however long each has to load.
    loading.reset();
    do
        co_await engine::NextFrame();
    while (!s_loading.expired());
    double roundStart = engine::Clock::Now();

    for (const engine::Vector3 home = Owner().Position(); !m_cues.empty(); roundStart += m_roundSeconds) {
        for (const SampleCue& cue : m_cues) {
            // The wait is measured against the clock, so delays don't add up: with the round begun
            // at 100, a cue at 2.5 and the clock at 101, it waits 1.5 seconds.
            co_await engine::WaitSeconds(static_cast<float>(roundStart + cue.time - engine::Clock::Now()));
            if (!player->IsExistAction(cue.action)) throw engine::Error(Name() + " has no action " + cue.action);
            if (cue.isMixed)
                player->SetMixedActionQueue({.actionName = cue.action});
            else
                player->SetActionQueue(cue.action);
            if (cue.action == "Tag") Owner().SetPosition(home); // it drops in where it began
        }
    }
}

void SamplePerformer::OnSignal(ActionSignal& signal, double, double, int, bool) {
    // Holds from the ApplyRootMotionSignal until OnOutRangeSignal gets the same kind of signal and
    // sets the axis back to none.
    if (signal.As<ApplyRootMotionSignal>())
        GetComponent<RootMotionBase>()->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::xz);
}

void SamplePerformer::OnOutRangeSignal(ActionSignal& signal, int) {
    if (signal.As<ApplyRootMotionSignal>())
        GetComponent<RootMotionBase>()->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::none);
}

} // namespace game
