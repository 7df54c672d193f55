#include "sample/play/Journey.h"

#include "assets/Util.h"
#include "core/util/StringExtension.h"
#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Saturate.h"
#include "engine/draw/LineWords.h"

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
    {"account", "NAME: a prepared one, before the client starts", &Journey::Account},
    {"restart", "[all]: ends the client, and with \"all\" the servers; they start again on their data",
     &Journey::Restart},
    {"kill", ": ends the client without a warning; it starts again on its data", &Journey::Kill},
    {"stop", "SERVER", &Journey::StopServer},
    {"start", "SERVER", &Journey::StartServer},
    {"clock", "+90s, +15m, +2h or +1d: moves the servers' clock", &Journey::Clock},
    {"announce", "en-us TEXT [ko-kr TEXT]...: a notice of the operators", &Journey::Announce},
    {"fault", "OF KIND [by AMOUNT] [times 1]: see sample/servers/Servers.h", &Journey::Fault},
    {"damage", "BUNDLE: flips a bit in the file that the client has downloaded", &Journey::Damage},
    {"mend", ": ends all faults", &Journey::Mend},
};

Journey::Journey(standin::Servers& servers, std::string folder, std::vector<std::string> clientCommand,
                 std::string dataFolder)
    : m_servers(servers),
      m_folder(std::move(folder)),
      m_clientCommand(std::move(clientCommand)),
      m_dataFolder(std::move(dataFolder)) {}

std::string Journey::DescribeVerbs() {
    std::string text;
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
    for (const Verb& verb : Verbs) {
        if (!words.TakePhrase(verb.name)) continue;
        (this->*verb.play)(words);
        words.End();
        return;
    }
    PlayInClient(line);
}

void Journey::PlayInClient(const std::string& line) {
    if (!m_client) {
        m_client.emplace(m_clientCommand, ClientProcess::Hands::Script);
        m_secondsCaughtUp = 0;
    }
    const std::optional<double> ahead = m_client->Play(line);
    if (!ahead) {
        m_client->Finish();
        throw engine::Error("The journey has failed");
    }
    // The time that a client running flat out has gained passes for the servers too.
    const std::int64_t gained = std::max<std::int64_t>(engine::ToInt64(*ahead) - m_secondsCaughtUp, 0);
    m_servers.MoveClock(gained);
    m_secondsCaughtUp += gained;
}

void Journey::EndClient() {
    const bool isWell = !m_client || m_client->Finish();
    m_client.reset();
    if (!isWell) throw engine::Error("The client has ended badly");
}

bool Journey::HandOver() {
    return m_client ? m_client->Finish() : ClientProcess(m_clientCommand, ClientProcess::Hands::Player).Finish();
}

void Journey::SetClientOption(const char* option, std::string value) {
    if (m_client) throw engine::Error("The client runs already");
    m_clientCommand.insert(m_clientCommand.end(), {option, std::move(value)});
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

void Journey::Account(LineWords& words) {
    if (m_client) throw engine::Error("The client runs already");
    m_servers.PrepareAccount(words.Word("the account"), m_dataFolder);
}

void Journey::Restart(LineWords& words) {
    EndClient();
    if (!words.Take("all")) return;
    m_servers.Stop();
    m_servers.Start();
}

void Journey::Kill(LineWords&) {
    m_client.reset();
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
    game::Util::CollectFiles(m_dataFolder, files, "bundle");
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

void Journey::Mend(LineWords&) {
    m_servers.ClearFaults();
}

} // namespace sample
