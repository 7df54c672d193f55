// Starts the sample's servers and a client that plays against them: by hand, or along a journey.

#include "client/script/ScriptVerbs.h"
#include "engine/base/Error.h"
#include "engine/base/ErrorWatch.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "sample/play/Rival.h"
#include "sample/servers/FolderLock.h"

#include <csignal>
#include <iomanip>
#include <iostream>

namespace {

constexpr const char* Usage = R"(./play [OPTION]...
  (none)               plays the sample in a window, and keeps what was played
  --journey NAME       shows sample/journeys/NAME.journey, from a first start
    --pictures FOLDER  photographs it instead, without a window
    --headless         only checks it, as its test does
  --show DEEP-LINK     writes a picture of that screen, to the folder of --pictures or to build/pictures
  --stage 1010101      begins in that battle, as a new player
  --do LINE            a line of a journey before all else, as "fault common cut by 1000"; may be given several times.
                       Lines for the client are played in the window, and then it is yours
  --development        starts the development build: options first, then buttons, console and tools
  --simulate 1,3-5     fights those plans of simulationTestData.csv without a window, and writes build/simulation/*.csv
  --versus             opens two windows, whose players are friends and can have live matches
  --serve              only runs the servers, and tells the command for a client of your own
  --language ko, --size 720x1560, --scene NAME and the client's other options go to the client.

What a journey says to the client (OBJECT and TEXT: src/client/script/ObjectQuery.h):
)";

struct Options {
    std::string journey;
    std::string link;
    std::string plans;
    std::string stage;
    std::string pictures;
    std::string firstLines;
    std::vector<std::string> forClient;
    bool onlyServes = false;
    bool isVersus = false;
    bool wantsHelp = false;

    bool IsScripted() const { return !journey.empty() || !link.empty() || !plans.empty(); }
    /// Else it goes on from the last run.
    bool BeginsAnew() const { return IsScripted() || !stage.empty(); }
};

Options Read(int count, char** arguments) {
    Options options;
    for (int index = 1; index < count; ++index) {
        const std::string option = arguments[index];
        const auto value = [&]() -> std::string {
            if (++index == count) throw engine::Error(option + " needs a value; see --help");
            return arguments[index];
        };
        if (option == "--journey")
            options.journey = value();
        else if (option == "--show")
            options.link = value();
        else if (option == "--simulate")
            options.plans = value();
        else if (option == "--stage")
            options.stage = value();
        else if (option == "--pictures")
            options.pictures = value();
        else if (option == "--do")
            options.firstLines += value() + "\n";
        else if (option == "--development")
            options.firstLines.insert(0, "build development\n");
        else if (option == "--serve")
            options.onlyServes = true;
        else if (option == "--versus")
            options.isVersus = true;
        else if (option == "--help")
            options.wantsHelp = true;
        else
            options.forClient.push_back(option);
    }
    if (!options.stage.empty()) options.firstLines += "include steps/to-lobby\nstage " + options.stage + "\n";
    if (!options.plans.empty()) options.forClient.emplace_back("--headless");
    if (!options.link.empty() && options.pictures.empty()) options.pictures = "build/pictures";
    if (!options.pictures.empty() && !options.IsScripted())
        throw engine::Error("There is nothing to photograph: give --journey NAME or --show DEEP-LINK");
    return options;
}

/// The first folder of that kind that no other run holds.
std::string TakeFolder(const std::string& kind, std::optional<standin::FolderLock>& lock) {
    for (int number = 1;; ++number) {
        const std::string folder = kind + "-" + std::to_string(number);
        if (lock.emplace(folder).TakeIfFree()) return folder;
    }
}

std::vector<std::string> ClientCommand(const Options& options, const standin::Servers& servers,
                                       const std::string& program, const std::string& dataFolder) {
    std::vector<std::string> command = servers.ClientArguments();
    command.insert(command.begin(), {program, "--data", dataFolder});
    if (options.IsScripted()) command.insert(command.end(), {"--language", "en"});
    if (!options.IsScripted()) command.emplace_back("--hand-over");
    if (!options.pictures.empty()) command.insert(command.end(), {"--pictures", options.pictures});
    command.insert(command.end(), options.forClient.begin(), options.forClient.end());
    return command;
}

void Show(const Options& options, sample::Journey& journey) {
    const std::string views = options.link.substr(0, options.link.find('?'));
    const std::string name = views.substr(views.rfind('/') + 1);
    journey.Play("include steps/to-lobby\nopen \"" + options.link + "\"\npicture " + name + " after 1s", "--show");
    std::cout << options.pictures << "/" << name << ".png\n";
}

void Simulate(const Options& options, sample::Journey& journey) {
    const std::string folder = "build/simulation";
    journey.Play("include steps/to-simulation\nsimulate \"" + options.plans + "\" into " + folder, "--simulate");
    std::cout << "The results are in " << folder << "\n";
}

/// Prints the command, and keeps the servers up until Ctrl-C.
bool Serve(const std::vector<std::string>& command) {
    for (const std::string& word : command)
        std::cout << std::quoted(word) << ' ';
    std::cout << std::endl;
    pause();
    return true;
}

/// Ctrl-C reaches the clients too. They end by themselves, with the servers still there, and this process behind them.
void WaitForClientsAtInterrupt() {
    std::signal(SIGINT, [](int) {});
}

/// The second window's client runs until the first is closed.
bool PlayVersus(const Options& options, standin::Servers& servers, const std::string& program,
                const std::string& runFolder) {
    const auto commandFor = [&](const std::string& account, const char* side) {
        const std::string dataFolder = runFolder + "/" + account;
        if (servers.UserOf(account) == standin::Everybody) servers.PrepareAccount(account, dataFolder);
        std::vector<std::string> command = ClientCommand(options, servers, program, dataFolder);
        command.insert(command.end(), {"--side", side});
        return command;
    };
    const std::vector<std::string> first = commandFor("duelist", "left");
    const std::vector<std::string> second = commandFor("rival", "right");
    servers.Befriend("rival", servers.UserOf("duelist"));
    const sample::ClientProcess other(second, sample::ClientProcess::Hands::Player);
    return sample::ClientProcess(first, sample::ClientProcess::Hands::Player).Finish();
}

std::string RunName(const Options& options) {
    if (!options.journey.empty()) return options.journey;
    if (!options.stage.empty()) return "stage";
    return options.IsScripted() ? "show" : options.isVersus ? "versus" : "player";
}

bool Run(const Options& options, const std::string& buildFolder) {
    if (!options.IsScripted()) WaitForClientsAtInterrupt();
    std::optional<standin::FolderLock> lock;
    const std::string runFolder = TakeFolder(buildFolder + "/runs/" + RunName(options), lock);
    // What a script leaves behind stays to be looked at, until its next run.
    if (options.BeginsAnew())
        for (const auto& entry : std::filesystem::directory_iterator(runFolder))
            std::filesystem::remove_all(entry);

    engine::ErrorWatch serverErrors;
    engine::Folders::Use(engine::Folders::Below(runFolder + "/servers"));
    const engine::Engine engine;
    const auto seed = options.IsScripted() ? std::optional<std::uint64_t>(1) : std::nullopt;
    // Scripts begin where the tutorial has ended, unless they ask for the account "newcomer".
    const char* newPlayers = options.IsScripted() || !options.firstLines.empty() ? "starter" : "newcomer";
    standin::Servers servers({"sample", buildFolder + "/packed", runFolder, seed, newPlayers});
    if (options.isVersus) return PlayVersus(options, servers, buildFolder + "/client", runFolder);
    const std::string dataFolder = runFolder + "/client";
    if (options.IsScripted() || !options.firstLines.empty())
        standin::Servers::OfferPlayerID(options.BeginsAnew() ? "Robin" : "", dataFolder);
    const std::vector<std::string> command = ClientCommand(options, servers, buildFolder + "/client", dataFolder);
    sample::Journey journey(servers, "sample/journeys", command, dataFolder);
    journey.Play(options.firstLines, "--do");

    if (options.onlyServes) return Serve(command);
    if (!options.IsScripted()) {
        const sample::Rival rival(servers, "sample/journeys", command, dataFolder);
        return journey.HandOver();
    }
    servers.StayClearOfMidnight();
    if (!options.plans.empty())
        Simulate(options, journey);
    else if (options.journey.empty())
        Show(options, journey);
    else
        journey.PlayFile(options.journey);
    journey.EndClient();
    if (const std::vector<std::string> errors = serverErrors.Take(); !errors.empty())
        throw engine::Error("The servers have logged an error: " + errors.front());
    return true;
}

} // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Read(count, arguments);
        if (options.wantsHelp) {
            std::cout << Usage << game::DescribeVerbs() << "and about its servers and starts:\n"
                      << sample::Journey::DescribeVerbs();
            return 0;
        }
        return Run(options, std::filesystem::canonical("/proc/self/exe").parent_path()) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
