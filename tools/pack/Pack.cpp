// Packs folders of content into asset bundles, after reading all that is in text form. Tables go in packed.

#include "client/Client.h"
#include "devtools/packing/ContentCheck.h"
#include "devtools/packing/JoinedContent.h"
#include "engine/content/Resources.h"
#include "engine/content/bundles/PackBundles.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "tables/TableFile.h"

#include <cstdio>

int main(int argumentCount, char** arguments) {
    if (argumentCount != 4) {
        std::fputs("pack LIST CONTENT OUTPUT\n"
                   "  LIST     says which files go into which bundle: NAME [ \"Assets/Resources/UI/**\", ... ]\n"
                   "  CONTENT  the folder with \"Assets\" and \"Resources\"\n"
                   "  OUTPUT   the folder that gets a file for each bundle, and the joined files of \"built-in\"\n",
                   stderr);
        return 2;
    }
    engine::Engine engine;
    engine::Folders::Use(engine::Folders::Below(std::string(arguments[3]) + "/settings")); // they say where fonts lie
    game::NameLayers();
    engine::Classes::RegisterListed();
    game::RegisterAllAssets();
    const auto content = std::make_shared<game::JoinedContent>(arguments[2], game::JoinedContent::Half::Downloaded);
    const auto builtIn = std::make_shared<game::JoinedContent>(arguments[2], game::JoinedContent::Half::BuiltIn);
    // Templates also name sprites that join a built-in atlas.
    const std::string joined = std::string(arguments[3]) + "/built-in";
    if (const auto written = builtIn->WriteJoinedFiles(joined); !written) {
        std::fprintf(stderr, "%s\n", written.error().message.c_str());
        return 1;
    }
    engine::Resources::SetFolders({joined, std::string(arguments[2]) + "/Resources"});
    const bool isBuiltInWhole = engine::VerifyContent(builtIn, game::ShippedTable) && builtIn->isWhole();
    const auto bundles = engine::PackBundles(arguments[1], content, arguments[3], game::ShippedTable);
    if (!bundles || !content->isWhole() || !isBuiltInWhole) return 1;
    game::CheckContent(arguments[2], *content, *builtIn);
    for (const engine::PackedBundle& bundle : *bundles)
        std::printf("%s: %zu files\n", bundle.name.c_str(), bundle.paths.size());
    return 0;
}
