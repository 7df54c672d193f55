#include "engine/canvas/CanvasDrawer.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/FontAsset.h"
#include "engine/canvas/MeshEffect.h"
#include "engine/canvas/RectMask.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/draw/device/Screen.h"

namespace engine {

namespace {

struct Group {
    const CanvasGroup* group = nullptr;
    size_t parent = 0;
    float alpha = 1.0f;
    bool takesTouches = true;
};

struct Mask {
    const RectMask* mask = nullptr;
    const Canvas* root = nullptr;
    size_t parent = 0;
    std::optional<Rect> shown; // in the root's space
};

std::vector<Canvas*> g_canvases; // all that are switched on
std::vector<Canvas*> g_order;    // those with a sheet, from the back to the front
std::vector<Canvas*> g_shownOrder;
std::vector<Group> g_groups; // parents first; the first stands for none
std::vector<Mask> g_masks;
bool g_treeChanged = true;
uint32_t g_siblingOrder = 0;

enum class Kind : uint8_t { Other, Canvas, Group, Mask, Graphic };

Kind KindOf(const Component& component) {
    static std::unordered_map<const ClassTable*, Kind> kinds;
    const ClassTable& table = component.GetClass();
    const auto [entry, isNew] = kinds.try_emplace(&table, Kind::Other);
    if (isNew) {
        if (table.Is(Canvas::Class()))
            entry->second = Kind::Canvas;
        else if (table.Is(CanvasGroup::Class()))
            entry->second = Kind::Group;
        else if (table.Is(RectMask::Class()))
            entry->second = Kind::Mask;
        else if (table.Is(Graphic::Class()))
            entry->second = Kind::Graphic;
    }
    return entry->second;
}

Rect Intersection(const Rect& a, const Rect& b) {
    const float left = std::max(a.Left(), b.Left());
    const float bottom = std::max(a.Bottom(), b.Bottom());
    return Rect::FromEdges(left, bottom, std::max(left, std::min(a.Right(), b.Right())),
                           std::max(bottom, std::min(a.Top(), b.Top())));
}

/// Whether nothing of it sticks out but what rounding does.
bool IsWithin(const Rect& inner, const Rect& outer) {
    constexpr float Rounding = 0.5f; // pixels
    return inner.Left() > outer.Left() - Rounding && inner.Right() < outer.Right() + Rounding &&
           inner.Bottom() > outer.Bottom() - Rounding && inner.Top() < outer.Top() + Rounding;
}

using Corners = std::array<Vector3, 4>;

Corners CornersOf(const Matrix4& matrix, const Rect& rect) {
    return {matrix.Point({rect.Left(), rect.Bottom(), 0.0f}), matrix.Point({rect.Left(), rect.Top(), 0.0f}),
            matrix.Point({rect.Right(), rect.Top(), 0.0f}), matrix.Point({rect.Right(), rect.Bottom(), 0.0f})};
}

Rect Around(const Corners& corners) {
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vector3::x);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector3::y);
    return Rect::FromEdges(left.x, bottom.y, right.x, top.y);
}

/// Equal but for what rounding does to things on a canvas that travels through the world.
bool IsSamePlace(const Matrix4& a, const Matrix4& b) {
    for (size_t index = 0; index < 16; ++index)
        if (std::abs(a.values[index] - b.values[index]) > (index < 12 ? 0.00001f : 0.002f)) return false;
    return true;
}

Color32 Multiply(Color32 color, const Color& factor) {
    const auto byte = [](uint8_t value, float by) {
        return static_cast<uint8_t>(static_cast<float>(value) * by + 0.5f);
    };
    return {byte(color.r, factor.r), byte(color.g, factor.g), byte(color.b, factor.b), byte(color.a, factor.a)};
}

void Transform(GraphicDrawing& drawing, const Color& factor) {
    const std::vector<BatchVertex>& source = drawing.mesh.vertices;
    // Room to grow, so that a text of changing length keeps its place in the batch.
    if (source.size() > drawing.vertices.size()) {
        const size_t quads = source.size() / 4;
        drawing.vertices.resize((drawing.vertices.empty() ? quads : quads + quads / 2) * 4);
    }
    size_t count = 0;
    if (factor.a > 0.0f) {
        const bool isPlain = factor == Color::White();
        for (; count < source.size(); ++count) {
            BatchVertex& vertex = drawing.vertices[count];
            vertex = source[count];
            vertex.position = drawing.toRoot.Point(vertex.position);
            if (isPlain) continue;
            vertex.color = Multiply(vertex.color, factor);
            vertex.effectColor = Multiply(vertex.effectColor, factor);
        }
    }
    std::fill(drawing.vertices.begin() + static_cast<std::ptrdiff_t>(count), drawing.vertices.end(), BatchVertex());
}

