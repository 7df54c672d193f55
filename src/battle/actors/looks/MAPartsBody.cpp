/*
 * Dresses one skeleton in exchangeable skinned meshes. SetParts only notes which prefab each kind
 * of part is to show. A build then goes through the parts whose wanted and built prefab names
 * differ: TakeOff clears the renderer, and PutOn gives it the mesh, materials and bones of the
 * loaded prefab, with the bones found by name in this body's skeleton. What the template's own
 * renderers show is remembered at creation, to be shown again when such a part has no prefab or
 * the body returns to its pool.
 */
#include "battle/actors/looks/MAPartsBody.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "core/util/GameConfig.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "records/UserPartsData.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace game {

CLASS_TABLE(MABodyBase)
CLASS_TABLE(MASingleBody)
CLASS_TABLE_NAMED("MAPartsBody.PredefineParts", MAPartsBody::PredefineParts, FIELD(partsType), FIELD(smr))
CLASS_TABLE(MAPartsBody, FIELD(modelRoot), FIELD(listPreDefineParts))

MAPartsBody::Look MAPartsBody::Look::Of(const engine::SkinnedRenderer& renderer) {
    return {renderer.GetMesh(), renderer.RootBone(), renderer.Bones(), renderer.SharedMaterials()};
}

void MAPartsBody::Look::ShowOn(engine::SkinnedRenderer& renderer) const {
    renderer.SetRootBone(rootBone);
    renderer.SetBones(bones);
    renderer.SetMesh(mesh);
    renderer.SetSharedMaterials({materials.begin(), materials.end()});
    renderer.Owner().SetActive(true);
}

void MAPartsBody::OnCreate() {
    MABodyBase::OnCreate();
    for (const PredefineParts& part : listPreDefineParts) {
        // Both prefab names stay empty, so the part counts as unchanged and no build touches it
        // until a prefab is set for it.
        PartsInfo& info = dicCurrentParts[part.partsType] = {};
        info.partsID = -1;
        info.smr = part.smr;
        info.isPredefine = true;
        if (part.smr) m_predefinedLooks[part.partsType] = Look::Of(*part.smr);
    }
    // Comes after the loop, because the face control asks GetParts for the face.
    if (const auto face = GetComponent<MAFaceControl>(); face && GetParts(TableEnum::Parts::Face)) face->Initialize();
}

void MAPartsBody::OnDestroy() {
    // A pooled body is used again, so the template's renderers must get back what they showed at
    // first.
    if (IsInPool())
        for (const auto& [type, look] : m_predefinedLooks)
            if (const PartsInfo* part = GetParts(type); part && part->smr) look.ShowOn(*part->smr);
    m_predefinedLooks.clear(); // a renderer leaves its copy of a material behind while that is held
    // The map is emptied before the renderers that PutOn made are destroyed. Those of the template
    // belong to the body and stay.
    for (const auto& [type, part] : std::exchange(dicCurrentParts, {}))
        if (part.smr && !part.isPredefine) SundriesFunc::DestroyImmediate(&part.smr->Owner(), UsePool::No);
    MABodyBase::OnDestroy();
}

// Choosing

void MAPartsBody::SetParts(const UserPartsData& customInfo) {
    using enum TableEnum::Parts;
    // The hair depends on the cap.
    for (const TableEnum::Parts type : {Cap, Hair, Face, Top, Bottom, Shoes, Glasses})
        SetParts(type, customInfo.GetPartsID(type));
    SetLumenbell();
}

void MAPartsBody::SetParts(TableEnum::Parts type, int32_t partsID) {
    const THPartsTable* row = GTableMng::Instance().Key2Item<THPartsTable>(partsID);
    // Hair under a cap is set by CheckHairVairation itself when it finds a fitting form, and then
    // nothing is left to do.
    if (CheckHairVairation(row)) return;
    if (!row) return SetParts(type, partsID, TableEnum::PartsVariable::none, {});
    // The row's own kind is used here, not `type`, which counts only when there is no row.
    SetParts(row->parts, row->key, row->variableType, row->PrefabName);
}

void MAPartsBody::SetParts(TableEnum::Parts type, int32_t partsID, TableEnum::PartsVariable variation,
                           std::string_view prefabName) {
    // builtPrefabName and the renderer stay as they were, so the next build sees the difference
    // and uses the renderer again.
    PartsInfo& part = dicCurrentParts[type];
    part.partsID = partsID;
    part.variation = variation;
    part.prefabName = prefabName;
}

void MAPartsBody::SetLumenbell() {
    SetParts(TableEnum::Parts::Watch, SundriesFunc::GetGameConfigInt("USER_PARTS_LUMENBELL"));
}

// Returns true only if it has set the hair. The cap must be set before, since its variation picks
// the form; without a cap, or without a form for that variation, the caller sets the plain row.
bool MAPartsBody::CheckHairVairation(const THPartsTable* data) {
    const PartsInfo* cap = GetParts(TableEnum::Parts::Cap);
    if (!data || data->parts != TableEnum::Parts::Hair || !cap || cap->IsEmpty()) return false;
    for (const auto* variant : GTableMng::Instance().Value2Items<THPartsVariableTable>("refPartsID", data->key)) {
        if (variant->variableType != cap->variation) continue;
        SetParts(TableEnum::Parts::Hair, data->key, variant->variableType, variant->PrefabName);
        return true;
    }
    return false;
}

