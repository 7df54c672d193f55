/*
 * Keeps a shadow object under its actor by casting rays at the ground, then derives its size and
 * alpha from how high the actor is held. The first frame gathers the actor, the renderer, the
 * bones and the unscaled look; after that the actor's use type decides what a frame updates.
 * Position comes before scale and alpha, because the height is measured from where the shadow has
 * just been put. The battle case ends with a second ray that tints the actor itself through its
 * hit material.
 */
#include "effects/shadows/ActorShadowControl.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/QZCutscene.h"
#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "effects/environment/LightmapToPrefab.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/physics/Rays.h"

namespace game {

CLASS_TABLE(ActorShadowControl, FIELD(minShadowAlpha), FIELD(minShadowScale))

namespace {

// Keeps the shadow from lying in the same plane as the ground, where the two would flicker.
constexpr float ShadowLift = 0.005f;

/// Looks down from one unit above the point.
std::optional<engine::RayHit> GroundBelow(const engine::Vector3& point, float reach, std::string_view layer) {
    // The reach counts from the raised start, so a reach of 15 finds ground down to 14 units below
    // the point. Starting higher also finds ground slightly above the feet.
    return engine::Rays::Nearest({point + engine::Vector3::Up(), -engine::Vector3::Up()}, reach,
                                 engine::Rays::MaskOf({layer}));
}

} // namespace

void ActorShadowControl::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    m_rootAlpha = 1.0f;
    // This lookup replaces an actor that was set before the first frame.
    m_attachActor = Owner().GetComponentInParents<QZActor>(engine::Search::WithInactive);
    rendererBase = Owner().GetComponentInChildren<engine::MeshRenderer>(engine::Search::WithInactive);
    if (rendererBase && rendererBase->SharedMaterial()) origColor = rendererBase->SharedMaterial()->MainColor();
    // Later sizes are computed from this one rather than from the current scale, so the shrinking
    // does not add up over frames.
    origScale = Owner().LocalScale();
    dragOffsetHeight = SundriesFunc::GetGameConfigFloat("TAG_DRAGPOINT", 3.0f);
    if (!m_attachActor) return;

    const engine::Ref<engine::GameObject> actor = &m_attachActor->Owner();
    offsetDummyTrans = SundriesFunc::FindChildObject(actor, "Drag_Dummy");
    rootBoneTrans = SundriesFunc::FindChildObject(actor, "c_c1");
    // Second name to try for the root bone. If neither exists, GetShadowPosition falls back to the
    // actor's own position.
    if (!rootBoneTrans) rootBoneTrans = SundriesFunc::FindChildObject(actor, "Bip001");
}

void ActorShadowControl::OnFrame() {
    if (!m_attachActor) return;
    switch (m_attachActor->usingType()) {
    case UsingType::Exhibit:
        // Here the shadow marks the drop position and lies flat; its scale and alpha stay as they
        // are.
        if (const auto& deck = m_attachActor->battleDeckTF()) Owner().SetPosition(deck->expectedDropPosition);
        Owner().SetRotation({});
        break;
    case UsingType::Battle:
        UpdatePositionAndAngle();
        UpdateAlphaAndScale();
        UpdateAttachActorInsideLightmapShade();
        break;
    case UsingType::Lobby:
    case UsingType::FriendLobby:
    case UsingType::Cutscene:
        UpdatePositionAndAngle();
        UpdateAlphaAndScale();
        break;
    default:
        break;
    }
}

void ActorShadowControl::OnDestroy() {
    ComponentEx::OnDestroy();
    // Leaving early also skips the scale, which is fine: UpdateAlphaAndScale changes it only when
    // there is a renderer.
    if (!rendererBase) return;
    rendererBase->SetProperties({});
    // A shadow that goes back to its pool while it is small would take that for its full size.
    Owner().SetLocalScale(origScale);
}

engine::Vector3 ActorShadowControl::GetShadowPosition() {
    const engine::Vector3 feet = m_attachActor->Owner().Position();
    const engine::Vector3 root = rootBoneTrans ? rootBoneTrans->Position() : feet;
    return shadowPos = {root.x, feet.y, root.z};
}

