// What a script does for the player's eyes and ears: cameras, light, the stage's objects, music and messages.

#include "assets/loader/AssetLoads.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "camera/rig/LobbyCameras.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "core/util/MathEx.h"
#include "effects/environment/IntegratedEnvironment.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/draw/scene/Renderer.h"
#include "screens/ar/ARViewer.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "triggers/actions/units/UnitActions.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

namespace {

/// Done at once, and nothing happens without a stage.
struct StageAction : TriggerAction {
    // Called from Doing only when there is a current stage, so an override needs no null check of
    // its own.
    virtual void Apply(QZStage& stage) = 0;
    // Returns true with or without a stage, so a script that runs outside a stage moves on instead
    // of waiting here. It is final so that subclasses can only fill in Apply.
    bool Doing() final {
        if (const engine::Ref<QZStage> stage = QZStage::currentStage()) Apply(*stage);
        return true;
    }
};

// Cameras

struct TriggerAction_ActiveCamera : StageAction {
    PARAMETERS((Variable, CameraName), (ActiveCameraEffect, EffectType), (Variable, Duration))
    void Apply(QZStage& stage) override {
        // The name and the duration are variables that are read here, when the action runs, so a
        // script may have changed them just before.
        stage.ActiveDefineCamera(data().CameraName.Text(), data().EffectType, data().Duration.Float());
    }
};

/// Files give it a takeover, which it doesn't use.
struct TriggerAction_SetEmptyCamera : TriggerAction {
    PARAMETERS((ActiveCameraEffect, EffectType), (Variable, Duration))
    bool Doing() override {
        GCamera::main()->SetEmptyCamera();
        return true;
    }
};

/// Each such action makes a viewer of its own when it first runs, and anew when that went with its scene.
struct TriggerAction_StartARSession : TriggerAction {
    engine::Ref<ARViewer> arViewer;

    // The blocking way to a viewer. Doing falls back on it, so it must leave `arViewer` set, as
    // MakeViewer does.
    void Caching() override {
        MakeViewer(SundriesFunc::LoadAsset<engine::GameObject>(ARViewer::AssetPath, {.usePool = UsePool::No}));
        arViewer->Caching();
    }
    // The same two steps as Caching, but waiting without blocking. The viewer has to be made
    // before its own CachingAsync can be awaited.
    engine::Routine CachingAsync() override {
        MakeViewer(
            co_await LoadAssetAsyncOperation<engine::GameObject>::Start(ARViewer::AssetPath, {.usePool = UsePool::No}));
        co_await arViewer->CachingAsync();
    }
    bool Doing() override {
        // Empty when no caching came first or when the viewer has gone since. The load then
        // blocks, but the session still starts in this call.
        if (!arViewer) Caching();
        arViewer->Init(GCamera::main()->cameraBase());
        // Comes after Init, which is given the camera's base before the main camera is switched to
        // the empty one.
        GCamera::main()->SetEmptyCamera();
        return true;
    }

