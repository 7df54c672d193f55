// Publishes the sample's content and serves it until it is killed.

#include "engine/base/NumberParse.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "sample/servers/ContentServer.h"
#include "sample/servers/PublishedContent.h"

#include <cstdio>
#include <iostream>
#include <optional>

#include <unistd.h>

namespace {

constexpr const char* Usage =
    "content_server [--port 8090] [--sample sample] [--folder build/cdn] [--ship FOLDER] [--fault OF KIND [BYTES]]...\n"
    "  --port    0 takes a free one, which the first line of the output tells\n"
    "  --sample  the folder with \"content\" and \"cdn\"\n"
    "  --folder  what is served; made anew when the content has changed\n"
    "  --ship    gets the bundles that a client has from the start\n"
    "  --fault   a path or a bundle, and 404, 500, cut, stall, slow, refuse or damage. \"/control\" switches them "
    "too\n"
    "            /dev/zoneConfig_android.json also knows maintenance, update and recommend\n";

// Kept as it was typed; whether the fault and its target exist is only found out by SetFault, once
// the content is there.
struct FaultWish {
    std::string of;
    std::string kind;
    int bytes = 0;
};

struct Options {
    int port = 8090;
    standin::ContentPlaces places{.sampleFolder = "sample", .servedFolder = "build/cdn"};
    std::vector<FaultWish> faults;
};

// Each option needs at least one value. An unknown option, a missing value or a port that is no
// number gives nullopt, and main then prints the usage.
std::optional<Options> ReadOptions(std::vector<std::string> words) {
    Options options;
    // Also guards the index, so it must be asked before each further word is taken. A word that
    // starts with "--" is never a value.
    const auto isValue = [&](std::size_t place) { return place < words.size() && !words[place].starts_with("--"); };
    for (std::size_t place = 0; place < words.size();) {
        const std::string option = words[place++];
        if (!isValue(place)) return std::nullopt;
        const std::string value = words[place++];
        if (option == "--port") {
            const std::optional<int> port = engine::ParseInt32(value);
            if (!port) return std::nullopt;
            options.port = *port;
        } else if (option == "--sample") {
            options.places.sampleFolder = value;
        } else if (option == "--folder") {
            options.places.servedFolder = value;
        } else if (option == "--ship") {
            options.places.shippedFolder = value;
        } else if (option == "--fault" && isValue(place)) {
            // "--fault tables cut 1000" fills all three fields. In "--fault tables cut --port 0"
            // the next word is an option, so bytes stays 0. With a single value the branch isn't
            // entered, and the usage is shown.
            options.faults.push_back({value, words[place++]});
            if (isValue(place)) options.faults.back().bytes = engine::ParseInt32(words[place++]).value_or(0);
        } else {
            return std::nullopt;
        }
    }
    return options;
}

} // namespace

int main(int argumentCount, char** arguments) {
    std::optional<Options> options = ReadOptions({arguments + 1, arguments + argumentCount});
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    try {
        // The server comes before the content because publishing needs the address, and with port
        // 0 that is only known once a port has been taken.
        standin::ContentServer server(options->places.servedFolder, options->port);
        options->places.address = server.server().Url("");
        engine::Folders::Use(engine::Folders::Below(options->places.servedFolder + "/work"));
        {
            // The engine is needed for publishing only; the braces end it before the serving
            // begins.
            engine::Engine engine;
            if (!standin::PublishContent(options->places)) return 1;
        }
        // Has to follow the publishing, since bundles are looked up among the served files and
        // "damage" reads one. A wish that can't be met is reported, and the serving goes on
        // without it.
        for (const FaultWish& fault : options->faults)
            if (!server.SetFault(fault.of, fault.kind, static_cast<std::size_t>(fault.bytes)))
                std::cerr << "There is no fault \"" << fault.kind << "\" of \"" << fault.of << "\"\n";
        // endl flushes, so a program that reads this output through a pipe gets the address at
        // once.
        std::cout << "Serving " << options->places.servedFolder << " at " << options->places.address << std::endl;
        // pause returns after a signal that was handled, hence the loop. The server answers on
        // threads of its own meanwhile.
        for (;;)
            pause();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
