/// The icons of the table of items.
#include "Brushes.h"

namespace {

// Builds the pictures of the items from simple shapes, in a square that runs from -1 to 1 both
// ways with y up. Token, Soul and Berry each make one kind of picture from two colours, and
// ItemDrawings pairs these and the one-off pictures with their sprite names. Later layers of a
// pile lie over the earlier ones, so the order inside a pile matters. ItemSheet hands over
// ItemDrawings as a function, which is called when the sheet is written.
Drawing Token(int light, int dark, const Shape& sign) {
    return Pile({Solid(Disc(0.82f), light, dark), Flat(sign, 0xFFFFFF, 0.92f)});
}

Drawing Soul(int light, int dark) {
    // The small drop is turned about its own middle before it is moved aside. The other way round,
    // the turn would also swing it around the middle of the picture.
    const Shape tongues = Mirrored(Moved(Turned(Scaled(Drop(), 0.5f), 18), {0.36f, 0.02f}));
    return Pile({Solid(Melted(Drop(), tongues, 0.06f), light, dark),
                 Flat(Moved(Scaled(Drop(), 0.6f), {0, -0.2f}), 0xFFFFFF, 0.6f),
                 Flat(Mirrored(Ellipse({0.05f, 0.09f}, {0.14f, -0.34f})), 0x40304F)});
}

Drawing Berry(int light, int dark) {
    // The leaf comes first so that the fruit hides its lower end. The fruit is two discs of radius
    // 0.56 at x of -0.12 and 0.12, which together reach from -0.68 to 0.68.
    return Pile({Solid(Moved(Turned(Leaf(0.34f, 0.15f), 55), {0.3f, 0.6f}), 0x9BE070, 0x46A04A),
                 Solid(Mirrored(Disc(0.56f, {0.12f, -0.2f})), light, dark), Gleam({-0.34f, 0.04f})});
}

std::vector<NamedDrawing> ItemDrawings() {
    const Shape blade =
        Both(Line({-0.36f, -0.36f}, {0.4f, 0.4f}, 0.15f), Line({-0.44f, -0.14f}, {-0.14f, -0.44f}, 0.12f));
    const Shape crossed = Both(blade, Turned(blade, -90));
    // The arrow lies above the middle, at y 0.22, to leave room for a second one. Turned by 180
    // degrees, its tip goes from (0.5, 0.22) to (-0.5, -0.22).
    const Shape arrow =
        Both(Line({-0.36f, 0.22f}, {0.2f, 0.22f}, 0.15f), Polygon({{0.14f, 0.46f}, {0.5f, 0.22f}, {0.14f, -0.02f}}));
    // The upper box reaches down to y 0.02 and the cut leaf up to 0.1, so the two overlap and
    // leave no seam.
    const Shape shield =
        Both(Box({0.66f, 0.36f}, 0.12f, {0, 0.38f}), Common(Leaf(0.98f, 0.66f), Box({1, 0.6f}, 0, {0, -0.5f})));
    // The leaf is moved up before it is turned, so that the quarter turns below carry it around
    // the stem's end.
    const Shape cloverLeaf = Moved(Scaled(SmallHeart(), 0.74f), {0, 0.42f});
    const Shape clover = Turned(
        Both(Both(cloverLeaf, Turned(cloverLeaf, 90)), Both(Turned(cloverLeaf, 180), Turned(cloverLeaf, 270))), 20);
    // The box ends at y 0.2, the middle of the ellipse, and so cuts it where it is widest. The tea
    // is an ellipse with that same middle and a width of 0.56 against 0.62, which leaves a rim;
    // move them together.
    const Shape cup = Common(Ellipse({0.62f, 0.85f}, {-0.1f, 0.2f}), Box({1, 0.5f}, 0, {0, -0.3f}));
    const Shape steam = Lines({{0, 0.42f}, {0.08f, 0.55f}, {-0.04f, 0.68f}, {0.04f, 0.82f}}, 0.09f);
    const Shape bolt =
        Polygon({{0.2f, 0.82f}, {-0.52f, -0.12f}, {-0.06f, -0.12f}, {-0.2f, -0.82f}, {0.52f, 0.14f}, {0.06f, 0.14f}});
    return {
        {"ArenaCoin", Token(0xFF9A80, 0xD9483F, crossed)},
        {"FriendPoint", Token(0xFFB3D1, 0xEB6B9E, SmallHeart())},
        {"SeasonPoint", Token(0xC2A3FF, 0x7A52D9, Turned(Leaf(0.58f, 0.27f), 35))},
        {"ExchangePoint", Token(0x8CE8DE, 0x2FA3A8, Both(arrow, Turned(arrow, 180)))},
        {"EmberSoul", Soul(0xFFD166, 0xF0662E)},
        {"TideSoul", Soul(0xA8F0FF, 0x3D8CF0)},
        {"Sword",
         Pile(
             {Solid(Turned(Line({0, -0.9f}, {0, -0.4f}, 0.18f), 45), 0xB07A4A, 0x8A5630),
              Solid(Turned(Polygon({{-0.17f, -0.4f}, {-0.17f, 0.74f}, {0, 1.08f}, {0.17f, 0.74f}, {0.17f, -0.4f}}), 45),
                    0xFFE9BF, 0xD9A866),
              Solid(Turned(Moved(Turned(Leaf(0.46f, 0.12f), 90), {0, -0.42f}), 45), 0x9BE070, 0x46A04A)})},
        {"Shield",
         Pile({Solid(Scaled(shield, 0.9f), 0xC99560, 0x8A5630), Solid(Leaf(0.42f, 0.2f), 0x9BE070, 0x46A04A)})},
        {"Charm",
         Pile({Solid(Ring(0.36f, 0.07f, {0, 0.46f}), 0xFFDE66, 0xF5A829),
               Solid(Moved(Scaled(Drop(), 0.72f), {0, -0.28f}), 0xD1FAFF, 0x59BFF2), Gleam({-0.17f, -0.38f})})},
        {"Clover",
         Pile({Solid(Line({0, 0}, {0.5f, -0.76f}, 0.1f), 0x6BBF59, 0x46A04A), Solid(clover, 0xA8F07A, 0x3DA64F)})},
        {"Berry", Berry(0xFF8FA0, 0xD9365B)},
        {"GoldenBerry", Berry(0xFFEE8C, 0xF5A829)},
        {"StarSeed", Pile({Solid(Turned(Drop(), 20), 0xB8A8F5, 0x5C4DB3),
                           Flat(Moved(Grown(Star(0.3f, 0.14f), 0.03f), {-0.08f, -0.22f}), 0xFFEB80)})},
        {"SkillBook", Pile({Solid(Box({0.58f, 0.7f}, 0.1f, {0.05f, -0.09f}), 0xFFF8E6, 0xE6D6B3),
                            Solid(Box({0.58f, 0.68f}, 0.1f, {-0.04f, 0.1f}), 0x7FA8FF, 0x4560D1),
                            Flat(Moved(Grown(Star(0.32f, 0.15f), 0.03f), {-0.04f, 0.1f}), 0xFFEB80)})},
        {"Tea", Pile({Solid(Ring(0.22f, 0.1f, {0.54f, -0.14f}), 0xFFFFFF, 0xD9E6E0), Solid(cup, 0xFFFFFF, 0xC9DED6),
                      Solid(Ellipse({0.56f, 0.11f}, {-0.1f, 0.2f}), 0xA8E07A, 0x80C766),
                      Flat(Both(Moved(steam, {-0.32f, 0}), Moved(steam, {0.1f, 0})), 0xB8CFCB)})},
        {"Feather", Pile({Solid(Turned(Moved(Leaf(0.8f, 0.32f), {0, 0.14f}), 40), 0xFFE3A3, 0xFF8C8C),
                          Flat(Turned(Line({0, -1.05f}, {0, 0.55f}, 0.08f), 40), 0x99525E)})},
        {"Salve", Pile({Solid(Box({0.66f, 0.5f}, 0.24f, {0, -0.24f}), 0xB8EBA0, 0x5CAD66),
                        Solid(Box({0.56f, 0.16f}, 0.08f, {0, 0.44f}), 0xC99560, 0x8A5630),
                        Flat(Moved(Scaled(SmallHeart(), 0.6f), {0, -0.24f}), 0xFFFFFF)})},
        {"Whetstone", Pile({Solid(Turned(Box({0.78f, 0.36f}, 0.14f), -25), 0xD1DBE8, 0x7A879E),
                            Flat(Turned(Line({-0.52f, 0.16f}, {0.3f, 0.16f}, 0.08f), -25), 0xFFFFFF, 0.7f)})},
        {"Spark", Pile({Solid(Disc(0.62f), 0x8F85E0, 0x4A4299), Solid(bolt, 0xFFFFD9, 0xFFD640)})},
    };
}

const Sheet ItemSheet("Assets/Resources", "UI/Item/Items", ItemDrawings);

} // namespace
