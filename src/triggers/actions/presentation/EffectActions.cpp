// Effects in the world and on the interface, and fades.

#include "triggers/actions/presentation/EffectActions.h"

#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/flow/GameTimerTF.h"
#include "effects/objects/UnscaledParticleObject.h"
#include "engine/canvas/CanvasGroup.h"
#include "state/Holder.h"
#include "triggers/actions/units/UnitActions.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/Fade.h"
#include "ui/framework/views/ViewController.h"

namespace game {

// An unset scale counts as 1 and so keeps the size when multiplied. A variable that is set to 0 is
// still taken as 0.
float FactorOf(const VariableParameter& scale) {
    return scale ? scale.Float() : 1.0f;
}

bool IsStageTimeStopped() {
    return Holder<GameTimerTF>().GetRootTimeScale(TimerType::Stage) <= 0.0f;
}

// The component is added only when real time is wanted, but one that is already there is switched
// either way. An effect that once ran in real time thus returns to game time when asked with
// false.
void PlayInRealTime(engine::GameObject& effect, bool isRealTime) {
    engine::Ref<UnscaledParticleObject> unscaled = effect.GetComponent<UnscaledParticleObject>();
    if (!unscaled && isRealTime) unscaled = effect.AddComponent<UnscaledParticleObject>();
    if (unscaled) unscaled->SetEnabled(isRealTime);
}

// Destroys everything the creating actions below have recorded under the object's name, not just
// the latest. A name never recorded is simply done.
bool TriggerAction_DestroyEffect::Doing() {
    if (!data().ObjectName) return true;
    auto& created = triggerSystem().dicCreateObjectInfo;
    const auto effects = created.find(data().ObjectName->Name());
    if (effects == created.end()) return true;
    // The list is taken out before anything is destroyed. The loop therefore runs over its own
    // list, whatever happens to the recorded one, and a second call finds an empty list under the
    // name.
    for (const engine::Ref<engine::GameObject>& effect : std::exchange(effects->second, {}))
        SundriesFunc::Destroy(effect);
    return true;
}

namespace {

struct TriggerAction_CreateEffectByEventArea : EffectAction {
    MORE_PARAMETERS(EffectAction, (Area, AreaName), (Variable, ScaleX), (Variable, ScaleY), (Variable, ScaleZ))
    bool Doing() override {
        if (!data().ObjectName || !data().AreaName) return true;
        const auto effect = SundriesFunc::Instantiate(data().ObjectName, data().AreaName->position,
                                                      data().AreaName->Facing(), UsePool::No);
        if (!effect) return true;
        // Multiplies the effect's own scale axis by axis: (2, 2, 2) with ScaleX 1.5 and the others
        // unset becomes (3, 2, 2).
        effect->SetLocalScale(
            Scale(effect->LocalScale(), {FactorOf(data().ScaleX), FactorOf(data().ScaleY), FactorOf(data().ScaleZ)}));
        // Recorded under the name of the source object, not that of the copy, because
        // TriggerAction_DestroyEffect searches by the source's name.
        triggerSystem().dicCreateObjectInfo[data().ObjectName->Name()].push_back(effect);
        return true;
    }
};

struct TriggerAction_CreateEffectByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (SceneObject, ObjectName), (std::string, ObjectName_origFileName),
                    (Variable, Scale), (bool, AttachChild), (std::string, AttachBoneName))

