#include "client/Client.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberParse.h"
#include "engine/input/InputScript.h"
#include "engine/objects/Engine.h"
#include "engine/platform/SystemFacts.h"

#include <cstdlib>
#include <iostream>
#include <optional>

namespace {

constexpr const char* Usage = R"(client [OPTION VALUE]...
  --content FOLDER   built-in content; may be given several times
  --data FOLDER      where settings and downloads are kept, in place of the system's customary folder
  --scene NAME       the scene to start with
  --server ADDRESS   the content server, in place of the one in the build's settings
  --size WIDTHxHEIGHT
  --script FILE      plays the touches and keys of a script, and ends with it
  --pictures FOLDER  draws without a window; the script's pictures go there
)";

struct CommandLine {
    game::ClientOptions client;
    std::string script;
    std::string pictures;
};

void ReadSize(const std::string& text, game::ClientOptions& options) {
    const size_t cross = text.find('x');
    const auto width = engine::ParseInt32(text.substr(0, cross));
    const auto height = engine::ParseInt32(cross == std::string::npos ? "" : text.substr(cross + 1));
    if (!width || !height || *width <= 0 || *height <= 0)
        throw engine::Error("a size is written as 720x1280, not as \"" + text + "\"");
    options.width = *width;
    options.height = *height;
}

CommandLine Read(int count, char** arguments) {
    CommandLine line;
    line.client.samples = 4;
    for (int index = 1; index < count; index += 2) {
        const std::string option = arguments[index];
        if (index + 1 == count) throw engine::Error("\"" + option + "\" needs a value\n" + Usage);
        const std::string value = arguments[index + 1];
        if (option == "--content")
            line.client.contentFolders.push_back(value);
        else if (option == "--data")
            line.client.dataFolder = value;
        else if (option == "--scene")
            line.client.firstScene = value;
        else if (option == "--server")
            line.client.server = value;
        else if (option == "--size")
            ReadSize(value, line.client);
        else if (option == "--script")
            line.script = value;
        else if (option == "--pictures")
            line.pictures = value;
        else
            throw engine::Error("there is no option \"" + option + "\"\n" + Usage);
    }
    return line;
}

bool HasDisplay() {
    return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
}

int Run(CommandLine line) {
    if (!line.pictures.empty()) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        line.client.sound = game::ClientSound::Silent;
        if (!engine::Files::MakeFolders(line.pictures))
            throw engine::Error("the folder " + line.pictures + " can't be made");
    } else if (!HasDisplay()) {
        throw engine::Error("There is no display to open a window on. `./play --pictures FOLDER` runs the client "
                            "without one and writes pictures of what it shows.");
    }

    game::Client client(line.client);
    std::optional<engine::InputScript> script;
    if (!line.script.empty()) {
        const auto text = engine::Files::Read(line.script);
        if (!text) throw engine::Error("the script " + line.script + " can't be read");
        script.emplace(*text, line.pictures.empty() ? "." : line.pictures);
        script->Play();
        client.GetEngine().Join(engine::FramePoint::FrameEnd, [&script] {
            if (script->IsDone()) engine::Engine::Quit();
        });
    }
    client.GetEngine().Run();
    return 0;
}

} // namespace

int main(int count, char** arguments) {
    try {
        engine::SystemFacts facts = engine::SystemFacts::Read(count, arguments);
#ifdef DEVELOPMENT_BUILD
        facts.isDebugBuild = true;
#endif
        engine::SystemFacts::Use(std::move(facts));
        return Run(Read(count, arguments));
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