    // Both ways of caching end here. The loaded object is only the model for a new instance, made
    // outside the pool, and just its ARViewer component is kept. A second call replaces the
    // reference to the earlier viewer.
    void MakeViewer(const engine::Ref<engine::GameObject>& loaded) {
        arViewer = SundriesFunc::Instantiate(loaded, UsePool::No)->GetComponent<ARViewer>();
    }
};

// Turns the lobby's camera and is done at once: the script doesn't wait for `Duration` to pass.
struct TriggerAction_RotateLobbyCamera : TriggerAction {
    PARAMETERS((float, Angle), (float, Duration))
    bool Doing() override {
        const engine::Ref<GCamera> rig = GCamera::main();
        // Without a camera rig, or while another camera than the lobby's is active, nothing turns
        // and the action still counts as done. The angle changes its sign on the way: 30 in the
        // file is passed on as -30.
        if (rig && rig->IsActive<GLobbyRootCamera>())
            rig->FindCamera<GLobbyRootCamera>()->SetRotate(-data().Angle, data().Duration);
        return true;
    }
};

struct TriggerAction_SetStageActiveCamera : StageAction {
    PARAMETERS((game::CameraIndex, CameraIndex), (bool, OnOff))
    void Apply(QZStage& stage) override { stage.SetActiveCamera(data().CameraIndex, data().OnOff); }
};

// Light

struct EnvironmentAction : StageAction {
    // Called only when both the stage and its environment exist: Doing checks the first, Apply the
    // second.
    virtual void Change(IntegratedEnvironment& environment) = 0;
    void Apply(QZStage& stage) final {
        // A stage without an environment skips the change, and Doing still reports the action as
        // done.
        if (stage.enviBase()) Change(*stage.enviBase());
    }
};

// Goes to the stage itself and not through EnvironmentAction, so the call is made even when the
// stage has no `enviBase`.
struct TriggerAction_ChangeStageEnvPreset : StageAction {
    PARAMETERS((std::string, PresetName))
    void Apply(QZStage& stage) override { stage.ApplyEnvPreset(data().PresetName); }
};

// Picks its preset by number, where ChangeStageEnvPreset goes by name, and needs the stage's
// environment to be there.
struct TriggerAction_ApplyIntegratedEnvironmentPreset : EnvironmentAction {
    PARAMETERS((Variable, Value))
    void Change(IntegratedEnvironment& environment) override { environment.ApplyEventPreset(data().Value.Int()); }
};

// `Duration` is handed to the environment. The action itself ends at once, so the next action may
// run while the color is still changing.
struct TriggerAction_ChangeStageAmbientColor : EnvironmentAction {
    PARAMETERS((float, Duration), (engine::Color, Color))
    void Change(IntegratedEnvironment& environment) override {
        environment.ChangeAmbientColor(data().Duration, data().Color);
    }
};

struct TriggerAction_ChangeCharGlobalColor : EnvironmentAction {
    PARAMETERS((float, Duration), (engine::Color, Color))
    void Change(IntegratedEnvironment& environment) override {
        environment.ChangeCharGlobalColor(data().Duration, data().Color);
    }
};

struct TriggerAction_ChangeCharGlobalLight : EnvironmentAction {
    PARAMETERS((float, Duration), (float, X), (float, Y), (float, Z), (TextureAsset, RampTexture),
               (Variable, DiffuseIntensity), (Variable, RimIntensity))
    void Change(IntegratedEnvironment& environment) override {
        // The three floats go in as one vector in the order X, Y, Z. The two intensities are
        // variables and are read only now, while the other values stand fixed in the file.
        environment.ChangeCharGlobalLight(data().Duration, {data().X, data().Y, data().Z}, data().RampTexture,
                                          data().DiffuseIntensity.Float(), data().RimIntensity.Float());
    }
};

// Units

struct TriggerAction_ApplyActorTintColor : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (engine::Color, Color))
    bool Doing() override {
        // What ForLiving returns is the result of the action, so that call decides whether the
        // script goes on.
        return ForLiving([&](QZActor& unit) { unit.ApplyTintColor(data().Color); });
    }
};

/// Waits for an object that is there to get its mirror.
struct TriggerAction_SetReflectedTarget : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (SceneObject, ObjectName), (std::string, ObjectName_origFileName),
                    (std::string, ChildName))
    bool Doing() override {
        engine::Ref<engine::GameObject> object = data().ObjectName;
        // An object that belongs to no scene isn't the one standing in the stage, so the stage is
        // searched for one of the same name. An object that already has a scene is used as it is.
        if (object && !object->GetScene()) object = TriggerAssets::FindInStage(object->Name());
        // Both an empty name and the text "None" mean the object itself. Any other name moves the
        // search on to that child, and the mirror is then expected there.
        if (!data().ChildName.empty() && data().ChildName != "None")
            object = SundriesFunc::FindChildObject(object, data().ChildName);
        // With no object there is nothing to wait for. Returning false here would hold up the
        // script for good if the object never appears.
        if (!object) return true;

        const engine::Ref<PlanarReflection> mirror = object->GetComponent<PlanarReflection>();
        // Without a mirror the result is false and ForMembers isn't reached, so nothing is added
        // and the action is tried again. Once the mirror is there, the renderers of each unit and
        // of its children are added to it.
        return mirror && ForMembers([&](QZActor& unit) {
                   mirror->AddReflectionRenderers(unit.Owner().GetComponentsInChildren<engine::Renderer>());
               });
    }
};