    bool Doing() override {
        if (!data().ObjectName) return true;
        const EffectOnUnit where{FactorOf(data().Scale), data().AttachChild, data().AttachBoneName};
        // Read once before the loop, so that all units of the group are treated alike.
        const bool isTimeStopped = IsStageTimeStopped();
        return ForMembers([&](QZActor& unit) {
            // With the stage's time stopped, the effect must not follow the unit's playback speed,
            // and PlayInRealTime below lets its particles run on. Either one alone could leave it
            // standing still.
            const auto effect = unit.actionBase()->CreateGameObjectInternal(
                data().ObjectName, {.canDuplicate = true,
                                    .maintenanceIndex = EffectOnUnit::MaintenanceSlot,
                                    .maintenanceAction = where.MaintenanceAction(),
                                    .offsetTrans = &unit.Owner(),
                                    .scale = engine::Vector3::One() * where.scale,
                                    .parentBone = where.ParentBone(),
                                    .affectedParentPlaybackSpeed = !isTimeStopped});
            // Leaves only this unit out; the others of the group still get their effect.
            if (!effect) return;
            PlayInRealTime(*effect, isTimeStopped);
            triggerSystem().dicCreateObjectInfo[data().ObjectName->Name()].push_back(effect);
        });
    }
};

/// The top stack stays when scenes change. An effect on it goes as those on the other stacks do: with their canvas.
engine::Routine EndWithCanvas(engine::Ref<engine::GameObject> effect, engine::Ref<engine::GameObject> canvas) {
    // Looks once a frame and ends as soon as either is gone, so an effect destroyed earlier
    // doesn't keep the routine alive until the canvas goes.
    while (effect && canvas)
        co_await engine::NextFrame();
    SundriesFunc::DestroyImmediate(effect);
}

struct TriggerAction_CreateUIEffect : EffectAction {
    enum class StackEnum : std::int32_t { None, InGame, Main, Common, Modal, Alert, Top };
    MORE_PARAMETERS(EffectAction, (StackEnum, Stack), (bool, Layer))

    bool needCaching() const override { return true; }
    void Caching() override {
        if (data().ObjectName) ObjectPoolMng::Instance().Allocation(data().ObjectName, 1);
    }
    engine::Routine CachingAsync() override { co_return Caching(); }

    bool Doing() override {
        const auto effect = SundriesFunc::Instantiate(data().ObjectName, UsePool::No);
        if (!effect) return true;
        const bool isInFront = data().Layer;
        // Layer decides two things together: true puts the effect on "Effect_UI", false on
        // "Pre_Effect_UI" and, further down, ahead of its siblings in their order.
        SundriesFunc::ChangeLayer(effect, isInFront ? "Effect_UI" : "Pre_Effect_UI");
        const auto stack = ChosenStack();
        // Without a chosen stack the effect hangs directly on the canvas. The parent has to be set
        // before the sibling index, which counts among that parent's children.
        effect->SetParent(stack ? &stack->Owner() : UI::Manager::transformOfCanvas(), engine::KeepPlace::Local);
        if (!isInFront) effect->SetSiblingIndex(0);
        // The canvas is taken now, so the routine watches the present one and isn't misled by its
        // successor after a change of scene.
        if (data().Stack == StackEnum::Top)
            engine::AsyncStepExecutor::Start(EndWithCanvas(effect, UI::Manager::transformOfCanvas()));
        triggerSystem().dicCreateObjectInfo[data().ObjectName->Name()].push_back(effect);
        return true;
    }

    // Null for None and for a value outside the list; Doing then uses the canvas itself.
    UI::Manager::StackRef ChosenStack() const {
        // clang-format off
        switch (data().Stack) {
        case StackEnum::InGame: return UI::Manager::inGame();
        case StackEnum::Main: return UI::Manager::main();
        case StackEnum::Common: return UI::Manager::common();
        case StackEnum::Modal: return UI::Manager::modal();
        case StackEnum::Alert: return UI::Manager::alert();
        case StackEnum::Top: return UI::Manager::top();
        default: return nullptr;
        }
        // clang-format on
    }
};

// Fades

enum class FadeTypeEnum : std::int32_t { FadeOut, FadeIn };

