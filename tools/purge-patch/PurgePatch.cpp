// Clears the CDN's cached copies of a patch's catalogues, for the release scripts. Fails when they may still be there.

#include "client/Client.h"
#include "devtools/studio/release/QZAkamai.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "engine/platform/SystemFacts.h"

#include <iostream>

int main(int count, char** arguments) {
    if (count < 2) {
        std::cerr << "purge_patch SETTINGS -cdnZone ZONE -version VERSION [-android true] [-ios true]\n"
                     "  SETTINGS  the folder with Developer/ToolSettings.json\n";
        return 2;
    }
    engine::Classes::RegisterListed();
    const engine::Engine engine;
    game::RegisterAllAssets();
    engine::Resources::SetFolders({arguments[1]});
    engine::SystemFacts::Use(engine::SystemFacts::Read(count, arguments));
    try {
        return game::QZAkamai::CommandPurge_Patch() ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
