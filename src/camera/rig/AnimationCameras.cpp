/*
 * Lets rigs with animated nodes steer the main camera in two ways: as a kind of GCamera that takes
 * over the node's pose, and as a component beside it that can add the pose to what the active kind
 * has placed. Both put a copy of the rig into a holder, which also carries the clip player. A play
 * call only queues a clip's name; the next late step that finds a player starts it, and the node's
 * pose is then read.
 */
#include "camera/rig/AnimationCameras.h"

#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/ActionElement.h"
#include "battle/actions/motion/MBAniBase.h"
#include "camera/rig/SimpleCameras.h"
#include "core/scene/SceneObjects.h"
#include "engine/base/TextCase.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(GAniCamera)
CLASS_TABLE(MixAniToCamera, LATE_ORDER(11)) // right after the active kind

namespace {

/// Replaces the holder by a new one, and gives the copy of the rig in it; absent when none can be made.
Ref<GameObject> BuildRig(Ref<GameObject>& holder, const std::string& prefix, const Ref<GameObject>& objLoaded) {
    // The old holder goes even when there is nothing to load, so a call without a rig clears the
    // old one.
    engine::DestroyNow(std::exchange(holder, nullptr));
    if (!objLoaded) return nullptr;
    holder = GameObject::Make(prefix + objLoaded->Name(), ObjectPoolMng::Instance().rootActiveSceneNotPool());
    const Ref<GameObject> rig = SundriesFunc::Instantiate(objLoaded, UsePool::No);
    if (rig) rig->SetParent(holder);
    return rig;
}

Ref<MBAniBase> AddRigPlayer(GameObject& holder) {
    const Ref<MBAniBase> player = SundriesFunc::AddComponent<MBAniBase>(holder);
    player->animationDefaultLoop = false;
    return player;
}

} // namespace

// GAniCamera

void GAniCamera::Initialize(const Ref<GameObject>& objLoaded, const engine::Vector3& pivotOffset,
                            const engine::Quaternion& pivotRotation) {
    const Ref<GameObject> rig = BuildRig(objInst, "AniCamPrefab_", objLoaded);
    if (!rig) return;
    // The holder carries the pivot, so the whole clip is turned and moved by it while the nodes
    // keep their local motion.
    objInst->SetRotation(pivotRotation);
    objInst->SetPosition(pivotOffset);
    correctionAxis = engine::Quaternion::Euler(0.0f, -90.0f, 0.0f);
    FindNodes(*rig);
    aniBase = AddRigPlayer(*objInst);
}

// A lone child is the camera's node whatever its name. Otherwise, with Camera01 and
// Camera01.Target, the dot keeps the second from being taken for the camera, and it becomes the
// target.
void GAniCamera::FindNodes(const GameObject& rig) {
    if (rig.ChildCount() == 1) {
        pivotChildObject = rig.Child(0);
        return;
    }
    for (const Ref<GameObject>& node : rig.Children()) {
        const std::string name = engine::ToLower(node->Name());
        const auto has = [&name](std::string_view part) { return name.find(part) != name.npos; };
        if (!pivotChildObject && has("camera") && !has(".")) pivotChildObject = node;
        if (has(".target")) pivotTargetObject = node;
    }
}

// Only the last call before the late step counts; its name waits in the queue until there is a
// player.
void GAniCamera::PlayCamera(std::string aniName, float framesPerSecond, Pace pace) {
    queueAnimationName = std::move(aniName);
    fps = framesPerSecond;
    ignoreFps = pace == Pace::RealTime;
}

void GAniCamera::OnActive(const Ref<GCameraBase>&) {
    targetFov = 60.0f;
}

void GAniCamera::OnDeactived() {
    // After a takeover from itself, the rig is the one that has just begun.
    if (rootCamera->activeCamera().Get() != this) engine::DestroyNow(objInst);
}