/// What a stage's script hides is shown again after the stage.
struct TriggerAction_UserAvatarPartsSetting : TriggerAction {
    PARAMETERS((TableEnum::Parts, PartsType), (bool, Block))
    bool hides = false;

    bool Doing() override {
        UserInfoTF& user = Holder<UserInfoTF>();
        // Notes whether this action was the one to block the part, so it must be worked out before
        // SetBlockUserParts changes the data. A free part gives true. On a second run the part is
        // already in the data, and the old `hides` keeps it true. A part that was blocked before
        // the first run gives false, and Destroy leaves it blocked. With `Block` off it is false
        // again.
        hides = data().Block && (hides || !user.blockPartsData().contains(data().PartsType));
        user.SetBlockUserParts(data().PartsType, data().Block);
        return true;
    }

    void Destroy() override {
        // FindHolder may return null, which is checked below, because the user's data can be gone
        // by the time the action is destroyed.
        const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
        if (hides && user && FindSystem<QZStageTriggerSystem>()) user->SetBlockUserParts(data().PartsType, false);
    }
};

// The stage's objects

/// Done at once, and nothing happens without its object.
struct ObjectAction : TriggerAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName))
    virtual void Apply(engine::GameObject& object) = 0;
    // A missing object ends the action as done, so Apply can rely on its reference.
    bool Doing() final {
        if (data().ObjectName) Apply(*data().ObjectName);
        return true;
    }
};

/// An obstacle blocks the cells of its name while it is shown.
struct TriggerAction_ShowHideObject : ObjectAction {
    MORE_PARAMETERS(ObjectAction, (bool, ShowHide))
    void Apply(engine::GameObject& object) override {
        object.SetActive(data().ShowHide);
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        // Only an object below a QZStage in the hierarchy has its cells switched. The cells are
        // found by the object's name, so renaming it in the scene would cut the link.
        if (stage && stage->heightBase() && SundriesFunc::FindInParents<QZStage>(&object))
            stage->heightBase()->EnableDynamicAttribute(object.Name(), data().ShowHide);
    }
};

struct TriggerAction_MoveObject : ObjectAction {
    MORE_PARAMETERS(ObjectAction, (Area, AreaName))
    void Apply(engine::GameObject& object) override {
        // Without an area the object keeps both its place and its direction.
        if (!data().AreaName) return;
        const TriggerEventArea& area = *data().AreaName;
        // The area is asked for its center with a small random shift, so two moves to one area
        // needn't end on the same spot. The height is dropped afterwards by MathEx.
        object.SetPosition(MathEx::IgnoreYAxis(
            area.GetCenterPosition(TriggerEventArea::IgnoreYAxis::No, TriggerEventArea::MicroRandom::Yes)));
        object.SetForward(area.direction);
    }
};

struct TriggerAction_RotateObject : ObjectAction {
    MORE_PARAMETERS(ObjectAction, (std::int32_t, X), (std::int32_t, Y), (std::int32_t, Z))
    void Apply(engine::GameObject& object) override {
        // Whole degrees from the file, turned into a rotation that is added to the present one and
        // doesn't replace it: a Y of 90 run twice makes a half turn.
        const auto turn = engine::Quaternion::Euler(static_cast<float>(data().X), static_cast<float>(data().Y),
                                                    static_cast<float>(data().Z));
        // With the turn on the right, it goes about the object's own axes. Swapping the two
        // factors would turn it about the axes of its parent.
        object.SetLocalRotation(object.LocalRotation() * turn);
    }
};

// Sound

struct MusicAction : TriggerAction {
    // Shared by the actions that start music and differ only in where the clip comes from.
    PARAMETERS((Variable, FadeDelta), (bool, Loop), (float, LoopStartSec))
    bool Play(const engine::Ref<engine::AudioClip>& music) const {
        const SoundMng::Repeat repeat = data().Loop ? SoundMng::Repeat::Forever : SoundMng::Repeat::Once;
        // Without a clip the music that is playing goes on untouched, and the action is done all
        // the same.
        if (music) SoundMng::Instance().PlayBGM(music, data().FadeDelta.Float(), repeat, data().LoopStartSec);
        return true;
    }
};