Color Clamped(const Color& color) {
    return {Clamp01(color.r), Clamp01(color.g), Clamp01(color.b), Clamp01(color.a)};
}

} // namespace

void CanvasDrawer::Add(Canvas& canvas) {
    g_canvases.push_back(&canvas);
    g_treeChanged = true;
}

void CanvasDrawer::Remove(Canvas& canvas) {
    std::erase(g_canvases, &canvas);
    std::erase(g_order, &canvas);
    g_shownOrder.clear();
    canvas.m_sheet.reset();
    g_treeChanged = true;
}

void CanvasDrawer::MarkTreeChanged() {
    g_treeChanged = true;
}

void CanvasDrawer::FitRoots() {
    for (const Ref<Canvas>& canvas : std::vector<Ref<Canvas>>(g_canvases.begin(), g_canvases.end()))
        if (canvas && canvas->IsRoot()) canvas->Fit();
}

void CanvasDrawer::Update() {
    FontAsset::EmptyFullOnes();
    Collect();
    UpdateSurroundings();
    for (Canvas* canvas : g_order)
        UpdateItems(*canvas->m_sheet);
    SceneLabel::UpdateAll();
    if (FontAsset::UploadGlyphs() == FontAsset::Textures::Replaced) {
        for (Canvas* canvas : g_order)
            canvas->m_sheet->isOld = true;
    }
    SceneLabel::ShowAll();

    Sort();
    // Equal orders are drawn in the order of showing.
    if (g_order != g_shownOrder)
        for (Canvas* canvas : g_order)
            canvas->m_sheet->batch.Hide();
    g_shownOrder = g_order;
    for (Canvas* canvas : g_order) {
        if (std::exchange(canvas->m_sheet->isOld, false)) Fill(*canvas->m_sheet);
        Show(*canvas);
    }
}

// What there is, in its order

void CanvasDrawer::Collect() {
    const uint32_t siblingOrder = GameObject::SiblingOrderVersion();
    if (!std::exchange(g_treeChanged, false) && siblingOrder == g_siblingOrder) return;
    g_siblingOrder = siblingOrder;
    g_groups.assign(1, {});
    g_masks.assign(1, {});
    g_order.clear();

    std::vector<std::vector<CanvasSheet::Item>> before;
    for (Canvas* canvas : g_canvases)
        before.push_back(canvas->m_sheet ? std::exchange(canvas->m_sheet->items, {})
                                         : std::vector<CanvasSheet::Item>());
    for (Canvas* canvas : g_canvases)
        if (canvas->IsRoot()) Visit(canvas->Owner(), {});

    for (size_t index = 0; index < g_canvases.size(); ++index) {
        Canvas& canvas = *g_canvases[index];
        if (std::ranges::find(g_order, &canvas) == g_order.end()) {
            canvas.m_sheet.reset();
            continue;
        }
        std::vector<CanvasSheet::Item>& items = canvas.m_sheet->items;
        if (!std::ranges::equal(items, before[index], {}, &CanvasSheet::Item::graphic, &CanvasSheet::Item::graphic)) {
            canvas.m_sheet->isOld = true;
            continue;
        }
        for (size_t item = 0; item < items.size(); ++item) {
            items[item].place = before[index][item].place;
            items[item].clip = before[index][item].clip;
        }
    }
}

