/// Everything that wants to be drawn, and the drawing of a frame. For the sources of this folder.
#pragma once

#include "engine/draw/scene/Renderer.h"

namespace engine {

class Frustum;

class DrawList {
public:
    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);

    static void Add(Camera& camera);
    static void Remove(Camera& camera);
    /// Switched on, lowest depth first.
    static std::vector<Ref<Camera>> Cameras();

    /// All cameras in order, then the batches on the screen. Cameras without a target draw to `screen`.
    static void DrawFrame(RenderTexture& screen);
    /// Draws one camera, to its target or the screen.
    static void DrawCamera(const Ref<Camera>& camera);
    /// Tells the renderers whether the last frame showed them.
    static void UpdateVisibility();

private:
    struct Item;

    static bool IsSeen(const Renderer& renderer, const Camera& camera, const Frustum& frustum);
    static void TellListeners(const Ref<Camera>& camera);
    static std::vector<Item> Collect(const Camera& camera);
    static void AddParts(Renderer& renderer, const Camera& camera, const Matrix4& worldToView,
                         std::vector<Item>& items);
    static void AddBatches(const Camera& camera, const Matrix4& worldToView, std::vector<Item>& items);
    static bool ComesBefore(const Item& left, const Item& right);
    /// Makes one item of those that can go in one draw call.
    static void JoinScenery(const Camera& camera, std::vector<Item>& items);
    static void DrawItems(const std::vector<Item>& items);
};

} // namespace engine
