/// An actor's expressions: sequences of cells on the sheets of its face.
#pragma once

#include "assets/atlases/TexturesInfo.h"
#include "engine/objects/GameObject.h"

namespace engine {
class Material;
} // namespace engine

namespace game {

class MAPartsBody;

struct FaceSequenceData {
    ENGINE_RECORD(FaceSequenceData)

    float time = 0.0f; ///< Seconds since the sequence began.
    int textureNo = 1; ///< The sheet, from 1.
    int position = 1;  ///< The cell, from 1, as one reads.
};

struct FaceSequenceDataWrappper {
    ENGINE_RECORD(FaceSequenceDataWrappper)

    std::string sequenceName;
    bool loop = false;
    std::vector<FaceSequenceData> sequenceList;
};

class MAFaceControl : public engine::Component {
    ENGINE_CLASS(MAFaceControl, engine::Component)

public:
    /// Called after the body has got a new face.
    void Initialize();
    engine::Routine InitializeAsync();

    /// A sequence that the actor doesn't have leaves the face as it is.
    void SetFace(std::string_view faceName);
    void SetFaceIdle() { SetFace("Idle"); }
    const std::string& GetFaceName() const { return curSequenceName; }

protected:
    void OnCreate() override { SetFace({}); } // the last user of a pooled body may have left it laughing
    void OnFrame() override;

private:
    /// The asset path of the sheets that the table names for the body's face; none if it has no row.
    std::optional<std::string> SheetsOfRow();
    void InitFaceTextures(const engine::Ref<TexturesInfo>& sheets);
    void UpdateMaterial(const FaceSequenceData& key);
    const FaceSequenceDataWrappper* FindSequence(std::string_view name) const;
    std::vector<engine::Ref<engine::Material>> FaceMaterials() const;
    engine::Vector2 GetUVOffset(int positionNumber) const;

    engine::AssetRef<TexturesInfo> preDefineTextureInfo;
    std::vector<FaceSequenceDataWrappper> faceSequenceList;
    engine::Ref<MAPartsBody> partsBody;

    std::string curSequenceName;
    const FaceSequenceDataWrappper* m_playing = nullptr;
    float curTime = 0.0f;
    size_t lastSequenceIdx = 0;
    int sheetSizeX = 3;
    int sheetSizeY = 3;
    bool isInitialized = false;
    std::vector<engine::AssetRef<engine::Texture>> faceTextures;
};

} // namespace game
