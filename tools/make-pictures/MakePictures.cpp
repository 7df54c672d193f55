/// Draws the sample's pictures and sprite atlases into its content: make_pictures CONTENT
#include "Drawings.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <cstdio>

namespace {

// Draws the pictures and stores them below the content folder that the command line names. Sheets
// from several files enter themselves in one shared list before main runs; WriteAll then goes
// through that list and adds the pictures that stand alone. For an atlas, Arrange finds the places
// and the height first, then the drawings are put into one picture, and a text beside it tells
// where each sprite lies. A failure is thrown as an exception and ends the run in main, with the
// files written so far left in place.
void Write(const std::string& path, const std::string& bytes) {
    // The path must hold a slash. Without one, rfind gives npos and the whole path would be taken
    // for the folder.
    const std::string folder = path.substr(0, path.rfind('/'));
    if (const auto made = engine::Files::MakeFolders(folder); !made) throw engine::Error(made.error().message);
    if (const auto written = engine::Files::Write(path, bytes); !written) throw engine::Error(written.error().message);
}

void WritePicture(const std::string& path, const Drawing& layers, int side) {
    engine::Picture picture(side, side);
    Draw(layers, picture, 0, 0, side, side);
    Write(path, picture.ToPng());
}

// The lower left corner of a sprite in its atlas, in pixels.
struct Place {
    int left;
    int bottom;
};

/// Places the drawings in rows, as they come. Gaps keep neighbours out of each other's edges.
std::vector<Place> Arrange(const std::vector<NamedDrawing>& drawings, int width, int gap, int& height) {
    std::vector<Place> places;
    Place next = {0, 0};
    height = 0;
    for (const NamedDrawing& drawing : drawings) {
        // A new row starts above the tallest drawing so far. The gap after the last drawing need
        // not fit: with a width of 1024, a gap of 4 and sides of 96, the tenth ends at 996 and the
        // eleventh goes to (0, 100). No drawing may be wider than `width`, as a new row would not
        // help it.
        if (next.left + drawing.side > width) next = {0, height + gap};
        places.push_back(next);
        height = std::max(height, next.bottom + drawing.side);
        next.left += drawing.side + gap;
    }
    return places;
}

// Decides two things at once: the space between the sprites and whether their lines carry a scale.
enum class Gaps { None, Between };
constexpr int GapBetween = 4;

std::string SpriteLine(const char* name, const NamedDrawing& drawing, Place place, Gaps gaps) {
    const std::string side = std::to_string(drawing.side);
    // The second drawing of the kit follows one of 192 pixels and a gap of 4, which gives "sprite
    // Panel 196 0 112 112 border 52 52 52 52 pixelsPerUnit 200".
    std::string line = std::string("sprite ") + name + " " + std::to_string(place.left) + " " +
                       std::to_string(place.bottom) + " " + side + " " + side;
    if (drawing.border) {
        const std::string border = " " + std::to_string(drawing.border);
        line += " border" + border + border + border + border;
    }
    // Twice as fine as the canvas, for phones with many pixels.
    return line + (gaps == Gaps::Between ? " pixelsPerUnit 200\n" : "\n");
}

/// `name` is a path below the content's root folder.
void WriteAtlas(const std::string& root, const std::string& name, const std::vector<NamedDrawing>& drawings, int width,
                Gaps gaps) {
    int height = 0;
    // Arrange also sets the height, so it has to run before the picture is made. Its places are in
    // the order of the drawings, and the loop below relies on the shared index.
    const std::vector<Place> places = Arrange(drawings, width, gaps == Gaps::Between ? GapBetween : 0, height);
    engine::Picture picture(width, height);
    std::string text = "texture \"" + name + ".png\"\n";
    for (size_t index = 0; index < drawings.size(); ++index) {
        const NamedDrawing& drawing = drawings[index];
        const auto [left, bottom] = places[index];
        Draw(drawing.layers, picture, left, bottom, drawing.side, drawing.side);
        text += SpriteLine(drawing.name, drawing, places[index], gaps);
    }
    Write(root + name + ".png", picture.ToPng());
    Write(root + name + ".atlas", text);
}

// Works on its own copy. The border stays as it is, though it counts in pixels of the old side.
std::vector<NamedDrawing> WithSide(std::vector<NamedDrawing> drawings, int side) {
    for (NamedDrawing& drawing : drawings)
        drawing.side = side;
    return drawings;
}

std::vector<NamedDrawing> Kit() {
    std::vector<NamedDrawing> all;
    for (const auto& part : {Surfaces(), Valuables(), Signs()})
        all.insert(all.end(), part.begin(), part.end());
    return all;
}

constexpr int KitWidth = 1024;

// The list is made on the first call. The sheets are global objects in several files, whose order
// of construction is not fixed, so a plain global list might not exist yet when the first sheet
// enters itself.
std::vector<const Sheet*>& Sheets() {
    static std::vector<const Sheet*> sheets;
    return sheets;
}

const Sheet KitSheet("Resources", "UI/Kit", Kit);

void WriteRamp(const std::string& path, const Color& left, const Color& right) {
    constexpr int Width = 64;
    engine::Picture picture(Width, 1);
    for (int x = 0; x < Width; ++x)
        picture.Set(x, 0, engine::Color32(Lerp(left, right, static_cast<float>(x) / (Width - 1))));
    Write(path, picture.ToPng());
}

void WriteGarden(const std::string& path) {
    engine::Picture picture(720, 1280);
    Draw(Garden(), picture, 0, 0, 720, 1280);
    // JPEG keeps no transparency, which is fine here as the sky covers the whole picture.
    Write(path, picture.ToJpeg(88));
}

void WriteAll(const std::string& content) {
    const std::string builtIn = content + "/Resources/";
    const std::string bundled = content + "/Assets/Resources/";
    const Color white = Color::White();
    const std::vector<NamedDrawing> loading = {
        {"Ring",
         {{Ring(0.75f, 0.2f), white.WithAlpha(0.3f), white.WithAlpha(0.3f)}, {Disc(0.16f, {0, 0.75f}), white, white}},
         64}};

    for (const Sheet* sheet : Sheets())
        WriteAtlas(content + "/" + sheet->root + "/", sheet->name, sheet->drawings(), KitWidth, Gaps::Between);
    WriteGarden(builtIn + "UI/Garden.jpg");
    WriteAtlas(builtIn, "UI/Atlas/Loading", loading, 64, Gaps::None);
    // Four icons fill one row exactly, 4 * 64 = 256 here and 4 * 32 = 128 below, so both atlases
    // have the same layout at two sizes.
    WriteAtlas(bundled, "UI/Atlas/Normal/Icons", WithSide(Valuables(), 64), 256, Gaps::None);
    WriteAtlas(bundled, "UI/Atlas/Low/Icons", WithSide(Valuables(), 32), 128, Gaps::None);
    // The colour of daylight on characters, from the side in the shade to the lit one.
    WriteRamp(bundled + "Texture/Day.png", Paint(0xF2F4FF), Paint(0xFFFEF8));
    WritePicture(bundled + "Actor/Shadow/Shadow.png", {{Disc(0.5f), {0, 0, 0, 0.55f}, {0, 0, 0, 0.55f}, 0.9f}}, 64);
    WritePicture(bundled + "UI/Inventory/BlueWrapping.png", Wrapping(0x9ED0FF, 0x4580D9), 128);
    WritePicture(bundled + "UI/Dynamic/Effect/AttackUp.png", AttackEffect(0xFF9A80, 0xD9483F), 96);
    WritePicture(bundled + "UI/Dynamic/Effect/AttackUp_disabled.png", AttackEffect(0xD9D0C2, 0xB3A794), 96);
    WritePicture(bundled + "UI/Tutorial/TagHelp.png", TagHelp(), 512);
    for (const auto& [name, picture] : EffectPictures())
        Write(bundled + "Effect/Textures/" + name + ".png", picture.ToPng());
    for (const auto& [name, picture] : BannerPictures())
        Write(bundled + "UI/Banner/" + name + ".png", picture.ToPng());
    // These names hold folders of their own, such as "World/map_01", which Write makes on the way.
    for (const auto& [name, picture] : MapPictures())
        Write(bundled + "UI/Dynamic/Map/" + name + ".png", picture.ToPng());
    WritePicture(bundled + "Effect/0_Prefab_Common/Marker.png",
                 {{Ring(0.85f, 0.1f), white, white}, {Disc(0.8f), white.WithAlpha(0.15f), white.WithAlpha(0.15f)}}, 64);
}

} // namespace

Sheet::Sheet(const char* root, const char* name, std::vector<NamedDrawing> (*drawings)())
    : root(root), name(name), drawings(drawings) {
    // The list keeps the address, so a sheet has to be a global object that is neither copied nor
    // moved.
    Sheets().push_back(this);
}

// Returns 2 for a wrong call, 1 for a failure while drawing or writing, and 0 when all is written.
int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_pictures CONTENT\n", stderr);
        return 2;
    }
    try {
        WriteAll(arguments[1]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
