/*
 * Shows one character's actor under a node that a camera of its own views, and replaces it when
 * another id is asked for. A record goes through SetModel into an asynchronous load that ends in
 * OnCreateActor, which parents the actor, starts its motions, then fits its scale, place and
 * light. m_characterID and m_loading together decide whether a request is taken, answered at once
 * or dropped. Taps and automatic play advance the same counter, playedAction. ModelPrefabParts
 * copies its settings into the part and passes the two load events on.
 */
#include "ui/parts/families/CharacterModel.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MARenderTextureOffset.h"
#include "battle/actors/stats/MAState.h"
#include "battle/projectiles/QZProjectile.h"
#include "effects/environment/CharacterLighting.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "ui/framework/manager/Manager.h"

namespace game::Parts::Characters {

CLASS_TABLE_NAMED("Characters.Model", Model, NEEDED_FIELD(model), NEEDED_FIELD(texture), NEEDED_FIELD(modelCamera),
                  FIELD(turnRate), FIELD(interactable), FIELD(playAuto), FIELD(term), FIELD(loop),
                  FIELD(forceLoadWhenLoading), FIELD(batchScaleFactor), FIELD(actions), FIELD(usingType),
                  FIELD(characterLightDirection), FIELD(characterLightRampTexture),
                  FIELD(characterLightRampDiffuseIntensity), FIELD(characterLightRampRimIntensity),
                  FIELD(onWillLoadModel), FIELD(onLoadedModel), METHOD(ShowMotion), METHOD(DestroyModel))
CLASS_TABLE(ModelPrefabParts, FIELD(interactable), FIELD(usingType), FIELD(playAuto), FIELD(term), FIELD(loop),
            FIELD(forceLoadWhenLoading), FIELD(textureColor), FIELD(customizeActions), FIELD(customizedActions),
            FIELD(batchScaleFactor), FIELD(characterLightDirection), FIELD(characterLightRampTexture),
            FIELD(characterLightRampDiffuseIntensity), FIELD(characterLightRampRimIntensity), FIELD(modelCameraPos),
            FIELD(onWillLoadModel), FIELD(onLoadedModel))

void Model::OnCreate() {
    SetByCharacter::OnCreate();
    m_isCreated = true;
    // Kept so that SetModel can undo the user's turning before the next character is shown.
    m_firstDegree = model->LocalEulerAngles().y;
    // Halfway between the planes leaves equal room before and behind the actor. With planes at 1
    // and 9 the depth is 5, and offsetPosition gets a length of 50, which the parent's scale of a
    // tenth brings back to 5.
    const float depth = (modelCamera->NearPlane() + modelCamera->FarPlane()) * 0.5f;
    offsetScale = engine::Vector3::One() * 10.0f * modelCamera->OrthographicSize();
    offsetPosition = modelCamera->Owner().Forward() * 10.0f * depth;
    // An actor may have come while the part was hidden.
    RefreshScale();
}

// Narrows the camera's view, and more so the closer the screen is to a square. 1080 by 1920 gives
// 0.5625, so the size is divided by 1.5625. offsetScale keeps the size that OnCreate read, so the
// model doesn't shrink along with the view and fills more of it.
void Model::OnFirstFrame() {
    SetByCharacter::OnFirstFrame();
    if (!engine::Camera::Main()) return;
    const engine::Vector2 screen = engine::Screen::Size();
    const float squareness = std::min(screen.x, screen.y) / std::max(screen.x, screen.y);
    modelCamera->SetOrthographicSize(modelCamera->OrthographicSize() / (1.0f + squareness));
}

// Starts the actor's current action again after the part was hidden. The qualified call skips an
// override of SetAction in a derived class.
void Model::OnEnable() {
    if (m_createdActor) Model::SetAction(m_createdActor->actionBase()->GetCurrentAction());
}

// Both routines stop first, so that neither goes on working for a part that is being destroyed.
// DestroyCreatedActor must come before the flush, because it adds the last actor's action file to
// the list that is flushed. Without a canvas the actor, the pool and the action files are left
// alone.
void Model::OnDestroy() {
    m_loading.Stop();
    m_playing.Stop();
    if (UI::Manager::canvas()) {
        DestroyCreatedActor();
        if (!UI::Manager::isBattleScene()) ActionCoreMng::Instance().FlushWaitDelete(listCreatedActionName);
    }
    SetByCharacter::OnDestroy();
}

// The actor

void Model::Set(RecordRef data) {
    SetModel(data->CharacterID());
}

// The early return still calls onLoadedModel, so a listener that put up a waiting sign at
// onWillLoadModel can take it down. Without forceLoadWhenLoading, a request for 102 while 101
// loads ends there, and characterID() stays 101. With ignoreLoadModel set, neither event is
// called.
void Model::SetModel(std::int32_t characterID) {
    if (ignoreLoadModel) return;
    onWillLoadModel.Call();
    if (characterID == m_characterID || (m_loading.IsRunning() && !forceLoadWhenLoading)) return onLoadedModel.Call();

    m_loading.Stop();
    // Has to precede the assignment of m_characterID, which it resets to 0 when there was an
    // actor.
    DestroyModel();
    // Before OnCreate, m_firstDegree is still 0. Applying it then would overwrite the node's own
    // angle, and OnCreate would go on to read that 0 as the first degree.
    if (m_isCreated) SetModelRotation(m_firstDegree);
    m_characterID = characterID;
    const engine::RoutineHandle loading = engine::AsyncStepExecutor::Start(
        QZActor::CreateActorAsync(characterID, 1, {.usingType = UsingType::UI, .listForcePieceElement = actions},
                                  [self = Ref<Model>(this)](const Ref<QZActor>& actor) {
                                      // When the part is gone by the time the actor arrives,
                                      // nobody would take the actor over, so it is destroyed here.
                                      self ? self->OnCreateActor(actor) : SundriesFunc::DestroyImmediate(actor);
                                  }));
    // A load that finished inside Start has already run OnCreateActor. Storing its handle now
    // could overwrite that of a newer load, begun by a listener of onLoadedModel.
    if (loading.IsRunning()) m_loading = loading;
}

void Model::OnCreateActor(const Ref<QZActor>& actor) {
    // Cleared before the event at the end, so that a listener that calls SetModel from there isn't
    // turned away as if a load were still running.
    m_loading = {};
    m_createdActor = actor;
    if (!actor) {
        m_characterID = 0; // or the next request for it would count as shown
    } else {
        actor->Owner().SetLayerOfTree(model->Layer());
        actor->Owner().SetParent(model, engine::KeepPlace::Local);
        actor->Owner().SetLocalPosition({});
        if (playAuto)
            m_playing = engine::AsyncStepExecutor::Start(PlayMotions());
        else
            ShowMotion();
        // Must run before RefreshScale, which uses the offset and radius found here.
        RefreshOffset();
        RefreshScale();
        RefreshCharacterLight();
    }
    onLoadedModel.Call();
}

// Resets the motion counter, so the next actor begins with the first action. It doesn't stop a
// running load; SetModel does that itself before it calls this.
void Model::DestroyModel() {
    playedAction = 0;
    QZProjectile::Flush(true);
    DestroyCreatedActor();
}

// Does nothing more than stop the motions when there is no actor, so m_characterID survives while
// a first load is running. Each action file name is noted once, for the flush in OnDestroy.
void Model::DestroyCreatedActor() {
    m_playing.Stop();
    const Ref<QZActor> actor = std::exchange(m_createdActor, nullptr);
    if (!actor) return;
    m_characterID = 0;
    if (const Ref<MBActionBase> player = actor->actionBase();
        player && !std::ranges::count(listCreatedActionName, player->actionFileName))
        listCreatedActionName.push_back(player->actionFileName);

    // The pool is asked for the loaded object while the actor still exists, since the lookup goes
    // by the actor's owner. The loaded object is given back after the actor made from it is gone.
    const Ref<engine::GameObject> loaded = ObjectPoolMng::Instance().GetLoadedObject(&actor->Owner());
    SundriesFunc::DestroyImmediate(actor);
    ObjectPoolMng::Instance().Deallocation(loaded);
}

// Motions

bool Model::ShowMotion() {
    // With three actions and no loop, the calls play 0, 1 and 2, then the counter stays at 3 and
    // further calls return false. With loop, 3 % 3 starts again at 0. The remainder also keeps the
    // index in range when SetActions has brought a shorter list.
    if (!m_createdActor || actions.empty() || (playedAction >= actions.size() && !loop)) return false;
    playedAction %= actions.size();
    SetAction(actions[playedAction++]);
    return true;
}

// Plays the first motion at once and the next after each term. It ends by itself when ShowMotion
// has nothing left; with loop it runs until m_playing is stopped or the actor is gone.
engine::Routine Model::PlayMotions() {
    while (ShowMotion())
        co_await engine::WaitSeconds(term);
}

// Needs an actor, so both callers check m_createdActor first.
std::string Model::ActionOrStand(const std::string& actionName) const {
    return m_createdActor->actionBase()->IsExistAction(actionName) ? actionName : "Stand";
}

void Model::SetAction(const std::string& actionName) {
    if (!m_createdActor) return;
    m_createdActor->actionBase()->SetAction(ActionOrStand(actionName), 0.0f, QZActor::DefaultBlendFrames);
}

// Takes the name by value, because the routine outlives the call and a reference could dangle
// across the waits. If the load brought no actor, nothing happens.
engine::Routine Model::SetActionAsync(std::string actionName) {
    while (m_loading.IsRunning())
        co_await engine::EndOfFrame{};
    if (m_createdActor) m_createdActor->CmdAction(ActionOrStand(actionName));
}

// The model's place in the picture

void Model::RefreshOffset() {
    if (!m_createdActor) return;
    const Ref<MARenderTextureOffset> framing = m_createdActor->rtoBase();
    // Framing data made for this use of the actor wins; otherwise the offset and radius are
    // estimated from its stats. A height of 2 and a unit size of 1 give an offset of 1.5 upwards
    // and a factor of 1 / 1.5. The factor is a reciprocal, so bigger actors are scaled down to
    // fill the picture alike, and a radius of 0 counts as 1 to avoid dividing by it.
    if (const MARenderTextureOffset::ColliderInfo* info = framing ? framing->GetInfo(usingType) : nullptr) {
        unitOffset = info->offset;
        reverseUnitRadius = info->radius == 0.0f ? 1.0f : 1.0f / info->radius;
        return;
    }
    const MAState& state = *m_createdActor->stateBase();
    unitOffset = engine::Vector3::Up() * (state.height / 2.0f) * 1.5f;
    reverseUnitRadius = state.unitSize() == 0.0f ? 1.0f : 1.0f / (state.unitSize() * 1.5f);
}

void Model::RefreshScale() {
    float tallness = 1.0f; // of the screen, beside the one that layouts are made for
    if (const Ref<engine::GameObject> canvas = UI::Manager::transformOfCanvas()) {
        const Ref<engine::CanvasRect> place = canvas->GetComponent<engine::CanvasRect>();
        const engine::Vector2 reference = UI::Manager::canvasScaler()->ReferenceSize();
        // For a reference of 1920 by 1080, a canvas of 1440 by 1080 gives 0.75 * 1.78 = 1.33, and
        // the model grows by a third. A wider canvas gives less than 1, which is raised to 1
        // below. A canvas without a width keeps 1.
        if (place->Width() > 0.0f) tallness = place->Height() / place->Width() * reference.x / reference.y;
    }
    const engine::Vector3 scale = offsetScale * reverseUnitRadius * batchScaleFactor * std::max(tallness, 1.0f);
    model->SetLocalScale(scale);
    // unitOffset is in the actor's own units, so it is scaled before it is subtracted. One axis is
    // enough because offsetScale is the same on all three.
    model->SetLocalPosition(offsetPosition - unitOffset * scale.x);
}

// The setters for the light just store their values. After a change while an actor is shown, this
// has to be called for it to take effect.
void Model::RefreshCharacterLight() {
    const auto environment = Owner().GetComponentInChildren<UIModelGlobalEnvironment>(engine::Search::WithInactive);
    environment->characterLightDirection = characterLightDirection;
    environment->characterLightRampTexture = characterLightRampTexture;
    environment->characterLightRampDiffuseIntensity = characterLightRampDiffuseIntensity;
    environment->characterLightRampRimIntensity = characterLightRampRimIntensity;
}

void Model::SetModelCameraPosition(const engine::Vector3& position) {
    modelCamera->Owner().SetLocalPosition(position);
}

// Turning

void Model::SetModelRotation(float degree) {
    engine::Vector3 degrees = model->LocalEulerAngles();
    degrees.y = degree;
    model->SetLocalEulerAngles(degrees);
}

void Model::OnBeginDrag(const engine::PointerEvent& event) {
    if (!interactable) return;
    draggingModel = true;
    firstTouch = event.position;
    firstTouchDegree = model->LocalEulerAngles().y;
}

void Model::OnDrag(const engine::PointerEvent& event) {
    // Turns from the angle at the start of the drag, not from the last event, so rounding doesn't
    // add up. At a turnRate of 1, dragging 30 pixels to the right from 180 degrees gives 150.
    if (interactable) SetModelRotation(firstTouchDegree + (firstTouch.x - event.position.x) * turnRate);
}

// A release that ends a drag isn't a tap and plays no motion. The flag is cleared even if
// interactable was switched off during the drag.
void Model::OnPointerUp(const engine::PointerEvent&) {
    if (!std::exchange(draggingModel, false) && interactable) ShowMotion();
}

// The model's holder

bool ModelPrefabParts::OnCreateParts() {
    if (!characterLightRampTexture)
        characterLightRampTexture = SundriesFunc::LoadAsset<engine::Texture>(CharacterViewLight::defaultRampTextureName,
                                                                             {.usePool = UsePool::No});
    Model& model = *PartsComponent();
    model.SetInteractable(interactable);
    model.SetBatchScaleFactor(batchScaleFactor);
    model.SetPlayAuto(playAuto);
    model.SetTerm(term);
    model.SetUsingType(usingType);
    model.SetLoop(loop);
    model.SetForceLoadWhenLoading(forceLoadWhenLoading);
    model.SetTextureColor(textureColor);
    model.SetCharacterLightDirection(characterLightDirection);
    model.SetCharacterLightRampTexture(characterLightRampTexture);
    model.SetCharacterLightRampDiffuseIntensity(characterLightRampDiffuseIntensity);
    model.SetCharacterLightRampRimIntensity(characterLightRampRimIntensity);
    model.SetModelCameraPosition(modelCameraPos);
    // When customizeActions is off, the part keeps its own list. When it is on, an empty list is
    // passed too and leaves the model without motions.
    if (customizeActions) model.SetActions(customizedActions);
    // Removes the handlers before adding them, so that a second run for the same part doesn't bind
    // them twice and pass each event on double.
    OnDestroyParts();
    model.onWillLoadModel.Add<&ModelPrefabParts::OnWillLoadModel>(this);
    model.onLoadedModel.Add<&ModelPrefabParts::OnLoadedModel>(this);
    return true;
}

bool ModelPrefabParts::OnDestroyParts() {
    PartsComponent()->onWillLoadModel.Remove<&ModelPrefabParts::OnWillLoadModel>(this);
    PartsComponent()->onLoadedModel.Remove<&ModelPrefabParts::OnLoadedModel>(this);
    return true;
}

// Reaches a part that already exists. The field textureColor stays as it was and is what
// OnCreateParts hands over; SetInteractable treats its field the same way.
void ModelPrefabParts::SetTextureColor(const engine::Color& color) {
    if (const Ref<Model> model = PartsComponent()) model->SetTextureColor(color);
}

void ModelPrefabParts::SetInteractable(bool isInteractable) {
    if (const Ref<Model> model = PartsComponent()) model->SetInteractable(isInteractable);
}

} // namespace game::Parts::Characters
