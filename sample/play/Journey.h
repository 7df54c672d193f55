/// Plays a journey: its lines about servers and starts here, all others in the client, which starts at the first one.
#pragma once

#include "sample/play/ClientProcess.h"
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

    /// A line for each of its own verbs.
    static std::string DescribeVerbs();

private:
    struct Verb;
    static const Verb Verbs[];

    void PlayLine(const std::string& line, int number);
    void PlayInClient(const std::string& line);
    void SetClientOption(const char* option, std::string value);

    void Include(engine::LineWords& words);
    void Language(engine::LineWords& words);
    void Screen(engine::LineWords& words);
    void Account(engine::LineWords& words);
    void Restart(engine::LineWords& words);
    void Kill(engine::LineWords& words);
    void StopServer(engine::LineWords& words);
    void StartServer(engine::LineWords& words);
    void Clock(engine::LineWords& words);
    void Announce(engine::LineWords& words);
    void Fault(engine::LineWords& words);
    void Damage(engine::LineWords& words);
    void Mend(engine::LineWords& words);

    standin::Servers& m_servers;
    std::string m_folder;
    std::vector<std::string> m_clientCommand;
    std::string m_dataFolder;
    std::optional<ClientProcess> m_client;
    std::int64_t m_secondsCaughtUp = 0; // by the servers' clock, of those that this client's is ahead
};

} // namespace sample