const MAPartsBody::PartsInfo* MAPartsBody::GetParts(TableEnum::Parts type) const {
    const auto found = dicCurrentParts.find(type);
    return found == dicCurrentParts.end() ? nullptr : &found->second;
}

// Building

void MAPartsBody::BuildMesh(BlockedParts blocked, ResMng::Keep keep) {
    const AssetLoadOptions options{.poolType = DontDestroyManager::PoolType::SceneObject, .keep = keep};
    // With an empty path the part is only taken off. Wanted and built names are then both empty,
    // so it no longer counts as changed.
    for (const TableEnum::Parts type : PartsToBuild(blocked))
        if (const std::string path = TakeOff(type); !path.empty())
            PutOn(type, SundriesFunc::LoadAsset<engine::GameObject>(path, options));
}

engine::Routine MAPartsBody::BuildMeshAsync(ResMng::Keep keep) {
    const engine::Ref<MAPartsBody> self = this;
    // The list of kinds is drawn up once, before the first load, so each entry is checked again
    // when its turn comes.
    for (const TableEnum::Parts type : PartsToBuild(BlockedParts::Skip)) {
        // While a part loads, the body may be dressed anew, built by somebody else, or given back to its pool.
        if (!self || !GetParts(type) || !GetParts(type)->isChanged()) continue;
        // A copy, because SetParts may overwrite the name while the prefab loads.
        const std::string wanted = GetParts(type)->prefabName;
        const std::string path = TakeOff(type);
        if (path.empty()) continue;
        const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(path, {.keep = keep});
        const PartsInfo* part = self ? GetParts(type) : nullptr;
        // Puts the model on only if the part still wants this prefab and no other build has
        // finished it meanwhile.
        if (part && part->isChanged() && part->prefabName == wanted) PutOn(type, loaded);
    }
}

std::vector<TableEnum::Parts> MAPartsBody::PartsToBuild(BlockedParts blocked) const {
    // Without a user, or with BlockedParts::Build, nothing counts as blocked.
    const engine::Ref<UserInfoTF> user = blocked == BlockedParts::Skip ? FindHolder<UserInfoTF>() : nullptr;
    std::vector<TableEnum::Parts> types;
    for (const auto& [type, part] : dicCurrentParts)
        if (part.isChanged() && !(user && user->blockPartsData().contains(type))) types.push_back(type);
    return types;
}

std::string MAPartsBody::TakeOff(TableEnum::Parts type) {
    PartsInfo& part = dicCurrentParts[type];
    // With no prefab wanted, the template's part appears again instead of an empty, hidden
    // renderer.
    if (part.smr && part.prefabName.empty() && m_predefinedLooks.contains(type)) {
        m_predefinedLooks.at(type).ShowOn(*part.smr);
    } else if (part.smr) {
        part.smr->SetMesh(nullptr);
        part.smr->SetRootBone(nullptr);
        part.smr->SetBones({});
        part.smr->Owner().SetActive(false);
    }
    part.builtPrefabName.clear(); // so that a build that is stopped leaves the part to the next
    return SundriesFunc::GetAssetPath(part.prefabName, ".prefab");
}

void MAPartsBody::PutOn(TableEnum::Parts type, const engine::Ref<engine::GameObject>& model) {
    // Noted even if the load gave nothing, so later builds don't try the same prefab again.
    dicCurrentParts[type].builtPrefabName = dicCurrentParts[type].prefabName;
    if (!model) return;
    ObjectPoolMng::Instance().Allocation(model, 1);
    const auto source = model->GetComponentInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    if (!source) return;

    if (!modelRoot) modelRoot = Owner().Child(0);
    // The prefab's bones belong to its own skeleton. Only their names are used, to find the bones
    // that move with this body; an empty entry stays empty.
    const auto ownBone = [this](const engine::Ref<engine::GameObject>& bone) {
        return bone ? modelRoot->FindByName(bone->Name()) : nullptr;
    };
    Look look = Look::Of(*source);
    look.rootBone = ownBone(look.rootBone);
    std::ranges::transform(look.bones, look.bones.begin(), ownBone);

    engine::Ref<engine::SkinnedRenderer>& renderer = dicCurrentParts[type].smr;
    // A part that the template doesn't have gets an object of its own below modelRoot, on the same
    // layer. Its isPredefine stays false, which is how OnDestroy knows to destroy it.
    if (!renderer) {
        const engine::Ref<engine::GameObject> object = engine::GameObject::Make(engine::EnumText(type), modelRoot);
        object->SetLayer(modelRoot->Layer());
        renderer = object->AddComponent<engine::SkinnedRenderer>();
    }
    look.ShowOn(*renderer);
}

// Colours what the parts wear now. A part built afterwards takes the materials of its prefab, so
// the tint has to be applied again.
void MAPartsBody::ApplyTintColor(const engine::Color& color) {
    for (const auto& [type, part] : dicCurrentParts) {
        if (!part.smr) continue;
        for (const engine::Ref<engine::Material>& material : part.smr->Materials()) {
            if (!material || !material->HasProperty("_Color")) continue;
            material->SetColor("_Color", color);
            material->SetFloat("_ColorFactor", 1.0f);
        }
    }
}

} // namespace game
