/*
 * Builds a cartoon face in two forms: flat pictures, and the mesh that carries them. A drawing is
 * a list of coloured shapes in which later layers cover earlier ones, so the order of the Fill
 * calls matters throughout. FaceDrawing stacks cheeks, eyes and mouth for one expression, and
 * ExpressionSheet renders one such stack into each cell of a square sheet. FacePatch works apart
 * from the drawings: it shoots a grid of rays at the head and joins the hits into a surface whose
 * texture coordinates cover a single cell.
 */
#include "Faces.h"

namespace {

constexpr Color Ink = Paint(0x33202A);
constexpr Color White = Color::White();
constexpr float EyeHeight = 0.1f;

void Fill(Drawing& drawing, const Shape& shape, Color color) {
    drawing.push_back({shape, color, color});
}

/// A stroke from -halfWidth to halfWidth whose middle lies `bulge` above its ends.
Shape Bow(Vector2 center, float halfWidth, float bulge, float thickness) {
    std::vector<Vector2> points;
    // The step is exact in binary, so the loop does reach 1 and gives nine points. The middle lies
    // half of `bulge` above `center` and the ends half below, so a negative `bulge` turns the ends
    // up like a smile.
    for (float along = -1; along <= 1; along += 0.25f)
        points.push_back({center.x + along * halfWidth, center.y + bulge * (0.5f - along * along)});
    return Lines(points, thickness);
}

// The radius grows along with the angle, which ends at 13 radians, a little over two turns.
Shape Swirl(float radius, float thickness) {
    std::vector<Vector2> points;
    for (float share = 0; share <= 1; share += 1.0f / 32)
        points.push_back(Vector2{std::cos(share * 13), std::sin(share * 13)} * (radius * share));
    return Lines(points, thickness);
}

/// All below a line through the height at x = 0.
Shape Under(float height, float slope) {
    // Negative below the line. The division turns a height difference into a true distance, so
    // growing or shrinking moves a steep edge as far as a level one.
    return [=](Vector2 point) { return (point.y - height - slope * point.x) / std::hypot(1.0f, slope); };
}

/// Draws a pair of eyes from shapes that are made for the right one, around its middle.
class EyePainter {
public:
    EyePainter(Drawing& drawing, const Face& face) : m_drawing(drawing), m_face(face) {}

    void Draw(Expression expression) {
        switch (expression) {
        case Expression::Blink:
            return Stroke(Bow({0, -0.06f}, 0.19f, -0.09f, 0.065f));
        case Expression::Happy:
            return Stroke(Bow({0, 0}, 0.19f, 0.17f, 0.08f));
        case Expression::Hurt:
            return Stroke(Lines({{0.17f, 0.16f}, {-0.15f, 0}, {0.17f, -0.14f}}, 0.08f));
        case Expression::Dizzy:
            return Stroke(Swirl(0.23f, 0.052f));
        case Expression::Surprised:
            return Staring();
        case Expression::Angry:
            return Lidded(0.11f, 0.55f);
        case Expression::Sad:
            return Weeping();
        // Idle and Talk share these eyes and differ only in the mouth.
        default:
            return AtEase();
        }
    }

private:
    Shape Placed(const Shape& shape) const {
        // Moving after scaling keeps the spacing independent of `eyeSize`; mirroring comes last,
        // so the left eye is the placed right one reflected.
        return Mirrored(Moved(Scaled(shape, m_face.eyeSize), {m_face.eyeSpacing, EyeHeight}));
    }
    /// Not mirrored: both eyes catch the light on the same side.
    Shape Repeated(const Shape& shape) const {
        const Shape sized = Scaled(shape, m_face.eyeSize);
        return Both(Moved(sized, {m_face.eyeSpacing, EyeHeight}), Moved(sized, {-m_face.eyeSpacing, EyeHeight}));
    }
    void Stroke(const Shape& shape) { Fill(m_drawing, Placed(shape), Ink); }

