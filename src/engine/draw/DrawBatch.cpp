/*
 * Gathers quads and triangles into batches that need few draw calls, and draws the batches that
 * are shown. Add() copies vertices and indices into the batch's State and lets AddToRun() pick the
 * run, which becomes one draw call; Replace() later overwrites the vertices of one part. Showing a
 * batch just files it in g_shown, sorted by order. The device gets nothing until
 * BatchDrawer::Draw(), where Upload() sends what changed since the last draw and the runs follow
 * in the order they were added.
 */
#include "engine/draw/DrawBatch.h"
#include "engine/base/Error.h"
#include "engine/draw/BatchDrawer.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CanvasProgram.h"
#include "engine/draw/GraphicsDevice.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

constexpr float Far = 1.0e9f;
// A style without a clip gets this rectangle, so it takes a place among the clips and can share a
// run with clipped styles.
constexpr Vector4 NoClip{-Far, -Far, Far, Far}; // left, bottom, right, top

struct DeviceVertex {
    BatchVertex vertex;
    uint8_t texture = 0;
    BatchLook look = BatchLook::Image;
    uint8_t clip = 0;
    uint8_t unused = 0;
};
// 36 bytes of BatchVertex and 4 that select texture, look and clip. The list goes to the device as
// raw bytes, so padding would break the layout BindAttributes() describes.
static_assert(sizeof(DeviceVertex) == 40 && std::is_trivially_copyable_v<DeviceVertex>);

/// What goes in one draw call.
struct Run {
    AssetRef<Material> material; // none for the canvas's own look
    // Kept apart from the reference: a material that was set but is gone still goes through
    // UseMaterial(), with the missing shader, instead of taking the canvas's look.
    bool hasMaterial = false;
    std::vector<AssetRef<Texture>> textures;
    std::vector<Vector4> clips;
    CanvasProgram::Looks looks = CanvasProgram::Looks::ImagesOnly;
    uint32_t firstIndex = 0;
    uint32_t indexCount = 0;
};

struct Part {
    uint32_t firstVertex = 0;
    uint32_t vertexCount = 0;
};

/// The value's place in the list, added if there is room; the limit if there is none.
template <class Value, class Other>
size_t PlaceIn(std::vector<Value>& list, const Other& value, size_t limit) {
    // With a limit of 2, a list of a and b gives 1 for b and 2 for c; the caller takes that 2 as
    // the sign to open a new run.
    const auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end()) return static_cast<size_t>(found - list.begin());
    if (list.size() == limit) return limit;
    list.emplace_back(value);
    return list.size() - 1;
}

// These pointers own nothing. Hide(), which the destructor calls, takes a batch out before it
// goes.
std::vector<DrawBatch*> g_shown; // by order, then in the order of showing

} // namespace

struct DrawBatch::State {
    std::vector<DeviceVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Part> parts;
    std::vector<Run> runs;
    BatchPlace place;

    DeviceObject vertexArray;
    DeviceObject vertexBuffer;
    DeviceObject indexBuffer;
    bool isOld = true;        // the device has another shape, or none
    uint32_t changedFrom = 0; // vertices that were replaced
    uint32_t changedTo = 0;

    void AddToRun(const BatchStyle& style, DeviceVertex& kind);
    void Show(DrawBatch& batch, const BatchPlace& newPlace);
    void BindAttributes();
};

DrawBatch::DrawBatch() : m_state(std::make_unique<State>()) {}

DrawBatch::~DrawBatch() {
    Hide();
}

// Part numbers from before are void, but the place stays: a shown batch remains in the list and
// draws nothing until something is added.
void DrawBatch::Clear() {
    m_state->vertices.clear();
    m_state->indices.clear();
    m_state->parts.clear();
    m_state->runs.clear();
    m_state->isOld = true;
}

size_t DrawBatch::Add(const BatchStyle& style, std::span<const BatchVertex> vertices) {
    if (vertices.size() % 4) throw Error("quads have four vertices each");
    static std::vector<uint32_t> indices; // of the largest part so far
    // Extends the list only past what it holds: 12 indices cover 2 quads, so the next corner is 8
    // and adds 8, 9, 10, 8, 10, 11. The corners must go around the quad, as 0 and 2 are the shared
    // diagonal.
    for (auto corner = static_cast<uint32_t>(indices.size() / 6 * 4); corner < vertices.size(); corner += 4)
        for (const uint32_t index : {0u, 1u, 2u, 0u, 2u, 3u})
            indices.push_back(corner + index);
    return Add(style, vertices, std::span(indices).first(vertices.size() / 4 * 6));
}

