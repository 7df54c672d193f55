// Cutscenes, animated cameras and props, and the show of a draw.

#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/rig/AnimationCameras.h"
#include "core/scene/SceneObjects.h"
#include "engine/base/Random.h"
#include "screens/gacha/directing/QZGachaStage.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/tutorial/PlayAnimation.h"

namespace game {

namespace {

// Cutscenes

/// Puts a cutscene on an area, and waits until it has ended or was skipped.
struct CutsceneAction : TriggerAction {
    PARAMETERS((Area, AreaName), (SceneObject, ObjectName), (std::string, ObjectName_origFileName),
               (CutsceneSkipType, SkipType), (bool, NeedCaching))
    engine::Ref<QZCutscene> cutsceneBase;
    // Set once Start has succeeded, so that later calls of Doing only ask whether the cutscene
    // still plays. Cleared at the end, which lets the same action run again.
    bool showing = false;

    /// False when there is nothing to play.
    virtual bool Play() = 0;

    bool needCaching() const override { return data().NeedCaching; }
    // PrepareAhead answers false for a copy it has found as well as for a failure, so the clips
    // are cached only for a copy made just now.
    void Caching() override {
        if (PrepareAhead()) cutsceneBase->Caching();
    }
    engine::Routine CachingAsync() override {
        if (PrepareAhead()) co_await cutsceneBase->CachingAsync();
    }

    // The first call starts the cutscene, the following ones answer false while it plays, and the
    // last one reports the end and destroys the copy. A missing object or area, or nothing to
    // play, ends the action at once.
    bool Doing() final {
        // The order matters: Start uses the object and the area, and mustn't run again while
        // showing is set.
        if (!data().ObjectName || !data().AreaName || (!showing && !Start())) return true;
        if (cutsceneBase && cutsceneBase->IsPlaying()) return false;
        showing = false;
        // Start succeeds only with a cutscene, so it is missing here only if it went away
        // meanwhile. The action then ends without the completion events.
        if (!cutsceneBase) return true;

        // Taken before the events go out, so the copy can still be destroyed if a handler clears
        // cutsceneBase.
        const engine::Ref<engine::GameObject> object = &cutsceneBase->Owner();
        // The events carry the object named in the parameters and not the copy that was played, so
        // listeners can compare it with their own parameters.
        const TriggerArguments arguments{engine::Ref<engine::GameObject>(data().ObjectName)};
        triggerSystem().OnEvent(TriggerEvent::EventType::OnCompleteCutscene, arguments);
        QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::OnCompleteCutscene, arguments);
        engine::DestroyNow(object);
        return true;
    }

    // Destroy needs the reference, so it is cleared only afterwards.
    void Finish() override {
        Destroy();
        cutsceneBase = nullptr;
    }
    // The cache is released while the cutscene still exists. The reference itself stays set;
    // clearing it is left to Finish.
    void Destroy() override {
        if (!cutsceneBase) return;
        cutsceneBase->ReleaseCaching();
        SundriesFunc::Destroy(&cutsceneBase->Owner());
    }

    bool Create() {
        const auto object = SundriesFunc::Instantiate(data().ObjectName, data().AreaName->position,
                                                      data().AreaName->Facing(), UsePool::No);
        cutsceneBase = object ? object->GetComponent<QZCutscene>() : nullptr;
        // An object without a QZCutscene can't be played or found later through cutsceneBase, so
        // it is removed at once.
        if (!cutsceneBase) engine::DestroyNow(object);
        return static_cast<bool>(cutsceneBase);
    }

    /// True for a new copy, whose cast is still to be made.
    bool PrepareAhead() {
        if (!data().ObjectName || !data().AreaName) return false;
        // A cutscene of this name that already exists is taken over instead of making another. The
        // result is then false, but cutsceneBase is set and Start will use it.
        cutsceneBase = QZCutscene::FindCreatedCutscene(data().ObjectName->Name());
        if (cutsceneBase || !Create()) return false;
        // Kept inactive until Start, so that it doesn't begin to act while it is only being
        // prepared.
        cutsceneBase->Owner().SetActive(false);
        return true;
    }

