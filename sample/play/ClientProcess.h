/// The client's own program as a child of this one. Its managers last for a process, so a restart is a new process.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include <sys/types.h>

namespace sample {

class ClientProcess {
public:
    enum class Hands { Player, Script };

    /// The command is the program and its arguments.
    ClientProcess(std::vector<std::string> command, Hands hands);
    /// A client that still runs is asked to end if it is a player's. A script's is killed, as a phone may.
    ~ClientProcess();
    ClientProcess(const ClientProcess&) = delete;
    ClientProcess& operator=(const ClientProcess&) = delete;

    /// Returns when the line is played, with the seconds that the client's clock is ahead of the real one. None if the
    /// client has failed; it has then said why. With `atEachFrame`, the client is never more than a frame ahead of
    /// those calls.
    std::optional<double> Play(const std::string& line, const std::function<void()>& atEachFrame = nullptr);
    /// By itself, in the last line: it plays no more.
    bool HasQuit() const { return m_hasQuit; }
    /// Ends the script, and waits for the client's end. True if all went well.
    bool Finish();

private:
    std::optional<std::string> ReadAnswer() const;

    const int m_lastSignal;
    pid_t m_process = 0;
    int m_lines = -1;
    int m_answers = -1;
    bool m_hasQuit = false;
};

} // namespace sample