/// Clears the screen once the next scene is there, unless somebody has faded since: its script may do so itself.
engine::Routine ClearCover(engine::Ref<Fade> cover, std::uint32_t change, engine::Color color) {
    constexpr float Seconds = 0.5f;
    // Until loading is over the cover has to stay, or the half-built scene would be seen.
    while (UI::Manager::doSceneLoading())
        co_await engine::NextFrame();
    // The count tells whether this fade is still the latest. Noted as 4 and still 4, the cover is
    // hidden within half a second; if it has become 5, somebody else has taken over and nothing is
    // done.
    if (cover && cover->changeCount() == change) cover->Hide(Seconds, {}, color);
}

/// Fading out covers the screen. A stage may be left before its script has faded in again.
struct TriggerAction_FadeInOut : TriggerAction {
    PARAMETERS((Variable, Duration), (FadeTypeEnum, FadeType))
    engine::Ref<Fade> cover;
    std::uint32_t change = 0;

    // The one thing a derived action may change about the fade, since Doing is final. Destroy asks
    // for it too, so the cover is cleared in the colour it was made with.
    virtual engine::Color CoverColor() const { return engine::Color::Black(); }

    bool Doing() final {
        const engine::Color color = CoverColor();
        const float seconds = data().Duration.Float();
        const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager();
        if (loading && data().FadeType == FadeTypeEnum::FadeIn) loading->FadeIn(seconds, {}, color);
        // Everything below is for fading out only. After a fade-in cover stays as it was, and an
        // action that has never faded out has nothing to clear in Destroy.
        if (!loading || data().FadeType != FadeTypeEnum::FadeOut) return true;
        loading->FadeOut(seconds, {}, color);
        cover = loading->fade();
        // Read after FadeOut has been called, so that this action's own fade isn't mistaken for a
        // later one.
        if (cover) change = cover->changeCount();
        return true;
    }

    void Destroy() override {
        // Only where a stage's trigger system is found, and only after a fade-out. The routine
        // outlives this action, so it is given its values as copies and uses no member.
        if (cover && FindSystem<QZStageTriggerSystem>())
            engine::AsyncStepExecutor::Start(ClearCover(cover, change, CoverColor()));
    }
};

struct TriggerAction_FadeInOutWithColor : TriggerAction_FadeInOut {
    MORE_PARAMETERS(TriggerAction_FadeInOut, (engine::Color, Color))
    engine::Color CoverColor() const override { return data().Color; }
};

/// Fading out hides the view.
struct TriggerAction_FadeInOutUIView : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName), (float, Duration), (FadeTypeEnum, FadeType))
    bool Doing() override {
        // The file name leads to the table's entry, the entry to the class name, and that to the
        // view. If any step finds nothing, the action is done without effect.
        const ViewTable::Item* item = SundriesFunc::GetViewTable(data().UIViewObject_origFileName);
        const engine::Ref<ViewController> view = item ? SundriesFunc::FindUIView(item->viewClassName()) : nullptr;
        if (!view) return true;
        const engine::Ref<Fade> fade = SundriesFunc::AddComponent<Fade>(view->Owner());
        // The group is handed over before Show or Hide, which fade the view through it.
        fade->SetCanvasGroup(SundriesFunc::AddComponent<engine::CanvasGroup>(view->Owner()));
        // The opposite of the cover above, where fading in means hiding it: here the Fade sits on
        // the view itself, so fading in shows it.
        if (data().FadeType == FadeTypeEnum::FadeIn) fade->Show(data().Duration);
        if (data().FadeType == FadeTypeEnum::FadeOut) fade->Hide(data().Duration);
        return true;
    }
};

} // namespace

// TriggerAction_DestroyEffect is declared in the header and not among the local types, but is
// registered here with the actions whose effects it removes.
void RegisterEffectActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_CreateEffectByEventArea, TriggerAction_CreateEffectByGroupID,
                 TriggerAction_DestroyEffect, TriggerAction_CreateUIEffect, TriggerAction_FadeInOut,
                 TriggerAction_FadeInOutWithColor, TriggerAction_FadeInOutUIView>();
}

} // namespace game
