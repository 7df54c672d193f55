/*
 * Builds the quads of sprites and plain textures. BuildMesh notes the values it works from, and
 * HasOldShape compares the fields with these notes, which is how changes written past the setters
 * get noticed. By its type an image then becomes one quad, the nine cells of Slices, cells with
 * repeated tiles, or a part cut off by the fill amount; turning fills go through Sector. Positions
 * are in the object's own space, and cuts take the same share of the place and of the texture.
 */
#include "engine/canvas/Image.h"
#include "engine/canvas/AxisPart.h"

namespace engine {

CLASS_TABLE(Image, FIELD(m_sprite), FIELD(m_type), FIELD(m_preserveAspect), FIELD(m_fillCenter), FIELD(m_fillMethod),
            FIELD(m_fillOrigin), FIELD(m_fillClockwise), FIELD(m_fillAmount), METHOD(SetSprite), METHOD(SetFillAmount),
            METHOD(SetNativeSize))
ENUM_TABLE(ImageType, MEMBER(Simple), MEMBER(Sliced), MEMBER(Tiled), MEMBER(Filled))
ENUM_TABLE(FillMethod, MEMBER(Horizontal), MEMBER(Vertical), MEMBER(Radial90), MEMBER(Radial180), MEMBER(Radial360))
ENUM_TABLE(FillOrigin, MEMBER(Left), MEMBER(Right), MEMBER(Bottom), MEMBER(Top), MEMBER(LowerLeft), MEMBER(UpperLeft),
           MEMBER(UpperRight), MEMBER(LowerRight))

namespace {

constexpr float CanvasPixelsPerUnit = 100.0f; // a sprite with as many shows one pixel for one unit of the canvas
constexpr int TileLimit = 4000;
constexpr Rect WholeUv{0.0f, 0.0f, 1.0f, 1.0f};

Rect Part(const Rect& whole, const Rect& part) {
    // `part` counts in shares of `whole`: 0.25 to 0.75 across a rectangle from 10 with width 200
    // gives x 60 and width 100.
    return {whole.x + part.x * whole.width, whole.y + part.y * whole.height, part.width * whole.width,
            part.height * whole.height};
}

/// Four edges along one axis: outside, border, border, outside. Borders shrink with a rectangle that is too small.
std::array<float, 4> Edges(float start, float length, float first, float second) {
    const float borders = first + second;
    // Borders of 20 and 40 on a length of 30 are halved, giving the edges 0, 10, 10, 30: the
    // middle has no room left, but the borders don't overlap. Without borders the factor stays 1,
    // which avoids dividing by zero.
    const float factor = borders > length && borders > 0.0f ? std::max(length, 0.0f) / borders : 1.0f;
    return {start, start + first * factor, start + length - second * factor, start + length};
}

/// The nine cells that a sprite's borders make: corners, edges and the middle.
struct Slices {
    std::array<float, 4> x, y, u, v; // the lines between them, on the canvas and in the texture

    Slices(const Rect& rect, const Sprite& sprite) {
        const Rect uv = sprite.Uv();
        const Vector4& pixels = sprite.Border();
        // The border is needed in two measures: canvas units for the place, and shares of the
        // texture for the uv. Ten pixels at 200 pixels per unit are 5 units wide. If a sprite 100
        // pixels wide covers 0.5 of the texture, the same ten pixels are 0.05 there.
        const Vector4 border = pixels * (CanvasPixelsPerUnit / sprite.PixelsPerUnit());
        const float width = uv.width / sprite.Width();
        const float height = uv.height / sprite.Height();
        // A border's x, y, z, w are left, bottom, right and top, so each axis takes its own pair.
        x = Edges(rect.x, rect.width, border.x, border.z);
        y = Edges(rect.y, rect.height, border.y, border.w);
        u = Edges(uv.x, uv.width, pixels.x * width, pixels.z * width);
        v = Edges(uv.y, uv.height, pixels.y * height, pixels.w * height);
    }

