/*
 * Draws loaded content offscreen and turns it into pictures on a transparent ground. What is shown
 * hangs below one stage object until it is cleared, and one camera on a tripod serves for all
 * pictures. To take one, the scene is drawn enlarged on black and again on white, and colour and
 * transparency are worked out from the pair. The close variant first takes trial pictures,
 * measures what they cover and narrows the shot, for which it reads the tripod's rotation as the
 * trial left it.
 */
#include "Studio.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/base/Error.h"
#include "engine/content/Resources.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Light.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/models/Model.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"

using namespace engine;

namespace {

constexpr int Fineness = 3; // pixels drawn for each one of a picture, in either direction

/// What shows differently before black and before white is as far clear as it differs.
Color32 Gather(const Picture& onBlack, const Picture& onWhite, int x, int y) {
    Color sum;
    for (int sample = 0; sample < Fineness * Fineness; ++sample) {
        const int column = x * Fineness + sample % Fineness;
        const int row = y * Fineness + sample / Fineness;
        const Color dark(onBlack.At(column, row));
        // On black a sample shows its colour times alpha, on white the same plus 1 - alpha, so the
        // green values differ by 1 - alpha. With 0.3 on black and 0.8 on white, alpha is 0.5. What
        // is summed is thus already weighted by alpha.
        sum = sum + dark.WithAlpha(1 - (Color(onWhite.At(column, row)).g - dark.g));
    }
    if (sum.a < 0.01f) return {60, 40, 40, 0}; // like the outlines, which it mixes with when the picture is scaled
    // Dividing by the summed alpha undoes the weighting, so empty samples don't darken an edge:
    // three opaque samples of nine give their own mean colour and an alpha of 1/3.
    return Color32((sum * (1 / sum.a)).WithAlpha(sum.a / (Fineness * Fineness)));
}

} // namespace

// The order matters: the display is built on the engine and the camera on the tripod, and
// destruction runs in reverse, so the engine goes last.
struct Studio::Parts {
    Engine engine;
    Display display{engine, {.width = 16, .height = 16}};
    Ref<GameObject> stage = GameObject::Make("Stage");
    Ref<GameObject> tripod = GameObject::Make("Tripod");
    Ref<Camera> camera = tripod->AddComponent<Camera>();
};

Studio::Studio(const std::string& contentFolder) {
    // The 0 keeps a driver that the environment already names. This has to come before `Parts`,
    // which creates the display.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Classes::RegisterListed();
    RegisterDrawAssets();
    RegisterAnimationAssets();
    RegisterModelAssets();
    Layers::SetName(1, "Actor"); // the game's, which the figures name
    Resources::SetFolders({contentFolder + "/Resources", contentFolder + "/Assets/Resources"});
    Layers::SetName(1, "Actor"); // which the figures ask for; here, one layer is as good as another
    m_parts = std::make_unique<Parts>();
    ClipPlayer::Join(m_parts->engine);
}

// Defined here because `unique_ptr` needs the complete `Parts` to delete it, and the header only
// declares it.
Studio::~Studio() = default;

Ref<GameObject> Studio::Show(const std::string& path) {
    const Ref<GameObject> source = Resources::Load<GameObject>(path);
    if (!source) throw Error("\"" + path + "\" doesn't load");
    // Being a child of the stage is what lets `Clear` find the copy.
    return Instantiate(source, m_parts->stage);
}

void Studio::Show(const std::string& mesh, const std::vector<std::string>& materials) {
    std::vector<Ref<Material>> loaded;
    for (const std::string& material : materials)
        loaded.push_back(Resources::Load<Material>(material));
    const auto renderer = GameObject::Make(mesh, m_parts->stage)->AddComponent<MeshRenderer>();
    renderer->SetMesh(Resources::Load<Mesh>(mesh));
    renderer->SetSharedMaterials(loaded);
    // `Clear` only destroys objects, so it doesn't put this light back.
    Environment::SetAmbientLight({0.68f, 0.76f, 0.86f});
}

