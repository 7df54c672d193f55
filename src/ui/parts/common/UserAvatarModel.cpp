/*
 * Builds an avatar's actor under root, dresses and poses it, and controls the picture that shows
 * it. Set and SetAsync take the same path: BeginRequest, an actor made or kept, PrepareActor,
 * FinishRequest. They share m_request, by which a load that was overtaken while waiting knows that
 * its actor is no longer wanted. The PrefabParts class copies the template's settings into the
 * model and passes its two events on.
 */
#include "ui/parts/common/UserAvatarModel.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "effects/environment/CharacterLighting.h"
#include "engine/canvas/Image.h"
#include "state/UserInfoTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "ui/framework/fitting/DynamicRenderTexture.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/common/DragRotater.h"

namespace game {

CLASS_TABLE(UserAvatarModel, NEEDED_FIELD(root), FIELD(dynamicRT), FIELD(texture), FIELD(interactComp),
            FIELD(globalEnviBase), FIELD(setLoadingIndicatorPositionAsModel), FIELD(showRawImage),
            FIELD(showLoadingIndicator), FIELD(characterLightDirection), FIELD(characterLightRampTexture),
            FIELD(characterLightRampDiffuseIntensity), FIELD(characterLightRampRimIntensity), FIELD(onWillLoadModel),
            FIELD(onLoadedModel), METHOD(ResetRotation), METHOD(SetIdle), METHOD(DestroyModel))
CLASS_TABLE(UserAvatarModelPrefabParts, FIELD(allowTouchAction), FIELD(allowDragRotation), FIELD(doNotShowImage),
            FIELD(setLoadingIndicatorPositionAsModel), FIELD(textureColor), FIELD(characterLightDirection),
            FIELD(characterLightRampTexture), FIELD(characterLightRampDiffuseIntensity),
            FIELD(characterLightRampRimIntensity), FIELD(onWillLoadModel), FIELD(onLoadedModel))

namespace {

// The ID may be the key of a THPlayerCharList row, which then names the character to build;
// without such a row it is used as the character's ID itself.
std::int32_t CharacterOf(const UserPartsData& partsData) {
    const THPlayerCharList* avatar = GTableMng::Instance().Key2Item<THPlayerCharList>(partsData.charID);
    return avatar ? avatar->charID : partsData.charID;
}

} // namespace

void UserAvatarModel::OnCreate() {
    // Has to be read before anything turns root, as ResetRotation goes back to this angle.
    m_firstDegree = root->LocalEulerAngles().y;
    if (!globalEnviBase)
        globalEnviBase = Owner().GetComponentInChildren<UIModelGlobalEnvironment>(engine::Search::WithInactive);
}

void UserAvatarModel::OnEnable() {
    // An actor that was kept gets its current action queued again, not Idle.
    if (m_createdActor) QueueAction(m_createdActor->actionBase()->GetCurrentAction());
}

void UserAvatarModel::OnDestroy() {
    DestroyModel();
}

// Building

void UserAvatarModel::Set(const UserPartsData& partsData, UsingType usingType, std::int32_t actorUniqueID) {
    if (!BeginRequest(partsData)) return;
    if (!m_createdActor) m_createdActor = QZActor::CreateActor(CharacterOf(partsData), 0, {.usingType = usingType});
    if (!m_createdActor) return;
    PrepareActor(partsData, actorUniqueID);
    FinishRequest();
}

// The data is taken by value because the routine goes on after its caller has returned, when a
// reference could be dangling.
engine::Routine UserAvatarModel::SetAsync(UserPartsData partsData, UsingType usingType, std::int32_t actorUniqueID) {
    if (!BeginRequest(partsData)) co_return;
    const engine::Ref<UserAvatarModel> self = this; // a part that was never shown ends without its destruction step
    // Taken after BeginRequest has counted up, so it is this request's own number.
    const std::uint32_t request = m_request;
    std::optional<LoadingIndicatorHold> indicator;
    if (!m_createdActor) {
        indicator.emplace(showLoadingIndicator ? "LOADING_USERAVATAR" : "");
        setLoadingIndicatorPositionAsModel ? indicator->BeginAt(&Owner()) : indicator->Begin();
        // Transparent at once while there is no actor; FinishRequest brings the picture back.
        if (texture) texture->CrossFadeAlpha(0.0f, 0.0f);
        engine::Ref<QZActor> made;
        co_await QZActor::CreateActorAsync(CharacterOf(partsData), 1, {.usingType = usingType},
                                           [&made](const engine::Ref<QZActor>& actor) { made = actor; });
        // If request 2 arrives while request 1 loads, m_request is 2 and the first load destroys
        // what it made, even for the same character. self is tested first, because m_request
        // belongs to a component that may be gone.
        if (!self || request != m_request) {
            SundriesFunc::DestroyImmediate(made);
            co_return;
        }
        // Stored only after the check, so a late load cannot replace the actor of a newer request.
        m_createdActor = made;
    }
    if (!m_createdActor) co_return;
    PrepareActor(partsData, actorUniqueID);
    m_createdActor->ApplyTintColor(engine::Color::White());
    // The hold is dropped before FinishRequest, so listeners of onLoadedModel run without it.
    indicator.reset();
    FinishRequest();
}

// Counts up before anything else, so that a request with empty data also cancels a load under way.
// An empty request calls no event.
bool UserAvatarModel::BeginRequest(const UserPartsData& partsData) {
    ++m_request;
    // Stores the new ID and compares the old one in a single step. With the same ID the actor
    // stays, and the callers skip creation.
    if (std::exchange(m_characterID, partsData.charID) != partsData.charID) DestroyModel();
    if (partsData.IsEmpty()) return false;
    onWillLoadModel.Call();
    return true;
}

// Needs m_createdActor. Runs for new and kept actors alike, so it also undoes a turn of root and
// puts a kept actor back to Idle.
void UserAvatarModel::PrepareActor(const UserPartsData& partsData, std::int32_t actorUniqueID) {
    ResetRotation();
    RefreshCharacterLight();
    if (actorUniqueID != NoUniqueID) m_createdActor->SetUniqueID(unique::id(UserInfoTF::usn, actorUniqueID));
    if (const auto body = m_createdActor->GetComponent<MAPartsBody>()) {
        // The parts come first, since the mesh is built from them.
        body->SetParts(partsData);
        body->BuildMesh(MAPartsBody::BlockedParts::Skip);
    }
    if (const engine::Ref<MAFaceControl> face = m_createdActor->faceControlBase()) face->Initialize();
    SetAnchor();
    SetIdle();
}

void UserAvatarModel::FinishRequest() {
    // Also after Set: the request that it has overtaken left the picture transparent.
    if (texture) texture->CrossFadeAlpha(1.0f, 0.0f);
    // Leaves the setting as it is; called for its effects, above all the refresh of the render
    // texture now that the actor is in place.
    SetDoNotShowImage(!showRawImage);
    onLoadedModel.Call();
}

void UserAvatarModel::DestroyModel() {
    // The member is emptied before the actor is destroyed, so nothing reached during the
    // destruction finds it there.
    SundriesFunc::DestroyImmediate(std::exchange(m_createdActor, nullptr));
}

// Posing

void UserAvatarModel::ResetRotation() {
    // Only the vertical axis goes back; the other two angles keep their present values.
    engine::Vector3 degrees = root->LocalEulerAngles();
    degrees.y = m_firstDegree;
    root->SetLocalEulerAngles(degrees);
}

// The setters of the light only store their values. They reach the environment here, with the next
// request or by a direct call.
void UserAvatarModel::RefreshCharacterLight() {
    if (!globalEnviBase) return;
    globalEnviBase->characterLightDirection = characterLightDirection;
    globalEnviBase->characterLightRampTexture = characterLightRampTexture;
    globalEnviBase->characterLightRampDiffuseIntensity = characterLightRampDiffuseIntensity;
    globalEnviBase->characterLightRampRimIntensity = characterLightRampRimIntensity;
}

void UserAvatarModel::SetAnchor() {
    if (!m_createdActor) return;
    engine::GameObject& actor = m_createdActor->Owner();
    actor.SetLayerOfTree(root->Layer());
    actor.SetParent(root, engine::KeepPlace::Local);
    // Parented with its local values kept, the actor would carry over its own offset; these three
    // lines put it exactly on root at scale 1.
    actor.SetLocalPosition({});
    actor.SetLocalRotation({});
    actor.SetLocalScale(engine::Vector3::One());
}

void UserAvatarModel::SetIdle() {
    if (m_createdActor) QueueAction("Idle");
}

// Does not check for an actor; callers do so first.
void UserAvatarModel::QueueAction(std::string actionName) {
    m_createdActor->actionBase()->SetActionQueue(actionName, 0, QZActor::DefaultBlendFrames);
}

// Settings

void UserAvatarModel::SetAllowAction(bool isAllowed) {
    if (interactComp) interactComp->SetTouchAction(isAllowed);
}

void UserAvatarModel::SetAllowDrag(bool isAllowed) {
    if (interactComp) interactComp->SetDraggable(isAllowed);
}

void UserAvatarModel::SetTextureColor(const engine::Color& color) {
    if (texture) texture->SetColor(color);
}

void UserAvatarModel::SetDoNotShowImage(bool disable) {
    // Kept for FinishRequest, which applies it again after each build.
    showRawImage = !disable;
    if (dynamicRT) dynamicRT->SetEnabled(false);
    if (dynamicRT && showRawImage) dynamicRT->Refresh();
    if (texture) texture->SetEnabled(showRawImage);
    // A hidden picture also loses touch and drag. Showing it again does not bring them back; they
    // have to be allowed anew.
    if (showRawImage) return;
    SetAllowAction(false);
    SetAllowDrag(false);
}

// The model's holder

bool UserAvatarModelPrefabParts::OnCreateParts() {
    if (!characterLightRampTexture)
        characterLightRampTexture =
            SundriesFunc::LoadAsset<engine::Texture>(CharacterViewLight::defaultRampTextureName);
    UserAvatarModel& model = *PartsComponent();
    model.SetAllowAction(allowTouchAction);
    model.SetAllowDrag(allowDragRotation);
    model.SetTextureColor(textureColor);
    // Has to follow the two permissions above, since hiding the picture takes both away; in the
    // other order a hidden model would accept touches.
    model.SetDoNotShowImage(doNotShowImage);
    model.SetLoadingIndicatorPositionAsModel(setLoadingIndicatorPositionAsModel);
    model.SetCharacterLightDirection(characterLightDirection);
    model.SetCharacterLightRampTexture(characterLightRampTexture);
    model.SetCharacterLightRampDiffuseIntensity(characterLightRampDiffuseIntensity);
    model.SetCharacterLightRampRimIntensity(characterLightRampRimIntensity);
    // Removing first keeps a repeated call from registering the listeners twice, which would pass
    // each event on twice.
    StopListening();
    model.onWillLoadModel.Add<&UserAvatarModelPrefabParts::OnWillLoadModel>(this);
    model.onLoadedModel.Add<&UserAvatarModelPrefabParts::OnLoadedModel>(this);
    return true;
}

bool UserAvatarModelPrefabParts::OnDestroyParts() {
    StopListening();
    return true;
}

void UserAvatarModelPrefabParts::StopListening() {
    PartsComponent()->onWillLoadModel.Remove<&UserAvatarModelPrefabParts::OnWillLoadModel>(this);
    PartsComponent()->onLoadedModel.Remove<&UserAvatarModelPrefabParts::OnLoadedModel>(this);
}

} // namespace game
