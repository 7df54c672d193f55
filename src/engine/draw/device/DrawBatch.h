/// Flat graphics in bulk: all quads of a canvas in a few draw calls, kept by the device until something changes.
///
///     m_batch.Clear();
///     m_batch.Add({.texture = icon}, corners);                       // in the order of drawing
///     m_batch.Add({.look = BatchLook::Text, .texture = glyphs}, letters);
///     m_batch.ShowOnScreen(sortingOrder);                            // drawn every frame from now on
///
/// What doesn't overlap is sorted by texture; what does shares a call with up to 8 textures. Clip rectangles cost no
/// call, each material does.
#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/math/Rect.h"

#include <optional>
#include <span>

namespace engine {

class Camera;

enum class BatchLook : uint8_t {
    Image,    ///< Texture times colour. `uv` is 0 to 1.
    Text,     ///< A distance field of GlyphAtlas. `uv` counts in texels, so the atlas may grow.
    Coverage, ///< A plain one-byte picture: its value is the colour's alpha. `uv` is 0 to 1.
};

struct BatchVertex {
    Vector3 position = {};
    Color32 color{255, 255, 255};
    Vector2 uv = {};
    // Texts only; materials may read them as they like ("a_effect", "a_effectColor").
    Color32 effectColor = {}; ///< The colour of the outline.
    Vector2 effect = {};      ///< x: the outline's width in texels. y: how soft its outer edge is, in texels.
};

struct BatchStyle {
    BatchLook look = BatchLook::Image;
    Ref<Texture> texture = nullptr;          ///< None is plain white.
    Ref<Material> material = nullptr;        ///< None is the canvas's own look; its "_MainTex" is the texture above.
    std::optional<Rect> clip = std::nullopt; ///< In the batch's own coordinates; nothing shows outside.
};

class DrawBatch {
public:
    DrawBatch();
    ~DrawBatch();
    DrawBatch(const DrawBatch&) = delete;
    DrawBatch& operator=(const DrawBatch&) = delete;

    void Clear();
    /// Adds quads, four vertices each: lower left, upper left, upper right, lower right. Answers its place, for
    /// `Replace`.
    size_t Add(const BatchStyle& style, std::span<const BatchVertex> vertices);
    /// Any triangles, clockwise ones facing the viewer; both sides show.
    size_t Add(const BatchStyle& style, std::span<const BatchVertex> vertices, std::span<const uint32_t> indices);
    /// New vertices in an old place, as many as before: for what moves or fades while the rest stays.
    void Replace(size_t place, std::span<const BatchVertex> vertices);

    /// Over everything that cameras draw; a position is a pixel of the screen, times `toScreen`. Higher orders later,
    /// equal ones in the order of showing.
    void ShowOnScreen(int order, const Matrix4& toScreen = {});
    /// In the world, among transparent things by order and distance, for one camera or for all that see the layer.
    void ShowInWorld(int order, const Matrix4& toWorld, int layer, const Ref<Camera>& camera = nullptr);
    void Hide();

private:
    friend class BatchDrawer;
    struct State;
    std::unique_ptr<State> m_state;
};

} // namespace engine