void CanvasDrawer::Visit(GameObject& object, Surroundings around) {
    bool hasGraphics = false;
    const RectMask* mask = nullptr;
    for (Component* component : object.Components()) {
        const Kind kind = KindOf(*component);
        if (kind == Kind::Other) continue;
        if (kind == Kind::Canvas) {
            if (!component->IsEnabled()) return;
            OpenSheet(static_cast<Canvas&>(*component), around);
        }
        if (!component->IsEnabled()) continue;
        if (kind == Kind::Graphic) hasGraphics = true;
        if (kind == Kind::Mask) mask = static_cast<const RectMask*>(component);
        if (kind == Kind::Group) {
            const auto* group = static_cast<const CanvasGroup*>(component);
            g_groups.push_back({group, around.group});
            around.group = g_groups.size() - 1;
        }
    }
    if (hasGraphics && around.sheet) {
        for (size_t index = 0; index < object.Components().size(); ++index) {
            Component* component = object.Components()[index];
            if (KindOf(*component) != Kind::Graphic || !component->IsEnabled()) continue;
            auto* graphic = static_cast<Graphic*>(component);
            around.sheet->items.push_back({graphic, &graphic->Place(), around.group, around.mask, 0, {}});
        }
    }
    if (mask) {
        g_masks.push_back({mask, around.root, around.mask, {}});
        around.mask = g_masks.size() - 1;
    }
    for (size_t index = 0; index < object.ChildCount(); ++index)
        if (GameObject& child = *object.Child(index); child.IsActiveSelf()) Visit(child, around);
}

void CanvasDrawer::OpenSheet(Canvas& canvas, Surroundings& around) {
    if (!around.root)
        around.root = &canvas;
    else if (canvas.m_sorting == CanvasSorting::Inherited)
        return;
    // What is lifted out of its surroundings isn't cut off by them either.
    around.mask = 0;
    if (!canvas.m_sheet) canvas.m_sheet = std::make_unique<CanvasSheet>();
    canvas.m_sheet->root = around.root;
    around.sheet = canvas.m_sheet.get();
    g_order.push_back(&canvas);
}

void CanvasDrawer::Sort() {
    struct Key {
        bool isOverlay = false;
        float cameraDepth = 0.0f;
        int order = 0;
        float closeness = 0.0f;
        size_t place = 0; // in the tree

        auto operator<=>(const Key&) const = default;
    };
    static std::vector<std::pair<Key, Canvas*>> sorted;
    sorted.clear();
    for (Canvas* canvas : g_order) {
        Key key{.isOverlay = true, .order = canvas->m_sortingOrder, .place = sorted.size()};
        Canvas& root = *canvas->m_sheet->root;
        if (const Ref<Camera> camera = root.TouchCamera()) {
            key.isOverlay = false;
            key.cameraDepth = camera->Depth();
            key.closeness = -camera->WorldToView().Point(root.Owner().Position()).z;
        }
        sorted.emplace_back(key, canvas);
    }
    std::ranges::sort(sorted, [](const auto& left, const auto& right) { return left.first < right.first; });
    std::ranges::transform(sorted, g_order.begin(), &std::pair<Key, Canvas*>::second);
}

// What has changed

void CanvasDrawer::UpdateSpace(Canvas& root) {
    CanvasSheet& sheet = *root.m_sheet;
    const uint32_t version = root.Owner().PlaceVersion();
    if (sheet.spaceVersion && version == sheet.placeVersion) return;
    sheet.placeVersion = version;
    sheet.fromWorld = Inverse(root.Owner().LocalToWorld());
    static uint32_t spaces = 0;
    sheet.spaceVersion = ++spaces; // no two roots share one, so a graphic that changes roots notices
}

void CanvasDrawer::UpdateSurroundings() {
    for (Canvas* canvas : g_order)
        if (canvas->m_sheet->root == canvas) UpdateSpace(*canvas);

    for (Group& group : g_groups) {
        if (!group.group) continue;
        const Group& parent = g_groups[group.parent];
        group.alpha = (group.group->KeepsAlpha() ? 1.0f : parent.alpha) * Clamp01(group.group->Alpha());
        group.takesTouches = parent.takesTouches && group.group->BlocksTouches();
    }
    for (Mask& mask : g_masks) {
        if (!mask.mask) continue;
        mask.shown =
            Around(CornersOf(mask.root->m_sheet->fromWorld * mask.mask->Owner().LocalToWorld(), mask.mask->Shown()));
        if (const std::optional<Rect>& parent = g_masks[mask.parent].shown)
            mask.shown = Intersection(*mask.shown, *parent);
    }
}

