// What the lobby's trigger file does to its decorations, its camera, its units and the AR viewer.
#include "battle/actions/player/MBActionBase.h"
#include "camera/rig/LobbyCameras.h"
#include "core/scene/SceneObjects.h"
#include "engine/physics/CapsuleMover.h"
#include "screens/ar/ARViewer.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/QZLobbyStage.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "triggers/actions/units/UnitActions.h"

namespace game {

namespace {

/// Done at once, and without effect on another stage.
struct LobbyAction : TriggerAction {
    // Gets a stage that has already been checked, and that Doing holds by reference until this
    // returns, so derived actions needn't test it again.
    virtual void DoIn(QZLobbyStage& stage) = 0;

    // The answer is the same whether or not a lobby was found, so a derived action can't ask to be
    // run again. One that has to wait must derive from TriggerAction itself, as
    // TriggerAction_BuildLobbyDeco does.
    bool Doing() override {
        if (const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current()) DoIn(*stage);
        return true;
    }
};

// Decorations

struct TriggerAction_InitLobbyDeco : LobbyAction {
    PARAMETERS((Area, AreaName), (Variable, BuildKey))
    void DoIn(QZLobbyStage& stage) override {
        stage.DecoManager()->Init(data().BuildKey.Text(), data().AreaName.target.get());
    }
};

/// Waits until the server has told of those decorations.
struct TriggerAction_BuildLobbyDeco : TriggerAction {
    PARAMETERS((bool, MyOrFriend))
    bool Doing() override {
        // Looked up anew at each call: once the lobby has been left, the wait ends here instead of
        // going on for a list nobody will show.
        const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current();
        if (!stage) return true;
        const LobbyDeco& deco =
            data().MyOrFriend ? Holder<UserInfoTF>().lobbyDeco() : Holder<VisitFriendTF>().lobbyDeco();
        // Nothing has been released or built up to this point, so the next call can simply start
        // over.
        if (deco.empty()) return false;
        stage->DecoManager()->ReleasePropsNotIn(deco); // what stands there is the last owner's
        for (const auto& [slot, id] : deco)
            stage->BuildDecoProp(slot, id);
        // Once for the whole list, after its last prop, and not once per slot.
        stage->PostBuildProcess();
        return true;
    }
};

struct TriggerAction_BuildLobbyDecoGoodsByTable : LobbyAction {
    // BuildKey names the slot. DecoTableID is read only for showing; hiding releases whatever prop
    // the slot holds, whichever table entry it was built from.
    PARAMETERS((std::int32_t, DecoTableID), (Variable, BuildKey), (bool, ShowHide))
    void DoIn(QZLobbyStage& stage) override {
        if (data().ShowHide)
            stage.BuildDecoProp(data().BuildKey.Text(), data().DecoTableID);
        else
            stage.ReleaseDecoProp(data().BuildKey.Text());
    }
};

struct TriggerAction_LobbyShowHideDeco : LobbyAction {
    // Unlike TriggerAction_BuildLobbyDecoGoodsByTable this keeps the prop and only switches its
    // object on or off, so showing it again needs no table ID. A slot without a prop is passed
    // over.
    PARAMETERS((Variable, BuildKey), (bool, ShowHide))
    void DoIn(QZLobbyStage& stage) override {
        if (const auto prop = stage.DecoManager()->GetProp(data().BuildKey.Text()))
            prop->Owner().SetActive(data().ShowHide);
    }
};

struct TriggerAction_CullingLobbyDeco : LobbyAction {
    // ShowHide false culls the decorations up to Distance, true brings the culled ones back.
    // Distance isn't read for the way back; Duration counts for both.
    PARAMETERS((Variable, Distance), (bool, ShowHide), (Variable, Duration))
    void DoIn(QZLobbyStage& stage) override {
        if (data().ShowHide)
            stage.DecoManager()->RestoreCulledObject(data().Duration.Float());
        else
            stage.DecoManager()->CullingFrustum(data().Distance.Float(), data().Duration.Float());
    }
};

// Close-ups

/// A flight at whose end the decorations up to the distance fade out. Its variables are read only then.
GLobbyZoomInCamera::Flight CloseUp(const auto& data, std::function<float()> distance) {
    // Holds its own copies of both variables instead of a reference to the action's data, because
    // it runs only when the flight is over. The stage is looked up at that time too, since the
    // lobby may have been left on the way.
    const auto fadeOut = [distance = std::move(distance), fadeDuration = data.fadeDuration] {
        if (const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current())
            stage->DecoManager()->CullingFrustum(distance(), fadeDuration.Float());
    };
    // Duration and transparentFactor belong to the flight itself and are therefore read now, at
    // its start.
    return {data.Duration.Float(), data.transparentFactor.Float(), fadeOut};
}

/// The camera takes the pose of an object of the stage; the area is what it looks at.
struct TriggerAction_LobbyCameraZoomInToDeco : TriggerAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName), (Variable, Duration),
               (Area, AreaName), (Variable, fadeDuration), (Variable, transparentFactor))
    bool Doing() override {
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        const std::string_view path = data().ObjectName_origFileName;
        // Only the part behind the first slash is searched for below the stage's object:
        // "Room/Shelf/Lamp" becomes "Shelf/Lamp". A path without a slash moves nothing.
        const std::size_t slash = path.find('/');
        if (!stage || slash == path.npos) return true;
        const auto pose = SundriesFunc::FindChildObject(&stage->Owner(), path.substr(slash + 1));
        // Comes before the camera is switched, so a missing object leaves the present camera in
        // charge.
        if (!pose) return true;

        const auto camera = GCamera::main()->SetActive<GLobbyZoomInCamera>();
        // Measured once, from the area to where the camera will stand, and passed on as a fixed
        // number: with 3 units between them, the decorations are culled up to 3.
        const float distance = Distance(data().AreaName->position, pose->Position());
        camera->SetTarget(pose->Position(), pose->Forward(), CloseUp(data(), [distance] { return distance; }));
        return true;
    }
};

