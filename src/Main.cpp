#include "client/Client.h"
#include "client/script/ObjectQuery.h"
#include "client/script/ScriptPlayer.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/NumberParse.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/platform/AddressOpener.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "tables/localize/StringMng.h"

#include <fstream>
#include <iostream>

namespace {

constexpr const char* Usage = R"(client [OPTION]...
  --content FOLDER     built-in content; may be given several times
  --data FOLDER        where settings and downloads are kept, in place of the system's customary folder
  --scene NAME         the scene to start with
  --server ADDRESS     the content server, in place of the one in the build's settings
  --test-server URL    the game server that a development build's tools and own configurations begin with
  --sdk on|off         whether the platform SDK is used, in place of what the build's settings say
  --size 720x1280
  --side left|right    the half of the monitor in which the window opens, in place of the middle
  --language ko        the device's language, which the first start takes
  --pretend-device     a phone's camera and sensors: a drag turns it, the space bar shakes it, tab interrupts its AR
  --script FILE        plays its lines as they come, and ends with them
  --answers FILE       gets a line for each one played: the seconds that the client's clock is ahead of the real one,
                       and " quit" once it has quit.
                       A line that begins with "+" is played in step with whoever writes the script: after each
                       of its frames the answer is "+", and the client waits for an empty line
  --hand-over          the client goes on when the script has ended, in the hands of the player
  --headless           plays the script without a window, as fast as it can
  --pictures FOLDER    the same, and the script's pictures go there
  --help
)";

struct CommandLine {
    game::ClientOptions client;
    std::string language;
    std::string script;
    std::string answers;
    std::string pictures;
    bool isHeadless = false;
    bool handsOver = false;
    bool wantsHelp = false;
};

void ReadSize(const std::string& text, game::ClientOptions& options) {
    const size_t cross = text.find('x');
    const auto width = engine::ParseInt32(text.substr(0, cross));
    const auto height = engine::ParseInt32(cross == std::string::npos ? "" : text.substr(cross + 1));
    if (!width || !height || *width <= 0 || *height <= 0)
        throw engine::Error("A size is written as 720x1280, not as \"" + text + "\"");
    options.width = *width;
    options.height = *height;
}

float ReadSide(const std::string& text) {
    if (text != "left" && text != "right") throw engine::Error("A side is left or right, not \"" + text + "\"");
    return text == "left" ? 0.25f : 0.75f;
}

bool ReadSwitch(const std::string& text) {
    if (text != "on" && text != "off") throw engine::Error("A switch is on or off, not \"" + text + "\"");
    return text == "on";
}

CommandLine Read(int count, char** arguments) {
    CommandLine line;
    line.client.samples = 4;
    for (int index = 1; index < count; ++index) {
        const std::string option = arguments[index];
        const auto value = [&]() -> std::string {
            if (++index == count) throw engine::Error(option + " needs a value; see --help");
            return arguments[index];
        };
        if (option == "--content")
            line.client.contentFolders.push_back(value());
        else if (option == "--data")
            line.client.dataFolder = value();
        else if (option == "--scene")
            line.client.firstScene = value();
        else if (option == "--server")
            line.client.server = value();
        else if (option == "--test-server")
            line.client.testServer = value();
        else if (option == "--sdk")
            line.client.usesSdk = ReadSwitch(value());
        else if (option == "--size")
            ReadSize(value(), line.client);
        else if (option == "--side")
            line.client.middle = ReadSide(value());
        else if (option == "--language")
            line.language = value();
        else if (option == "--script")
            line.script = value();
        else if (option == "--answers")
            line.answers = value();
        else if (option == "--pictures")
            line.pictures = value();
        else if (option == "--pretend-device")
            line.client.hasPretendDevice = true;
        else if (option == "--headless")
            line.isHeadless = true;
        else if (option == "--hand-over")
            line.handsOver = true;
        else if (option == "--help")
            line.wantsHelp = true;
        else
            throw engine::Error("There is no option \"" + option + "\"; see --help");
    }
    return line;
}