void CanvasDrawer::UpdateItems(CanvasSheet& sheet) {
    const CanvasSheet& space = *sheet.root->m_sheet;
    for (CanvasSheet::Item& item : sheet.items) {
        Graphic& graphic = *item.graphic;
        if (!graphic.m_drawing) {
            graphic.m_drawing = std::make_unique<GraphicDrawing>();
            sheet.isOld = true; // it may lie in the memory of a destroyed one, whose picture the batch still has
        }
        GraphicDrawing& drawing = *graphic.m_drawing;
        const size_t sizeBefore = drawing.vertices.size();
        const GraphicMesh& mesh = drawing.mesh;
        const auto style = [&] { return std::tuple(mesh.look, mesh.texture, mesh.font, drawing.material); };
        const auto styleBefore = style();
        const bool hasChanged = UpdateItem(item, space);

        const std::optional<Rect>& clip = g_masks[item.mask].shown;
        if (clip != item.clip) sheet.isOld = true;
        item.clip = clip;
        if (!hasChanged || sheet.isOld) continue;
        if (drawing.vertices.size() != sizeBefore || style() != styleBefore)
            sheet.isOld = true;
        else
            sheet.batch.Replace(item.place, drawing.vertices);
    }
}

bool CanvasDrawer::UpdateItem(const CanvasSheet::Item& item, const CanvasSheet& space) {
    Graphic& graphic = *item.graphic;
    GraphicDrawing& drawing = *graphic.m_drawing;
    if (graphic.m_fade) graphic.StepFade();
    const uint32_t shapeVersion = item.rect->ShapeVersion();
    const bool hasNewShape = graphic.m_shapeIsOld || shapeVersion != drawing.shapeVersion ||
                             graphic.m_color != drawing.color || graphic.HasOldShape();
    const uint32_t placeVersion = graphic.Owner().PlaceVersion();
    const float alpha = g_groups[item.group].alpha;
    const bool hasNewColor = alpha != drawing.alpha || graphic.m_tint != drawing.tint;
    const bool hasMoved = placeVersion != drawing.placeVersion || space.spaceVersion != drawing.spaceVersion;
    if (!hasNewShape && !hasNewColor && !hasMoved) return false;

    if (hasMoved) {
        drawing.placeVersion = placeVersion;
        drawing.spaceVersion = space.spaceVersion;
        const Matrix4 toRoot = space.fromWorld * graphic.Owner().LocalToWorld();
        if (!hasNewShape && !hasNewColor && IsSamePlace(toRoot, drawing.toRoot)) return false;
        drawing.toRoot = toRoot;
    }
    if (hasNewShape) {
        drawing.shapeVersion = shapeVersion;
        Build(graphic, drawing);
    }
    drawing.alpha = alpha;
    drawing.tint = graphic.m_tint;
    const Color tint = Clamped(drawing.tint);
    Transform(drawing, tint.WithAlpha(tint.a * alpha));
    return true;
}

void CanvasDrawer::Build(Graphic& graphic, GraphicDrawing& drawing) {
    graphic.m_shapeIsOld = false;
    drawing.color = graphic.m_color;
    drawing.material = graphic.m_material;
    GraphicMesh& mesh = drawing.mesh;
    mesh.look = BatchLook::Image;
    mesh.texture = nullptr;
    mesh.font = nullptr;
    mesh.vertices.clear();
    try {
        graphic.BuildMesh(mesh);
        MeshEffect::Apply(graphic.Owner(), mesh.vertices);
    } catch (...) {
        Log::CurrentException(std::string(graphic.GetClass().name) + " of \"" + graphic.Name() + "\"");
        mesh.vertices.clear();
    }
}

void CanvasDrawer::Fill(CanvasSheet& sheet) {
    sheet.batch.Clear();
    for (CanvasSheet::Item& item : sheet.items) {
        const GraphicDrawing& drawing = *item.graphic->m_drawing;
        const GraphicMesh& mesh = drawing.mesh;
        item.place = sheet.batch.Add({.look = mesh.look,
                                      .texture = mesh.font ? mesh.font->GlyphTexture() : mesh.texture,
                                      .material = drawing.material,
                                      .clip = item.clip},
                                     drawing.vertices);
    }
}

void CanvasDrawer::Show(Canvas& canvas) {
    CanvasSheet& sheet = *canvas.m_sheet;
    Canvas& root = *sheet.root;
    const Matrix4& toWorld = root.Owner().LocalToWorld();
    if (root.m_mode == CanvasMode::Overlay || (root.m_mode == CanvasMode::Camera && !root.m_camera)) {
        sheet.batch.ShowOnScreen(canvas.m_sortingOrder, toWorld);
        return;
    }
    // What was put on a layer that the canvas's camera doesn't see is left to the cameras that do.
    const int layer = canvas.Owner().Layer();
    const bool isSeen = root.m_mode == CanvasMode::Camera && (root.m_camera->LayerMask() >> layer & 1u);
    sheet.batch.ShowInWorld(canvas.m_sortingOrder, toWorld, layer, isSeen ? root.m_camera : nullptr);
}

