/*
 * Draws a ribbon through the places where the object has lately been. While it emits, Sample lets
 * the newest point follow the object and adds another when a move is long or bent enough. Rebuild
 * drops points older than lifeTime and makes the mesh from the rest; IsRebuildDue holds it back
 * until the ends have moved on the screen or some time has passed. They share the list of points,
 * whose order from old to new must be kept.
 */
#include "effects/lines/TimeBaseTrailRenderer.h"

#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(TimeBaseTrailRenderer, FIELD(emit), FIELD(emitTime), FIELD(material), FIELD(lifeTime), FIELD(colors),
            FIELD(sizes), FIELD(uvLengthScale), FIELD(higherQualityUVs), FIELD(movePixelsForRebuild),
            FIELD(maxRebuildTime), FIELD(minVertexDistance), FIELD(maxVertexDistance), FIELD(maxAngle),
            FIELD(autoDestruct))

namespace {

/// The value at that age, between values that are spread evenly over the ages from 0 to 1.
template <class Value>
Value ValueAtAge(const std::vector<Value>& values, float age, const Value& without) {
    if (values.empty()) return without;
    // Three values at age 0.75 give place 1.5, halfway between the second and the third. The age
    // must lie within 0 and 1; at 1 the cap below pairs the last value with itself.
    const float place = age * static_cast<float>(values.size() - 1);
    const auto before = static_cast<std::size_t>(place);
    return engine::Lerp(values[before], values[std::min(before + 1, values.size() - 1)], place - std::floor(place));
}

} // namespace

/// A pool repeats this step, when the last use has emitted all that it could.
void TimeBaseTrailRenderer::OnCreate() {
    if (!m_ownEmission) m_ownEmission = {emit, emitTime};
    emit = m_ownEmission->emit;
    emitTime = m_ownEmission->emitTime;
    lastFrameEmit = true;
    points.clear();
}

void TimeBaseTrailRenderer::OnEnable() {
    lastPosition = Owner().Position();
    // The strip isn't made a child of the owner, so what is drawn stays in place as the owner
    // moves on. OnDisable destroys both the object and the mesh made here.
    o = engine::GameObject::Make("Trail");
    o->SetLayer(Owner().Layer());
    m_mesh = engine::Mesh::Make("Trail");
    const auto renderer = o->AddComponent<engine::MeshRenderer>();
    renderer->SetMesh(m_mesh);
    renderer->SetSharedMaterial(material);
}

void TimeBaseTrailRenderer::OnDisable() {
    engine::Destroy(o);
    engine::Destroy(m_mesh);
}

void TimeBaseTrailRenderer::OnFrame() {
    CountEmitTime();
    if (!emit && points.empty() && autoDestruct) {
        engine::Destroy(o);
        engine::Destroy(engine::Ref<engine::GameObject>(&Owner()));
    }
    const auto camera = engine::Camera::Main();
    if (!camera) return;

    if (emit)
        Sample();
    else if (lastFrameEmit && !points.empty())
        points.back().lineBreak = true;
    lastFrameEmit = emit;
    if (IsRebuildDue(*camera)) Rebuild(camera->Owner().Position());
}

void TimeBaseTrailRenderer::CountEmitTime() {
    if (!emit || emitTime == 0.0f) return;
    emitTime -= engine::Clock::UnscaledDelta();
    if (emitTime == 0.0f) emitTime = -1.0f; // 0 would mean for ever
    // The time stays below 0 afterwards, so setting emit alone is undone at the next count;
    // emitTime has to be set as well.
    if (emitTime < 0.0f) emit = false;
}

void TimeBaseTrailRenderer::Sample() {
    const engine::Vector3 position = Owner().Position();
    if (IsNewPointDue(Distance(lastPosition, position))) {
        points.emplace_back();
        lastPosition = position;
    }
    if (points.empty()) return;
    // The newest point sticks to the object and stays young until another follows, so the trail
    // reaches up to the object. At rest the older points die and this one is left.
    points.back().position = position;
    points.back().timeCreated = engine::Clock::UnscaledNow();
}

