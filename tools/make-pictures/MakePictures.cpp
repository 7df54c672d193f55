/// Draws the sample's pictures and sprite atlases into its content: make_pictures CONTENT
///
/// A picture is a pile of shapes on a square from -1 to 1. A shape tells how far a point is outside of it.
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/draw/Picture.h"
#include "engine/math/Vector2.h"

#include <cmath>
#include <cstdio>
#include <functional>

namespace {

using engine::Color;
using engine::Vector2;

using Shape = std::function<float(Vector2 point)>;

Shape Disc(float radius, Vector2 center = {}) {
    return [=](Vector2 point) { return std::hypot(point.x - center.x, point.y - center.y) - radius; };
}

Shape Ring(float radius, float width) {
    return [=](Vector2 point) { return std::abs(std::hypot(point.x, point.y) - radius) - width / 2; };
}

Shape Box(Vector2 halfSize, float corner) {
    return [=](Vector2 point) {
        const float x = std::abs(point.x) - halfSize.x + corner;
        const float y = std::abs(point.y) - halfSize.y + corner;
        return std::hypot(std::max(x, 0.0f), std::max(y, 0.0f)) + std::min(std::max(x, y), 0.0f) - corner;
    };
}

/// Corners in either direction around it.
Shape Polygon(std::vector<Vector2> corners) {
    return [corners = std::move(corners)](Vector2 point) {
        float nearest = 10.0f;
        bool isInside = false;
        for (size_t index = 0; index < corners.size(); ++index) {
            const Vector2 from = corners[index];
            const Vector2 to = corners[(index + 1) % corners.size()];
            const Vector2 side = {to.x - from.x, to.y - from.y};
            const Vector2 offset = {point.x - from.x, point.y - from.y};
            const float along =
                std::clamp((offset.x * side.x + offset.y * side.y) / (side.x * side.x + side.y * side.y), 0.0f, 1.0f);
            nearest = std::min(nearest, std::hypot(offset.x - side.x * along, offset.y - side.y * along));
            if ((from.y > point.y) != (to.y > point.y) && offset.x < side.x * offset.y / side.y) isInside = !isInside;
        }
        return isInside ? -nearest : nearest;
    };
}

Shape Star(float outer, float inner) {
    std::vector<Vector2> corners;
    for (int corner = 0; corner < 10; ++corner) {
        const float angle = static_cast<float>(corner) * 0.62831853f;
        const float radius = corner % 2 ? inner : outer;
        corners.push_back({std::sin(angle) * radius, std::cos(angle) * radius});
    }
    return Polygon(std::move(corners));
}

struct Layer {
    Shape shape;
    Color top;
    Color bottom;
    float softness = 0.0f; ///< over how much of the square it fades out
};

using Drawing = std::vector<Layer>;

struct NamedDrawing {
    const char* name;
    Drawing layers;
};

const std::vector<NamedDrawing> Icons = {
    {"Coin",
     {{Disc(0.92f), {0.72f, 0.42f, 0.08f}, {0.55f, 0.3f, 0.05f}},
      {Disc(0.8f), {1.0f, 0.87f, 0.4f}, {0.96f, 0.66f, 0.16f}},
      {Star(0.55f, 0.25f), {1.0f, 0.97f, 0.75f}, {1.0f, 0.9f, 0.5f}}}},
    {"Gem",
     {{Polygon({{-0.5f, 0.7f}, {0.5f, 0.7f}, {0.92f, 0.2f}, {0.0f, -0.9f}, {-0.92f, 0.2f}}),
       {0.1f, 0.45f, 0.75f},
       {0.1f, 0.2f, 0.55f}},
      {Polygon({{-0.42f, 0.58f}, {0.42f, 0.58f}, {0.74f, 0.2f}, {0.0f, -0.7f}, {-0.74f, 0.2f}}),
       {0.55f, 0.95f, 1.0f},
       {0.2f, 0.55f, 0.95f}},
      {Polygon({{-0.42f, 0.58f}, {0.0f, 0.58f}, {-0.28f, 0.2f}, {-0.74f, 0.2f}}), {1, 1, 1, 0.6f}, {1, 1, 1, 0.2f}}}},
    {"Energy",
     {{Disc(0.92f), {0.2f, 0.5f, 0.2f}, {0.1f, 0.32f, 0.15f}},
      {Disc(0.8f), {0.5f, 0.85f, 0.4f}, {0.2f, 0.62f, 0.3f}},
      {Polygon({{0.15f, 0.68f}, {-0.42f, -0.1f}, {-0.05f, -0.1f}, {-0.15f, -0.68f}, {0.42f, 0.12f}, {0.05f, 0.12f}}),
       {1.0f, 1.0f, 0.85f},
       {1.0f, 0.92f, 0.4f}}}},
    {"Ticket",
     {{Box({0.92f, 0.6f}, 0.14f), {0.62f, 0.2f, 0.42f}, {0.45f, 0.12f, 0.32f}},
      {Box({0.8f, 0.48f}, 0.08f), {1.0f, 0.66f, 0.78f}, {0.92f, 0.42f, 0.62f}},
      {Star(0.36f, 0.16f), Color::White(), Color::White()}}},
};

const std::vector<NamedDrawing> LoadingIcons = {
    {"Ring",
     {{Ring(0.75f, 0.2f), {1, 1, 1, 0.3f}, {1, 1, 1, 0.3f}},
      {Disc(0.16f, {0.0f, 0.75f}), Color::White(), Color::White()}}},
};

const Drawing Shadow = {{Disc(0.5f), {0, 0, 0, 0.55f}, {0, 0, 0, 0.55f}, 0.9f}};
const Drawing Marker = {{Ring(0.85f, 0.1f), Color::White(), Color::White()},
                        {Disc(0.8f), {1, 1, 1, 0.15f}, {1, 1, 1, 0.15f}}};

void Draw(const Drawing& layers, engine::Picture& picture, int left, int side) {
    const float pixel = 2.0f / static_cast<float>(side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vector2 point = {(static_cast<float>(x) + 0.5f) * pixel - 1.0f,
                                   (static_cast<float>(y) + 0.5f) * pixel - 1.0f};
            Color color;
            for (const Layer& layer : layers) {
                const Color paint = engine::Lerp(layer.bottom, layer.top, (point.y + 1.0f) / 2.0f);
                const float fade = std::max(pixel, layer.softness);
                const float cover = paint.a * std::clamp(0.5f - layer.shape(point) / fade, 0.0f, 1.0f);
                const float alpha = cover + color.a * (1.0f - cover);
                if (alpha > 0.0f)
                    color = engine::Lerp(color.WithAlpha(1), paint.WithAlpha(1), cover / alpha).WithAlpha(alpha);
            }
            picture.Set(left + x, y, engine::Color32(color));
        }
    }
}

