#include "Baking.h"
#include "ModelWriter.h"
#include "engine/base/ByteWriter.h"

#include <fmt/format.h>

namespace {

constexpr float WaterHeight = 0.004f;
constexpr int ShadeReferenceDivisor = 4;
constexpr std::string_view Notice = "// Made by tools/make-models.\n";
/// The cameras that triggers can switch to on any battle ground. Those that follow a battle come after them.
constexpr std::string_view CamerasText = R"(object CameraInfo {
object Field { position (0, 13, -17.5), rotation (36, 0, 0), GStaticCamera {}
Camera { m_enabled = false, m_fieldOfView = 46 } }
object Fight { position (0, 10.5, -14.5), rotation (36, 0, 0), GCentoridCamera {}
Camera { m_enabled = false, m_fieldOfView = 46 } }
object Close { position (0, 3.9, -11), rotation (15, 0, 0), GStaticCamera {}
Camera { m_enabled = false, m_fieldOfView = 46 } }
object Boss { position (0, 4.8, -10), rotation (18, 0, 0), GStaticCamera {}
Camera { m_enabled = false, m_fieldOfView = 46 } }
)";

std::string BattleCamera(std::string_view name, std::string_view pose) {
    return fmt::format(R"(object {} {{ {}
GTraceLineExCamera {{
moveOffset = (8, 0, 11), unitWidthDistance = 8, minUnitLineDistance = -1, maxUnitLineDistance = 10
zoomInDistance = 7.5, minUnitDisntace = 4.5, maxUnitDisntace = 10, exceptDieUnit = true
zoomInterpolationDelay = 92, moveInterpolationDelay = 88, moveRightInterpolationDelay = 50
marginMoveLength = 0.4, marginMoveDelay = 0.2, marginZoomDelay = 0.3
}}
Camera {{ m_enabled = false, m_fieldOfView = 46 }} }}
)",
                       name, pose);
}

std::string Html(const Color& color) {
    return "#" + engine::Color32(color).ToHtmlRgb();
}

std::string Words(const Color& color) {
    return fmt::format("{:.3f} {:.3f} {:.3f} 1", color.r, color.g, color.b);
}

std::string Row(const Vector3& point) {
    return fmt::format("({:.2f}, {:.2f}, {:.2f})", point.x, point.y, point.z);
}

/// Squares of side 1 over the ground, as far as their middles are wanted.
Surface Sheet(const std::function<bool(Vector2)>& isWanted, const std::function<Vertex(Vector2)>& vertexAt) {
    constexpr auto Cells = static_cast<uint32_t>(GroundSide);
    Surface sheet;
    for (uint32_t row = 0; row <= Cells; ++row)
        for (uint32_t column = 0; column <= Cells; ++column) {
            const Vector2 way = {static_cast<float>(column), static_cast<float>(row)};
            const uint32_t own = row * (Cells + 1) + column;
            sheet.vertices.push_back(vertexAt(GroundCorner + way));
            sheet.vertices.back().uv = sheet.vertices.back().secondUv = way / GroundSide;
            if (row < Cells && column < Cells && isWanted(GroundCorner + way + Vector2{0.5f, 0.5f}))
                sheet.corners.insert(sheet.corners.end(),
                                     {own, own + Cells + 1, own + Cells + 2, own, own + Cells + 2, own + 1});
        }
    sheet.DropUnusedVertices();
    return sheet;
}

/// The files of one place.
class PlaceWriter {
public:
    PlaceWriter(const Order& order, const Place& place)
        : m_order(order), m_place(place), m_path("Stage/" + place.name + "/" + place.name) {}