    /// Gives the place of each cell that has room, its part of the texture, and its column and row.
    template <class Visitor>
    void Visit(bool hasCenter, Visitor&& visit) const {
        for (size_t row = 0; row < 3; ++row)
            for (size_t column = 0; column < 3; ++column) {
                const Rect place = Rect::FromEdges(x[column], y[row], x[column + 1], y[row + 1]);
                const bool isHidden = row == 1 && column == 1 && !hasCenter;
                // Cells without room are left out, such as those of a side with no border.
                if (isHidden || place.width <= 0.0f || place.height <= 0.0f) continue;
                visit(place, Rect::FromEdges(u[column], v[row], u[column + 1], v[row + 1]), column, row);
            }
    }
};

/// Tiny tiles on a large rectangle are drawn larger instead of by the million.
Vector2 TileSize(const Sprite& sprite, const Vector2& room) {
    const Vector4& border = sprite.Border();
    const float scale = CanvasPixelsPerUnit / sprite.PixelsPerUnit();
    // The lower bound keeps the tile above zero when borders take up the whole sprite; count()
    // divides by it, and AddTiled steps by it.
    Vector2 tile{std::max((sprite.Width() - border.x - border.z) * scale, 0.01f),
                 std::max((sprite.Height() - border.y - border.w) * scale, 0.01f)};
    const auto count = [&] {
        return std::max(std::ceil(room.x / tile.x), 1.0f) * std::max(std::ceil(room.y / tile.y), 1.0f);
    };
    // Both sides grow together, so the tile keeps its proportions. A room of 1000 by 1000 with
    // tiles of 10 needs 10000, at 15 still 4489, and at 22.5 only 2025, which is within the limit.
    while (count() > TileLimit)
        tile *= 1.5f;
    return tile;
}

/// A filling that turns: its centre, and where it begins when it turns clockwise.
struct Turn {
    Vector2 center;
    float from;
    float sweep;
};

// Angles are in degrees, 0 up and clockwise. Unless the turn is full, the origin alone decides how
// far it goes: a side turns by 180 about its middle, a corner by 90 about itself. From the left
// side it starts up at 0, passes right and ends down at 180. Corners ignore `isFull`.
Turn TurnFrom(FillOrigin origin, bool isFull) {
    switch (origin) {
    case FillOrigin::Left:
        return isFull ? Turn{{0.5f, 0.5f}, 270.0f, 360.0f} : Turn{{0.0f, 0.5f}, 0.0f, 180.0f};
    case FillOrigin::Right:
        return isFull ? Turn{{0.5f, 0.5f}, 90.0f, 360.0f} : Turn{{1.0f, 0.5f}, 180.0f, 180.0f};
    case FillOrigin::Top:
        return isFull ? Turn{{0.5f, 0.5f}, 0.0f, 360.0f} : Turn{{0.5f, 1.0f}, 90.0f, 180.0f};
    case FillOrigin::UpperLeft:
        return {{0.0f, 1.0f}, 90.0f, 90.0f};
    case FillOrigin::UpperRight:
        return {{1.0f, 1.0f}, 180.0f, 90.0f};
    case FillOrigin::LowerRight:
        return {{1.0f, 0.0f}, 270.0f, 90.0f};
    case FillOrigin::LowerLeft:
        return {{0.0f, 0.0f}, 0.0f, 90.0f};
    case FillOrigin::Bottom:
        break;
    }
    // Bottom: the half turn begins at the left, 270, and passes up to the right.
    return isFull ? Turn{{0.5f, 0.5f}, 180.0f, 360.0f} : Turn{{0.5f, 0.0f}, 270.0f, 180.0f};
}

/// What of a square around the middle lies in a sector that begins at `from` and turns clockwise by `sweep`; angles in
/// degrees, 0 up. Adds it as triangles about the centre, as quads with a doubled corner.
class Sector {
public:
    Sector(GraphicMesh& mesh, const Rect& place, const Rect& uv, Color32 color)
        : m_mesh(mesh), m_place(place), m_uv(uv), m_color(color) {}