bool TimeBaseTrailRenderer::IsNewPointDue(float distance) const {
    if (!(distance > minVertexDistance)) return false;
    // The end of a finished strip stays where it is.
    if (points.size() < 3 || points.back().lineBreak || distance > maxVertexDistance) return true;
    const auto newest = points.rbegin();
    // Compares the directions of the last two segments, which takes three points. newest[0] still
    // has the place of the last sample, as Sample moves it only after this check.
    return Angle(newest[1].position - newest[2].position, newest[0].position - newest[1].position) > maxAngle;
}

bool TimeBaseTrailRenderer::IsRebuildDue(const engine::Camera& camera) {
    if (points.size() < 2) return true;
    const engine::Vector3 oldest = camera.WorldToScreen(points.front().position);
    const engine::Vector3 newest = camera.WorldToScreen(points.back().position);
    // The depth of the ends counts as movement, so all but the nearest trails are rebuilt in every frame.
    lastCameraPosition1.z = 0.0f;
    lastCameraPosition2.z = 0.0f;
    const float moved = Distance(lastCameraPosition1, oldest) + Distance(lastCameraPosition2, newest);
    if (moved <= static_cast<float>(movePixelsForRebuild) &&
        engine::Clock::UnscaledNow() - lastRebuildTime <= maxRebuildTime)
        return false;
    // Stored only when a rebuild follows, so small moves add up over the frames until they pass
    // the limit.
    lastCameraPosition1 = oldest;
    lastCameraPosition2 = newest;
    return true;
}

void TimeBaseTrailRenderer::Rebuild(const engine::Vector3& cameraPosition) {
    const double now = lastRebuildTime = engine::Clock::UnscaledNow();
    std::erase_if(points, [&](const Point& point) { return now - point.timeCreated > lifeTime; });
    if (points.size() < 2 || !m_mesh) return;

    std::vector<engine::Vector3> vertices;
    std::vector<engine::Color32> vertexColors;
    std::vector<engine::Vector2> uvs;
    std::vector<std::uint32_t> indices;
    float length = 0.0f;
    for (std::uint32_t index = 0; index < points.size(); ++index) {
        const Point& point = points[index];
        // The subtraction is done in double; if the clock were turned to float first, a large
        // value would swallow the small difference.
        const float age = engine::Clamp01(static_cast<float>(now - point.timeCreated) / lifeTime);
        const engine::Color color = ValueAtAge(colors, age, Lerp(engine::Color::White(), engine::Color::Clear(), age));
        // The first point has no predecessor, so it borrows the segment that leads to the second.
        const std::uint32_t later = std::max(index, 1u);
        const engine::Vector3 segment = points[later - 1].position - points[later].position;
        const engine::Vector3 side =
            Normalize(Cross(segment, cameraPosition - point.position)) * (ValueAtAge(sizes, age, 1.0f) * 0.5f);

        vertices.insert(vertices.end(), {point.position + side, point.position - side});
        vertexColors.insert(vertexColors.end(), 2, engine::Color32(color));
        uvs.insert(uvs.end(), {{length * uvLengthScale, 0.0f}, {length * uvLengthScale, 1.0f}});
        // A break leaves out the triangles only. The two vertices are already in, so those of a
        // point always begin at 2 * index; point 1 gives 0, 1, 2 and 3, 2, 1.
        if (index == 0 || points[index - 1].lineBreak) continue;
        length += higherQualityUVs ? Length(segment) : LengthSquared(segment);
        const std::uint32_t own = 2 * index;
        indices.insert(indices.end(), {own - 2, own - 1, own, own + 1, own, own - 1});
    }
    m_mesh->Clear();
    m_mesh->SetVertices(std::move(vertices));
    m_mesh->SetColors(std::move(vertexColors));
    m_mesh->SetUv(std::move(uvs));
    m_mesh->SetIndices(std::move(indices));
}

} // namespace game
