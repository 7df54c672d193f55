/// Keeps what canvases show in batches and brings them up to date. For the sources of this folder.
///
/// Each canvas that is drawn apart (a root, or one with a sorting of its own) has a sheet. All sheets below one root
/// are in the root's space, so that those on one plane are exactly as far away.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"

namespace engine {

/// What was made of a graphic, and from what.
struct GraphicDrawing {
    GraphicMesh mesh;                  // in the graphic's own space
    std::vector<BatchVertex> vertices; // in the root's; those to spare lie in one point
    Matrix4 toRoot;
    Ref<Material> material;
    Color color;
    Color tint;
    float alpha = 1.0f;
    uint32_t shapeVersion = 0;
    uint32_t placeVersion = 0;
    uint32_t spaceVersion = 0;
};

struct CanvasSheet {
    struct Item {
        Graphic* graphic = nullptr;
        CanvasRect* rect = nullptr;
        size_t group = 0;
        size_t mask = 0;
        size_t place = 0;         // in the batch
        std::optional<Rect> clip; // as the batch has it
    };

    DrawBatch batch;
    Canvas* root = nullptr;
    std::vector<Item> items; // in the order of drawing
    bool isOld = true;       // the batch has to be filled anew

    // Only in a root's own sheet: what leads from the world to its space.
    Matrix4 fromWorld;
    uint32_t placeVersion = 0;
    uint32_t spaceVersion = 0;
};

class CanvasDrawer {
public:
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);
    /// Something that is drawn, or tells how, came, went or got another place in the tree.
    static void MarkTreeChanged();

    static void FitRoots();
    static void Update();
    static std::vector<Ref<Graphic>> GraphicsAt(const Vector2& screenPoint);
    static std::vector<Canvas::Shown> GraphicsIn(const Rect& part);

private:
    struct Surroundings {
        Canvas* root = nullptr;
        CanvasSheet* sheet = nullptr;
        size_t group = 0;
        size_t mask = 0;
    };

    static void Collect();
    static void Visit(GameObject& object, Surroundings around);
    static void OpenSheet(Canvas& canvas, Surroundings& around);
    static void Sort();

    static void UpdateSpace(Canvas& root);
    static void UpdateSurroundings();
    static void UpdateItems(CanvasSheet& sheet);
    static bool UpdateItem(const CanvasSheet::Item& item, const CanvasSheet& space);
    static void Build(Graphic& graphic, GraphicDrawing& drawing);
    static void Fill(CanvasSheet& sheet);
    static void Show(Canvas& canvas);
    static void AddGraphicsAt(const Vector2& screenPoint, const Canvas& canvas, std::vector<Ref<Graphic>>& found);
    static void AddGraphicsIn(const Rect& part, const Canvas& canvas, std::vector<Canvas::Shown>& found);
};

} // namespace engine
