/*
 * Measures a canvas in two states: while a screen is replaced by a fresh copy, and while an open
 * screen stands still. One template is built in advance and instantiated for each opening, then
 * opened through a stack that the screens reach by a global. The engine, the canvas system, the
 * display and a default font have to be set up before the template is made.
 */
#include "bench/Bench.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "ui/framework/views/ViewControllerStack.h"

using namespace engine;

namespace {

// Must be set before a BenchScreen is opened, since this is the stack that its ViewStack()
// returns.
Ref<game::ViewControllerStack> g_stack;

class BenchScreen : public game::ViewController {
    ENGINE_CLASS(BenchScreen, game::ViewController)

public:
    Ref<game::ViewControllerStack> ViewStack() const override { return g_stack; }
};

CLASS_TABLE(BenchScreen)

/// 50 rows of a button with an icon and two texts: 200 objects.
Ref<GameObject> MakeScreen() {
    const auto add = [](const Ref<GameObject>& parent, const Vector2& position) {
        const Ref<GameObject> object = GameObject::Make("Part", parent);
        CanvasRect::Of(*object).SetAnchoredPosition(position);
        return object;
    };
    const Ref<GameObject> screen = GameObject::Make("Screen");
    // Made inactive before its components are added: the template is there to be copied, not
    // shown.
    screen->SetActive(false);
    CanvasRect::Of(*screen);
    screen->AddComponent<BenchScreen>();
    for (int row = 0; row < 50; ++row) {
        // Each row adds a button and three children, so 50 rows make the 200 objects, besides the
        // root. The rows are 20 apart, from 0 to 980.
        const Ref<GameObject> button = add(screen, {0, static_cast<float>(row) * 20});
        button->AddComponent<Image>();
        button->AddComponent<Button>();
        add(button, {-100, 0})->AddComponent<Image>();
        add(button, {0, 5})->AddComponent<Label>()->SetText("Potion");
        add(button, {100, -5})->AddComponent<Label>()->SetText("1,200");
    }
    return screen;
}

} // namespace

void MeasureViews() {
    if (!bench::IsWanted("views")) return;
    Engine frames;
    Canvas::Join(frames);
    const Display display(frames);
    FontAsset::SetDefault(FontAsset::Make("Bench", {FontFace::FromFile(bench::FontFile)}));
    const Ref<GameObject> canvas = GameObject::Make("Canvas");
    canvas->AddComponent<Canvas>();
    g_stack = canvas->AddComponent<game::ViewControllerStack>();
    const Ref<GameObject> screen = MakeScreen();

    // The frame before's screen is closed, and destroyed in this frame.
    bench::Figure("views: a screen of 200 objects opens, up to its first drawn frame", "ms",
                  [&] {
                      g_stack->PopView(g_stack->GetLastView(), game::Tween::No);
                      Instantiate(screen)->GetComponent<BenchScreen>()->Open(game::Tween::No);
                      frames.RunFrame();
                  },
                  {.atMost = 5});

    // The last screen opened is still there; a few frames let its layout finish, so that the next
    // figure finds nothing to update.
    frames.RunFrames(3);
    bench::Figure("views: an open screen in which nothing changes", "us", &Canvas::UpdateAll, {.atMost = 50});
    // The default font is global, so it is released here rather than left to outlive the engine of
    // this function.
    FontAsset::SetDefault(nullptr);
}
