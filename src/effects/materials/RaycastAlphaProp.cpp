/*
 * Fades a prop while a ray from the camera towards a battle actor hits one of its colliders. At
 * creation it makes fading counterparts of the materials whose shaders are in the table. Each
 * frame UpdateCollision casts the rays, and UpdateState takes the answer through Visible,
 * InvisibleWait, Invisible, VisibleWait and back to Visible. The renderer has the fading materials
 * in all states but Visible.
 */
#include "effects/materials/RaycastAlphaProp.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "camera/rig/GCamera.h"
#include "engine/objects/Layers.h"
#include "records/Association.h"

namespace game {

CLASS_TABLE(RaycastAlphaProp, FIELD(duration), FIELD(alphaValue))

namespace {

// From a shader to its fading counterpart. Names are compared whole, so the order does not matter
// even where one name begins with another.
constexpr std::pair<std::string_view, std::string_view> dicChangeShaderName[] = {
    {"Extern/Background/BG_TransparentCutoutWithAlpha",
     "Hidden/Extern/Background/BG_TransparentCutoutWithAlphaAndFade"},
    {"Extern/Background/BG_TransparentCutout", "Hidden/Extern/Background/BG_TransparentCutoutAndFade"},
    {"Extern/Background/BG_Unlit (Lightmap + Ambient)",
     "Hidden/Extern/Background/BG_UnlitAndFade (Lightmap + Ambient)"},
    {"Extern/Background/BG_Transparent", "Hidden/Extern/Background/BG_TransparentAndFade"},
    {"Extern/Background/BG_TransparentCutout_Wind", "Hidden/Extern/Background/BG_TransparentCutoutAndFade_Wind"},
    {"Extern/Toon/Toony-OutlineOnly", "Extern/Toon/Toony-OutlineAlphaOnly"},
    {"Extern/Background/BG_Unlit (Ambient)", "Hidden/Extern/Background/BG_UnlitAndFade (Ambient)"},
    {"Extern/Background/VertexLit", "Extern/Background/VertexLitTransparentFade"},
};

/// Empty for a material whose shader has none.
std::string_view FadingShaderName(const engine::Ref<engine::Material>& material) {
    for (const auto& [shader, fading] : dicChangeShaderName)
        if (material && material->ShaderName() == shader) return fading;
    return {};
}

} // namespace

void RaycastAlphaProp::OnCreate() {
    ComponentEx::OnCreate();
    listCollider = Owner().GetComponents<engine::Collider>();
    renderBase = GetComponent<engine::Renderer>();
    if (!renderBase) return;
    origMaterials = renderBase->SharedMaterials();
    // One known shader is enough to go on. Otherwise, as with no materials at all, alphaMaterials
    // stays empty and OnFrame does nothing.
    if (std::ranges::all_of(origMaterials, &std::string_view::empty, FadingShaderName)) return;
    MakeAlphaMaterials();
    Owner().SetLayer(engine::Layers::Find("DynamicProp"));
}

void RaycastAlphaProp::MakeAlphaMaterials() {
    validMaterials.Clear();
    // Starting from the originals keeps the slots in place. Of three materials with only the
    // second known, the first and third stay the originals and validMaterials holds one.
    alphaMaterials.assign(origMaterials.begin(), origMaterials.end());
    for (engine::Ref<engine::Material>& material : alphaMaterials) {
        const std::string_view name = FadingShaderName(material);
        const engine::Ref<engine::Shader> shader = name.empty() ? nullptr : engine::Shader::Find(name);
        if (!shader) continue;
        material = validMaterials.Make(shader, material);
        material->SetQueue(engine::RenderQueue::Transparent + 1);
    }
    if (validMaterials.All().empty()) alphaMaterials.clear();
}

void RaycastAlphaProp::OnFrame() {
    if (renderBase && !alphaMaterials.empty()) UpdateState(UpdateCollision());
}

void RaycastAlphaProp::OnDestroy() {
    // A prop that ends in mid-fade still has to give back the layer use that TurnTransparent took.
    if (state != State::Visible) TurnOpaque();
    ComponentEx::OnDestroy();
}

bool RaycastAlphaProp::UpdateCollision() {
    // One hidden actor is enough; the search ends at the first hit.
    return std::ranges::any_of(Association<QZActor>::listObject, [this](const engine::Ref<QZActor>& actor) {
        return actor && actor->IsActiveAndEnabled() && actor->usingType() == UsingType::Battle &&
               CheckCollision(*actor);
    });
}

bool RaycastAlphaProp::CheckCollision(const QZActor& actor) {
    constexpr float Reach = 100.0f;
    if (!GCamera::main()) return false;
    const engine::Vector3 eye = GCamera::main()->Owner().Position();
    // Without a state the ray aims at the actor's position itself. With the eye at (0, 10, -10),
    // the actor at the origin and a height of 2, it runs along (0, -8, 10), normalized.
    const float height = actor.stateBase() ? actor.stateBase()->height : 0.0f;
    sourceRay = {eye, Normalize(actor.Owner().Position() + engine::Vector3::Up() * height - eye)};
    return std::ranges::any_of(listCollider, [this](const engine::Ref<engine::Collider>& collider) {
        // The single = is meant: it keeps the result of the cast and tests it.
        return collider && (hitInfoQueue = collider->Cast(sourceRay, Reach));
    });
}

void RaycastAlphaProp::UpdateState(bool checkCollision) {
    if (checkCollision) {
        // No else follows, so the first step of the fade comes in the same frame as the swap. A
        // turn in mid-fade, from VisibleWait, only changes the state and fades from the next frame
        // on.
        if (state == State::Visible) TurnTransparent();
        if (state == State::VisibleWait)
            state = State::InvisibleWait;
        else if (state == State::InvisibleWait && !Fade(-1.0f))
            state = State::Invisible;
    } else {
        if (state == State::Invisible) state = State::VisibleWait;
        if (state == State::InvisibleWait)
            state = State::VisibleWait;
        else if (state == State::VisibleWait && !Fade(1.0f))
            TurnOpaque();
    }
}

void RaycastAlphaProp::TurnTransparent() {
    renderBase->SetMaterials(alphaMaterials);
    delta.Reset(duration, VariationType::Decrease, false);
    state = State::InvisibleWait;
    Owner().SetLayer(engine::Layers::Find("Terrain_Transparent"));
    // Take comes after SetLayer because it reads the layer from the object.
    m_layerUse.Take(Owner().Layer());
}

void RaycastAlphaProp::TurnOpaque() {
    state = State::Visible;
    // The renderer may be gone when this is called from OnDestroy.
    if (renderBase) renderBase->SetSharedMaterials({origMaterials.begin(), origMaterials.end()});
    Owner().SetLayer(engine::Layers::Find("DynamicProp"));
    m_layerUse.GiveBack();
}

bool RaycastAlphaProp::Fade(float direction) {
    // The value is read before Reset and put back after it, so that a fade that turns round goes
    // on from where it is.
    const float remaining = delta.value();
    delta.Reset(duration, direction > 0.0f ? VariationType::Increase : VariationType::Decrease, false);
    delta.SetValue(remaining);
    delta.Update(1.0f);
    // Only the made materials are written, not the originals that fill the other slots. With an
    // alphaValue of 0.4, a ratio of 0.5 gives 0.7. This precedes the return, so the last step also
    // shows its end value.
    for (const engine::Ref<engine::Material>& material : validMaterials.All())
        material->SetFloat("_Fade", engine::Lerp(alphaValue, 1.0f, delta.ratio()));
    return delta.isActive();
}

} // namespace game
