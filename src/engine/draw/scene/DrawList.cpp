/*
 * Keeps the lists of renderers and cameras and draws the frame from them. DrawFrame clears the
 * screen's texture, lets the enabled cameras draw by depth, and lays the screen's batches on top.
 * For one camera, DrawCamera lets listeners run, Collect sorts what is seen into items,
 * JoinScenery merges opaque items that share material and lightmap, and DrawItems sends them to
 * the device. Collect also marks renderers as drawn, from which UpdateVisibility later tells who
 * appeared or vanished. Listeners may change the lists, so loops that call them go over copies.
 */
#include "engine/draw/scene/DrawList.h"
#include "engine/base/StableSort.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/device/BatchDrawer.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/ScreenState.h"
#include "engine/draw/device/ShaderProgram.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/CameraImage.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/draw/scene/JoinedMesh.h"
#include "engine/draw/scene/Light.h"
#include "engine/math/Frustum.h"
#include "engine/objects/Clock.h"

namespace engine {

/// A part of a mesh with one material, or a batch.
struct DrawList::Item {
    // Null for a batch, as are mesh, material and shader. The batch's transparent queue keeps
    // ComesBefore from reading its shader, and its missing material keeps JoinScenery from reading
    // its renderer.
    Renderer* renderer = nullptr;
    Mesh* mesh = nullptr;
    size_t subMesh = 0;
    Material* material = nullptr; // none when it is missing
    Shader* shader = nullptr;
    DrawBatch* batch = nullptr;
    int queue = 0;
    int order = 0;
    // Depth in view space, not the length of the line to the camera.
    float distance = 0.0f;
    bool isJoined = false; // the mesh is in the world's coordinates, and stands for other renderers too

