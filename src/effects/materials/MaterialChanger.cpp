/*
 * Swaps the materials of a tree of renderers by layer and fades them while an effect runs.
 * Gathering sorts the renderers' own materials into Body and Outline and remembers the renderer
 * and slot of each. An effect has materials of its own, made from those defaults, so gathering has
 * to come before effects are added. A start puts them into curMaterials and UpdateMaterials writes
 * that to the renderers; the frame step then moves clock and fade until the layer goes back to its
 * defaults. The lists of renderers, exclusions and gathered materials share one index.
 */
#include "effects/materials/MaterialChanger.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "core/scene/SceneObjects.h"
#include "effects/materials/MaterialAnimations.h"
#include "effects/shadows/ActorShadowControl.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/draw/scene/SkinnedRenderer.h"

namespace game {

ENUM_TABLE(MaterialLayer, MEMBER(Body), MEMBER(Outline), MEMBER(Post))
CLASS_TABLE(UnaffectedMaterialChangeRenderer, FIELD(unaffectedMaterialIndex))
CLASS_TABLE(MaterialEffectInfo, FIELD(tribe), FIELD(prefab))
CLASS_TABLE(MaterialChanger, METHOD(RecalculateMaterials), METHOD(RevertAllMaterialEffect))

namespace {

// Registering and removing both build the receiver here, so that both name the same method and
// object.
MBActionBase::OnChangeFrameRateFunc FrameRateReceiver(MaterialChanger* changer) {
    return MBActionBase::OnChangeFrameRateFunc::To<&MaterialChanger::OnChangeFrameRate>(changer);
}

} // namespace

// MaterialEffect

void MaterialChanger::MaterialEffect::SetTexture(engine::PropertyName propName,
                                                 const engine::Ref<engine::Texture>& texture) const {
    // The values stay on the materials that the effect has now. RecalculateMaterials makes others
    // from the defaults, so callers have to set them again after it.
    for (const auto& material : listMaterial())
        material->SetTexture(propName, texture);
}

void MaterialChanger::MaterialEffect::SetColor(engine::PropertyName propName, const engine::Color& color) const {
    for (const auto& material : listMaterial())
        material->SetColor(propName, color);
}

void MaterialChanger::MaterialEffect::SetFloat(engine::PropertyName propName, float value) const {
    for (const auto& material : listMaterial())
        material->SetFloat(propName, value);
}

// Steps

void MaterialChanger::OnCreate() {
    ComponentEx::OnCreate();
    actorBase = GetComponent<QZActor>();
    if (actorBase && actorBase->actionBase())
        actorBase->actionBase()->InsertOnChangeFrameRateReceiver(FrameRateReceiver(this));
    firstUpdate = true;
    Initialize(Owner());
}

void MaterialChanger::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // An object without renderers at its creation may have got them by now.
    if (listRendererBase.empty()) Initialize(Owner());
    shadowBase = Owner().GetComponentInChildren<ActorShadowControl>(engine::Search::WithInactive);
}

void MaterialChanger::OnFrame() {
    // Once the actor is initialized, the search repeats each frame until a shadow control turns
    // up.
    if (firstUpdate && !shadowBase && actorBase && actorBase->initializeComplete) {
        shadowBase = Owner().GetComponentInChildren<ActorShadowControl>(engine::Search::WithInactive);
        firstUpdate = !shadowBase;
    }
    for (MaterialEffect& effect : effectMaterials) {
        if (!effect.isApply) continue;
        // Update comes first in the condition, so that the clock of a loop moves too. The revert
        // ends all effects of that name, also on other layers, but leaves the deque itself as it
        // is, so this loop can go on.
        if (effect.durationImp.Update(1.0f) || effect.isLoop)
            ShowFade(effect);
        else
            RevertMaterialEffect(effect.name);
    }
}

void MaterialChanger::OnDestroy() {
    if (actorBase && actorBase->actionBase())
        actorBase->actionBase()->RemoveOnChangeFrameRateReceiver(FrameRateReceiver(this));
    RestoreAllOutlineWidths();
    ComponentEx::OnDestroy();
}