    void Write() {
        WriteGround();
        WriteGrid();
        const std::string presets =
            Preset("Preset1", "Day", m_place.day, Lamps::Off) + Preset("Preset2", "Night", m_place.night, Lamps::On);
        // The lightmaps go by the order of the renderers: ground, water, props.
        Save(".prefab",
             fmt::format("{0}object {1} {{\n{2}DefaultEnvironment {{ ambientColor = #000 }}\nLightmapToPrefab {{}}\n"
                         "{3}{4}{5}{6}{7}{8}{10}IntegratedEnvironment {{\nclearListEnv = false\nlistEnvironment = "
                         "[\n{9}]\n}}\n}}\n",
                         Notice, m_place.name, StageText(), GroundText(), WaterText(), PropsText(),
                         TimeText("Day", m_place.day, Lamps::Off), TimeText("Night", m_place.night, Lamps::On),
                         m_place.extras, presets, m_place.isHome ? HomeText() : FenceText() + MarksText()));
    }

private:
    /// Templates are indented by their brackets.
    void Save(const std::string& ending, const std::string& bytes) const {
        WriteFile(m_order.Downloaded(m_path + ending), ending == ".prefab" ? Indented(bytes) : bytes);
    }

    static std::string Indented(const std::string& text) {
        std::string indented;
        size_t depth = 0;
        for (const char letter : text) {
            if (letter == '}' || letter == ']') --depth;
            if (indented.ends_with('\n')) indented.append(depth * 4, ' ');
            if (letter == '{' || letter == '[') ++depth;
            indented += letter;
        }
        return indented;
    }

    bool HasWater() const { return m_place.shallows.a > 0; }
    std::string NameOf(const Placed& placed) const {
        return placed.prop->name + std::to_string(&placed - m_place.props.data());
    }

    void WriteGround() const {
        const Place& place = m_place;
        ModelWriter model;
        const auto groundAt = [&](Vector2 spot) {
            return Vertex{.position = {spot.x, place.HeightAt(spot), spot.y},
                          .normal = Vector3::Up(),
                          .color = Lerp(place.ground, place.farGround, (place.field(spot) + 2) / 8)};
        };
        // Deep water hides its bed, and nobody walks there.
        const auto isSeen = [&](Vector2 spot) {
            return place.isFrozen || place.water(spot) > -2 || place.field(spot) < 1;
        };
        model.AddMesh("Ground", Sheet(isSeen, groundAt), m_path + "_Ground");
        Save("_Ground.mat",
             fmt::format(
                 "shader \"Stage/Ground\"\n_Marks \"{}_Marks.png\"\n_PatchColor {}\n_PathColor {}\n_StoneColor {}\n",
                 m_path, Words(place.patchColor), Words(place.pathColor), Words(place.stoneColor)));
        if (HasWater()) {
            const auto waterAt = [](Vector2 spot) {
                return Vertex{.position = {spot.x, 0, spot.y}, .normal = Vector3::Up()};
            };
            model.AddMesh("Water", Sheet([&](Vector2 spot) { return place.water(spot) < 1.1f; }, waterAt),
                          m_path + "_Water");
            Save("_Water.mat",
                 fmt::format("shader \"Stage/Water\"\n_Marks \"{}_Marks.png\"\n_Shallows {}\n_Depths {}\n_Waves {}\n",
                             m_path, Words(place.shallows), Words(place.depths), place.isFrozen ? 0 : 1));
        }
        Save("_Model.glb", model.ToBytes());
        // The shaders know these scales. Each channel is larger inside of its shape.
        Save("_Marks.png", MapOfGround(512, [&](Vector2 spot) {
                               return Color(0.5f - place.patches(spot) * 2, 0.5f - place.paths(spot) * 2,
                                            0.5f - place.stones(spot) * 2, 0.2f - place.water(spot) / 4);
                           }).ToPng());
    }

    void WriteGrid() const {
        constexpr float Cell = 0.5f;
        constexpr Vector2 TopLeft = {-8, 10};
        constexpr Vector2 Size = {16, 20};
        engine::ByteWriter grid;
        // The file's sizes are one unit less than what its cells cover.
        for (const float number : {TopLeft.x, TopLeft.y, Size.x - 1, Size.y - 1, Cell})
            grid.WriteFloat(number);
        std::vector<Vector2> spots;
        for (float down = Cell / 2; down < Size.y; down += Cell)
            for (float right = Cell / 2; right < Size.x; right += Cell)
                spots.push_back(TopLeft + Vector2{right, -down});
        for (const Vector2 spot : spots)
            grid.WriteBool(m_place.field(spot) > 0 || m_place.IsTaken(spot, 0.2f) ||
                           (!m_place.isFrozen && m_place.water(spot) < 0.2f));
        for (const Vector2 spot : spots)
            grid.WriteFloat(m_place.HeightAt(spot));
        grid.WriteInt32(0); // sets of cells that triggers open and close
        Save("_Grid.bytes", {grid.bytes().begin(), grid.bytes().end()});
    }