size_t DrawBatch::Add(const BatchStyle& style, std::span<const BatchVertex> vertices,
                      std::span<const uint32_t> indices) {
    // Checked before the batch is touched, so a failed call leaves it as it was. Indices count
    // from the part's own first vertex: with 4 vertices, 3 is the highest that passes.
    for (const uint32_t index : indices)
        if (index >= vertices.size()) throw Error("a triangle of a batch has no vertex " + std::to_string(index));

    State& state = *m_state;
    const auto first = static_cast<uint32_t>(state.vertices.size());
    state.parts.push_back({first, static_cast<uint32_t>(vertices.size())});
    state.isOld = true;

    DeviceVertex kind;
    // Has to come before the indices are added, because a new run starts at the current end of
    // their list. A part without indices needs no run, yet it gets a number and can be replaced.
    if (!indices.empty()) state.AddToRun(style, kind);
    state.vertices.reserve(std::max(state.vertices.capacity(), state.vertices.size() + vertices.size()));
    for (const BatchVertex& vertex : vertices) {
        kind.vertex = vertex;
        state.vertices.push_back(kind);
    }
    // From counting within the part to counting within the batch: index 2 of a part that starts at
    // vertex 8 becomes 10.
    for (const uint32_t index : indices)
        state.indices.push_back(first + index);
    if (!indices.empty()) state.runs.back().indexCount += static_cast<uint32_t>(indices.size());
    return state.parts.size() - 1;
}

/// Opens a new run when the last one can't take the style.
void DrawBatch::State::AddToRun(const BatchStyle& style, DeviceVertex& kind) {
    const bool hasMaterial = style.material.WasSet();
    // A run with a material holds one texture and one clip, since UseMaterial() passes on just the
    // first of each.
    const size_t textureLimit = hasMaterial ? 1 : CanvasProgram::TextureLimit;
    const size_t clipLimit = hasMaterial ? 1 : CanvasProgram::ClipLimit;
    const Vector4 clip =
        style.clip ? Vector4{style.clip->Left(), style.clip->Bottom(), style.clip->Right(), style.clip->Top()} : NoClip;

    size_t texture = textureLimit;
    size_t clipPlace = clipLimit;
    // Only the last run may take more: joining an earlier one would draw this part before others
    // that were added ahead of it.
    if (!runs.empty() && runs.back().hasMaterial == hasMaterial && runs.back().material == style.material) {
        texture = PlaceIn(runs.back().textures, style.texture, textureLimit);
        if (texture < textureLimit) clipPlace = PlaceIn(runs.back().clips, clip, clipLimit);
    }
    if (texture == textureLimit || clipPlace == clipLimit) {
        Run& run = runs.emplace_back();
        run.material = style.material;
        run.hasMaterial = hasMaterial;
        run.textures.emplace_back(style.texture);
        run.clips.push_back(clip);
        run.firstIndex = static_cast<uint32_t>(indices.size());
        texture = 0;
        clipPlace = 0;
    }
    if (style.look != BatchLook::Image) runs.back().looks = CanvasProgram::Looks::All;
    kind.texture = static_cast<uint8_t>(texture);
    kind.clip = static_cast<uint8_t>(clipPlace);
    kind.look = style.look;
}

// Texture, look, clip and indices stay as Add() set them, which is why the number of vertices must
// match.
void DrawBatch::Replace(size_t place, std::span<const BatchVertex> vertices) {
    State& state = *m_state;
    if (place >= state.parts.size() || state.parts[place].vertexCount != vertices.size())
        throw Error("a part of a batch can only be replaced by one with as many vertices");
    const uint32_t first = state.parts[place].firstVertex;
    const uint32_t end = first + state.parts[place].vertexCount;
    if (first == end) return;
    for (size_t index = 0; index < vertices.size(); ++index)
        state.vertices[first + index].vertex = vertices[index];
    // One range covers all changes since the last upload: replacing 8 to 12 and then 40 to 44
    // sends 8 to 44. Equal ends mean that nothing is waiting; merging the first change with that
    // resting 0 would send 0 to 12.
    const bool isFirstChange = state.changedFrom == state.changedTo;
    state.changedFrom = isFirstChange ? first : std::min(state.changedFrom, first);
    state.changedTo = isFirstChange ? end : std::max(state.changedTo, end);
}