void MaterialChanger::OnChangeFrameRate(bool isMixedAction, float fps) {
    // Scrolls keep the rate of the last action that was not mixed.
    if (isMixedAction) return;
    // The cast gives null for a null pointer as well as for a component without the interface, so
    // both are passed over.
    for (const engine::Ref<engine::Component>& component : listMaterialAffectedByFrameRateBase)
        if (auto* animation = dynamic_cast<IMaterialAffectedByFrameRate*>(component.Get()))
            animation->OnChangeFrameRate(fps);
}

// Gathering

void MaterialChanger::Initialize(const engine::GameObject& targetObject) {
    // This reads the old lists by index and so has to run before they are cleared.
    TakeEffectsOffRenderers();
    listRendererBase.clear();
    listUnaffectedRenderer.clear();
    listAllMaterials.clear();
    defaultMaterials.clear();
    m_places.clear();
    listMaterialAffectedByFrameRateBase.clear();

    for (const auto& renderer : SundriesFunc::GetComponentsInChildren<engine::SkinnedRenderer>(targetObject))
        Gather(renderer);
    // A skinned renderer that is excluded as a whole is in the list too, and so also keeps the
    // plain ones out.
    if (listRendererBase.empty())
        for (const auto& renderer : SundriesFunc::GetComponentsInChildren<engine::MeshRenderer>(targetObject))
            Gather(renderer);

    // Running effects lose their layers here but keep isApply and their clocks. Their materials
    // show again from their next start on.
    curMaterials = defaultMaterials;
    if (!listRendererBase.empty()) curMaterials[MaterialLayer::Post].clear();
}

/// An effect's material that was gathered as a default would stay for good. Those that others have set are left alone.
void MaterialChanger::TakeEffectsOffRenderers() {
    const auto isOfAnEffect = [this](const engine::Ref<engine::Material>& material) {
        return std::ranges::any_of(effectMaterials, [&](const MaterialEffect& effect) {
            return std::ranges::count(effect.listMaterial(), material) > 0;
        });
    };
    // One effect material among its slots is enough for a renderer to get its whole gathered set
    // back, which also drops what was appended at the end.
    for (size_t index = 0; index < listRendererBase.size(); ++index) {
        const engine::Ref<engine::Renderer>& renderer = listRendererBase[index];
        if (renderer && std::ranges::any_of(renderer->SharedMaterials(), isOfAnEffect))
            renderer->SetMaterials({listAllMaterials[index].begin(), listAllMaterials[index].end()});
    }
}

// Adds to all three lists before it acts on the exclusion, so that their indices stay in step.
// With three materials and an unaffected index of 1, slots 0 and 2 become defaults and slot 1
// keeps its material.
void MaterialChanger::Gather(const engine::Ref<engine::Renderer>& renderer) {
    const auto exclusion = renderer->GetComponent<UnaffectedMaterialChangeRenderer>();
    const std::int32_t unaffected = exclusion ? exclusion->unaffectedMaterialIndex : NothingUnaffected;
    const Materials materials = renderer->Materials();
    listRendererBase.push_back(renderer);
    listUnaffectedRenderer.push_back(unaffected);
    listAllMaterials.emplace_back(materials.begin(), materials.end());
    // This comes ahead of the return below, so the scroll of an excluded renderer still follows
    // the frame rate of the actions.
    if (const auto scroll = renderer->GetComponent<MultiUVScroll>())
        listMaterialAffectedByFrameRateBase.push_back(scroll);
    if (unaffected == UnaffectedMaterialChangeRenderer::WholeRenderer) return;

    for (size_t slot = 0; slot < materials.size(); ++slot) {
        // cmp_equal compares by value across signedness, so NothingUnaffected, which is -2,
        // matches no slot. An empty slot gets no place but stays in listAllMaterials, which keeps
        // the slot numbers right.
        if (!materials[slot] || std::cmp_equal(slot, unaffected)) continue;
        // The match is case-sensitive and may lie anywhere in the name:
        // "Extern/Toon/Toony-OutlineOnly" goes to Outline. Post is not given out here, and
        // UpdateMaterials relies on its having no places.
        const bool isOutline = materials[slot]->ShaderName().find("Outline") != std::string::npos;
        const MaterialLayer layer = isOutline ? MaterialLayer::Outline : MaterialLayer::Body;
        defaultMaterials[layer].push_back(materials[slot]);
        m_places[layer].push_back({listRendererBase.size() - 1, slot});
    }
}