    std::string StageText() const {
        // The whole place is one tile of one kind of ground.
        return fmt::format("{1}\nQZTriggerSystem {{}}\nQuadtreeGrid {{ gridSize = 40, desiredCellSize = 4 }}\n"
                           "HeightDivision {{ loadedAsset = \"{0}_Grid.bytes\" }}\nEventAreaContainer {{}}\n"
                           "TileAttribute {{ areaSize = (40, 40), tileSize = 40, attribute = [1], "
                           "listAttrInfo = [{{ attr = 1, name = \"Soil\" }}] }}\n",
                           m_path, m_place.isHome ? "QZLobbyStage { decoManager = @Decorations }" : "QZStage {}");
    }

    std::string HomeText() const {
        return fmt::format(
            "object Decorations {{ layer Terrain, LobbyDecoManager {{}} }}\ncopy \"Stage/{}/Fixtures\" {{}}\n",
            m_place.name);
    }

    /// Unseen walls around the field. The grid holds only those who stand on open ground; a push could drive others
    /// anywhere.
    std::string FenceText() const {
        constexpr int Sides = 20;
        const auto corner = [&](int index) {
            const float bearing = 2 * engine::Pi * static_cast<float>(index) / Sides;
            const Vector2 step = Vector2{std::sin(bearing), std::cos(bearing)} * 0.1f;
            Vector2 spot;
            while (m_place.field(spot) < 0.4f && (m_place.isFrozen || m_place.water(spot) > -0.2f))
                spot += step;
            return Vector3{spot.x, 0, spot.y};
        };
        std::string text = "object Fence {\n";
        for (int side = 0; side < Sides; ++side) {
            const Vector3 way = corner(side + 1) - corner(side);
            text +=
                fmt::format("object Side {{ layer HeightDivision, position {}, rotation (0, {:.0f}, 0), "
                            "BoxCollider {{ m_center = (-0.5, 0, 0), m_size = (1, 12, {:.1f}) }} }}\n",
                            Row(corner(side) + way / 2), engine::Degrees(std::atan2(way.x, way.z)), Length(way) + 0.4f);
        }
        return text + "}\n";
    }

    std::string MarksText() const {
        std::string text(CamerasText);
        text += BattleCamera("Battle", "position (0, 12.3, -21), rotation (36, 0, 0)");
        // The ground ends sooner on that side, so this one looks down more.
        if (m_place.hasTwoEnds) text += BattleCamera("Opposite", "position (0, 12.3, 19.8), rotation (38, 180, 0)");
        return text + "}\nobject Middle { scale (3, 3, 3), EventArea { areaType = Sphere } }\n";
    }

    std::string GroundText() const {
        // Rays for heights and rays for shade look at different layers.
        return fmt::format("object Ground {{\nlayer Terrain_ApplyLightmapShade\n"
                           "MeshRenderer {{ m_mesh = \"{0}_Model/Ground\", m_materials = [\"{0}_Ground\"] }}\n"
                           "MeshCollider {{ m_mesh = \"{0}_Model/Ground\", m_solid = false }}\n"
                           "object Footing {{ layer Terrain, MeshCollider {{ m_mesh = \"{0}_Model/Ground\" }} }}\n}}\n",
                           m_path);
    }

    std::string WaterText() const {
        if (!HasWater()) return "";
        std::string mirrored;
        for (const Placed& placed : m_place.props)
            if (m_place.water(placed.Spot()) < 2.6f && placed.prop->Height() * placed.size > 0.7f)
                mirrored += fmt::format("{{ renderer = @{} }}\n", NameOf(placed));
        return fmt::format(
            "object Water {{\nlayer Terrain, position (0, {1}, 0)\n"
            "MeshRenderer {{ m_mesh = \"{0}_Model/Water\", m_materials = [\"{0}_Water\"] }}\nGyRotate {{}}\n"
            "PlanarReflection {{\n_RenderTexSizeX = 256, ClipPlaneOffset = 0, NearClipOffsetType = "
            "CalculateObliqueMatrix\n"
            "ReflectionMaterial = \"{0}_Water\"\nReflectionRenderers = [\n{2}]\n}}\n}}\n",
            m_path, WaterHeight, mirrored);
    }