    void Open(const Shape& visible, float glintHeight) {
        const Shape eye = Placed(Common(Ellipse({0.195f, 0.26f}), visible));
        // The ink left around this shrunken copy is the rim. `eye` is already scaled, so the rim's
        // width has to be scaled here too. Later layers are clipped to `inner` and cannot cover
        // the rim.
        const Shape inner = Grown(eye, -0.032f * m_face.eyeSize);
        const Color iris = m_face.iris;
        Fill(m_drawing, eye, Ink);
        if (m_face.eyes == Eyes::Glaring) {
            Fill(m_drawing, inner, iris);
            Fill(m_drawing, Common(inner, Placed(Ellipse({0.08f, 0.14f}, {-0.02f, -0.02f}))), Ink);
        } else {
            // The iris reaches up only to 0.05. Above that the first ink layer stays visible and
            // merges with the pupil.
            Fill(m_drawing, Common(inner, Placed(Ellipse({0.22f, 0.2f}, {0, -0.15f}))), iris);
            Fill(m_drawing, Common(inner, Placed(Ellipse({0.13f, 0.1f}, {0, -0.22f}))), Lerp(iris, White, 0.45f));
            Fill(m_drawing, Common(inner, Placed(Ellipse({0.115f, 0.15f}, {0, 0.02f}))), Ink);
        }
        Fill(m_drawing, Common(inner, Repeated(Disc(0.075f, {0.06f, glintHeight}))), White);
        Fill(m_drawing, Common(inner, Repeated(Disc(0.032f, {-0.075f, -0.1f}))), White);
    }

    // A positive slope raises the outer ends, as in anger, and a negative one lets them droop. The
    // glint sits just under the lid: a height of 0.11 puts its middle at 0.03 and, with a radius
    // of 0.075, its top at 0.105.
    void Lidded(float height, float slope) {
        Open(Under(height, slope), height - 0.08f);
        // Follows the same line that cut the eye, and must come after Open to cover the cut edge.
        Stroke(Line({-0.21f, height - 0.21f * slope}, {0.23f, height + 0.23f * slope}, 0.065f));
    }

    void AtEase() {
        if (m_face.eyes == Eyes::Sleepy) return Lidded(0.09f, -0.2f);
        if (m_face.eyes == Eyes::Glaring) return Lidded(0.14f, 0.3f);
        // A height of 1 is far above the eye's top at 0.26, so nothing is cut off.
        Open(Under(1, 0), 0.11f);
        if (m_face.eyes == Eyes::Bold) Stroke(Lines({{-0.12f, 0.36f}, {0, 0.405f}, {0.12f, 0.4f}}, 0.055f));
        if (m_face.eyes != Eyes::Lashes) return;
        Stroke(Both(Line({0.13f, 0.17f}, {0.26f, 0.25f}, 0.05f), Line({0.17f, 0.08f}, {0.29f, 0.12f}, 0.045f)));
    }

    void Staring() {
        Stroke(Ellipse({0.225f, 0.28f}));
        Fill(m_drawing, Placed(Ellipse({0.185f, 0.24f})), White);
        Stroke(Ellipse({0.085f, 0.11f}, {-0.015f, 0}));
    }

    void Weeping() {
        Lidded(0.14f, -0.42f);
        const Shape tear = Placed(Melted(Disc(0.075f, {0.17f, -0.33f}), Disc(0.01f, {0.16f, -0.21f}), 0.12f));
        // This rim is 0.018 wide whatever the `eyeSize`, as it is added after scaling.
        Fill(m_drawing, Grown(tear, 0.018f), Paint(0x3F86C9));
        Fill(m_drawing, tear, Paint(0xBDEBFF));
    }