// Initialize comes first because the new materials are made from the defaults that it gathers.
// They are made in the order of those defaults, so that material n of an effect belongs to place n
// of its layer.
void MaterialChanger::RecalculateMaterials() {
    Initialize(Owner());
    for (MaterialEffect& effect : effectMaterials) {
        effect.m_materials.Clear();
        if (!defaultMaterials.contains(effect.layer)) continue;
        // The effect noted only the name of its shader when it was added, so the shader is looked
        // up again.
        const engine::Ref<engine::Shader> shader = engine::Shader::Find(effect.shaderName);
        for (const auto& material : defaultMaterials.at(effect.layer))
            effect.m_materials.Make(shader, material);
    }
}

// Effects

MaterialChanger::MaterialEffect* MaterialChanger::AddMaterialEffect(std::string_view name, MaterialLayer type,
                                                                    const engine::Ref<engine::Shader>& shader) {
    if (GetMaterialData(name, type)) return nullptr;
    // Growing a deque at its end leaves its elements where they are. Callers hold pointers to
    // effects, which a vector would break when it grows.
    MaterialEffect& effect = effectMaterials.emplace_back();
    effect.name = name;
    effect.layer = type;
    if (shader) effect.shaderName = shader->Name();
    const bool hasDefaults = defaultMaterials.contains(type);
    // Without defaults the sources are nulls, one for each renderer: with three renderers a Post
    // effect gets three materials, and UpdateMaterials appends one to each.
    for (const auto& source : hasDefaults ? defaultMaterials.at(type) : Materials(listRendererBase.size()))
        effect.m_materials.Make(shader, source);
    return &effect;
}

MaterialChanger::MaterialEffect* MaterialChanger::ApplyMaterialEffect(std::string_view name, float duration,
                                                                      const std::optional<engine::Curve>& fadeCurve,
                                                                      bool loop) {
    // This finds the effect that was added first. Others of that name on further layers do not
    // start; ApplyAllMaterialEffect is for those.
    MaterialEffect* effect = GetMaterialData(name);
    if (!effect) return nullptr;
    Start(*effect, duration, fadeCurve, loop);
    UpdateMaterials();
    return effect;
}

std::vector<MaterialChanger::MaterialEffect*>
MaterialChanger::ApplyAllMaterialEffect(std::string_view name, float duration,
                                        const std::optional<engine::Curve>& fadeCurve, bool loop) {
    const std::vector<MaterialEffect*> effects = GetAllMaterialData(name);
    // All layers are set before the one UpdateMaterials, so the renderers are written once for the
    // whole group.
    for (MaterialEffect* effect : effects)
        Start(*effect, duration, fadeCurve, loop);
    UpdateMaterials();
    return effects;
}

// Fills curMaterials only, so the caller has to follow with UpdateMaterials. An effect that the
// layer showed until now keeps isApply and its clock, and its end will still revert the layer. The
// list is copied, which is why materials remade later wait for the next start.
void MaterialChanger::Start(MaterialEffect& effect, float duration, const std::optional<engine::Curve>& fadeCurve,
                            bool loop) {
    effect.curve = fadeCurve;
    effect.isApply = true;
    effect.isLoop = loop;
    curMaterials[effect.layer] = effect.listMaterial();
    effect.durationImp.Reset(duration, loop ? VariationType::Loop : VariationType::Decrease, false);
}