struct TriggerAction_PlayBGM : MusicAction {
    MORE_PARAMETERS(MusicAction, (SoundClip, BGMName))
    bool Doing() override { return Play(data().BGMName); }
};

struct TriggerAction_PlayBGMByStageTable : MusicAction {
    MORE_PARAMETERS(MusicAction, (std::int32_t, Index))
    bool Doing() override {
        // Without a stage the clip is null, which Play passes over.
        return Play(QZStage::currentStage() ? QZStage::currentStage()->GetReserveBGM(data().Index) : nullptr);
    }
};

struct TriggerAction_StopBGM : TriggerAction {
    PARAMETERS((Variable, FadeDelta))
    bool Doing() override {
        SoundMng::Instance().StopBGM(data().FadeDelta.Float());
        return true;
    }
};

// Starts the sound and ends at once, without waiting for it to finish.
struct TriggerAction_PlaySound : TriggerAction {
    PARAMETERS((SoundClip, SoundName))
    bool Doing() override {
        SoundMng::Instance().PlaySound(data().SoundName);
        return true;
    }
};

// Messages

struct TriggerAction_ShowMessageAlarm : TriggerAction {
    PARAMETERS((MessageAlarmUI::CharType, CharType), (Variable, StringTableID), (Variable, Time))
    bool Doing() override {
        // `Time` is passed on as the alarm's `delta`. The script doesn't wait for the alarm to go
        // away.
        const MessageAlarmUI::Options options{.priorityLevel = MessageAlarmUI::PriorityLevel::Normal,
                                              .delta = data().Time.Float(),
                                              .charType = data().CharType};
        MessageAlarmUI::ShowAlarm(data().StringTableID.Text(), options);
        return true;
    }
};

struct TriggerAction_ShowPopupTutorial : TriggerAction {
    PARAMETERS((bool, OnOff), (TableEnum::TutorialScene, TutorialScene), (std::int32_t, Value))
    ReplyWait closing;

    bool Doing() override {
        // Switched off, the action does nothing and is done. It doesn't close a popup that is
        // already open.
        if (!data().OnOff) return true;
        // Begin is called only while there is no request yet, so the repeated calls of a waiting
        // action don't open a second popup. Until the reply arrives, Poll holds the script here.
        if (!closing.request())
            TutorialManager::ShowTutorialPopup(data().TutorialScene, data().Value, TutorialManager::ShowSeen::Yes,
                                               closing.Begin());
        return closing.Poll();
    }
};

} // namespace

// The types above live in an unnamed namespace, so no other file can register them: a new action
// has to be added to this list.
void RegisterPresentationActions(TriggerRegistry& registry) {
    // The shared bases, such as StageAction and ObjectAction, stay out of the list, since they
    // leave functions for their subclasses to fill in.
    registry
        .Add<TriggerAction_ActiveCamera, TriggerAction_SetEmptyCamera, TriggerAction_StartARSession,
             TriggerAction_RotateLobbyCamera, TriggerAction_SetStageActiveCamera, TriggerAction_ChangeStageEnvPreset,
             TriggerAction_ApplyIntegratedEnvironmentPreset, TriggerAction_ChangeStageAmbientColor,
             TriggerAction_ChangeCharGlobalColor, TriggerAction_ChangeCharGlobalLight,
             TriggerAction_ApplyActorTintColor, TriggerAction_SetReflectedTarget, TriggerAction_UserAvatarPartsSetting,
             TriggerAction_ShowHideObject, TriggerAction_MoveObject, TriggerAction_RotateObject, TriggerAction_PlayBGM,
             TriggerAction_PlayBGMByStageTable, TriggerAction_StopBGM, TriggerAction_PlaySound,
             TriggerAction_ShowMessageAlarm, TriggerAction_ShowPopupTutorial>();
}

} // namespace game
