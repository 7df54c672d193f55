// Writes the first draft of a view's template, and of its texts, from the class of the view.

#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "engine/content/text/TextFault.h"
#include "engine/objects/Engine.h"
#include "ui/framework/making/ViewDraft.h"
#include "ui/framework/views/View.h"

#include <cstdio>

namespace {

// Returns the exit code, so main can print and leave in one statement.
int Fail(const std::string& message) {
    std::fprintf(stderr, "%s\n", message.c_str());
    return 1;
}

/// An entry for each text id of the template, with its last word in all languages.
std::string DraftTexts(std::string_view draft) {
    // The space in front keeps out attributes whose names merely end in "id".
    constexpr std::string_view Before = " id = \"";
    std::string texts;
    for (size_t start = 0; (start = draft.find(Before, start)) != std::string_view::npos;) {
        start += Before.size();
        const std::string id(draft.substr(start, draft.find('"', start) - start));
        // For "shop_title" this gives "title", and the entry becomes shop_title followed by
        // "title" four times. Without an underscore rfind gives npos, and adding 1 wraps to 0, so
        // the whole id is the word.
        const std::string word = " \"" + id.substr(id.rfind('_') + 1) + '"';
        texts += id + word + word + word + word + '\n';
    }
    return texts;
}

} // namespace

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) {
        std::fputs("draft_view CLASS CONTENT\n"
                   "  CLASS    the view's class, as ShopUI\n"
                   "  CONTENT  the folder with \"Assets\" and \"Resources\". The drafts become UI/CLASS.prefab and\n"
                   "           Texts/CLASS.texts among what is downloaded\n",
                   stderr);
        return 2;
    }
    const std::string className = arguments[1];
    const std::string content = arguments[2];
    const engine::Engine engine;
    game::NameLayers();
    engine::Classes::RegisterListed();
    game::RegisterAllAssets();
    engine::Resources::SetFolders({content + "/Resources"});

    const engine::ClassTable* viewClass = engine::Classes::Find(className);
    // A class without a make function is refused as well, since no template could create it. The
    // message ends with what NearestClass finds for a mistyped name.
    if (!viewClass || !viewClass->Is(game::View::Class()) || !viewClass->make)
        return Fail("there is no view " + className + " with a class table, which a template could make" +
                    engine::NearestClass(className, game::View::Class()));
    const std::string root = content + "/Assets/Resources";
    const std::string draft = game::DraftView(*viewClass);
    const std::pair<std::string, std::string> files[] = {{root + "/UI/" + className + ".prefab", draft},
                                                         {root + "/Texts/" + className + ".texts", DraftTexts(draft)}};
    // Both files are checked before either is written, so a refusal leaves nothing half done. A
    // draft without text ids has no texts to write, and then an existing texts file is no
    // obstacle.
    for (const auto& [file, text] : files)
        if (!text.empty() && engine::Files::Exists(file)) return Fail(file + " is there already");
    for (const auto& [file, text] : files) {
        if (text.empty()) continue;
        // The folder has to exist before the file, and the || keeps that order and stops at the
        // first failure.
        if (!engine::Files::MakeFolders(file.substr(0, file.rfind('/'))) || !engine::Files::Write(file, text))
            return Fail(file + " can't be written");
        // Written paths go to standard output, errors to standard error.
        std::puts(file.c_str());
    }
    return 0;
}