    /// The centre and the corners count in the rectangle: 0 to 1.
    void Add(const Vector2& center, float from, float sweep) {
        if (sweep <= 0.0f) return;
        // The corners of the rectangle, as angles seen from the centre, divide the sector into triangles.
        std::vector<float> angles{from, from + sweep};
        for (const Vector2& corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
            const Vector2 side = corner - center;
            // A centre that lies on a corner sees no direction to it.
            if (side == Vector2()) continue;
            // With x before y the angle counts from up and clockwise: the upper right corner seen
            // from the middle is at 45.
            float angle = Degrees(std::atan2(side.x, side.y));
            // Corner angles are brought to the first turn at or after `from`, so that they can be
            // compared with the sector's end. With `from` at 270 the corner at 45 becomes 405 and
            // counts if the sweep is more than 135.
            while (angle < from)
                angle += 360.0f;
            if (angle < from + sweep) angles.push_back(angle);
        }
        std::ranges::sort(angles);
        // Between two neighbouring angles lies no corner, so the rectangle's edge is straight
        // there and one triangle fills the space exactly.
        for (size_t index = 0; index + 1 < angles.size(); ++index) {
            // A corner right at the sector's beginning is in the list twice and would give an
            // empty triangle.
            if (angles[index + 1] - angles[index] < 0.0001f) continue;
            AddCorner(center);
            AddCorner(OnEdge(center, angles[index], angles[index + 1]));
            AddCorner(OnEdge(center, angles[index + 1], angles[index]));
            AddCorner(center);
        }
    }

private:
    /// Where the ray at that angle leaves the rectangle. `towards` tells the side when it starts on an edge.
    static Vector2 OnEdge(const Vector2& center, float angle, float towards) {
        const float lean = (towards > angle ? 1.0f : -1.0f) * 0.001f;
        const Vector2 inside{std::sin(Radians(angle + lean)), std::cos(Radians(angle + lean))};
        const Vector2 direction{std::sin(Radians(angle)), std::cos(Radians(angle))};
        float distance = std::numeric_limits<float>::max();
        const auto reach = [&](float from, float leaning, float exact) {
            // A ray along one axis never meets the sides across the other, so that axis sets no
            // distance.
            if (std::abs(leaning) < 0.0001f) return;
            const float room = leaning > 0.0f ? 1.0f - from : from;
            if (room <= 0.0f && std::abs(exact) < 0.0001f) return; // runs along the edge that it starts on
            // The nearer side wins. From the middle at 30 degrees the right side is 1 away and the
            // top 0.577, so the ray leaves at about (0.79, 1).
            distance = std::min(distance, room / std::max(std::abs(exact), 0.000001f));
        };
        reach(center.x, inside.x, direction.x);
        reach(center.y, inside.y, direction.y);
        const Vector2 point = center + direction * distance;
        // Rounding may put the point slightly outside, which would show texture beyond the
        // sprite's part.
        return {Clamp01(point.x), Clamp01(point.y)};
    }

    void AddCorner(const Vector2& point) {
        BatchVertex& vertex = m_mesh.vertices.emplace_back();
        // Place and uv use the same shares, so the picture is cut and not squeezed.
        vertex.position = {m_place.x + point.x * m_place.width, m_place.y + point.y * m_place.height, 0.0f};
        vertex.uv = {m_uv.x + point.x * m_uv.width, m_uv.y + point.y * m_uv.height};
        vertex.color = m_color;
    }