    std::string PropsText() const {
        std::string text = "object Props {\n";
        for (const Placed& placed : m_place.props) {
            const Prop& prop = *placed.prop;
            const float height = prop.Height();
            const float fromField = m_place.field(placed.Spot());
            const bool hasOutline = (prop.radius > 0 || height > 1) && fromField < 7.5f;
            text += fmt::format(
                "object {} {{\nlayer Prop, position {}, rotation (0, {:.0f}, 0), scale {}\n"
                "MeshRenderer {{ m_mesh = \"Stage/Common/Props/{}\", m_materials = [\"Stage/Common/Prop\"{}] }}\n",
                NameOf(placed), Row(placed.position), placed.turn, Row(Vector3::One() * placed.size), prop.name,
                hasOutline ? ", \"Stage/Common/Outline\"" : "");
            // What is about as tall as an actor and beside or on the field may come between the camera and one. Only
            // the way to the actor's top is tested: the ball lies half an actor above what hides its body, and over the
            // top of one that stands before the prop.
            const float reach = prop.Reach();
            const bool isBehind = !m_place.hasTwoEnds && placed.position.z >= 7;
            if (height > 1.27f && fromField < 2.5f + reach && !isBehind) {
                const auto [middle, spread] = prop.GetBulk();
                const float radius = std::min(reach + 0.2f, spread * 1.2f);
                const Vector3 center = {middle.x, std::max(middle.y + 0.7f, radius + 1.2f), middle.z};
                text += fmt::format("SphereCollider {{ m_center = {}, m_radius = {:.2f}, m_solid = false }}\n"
                                    "RaycastAlphaProp {{ duration = 0.3 }}\n",
                                    Row(center), radius);
            }
            if (prop.name == "Cottage")
                text += fmt::format("StaticReflectionObjectProp {{ rendererList = [@{}] }}\n", NameOf(placed));
            text += placed.components + (placed.components.empty() ? "}\n" : "\n}\n");
        }
        return text + "}\n";
    }

    std::string TimeText(const std::string& time, const Mood& mood, Lamps lamps) const {
        Save("_" + time + "Sky.mat", fmt::format("shader \"Stage/Sky\"\n_Horizon {}\n_Zenith {}\n_Stars {}\n",
                                                 Words(mood.horizon), Words(mood.zenith), lamps == Lamps::On ? 1 : 0));
        std::string text =
            fmt::format("object {0} {{\nobject Sky {{\nlayer Terrain, scale (180, 180, 180)\n"
                        "MeshRenderer {{ m_mesh = \"Stage/Common/Sphere\", m_materials = [\"{1}_{0}Sky\"] }}\n}}\n",
                        time, m_path);
        if (lamps == Lamps::Off) text += "copy \"Stage/Common/Clouds\" {}\n";
        for (const Placed& placed : m_place.props)
            if (lamps == Lamps::On && placed.prop->lampColor.a > 0)
                text += fmt::format("copy \"Stage/Common/{}\" {{ position {} }}\n",
                                    placed.prop->lampColor.b > 0.3f ? "ColdGlow" : "Glow",
                                    Row(placed.ToWorld().Point(placed.prop->lamp)));
        if (!mood.party.empty()) text += "object Party {\n" + mood.party + "}\n";
        return text + mood.extras + "}\n";
    }

