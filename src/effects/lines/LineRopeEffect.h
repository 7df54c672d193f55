/// A band between two moving objects: a beam, a chain, a vine. It bends, faces the camera and can reach out over time.
#pragma once

#include "core/util/DeltaImp.h"
#include "effects/lines/Easing.h"
#include "engine/draw/scene/MeshRenderer.h"

namespace game {

class LineRopeSequence;

class LineRopeEffect : public engine::Component {
    ENGINE_CLASS(LineRopeEffect, engine::Component)

public:
    enum class DivideType { Count, Distance };
    enum class BillBoard { None, FollowCamera };
    /// The texture runs once along the band, up and down from segment to segment, or once for each segment.
    enum class MeshType { Stretch, HorizontalMesh, Chain };
    enum class BendingType { SourceForward, Straight };

    struct AdvanceScaleData {
        ENGINE_RECORD(AdvanceScaleData)

        bool use = false;
        /// Factors at the two ends, which wear off within one unit.
        float startLineWidth = 1.0f;
        float endLineWidth = 1.0f;
        engine::Curve widthScale{{0.0f, 1.0f}, {1.0f, 1.0f}};
        EaseType interpolationType = EaseType::Linear;
    };

    /// The number of segments, or the length of one.
    struct MeshDivdeData {
        ENGINE_RECORD(MeshDivdeData)

        DivideType type = DivideType::Distance;
        float value = 1.0f;
    };

    /// Ties it to the named bones of the two, or else to themselves. Nothing happens unless both are there.
    void InitAnchor(const engine::Ref<engine::GameObject>& sourcePrefab,
                    const engine::Ref<engine::GameObject>& targetPrefab);
    /// The rope rests until it is tied again.
    void ResetAnchor();
    /// Starts the time for which it is seen, and its sequence.
    void SetSequenceDelta(float seconds);

    engine::Ref<engine::GameObject> sourceObj;
    engine::Ref<engine::GameObject> targetObj;
    /// Seconds for which it is seen; they pass only with a LineRopeSequence. With 0 it is never seen.
    float duration = 0.0f;
    BillBoard billBoardType = BillBoard::FollowCamera;
    std::string startBoneName;
    std::string endBoneName;
    float projectileScale = 1.0f;
    float lineWidth = 0.4f;
    AdvanceScaleData AdvanceScale;
    MeshDivdeData meshDivde;
    MeshType meshPattern = MeshType::Stretch;
    BendingType bendingType = BendingType::SourceForward;
    /// How far it reaches towards the target, from 0 to 1.
    float stretchRatio = 1.0f;
    /// Copies lie on one another, each with the texture mirrored another way.
    int duplicateCount = 1;
    engine::Ref<engine::GameObject> sourceBone;
    engine::Ref<engine::GameObject> targetBone;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    /// What the indices and texture coordinates depend on.
    struct Layout {
        int sliceCount = 0;
        int duplicateCount = 0;
        EaseType interpolationType = EaseType::Linear;
        MeshType meshPattern = MeshType::Stretch;

        bool operator==(const Layout&) const = default;
    };
    /// What the vertices depend on besides.
    struct Course {
        engine::Vector3 source;
        engine::Vector3 end;
        engine::Vector3 target;
        engine::Vector3 own;
        engine::Vector3 widths;

        bool operator==(const Course&) const = default;
    };

    Layout CurrentLayout() const;
    Course CurrentCourse() const;
    std::uint32_t PointCount() const { return static_cast<std::uint32_t>(sliceCount) + 2; }
    std::uint32_t CopyCount() const { return static_cast<std::uint32_t>(std::max(duplicateCount, 0)); }
    float ShareOf(std::uint32_t point) const { return static_cast<float>(point) / static_cast<float>(sliceCount + 1); }

    /// The objects that the template ties it to, if any.
    struct Ends {
        engine::Ref<engine::GameObject> source;
        engine::Ref<engine::GameObject> target;
    };

    bool HasSequence() const;
    void UpdateSequence();
    void CalcSliceCount();
    void UpdateStretchPosition();
    engine::Vector3 CalcUpVector(const engine::GameObject& cameraTrans) const;
    float WidthAt(const engine::Vector3& point, float share) const;
    std::vector<engine::Vector3> CalcVertices() const;
    std::vector<std::uint32_t> CalcIndices() const;
    std::vector<engine::Vector2> CalcUV() const;
    void CalcTileCount();
    void SetTextureSetting();
    /// Builds the whole mesh anew.
    void CreateVertices();

    Ends m_ownEnds;
    engine::Ref<engine::MeshRenderer> meshRenderer;
    engine::Ref<engine::Mesh> mesh;
    engine::Ref<engine::Material> material;
    engine::Ref<LineRopeSequence> sequenceBase;
    Layout m_builtLayout;
    Course m_builtCourse;
    MeshType prevMeshPattern = MeshType::Stretch; // the one that the texture is set for
    engine::Vector2 tileScale{1.0f, 1.0f};
    int sliceCount = 1;                 // points between the two ends
    engine::Vector3 targetTempPosition; // where the band ends
    DeltaImp deltaImp{0.0f, VariationType::Increase, false};
};

ENGINE_ENUM(LineRopeEffect::DivideType)
ENGINE_ENUM(LineRopeEffect::BillBoard)
ENGINE_ENUM(LineRopeEffect::MeshType)
ENGINE_ENUM(LineRopeEffect::BendingType)

} // namespace game
