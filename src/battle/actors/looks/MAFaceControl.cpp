/*
 * Animates a face by exchanging the main texture and its offset on the face's materials.
 * Initialize or InitializeAsync finds the sheets for the body's present face, and InitFaceTextures
 * keeps their textures and grid and sets the tiling. SetFace picks a sequence, and OnFrame then
 * moves its time on and shows the latest key that is due. Until sheets have arrived OnFrame does
 * nothing, so a sequence chosen earlier starts from its beginning once they are there.
 */
#include "battle/actors/looks/MAFaceControl.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Clock.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace game {

CLASS_TABLE(FaceSequenceData, FIELD(time), FIELD(textureNo), FIELD(position))
CLASS_TABLE(FaceSequenceDataWrappper, FIELD(sequenceName), FIELD(loop), FIELD(sequenceList))
CLASS_TABLE(MAFaceControl, FIELD(preDefineTextureInfo), FIELD(faceSequenceList), FIELD(partsBody))

void MAFaceControl::Initialize() {
    const std::optional<std::string> path = SheetsOfRow();
    InitFaceTextures(path ? SundriesFunc::LoadAsset<TexturesInfo>(*path)
                          : engine::Ref<TexturesInfo>(preDefineTextureInfo));
}

engine::Routine MAFaceControl::InitializeAsync() {
    const std::optional<std::string> path = SheetsOfRow();
    if (!path) co_return InitFaceTextures(preDefineTextureInfo);

    // The component may be gone when the load ends, and the body may have got another face. The
    // row is therefore asked again, and sheets that no longer belong to it are dropped.
    const engine::Ref<MAFaceControl> self = this;
    const auto sheets = co_await LoadAssetAsyncOperation<TexturesInfo>::Start(*path, {.usePool = UsePool::No});
    if (self && SheetsOfRow() == path) InitFaceTextures(sheets);
}

// Also fills partsBody, on which FaceMaterials relies without looking for it.
std::optional<std::string> MAFaceControl::SheetsOfRow() {
    if (!partsBody) partsBody = GetComponent<MAPartsBody>();
    const MAPartsBody::PartsInfo* face = partsBody ? partsBody->GetParts(TableEnum::Parts::Face) : nullptr;
    if (!face || face->IsEmpty()) return std::nullopt;
    const THPartsTable* row = GTableMng::Instance().Key2Item<THPartsTable>(face->partsID);
    return row ? std::optional(SundriesFunc::GetAssetPath(row->textureName, ".asset")) : std::nullopt;
}

void MAFaceControl::InitFaceTextures(const engine::Ref<TexturesInfo>& sheets) {
    if (!sheets) return;
    faceTextures = sheets->textures;
    // At least 1 each, since both are divided by here and in GetUVOffset.
    sheetSizeX = std::max(sheets->column, 1);
    sheetSizeY = std::max(sheets->row, 1);
    for (const engine::Ref<engine::Material>& material : FaceMaterials())
        material->SetTiling("_MainTex",
                            {.tiling = {1.0f / static_cast<float>(sheetSizeX), 1.0f / static_cast<float>(sheetSizeY)},
                             .offset = material->GetTiling("_MainTex").offset});
    // Shows the first idle key at once, without making Idle the playing sequence.
    if (const FaceSequenceDataWrappper* idle = FindSequence("Idle")) UpdateMaterial(idle->sequenceList.front());
    isInitialized = true;
}

void MAFaceControl::SetFace(std::string_view faceName) {
    curSequenceName = faceName;
    // Points into faceSequenceList, so that list must not change while a sequence plays.
    m_playing = FindSequence(faceName);
    curTime = 0.0f;
    lastSequenceIdx = 0;
}

void MAFaceControl::OnFrame() {
    if (!isInitialized || !m_playing) return;
    const std::vector<FaceSequenceData>& keys = m_playing->sequenceList;
    curTime += engine::Clock::Delta();
    const FaceSequenceData* due = nullptr;
    // Goes on from the last key shown and keeps the latest one due. With keys at 0, 0.5 and 1 and
    // a time of 0.6, the second is shown and the next frame starts from it.
    for (size_t index = lastSequenceIdx; index < keys.size(); ++index) {
        if (keys[index].time > curTime) continue;
        due = &keys[index];
        lastSequenceIdx = index;
    }
    // The key is shown in every frame, since an effect may have exchanged the materials meanwhile.
    if (due) UpdateMaterial(*due);
    if (due != &keys.back()) return;

    // A sequence that doesn't loop leaves its last key on the face.
    if (!m_playing->loop) m_playing = nullptr;
    curTime = 0.0f;
    lastSequenceIdx = 0;
}

void MAFaceControl::UpdateMaterial(const FaceSequenceData& key) {
    if (faceTextures.empty()) return;
    // A sheet number outside the list falls back to the first: with two sheets, 0 and 3 both do.
    const bool isKnown = key.textureNo >= 1 && key.textureNo <= std::ssize(faceTextures);
    for (const engine::Ref<engine::Material>& material : FaceMaterials()) {
        material->SetMainTexture(faceTextures[isKnown ? static_cast<size_t>(key.textureNo - 1) : 0]);
        material->SetTiling("_MainTex",
                            {.tiling = material->GetTiling("_MainTex").tiling, .offset = GetUVOffset(key.position)});
    }
}

const FaceSequenceDataWrappper* MAFaceControl::FindSequence(std::string_view name) const {
    const auto found = std::ranges::find(faceSequenceList, name, &FaceSequenceDataWrappper::sequenceName);
    // An empty sequence counts as missing, so that callers may use front() and back().
    return found == faceSequenceList.end() || found->sequenceList.empty() ? nullptr : &*found;
}

std::vector<engine::Ref<engine::Material>> MAFaceControl::FaceMaterials() const {
    const MAPartsBody::PartsInfo* face = partsBody ? partsBody->GetParts(TableEnum::Parts::Face) : nullptr;
    if (!face || !face->smr) return {};
    std::vector<engine::Ref<engine::Material>> materials = face->smr->Materials();
    std::erase_if(materials, [](const auto& material) { return !material || !material->HasProperty("_MainTex"); });
    return materials;
}

engine::Vector2 MAFaceControl::GetUVOffset(int positionNumber) const {
    const int cell = std::max(positionNumber, 1) - 1;
    // Cells count from the top left, but the offset from the bottom. On a 3 by 3 sheet, position 1
    // gives (0, 2/3) and position 5 gives (1/3, 1/3). A position past the sheet, such as 10, uses
    // the top row.
    const int row = cell / sheetSizeX < sheetSizeY ? cell / sheetSizeX : 0;
    return {static_cast<float>(cell % sheetSizeX) / static_cast<float>(sheetSizeX),
            static_cast<float>(sheetSizeY - 1 - row) / static_cast<float>(sheetSizeY)};
}

} // namespace game
