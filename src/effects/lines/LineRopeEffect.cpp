/*
 * Stretches a flat strip mesh between two objects and keeps it fitted as they move. InitAnchor
 * finds the bones that OnFrame then follows. In each frame the reach comes first, then the number
 * of points that depends on it, then the mesh. A new layout rebuilds everything in CreateVertices,
 * a new course replaces the vertices, and otherwise the mesh is left alone. The timer in deltaImp
 * decides whether the strip is seen and feeds a LineRopeSequence on the same object.
 */
#include "effects/lines/LineRopeEffect.h"

#include "core/util/LooksRandom.h"
#include "effects/lines/LineRopeAnimation.h"
#include "effects/objects/EffectMarkers.h"
#include "engine/base/Saturate.h"
#include "engine/draw/scene/Camera.h"

namespace game {

ENUM_TABLE(LineRopeEffect::DivideType, MEMBER(Count), MEMBER(Distance))
ENUM_TABLE(LineRopeEffect::BillBoard, MEMBER(None), MEMBER(FollowCamera))
ENUM_TABLE(LineRopeEffect::MeshType, MEMBER(Stretch), MEMBER(HorizontalMesh), MEMBER(Chain))
ENUM_TABLE(LineRopeEffect::BendingType, MEMBER(SourceForward), MEMBER(Straight))
CLASS_TABLE_NAMED("AdvanceScaleData", LineRopeEffect::AdvanceScaleData, FIELD(use), FIELD(startLineWidth),
                  FIELD(endLineWidth), FIELD(widthScale), FIELD(interpolationType))
CLASS_TABLE_NAMED("MeshDivdeData", LineRopeEffect::MeshDivdeData, FIELD(type), FIELD(value))
CLASS_TABLE(LineRopeEffect, FXAssistComponent, FIELD(sourceObj), FIELD(targetObj), FIELD(duration), FXAssistField,
            FIELD(billBoardType), FIELD(startBoneName), FIELD(endBoneName), FIELD(projectileScale), FIELD(lineWidth),
            FIELD(AdvanceScale), FIELD(meshDivde), FIELD(meshPattern), FIELD(bendingType), FIELD(stretchRatio),
            FIELD(duplicateCount))

namespace {

/// A target that is flung far away mustn't take all memory.
constexpr int MostRopeSlices = 4096;

engine::Ref<engine::GameObject> BoneOrSelf(const engine::Ref<engine::GameObject>& object, const std::string& name) {
    const auto bone = name.empty() ? nullptr : object->FindByName(name, engine::Search::ActiveOnly);
    return bone ? bone : object;
}

} // namespace

void LineRopeEffect::OnCreate() {
    // A pool repeats this step, when ends, band and the material's tiling are those of the last use.
    if (meshRenderer) {
        // The ends go back to those of the template, while renderer, material, sequence and
        // tileScale stay from the first time. Without a mesh the next tie begins with a full
        // build.
        sourceObj = m_ownEnds.source;
        targetObj = m_ownEnds.target;
        engine::Destroy(std::exchange(mesh, nullptr));
        meshRenderer->SetMesh(nullptr);
        return ResetAnchor();
    }
    m_ownEnds = {sourceObj, targetObj};
    meshRenderer = GetComponent<engine::MeshRenderer>();
    if (!meshRenderer) meshRenderer = Owner().AddComponent<engine::MeshRenderer>();
    sequenceBase = GetComponent<LineRopeSequence>();
    material = meshRenderer->OwnMaterial();
    if (material) tileScale = material->GetTiling("_MainTex").tiling;
}

void LineRopeEffect::OnEnable() {
    SetSequenceDelta(duration);
}

void LineRopeEffect::OnFirstFrame() {
    if (material) material->SetFloat("_StartSeed", LooksRandom().Range(0.0f, 1.0f));
    meshRenderer->SetSortingOrder(Owner().Parent() ? Owner().SiblingIndex() : 0);
    SetTextureSetting();
    // Without template ends the rope waits: a later InitAnchor sets the bones, and the next
    // OnFrame finds no mesh and builds it.
    if (!sourceObj || !targetObj) return;
    InitAnchor(sourceObj, targetObj);
    UpdateStretchPosition();
    CalcSliceCount();
    CreateVertices();
}

void LineRopeEffect::OnFrame() {
    if (!sourceBone || !targetBone) return;
    UpdateSequence();
    meshRenderer->SetEnabled(deltaImp.isActive());
    UpdateStretchPosition();
    CalcSliceCount();
    Owner().SetRotation({}); // the vertices are offsets in the world

    if (!mesh || CurrentLayout() != m_builtLayout) return CreateVertices();
    const Course course = CurrentCourse();
    if (std::exchange(m_builtCourse, course) == course) return;
    mesh->SetVertices(CalcVertices());
    if (meshPattern == MeshType::Chain) CalcTileCount();
}

void LineRopeEffect::OnDestroy() {
    engine::Destroy(std::exchange(mesh, nullptr));
}

void LineRopeEffect::InitAnchor(const engine::Ref<engine::GameObject>& sourcePrefab,
                                const engine::Ref<engine::GameObject>& targetPrefab) {
    if (!sourcePrefab || !targetPrefab) return;
    sourceObj = sourcePrefab;
    targetObj = targetPrefab;
    sourceBone = BoneOrSelf(sourceObj, startBoneName);
    targetBone = BoneOrSelf(targetObj, endBoneName);
}

void LineRopeEffect::ResetAnchor() {
    sourceBone = nullptr;
    targetBone = nullptr;
}

bool LineRopeEffect::HasSequence() const {
    return sequenceBase && sequenceBase->IsEnabled();
}

void LineRopeEffect::SetSequenceDelta(float seconds) {
    deltaImp.Reset(seconds, VariationType::Increase, false);
    if (HasSequence()) sequenceBase->PlaySequence(0.0f);
}

void LineRopeEffect::UpdateSequence() {
    // The order of the two conditions matters: without an enabled sequence Update isn't called, so
    // the timer stands still and isActive stays as Reset left it.
    if (HasSequence() && deltaImp.Update(1.0f)) sequenceBase->playValue = deltaImp.ratio();
}

LineRopeEffect::Layout LineRopeEffect::CurrentLayout() const {
    return {sliceCount, duplicateCount, AdvanceScale.interpolationType, meshPattern};
}

LineRopeEffect::Course LineRopeEffect::CurrentCourse() const {
    return {.source = sourceBone->Position(),
            .end = targetTempPosition,
            .target = targetBone->Position(),
            .own = Owner().Position(),
            .widths = {lineWidth * projectileScale, AdvanceScale.startLineWidth, AdvanceScale.endLineWidth}};
}

void LineRopeEffect::UpdateStretchPosition() {
    const engine::Vector3 target = targetBone->Position();
    // At 0.25, with the objects 8 units apart, the band ends 2 units from the source.
    targetTempPosition = stretchRatio < 1.0f ? Lerp(sourceBone->Position(), target, stretchRatio) : target;
}

void LineRopeEffect::CalcSliceCount() {
    if (meshDivde.type == DivideType::Distance) {
        // A length of 0 or less becomes 0.1, which avoids a division by zero. The quotient counts
        // the points between the ends, so there is one segment more: 6 units at length 2 give 3
        // such points and 4 segments.
        const float segment = meshDivde.value > 0.0f ? meshDivde.value : 0.1f;
        sliceCount = engine::ToInt32(Distance(sourceBone->Position(), targetTempPosition) / segment);
    } else if (meshDivde.type == DivideType::Count) {
        // A value of 5 gives 4 points between the ends and so 5 segments; 0 or less counts as 1
        // segment.
        sliceCount = std::max(engine::ToInt32(meshDivde.value), 1) - 1;
    }
    sliceCount = std::min(sliceCount, MostRopeSlices);
}

// The axis isn't normalised: the band grows narrow as the camera looks along it.
engine::Vector3 LineRopeEffect::CalcUpVector(const engine::GameObject& cameraTrans) const {
    if (billBoardType == BillBoard::None) return engine::Vector3::Right();
    const engine::Vector3 source = sourceBone->Position();
    // The product of two unit vectors is as long as the sine of their angle: at 30 degrees the
    // band has half its width. It uses the way to the target, not to the reach, so the axis holds
    // even when stretchRatio is 0.
    return Cross(Normalize(cameraTrans.Position() - source), Normalize(targetBone->Position() - source));
}

float LineRopeEffect::WidthAt(const engine::Vector3& point, float share) const {
    const float plain = lineWidth * projectileScale;
    if (!AdvanceScale.use) return plain;
    const float width = plain * AdvanceScale.widthScale.Evaluate(share);
    const float fromStart = LengthSquared(point - Owner().Position());
    // The squared distance serves as the share: with a factor of 3, a point half a unit away has
    // 0.25 and gets 2.5 times the width. A point that returns here doesn't get the factor of the
    // end.
    if (AdvanceScale.startLineWidth != 1.0f && fromStart <= 1.0f)
        return engine::Lerp(width * AdvanceScale.startLineWidth, width, fromStart);
    return engine::Lerp(width * AdvanceScale.endLineWidth, width, LengthSquared(point - targetTempPosition));
}

std::vector<engine::Vector3> LineRopeEffect::CalcVertices() const {
    std::vector<engine::Vector3> vertices(std::size_t{2} * PointCount() * CopyCount());
    const auto camera = engine::Camera::Main();
    // Without a camera the old vertices stay. CreateVertices has cleared the mesh by then, so it
    // gets zeros instead, in the number that its indices expect.
    if (!camera) return mesh->Vertices().empty() ? vertices : mesh->Vertices();

    const engine::Vector3 start = sourceBone->Position();
    const engine::Vector3 end = targetTempPosition;
    const engine::Vector3 direction =
        bendingType == BendingType::Straight ? Normalize(end - start) : (sourceObj ? sourceObj : sourceBone)->Forward();
    const engine::Vector3 middle = start + direction * (Distance(start, end) * 0.5f);
    const engine::Vector3 upVector = CalcUpVector(camera->Owner());
    const EaseType easing = AdvanceScale.use ? AdvanceScale.interpolationType : EaseType::Linear;

    for (std::uint32_t index = 0; index < PointCount(); ++index) {
        const float eased = Ease(easing, ShareOf(index));
        // A quadratic Bezier curve: at 0.5 it takes a quarter of start, half of middle and a
        // quarter of end. With Straight, middle lies on the line between the ends, so nothing
        // bends.
        const engine::Vector3 point = Lerp(Lerp(start, middle, eased), Lerp(middle, end, eased), eased);
        const engine::Vector3 half = upVector * (WidthAt(point, ShareOf(index)) * 0.5f);
        const engine::Vector3 local = point - Owner().Position();
        for (std::size_t slot = 2 * index; slot < vertices.size(); slot += 2 * PointCount()) {
            vertices[slot] = local - half;
            vertices[slot + 1] = local + half;
        }
    }
    return vertices;
}

std::vector<std::uint32_t> LineRopeEffect::CalcIndices() const {
    std::vector<std::uint32_t> indices;
    for (std::uint32_t copy = 0; copy < CopyCount(); ++copy)
        for (std::uint32_t segment = 0; segment + 1 < PointCount(); ++segment) {
            // Each point owns two vertices, and each copy has its own run of points. With 3
            // points, segment 0 of copy 1 starts at 6 and gives 6, 8, 7 and 7, 8, 9.
            const std::uint32_t first = 2 * (copy * PointCount() + segment);
            indices.insert(indices.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
        }
    return indices;
}

std::vector<engine::Vector2> LineRopeEffect::CalcUV() const {
    std::vector<engine::Vector2> uvs;
    for (std::uint32_t copy = 0; copy < CopyCount(); ++copy)
        for (std::uint32_t index = 0; index < PointCount(); ++index) {
            const bool isFolded = meshPattern == MeshType::HorizontalMesh;
            // Copy 0 shows the texture plainly, copy 1 flips it along the band, copy 2 across it,
            // copy 3 both ways, and copy 4 begins again. HorizontalMesh ignores the copy.
            const float along = copy % 2 == 0 ? ShareOf(index) : 1.0f - ShareOf(index);
            const float v = isFolded ? static_cast<float>(index % 2) : along;
            const float u = isFolded || copy % 4 < 2 ? 0.0f : 1.0f;
            uvs.insert(uvs.end(), {{u, v}, {1.0f - u, v}});
        }
    return uvs;
}

void LineRopeEffect::CalcTileCount() {
    if (!material) return;
    engine::TextureTiling place = material->GetTiling("_MainTex");
    // v runs from 0 to 1 over the whole band, so a tiling equal to the number of segments puts one
    // picture on each.
    place.tiling = {tileScale.x, meshPattern == MeshType::Chain ? static_cast<float>(sliceCount + 1) : tileScale.y};
    material->SetTiling("_MainTex", place);
}

// The wrap belongs to the texture, so it changes for all who use that.
void LineRopeEffect::SetTextureSetting() {
    // Goes on only if the pattern has changed since the last call. The field starts at Stretch, so
    // a rope that begins so keeps its wrap and tileScale.
    if (std::exchange(prevMeshPattern, meshPattern) == meshPattern) return;
    const bool isChain = meshPattern == MeshType::Chain;
    if (!isChain) tileScale = {1.0f, 1.0f};
    if (const auto texture = material ? material->MainTexture() : nullptr)
        texture->SetWrap(isChain ? engine::TextureWrap::Repeat : engine::TextureWrap::Clamp);
}

void LineRopeEffect::CreateVertices() {
    if (!mesh) mesh = engine::Mesh::Make("Rope");
    // Cleared before the new vertices come, so that old indices can't point past a shorter list.
    mesh->Clear();
    mesh->SetVertices(CalcVertices());
    mesh->SetIndices(CalcIndices());
    mesh->SetUv(CalcUV());
    mesh->RecalculateNormals();
    meshRenderer->SetMesh(mesh);
    // Must come before CalcTileCount, which uses the tileScale that this may reset.
    SetTextureSetting();
    CalcTileCount();
    m_builtLayout = CurrentLayout();
    m_builtCourse = CurrentCourse();
}

} // namespace game
