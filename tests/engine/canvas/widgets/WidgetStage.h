/// A screen with a canvas whose widgets are touched by scripts.
#pragma once

#include "engine/canvas/widgets/Control.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "tests/engine/canvas/CanvasStage.h"

namespace engine {

/// One unit of the canvas is one pixel of the screen, 64 by 64 from the lower left.
class WidgetStage : public CanvasStage {
protected:
    WidgetStage() {
        Input::Join(engine);
        Pointer::Join(engine);
        Pointer::SetDragThreshold(5);
        engine.RunFrame();
    }

    void Play(const std::string& text) {
        InputScript script(text);
        script.Play();
        for (int frame = 0; frame < 500 && !script.IsDone(); ++frame)
            engine.RunFrame();
        EXPECT_TRUE(script.IsDone());
    }

    /// A widget on a plain rectangle that takes its touches.
    template <class T>
    Ref<T> AddWidget(const Rect& place, const Ref<GameObject>& parent = nullptr) {
        return AddImage(parent ? parent : Ground(), place, White)->Owner().template AddComponent<T>();
    }
};

} // namespace engine