    Drawing& m_drawing;
    const Face& m_face;
};

void AddOpenMouth(Drawing& drawing, const Face& face, const Shape& opening) {
    const Shape inside = Grown(opening, -0.012f);
    Fill(drawing, Grown(opening, 0.022f), Ink);
    Fill(drawing, inside, Paint(0x9C2F42));
    Fill(drawing, Common(inside, Ellipse({0.15f, 0.11f}, {0, -0.2f})), Paint(0xFF8C94));
    // Other mouths get two teeth, whose tops are clipped by the opening.
    if (face.mouth == Mouth::Smile) return;
    Fill(drawing, Common(inside, Mirrored(Polygon({{0.05f, 0.06f}, {0.17f, 0.06f}, {0.11f, -0.07f}}))), White);
}

void AddClosedMouth(Drawing& drawing, const Face& face) {
    // The bow runs from x = 0 to 0.18, so it meets its mirror image in the middle.
    if (face.mouth == Mouth::Muzzle) return Fill(drawing, Mirrored(Bow({0.09f, 0}, 0.09f, -0.07f, 0.042f)), Ink);
    if (face.mouth == Mouth::Jagged) {
        const Shape teeth = Lines({{0, 0.03f}, {0.11f, -0.05f}, {0.22f, 0.02f}, {0.36f, -0.1f}}, 0.06f);
        return Fill(drawing, Mirrored(teeth), Ink);
    }
    if (face.mouth == Mouth::Fang) {
        const Shape fang = Polygon({{0.03f, -0.03f}, {0.12f, 0}, {0.09f, -0.11f}});
        // The fang goes first so that the lip's stroke runs over its upper edge.
        Fill(drawing, Grown(fang, 0.022f), Ink);
        Fill(drawing, fang, White);
    }
    Fill(drawing, Bow({0, 0}, face.mouth == Mouth::Fang ? 0.18f : 0.13f, -0.08f, 0.048f), Ink);
}

/// Around the mouth's own middle.
Drawing MouthOf(const Face& face, Expression expression) {
    Drawing drawing;
    if (face.mouth == Mouth::None) return drawing;
    // Added before the switch, so it appears with every expression.
    if (face.mouth == Mouth::Muzzle)
        Fill(drawing, Melted(Ellipse({0.075f, 0.04f}, {0, 0.15f}), Line({0, 0.12f}, {0, 0.05f}, 0.035f), 0.05f), Ink);
    const auto open = [&](const Shape& opening) { AddOpenMouth(drawing, face, opening); };
    switch (expression) {
    case Expression::Happy:
        open(Common(Ellipse({0.19f, 0.25f}, {0, 0.03f}), Under(0.03f, 0)));
        break;
    case Expression::Talk:
        open(Common(Ellipse({0.13f, 0.18f}, {0, 0.01f}), Under(0.02f, 0)));
        break;
    case Expression::Angry:
        open(Box({0.17f, 0.1f}, 0.085f, {0, -0.07f}));
        break;
    case Expression::Hurt:
        open(Melted(Disc(0.08f, {-0.09f, -0.08f}), Disc(0.09f, {0.08f, -0.08f}), 0.08f));
        break;
    case Expression::Surprised:
        open(Ellipse({0.08f, 0.115f}, {0, -0.09f}));
        break;
    case Expression::Sad:
        Fill(drawing, Bow({0, -0.04f}, 0.11f, 0.07f, 0.048f), Ink);
        break;
    case Expression::Dizzy:
        Fill(drawing, Mirrored(Lines({{0, 0}, {0.06f, -0.06f}, {0.12f, 0}, {0.18f, -0.05f}}, 0.042f)), Ink);
        break;
    default:
        AddClosedMouth(drawing, face);
    }
    return drawing;
}

Drawing FaceDrawing(const Face& face, Expression expression) {
    // The first layer gives clear pixels their colour, which shows at the edges of a face seen from afar.
    Drawing drawing = {{Disc(0, {9, 9}), Ink, Ink}};
    // The cheek's middle lies 0.12 below the eye's lowest point, so larger eyes push it down. The
    // cap of 0.74 keeps its outer edge at 0.91, inside the patch. The default face gives (0.67,
    // -0.28).
    const Vector2 cheek = {std::min(face.eyeSpacing + 0.2f, 0.74f), EyeHeight - 0.12f - 0.26f * face.eyeSize};
    const Color rosy = Paint(0xFF6F7D, 0.55f);
    if (face.cheeks != Cheeks::Plain) drawing.push_back({Mirrored(Ellipse({0.17f, 0.1f}, cheek)), rosy, rosy, 0.07f});
    if (face.cheeks == Cheeks::Freckled)
        for (const Vector2 way : {Vector2{-0.17f, 0}, {-0.07f, -0.05f}, {0.02f, 0.01f}})
            Fill(drawing, Mirrored(Disc(0.022f, cheek + way)), Paint(0xA85A32));
    EyePainter(drawing, face).Draw(expression);
    for (Layer layer : MouthOf(face, expression)) {
        layer.shape = Moved(layer.shape, {0, face.mouthHeight});
        drawing.push_back(layer);
    }
    return drawing;
}

} // namespace

