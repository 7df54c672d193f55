/// A small screen with a canvas on it, and short ways to put things there.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "tests/engine/draw/Stage.h"
#include "tests/engine/fonts/TestFonts.h"

namespace engine {

inline void PrintTo(const Rect& rect, std::ostream* stream) {
    *stream << rect.x << "," << rect.y << " " << rect.width << "x" << rect.height;
}

class CanvasStage : public Stage {
protected:
    CanvasStage() : canvas(AddCanvas()) { Canvas::Join(engine); }

    static Ref<Canvas> AddCanvas(int order = 0) {
        const Ref<Canvas> canvas = GameObject::Make("Canvas")->AddComponent<Canvas>();
        canvas->SetSortingOrder(order);
        return canvas;
    }

    template <class T>
    static Ref<T> Add(const Ref<GameObject>& parent, const Rect& place) {
        const Ref<GameObject> object = GameObject::Make("Part", parent);
        CanvasRect& rect = CanvasRect::Of(*object);
        rect.SetAnchors({0.0f, 0.0f}, {0.0f, 0.0f});
        rect.SetOffsets(place.Position(), place.Position() + place.Size());
        return object->AddComponent<T>();
    }

    /// A plain rectangle; `place` counts from its parent's lower left corner.
    static Ref<Image> AddImage(const Ref<GameObject>& parent, const Rect& place, Color32 color) {
        const Ref<Image> image = Add<Image>(parent, place);
        image->SetColor(Color(color));
        return image;
    }

    Ref<GameObject> Ground() const { return &canvas->Owner(); }

    Ref<Canvas> canvas;
};

} // namespace engine
