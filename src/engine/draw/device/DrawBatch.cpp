#include "engine/draw/device/DrawBatch.h"
#include "engine/base/Error.h"
#include "engine/draw/device/BatchDrawer.h"
#include "engine/draw/device/BatchRuns.h"
#include "engine/draw/device/CanvasProgram.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/scene/Camera.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

constexpr float Far = 1.0e9f;
constexpr Vector4 Everything{-Far, -Far, Far, Far}; // left, bottom, right, top

struct DeviceVertex {
    BatchVertex vertex;
    uint8_t texture = 0;
    BatchLook look = BatchLook::Image;
    uint8_t clip = 0;
    uint8_t unused = 0;
};
static_assert(sizeof(DeviceVertex) == 40 && std::is_trivially_copyable_v<DeviceVertex>);

/// What vertices cover in the batch's plane. Off the plane, that depends on who looks.
Vector4 AreaOf(std::span<const BatchVertex> vertices) {
    Vector4 area{Far, Far, -Far, -Far};
    for (const BatchVertex& vertex : vertices) {
        const Vector3& place = vertex.position;
        if (place.z != 0.0f) return Everything;
        area = {std::min(area.x, place.x), std::min(area.y, place.y), std::max(area.z, place.x),
                std::max(area.w, place.y)};
    }
    return area;
}

bool Holds(const Vector4& outer, const Vector4& inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.z >= inner.z && outer.w >= inner.w;
}

std::vector<DrawBatch*> g_shown; // by order, then in the order of showing

} // namespace

struct DrawBatch::State {
    std::vector<DeviceVertex> vertices;
    std::vector<uint32_t> indices; // in the order of adding
    std::vector<BatchPart> parts;
    std::vector<BatchRun> runs;
    BatchPlace place;

    DeviceObject vertexArray;
    DeviceObject vertexBuffer;
    DeviceObject indexBuffer;
    bool isOld = true;        // runs and device don't match the parts
    uint32_t changedFrom = 0; // vertices that were replaced since
    uint32_t changedTo = 0;

    void Show(DrawBatch& batch, const BatchPlace& newPlace);
    void MakeDeviceObjects();
    void Arrange();
    void Upload();
    void UploadChange();
};

DrawBatch::DrawBatch() : m_state(std::make_unique<State>()) {}

DrawBatch::~DrawBatch() {
    Hide();
}

void DrawBatch::Clear() {
    m_state->vertices.clear();
    m_state->indices.clear();
    m_state->parts.clear();
    m_state->runs.clear();
    m_state->isOld = true;
}

size_t DrawBatch::Add(const BatchStyle& style, std::span<const BatchVertex> vertices) {
    if (vertices.size() % 4) throw Error("quads have four vertices each");
    static std::vector<uint32_t> indices; // for the largest part so far
    for (auto corner = static_cast<uint32_t>(indices.size() / 6 * 4); corner < vertices.size(); corner += 4)
        for (const uint32_t index : {0u, 1u, 2u, 0u, 2u, 3u})
            indices.push_back(corner + index);
    return Add(style, vertices, std::span(indices).first(vertices.size() / 4 * 6));
}

size_t DrawBatch::Add(const BatchStyle& style, std::span<const BatchVertex> vertices,
                      std::span<const uint32_t> indices) {
    for (const uint32_t index : indices)
        if (index >= vertices.size()) throw Error("a triangle of a batch has no vertex " + std::to_string(index));

    State& state = *m_state;
    BatchPart& part = state.parts.emplace_back();
    part.material = style.material;
    part.hasMaterial = style.material.WasSet();
    part.texture = style.texture;
    part.look = style.look;
    part.clip = Everything;
    if (const std::optional<Rect>& clip = style.clip)
        part.clip = {clip->Left(), clip->Bottom(), clip->Right(), clip->Top()};
    part.area = AreaOf(vertices);
    part.firstVertex = static_cast<uint32_t>(state.vertices.size());
    part.vertexCount = static_cast<uint32_t>(vertices.size());
    part.firstIndex = static_cast<uint32_t>(state.indices.size());
    part.indexCount = static_cast<uint32_t>(indices.size());

    for (const BatchVertex& vertex : vertices)
        state.vertices.push_back({.vertex = vertex, .look = style.look});
    for (const uint32_t index : indices)
        state.indices.push_back(part.firstVertex + index);
    state.isOld = true;
    return state.parts.size() - 1;
}