void ActorShadowControl::UpdatePositionAndAngle() {
    const engine::GameObject& actor = m_attachActor->Owner();
    const UsingType use = m_attachActor->usingType();
    const bool isInCutscene = QZCutscene::Instance() && QZCutscene::Instance()->IsPlaying();
    // No ray is cast here: the shadow takes the actor's own height, follows the pelvis sideways
    // and keeps its rotation.
    if (use == UsingType::Lobby || use == UsingType::FriendLobby || isInCutscene) {
        const auto pelvis = m_attachActor->aniBase() ? m_attachActor->aniBase()->pelvis() : nullptr;
        const engine::Vector3 above = pelvis ? pelvis->Position() : actor.Position();
        return Owner().SetPosition({above.x, actor.Position().y, above.z});
    }
    const auto ground = GroundBelow(GetShadowPosition(), 15.0f, "Terrain");
    // Without ground in reach the shadow stays where it last was.
    if (!ground) return;
    Owner().SetPosition(ground->point + engine::Vector3::Up() * ShadowLift);
    // The cross product gives a forward direction that lies in the slope. On flat ground with the
    // actor's right at (1, 0, 0) it is (0, 0, 1). When no rotation comes out of it, the old one is
    // kept.
    const auto onSlope = engine::Quaternion::LookAlong(Cross(ground->normal, -actor.Right()), ground->normal);
    if (onSlope) Owner().SetRotation(*onSlope);
}

void ActorShadowControl::UpdateAlphaAndScale() {
    if (!rendererBase) return;
    const float height = offsetDummyTrans ? offsetDummyTrans->Position().y - Owner().Position().y : 0.0f;
    // 1 on the ground, 0 at dragOffsetHeight and above. With a limit of 3, a height of 1.5 gives
    // 0.5: the default minimum scale of 0.7 becomes 0.85 of full size, and for an original alpha
    // of 1 the minimum of 0.15 becomes 0.575, before m_rootAlpha is multiplied in.
    const float nearness = 1.0f - engine::Clamp01(height / dragOffsetHeight);
    Owner().SetLocalScale(origScale * engine::Lerp(minShadowScale, 1.0f, nearness));

    // Starts from the present values so that others set on this renderer survive. The shared
    // material is not touched.
    engine::PropertyValues properties = rendererBase->Properties();
    properties.SetColor("_Color",
                        origColor.WithAlpha(m_rootAlpha * engine::Lerp(minShadowAlpha, origColor.a, nearness)));
    rendererBase->SetProperties(std::move(properties));
}

void ActorShadowControl::UpdateAttachActorInsideLightmapShade() {
    // White takes back an earlier tint once the actor has left the shaded ground.
    if (CheckUpdateAttachActorInsideLightmapShade() || !m_attachActor) return;
    if (const auto hitMaterial = m_attachActor->hitMatBase()) hitMaterial->SetBaseModifyColor(engine::Color::White());
}

bool ActorShadowControl::CheckUpdateAttachActorInsideLightmapShade() {
    const auto stage = QZStage::currentStage();
    if (!m_attachActor || !m_attachActor->hitMatBase() || !stage || !stage->lightmapBase()) return false;
    const auto ground = GroundBelow(m_attachActor->Owner().Position(), 10.0f, "Terrain_ApplyLightmapShade");
    // The renderer has to sit on the same object as the collider that was hit.
    const auto renderer = ground ? ground->collider->GetComponent<engine::Renderer>() : nullptr;
    // An index of -1 counts as having no lightmap to read.
    if (!renderer || renderer->LightmapIndex() == -1) return false;

    const float shade = stage->lightmapBase()->GetLightmapShadeValue(renderer->LightmapIndex(), ground->LightmapUv());
    m_attachActor->hitMatBase()->SetBaseModifyColor(engine::Color::White() * shade);
    return true;
}

} // namespace game
