/*
 * Keeps the lobby's stage consistent while its decorations change. A slot is emptied, its id is
 * looked up in the table that its name chooses, and LobbyDecoManager builds the result; afterwards
 * the camera masks are worked out again. The renderers that mirrors have to show are collected in
 * one list, which is handed to the manager whenever decorations are reset or tried, so new mirrors
 * get it too. Day and night arrive through a StageTF event, bound for as long as the stage lives.
 */
#include "screens/lobby/QZLobbyStage.h"

#include "engine/animation/Animator.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "records/items/ItemData.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/LobbyFrame.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/PvpRows.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(QZLobbyStage, FIELD(lobbyBGAnimator), NEEDED_FIELD(decoManager))

namespace {

// Null when Set refuses the row, so callers can tell an unusable id from an item.
std::shared_ptr<ItemData> DecoItemOf(std::int32_t itemId) {
    const auto item = std::make_shared<ItemData>();
    return item->Set(GTableMng::Instance().Key2Item<THItemList>(itemId)) ? item : nullptr;
}

/// None where the slot's table has no such row.
std::optional<DecoContent> ContentOfSlot(std::string_view name, std::int32_t objectId) {
    const GTableMng& tables = GTableMng::Instance();
    // A name with both keys counts as a tier slot, as that is asked first. Once a branch is taken
    // the others are not tried: a tier id without a row gives nullopt, not the item of the same
    // id.
    if (name.find(LobbyDecoManager::KEY_TIER) != name.npos) {
        if (const auto* tier = tables.Key2Item<THTier>(objectId)) return DecoContent(tier->prefabName);
    } else if (name.find(LobbyDecoManager::KEY_GOODS) != name.npos) {
        if (const auto* goods = tables.Key2Item<THLobbyDecoTable>(objectId))
            return DecoContent(objectId, goods->prefabName);
    } else if (const auto item = DecoItemOf(objectId)) {
        return DecoContent(item);
    }
    return std::nullopt;
}

QZStage::Renderers SkinsOf(const engine::GameObject& object) {
    // Inactive children count as well, so parts that are switched on later are already known to
    // the mirrors.
    const auto skinned = object.GetComponentsInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    return {skinned.begin(), skinned.end()};
}

} // namespace

engine::Ref<QZLobbyStage> QZLobbyStage::Current() {
    return currentStage() ? currentStage()->As<QZLobbyStage>() : nullptr;
}

void QZLobbyStage::OnCreate() {
    QZStage::OnCreate();
    StageTF::onChangeDayAndNight.Add<&Self::SetEnvDayNight>(this);
}

void QZLobbyStage::OnDestroy() {
    // Undoes the Add in OnCreate; without it the event would still call a stage that is gone.
    StageTF::onChangeDayAndNight.Remove<&Self::SetEnvDayNight>(this);
    if (decoManager) decoManager->Clear();
    storeReflectionRenderer.clear();
    storeCameraCullingMask.clear();
    QZStage::OnDestroy();
}

// Decorations

void QZLobbyStage::BuildDecoProp(const std::string& name, std::int32_t objectId) {
    // Emptied before the lookup, so an id without a row clears the slot instead of keeping the old
    // decoration.
    decoManager->ReleaseProp(name);
    if (const auto content = ContentOfSlot(name, objectId)) decoManager->BuildProp(name, *content);
    RefreshStageLayerEffectAndCamera();
}

engine::Routine QZLobbyStage::BuildDecoPropAsync(std::string name, std::int32_t objectId,
                                                 std::function<void()> callback) {
    // The stage can go while the build is awaited, so it is checked before its cameras are
    // touched. The callback runs in either case, and also when the id has no row, so a caller
    // waiting for it is not left hanging.
    const engine::Ref<QZLobbyStage> self = this;
    decoManager->ReleaseProp(name);
    if (const auto content = ContentOfSlot(name, objectId)) co_await decoManager->BuildPropAsync(name, *content);
    if (self) RefreshStageLayerEffectAndCamera();
    if (callback) callback();
}

void QZLobbyStage::ReleaseDecoProp(const std::string& name) {
    decoManager->ReleaseProp(name);
    RefreshStageLayerEffectAndCamera();
}

void QZLobbyStage::ChangeDecoProp(const std::string& name, std::int32_t itemId) {
    // Unlike BuildDecoProp, an unknown item leaves the slot as it is.
    if (const auto item = DecoItemOf(itemId)) decoManager->ChangeProp(name, item, storeReflectionRenderer);
}

void QZLobbyStage::ResetDecoProp(TableEnum::decoType decoType) {
    decoManager->UnselectProp();
    const std::string name = LobbyDecoManager::SlotName(decoType);
    BuildDecoProp(name, Holder<UserInfoTF>().GetLobbyDecoId(name));
    decoManager->SetDayNightConfig();
    PostBuildProcess();
}