void MaterialChanger::ShowFade(const MaterialEffect& effect) {
    static const engine::PropertyName MainColor("_MainColor"), Fade("_Fade");
    // The ratio falls while the curve runs forward: at a ratio of 0.25 the curve is read at 0.75.
    const float fade = effect.curve ? effect.curve->Evaluate(1.0f - effect.durationImp.ratio()) : 1.0f;
    // The product starts from the stored colour and not from the material's, or the fade would
    // multiply up frame after frame.
    if (effect.name == DiffuseEffect) effect.SetColor(MainColor, effect.diffuseColor * fade);
    effect.SetFloat(Fade, fade);
    SetVisibility(fade);
}

// Switches the renderers off at a fade of 0 or below. It runs for each running effect each frame,
// so with several of them the last in effectMaterials decides, and an enabled state set elsewhere
// does not last.
void MaterialChanger::SetVisibility(float fade) {
    if (shadowBase) shadowBase->SetRootAlpha(fade);
    for (const engine::Ref<engine::Renderer>& renderer : listRendererBase)
        if (renderer) renderer->SetEnabled(fade > 0.0f);
}

void MaterialChanger::RevertMaterialEffect(std::string_view name) {
    for (MaterialEffect* effect : GetAllMaterialData(name)) {
        effect->isApply = false;
        const bool hasDefaults = defaultMaterials.contains(effect->layer);
        // A layer without defaults gets an empty list, so that nothing is appended for it any
        // more.
        curMaterials[effect->layer] = hasDefaults ? defaultMaterials.at(effect->layer) : Materials();
    }
    // A curve may have ended at 0 and left the renderers off. An effect that still runs sets its
    // own fade again at its next step.
    SetVisibility(1.0f);
    UpdateMaterials();
}

void MaterialChanger::RevertAllMaterialEffect() {
    for (MaterialEffect& effect : effectMaterials)
        effect.isApply = false;
    // The defaults have no Post entry, so this also drops whatever was appended.
    curMaterials = defaultMaterials;
    SetVisibility(1.0f);
    UpdateMaterials();
}

// Builds each renderer's list anew from the gathered materials, so that appended ones do not pile
// up over several calls. Say renderer 0 has a body and an outline, renderer 1 a body: the Body
// places are (0, 0) and (1, 0). A Body effect's two materials go there and the outline stays,
// while a Post effect makes the lists three and two long.
void MaterialChanger::UpdateMaterials() {
    std::vector<Materials> shown;
    for (const auto& materials : listAllMaterials)
        shown.emplace_back(materials.begin(), materials.end());

    for (const auto& [layer, materials] : curMaterials) {
        if (m_places.contains(layer)) {
            const std::vector<Place>& places = m_places.at(layer);
            // The lengths can differ when an effect's materials were made for an earlier
            // gathering; the surplus on either side is left alone.
            for (size_t index = 0; index < std::min(materials.size(), places.size()); ++index)
                shown[places[index].renderer][places[index].slot] = materials[index];
        } else {
            // Here the index is that of the renderer. Excluded renderers count as well, or the
            // materials behind them would shift to the wrong ones.
            for (size_t index = 0; index < std::min(materials.size(), shown.size()); ++index)
                shown[index].push_back(materials[index]);
        }
    }

    for (size_t index = 0; index < shown.size(); ++index)
        if (listRendererBase[index] && listUnaffectedRenderer[index] != UnaffectedMaterialChangeRenderer::WholeRenderer)
            listRendererBase[index]->SetMaterials(shown[index]);
}

// Outlines

void MaterialChanger::ChangeOutlineWidth(const void* owner, float width) {
    m_outlineWidth.Change(owner, width);
    ShowOutlineWidth();
}

// Where another owner's width is still in force, that one shows next; the materials get their own
// widths back only after the last has ended.
void MaterialChanger::RestoreOutlineWidth(const void* owner) {
    m_outlineWidth.End(owner);
    ShowOutlineWidth();
}

void MaterialChanger::RestoreAllOutlineWidths() {
    m_outlineWidth.EndAll();
    ShowOutlineWidth();
}

