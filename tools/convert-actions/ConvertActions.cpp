/// Writes action files in another form, or several as one, with the sounds of a body of that size. The list of assets
/// to load in advance is made anew.

#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/files/BinaryActions.h"
#include "battle/actions/files/XmlActions.h"
#include "devtools/packing/ActionCheck.h"
#include "devtools/packing/XmlElements.h"
#include "engine/base/Files.h"
#include "engine/base/NumberParse.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/Engine.h"

#include <iostream>

using namespace game;

namespace {

// Turns a failed read into an exception, so callers can rely on having the whole content.
std::string ReadFile(const std::string& path) {
    auto bytes = engine::Files::Read(path);
    if (!bytes) throw engine::Error(path + " can't be read");
    return std::move(*bytes);
}

// The form is looked at only here, after all inputs are read. An unknown one throws before
// Files::Write is called, so an existing output stays as it is.
std::string InForm(std::string_view form, const ActionScript& script) {
    if (form == "xml") return XmlActions::Write(script);
    if (form == "binary") return BinaryActions::Write(script);
    if (form == "asset") return engine::TextForm::Write(*ActionDataAsset::Make("", script));
    throw engine::Error("there is no form " + std::string(form));
}

/// Takes "--size 0.45" off the front.
std::optional<float> TakeSize(std::span<char*>& arguments) {
    // Reading the front needs at least one argument, which the count check in main ensures.
    if (std::string_view(arguments.front()) != "--size") return std::nullopt;
    const std::optional<float> size = arguments.size() > 1 ? engine::ParseFloat(arguments[1]) : std::nullopt;
    if (!size || *size <= 0.0f) throw engine::Error("--size needs a number above 0");
    // The span is main's own, passed by reference. After "--size 0.45 a.xml" it holds just a.xml,
    // so both loops over the inputs see paths only.
    arguments = arguments.subspan(2);
    return size;
}

} // namespace

int main(int count, char** arguments) {
    if (count < 4) {
        std::cerr << "convert_actions xml|binary|asset OUTPUT [--size SIZE] INPUT...\n";
        return 2;
    }
    engine::Classes::RegisterListed();
    const engine::Engine engine;
    try {
        ActionScript script;
        std::span<char*> inputs(arguments + 3, arguments + count);
        const std::optional<float> size = TakeSize(inputs);
        // The scripts are joined in the order of the command line.
        for (const std::string input : inputs) {
            const std::string text = ReadFile(input);
            if (input.ends_with(".xml")) CheckElements(input, text);
            const std::unique_ptr<ActionReader> reader = OpenActionFile(input, text);
            if (!reader) throw engine::Error(input + " is no action file");
            script.Append(*reader);
        }
        // A second pass, because an action may lead to one from a later input. The check needs the
        // script with all files in it.
        for (const std::string input : inputs)
            if (input.ends_with(".xml")) CheckNextActions(input, ReadFile(input), script);
        // Done once after joining, so the sounds of all inputs are tuned to the same size.
        if (size) script.TuneSoundsTo(*size);
        if (!engine::Files::Write(arguments[2], InForm(arguments[1], script)))
            throw engine::Error(std::string(arguments[2]) + " can't be written");
    } catch (const engine::Error& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