    std::string Preset(const std::string& preset, const std::string& time, const Mood& mood, Lamps lamps) const {
        const BakedLight baked = Bake(m_place, mood, lamps);
        Save("_" + time + ".png", baked.ground.ToPng());
        Save("_" + time + "Props.png", baked.props.ToPng());

        std::string places = "{ index = 0, scaleOffset = (1, 1, 0, 0) }\n";
        if (HasWater()) places += places;
        for (int index = 0; index < std::ssize(m_place.props); ++index) {
            const auto middle = [](int texel) { return (texel + 0.5) / BakedLight::PropsInRow; };
            places += fmt::format("{{ index = 1, scaleOffset = (0, 0, {}, {}) }}\n",
                                  middle(index % BakedLight::PropsInRow), middle(index / BakedLight::PropsInRow));
        }
        return fmt::format(
            "{{\npresetName = \"{0}\", listVisibleObject = [@/{1}]\n{9}ambientColor = {3}, characterGlobalColor = {4}\n"
            "characterLightGlobalRampTexture = \"Texture/Day.png\"\nenableFog = true, fogColor = {5}, fogStart = 28, "
            "fogEnd = 85\n"
            "listTextureInfo = [{{ lightmapFar = \"{2}_{1}.png\" }}, {{ lightmapFar = \"{2}_{1}Props.png\" "
            "}}]\nlistParamInfo = [\n{6}]\n"
            "shadeCurve = [(0, 0.75), (1, 1)], shadeReferenceScale = {7}\nlistShadeReferenceData = [{{ referenceData = "
            "[\n{8}]}}]\n}}\n",
            preset, time, m_path, Html(mood.ambient), Html(mood.characters), Html(mood.horizon), places,
            1.0 / ShadeReferenceDivisor, ShadeReferenceText(baked.ground, mood),
            mood.party.empty()
                ? ""
                : fmt::format("listEventVisibleObject = [{{ eventID = 1, listVisibleObject = [@/{}/Party] }}]\n",
                              time));
    }

    /// 255 for all that has the full sun or more.
    static std::string ShadeReferenceText(const engine::Picture& lightmap, const Mood& mood) {
        std::string text;
        for (int y = ShadeReferenceDivisor / 2; y < lightmap.Height(); y += ShadeReferenceDivisor) {
            for (int x = ShadeReferenceDivisor / 2; x < lightmap.Width(); x += ShadeReferenceDivisor)
                text += fmt::format("{:.0f} ", 255 * engine::Clamp01(Color(lightmap.At(x, y)).g / mood.sun.g));
            text.back() = '\n';
        }
        return text;
    }

    const Order& m_order;
    const Place& m_place;
    std::string m_path;
};

void WriteCommon(const Order& order) {
    ModelWriter model;
    for (const Prop& prop : AllProps())
        model.AddMesh(prop.name, prop.surface, "Stage/Common/Prop");
    WriteFile(order.Downloaded("Stage/Common/Props.glb"), model.ToBytes());

    const auto save = [&](const std::string& name, int width, int height, const Drawing& drawing) {
        engine::Picture picture(width, height);
        Draw(drawing, picture, 0, 0, width, height);
        WriteFile(order.Downloaded("Stage/Common/" + name + ".png"), picture.ToPng());
    };
    const auto plain = [](Shape shape, int color, float softness = 0) {
        return Layer{std::move(shape), Paint(color), Paint(color), softness};
    };
    save("Petal", 32, 32, {plain(Ellipse({0.55f, 0.85f}), 0xFFFFFF)});

    // A rope's picture runs upwards along it; what hangs down is on the right. The lights have two frames.
    Drawing flags = {plain(Line({0, -3}, {0, 3}, 0.1f), 0x8A5A3A)};
    Drawing lights = {plain(Mirrored(Line({0.5f, -3}, {0.5f, 3}, 0.04f)), 0x3A3058)};
    float along = -0.75f;
    bool isBright = false;
    for (const int color : {0xFF7F8E, 0xFFD84E, 0x6CD0F0, 0xFFFAF0}) {
        flags.push_back(plain(Polygon({{0, along * 2 - 0.42f}, {0.95f, along * 2}, {0, along * 2 + 0.42f}}), color));
        for (const float frame : {-0.5f, 0.5f})
            lights.push_back(plain(Disc((isBright = !isBright) ? 0.17f : 0.11f, {frame + 0.1f, along}), color, 0.06f));
        isBright = !isBright;
        along += 0.5f;
    }
    save("Bunting", 64, 128, flags);
    save("FairyLights", 128, 128, lights);
}

} // namespace

void WritePlaces(const Order& order) {
    if (!order.Wants("Stage")) return;
    WriteCommon(order);
    for (const Place& place : AllPlaces())
        PlaceWriter(order, place).Write();
}