struct TriggerAction_LobbyCameraZoomInToUnit : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, Duration), (Variable, OffsetDistance), (Variable, fadeDuration),
                    (Variable, transparentFactor))
    bool Doing() override {
        return ForMembers([this](QZActor& unit) {
            // A copy of the variable, not its value, so that the function below can read it at the
            // end of the flight without needing this action.
            const VariableParameter distance = data().OffsetDistance;
            // Half the capsule's height above the unit's position: a height of 2 aims 1 above it.
            const engine::Vector3 middle =
                unit.Owner().Position() + engine::Vector3::Up() * (unit.ccBase()->Height() / 2);
            // OffsetDistance is read twice, now for the camera's place and at the end of the
            // flight for the culling. If the variable changes in between, the two differ.
            GCamera::main()->SetActive<GLobbyZoomInCamera>()->SetTarget(
                middle, distance.Float(), CloseUp(data(), [distance] { return distance.Float(); }));
        });
    }
};

// Units

struct TriggerAction_LobbyShowHideUnit : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (bool, ShowHide), (Variable, Immediate))
    bool Doing() override {
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        // A stage without its enviBase counts as done, not as something to wait for.
        if (!stage || !stage->enviBase()) return true;
        return ForMembers([this](QZActor& unit) { data().ShowHide ? Show(unit) : Hide(unit); });
    }

    static void Show(QZActor& unit) {
        // Hide may have started either of the two, depending on Immediate, so both have to be
        // looked for.
        for (const char* hiding : {"Invisible", "Invisible_Loop"})
            if (unit.ExistMixedAction(hiding)) unit.actionBase()->StopMixedAction(hiding);
        // Showing a unit twice doesn't queue the action a second time.
        if (!unit.ExistMixedAction("Visible")) unit.SetMixedActionQueue("Visible", QZActor::SameAction::Ignore);
    }

    // Stops a running "Visible" first, then leaves a unit alone that is already hiding. One that
    // is on "Invisible" therefore stays on it even if Immediate now asks for the loop; Immediate
    // matters only for a unit not yet hiding.
    void Hide(QZActor& unit) const {
        if (unit.ExistMixedAction("Visible")) unit.actionBase()->StopMixedAction("Visible");
        if (unit.ExistMixedAction("Invisible") || unit.ExistMixedAction("Invisible_Loop")) return;
        unit.SetMixedActionQueue(data().Immediate.Bool() ? "Invisible_Loop" : "Invisible", QZActor::SameAction::Ignore);
    }
};

// The AR viewer

struct TriggerAction_PauseARSession : TriggerAction {
    // Done whether or not there is a viewer, so a script that pauses without one isn't held up.
    bool Doing() override {
        if (const engine::Ref<ARViewer> viewer = ARViewer::Instance()) viewer->Pause();
        return true;
    }
};

struct TriggerAction_DoARInterruptMode : TriggerAction {
    bool Doing() override {
        if (const engine::Ref<ARViewer> viewer = ARViewer::Instance()) viewer->ProcessingInterrupt();
        return true;
    }
};

} // namespace

// The types above are local to this file, so the registry learns of them only through this list,
// and a new action has to be added to it. LobbyAction is absent because it leaves DoIn open.
void RegisterLobbyActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_InitLobbyDeco, TriggerAction_BuildLobbyDeco, TriggerAction_BuildLobbyDecoGoodsByTable,
                 TriggerAction_LobbyShowHideDeco, TriggerAction_CullingLobbyDeco, TriggerAction_LobbyCameraZoomInToDeco,
                 TriggerAction_LobbyCameraZoomInToUnit, TriggerAction_LobbyShowHideUnit, TriggerAction_PauseARSession,
                 TriggerAction_DoARInterruptMode>();
}

} // namespace game
