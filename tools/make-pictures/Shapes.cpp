#include "Shapes.h"

#include <algorithm>
#include <cmath>

Shape Disc(float radius, Vector2 center) {
    return [=](Vector2 point) { return std::hypot(point.x - center.x, point.y - center.y) - radius; };
}

Shape Ring(float radius, float width, Vector2 center) {
    return [=](Vector2 point) {
        return std::abs(std::hypot(point.x - center.x, point.y - center.y) - radius) - width / 2;
    };
}

Shape Ellipse(Vector2 radii, Vector2 center) {
    return [=](Vector2 point) {
        const Vector2 scaled = {(point.x - center.x) / radii.x, (point.y - center.y) / radii.y};
        const float length = std::hypot(scaled.x, scaled.y);
        const float slope = std::hypot(scaled.x / radii.x, scaled.y / radii.y);
        return slope > 0.0001f ? length * (length - 1.0f) / slope : -std::min(radii.x, radii.y);
    };
}

Shape Box(Vector2 halfSize, float corner, Vector2 center) {
    return [=](Vector2 point) {
        const float x = std::abs(point.x - center.x) - halfSize.x + corner;
        const float y = std::abs(point.y - center.y) - halfSize.y + corner;
        return std::hypot(std::max(x, 0.0f), std::max(y, 0.0f)) + std::min(std::max(x, y), 0.0f) - corner;
    };
}

namespace {

float DistanceToLine(Vector2 point, Vector2 from, Vector2 to) {
    const Vector2 side = to - from;
    const Vector2 offset = point - from;
    const float along =
        std::clamp((offset.x * side.x + offset.y * side.y) / (side.x * side.x + side.y * side.y), 0.0f, 1.0f);
    return std::hypot(offset.x - side.x * along, offset.y - side.y * along);
}

} // namespace

Shape Polygon(std::vector<Vector2> corners) {
    return [corners = std::move(corners)](Vector2 point) {
        float nearest = 10.0f;
        bool isInside = false;
        for (size_t index = 0; index < corners.size(); ++index) {
            const Vector2 from = corners[index];
            const Vector2 to = corners[(index + 1) % corners.size()];
            nearest = std::min(nearest, DistanceToLine(point, from, to));
            const bool isBetween = (from.y > point.y) != (to.y > point.y);
            if (isBetween && point.x - from.x < (to.x - from.x) * (point.y - from.y) / (to.y - from.y))
                isInside = !isInside;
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

Shape Line(Vector2 from, Vector2 to, float width) {
    return [=](Vector2 point) { return DistanceToLine(point, from, to) - width / 2; };
}

Shape Lines(const std::vector<Vector2>& points, float width) {
    Shape all = Line(points[0], points[1], width);
    for (size_t index = 2; index < points.size(); ++index)
        all = Both(all, Line(points[index - 1], points[index], width));
    return all;
}

Shape Grown(Shape shape, float distance) {
    return [=](Vector2 point) { return shape(point) - distance; };
}

Shape Moved(Shape shape, Vector2 way) {
    return [=](Vector2 point) { return shape(point - way); };
}

Shape Turned(Shape shape, float degrees) {
    const float sine = std::sin(degrees * 0.01745329f);
    const float cosine = std::cos(degrees * 0.01745329f);
    return [=](Vector2 point) { return shape({point.x * cosine - point.y * sine, point.x * sine + point.y * cosine}); };
}

Shape Scaled(Shape shape, float factor) {
    return [=](Vector2 point) { return shape(point * (1.0f / factor)) * factor; };
}

Shape Mirrored(Shape shape) {
    return [=](Vector2 point) { return shape({std::abs(point.x), point.y}); };
}

Shape Both(Shape one, Shape other) {
    return [=](Vector2 point) { return std::min(one(point), other(point)); };
}

Shape Melted(Shape one, Shape other, float distance) {
    return [=](Vector2 point) {
        const float first = one(point);
        const float second = other(point);
        const float near = std::max(distance - std::abs(first - second), 0.0f) / distance;
        return std::min(first, second) - near * near * distance / 4;
    };
}

Shape Common(Shape one, Shape other) {
    return [=](Vector2 point) { return std::max(one(point), other(point)); };
}

Shape Without(Shape shape, Shape hole) {
    return [=](Vector2 point) { return std::max(shape(point), -hole(point)); };
}

void Draw(const Drawing& layers, engine::Picture& picture, int left, int bottom, int width, int height) {
    const float pixel = 2.0f / static_cast<float>(width);
    const float reach = static_cast<float>(height) * pixel / 2;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const Vector2 point = {(static_cast<float>(x) + 0.5f) * pixel - 1.0f,
                                   (static_cast<float>(y) + 0.5f) * pixel - reach};
            // What is clear has the edge's colour, so that edges don't darken where the picture is scaled.
            Color color = layers.front().bottom.WithAlpha(0.0f);
            for (const Layer& layer : layers) {
                const Color paint = engine::Lerp(layer.bottom, layer.top, (point.y / reach + 1.0f) / 2.0f);
                const float fade = std::max(pixel, layer.softness);
                const float cover = paint.a * std::clamp(0.5f - layer.shape(point) / fade, 0.0f, 1.0f);
                const float alpha = cover + color.a * (1.0f - cover);
                if (alpha > 0.0f)
                    color = engine::Lerp(color.WithAlpha(1), paint.WithAlpha(1), cover / alpha).WithAlpha(alpha);
            }
            picture.Set(left + x, bottom + y, engine::Color32(color));
        }
    }
}
