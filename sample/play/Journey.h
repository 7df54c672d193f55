/// Plays a journey: its lines about servers and starts here, all others in the client, which starts at the first one.
///
/// A line that begins with "rival" is for a second client. Once they are "in step", the clocks of both stay together,
/// however busy the machine is.
#pragma once

#include "core/log/WebLogServer.h"
#include "sample/play/ClientProcess.h"
#include "sample/servers/HeldPort.h"
#include "sample/servers/Servers.h"

namespace engine {
class LineWords;
}

namespace sample {

class Journey {
public:
    /// `folder` holds the journeys. The client's command names the data folder too.
    Journey(standin::Servers& servers, std::string folder, std::vector<std::string> clientCommand,
            std::string dataFolder);

    // These raise an Error that names file and line.

    void PlayFile(const std::string& name);
    void Play(std::string_view script, const std::string& file);
    void EndClient();
    /// Leaves the client to the player, where the lines have brought it or else from its start. False if it ends badly.
    bool HandOver();

    /// From now on frames come no faster than they would in a window. `atEachFrame` may raise an Error.
    void KeepRealTime(std::function<void()> atEachFrame) { m_atEachRealFrame = std::move(atEachFrame); }

    static std::string RivalsFolder(const std::string& dataFolder) { return dataFolder + "-rival"; }
    /// A line for each of its own verbs.
    static std::string DescribeVerbs();

private:
    struct Verb;
    static const Verb Verbs[];

    struct Seat {
        std::vector<std::string> command;
        std::string dataFolder;
        std::string account = {}; ///< if it was prepared
        std::optional<ClientProcess> client = {};

        /// The device's, in which the client starts.
        const std::string& StartLanguage() const {
            return *std::prev(std::ranges::find(command.rbegin(), command.rend(), "--language"));
        }
    };

    void PlayLine(const std::string& line, int number);
    void PlayInClient(const std::string& line);
    void PlayAt(Seat& seat, const std::string& line, const std::function<void()>& atEachFrame);
    void AwaitRealFrame();
    /// In the midst of that line of the player's client, or after it if it is shorter than those frames.
    void KillDuring(const std::string& line, int frames);
    static void EndClient(Seat& seat);
    /// None when nobody listens.
    std::optional<std::string> AskConsole(const std::string& command);
    void SetClientOption(const char* option, std::string value);

    void Include(engine::LineWords& words);
    void Language(engine::LineWords& words);
    void Screen(engine::LineWords& words);
    void Build(engine::LineWords& words);
    void Sdk(engine::LineWords& words);
    void NewPlayers(engine::LineWords& words);
    void NewDevice(engine::LineWords& words);
    void Account(engine::LineWords& words);
    void Restart(engine::LineWords& words);
    void Kill(engine::LineWords& words);
    void StopServer(engine::LineWords& words);
    void StartServer(engine::LineWords& words);
    void Clock(engine::LineWords& words);
    void Announce(engine::LineWords& words);
    void Fault(engine::LineWords& words);
    void Damage(engine::LineWords& words);
    void Shake(engine::LineWords& words);
    void Mend(engine::LineWords& words);
    void TypePort(engine::LineWords& words);
    void Console(engine::LineWords& words);
    void ExpectNoConsole(engine::LineWords& words);
    void KeepInStep(engine::LineWords& words);
    void Befriend(engine::LineWords& words);
    void ExpectAgreement(engine::LineWords& words);

    standin::Servers& m_servers;
    std::string m_folder;
    Seat m_player;
    Seat m_rival;
    Seat* m_seat = &m_player; // whom the present line is for
    bool m_isInStep = false;
    std::optional<standin::HeldPort> m_consolePort; ///< Where the client listens for commands, if not as usual.
    std::function<void()> m_atEachRealFrame;
    std::chrono::steady_clock::time_point m_lastFrame;
    std::int64_t m_secondsCaughtUp = 0; // by the servers' clock, of those that the player's is ahead
};

} // namespace sample