engine::Picture ExpressionSheet(const Face& face) {
    constexpr int Cell = 192;
    engine::Picture sheet(Cell * SheetSide, Cell * SheetSide);
    // The cast needs the enum to hold exactly nine values in sheet order. Rows are flipped because
    // y counts from the bottom: cell 0 lands at (0, 384) and cell 8 at (384, 0).
    for (int cell = 0; cell < SheetSide * SheetSide; ++cell)
        Draw(FaceDrawing(face, static_cast<Expression>(cell)), sheet, cell % SheetSide * Cell,
             (SheetSide - 1 - cell / SheetSide) * Cell, Cell, Cell);
    return sheet;
}

Surface FacePatch(const Face& face, const Piece& head) {
    constexpr uint32_t Side = 12;
    const Solid solid = head.Whole();
    Surface patch;
    std::vector<bool> isOnHead;
    // Rays that miss still add a vertex, so that `index + 1` and `index + Side` remain the grid
    // neighbours.
    for (uint32_t index = 0; index < Side * Side; ++index) {
        // The drawings leave the top and the bottom of their cells empty.
        const Vector2 uv = {0.02f + 0.96f * static_cast<float>(index % Side) / (Side - 1),
                            0.1f + 0.76f * static_cast<float>(index / Side) / (Side - 1)};
        // x falls as u grows: with a reach of 0.3, u = 0.02 lies 0.288 above `center.x` and u =
        // 0.98 as far below.
        const Vector3 start = {face.center.x - (uv.x * 2 - 1) * face.reach, face.center.y + (uv.y * 2 - 1) * face.reach,
                               solid.high.z + 0.1f};
        const std::optional<Vector3> hit = solid.Hit(start, -Vector3::Forward());
        // Without alpha the character shaders show only the texture, and draw no outline.
        Vertex vertex = {.position = hit.value_or(start), .color = White.WithAlpha(0), .uv = uv};
        if (hit) head.Fit(vertex);
        // Lifts the patch off the head, since coinciding surfaces would flicker.
        vertex.position += vertex.normal * 0.005f;
        patch.vertices.push_back(vertex);
        isOnHead.push_back(hit.has_value());
    }
    const auto add = [&](uint32_t a, uint32_t b, uint32_t c) {
        if (isOnHead[a] && isOnHead[b] && isOnHead[c]) patch.corners.insert(patch.corners.end(), {a, b, c});
    };
    for (uint32_t index = 0; index < Side * (Side - 1); ++index) {
        // The last column has no neighbour to its right. Index 0 gives the triangles 0, 12, 13 and
        // 0, 13, 1, both wound to face +z.
        if (index % Side == Side - 1) continue;
        add(index, index + Side, index + Side + 1);
        add(index, index + Side + 1, index + 1);
    }
    // Has to wait until all triangles are made, because their corners are computed from grid
    // positions.
    patch.DropUnusedVertices();
    return patch;
}
