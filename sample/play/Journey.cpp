#include "sample/play/Journey.h"

#include "assets/Util.h"
#include "client/script/ScriptPlayer.h"
#include "core/text/StringExtension.h"
#include "engine/base/Files.h"
#include "engine/base/LineWords.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Random.h"
#include "engine/base/Saturate.h"
#include "engine/platform/Settings.h"

#include <filesystem>
#include <thread>

#include <poll.h>
#include <sys/wait.h>

namespace sample {

using engine::LineWords;

struct Journey::Verb {
    std::string_view name;
    std::string_view usage;
    void (Journey::*play)(LineWords&);
};

const Journey::Verb Journey::Verbs[] = {
    {"include", "NAME: the lines of another file, as steps/to-lobby", &Journey::Include},
    {"language", "ko: the device's, before the client starts; else en", &Journey::Language},
    {"screen", "720x1560: before the client starts", &Journey::Screen},
    {"build", "development or player: which client starts next; else the player's", &Journey::Build},
    {"new players", "NAME: the account that they begin as; else \"starter\"", &Journey::NewPlayers},
    {"new device", ": the player has yet to agree to the terms and to read the webtoon; before the client starts",
     &Journey::NewDevice},
    {"sdk", "on or off: whether the platform SDK is used, before the client starts", &Journey::Sdk},
    {"account", "NAME: a prepared one, before the client starts", &Journey::Account},
    {"restart", "[all]: ends the client, and with \"all\" the servers; they start again on their data",
     &Journey::Restart},
    {"kill", ": ends the client without a warning; it starts again on its data", &Journey::Kill},
    {"stop", "SERVER", &Journey::StopServer},
    {"start", "SERVER", &Journey::StartServer},
    {"clock", "+90s, +15m, +2h or +1d: moves the servers' clock, for later runs too", &Journey::Clock},
    {"announce", "en-us TEXT [ko TEXT]...: a notice of the operators", &Journey::Announce},
    {"fault", "OF KIND [by AMOUNT] [times 1]: see sample/servers/Servers.h", &Journey::Fault},
    {"damage", "BUNDLE: flips a bit in the file that the client has downloaded", &Journey::Damage},
    {"shake",
     "ROUNDS [seed 1] [avoiding OBJECT]...: a monkey's 50 moves each, while this and that fails; then it goes home",
     &Journey::Shake},
    {"mend", ": ends all faults", &Journey::Mend},
    {"type port", ": a free one, into the field that was touched; the next two ask there", &Journey::TypePort},
    {"console", "COMMAND ANSWER: curl sends it to the developers' console, and the answer holds that text",
     &Journey::Console},
    {"expect no console", "", &Journey::ExpectNoConsole},
    {"in step", ": from now on the client that has no line gets a frame for each frame of the other",
     &Journey::KeepInStep},
    {"befriend", ": the prepared accounts of the player and the rival become friends", &Journey::Befriend},
    {"expect agreement", ": both have seen the same winner of their live match, and the same units fall",
     &Journey::ExpectAgreement},
};

Journey::Journey(standin::Servers& servers, std::string folder, std::vector<std::string> clientCommand,
                 std::string dataFolder)
    : m_servers(servers),
      m_folder(std::move(folder)),
      m_player{clientCommand, dataFolder},
      m_rival{std::move(clientCommand), RivalsFolder(dataFolder)} {
    std::erase(m_rival.command, "--hand-over");
    m_rival.command.insert(m_rival.command.end(), {"--data", m_rival.dataFolder, "--headless"});
}

std::string Journey::DescribeVerbs() {
    std::string text = "  rival LINE: for a second client, which has no window\n"
                       "  if en LINE: only when the client speaks that language, for wordings that have no key\n";
    for (const Verb& verb : Verbs)
        text += engine::Format("  {0} {1}\n", verb.name, verb.usage);
    return text;
}

void Journey::PlayFile(const std::string& name) {
    const std::string file = m_folder + "/" + name + ".journey";
    const engine::FileResult<std::string> script = engine::Files::Read(file);
    if (!script) throw engine::Error("There is no journey " + file);
    Play(*script, file);
}

void Journey::Play(std::string_view script, const std::string& file) {
    int number = 0;
    for (const std::string_view line : game::StringExtension::Split(script, '\n')) {
        try {
            PlayLine(std::string(line), ++number);
        } catch (const engine::Error& error) {
            throw engine::Error(engine::Format("{0}\n  in {1}:{2}: {3}", error.what(), file, number, line));
        }
    }
}

void Journey::PlayLine(const std::string& line, int number) {
    LineWords words(line, number);
    if (words.IsEmpty()) return;
    if (constexpr std::string_view forRival = "rival "; line.starts_with(forRival)) {
        Seat* const before = std::exchange(m_seat, &m_rival);
        PlayLine(line.substr(forRival.size()), number);
        m_seat = before;
        return;
    }
    if (words.Take("if")) {
        const std::string language = words.Word("the language");
        if (language == m_seat->StartLanguage()) PlayLine(line.substr(line.find(language) + language.size()), number);
        return;
    }
    for (const Verb& verb : Verbs) {
        if (!words.TakePhrase(verb.name)) continue;
        (this->*verb.play)(words);
        words.End();
        return;
    }
    PlayInClient(line);
}

void Journey::PlayInClient(const std::string& line) {
    if (!m_seat->client) {
        m_seat->client.emplace(m_seat->command, ClientProcess::Hands::Script);
        if (m_seat == &m_player) m_secondsCaughtUp = 0;
    }
    Seat& other = m_seat == &m_player ? m_rival : m_player;
    const bool isInStep = m_isInStep && other.client;
    if (!isInStep && !m_atEachRealFrame) return PlayAt(*m_seat, line, nullptr);
    PlayAt(*m_seat, line, [&] {
        if (isInStep) PlayAt(other, engine::Format("wait {0}s", game::ScriptPlayer::FrameSeconds), nullptr);
        if (m_atEachRealFrame) m_atEachRealFrame();
        // The relay's delay is in real time, and must be no longer by the clients' clocks.
        if (m_atEachRealFrame || m_servers.IsRelayDelayed()) AwaitRealFrame();
    });
}

void Journey::PlayAt(Seat& seat, const std::string& line, const std::function<void()>& atEachFrame) {
    const std::optional<double> ahead = seat.client->Play(line, atEachFrame);
    if (!ahead) {
        seat.client->Finish();
        throw engine::Error(&seat == &m_rival ? "The journey has failed in the rival's client"
                                              : "The journey has failed");
    }
    if (&seat != &m_player) return;
    // The time that a client running flat out has gained passes for the servers too.
    const std::int64_t gained = std::max<std::int64_t>(engine::ToInt64(*ahead) - m_secondsCaughtUp, 0);
    m_servers.MoveClock(gained);
    m_secondsCaughtUp += gained;
}

void Journey::AwaitRealFrame() {
    std::this_thread::sleep_until(m_lastFrame + std::chrono::duration<double>(game::ScriptPlayer::FrameSeconds));
    m_lastFrame = std::chrono::steady_clock::now();
}

void Journey::EndClient() {
    EndClient(m_player);
    EndClient(m_rival);
}

void Journey::EndClient(Seat& seat) {
    const bool isWell = !seat.client || seat.client->Finish();
    seat.client.reset();
    if (!isWell) throw engine::Error("The client has ended badly");
}

bool Journey::HandOver() {
    m_rival.client.reset();
    if (m_player.client) return m_player.client->Finish();
    return ClientProcess(m_player.command, ClientProcess::Hands::Player).Finish();
}

void Journey::SetClientOption(const char* option, std::string value) {
    if (m_seat->client) throw engine::Error("The client runs already");
    m_seat->command.insert(m_seat->command.end(), {option, std::move(value)});
}

void Journey::Include(LineWords& words) {
    PlayFile(words.Word("the name"));
}

void Journey::Language(LineWords& words) {
    SetClientOption("--language", words.Word("the language"));
}

void Journey::Screen(LineWords& words) {
    SetClientOption("--size", words.Word("the size"));
}

void Journey::Build(LineWords& words) {
    const bool isDevelopment = words.Take("development");
    if (!isDevelopment && !words.Take("player")) words.Fail("a build is development or player");
    SetClientOption("--test-server", m_servers.GameAddress());
    if (isDevelopment) m_servers.AdmitWithoutSdk(true); // a developer may choose either road
    std::string& program = m_seat->command.front();
    program = std::filesystem::path(program).replace_filename(isDevelopment ? "development_client" : "client");

    // Players don't get the keys of the developers' tools.
    const auto toolFolder = std::ranges::find(m_seat->command, m_servers.ToolFolder());
    if (toolFolder != m_seat->command.end()) m_seat->command.erase(toolFolder - 1, toolFolder + 1);
    if (isDevelopment) SetClientOption("--content", m_servers.ToolFolder());
}

void Journey::NewPlayers(LineWords& words) {
    m_servers.SetNewPlayers(words.Word("the account"));
}

void Journey::NewDevice(LineWords&) {
    if (m_seat->client) throw engine::Error("The client runs already");
    standin::Servers::ChangeDevice(m_seat->dataFolder, engine::Settings::DeleteAll);
}

void Journey::Sdk(LineWords& words) {
    const std::string use = words.Word("on or off");
    SetClientOption("--sdk", use);
    m_servers.AdmitWithoutSdk(use == "off");
}

void Journey::Account(LineWords& words) {
    if (m_seat->client) throw engine::Error("The client runs already");
    m_seat->account = words.Word("the account");
    m_servers.PrepareAccount(m_seat->account, m_seat->dataFolder);
}

void Journey::Restart(LineWords& words) {
    EndClient(*m_seat);
    if (!words.Take("all")) return;
    m_servers.Stop();
    m_servers.Start();
}

void Journey::Kill(LineWords&) {
    m_seat->client.reset();
}

void Journey::StopServer(LineWords& words) {
    m_servers.Stop(words.Word("the server"));
}

void Journey::StartServer(LineWords& words) {
    m_servers.Start(words.Word("the server"));
}

void Journey::Clock(LineWords& words) {
    m_servers.MoveClock(engine::ToInt64(words.Seconds("the time")));
}

void Journey::Announce(LineWords& words) {
    standin::Notice notice;
    while (!words.IsEmpty()) {
        std::string locale = words.Word("the language");
        notice.emplace_back(std::move(locale), words.Word("the text"));
    }
    m_servers.Announce(notice);
}

void Journey::Fault(LineWords& words) {
    const std::string of = words.Word("what fails");
    const std::string kind = words.Word("the kind of fault");
    const int amount = words.Take("by") ? engine::ToInt32(words.Number("the amount")) : 0;
    const int times = words.Take("times") ? engine::ToInt32(words.Number("how often")) : standin::Fault::Always;
    if (!m_servers.SetFault(of, kind, static_cast<std::size_t>(amount), times))
        words.Fail("no server knows the fault \"" + kind + "\" of \"" + of + "\"");
}

void Journey::Damage(LineWords& words) {
    const std::string bundle = words.Word("the bundle");
    std::vector<std::string> files;
    game::Util::CollectFiles(m_seat->dataFolder, files, "bundle");
    const auto file = std::ranges::find(files, bundle, [](std::string_view path) {
        const std::string_view name = path.substr(path.rfind('/') + 1);
        return name.substr(0, name.rfind('-')); // its hash follows
    });
    if (file == files.end()) words.Fail("the client has no bundle \"" + bundle + "\"");
    engine::FileResult<std::string> bytes = engine::Files::Read(*file);
    if (!bytes || bytes->empty()) words.Fail(*file + " can't be read");
    bytes->back() ^= 1;
    if (!engine::Files::Write(*file, *bytes)) words.Fail(*file + " can't be written");
}

void Journey::Shake(LineWords& words) {
    // "monkey" stands for a few moves in the middle of the trouble.
    static constexpr std::string_view Troubles[] = {"fault * refuse times 3",
                                                    "fault * 500 times 1",
                                                    "fault * cut by 10 times 1",
                                                    "fault * garble times 1",
                                                    "fault * E0000002 times 1",
                                                    "fault * lost-session times 1",
                                                    "stop game\nmonkey\nstart game",
                                                    "stop chat\nstop relay\nmonkey\nstart relay\nstart chat",
                                                    "clock +7h",
                                                    "minimise",
                                                    "reset",
                                                    "restart all",
                                                    "kill"};
    constexpr auto TroubleCount = static_cast<std::int32_t>(std::size(Troubles));
    const int rounds = engine::ToInt32(words.Number("the rounds"));
    engine::Random random(words.Take("seed") ? engine::ToInt32(words.Number("the seed")) : 1);
    std::string avoided;
    while (words.Take("avoiding"))
        avoided += " avoiding " + words.Word("the object");
    const auto moves = [&](int count) {
        return engine::Format("monkey {0} seed {1}{2}", count, random.Range(0, 1'000'000), avoided);
    };
    const auto play = [&](const std::string& line) {
        PlayInClient(line);
        const bool hasQuit = m_player.client->HasQuit();
        if (hasQuit) EndClient(m_player);
        return !hasQuit;
    };
    const auto monkey = [&](int count) { play(moves(count) + " and stay"); };

    for (int round = 1; round <= rounds; ++round) {
        const std::string_view trouble = random.Range(0, 2) == 0 ? Troubles[random.Range(0, TroubleCount)] : "";
        try {
            monkey(1); // the client runs, whatever the last round has done to it
            for (const std::string_view line : game::StringExtension::Split(trouble, '\n')) {
                if (line == "monkey")
                    monkey(8);
                else if (line == "kill")
                    KillDuring(moves(8) + " and stay", random.Range(0, 200));
                else
                    PlayLine(std::string(line), round);
            }
            monkey(49);
        } catch (const engine::Error& error) {
            throw engine::Error(engine::Format("{0}\n  in round {1}, after \"{2}\"", error.what(), round, trouble));
        }
        m_servers.ClearFaults();
    }
    while (!play(moves(0))) // home, unless it quits on its way there
        continue;
}

void Journey::KillDuring(const std::string& line, int frames) {
    struct Death {};
    try {
        PlayAt(m_player, line, [&] {
            if (frames-- == 0) throw Death();
        });
    } catch (const Death&) {
    }
    m_player.client.reset();
}

void Journey::Mend(LineWords&) {
    m_servers.ClearFaults();
}

void Journey::TypePort(LineWords&) {
    if (!m_consolePort) m_consolePort.emplace();
    PlayInClient(engine::Format("type {0}", m_consolePort->Number()));
}

std::optional<std::string> Journey::AskConsole(const std::string& command) {
    // The command goes by a file, so that the shell sees nothing of it.
    const std::string file = m_seat->dataFolder + "/console-command";
    if (!engine::Files::Write(file, command)) throw engine::Error(file + " can't be written");
    setenv("CONSOLE_COMMAND", file.c_str(), 1);
    const std::string curl = engine::Format(
        "curl --silent --noproxy '*' --max-time 30 --data-binary @\"$CONSOLE_COMMAND\" http://127.0.0.1:{0}",
        m_consolePort ? m_consolePort->Number() : game::WebLogServer::DefaultPort);
    FILE* const output = popen(curl.c_str(), "r");
    if (!output) throw engine::Error("curl can't be started");
    // The client carries commands out in its frames.
    for (pollfd answer{fileno(output), POLLIN, 0}; poll(&answer, 1, 20) == 0;)
        PlayInClient("wait 0.1s");
    std::string answer;
    for (int character = 0; (character = fgetc(output)) != EOF;)
        answer += static_cast<char>(character);
    constexpr int NobodyListens = 7;
    const int status = pclose(output);
    if (WEXITSTATUS(status) == NobodyListens) return std::nullopt;
    if (status != 0) throw engine::Error(engine::Format("curl has ended with {0}", WEXITSTATUS(status)));
    return answer;
}

void Journey::Console(LineWords& words) {
    const std::optional<std::string> answer = AskConsole(words.Word("the command"));
    if (!answer) words.Fail("no console listens");
    if (answer->find(words.Word("the answer")) == std::string::npos) words.Fail("the console answers: " + *answer);
}

void Journey::ExpectNoConsole(LineWords& words) {
    if (AskConsole("help")) words.Fail("a console listens");
}

void Journey::KeepInStep(LineWords&) {
    m_isInStep = true;
}

void Journey::Befriend(LineWords&) {
    m_servers.Befriend(m_rival.account, m_servers.UserOf(m_player.account));
}

void Journey::ExpectAgreement(LineWords& words) {
    if (const std::string difference = m_servers.FindDisagreement(m_player.account); !difference.empty())
        words.Fail(difference);
}

} // namespace sample