void MaterialChanger::ShowOutlineWidth() {
    static const engine::PropertyName OutlineWidth("_OutlineWidth");
    using OwnWidth = std::pair<engine::Ref<engine::Material>, float>;
    if (!m_outlineWidth.IsChanged()) {
        // The exchange empties the list as it hands it over, so the next change notes the own
        // widths afresh, and a second restore finds nothing to do.
        for (const auto& [material, width] : std::exchange(m_ownOutlineWidths, {}))
            if (material) material->SetFloat(OutlineWidth, width);
        return;
    }
    for (const auto& material : Current(MaterialLayer::Outline)) {
        // The own width is noted only at first sight, before it is overwritten. With an own width
        // of 0.2 and changes to 0.5 and then 0.8, the list still holds 0.2. Materials that no
        // longer show stay in it, so they get theirs back too.
        if (std::ranges::find(m_ownOutlineWidths, material, &OwnWidth::first) == m_ownOutlineWidths.end())
            m_ownOutlineWidths.emplace_back(material, material->GetFloat(OutlineWidth));
        material->SetFloat(OutlineWidth, m_outlineWidth.value());
    }
}

// Look-ups

MaterialChanger::MaterialEffect* MaterialChanger::GetMaterialData(std::string_view name) {
    const auto found = std::ranges::find(effectMaterials, name, &MaterialEffect::name);
    return found == effectMaterials.end() ? nullptr : &*found;
}

MaterialChanger::MaterialEffect* MaterialChanger::GetMaterialData(std::string_view name, MaterialLayer layer) {
    for (MaterialEffect& effect : effectMaterials)
        if (effect.name == name && effect.layer == layer) return &effect;
    return nullptr;
}

std::vector<MaterialChanger::MaterialEffect*> MaterialChanger::GetAllMaterialData(std::string_view name) {
    std::vector<MaterialEffect*> found;
    for (MaterialEffect& effect : effectMaterials)
        if (effect.name == name) found.push_back(&effect);
    return found;
}

const MaterialChanger::Materials& MaterialChanger::Current(MaterialLayer layer) const {
    static const Materials none;
    // The static empty list lets a reference be returned for a layer without an entry. The
    // reference follows curMaterials, so it must not be kept across a start or a revert.
    return curMaterials.contains(layer) ? curMaterials.at(layer) : none;
}

engine::Ref<engine::Material> MaterialChanger::FindCurrent(MaterialLayer layer, engine::PropertyName propName) const {
    for (const auto& material : Current(layer))
        if (material->HasProperty(propName)) return material;
    return nullptr;
}

// While no effect shows, these setters write to the default materials themselves. Unlike the
// outline width, such a value is not noted, and a revert does not undo it.
void MaterialChanger::SetTextureFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName,
                                                  const engine::Ref<engine::Texture>& texture) {
    for (const auto& material : Current(layerType))
        material->SetTexture(propName, texture);
}

void MaterialChanger::SetColorFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName,
                                                const engine::Color& color) {
    for (const auto& material : Current(layerType))
        material->SetColor(propName, color);
}

void MaterialChanger::SetFloatFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName, float value) {
    for (const auto& material : Current(layerType))
        material->SetFloat(propName, value);
}

engine::Ref<engine::Texture> MaterialChanger::GetTextureFromCurrentEffect(MaterialLayer layerType,
                                                                          engine::PropertyName propName) const {
    const auto material = FindCurrent(layerType, propName);
    return material ? material->GetTexture(propName) : nullptr;
}

engine::Color MaterialChanger::GetColorFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName) const {
    const auto material = FindCurrent(layerType, propName);
    return material ? material->GetColor(propName) : engine::Color::Black();
}

// The fallback of 0 looks the same as a stored 0, so a caller cannot tell from it whether the
// property exists.
float MaterialChanger::GetFloatFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName) const {
    const auto material = FindCurrent(layerType, propName);
    return material ? material->GetFloat(propName) : 0.0f;
}

} // namespace game