void DrawBatch::Replace(size_t place, std::span<const BatchVertex> vertices) {
    State& state = *m_state;
    if (place >= state.parts.size() || state.parts[place].vertexCount != vertices.size())
        throw Error("a part of a batch can only be replaced by one with as many vertices");
    BatchPart& part = state.parts[place];
    const uint32_t first = part.firstVertex;
    const uint32_t end = first + part.vertexCount;
    if (first == end) return;
    for (size_t index = 0; index < vertices.size(); ++index)
        state.vertices[first + index].vertex = vertices[index];

    if (const Vector4 area = AreaOf(vertices); !Holds(part.area, area)) {
        part.area = area;
        state.isOld = true; // it may lie over others now
    }
    const bool isFirstChange = state.changedFrom == state.changedTo;
    state.changedFrom = isFirstChange ? first : std::min(state.changedFrom, first);
    state.changedTo = isFirstChange ? end : std::max(state.changedTo, end);
}

void DrawBatch::State::Show(DrawBatch& batch, const BatchPlace& newPlace) {
    const bool staysInPlace = place.kind != BatchPlace::Kind::Hidden && place.order == newPlace.order;
    place = newPlace;
    if (staysInPlace) return;
    std::erase(g_shown, &batch);
    const auto after = std::ranges::upper_bound(g_shown, place.order, {},
                                                [](const DrawBatch* shown) { return shown->m_state->place.order; });
    g_shown.insert(after, &batch);
}

void DrawBatch::ShowOnScreen(int order, const Matrix4& toScreen) {
    BatchPlace place;
    place.kind = BatchPlace::Kind::Screen;
    place.order = order;
    place.matrix = toScreen;
    m_state->Show(*this, place);
}

void DrawBatch::ShowInWorld(int order, const Matrix4& toWorld, int layer, const Ref<Camera>& camera) {
    m_state->Show(*this, {.kind = BatchPlace::Kind::World,
                          .order = order,
                          .matrix = toWorld,
                          .layer = layer,
                          .camera = camera,
                          .isForOneCamera = camera.WasSet()});
}

void DrawBatch::Hide() {
    if (std::exchange(m_state->place.kind, BatchPlace::Kind::Hidden) != BatchPlace::Kind::Hidden)
        std::erase(g_shown, this);
}

// On the device

void DrawBatch::State::MakeDeviceObjects() {
    vertexArray = DeviceObject(DeviceObjectKind::VertexArray);
    vertexBuffer = DeviceObject(DeviceObjectKind::Buffer);
    indexBuffer = DeviceObject(DeviceObjectKind::Buffer);
    GraphicsDevice::BindVertexArray(vertexArray.Name());
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Name());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer.Name());

    const auto bind = [](GLuint attribute, GLint size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(attribute, size, type, type == GL_UNSIGNED_BYTE, sizeof(DeviceVertex),
                              reinterpret_cast<const void*>(offset));
    };
    bind(0, 3, GL_FLOAT, offsetof(BatchVertex, position));
    bind(2, 4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, color));
    bind(3, 2, GL_FLOAT, offsetof(BatchVertex, uv));
    bind(5, 2, GL_FLOAT, offsetof(BatchVertex, effect));
    bind(6, 4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, effectColor));
    constexpr GLuint Kind = 7;
    glEnableVertexAttribArray(Kind);
    glVertexAttribIPointer(Kind, 4, GL_UNSIGNED_BYTE, sizeof(DeviceVertex),
                           reinterpret_cast<const void*>(offsetof(DeviceVertex, texture)));
}

void DrawBatch::State::Arrange() {
    runs = ArrangeRuns(parts);
    for (const BatchPart& part : parts) {
        for (uint32_t vertex = part.firstVertex; vertex < part.firstVertex + part.vertexCount; ++vertex) {
            vertices[vertex].texture = part.texturePlace;
            vertices[vertex].clip = part.clipPlace;
        }
    }
}

