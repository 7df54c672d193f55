/// Writes a trigger file in its other form: XML as a saved asset, a saved asset as XML.

#include "engine/base/Files.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/Engine.h"
#include "triggers/engine/files/TriggerFileConverter.h"

#include <iostream>

using namespace game;

namespace {

// The ending alone decides: ".asset" is read as a saved asset, and any other path is taken for
// XML.
std::string InOtherForm(const std::string& path) {
    const auto bytes = engine::Files::Read(path);
    if (!bytes) throw engine::Error("it can't be read");
    if (!path.ends_with(".asset")) return engine::TextForm::Write(*TriggerFileConverter::ToAsset("", *bytes));

    const engine::Ref<engine::DataAsset> asset = engine::TextForm::ReadDataAsset({path, *bytes, {}, {}});
    // Covers both a text that gives no asset and one that gives an asset of another class.
    if (!asset || !asset->As<TriggerDataAsset>()) throw engine::Error("it is no trigger file");
    return TriggerFileConverter::ToXml(*asset->As<TriggerDataAsset>());
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "convert_triggers INPUT.xml OUTPUT.asset\nconvert_triggers INPUT.asset OUTPUT.xml\n";
        return 2;
    }
    engine::Classes::RegisterListed();
    const engine::Engine engine;
    try {
        // The conversion runs before Write is entered, so an input that can't be converted leaves
        // the output file untouched.
        if (!engine::Files::Write(arguments[2], InOtherForm(arguments[1])))
            throw engine::Error(std::string(arguments[2]) + " can't be written");
    } catch (const std::exception& error) {
        // InOtherForm says just "it" in its messages; the path is put in front here.
        std::cerr << arguments[1] << ": " << error.what() << '\n';
        return 1;
    }
}