void Studio::Clear() {
    for (const Ref<GameObject>& shown : m_parts->stage->Children())
        DestroyNow(shown);
}

Picture Studio::Take(const Shot& shot) {
    constexpr float FieldOfView = 18;
    // The front faces +z, so at turn 0 the camera must look back along -z; hence the 180.
    const Quaternion looking = Quaternion::Euler(shot.above, 180 + shot.turn, 0);
    // Half the field of view has to span the radius at the subject's centre. The tangent of 9
    // degrees is about 0.158, so a radius of 1 puts the camera about 6.3 away.
    const float distance = shot.subject.radius / std::tan(Radians(FieldOfView / 2));
    m_parts->tripod->SetRotation(looking);
    m_parts->tripod->SetPosition(shot.subject.center - looking * Vector3::Forward() * distance);
    Camera& camera = *m_parts->camera;
    camera.SetFieldOfView(FieldOfView);
    m_parts->engine.RunFrames(1, 0);

    const auto takeBefore = [&](const Color& ground) {
        camera.SetClearColor(ground);
        return camera.TakePicture(shot.width * Fineness, shot.height * Fineness);
    };
    // No frame is run between the two pictures: `Gather` needs them to differ by nothing but the
    // ground.
    const Picture onBlack = takeBefore(Color::Black());
    const Picture onWhite = takeBefore(Color::White());
    Picture picture(shot.width, shot.height);
    for (int y = 0; y < shot.height; ++y)
        for (int x = 0; x < shot.width; ++x)
            picture.Set(x, y, Gather(onBlack, onWhite, x, y));
    return picture;
}

Picture Studio::TakeClose(Shot shot) {
    // The second round mends what the changed perspective has spoilt of the first.
    for (const float margin : {1.2f, 1.03f}) {
        const Picture trial = Take(shot);
        // The bounds start the wrong way round, so that the first visible pixel sets both.
        Vector2 low = {1, 1};
        Vector2 high = {-1, -1};
        for (int y = 0; y < shot.height; ++y)
            for (int x = 0; x < shot.width; ++x) {
                if (trial.At(x, y).a == 0) continue;
                // Pixel centres on a scale from -1 to 1, with y growing upwards.
                const Vector2 point = {static_cast<float>(2 * x + 1) / static_cast<float>(shot.width) - 1,
                                       static_cast<float>(2 * y + 1) / static_cast<float>(shot.height) - 1};
                low = {std::min(low.x, point.x), std::min(low.y, point.y)};
                high = {std::max(high.x, point.x), std::max(high.y, point.y)};
            }
        // On that scale 1 stands for one radius. A subject that spans -0.2 to 0.6 has its middle
        // at 0.2 radii, and the centre moves by that much in the camera's own directions.
        const Vector2 middle = (low + high) * (shot.subject.radius / 2);
        shot.subject.center += m_parts->tripod->Rotation() * Vector3{middle.x, middle.y, 0};
        // A larger extent of 0.8 with the margin 1.2 leaves 0.48 of the radius.
        shot.subject.radius *= std::max(high.x - low.x, high.y - low.y) / 2 * margin;
    }
    return Take(shot);
}

Picture ContactSheet(const std::vector<Picture>& pictures, int columns) {
    constexpr Color Ground = Paint(0xCDEBB5);
    // There must be at least one picture, and the first one's size is taken for all.
    const int width = pictures.front().Width();
    const int height = pictures.front().Height();
    const auto count = static_cast<int>(pictures.size());
    // Rounds up, so a last row may be partly filled: 7 pictures in 3 columns take 3 rows.
    const int rows = (count + columns - 1) / columns;
    Picture sheet(width * columns, height * rows, Color32(Ground));
    for (int index = 0; index < count; ++index)
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const Color color(pictures[static_cast<size_t>(index)].At(x, y));
                // Row 0 is the bottom of a picture, so rows are counted down from the top to put
                // the first picture at the upper left.
                sheet.Set(index % columns * width + x, (rows - 1 - index / columns) * height + y,
                          Color32(Lerp(Ground, color.WithAlpha(1), color.a)));
            }
    return sheet;
}