void DrawBatch::State::Upload() {
    Arrange();
    std::vector<uint32_t> arranged;
    arranged.reserve(indices.size());
    for (BatchRun& run : runs) {
        run.firstIndex = static_cast<uint32_t>(arranged.size());
        for (const uint32_t place : run.parts) {
            const auto first = indices.begin() + parts[place].firstIndex;
            arranged.insert(arranged.end(), first, first + parts[place].indexCount);
        }
        run.indexCount = static_cast<uint32_t>(arranged.size()) - run.firstIndex;
    }
    const size_t vertexBytes = vertices.size() * sizeof(DeviceVertex);
    const size_t indexBytes = arranged.size() * sizeof(uint32_t);
    GraphicsDevice::BindVertexArray(vertexArray.Name()); // it knows the index buffer
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertexBytes), vertices.data(), GL_DYNAMIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indexBytes), arranged.data(), GL_DYNAMIC_DRAW);
    GraphicsDevice::Counts().uploadedBytes += static_cast<int>(vertexBytes + indexBytes);
}

void DrawBatch::State::UploadChange() {
    const size_t bytes = (changedTo - changedFrom) * sizeof(DeviceVertex);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Name());
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(changedFrom * sizeof(DeviceVertex)),
                    static_cast<GLsizeiptr>(bytes), vertices.data() + changedFrom);
    GraphicsDevice::Counts().uploadedBytes += static_cast<int>(bytes);
}

// BatchDrawer

const std::vector<DrawBatch*>& BatchDrawer::Shown() {
    return g_shown;
}

const BatchPlace& BatchDrawer::PlaceOf(const DrawBatch& batch) {
    return batch.m_state->place;
}

void BatchDrawer::DrawOnScreen() {
    for (DrawBatch* batch : g_shown)
        if (PlaceOf(*batch).kind == BatchPlace::Kind::Screen) Draw(*batch, DepthMode::Off);
}

namespace {

void UseMaterial(const BatchRun& run, const Matrix4& matrix) {
    static const PropertyName MainTexture("_MainTex");
    static const PropertyValues none;
    PropertyValues own;
    if (run.textures[0]) own.SetTexture(MainTexture, run.textures[0]);
    const PropertyValues* const layers[] = {&own, run.material ? &run.material->Values() : &none,
                                            &GlobalProperties::Values()};
    Ref<Shader> shader = run.material ? run.material->GetShader() : nullptr;
    if (!shader) shader = Shader::Missing();
    ShaderProgram& program = shader->ProgramFor(ShaderUse::Batch);
    program.Use(layers);
    program.SetObjectToWorld(matrix);
    program.SetClip(run.clips[0]);
    GraphicsDevice::SetBlend(shader->Blend());
}

} // namespace

void BatchDrawer::Draw(DrawBatch& batch, DepthMode depth) {
    DrawBatch::State& state = *batch.m_state;
    if (state.indices.empty()) return;
    if (!state.vertexArray) {
        state.MakeDeviceObjects();
        state.isOld = true;
    }
    if (state.isOld)
        state.Upload();
    else if (state.changedFrom != state.changedTo)
        state.UploadChange();
    state.isOld = false;
    state.changedFrom = state.changedTo = 0;

    GraphicsDevice::BindVertexArray(state.vertexArray.Name());
    GraphicsDevice::SetCull(CullMode::Off);
    GraphicsDevice::SetDepth(depth);
    for (const BatchRun& run : state.runs) {
        if (run.hasMaterial) {
            UseMaterial(run, state.place.matrix);
        } else {
            const CanvasProgram::Looks looks =
                run.hasTexts ? CanvasProgram::Looks::All : CanvasProgram::Looks::ImagesOnly;
            GraphicsDevice::SetBlend(BlendMode::Alpha);
            CanvasProgram::For(run.textures.size(), looks).Use(state.place.matrix, run.textures, run.clips);
        }
        GraphicsDevice::DrawTriangles(run.firstIndex, run.indexCount);
    }
}

} // namespace engine