    GraphicMesh& m_mesh;
    Rect m_place;
    Rect m_uv;
    Color32 m_color;
};

} // namespace

void Image::SetSprite(const Ref<Sprite>& sprite) {
    if (sprite == m_sprite) return;
    m_sprite = sprite;
    if (m_sprite) m_sprite->RequestPicture();
    MarkSizeChanged();
}

void Image::OnEnable() {
    // A sprite that came in through the field never passed SetSprite, so its picture is asked for
    // here.
    if (m_sprite) m_sprite->RequestPicture();
    Graphic::OnEnable();
}

void Image::SetType(ImageType type) {
    m_type = type;
    MarkSizeChanged();
}

void Image::SetHasCenter(bool has) {
    m_fillCenter = has;
    MarkShapeChanged();
}

void Image::SetFill(FillMethod method, FillOrigin origin, bool clockwise) {
    m_fillMethod = method;
    m_fillOrigin = origin;
    m_fillClockwise = clockwise;
    MarkShapeChanged();
}

void Image::SetFillAmount(float amount) {
    // Needs no mark: HasOldShape sees that the amount differs from the one last built.
    m_fillAmount = Clamp01(amount);
}

Vector2 Image::NativeSize() const {
    if (!m_sprite) return {};
    // A sprite of 200 by 100 pixels at 50 pixels per unit is 400 by 200 on the canvas.
    return Vector2{m_sprite->Width(), m_sprite->Height()} * (CanvasPixelsPerUnit / m_sprite->PixelsPerUnit());
}

void Image::SetNativeSize() {
    if (m_sprite) Place().SetSize(NativeSize());
}

LayoutSize Image::GetLayoutSize(Axis axis) const {
    if (!m_sprite) return {};
    Vector2 size = NativeSize();
    // Sliced and tiled pictures fit any size, so they ask only for their borders: 10 left and 15
    // right at 100 pixels per unit make 25 across.
    if (m_type == ImageType::Sliced || m_type == ImageType::Tiled) {
        const Vector4 border = m_sprite->Border() * (CanvasPixelsPerUnit / m_sprite->PixelsPerUnit());
        size = {border.x + border.z, border.y + border.w};
    }
    return {0.0f, Along(size, axis), -1.0f};
}

bool Image::HasOldShape() const {
    // The texture is compared as well, because the same sprite may come to have another one.
    return m_fillAmount != m_shownFill || Ref<Sprite>(m_sprite) != m_shownSprite ||
           (m_sprite && m_sprite->GetTexture() != m_shownTexture);
}

void Image::BuildMesh(GraphicMesh& mesh) {
    // Noted before the early return below, or a waiting image would count as old again in each
    // frame.
    m_shownFill = m_fillAmount;
    m_shownSprite = m_sprite;
    m_shownTexture = m_sprite ? m_sprite->GetTexture() : nullptr;
    // While the sprite waits for its picture the mesh stays empty, instead of showing a plain
    // coloured quad.
    if (m_sprite && m_sprite->IsWaiting()) return;
    if (m_sprite) mesh.texture = m_shownTexture;
    const bool hasBorder = m_sprite && m_sprite->HasBorder();
    // What lacks the means for its type falls through to the single quad: tiled without a sprite,
    // sliced without borders.
    if (m_type == ImageType::Filled)
        AddFilled(mesh);
    else if (m_type == ImageType::Tiled && m_sprite)
        AddTiled(mesh);
    else if (m_type == ImageType::Sliced && hasBorder)
        AddSliced(mesh);
    else
        mesh.AddQuad(DrawnRect(), m_sprite ? m_sprite->Uv() : WholeUv, Color32(m_color));
}

Rect Image::DrawnRect() const {
    const Rect rect = Place().Rectangle();
    if (!m_preserveAspect || !m_sprite || rect.width <= 0.0f || rect.height <= 0.0f) return rect;
    // The smaller ratio fits the whole sprite in. For 50 by 50 in 200 by 100 it is 2, so the size
    // is 100 by 100, and a pivot of 0.5 puts half of the free 100 on the left.
    const float factor = std::min(rect.width / m_sprite->Width(), rect.height / m_sprite->Height());
    const Vector2 size = Vector2{m_sprite->Width(), m_sprite->Height()} * factor;
    const Vector2 free = Scale(rect.Size() - size, Place().Pivot());
    return {rect.x + free.x, rect.y + free.y, size.x, size.y};
}

void Image::AddSliced(GraphicMesh& mesh) const {
    Slices(Place().Rectangle(), *m_sprite).Visit(m_fillCenter, [&](const Rect& place, const Rect& uv, size_t, size_t) {
        mesh.AddQuad(place, uv, Color32(m_color));
    });
}

void Image::AddTiled(GraphicMesh& mesh) const {
    const Slices slices(Place().Rectangle(), *m_sprite);
    // Measured on the middle cell, and used along the edges too, so that their pieces line up with
    // those of the middle.
    const Vector2 tile = TileSize(*m_sprite, {slices.x[2] - slices.x[1], slices.y[2] - slices.y[1]});
    // Corners are one piece; edges and the middle repeat, and the last piece is cut.
    slices.Visit(m_fillCenter, [&](const Rect& place, const Rect& uv, size_t column, size_t row) {
        const float stepX = column == 1 ? tile.x : place.width;
        const float stepY = row == 1 ? tile.y : place.height;
        // The small margin keeps rounding from adding a sliver after the last full tile.
        for (float bottom = 0.0f; bottom < place.height - 0.001f; bottom += stepY)
            for (float left = 0.0f; left < place.width - 0.001f; left += stepX) {
                // A width of 250 with tiles of 100 gives pieces of 100, 100 and 50; the last shows
                // the left half of the texture's cell, at the same scale as the others.
                const float width = std::min(stepX, place.width - left);
                const float height = std::min(stepY, place.height - bottom);
                mesh.AddQuad({place.x + left, place.y + bottom, width, height},
                             {uv.x, uv.y, uv.width * width / stepX, uv.height * height / stepY}, Color32(m_color));
            }
    });
}

void Image::AddFilled(GraphicMesh& mesh) const {
    const Rect rect = DrawnRect();
    const Rect uv = m_sprite ? m_sprite->Uv() : WholeUv;
    const Color32 color(m_color);
    // Clamped again, since the field can be written without SetFillAmount.
    const float amount = Clamp01(m_fillAmount);
    if (amount <= 0.0f) return;
    if (amount >= 1.0f) return mesh.AddQuad(rect, uv, color);

    if (m_fillMethod == FillMethod::Horizontal || m_fillMethod == FillMethod::Vertical) {
        const bool isHorizontal = m_fillMethod == FillMethod::Horizontal;
        // An origin that doesn't belong to the axis counts as its beginning, left or bottom.
        const bool fromEnd = m_fillOrigin == (isHorizontal ? FillOrigin::Right : FillOrigin::Top);
        // A quarter from the right is the part from 0.75 to 1, cut from both the place and the uv:
        // the picture is uncovered, not moved.
        const float start = fromEnd ? 1.0f - amount : 0.0f;
        const Rect part = isHorizontal ? Rect{start, 0.0f, amount, 1.0f} : Rect{0.0f, start, 1.0f, amount};
        return mesh.AddQuad(Part(rect, part), Part(uv, part), color);
    }

    const Turn turn = TurnFrom(m_fillOrigin, m_fillMethod == FillMethod::Radial360);
    const float sweep = turn.sweep * amount;
    // Sector only turns clockwise, so a filling the other way begins later and keeps its end. A
    // quarter of a 90 degree turn from 0 goes from 67.5 to 90.
    const float from = m_fillClockwise ? turn.from : turn.from + turn.sweep - sweep;
    Sector(mesh, rect, uv, color).Add(turn.center, from, sweep);
}

// RawImage

CLASS_TABLE(RawImage, FIELD(m_texture), FIELD(m_uvRect))

void RawImage::SetTexture(const Ref<Texture>& texture) {
    // Neither setter marks the shape; HasOldShape finds the difference from what was last built.
    m_texture = texture;
}

void RawImage::SetUvRect(const Rect& rect) {
    m_uvRect = rect;
}

bool RawImage::HasOldShape() const {
    return Ref<Texture>(m_texture) != m_shownTexture || m_uvRect != m_shownUvRect;
}

void RawImage::BuildMesh(GraphicMesh& mesh) {
    // These notes must match what goes into the mesh, or HasOldShape would miss a change or report
    // one again and again.
    m_shownTexture = m_texture;
    m_shownUvRect = m_uvRect;
    mesh.texture = m_texture;
    mesh.AddQuad(Place().Rectangle(), m_uvRect, Color32(m_color));
}

} // namespace engine