void DrawBatch::State::Show(DrawBatch& batch, const BatchPlace& newPlace) {
    // With an unchanged order the batch keeps its position among equals, so moving it doesn't
    // bring it to the front.
    const bool staysInPlace = place.kind != BatchPlace::Kind::Hidden && place.order == newPlace.order;
    place = newPlace;
    if (staysInPlace) return;
    // The batch already carries its new order, so it must leave before the binary search, which
    // needs a sorted list. Among orders 0, 1, 1, 2 a new 1 goes right before the 2.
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

// BatchDrawer

const std::vector<DrawBatch*>& BatchDrawer::Shown() {
    return g_shown;
}

const BatchPlace& BatchDrawer::PlaceOf(const DrawBatch& batch) {
    return batch.m_state->place;
}

// Follows the list, so a higher order is drawn later and, with depth off, covers what came before.
void BatchDrawer::DrawOnScreen() {
    for (DrawBatch* batch : g_shown)
        if (PlaceOf(*batch).kind == BatchPlace::Kind::Screen) Draw(*batch, DepthMode::Off);
}

namespace {

void UseMaterial(const Run& run, const Matrix4& matrix) {
    static const PropertyName MainTexture("_MainTex");
    PropertyValues own;
    if (run.textures[0]) own.SetTexture(MainTexture, run.textures[0]);
    static const PropertyValues none;
    // The run's texture, the material's values and the global ones stay separate layers, so
    // drawing changes neither the material nor the globals.
    const PropertyValues* const layers[] = {&own, run.material ? &run.material->Values() : &none,
                                            &GlobalProperties::Values()};
    Ref<Shader> shader = run.material ? run.material->GetShader() : nullptr;
    // Reached both by a material that is gone and by one without a shader; the run is drawn all
    // the same.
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
    Upload(state);
    GraphicsDevice::BindVertexArray(state.vertexArray.Name());
    GraphicsDevice::SetCull(CullMode::Off);
    GraphicsDevice::SetDepth(depth);
    for (const Run& run : state.runs) {
        if (run.hasMaterial) {
            UseMaterial(run, state.place.matrix);
        } else {
            // Set again for each run, as a run with a material may have left another blend behind.
            GraphicsDevice::SetBlend(BlendMode::Alpha);
            CanvasProgram::For(run.textures.size(), run.looks).Use(state.place.matrix, run.textures, run.clips);
        }
        GraphicsDevice::DrawTriangles(run.firstIndex, run.indexCount);
    }
}

void DrawBatch::State::BindAttributes() {
    const auto bind = [](GLuint attribute, GLint size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(attribute, size, type, type == GL_UNSIGNED_BYTE, sizeof(DeviceVertex),
                              reinterpret_cast<const void*>(offset));
    };
    // Offsets within BatchVertex hold for DeviceVertex too, because vertex is its first member.
    // Bytes are normalized here: 255 in a color arrives as 1.0.
    bind(0, 3, GL_FLOAT, offsetof(BatchVertex, position));
    bind(2, 4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, color));
    bind(3, 2, GL_FLOAT, offsetof(BatchVertex, uv));
    bind(5, 2, GL_FLOAT, offsetof(BatchVertex, effect));
    bind(6, 4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, effectColor));
    constexpr GLuint Kind = 7;
    glEnableVertexAttribArray(Kind);
    // These four bytes stay integers, so texture 3 arrives as 3. They are read as texture, look,
    // clip and unused, in the order DeviceVertex declares them.
    glVertexAttribIPointer(Kind, 4, GL_UNSIGNED_BYTE, sizeof(DeviceVertex),
                           reinterpret_cast<const void*>(offsetof(DeviceVertex, texture)));
}

void BatchDrawer::Upload(DrawBatch::State& state) {
    // The vertex array records the index buffer and, for each attribute, the vertex buffer bound
    // at that moment, so it is bound first and BindAttributes() comes last. The new buffers are
    // still empty, hence isOld.
    if (!state.vertexArray) {
        state.vertexArray = DeviceObject(DeviceObjectKind::VertexArray);
        state.vertexBuffer = DeviceObject(DeviceObjectKind::Buffer);
        state.indexBuffer = DeviceObject(DeviceObjectKind::Buffer);
        GraphicsDevice::BindVertexArray(state.vertexArray.Name());
        glBindBuffer(GL_ARRAY_BUFFER, state.vertexBuffer.Name());
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexBuffer.Name());
        state.BindAttributes();
        state.isOld = true;
    }
    const auto bytes = [](const auto& list) { return static_cast<GLsizeiptr>(list.size() * sizeof(list[0])); };
    GLsizeiptr uploaded = 0;
    if (state.isOld) {
        GraphicsDevice::BindVertexArray(state.vertexArray.Name()); // it knows the index buffer
        glBindBuffer(GL_ARRAY_BUFFER, state.vertexBuffer.Name());
        glBufferData(GL_ARRAY_BUFFER, bytes(state.vertices), state.vertices.data(), GL_DYNAMIC_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(state.indices), state.indices.data(), GL_DYNAMIC_DRAW);
        uploaded = bytes(state.vertices) + bytes(state.indices);
    } else if (state.changedFrom != state.changedTo) {
        const std::span changed =
            std::span(state.vertices).subspan(state.changedFrom, state.changedTo - state.changedFrom);
        glBindBuffer(GL_ARRAY_BUFFER, state.vertexBuffer.Name());
        // Vertices 8 to 12 start at byte 320 and take 160 bytes. The vertex array needn't be
        // bound, as the array buffer binding isn't part of it.
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(state.changedFrom * sizeof(DeviceVertex)),
                        bytes(changed), changed.data());
        uploaded = bytes(changed);
    }
    state.isOld = false;
    state.changedFrom = state.changedTo = 0;
    GraphicsDevice::Counts().uploadedBytes += static_cast<int>(uploaded);
}

} // namespace engine
