// Photographs the title's picture and the panels of the comics. Stills.txt in the sets' folder says what each shows.
#include "Set.h"
#include "engine/base/Files.h"
#include "engine/base/LineWords.h"
#include "engine/draw/scene/Renderer.h"

#include <iostream>
#include <optional>

using namespace engine;

namespace {

constexpr int JpegQuality = 76;

Vector3 ReadPoint(LineWords& words) {
    // The braces matter: they guarantee that the three are read from left to right, which the
    // arguments of an ordinary call don't.
    return {words.Number("x"), words.Number("y"), words.Number("z")};
}

/// A figure's faces lie three by three in one picture, from its upper left.
void ShowFace(const Ref<GameObject>& figure, LineWords& words) {
    constexpr std::string_view Faces[] = {"Idle",  "Blink",     "Happy", "Angry", "Hurt",
                                          "Dizzy", "Surprised", "Sad",   "Talk"};
    const auto face = std::ranges::find(Faces, words.Word("the face"));
    if (face == std::end(Faces)) words.Fail("there is no such face");
    // The index in the list is the place in the picture, so the order of the names mustn't change.
    // "Hurt" is number 4: row 1, column 1, the middle.
    const auto [row, column] = std::div(static_cast<int>(face - std::begin(Faces)), 3);
    // A third of the picture is shown. Rows count from the top but the offset from the bottom,
    // hence 2 minus the row: "Surprised", in row 2, gets an offset of 0.
    for (const Ref<Renderer>& renderer : figure->GetComponentsInChildren<Renderer>())
        if (renderer->Name() == "Face")
            renderer->OwnMaterial()->SetTiling(
                PropertyName("_MainTex"),
                {Vector2(1, 1) / 3, Vector2(static_cast<float>(column), static_cast<float>(2 - row)) / 3});
}

void Resize(const Ref<GameObject>& object, LineWords& words) {
    // Multiplies the scale that the template brought along and doesn't replace it. The word is
    // optional and, where it is used, the last of its line.
    if (words.Take("size")) object->SetLocalScale(object->LocalScale() * words.Number("the size"));
}

// The words are taken in the order of these statements, so that order is the script's grammar.
void Cast(Set& set, LineWords& words) {
    const std::string name = words.Word("the creature");
    const Vector3 place = ReadPoint(words);
    const Ref<GameObject> figure = set.Cast(name, place, words.Number("the turn"));
    const std::string action = words.Word("the action");
    // Nothing overrides this pose: the "Stand" that Set::Cast queues is a cue, and cues are run by
    // Film alone.
    Set::Pose(figure, action, words.Number("how far into it"));
    ShowFace(figure, words);
    Resize(figure, words);
    // The shadow lies on the ground below the figure, unless that is 1 or more up. It copies the
    // scale, so it has to come after Resize.
    if (place.y < 1) set.Put("Shadow", {place.x, 0, place.z})->SetLocalScale(figure->LocalScale());
}

void Write(const std::string& path, const Picture& picture) {
    if (!Files::MakeFolders(path.substr(0, path.rfind('/'))) || !Files::Write(path, picture.ToJpeg(JpegQuality)))
        throw Error(path + " can't be written");
}

/// Takes only those with `wanted` in their path.
void TakeStills(Engine& engine, std::string_view script, const std::string& content, std::string_view wanted) {
    // Holds a set from a wanted "still" line until its "shoot" line. While it is empty, the lines
    // between are passed over.
    std::optional<Set> set;
    std::string path;
    ForEachLine(script, [&](LineWords& words) {
        if (words.Take("still")) {
            path = words.Word("the path");
            // An empty `wanted` is found in every path, so without the optional argument all
            // stills are taken.
            if (path.find(wanted) == std::string::npos) return true;
            const Set::Size size{static_cast<int>(words.Number("the width")),
                                 static_cast<int>(words.Number("the height"))};
            const std::string place = words.Word("the place");
            set.emplace(engine, place, words.Take("night") ? "Preset2" : "Preset1", size);
        } else if (!set) {
            return true;
        } else if (words.Take("cast")) {
            Cast(*set, words);
        } else if (words.Take("put")) {
            const std::string thing = words.Word("the template");
            Resize(set->Put(thing, ReadPoint(words)), words);
        } else if (words.Take("shoot")) {
            const Vector3 from = ReadPoint(words);
            const Vector3 at = ReadPoint(words);
            set->Look(from, at, words.Number("the field of view"));
            // Without "after", the scene runs for one second before the picture is taken.
            Write(content + "/" + path + ".jpg", set->Photograph(words.Take("after") ? words.Number("the time") : 1));
            // Clears the stage for the next still; a second "shoot" would need a "still" line
            // first.
            set.reset();
        }
        // Reached by lines that were used in full and by those that begin with an unknown word,
        // which still have words left here.
        words.End();
        return true;
    });
}

} // namespace

int main(int count, char** arguments) try {
    if (count != 3 && count != 4) throw Error("make_stills CONTENT-FOLDER SETS-FOLDER [PART-OF-A-PATH]");
    // Read before the engine starts, so a missing script ends the program early.
    const FileResult<std::string> script = Files::Read(std::string(arguments[2]) + "/Stills.txt");
    if (!script) throw Error(script.error().message);
    game::Client client(StudioOptions(arguments[1], arguments[2]));
    TakeStills(client.GetEngine(), *script, arguments[1], count == 4 ? arguments[3] : "");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