void Prepare(CommandLine& line, engine::SystemFacts facts) {
    if (line.client.contentFolders.empty()) throw engine::Error("The client needs its content: give --content FOLDER");
    for (const std::string& folder : line.client.contentFolders)
        if (!engine::Files::List(folder)) throw engine::Error("There is no content folder " + folder);

    if (!line.language.empty()) {
        facts.language = engine::LanguageOfLocale(line.language);
        if (facts.language == engine::SystemLanguage::Unknown)
            throw engine::Error("There is no language \"" + line.language + "\"; write it as en, ja, ko or zh");
    }
#ifdef DEVELOPMENT_BUILD
    facts.isDebugBuild = true;
#endif
    engine::SystemFacts::Use(std::move(facts));

    if (!line.isHeadless && line.pictures.empty()) return;
    if (line.script.empty()) throw engine::Error("Without a window there is nothing to play: give --script FILE");
    if (!line.pictures.empty() && !engine::Files::MakeFolders(line.pictures))
        throw engine::Error("The folder " + line.pictures + " can't be made");
    line.client.drawing = line.pictures.empty() ? engine::Drawing::Nothing : engine::Drawing::Pictures;
    line.client.sound = game::ClientSound::Silent;
}

void ReportFailure(const std::string& place, const std::string& problem, const std::string& pictureFolder) {
    std::cerr << "\n" << place << "\n  " << problem << "\n  open views: " << game::ObjectQuery::OpenViews() << "\n";
    const std::string file =
        (pictureFolder.empty() ? engine::Folders::TemporaryCache() : pictureFolder) + "/failure.png";
    game::ScriptPlayer::WritePicture(file);
    std::cerr << "  picture: " << file << "\n";
}

bool PlayLines(const CommandLine& line, engine::Engine& engine, std::istream& script) {
    const bool isWatched = line.client.drawing == engine::Drawing::EveryFrame;
    game::ScriptPlayer player(engine, isWatched ? game::ScriptPace::RealTime : game::ScriptPace::FlatOut,
                              line.pictures);
    player.FailAtLoggedErrors();
    std::ofstream answers(line.answers);
    std::string text;
    const auto keepInStep = [&] {
        answers << '+' << std::endl;
        script.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    };
    try {
        while (std::getline(script, text)) {
            player.afterFrame = nullptr;
            if (text.starts_with('+')) {
                text.erase(0, 1);
                player.afterFrame = keepInStep;
            }
            player.Play(text);
            answers << engine::Clock::UnscaledNow() - engine::Clock::RealSinceStart()
                    << (engine::Engine::IsQuitting() ? " quit" : "") << std::endl;
        }
        text = "(at the end)";
        player.Finish();
        return true;
    } catch (const engine::Error& error) {
        std::string_view problem = error.what();
        if (problem.starts_with("line 1: ")) problem.remove_prefix(8); // each line is played as a script of its own
        ReportFailure(text, std::string(problem), line.pictures);
        return false;
    }
}

/// Only from here on does a link leave the client: a script starts no browser.
void HandToThePlayer(game::Client& client) {
    engine::AddressOpener::UseTheSystem();
    client.GetEngine().Run();
}

bool PlayScript(const CommandLine& line) {
    std::ifstream script(line.script);
    if (!script) throw engine::Error("The script " + line.script + " can't be read");
    game::StringMng::SetMissingTextsAreErrors(true);
    engine::ErrorWatch errorsAtStartAndEnd;
    {
        game::Client client(line.client);
        if (!PlayLines(line, client.GetEngine(), script)) return false;
        if (line.handsOver) {
            HandToThePlayer(client);
            return true;
        }
    }
    if (const std::vector<std::string> errors = errorsAtStartAndEnd.Take(); !errors.empty())
        throw engine::Error("An error was logged while the client started or ended: " + errors.front());
    return true;
}

} // namespace

int main(int count, char** arguments) {
    try {
        CommandLine line = Read(count, arguments);
        if (line.wantsHelp) {
            std::cout << Usage;
            return 0;
        }
        Prepare(line, engine::SystemFacts::Read(count, arguments));
        if (!line.script.empty()) return PlayScript(line) ? 0 : 1;
        game::Client client(line.client);
        HandToThePlayer(client);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
