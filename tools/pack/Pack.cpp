// Packs folders of content into asset bundles, after reading all that is in text form. Tables go in packed.

#include "client/Client.h"
#include "engine/content/PackBundles.h"
#include "engine/objects/Engine.h"
#include "tables/TableFile.h"

#include <cstdio>

int main(int argumentCount, char** arguments) {
    if (argumentCount != 4) {
        std::fputs("pack LIST CONTENT OUTPUT\n"
                   "  LIST     says which files go into which bundle: NAME [ \"Assets/Resources/UI/**\", ... ]\n"
                   "  CONTENT  the folder that stands for \"Assets\"\n"
                   "  OUTPUT   the folder that gets a file for each bundle\n",
                   stderr);
        return 2;
    }
    engine::Engine engine;
    game::NameLayers();
    game::RegisterAllClasses();
    game::RegisterAllAssets();
    const auto bundles = engine::PackBundles(arguments[1], arguments[2], arguments[3], game::ShippedTable);
    if (!bundles) return 1;
    for (const engine::PackedBundle& bundle : *bundles)
        std::printf("%s: %zu files\n", bundle.name.c_str(), bundle.paths.size());
    return 0;
}