void GAniCamera::StartQueuedClip() {
    animationName = std::exchange(queueAnimationName, {});
    aniBase->ChangeAnimation(animationName, 0.0f, 0.0f);
    aniBase->SetFPS(ignoreFps ? ActionFramesPerSecond : fps, 0);
    if (const Ref<engine::ClipPlayer> player = aniBase->animationBase())
        player->SetClock(ignoreFps ? engine::ClipClock::Real : engine::ClipClock::Game);
}

void GAniCamera::Place() {
    if (!queueAnimationName.empty() && aniBase) StartQueuedClip();
    if (!pivotChildObject) return;
    Owner().SetPosition(pivotChildObject->Position());
    if (!pivotTargetObject) return Owner().SetRotation(pivotChildObject->Rotation() * correctionAxis);
    const engine::Vector3 sight = Normalize(pivotTargetObject->Position() - pivotChildObject->Position());
    // The node's up gives the roll. When no rotation comes back, the camera keeps the one it has.
    if (const auto looking = engine::Quaternion::LookAlong(sight, pivotChildObject->Up()))
        Owner().SetRotation(*looking);
}

// MixAniToCamera

void MixAniToCamera::Initialize(const Ref<GameObject>& objLoaded) {
    const Ref<GameObject> rig = BuildRig(objInst, "MixAniPrefab_", objLoaded);
    if (!rig) return;
    rig->SetLocalPosition({});
    rig->SetLocalRotation({});
    if (rig->ChildCount() > 0) pivotChildObject = rig->Child(0);
    aniBase = AddRigPlayer(*objInst);
}

void MixAniToCamera::Play(std::string aniName, bool loops) {
    SetEnabled(true);
    queueAnimationName = std::move(aniName);
    loop = loops;
    const Ref<GCamera> rig = GCamera::main();
    // Without a kind that places the camera, mixing would add the offset in every frame.
    isMix = !rig || !rig->IsActive<GEmptyCamera>();
    if (!rig) return;
    // Taken off first, so repeated calls leave one binding. The delegate reports later switches
    // only, which is why isMix is first set from the active kind above.
    rig->onChangeCameraDelegate().Remove<&Self::OnChangeCamera>(this);
    rig->onChangeCameraDelegate().Add<&Self::OnChangeCamera>(this);
}

// Destroys the rig as well, so Initialize has to come before the next Play.
void MixAniToCamera::Stop() {
    SetEnabled(false);
    if (const Ref<GCamera> rig = GCamera::main()) rig->onChangeCameraDelegate().Remove<&Self::OnChangeCamera>(this);
    if (aniBase) aniBase->StopAnimation();
    engine::DestroyNow(std::exchange(objInst, nullptr));
}

void MixAniToCamera::OnChangeCamera(const engine::ClassTable* type) {
    isMix = type != &GEmptyCamera::Class();
}

void MixAniToCamera::OnLateFrame() {
    if (!queueAnimationName.empty() && aniBase) {
        aniBase->ChangeAnimation(std::exchange(queueAnimationName, {}), 0.0f, 0.0f,
                                 loop ? MBAniBase::Repeat::Loop : MBAniBase::Repeat::Once);
        aniBase->SetFPS(ActionFramesPerSecond, 0);
    }
    if (!pivotChildObject) return;
    // When mixing, the node's position is added along the world's axes: a camera at (0, 5, 0) and
    // a node at (1, 0, 0) give (1, 5, 0). The node's rotation is applied in the camera's own axes.
    Owner().SetPosition(isMix ? Owner().Position() + pivotChildObject->Position() : pivotChildObject->Position());
    Owner().SetRotation(isMix ? Owner().Rotation() * pivotChildObject->Rotation() : pivotChildObject->Rotation());
}

// The holder is no child of this object and would otherwise stay behind.
void MixAniToCamera::OnDestroy() {
    ComponentEx::OnDestroy();
    engine::DestroyNow(objInst);
}

} // namespace game
