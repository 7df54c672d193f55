/*
 * Builds one full screen and times Canvas::UpdateAll after different kinds of change. The figures
 * share the screen, and what one changes stays for the next. Where something changes, the change
 * is made inside the timed call, just before the update. `number` runs on through the figures, so
 * that texts, fades and moves get a new value each time.
 */
#include "bench/Bench.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"

#include <memory>
#include <string>
#include <vector>

using namespace engine;

namespace {

constexpr int Images = 1000;
constexpr int Labels = 200;

/// A full screen: rows of icons from ten textures, and texts of 40 characters between them.
class FullScreen {
public:
    FullScreen() : canvas(GameObject::Make("Canvas")->AddComponent<Canvas>()) {
        Canvas::Join(engine);
        FontAsset::SetDefault(FontAsset::Make("Bench", {FontFace::FromFile(bench::FontFile)}));
        std::vector<Ref<Sprite>> sprites;
        for (uint8_t shade = 0; shade < 10; ++shade)
            sprites.push_back(Sprite::Make(Texture::Make(Picture(16, 16, {shade, 200, 100}))));
        for (int row = 0; row < Labels; ++row) {
            // A row has five images, at x = 0, 20, 40, 60 and 80, and its label at 100. All six
            // are children of `line`, so moving that moves them all.
            const Ref<GameObject> line = Add(&canvas->Owner(), {0, static_cast<float>(row) * 6});
            for (int column = 0; column < Images / Labels; ++column) {
                images.push_back(Add(line, {static_cast<float>(column) * 20, 0})->AddComponent<Image>());
                // Twenty rows in succession share a sprite: row 47 takes sprite 2, and the 200
                // rows use all ten.
                images.back()->SetSprite(sprites[static_cast<size_t>(row / 20)]);
            }
            labels.push_back(Add(line, {100, 0})->AddComponent<Label>());
            labels.back()->SetText(Text(row));
        }
        // MeasureCanvas reads the draw counts right after this constructor, so frames must have
        // been drawn by then.
        engine.RunFrames(3);
    }

    static Ref<GameObject> Add(const Ref<GameObject>& parent, const Vector2& position) {
        const Ref<GameObject> object = GameObject::Make("Part", parent);
        CanvasRect& rect = CanvasRect::Of(*object);
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetAnchoredPosition(position);
        return object;
    }

    /// 40 characters.
    static std::string Text(int number) {
        // Adding 100000 keeps the number at six digits: 1234 becomes 100234. The whole is then 41
        // characters long, and the resize cuts it to 40, so the length is the same for every
        // number from 0 up.
        std::string text = "Player " + std::to_string(100000 + number % 1000) + " has won the battle of today";
        text.resize(40, '.');
        return text;
    }

    // Declared first, so that it is made before the display and the canvas, and destroyed after
    // all the other members.
    Engine engine;
    std::unique_ptr<Display> display = std::make_unique<Display>(engine);
    Ref<Canvas> canvas;
    std::vector<Ref<Image>> images;
    std::vector<Ref<Label>> labels;
};

} // namespace

void MeasureCanvas() {
    FullScreen screen;
    bench::Value("canvas: draw calls for 1000 images and 200 labels", "calls", LastDrawCounts().drawCalls,
                 {.atMost = 20});
    bench::Figure("canvas: a frame in which nothing changes", "ms", &Canvas::UpdateAll, {.atMost = 1});

    int number = 0;
    bench::Figure("canvas: a text of 40 characters changes", "us", [&] {
        screen.labels[7]->SetText(FullScreen::Text(++number));
        Canvas::UpdateAll();
    });
    // `number` grows by 100 a call, so each label gets another text than in the call before. `per`
    // turns the time of the whole call into that of one text.
    bench::Figure("canvas: 100 texts change", "us",
                  [&] {
                      for (size_t index = 0; index < 100; ++index)
                          screen.labels[index]->SetText(FullScreen::Text(++number));
                      Canvas::UpdateAll();
                  },
                  {.per = 100, .atMost = 20});
    bench::Figure("canvas: 1000 images fade", "us", [&] {
        // Alternates between 0.5 and 0.9, so no call sets the alpha that the images already have.
        const float alpha = 0.5f + 0.4f * static_cast<float>(++number % 2);
        for (const Ref<Image>& image : screen.images)
            image->SetAlpha(alpha);
        Canvas::UpdateAll();
    });
    bench::Figure("canvas: everything moves", "us", [&] {
        for (size_t index = 0; index < screen.labels.size(); ++index) {
            // Only the 200 lines are moved, neighbours in opposite directions; the images and
            // labels follow as their children.
            GameObject& line = *screen.labels[index]->Owner().Parent();
            line.SetLocalPosition(line.LocalPosition() + Vector3{++number % 2 ? 1.0f : -1.0f, 0, 0});
        }
        Canvas::UpdateAll();
    });
    bench::Figure("canvas: one image is switched off and on", "us", [&] {
        // Calls switch off and on by turns, so the figure is an average of both.
        screen.images[500]->SetEnabled(!screen.images[500]->IsEnabled());
        Canvas::UpdateAll();
    });
    bench::Figure("canvas: what lies under a touch", "us", [] { bench::Keep(Canvas::GraphicsAt({50, 300})); });
    // The constructor set this font for the whole program, so it is taken back here, while the
    // screen and its engine still exist.
    FontAsset::SetDefault(nullptr);
}
