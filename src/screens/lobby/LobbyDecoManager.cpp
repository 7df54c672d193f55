#include "screens/lobby/LobbyDecoManager.h"

#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "engine/base/TextCase.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/math/Frustum.h"
#include "records/items/ItemData.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/LobbyRows.h"

namespace game {

CLASS_TABLE(LobbyDecoManager)

namespace {

LobbyDecoProp::Renderers MirroredPartsOf(const LobbyDecoProp& prop) {
    const auto isVertexLit = [](const auto& material) {
        return material && engine::ToLower(material->ShaderName()).find("vertexlit") != std::string::npos;
    };
    LobbyDecoProp::Renderers parts;
    for (const auto& renderer : prop.RendererList())
        if (renderer && std::ranges::any_of(renderer->SharedMaterials(), isVertexLit)) parts.push_back(renderer);
    return parts;
}

template <class Row>
std::string PrefabNameIn(std::int32_t key) {
    const Row* row = GTableMng::Instance().Key2Item<Row>(key);
    return row ? std::string(row->prefabName) : std::string();
}

} // namespace

std::string LobbyDecoManager::SlotName(TableEnum::decoType type) {
    return engine::ToLower(engine::EnumText(type));
}

std::string LobbyDecoManager::TrophySlotName(int number) {
    return std::string(KEY_TROPHY) + std::to_string(number);
}

std::string LobbyDecoManager::GetPrefabPath(const std::shared_ptr<ItemData>& itemData) {
    if (itemData && itemData->inven() == TableEnum::Inven::LobbyDeco)
        return PrefabNameIn<THLobbyDecoTable>(itemData->key);
    if (itemData && itemData->inven() == TableEnum::Inven::Trophy) return PrefabNameIn<THTrophyTable>(itemData->key);
    return {};
}

bool LobbyDecoManager::IsSameLobbyGroupByType(const LobbyDeco& dicDeco, TableEnum::decoType deco,
                                              std::int32_t checkGroupID) {
    const auto decoration = dicDeco.find(SlotName(deco));
    if (decoration == dicDeco.end()) return false;
    const auto* row = GTableMng::Instance().Key2Item<THLobbyDecoTable>(decoration->second);
    return row && row->decoGroupID == checkGroupID;
}

bool LobbyDecoManager::CheckLobbyFullSet(const LobbyDeco& dicDeco, std::int32_t checkGroupID) {
    int count = 0;
    for (const engine::EnumMember& member : EnumTableOf(TableEnum::decoType{}).members) {
        const auto type = static_cast<TableEnum::decoType>(member.value);
        if (type != TableEnum::decoType::LobbyItem && IsSameLobbyGroupByType(dicDeco, type, checkGroupID)) ++count;
    }
    return count >= SundriesFunc::GetGameConfigInt("DECO_BGM_SET_QTY");
}

void LobbyDecoManager::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    mainCamera = engine::Camera::Main();
}

// Slots

void LobbyDecoManager::Init(const std::string& name, const TriggerEventArea* pivot) {
    if (dicDeco.contains(name)) return;
    const auto object = engine::GameObject::Make(name, &Owner());
    object->SetLayer(Owner().Layer());
    const Prop prop = object->AddComponent<LobbyDecoProp>();
    if (pivot) prop->SetPivot(*pivot);
    dicDeco[name] = prop;
}

LobbyDecoManager::Prop LobbyDecoManager::GetProp(const std::string& name) const {
    const auto found = dicDeco.find(name);
    return found == dicDeco.end() ? nullptr : found->second;
}

LobbyDecoManager::Prop LobbyDecoManager::BuildProp(const std::string& name, const DecoContent& content) {
    const Prop prop = GetProp(name);
    if (prop) prop->SetData(content);
    return prop;
}

engine::Routine LobbyDecoManager::BuildPropAsync(std::string name, DecoContent content,
                                                 std::function<void(const Prop&)> callback) {
    const Prop prop = GetProp(name);
    if (prop) co_await prop->SetDataAsync(std::move(content));
    if (callback) callback(prop);
}

void LobbyDecoManager::ReleaseProp(const std::string& name) {
    if (const Prop prop = GetProp(name)) prop->Release();
}

void LobbyDecoManager::ReleasePropsNotIn(const LobbyDeco& deco) {
    for (const auto& [name, prop] : dicDeco)
        if (prop && !deco.contains(name) && name.find(KEY_GOODS) == name.npos) prop->Release();
}