void QZLobbyStage::ResetDecoProps() {
    decoManager->UnselectProp();
    const LobbyDeco& saved = Holder<UserInfoTF>().lobbyDeco();
    decoManager->ReleasePropsNotIn(saved);
    // A saved id of 0 means an empty slot: {a: 5, b: 0} builds 5 in a and clears b. Slots that the
    // save does not name were released above.
    for (const auto& [name, id] : saved)
        id != 0 ? BuildDecoProp(name, id) : ReleaseDecoProp(name);
    decoManager->SetDayNightConfig();
    PostBuildProcess();
}

void QZLobbyStage::PostBuildProcess() {
    // First the decorations are given to the mirrors, then the renderers collected from elsewhere,
    // such as those of actors.
    decoManager->AddReflectionToDecoByRenders();
    decoManager->AddReflectionAll(storeReflectionRenderer);
}

// Light and cameras

void QZLobbyStage::SetEnvDayNight(TableEnum::WorldMode worldType) {
    // A mode other than these two keeps the present preset, though the decorations are still told.
    if (worldType == TableEnum::WorldMode::Night) ApplyEnvPreset("Preset2");
    if (worldType == TableEnum::WorldMode::Day) ApplyEnvPreset("Preset1");
    decoManager->SetDayNightConfig();
}

void QZLobbyStage::FadeBG(bool fade) {
    // Recorded even without an animator, as IsFade is asked independently of the animation.
    m_isFade = fade;
    if (!lobbyBGAnimator) return;
    lobbyBGAnimator->SetFlag("start", fade);
    lobbyBGAnimator->SetFlag("reverse", !fade);
}

void QZLobbyStage::RefreshStageLayerEffectAndCamera() {
    // Afterwards exactly one of the two cameras has the Effect layer in its mask: drawn by both,
    // effects would show twice, and by neither, not at all.
    CalculateStageEffectLayer(CheckVisible::No);
    if (HasTransparentTerrain()) return DrawEffectsWithTerrain();
    ChangeCameraCullingMask(CameraIndex::Actor, UsingActorWithEffectMask());
    ChangeCameraCullingMask(CameraIndex::EffectAndTerrainTransparent, LayerNames{"Terrain_Transparent"});
}

void QZLobbyStage::DrawEffectsWithTerrain() {
    ChangeCameraCullingMask(CameraIndex::Actor, UsingActorMask());
    ChangeCameraCullingMask(CameraIndex::EffectAndTerrainTransparent, LayerNames{"Terrain_Transparent", "Effect"});
}

void QZLobbyStage::ChangeCameraCullingMaskForAR() {
    // The masks must be stored before they are changed. A second call before the revert would
    // store the AR masks in place of the normal ones.
    for (const CameraIndex index : {CameraIndex::Actor, CameraIndex::EffectAndTerrainTransparent})
        storeCameraCullingMask[index] = GetCameraCullingMask(index);
    DrawEffectsWithTerrain();
}

void QZLobbyStage::RevertCameraCullingMaskForAR() {
    // Nothing is stored before the first AR view, so a revert without one changes nothing.
    for (const auto& [index, mask] : storeCameraCullingMask)
        ChangeCameraCullingMask(index, mask);
}

bool QZLobbyStage::IsVisibleStageCamera() const {
    return !UI::Manager::IsInvisibleLobbyCamera();
}

// What the mirrors show

void QZLobbyStage::AddDynamicReflectionRenderer(const engine::GameObject& object) {
    const Renderers skins = SkinsOf(object);
    // Told to the mirrors that stand now, and stored for those that are built later.
    decoManager->AddReflectionAll(skins);
    storeReflectionRenderer.insert(storeReflectionRenderer.end(), skins.begin(), skins.end());
}

void QZLobbyStage::RemoveDynamicReflectionRenderer(const engine::GameObject& object) {
    const Renderers skins = SkinsOf(object);
    decoManager->RemoveReflectionAll(skins);
    RemoveStaticReflectionRenderer(skins);
}

void QZLobbyStage::AddStaticReflectionRenderer(const Renderers& renderers) {
    // Only the list changes here; the mirrors learn of it when it is next handed over, as in
    // PostBuildProcess. A renderer already listed is not added again.
    for (const auto& renderer : renderers)
        if (std::ranges::find(storeReflectionRenderer, renderer) == storeReflectionRenderer.end())
            storeReflectionRenderer.push_back(renderer);
}

void QZLobbyStage::RemoveStaticReflectionRenderer(const Renderers& renderers) {
    // One entry goes for each renderer given, and those not in the list are passed over.
    for (const auto& renderer : renderers)
        if (const auto stored = std::ranges::find(storeReflectionRenderer, renderer);
            stored != storeReflectionRenderer.end())
            storeReflectionRenderer.erase(stored);
}

void QZLobbyStage::OnActorCreateComplete(const engine::Ref<QZActor>& actor) {
    if (const engine::Ref<LobbyFrame> frame = LobbyFrame::Instance()) frame->OnActorCreateComplete(actor);
}

} // namespace game
