/*
 * Works out how bright the ground and the props of a place are, as two pictures. Bake first
 * projects the props' triangles onto a fine grid, once along the sunlight and once straight down,
 * and blurs both grids. MapOfGround then asks for a colour at the middle of each lightmap pixel,
 * and the answer mixes the sun, dimmed by slope and by both grids, with the glow of the field and
 * the lamps. The grids have to be finished before that, since each pixel reads them. Props get one
 * texel apiece, in the order of the place's list.
 */
#include "Baking.h"

namespace {

constexpr int LightmapSide = 256;
/// How far a shadow falls for each unit of height. The props' shaders have the same sun.
constexpr Vector2 ShadowWay = {-0.55f, 0.3f};

/// How much of the ground the props hide from light that comes one way.
class Cover {
public:
    // Each corner slides along `way` by its height above the ground. With ShadowWay, a point 2
    // units up lands 1.1 to the left and 0.6 further in z; with a zero `way` the prop leaves its
    // plain footprint.
    Cover(const Place& place, Vector2 way, int softness) {
        for (const Placed& placed : place.props) {
            const Surface& surface = placed.prop->surface;
            const engine::Matrix4 toWorld = placed.ToWorld();
            // Taken once per prop, so its whole shadow falls as if on level ground at that height.
            const float ground = place.HeightAt(placed.Spot());
            const auto fall = [&](size_t corner) {
                const Vector3 point = toWorld.Point(surface.vertices[surface.corners[corner]].position);
                return ToCells(Vector2{point.x, point.z} + way * (point.y - ground));
            };
            for (size_t first = 0; first < surface.corners.size(); first += 3)
                Fill(fall(first), fall(first + 1), fall(first + 2));
        }
        // One round averages along x and then along z, so it spreads a shadow by one cell each
        // way. Three rounds reach one lightmap texel, 24 reach eight.
        for (int round = 0; round < softness; ++round) {
            Blur(1);
            Blur(Side);
        }
    }

    float At(Vector2 spot) const {
        const Vector2 cell = ToCells(spot);
        return m_cells[Index(static_cast<int>(cell.x), static_cast<int>(cell.y))];
    }

private:
    static constexpr int Side = LightmapSide * 3;

    static Vector2 ToCells(Vector2 spot) { return (spot - GroundCorner) * (Side / GroundSide); }
    static size_t Index(int x, int y) {
        return static_cast<size_t>(std::clamp(y, 0, Side - 1) * Side + std::clamp(x, 0, Side - 1));
    }

    // Marks the whole-numbered cells within the triangle. Cells are set to 1, not added to, so
    // overlapping triangles count once.
    void Fill(Vector2 a, Vector2 b, Vector2 c) {
        const auto [left, right] = std::minmax({a.x, b.x, c.x});
        const auto [bottom, top] = std::minmax({a.y, b.y, c.y});
        for (float y = std::ceil(bottom); y <= top; ++y)
            for (float x = std::ceil(left); x <= right; ++x) {
                const auto isLeftOf = [&](Vector2 from, Vector2 to) {
                    return (to.x - from.x) * (y - from.y) > (to.y - from.y) * (x - from.x);
                };
                // Inside, the point is on the same side of all three edges. Comparing the answers
                // with each other makes this work for either winding.
                if (isLeftOf(a, b) == isLeftOf(b, c) && isLeftOf(b, c) == isLeftOf(c, a))
                    m_cells[Index(static_cast<int>(x), static_cast<int>(y))] = 1;
            }
    }

    void Blur(size_t step) {
        // The copy keeps cells that are already averaged from leaking into the next ones.
        const std::vector<float> sharp = m_cells;
        for (size_t cell = step; cell + step < sharp.size(); ++cell)
            m_cells[cell] = (sharp[cell - step] + sharp[cell] + sharp[cell + step]) / 3;
    }

    std::vector<float> m_cells = std::vector<float>(Side * Side);
};

Color NightLightAt(const Place& place, Vector2 spot) {
    constexpr float Reach = 4.2f;
    // The moon is brightest on the field, so that what happens there can be followed.
    const float inField = engine::Clamp01(0.15f - place.field(spot) / 5);
    Color light = Color(0.3f, 0.25f, 0.26f) * (inField * inField * (3 - 2 * inField));
    for (const Placed& placed : place.props) {
        // Alpha 0 marks a prop without a lamp.
        if (placed.prop->lampColor.a == 0) continue;
        const Vector3 lamp = placed.ToWorld().Point(placed.prop->lamp);
        const float nearness = engine::Clamp01(1 - Distance(spot, {lamp.x, lamp.z}) / Reach);
        // Lamps that stand together fill up what is still dark, and never burn out the colours.
        light = light + placed.prop->lampColor * (0.75f * nearness * nearness * (2 - nearness) * (1 - light.r));
    }
    return light;
}

/// 1 on level ground, less on slopes that turn away from the sun.
float Sunniness(const Place& place, Vector2 spot) {
    // Ground that rises along the shadow's way faces the sun: 0.05 higher already gives the full
    // 1.1, and 0.4 lower gives the least, 0.2.
    return engine::Clamp(1 + 2 * (place.HeightAt(spot + ShadowWay) - place.HeightAt(spot)), 0.2f, 1.1f);
}

} // namespace

engine::Picture MapOfGround(int side, const std::function<Color(Vector2 spot)>& colorAt) {
    engine::Picture map(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const Vector2 pixel = {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            map.Set(x, y, engine::Color32(colorAt(GroundCorner + pixel * (GroundSide / static_cast<float>(side)))));
        }
    return map;
}

BakedLight Bake(const Place& place, const Mood& mood, Lamps lamps) {
    const auto lightAt = [&](Vector2 spot, float sun) {
        return (mood.sun * sun + (lamps == Lamps::On ? NightLightAt(place, spot) : Color{})).WithAlpha(1);
    };
    const Cover shadows(place, ShadowWay, 3);
    // No direction and many rounds: a wide, faint darkness beneath and around props. Where both
    // covers are full, 0.1 * 0.5 = 0.05 of the sun is left.
    const Cover roofs(place, {}, 24);
    BakedLight baked = {MapOfGround(LightmapSide,
                                    [&](Vector2 spot) {
                                        return lightAt(spot, Sunniness(place, spot) * (1 - 0.9f * shadows.At(spot)) *
                                                                 (1 - 0.5f * roofs.At(spot)));
                                    }),
                        {BakedLight::PropsInRow, BakedLight::PropsInRow}};
    // There is room for 16 * 16 = 256 props. Each is lit by full sun and by the lamps as they
    // shine 1.2 units in front of it, so shadows on the ground don't darken it.
    for (size_t index = 0; index < place.props.size(); ++index)
        baked.props.Pixels().at(index) = engine::Color32(lightAt(place.props[index].Spot() - Vector2{0, 1.2f}, 1));
    return baked;
}