    /// Laid over what is behind it.
    bool IsTransparent() const { return queue > (RenderQueue::AlphaTest + RenderQueue::Transparent) / 2; }
};

namespace {

// Plain pointers, so a renderer must be removed before it dies. Its m_listed tells whether it is
// in here.
std::vector<Renderer*> g_renderers; // in the order in which they were switched on
std::vector<Ref<Camera>> g_cameras;
RenderTexture* g_screen = nullptr; // during DrawFrame

/// What one camera draws with one material and lightmap, joined to one mesh.
struct Scenery {
    JoinedMesh joined;
    int32_t shader = 0; // the one that `suitsShader` speaks of
    bool suitsShader = false;
    bool isInUse = false; // in this frame
};
// By the ids of camera and material, and the lightmap's index. Each camera has its own, since each
// sees other parts.
std::map<std::tuple<int32_t, int32_t, int>, Scenery> g_scenery;

// An entry stays as long as JoinScenery marks it at least once between two calls. The marks are
// cleared here for the next round, which also counts cameras drawn by hand between frames.
void DropUnusedScenery() {
    for (auto& [key, scenery] : g_scenery)
        if (!scenery.isInUse) scenery.joined.Release();
    std::erase_if(g_scenery, [](const auto& entry) { return !entry.second.isInUse; });
    for (auto& [key, scenery] : g_scenery)
        scenery.isInUse = false;
}

template <class... Arguments>
void Tell(const BoundEvent<Arguments...>& event, const Arguments&... arguments) {
    // An event that nobody listens to isn't called at all.
    if (event.AddedCount() || !event.Bindings().empty()) event.Call(arguments...);
}

Vector4 ToVector(const Color& color) {
    return {color.r, color.g, color.b, color.a};
}

// The target must not be empty, since its width and height are divisors here.
void SetFrameValues(const Matrix4& worldToView, const Matrix4& viewToClip, const Vector3& position,
                    const GraphicsDevice::Target& target) {
    FrameValues values;
    values.worldToView = worldToView;
    values.worldToClip = viewToClip * worldToView;
    values.cameraPosition = {position.x, position.y, position.z, 1.0f};
    const auto width = static_cast<float>(target.width);
    const auto height = static_cast<float>(target.height);
    values.targetSize = {width, height, 1.0f / width, 1.0f / height};
    values.time = {static_cast<float>(Clock::Now()), static_cast<float>(Clock::UnscaledNow()), Clock::Delta(), 0.0f};
    values.ambient = ToVector(Environment::AmbientLight());
    if (const Ref<Light> light = Light::Current()) {
        const Vector3 toLight = -light->Owner().Forward();
        values.toLight = {toLight.x, toLight.y, toLight.z, 0.0f};
        values.lightColor = ToVector(light->GetColor() * light->Intensity());
    }
    const Fog& fog = Environment::GetFog();
    values.fogColor = ToVector(fog.color);
    values.fog = {static_cast<float>(fog.mode), 1.0f, 0.0f, fog.density};
    if (fog.mode == FogMode::Linear) {
        // What is clear at a distance is y - distance * z. Fog from 10 to 60 has a span of 50, so
        // y = 1.2 and z = 0.02: 1 at distance 10, 0 at 60. The lower limit avoids a division by
        // zero when start and end meet.
        const float span = std::max(fog.end - fog.start, 0.0001f);
        values.fog.y = fog.end / span;
        values.fog.z = 1.0f / span;
    }
    DeviceProgram::SetFrame(values);
}

RenderTexture& TextureOf(const Camera& camera) {
    if (camera.Target()) return *camera.Target();
    // Outside of DrawFrame, as when a camera is told to draw by hand, g_screen is null and the
    // screen's own texture is taken.
    return g_screen ? *g_screen : *ScreenState::Get().Texture();
}

/// The part of a texture that a camera draws to.
GraphicsDevice::Target TargetOf(const Camera& camera, RenderTexture& texture) {
    // Edges are rounded, not widths, so that neighbours meet without gap or overlap: halves of 101
    // pixels share the edge 51 and are 51 and 50 wide.
    const auto pixel = [](float part, int size) {
        return static_cast<int>(std::lround(Clamp01(part) * static_cast<float>(size)));
    };
    const Rect& viewport = camera.Viewport();
    const int left = pixel(viewport.Left(), texture.Width());
    const int bottom = pixel(viewport.Bottom(), texture.Height());
    return {texture.BeginDrawing(), left, bottom, pixel(viewport.Right(), texture.Width()) - left,
            pixel(viewport.Top(), texture.Height()) - bottom};
}

// The product of the three axes is negative for a mirrored object, for example with scale (-1, 1,
// 1), whose triangles turn the other way round. Inverted culling swaps the sides as well, so the
// two together cancel out.
CullMode CullFor(CullMode cull, const Matrix4& objectToWorld) {
    const Vector3 x = objectToWorld.Column(0).XYZ();
    const bool isMirrored = Dot(x, Cross(objectToWorld.Column(1).XYZ(), objectToWorld.Column(2).XYZ())) < 0.0f;
    const bool isInverted = Environment::GetCulling() == Environment::Culling::Inverted;
    if (cull == CullMode::Off || isMirrored == isInverted) return cull;
    return cull == CullMode::Back ? CullMode::Front : CullMode::Back;
}

} // namespace

void DrawList::Add(Renderer& renderer) {
    if (!std::exchange(renderer.m_listed, true)) g_renderers.push_back(&renderer);
}

void DrawList::Remove(Renderer& renderer) {
    if (!std::exchange(renderer.m_listed, false)) return;
    std::erase(g_renderers, &renderer);
    // Both marks are cleared before the listeners run, so that UpdateVisibility doesn't tell of
    // the same change again.
    renderer.m_drawn = false;
    if (std::exchange(renderer.m_visible, false)) Tell(renderer.m_becameInvisible);
}

// Takes a camera twice if called twice, unlike the one for renderers, so calls have to pair with
// Remove.
void DrawList::Add(Camera& camera) {
    g_cameras.emplace_back(&camera);
}

void DrawList::Remove(Camera& camera) {
    std::erase(g_cameras, Ref<Camera>(&camera));
}

std::vector<Ref<Camera>> DrawList::Cameras() {
    std::vector<Ref<Camera>> cameras = g_cameras;
    // Has to be stable: cameras of equal depth keep the order in which they were switched on.
    StableSort(cameras,
               [](const Ref<Camera>& left, const Ref<Camera>& right) { return left->Depth() < right->Depth(); });
    return cameras;
}

void DrawList::DrawFrame(RenderTexture& screen) {
    struct GiveBack { // also when the drawing fails
        RenderTexture* before;
        ~GiveBack() { g_screen = before; }
    } const giveBack{std::exchange(g_screen, &screen)};
    const GraphicsDevice::Target whole{screen.BeginDrawing(), 0, 0, screen.Width(), screen.Height()};
    GraphicsDevice::SetTarget(whole);
    // Where no camera draws, the screen stays black.
    const Color black = Color::Black();
    GraphicsDevice::Clear(&black, GraphicsDevice::ClearDepth::Yes);

    // Goes over a copy, because listeners may switch cameras on or off meanwhile. Those destroyed
    // or switched off since are passed over by the check.
    for (const Ref<Camera>& camera : Cameras())
        if (camera && camera->IsActiveAndEnabled()) DrawCamera(camera);

    constexpr float Deep = 100000.0f; // tilted elements reach out of the screen's plane
    const Vector2 size = Screen::Size();
    // The cameras have left their own target and frame values on the device, so both are set anew.
    GraphicsDevice::SetTarget(whole);
    SetFrameValues({}, Matrix4::Orthographic(0.0f, size.x, 0.0f, size.y, -Deep, Deep), {}, whole);
    BatchDrawer::DrawOnScreen();
    screen.EndDrawing();
    // Only after all cameras, since their drawing sets the marks that this reads.
    DropUnusedScenery();
}

void DrawList::DrawCamera(const Ref<Camera>& camera) {
    if (!GraphicsDevice::Exists()) return;
    Tell(Camera::BeforeDrawingAny(), camera);
    // Any listener may destroy the camera, so it is checked again after each round of calls.
    if (camera) Tell(camera->BeforeDrawing(), camera);
    if (camera) TellListeners(camera);
    if (!camera) return;

    // Until the drawing is done nobody else's code runs, so plain pointers stay valid.
    RenderTexture& texture = TextureOf(*camera);
    const GraphicsDevice::Target target = TargetOf(*camera, texture);
    // An empty part is skipped, but the events after the drawing are still raised.
    if (target.width > 0 && target.height > 0) {
        const std::vector<Item> items = Collect(*camera);
        GraphicsDevice::SetTarget(target);
        if (camera->Clear() != ClearMode::Nothing)
            GraphicsDevice::Clear(camera->Clear() == ClearMode::Color ? &camera->ClearColor() : nullptr,
                                  GraphicsDevice::ClearDepth::Yes);
        SetFrameValues(camera->WorldToView(), camera->ViewToClip(), camera->Owner().Position(), target);
        DrawItems(items);
        ImageEffect::ApplyAll(camera->Owner(), {texture, target});
        // The screen's texture stays open for the next cameras and is ended by DrawFrame; any
        // other is ended at once.
        if (&texture != g_screen) texture.EndDrawing();
    }

    Tell(camera->AfterDrawing(), camera);
    Tell(Camera::AfterDrawingAny(), camera);
}

bool DrawList::IsSeen(const Renderer& renderer, const Camera& camera, const Frustum& frustum) {
    // Shifts first, then tests the lowest bit: a mask of 5 sees layers 0 and 2.
    if (!(camera.LayerMask() >> renderer.Owner().Layer() & 1u)) return false;
    const Bounds bounds = renderer.GetBounds();
    return !bounds.IsNothing() && frustum.Touches(bounds);
}

void DrawList::TellListeners(const Ref<Camera>& camera) {
    // Collected before the first call, as a listener may change g_renderers or destroy a renderer.
    // For the same reason everything is checked again before each call.
    std::vector<Ref<Renderer>> listened;
    for (Renderer* renderer : g_renderers)
        if (renderer->m_beforeDrawing.AddedCount()) listened.emplace_back(renderer);
    if (listened.empty()) return;

    const Frustum frustum(camera->ViewToClip() * camera->WorldToView());
    for (const Ref<Renderer>& renderer : listened)
        if (camera && renderer && renderer->m_listed && IsSeen(*renderer, *camera, frustum))
            renderer->m_beforeDrawing.Call(camera);
}

std::vector<DrawList::Item> DrawList::Collect(const Camera& camera) {
    const Matrix4 worldToView = camera.WorldToView();
    const Frustum frustum(camera.ViewToClip() * worldToView);
    std::vector<Item> items;
    for (Renderer* renderer : g_renderers) {
        if (!IsSeen(*renderer, camera, frustum)) continue;
        // Counts as drawn once its bounds are in view, even if AddParts then finds no mesh.
        renderer->m_drawn = true;
        AddParts(*renderer, camera, worldToView, items);
    }
    AddBatches(camera, worldToView, items);
    StableSort(items, &ComesBefore);
    // After the sorting, so that a joined mesh is drawn at the place of its group's first item.
    JoinScenery(camera, items);
    return items;
}

void DrawList::AddParts(Renderer& renderer, const Camera& camera, const Matrix4& worldToView,
                        std::vector<Item>& items) {
    Mesh* const mesh = renderer.MeshToDraw(camera).Get();
    if (!mesh || !mesh->SubMeshCount()) return;
    Item item{.renderer = &renderer, .mesh = mesh, .order = renderer.SortingOrder()};
    // The same for all parts of a renderer, so transparent parts with equal queues keep the order
    // of their slots.
    item.distance = worldToView.Point(renderer.GetBounds().Center()).z;
    // The materials decide how many items there are: a sub-mesh without a slot isn't drawn.
    for (size_t slot = 0; slot < renderer.m_materials.size(); ++slot) {
        item.subMesh = slot;
        item.material = renderer.m_materials[slot].Get();
        item.shader = item.material ? item.material->GetShader().Get() : nullptr;
        if (!item.shader) item.shader = Shader::Missing().Get();
        item.queue = item.material ? item.material->Queue() : item.shader->Queue();
        items.push_back(item);
    }
}

void DrawList::AddBatches(const Camera& camera, const Matrix4& worldToView, std::vector<Item>& items) {
    for (DrawBatch* batch : BatchDrawer::Shown()) {
        const BatchPlace& place = BatchDrawer::PlaceOf(*batch);
        if (place.kind != BatchPlace::Kind::World || !(camera.LayerMask() >> place.layer & 1u)) continue;
        // With the flag set but no camera given, no camera shows the batch.
        if (place.isForOneCamera && place.camera.Get() != &camera) continue;
        items.push_back({.batch = batch,
                         .queue = RenderQueue::Transparent,
                         .order = place.order,
                         .distance = worldToView.Point(place.matrix.Position()).z});
    }
}

/// Opaque things by shader and material, so that the device changes least; the others as they cover each other.
bool DrawList::ComesBefore(const Item& left, const Item& right) {
    if (left.IsTransparent() != right.IsTransparent()) return right.IsTransparent();
    if (left.IsTransparent()) {
        // The set order outweighs distance: an item of order 1 at distance 50 covers one of order
        // 0 at distance 5. Opaque items don't heed it.
        if (left.order != right.order) return left.order < right.order;
        if (left.queue != right.queue) return left.queue < right.queue;
        return left.distance > right.distance;
    }
    if (left.queue != right.queue) return left.queue < right.queue;
    if (left.shader != right.shader) return left.shader->InstanceId() < right.shader->InstanceId();
    if (left.material != right.material)
        return (left.material ? left.material->InstanceId() : 0) < (right.material ? right.material->InstanceId() : 0);
    // Nearest first, so that the depth test can reject hidden pixels behind them early.
    return left.distance < right.distance;
}

void DrawList::JoinScenery(const Camera& camera, std::vector<Item>& items) {
    // Points into `items`, which must not grow or shrink until the groups are done with. Renderers
    // with values of their own stay out, because a joined mesh is drawn with one set of values.
    std::map<std::pair<int32_t, int>, std::vector<Item*>> groups; // by material and lightmap
    for (Item& item : items)
        if (item.material && !item.IsTransparent() && item.renderer->Properties().IsEmpty())
            groups[{item.material->InstanceId(), item.renderer->LightmapIndex()}].push_back(&item);

    for (const auto& [key, group] : groups) {
        if (group.size() < 2) continue;
        Scenery& scenery = g_scenery[{camera.InstanceId(), key.first, key.second}];
        scenery.isInUse = true;
        const Shader& shader = *group.front()->shader;
        // Suits is asked again only when the material has got another shader; the mark above keeps
        // the answer even for one that doesn't suit.
        if (std::exchange(scenery.shader, shader.InstanceId()) != shader.InstanceId())
            scenery.suitsShader = JoinedMesh::Suits(shader);
        if (!scenery.suitsShader) continue;

        std::vector<JoinedMesh::Part> parts;
        for (const Item* item : group)
            parts.push_back({item->renderer->InstanceId(), item->mesh, item->subMesh, item->renderer->MeshToWorld(),
                             item->renderer->LightmapPlace()});
        // The first of the joined items draws them all, and the others are left without a mesh.
        Mesh* mesh = scenery.joined.Join(parts).Get();
        for (size_t index = 0; index < parts.size(); ++index) {
            if (!parts[index].isJoined) continue;
            // Only the first gets the mesh, as the exchange leaves null for the rest. If A and C
            // of A, B, C were joined, A draws both, B draws itself and C is erased below.
            group[index]->mesh = std::exchange(mesh, nullptr);
            group[index]->subMesh = 0;
            group[index]->isJoined = true;
        }
    }
    std::erase_if(items, [](const Item& item) { return item.isJoined && !item.mesh; });
}

void DrawList::DrawItems(const std::vector<Item>& items) {
    const Item* last = nullptr; // whose values the program still has
    ShaderProgram* program = nullptr;
    for (const Item& item : items) {
        if (item.batch) {
            BatchDrawer::Draw(*item.batch, DepthMode::Test);
            // A batch changes the device's program and state, so the next item has to set
            // everything again.
            last = nullptr;
            continue;
        }
        const PropertyValues& own = item.renderer->Properties();
        // Setting up is skipped only between items of the same material and shader without own
        // values. The previous item's are checked too, since they would otherwise still be in the
        // program.
        if (!last || last->material != item.material || last->shader != item.shader || !own.IsEmpty() ||
            !last->renderer->Properties().IsEmpty()) {
            static const PropertyValues none;
            // The first layer that has a value wins: the renderer's, then the material's, then the
            // global ones.
            const PropertyValues* const layers[] = {&own, item.material ? &item.material->Values() : &none,
                                                    &GlobalProperties::Values()};
            program = &item.shader->ProgramFor(ShaderUse::Mesh);
            program->Use(layers);
            GraphicsDevice::SetBlend(item.shader->Blend());
            GraphicsDevice::SetDepth(item.shader->Depth());
        }
        last = &item;
        const Matrix4 objectToWorld = item.isJoined ? Matrix4() : item.renderer->MeshToWorld();
        // Set for each item, even with the same material, because it depends on whether this
        // object is mirrored.
        GraphicsDevice::SetCull(CullFor(item.shader->Cull(), objectToWorld));
        program->SetObjectToWorld(objectToWorld);
        // The parts handed their lightmap places to Join, so a joined mesh gets a neutral one.
        program->SetLightmap(item.renderer->LightmapIndex(),
                             item.isJoined ? Vector4{1.0f, 1.0f, 0.0f, 0.0f} : item.renderer->LightmapPlace());
        item.mesh->UseOnDevice();
        const Mesh::IndexRange range = item.mesh->RangeOf(item.subMesh);
        GraphicsDevice::DrawTriangles(range.first, range.count);
    }
}

void DrawList::UpdateVisibility() {
    std::vector<Ref<Renderer>> changed;
    for (Renderer* renderer : g_renderers) {
        // Reads the mark and clears it for the next round. One camera that drew the renderer since
        // the last call is enough to make it visible.
        if (std::exchange(renderer->m_drawn, false) != renderer->m_visible) changed.emplace_back(renderer);
    }
    for (const Ref<Renderer>& renderer : changed) {
        // An earlier listener may have destroyed or removed it; Remove has then already told of
        // its vanishing.
        if (!renderer || !renderer->m_listed) continue;
        // Changed before the call, so that listeners find the new state.
        renderer->m_visible = !renderer->m_visible;
        Tell(renderer->m_visible ? renderer->m_becameVisible : renderer->m_becameInvisible);
    }
}

} // namespace engine