void Write(const std::string& path, const std::string& bytes) {
    const std::string folder = path.substr(0, path.rfind('/'));
    if (const auto made = engine::Files::MakeFolders(folder); !made) throw engine::Error(made.error().message);
    if (const auto written = engine::Files::Write(path, bytes); !written) throw engine::Error(written.error().message);
}

void WritePicture(const std::string& path, const Drawing& layers, int side) {
    engine::Picture picture(side, side);
    Draw(layers, picture, 0, side);
    Write(path, picture.ToPng());
}

/// `name` is a path below the content's root folder.
void WriteAtlas(const std::string& root, const std::string& name, const std::vector<NamedDrawing>& drawings, int side) {
    engine::Picture picture(side * static_cast<int>(drawings.size()), side);
    std::string text = "texture \"" + name + ".png\"\n";
    int left = 0;
    for (const NamedDrawing& drawing : drawings) {
        Draw(drawing.layers, picture, left, side);
        const std::string size = std::to_string(side);
        text += std::string("sprite ") + drawing.name + " " + std::to_string(left) + " 0 " + size + " " + size + "\n";
        left += side;
    }
    Write(root + name + ".png", picture.ToPng());
    Write(root + name + ".atlas", text);
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_pictures CONTENT\n", stderr);
        return 2;
    }
    const std::string builtIn = std::string(arguments[1]) + "/Resources/";
    const std::string bundled = std::string(arguments[1]) + "/Assets/Resources/";
    try {
        WriteAtlas(builtIn, "UI/Atlas/Loading", LoadingIcons, 64);
        WriteAtlas(bundled, "UI/Atlas/Normal/Icons", Icons, 64);
        WriteAtlas(bundled, "UI/Atlas/Low/Icons", Icons, 32);
        WritePicture(bundled + "Actor/Shadow/Shadow.png", Shadow, 64);
        WritePicture(bundled + "Effect/0_Prefab_Common/Marker.png", Marker, 64);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