// Touches

std::vector<Ref<Graphic>> CanvasDrawer::GraphicsAt(const Vector2& screenPoint) {
    Collect();
    UpdateSurroundings();
    Sort();
    std::vector<Ref<Graphic>> found;
    for (auto canvas = g_order.rbegin(); canvas != g_order.rend(); ++canvas)
        AddGraphicsAt(screenPoint, **canvas, found);
    return found;
}

void CanvasDrawer::AddGraphicsAt(const Vector2& screenPoint, const Canvas& canvas, std::vector<Ref<Graphic>>& found) {
    const CanvasSheet& sheet = *canvas.m_sheet;
    const Ref<Camera> camera = sheet.root->TouchCamera();
    if (!camera && sheet.root->m_mode == CanvasMode::World) return;
    if (camera && (!camera->IsActiveAndEnabled() || camera->Target() || !camera->PixelRect().Contains(screenPoint)))
        return;
    const std::optional<Vector2> pointOnRoot = Canvas::ScreenToLocal(sheet.root->Owner(), screenPoint);
    if (!pointOnRoot) return;
    for (auto item = sheet.items.rbegin(); item != sheet.items.rend(); ++item) {
        if (!item->graphic->TakesTouches() || !g_groups[item->group].takesTouches) continue;
        const std::optional<Rect>& shown = g_masks[item->mask].shown;
        if (shown && !shown->Contains(*pointOnRoot)) continue;
        const std::optional<Vector2> point = Canvas::ScreenToLocal(item->graphic->Owner(), screenPoint);
        if (point && item->graphic->Covers(*point)) found.emplace_back(item->graphic);
    }
}

std::vector<Canvas::Shown> CanvasDrawer::GraphicsIn(const Rect& part) {
    Collect();
    UpdateSurroundings();
    Sort();
    std::vector<Canvas::Shown> found;
    for (auto canvas = g_order.rbegin(); canvas != g_order.rend(); ++canvas)
        AddGraphicsIn(part, **canvas, found);
    return found;
}

void CanvasDrawer::AddGraphicsIn(const Rect& part, const Canvas& canvas, std::vector<Canvas::Shown>& found) {
    const CanvasSheet& sheet = *canvas.m_sheet;
    const Ref<Camera> camera = sheet.root->TouchCamera();
    if (!camera && sheet.root->m_mode == CanvasMode::World) return;
    if (camera && (!camera->IsActiveAndEnabled() || camera->Target())) return;
    // Nothing shows beside what fills the screen, though the part may reach beyond.
    const Vector2 screen = Screen::Size();
    const Rect partOfScreen = Intersection(part, {0.0f, 0.0f, screen.x, screen.y});
    const Rect beyondScreen = {-1.0f, -1.0f, screen.x + 2.0f, screen.y + 2.0f};
    const auto onScreen = [&](const GameObject& space, const Rect& rect) {
        Corners corners = CornersOf(space.LocalToWorld(), rect);
        for (Vector3& corner : corners)
            if (camera) corner = camera->WorldToScreen(corner);
        return Around(corners);
    };
    for (auto item = sheet.items.rbegin(); item != sheet.items.rend(); ++item) {
        const Group& group = g_groups[item->group];
        if (!item->graphic->TakesTouches() || !(group.takesTouches || group.alpha > 0.0f)) continue;
        Rect place = onScreen(item->graphic->Owner(), item->rect->Rectangle());
        if (const std::optional<Rect>& shown = g_masks[item->mask].shown)
            place = Intersection(place, onScreen(sheet.root->Owner(), *shown));
        if (!place.Overlaps(partOfScreen)) continue;
        const Rect inPart = Intersection(place, partOfScreen);
        const auto hidesIt = [&](const Canvas::Shown& front) {
            // What lies behind a clear one is seen, unless that is a popup's blocker, which reaches beyond the screen.
            return !front.isClosed && IsWithin(front.isClear ? beyondScreen : inPart, front.place);
        };
        if (std::ranges::any_of(found, hidesIt)) continue;
        const bool isClear = group.alpha * item->graphic->Alpha() * item->graphic->Tint().a <= 0.0f;
        found.push_back({item->graphic, place, !group.takesTouches, isClear});
    }
}

} // namespace engine