    bool Start() {
        // A copy prepared ahead is used as it is; otherwise creating and caching happen here, in
        // the call that starts it.
        if (!cutsceneBase) {
            if (!Create()) return false;
            // Also for one that was to be cached ahead and wasn't: its cast would lack the clips.
            cutsceneBase->Caching();
        }
        // Switched on before Play, which works on the live object and its components.
        cutsceneBase->Owner().SetActive(true);
        showing = Play();
        // With nothing to play, its first frame would take the camera and the touches, and nobody would end it.
        if (!showing) cutsceneBase->Owner().SetActive(false);
        return showing;
    }
};

struct TriggerAction_PlayCutsceneByEventArea : CutsceneAction {
    MORE_PARAMETERS(CutsceneAction, (Variable, ActionName), (Variable, InsideActionName1), (Area, AreaName1),
                    (Variable, InsideActionName2), (Area, AreaName2), (Variable, InsideActionName3), (Area, AreaName3))
    bool Play() override {
        QZCutscene::CustomPositions positions;
        // An entry needs both a name and an area. One that lacks either is left out and the later
        // ones move up: with the first and third filled, the list has two entries.
        const auto add = [&positions](const VariableParameter& actionName, const auto& area) {
            if (actionName && !actionName.Text().empty() && area)
                positions.push_back({actionName.Text(), area->position, area->direction});
        };
        add(data().InsideActionName1, data().AreaName1);
        add(data().InsideActionName2, data().AreaName2);
        add(data().InsideActionName3, data().AreaName3);
        cutsceneBase->Play(data().ActionName.Text(), QZCutscene::Start::Immediate, data().SkipType,
                           std::move(positions));
        return true;
    }
};

struct TriggerAction_PlayCutsceneRandomByEventArea : CutsceneAction {
    MORE_PARAMETERS(CutsceneAction, (bool, DeactiveStageLayerEffect))
    bool Play() override {
        using enum QZCutscene::StageLayerEffect;
        const engine::Ref<MBActionBase> actions = cutsceneBase->actionBase();
        // Tested before the draw, since there is no index to choose from an empty list. False
        // makes Start switch the copy off again.
        if (!actions || actions->GetElementCount() == 0) return false;
        const int index = engine::Random::Shared().Range(0, actions->GetElementCount());
        cutsceneBase->Play(actions->GetElementName(index), QZCutscene::Start::Immediate, data().SkipType, {},
                           data().DeactiveStageLayerEffect ? Deactive : Keep);
        return true;
    }
};

struct TriggerAction_StopCutscene : TriggerAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName))
    bool Doing() override {
        const auto cutscene = data().ObjectName ? QZCutscene::FindCreatedCutscene(data().ObjectName->Name()) : nullptr;
        // A copy that was only prepared ahead isn't playing and is left alone, so the action that
        // is going to show it keeps its cached clips.
        if (!cutscene || !cutscene->IsPlaying()) return true;
        cutscene->ReleaseCaching();
        SundriesFunc::Destroy(&cutscene->Owner());
        return true;
    }
};

// Animated cameras

struct CameraRigAction : TriggerAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName), (std::string, ClipName))
    bool needCaching() const override { return true; }
    void Caching() override {
        if (data().ObjectName) ObjectPoolMng::Instance().Allocation(data().ObjectName, 1);
    }
    // Does the same work in one go; it is a routine only because the interface asks for one.
    engine::Routine CachingAsync() override { co_return Caching(); }
};

struct TriggerAction_ActiveAnimationCamera : CameraRigAction {
    MORE_PARAMETERS(CameraRigAction, (Area, AreaName), (ActiveCameraEffect, EffectType), (Variable, Duration))
    bool Doing() override {
        if (!data().ObjectName || !data().AreaName) return true;
        // The camera is made active first, then given its object and place, and only then its
        // clip, which needs that object. The action doesn't wait for the clip to end.
        const auto camera = GCamera::main()->SetActive<GAniCamera>(data().EffectType, data().Duration.Float());
        camera->Initialize(data().ObjectName, data().AreaName->position, data().AreaName->Facing());
        camera->PlayCamera(data().ClipName, ActionFramesPerSecond, GAniCamera::Pace::GameTime);
        return true;
    }
};

/// The clip "None" stops it.
struct TriggerAction_PlayMixAnimationCamera : CameraRigAction {
    MORE_PARAMETERS(CameraRigAction, (bool, Loop))
    bool Doing() override {
        // The component is added on first use and kept on the main camera, so a later action finds
        // the same one and can stop or replace what it plays.
        engine::Ref<MixAniToCamera> mix = GCamera::main()->GetComponent<MixAniToCamera>();
        if (!mix) mix = GCamera::main()->Owner().AddComponent<MixAniToCamera>();
        // Stopping needs no object and is therefore tested first. For any other clip, a missing
        // object leaves what is playing as it was.
        if (data().ClipName == "None") {
            mix->Stop();
        } else if (data().ObjectName) {
            mix->Initialize(data().ObjectName);
            mix->Play(data().ClipName, data().Loop);
        }
        return true;
    }
};

// Props

struct TriggerAction_PlayAnimation : TriggerAction {
    // Only starts the animation; the script goes on without waiting for its end.
    PARAMETERS((std::string, AnimationTag), (std::string, AnimationName))
    bool Doing() override {
        PlayAnimation::Play(data().AnimationTag, data().AnimationName);
        return true;
    }
};

// The show of a draw. Both wait for the gacha's stage.

struct TriggerAction_CreateGachaDirecting : TriggerAction {
    // Makes nothing itself: it is done as soon as a gacha stage is current, and holds the script
    // back until then.
    bool Doing() override { return static_cast<bool>(QZGachaStage::Current()); }
};

struct TriggerAction_DestroyGachaDirecting : TriggerAction {
    // Without a stage it answers false and is tried again; with one, it tears the show down and is
    // done in the same call.
    bool Doing() override {
        const engine::Ref<QZGachaStage> stage = QZGachaStage::Current();
        if (stage) stage->DestroyGachaDirecting();
        return static_cast<bool>(stage);
    }
};

} // namespace

// CutsceneAction and CameraRigAction aren't listed: they hold what their derived actions share,
// and leave Play and Doing to them.
void RegisterCutsceneActions(TriggerRegistry& registry) {
    registry
        .Add<TriggerAction_PlayCutsceneByEventArea, TriggerAction_PlayCutsceneRandomByEventArea,
             TriggerAction_StopCutscene, TriggerAction_ActiveAnimationCamera, TriggerAction_PlayMixAnimationCamera,
             TriggerAction_PlayAnimation, TriggerAction_CreateGachaDirecting, TriggerAction_DestroyGachaDirecting>();
}

} // namespace game