void LobbyDecoManager::ChangeProp(const std::string& name, const std::shared_ptr<ItemData>& item,
                                  const Renderers& stageReflectionRenderers) {
    if (selectedProp) RemoveReflectionAll(selectedProp->RendererList());
    selectedProp = BuildProp(name, DecoContent(item));
    if (!selectedProp) return;
    selectedProp->ExcuteConfigByDayNight(StageTF::IsWorldDay());
    if (!selectedProp->IsPlanarReflection()) return AddReflectionAll(MirroredPartsOf(*selectedProp));
    AddReflectionByDecoRenders(selectedProp, ReflectionRendererList());
    selectedProp->AddReflectionRenderers(stageReflectionRenderers);
}

void LobbyDecoManager::SetDayNightConfig() {
    for (const auto& [name, prop] : dicDeco)
        if (prop) prop->ExcuteConfigByDayNight(StageTF::IsWorldDay());
}

void LobbyDecoManager::Clear() {
    for (const auto& [name, prop] : std::exchange(dicDeco, {}))
        SundriesFunc::Destroy(prop);
    listCulledObj.clear();
    selectedProp = nullptr;
}

// Trophies

int LobbyDecoManager::GetTrophyEmptySlotIndex() const {
    for (int index = 0; index < MAX_TROPHY_CNT; ++index)
        if (const Prop shelf = GetProp(TrophySlotName(START_TROPHY_INDEX + index)); shelf && !shelf->itemData())
            return index;
    return InvalidTrophyIndex;
}

std::string LobbyDecoManager::GetTrophySlotName(const ItemData& itemData) const {
    for (int number = START_TROPHY_INDEX; number <= MAX_TROPHY_CNT; ++number) {
        const Prop shelf = GetProp(TrophySlotName(number));
        if (shelf && shelf->itemData() && shelf->itemData()->key == itemData.key) return TrophySlotName(number);
    }
    return {};
}

bool LobbyDecoManager::SetTrophy(const std::shared_ptr<ItemData>& itemData) {
    const int index = GetTrophyEmptySlotIndex();
    if (index == InvalidTrophyIndex) return false;
    BuildProp(TrophySlotName(START_TROPHY_INDEX + index), DecoContent(itemData));
    return true;
}

// Close-ups

void LobbyDecoManager::CullingFrustum(float distance, float duration) {
    listCulledObj.clear();
    if (!mainCamera) return;
    const engine::Frustum frustum(engine::Matrix4::Perspective(mainCamera->FieldOfView(), mainCamera->Aspect(),
                                                               mainCamera->NearPlane(), distance) *
                                  mainCamera->WorldToView());
    for (const auto& [name, prop] : dicDeco) {
        if (!prop || !prop->HasVisibleCheck() || !frustum.Touches(prop->Bounds())) continue;
        prop->PlayFading(LobbyDecoProp::Fade::Out, duration);
        listCulledObj.push_back(prop);
    }
}

void LobbyDecoManager::RestoreCulledObject(float duration) {
    for (const Prop& prop : std::exchange(listCulledObj, {}))
        if (prop) prop->PlayFading(LobbyDecoProp::Fade::In, duration);
}

// Mirrors

LobbyDecoManager::RenderersOfProps LobbyDecoManager::ReflectionRendererList() const {
    RenderersOfProps rendererList;
    for (const auto& [name, prop] : dicDeco)
        if (prop) rendererList.emplace_back(prop, MirroredPartsOf(*prop));
    return rendererList;
}

void LobbyDecoManager::AddReflectionByDecoRenders(const Prop& prop, const RenderersOfProps& rendererList) {
    for (const auto& [other, renderers] : rendererList)
        if (other != prop) prop->AddReflectionRenderers(renderers);
}

void LobbyDecoManager::AddReflectionToDecoByRenders() {
    const RenderersOfProps rendererList = ReflectionRendererList();
    for (const auto& [prop, renderers] : rendererList)
        AddReflectionByDecoRenders(prop, rendererList);
}

void LobbyDecoManager::AddReflectionAll(const Renderers& rendererList) {
    for (const auto& [name, prop] : dicDeco)
        if (prop) prop->AddReflectionRenderers(rendererList);
}

void LobbyDecoManager::RemoveReflectionAll(const Renderers& rendererList) {
    for (const auto& [name, prop] : dicDeco)
        if (prop) prop->RemoveReflectionRenderers(rendererList);
}

} // namespace game
