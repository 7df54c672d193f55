/// Covers the screen with a still picture of itself while a path of views is being opened.
#pragma once

#include "ui/framework/views/ViewControllerStack.h"

namespace engine {
class RawImage;
class Texture;
} // namespace engine

namespace game {

class ViewControllerStackWithRawImage : public ViewControllerStack {
    ENGINE_CLASS(ViewControllerStackWithRawImage, ViewControllerStack)

public:
    engine::Ref<engine::GameObject> Root() const override { return root; }
    void PushViews(std::vector<ViewRef> views, const ViewControllerDataList& data, const ViewParameters& parameters,
                   Tween tween, PushPlace place, Action end = {}) override;

protected:
    void OnFrame() override;

private:
    engine::Ref<engine::GameObject> root;
    engine::Ref<engine::RawImage> rawImage;

    engine::Ref<engine::Texture> m_picture;
};

} // namespace game
