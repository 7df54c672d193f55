#include "sample/play/ClientProcess.h"

#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"

#include <csignal>
#include <utility>

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace sample {

ClientProcess::ClientProcess(std::vector<std::string> command, Hands hands)
    : m_lastSignal(hands == Hands::Player ? SIGTERM : SIGKILL) {
    int lines[2];
    int answers[2];
    if (pipe2(lines, O_CLOEXEC) != 0 || pipe2(answers, O_CLOEXEC) != 0) throw engine::Error("no pipe can be made");
    m_lines = lines[1];
    m_answers = answers[0];
    if (hands == Hands::Script)
        command.insert(command.end(), {"--script", "/dev/fd/" + std::to_string(lines[0]), "--answers",
                                       "/dev/fd/" + std::to_string(answers[1])});
    std::vector<char*> arguments;
    for (std::string& word : command)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);
    if (access(arguments[0], X_OK) != 0) throw engine::Error("there is no program " + command[0]);

    std::signal(SIGPIPE, SIG_IGN); // a client that has died is told by its missing answer
    m_process = fork();
    if (m_process == 0) {
        prctl(PR_SET_PDEATHSIG, m_lastSignal);
        fcntl(lines[0], F_SETFD, 0);
        fcntl(answers[1], F_SETFD, 0);
        execv(arguments[0], arguments.data());
        _exit(127);
    }
    close(lines[0]);
    close(answers[1]);
    if (m_process < 0) throw engine::Error("the client can't be started");
}

ClientProcess::~ClientProcess() {
    if (m_process > 0) {
        kill(m_process, m_lastSignal);
        Finish();
    }
    close(m_answers);
}

std::optional<double> ClientProcess::Play(const std::string& line, const std::function<void()>& atEachFrame) {
    if (dprintf(m_lines, "%s%s\n", atEachFrame ? "+" : "", line.c_str()) < 0) return std::nullopt;
    std::optional<std::string> answer = ReadAnswer();
    for (; answer == "+"; answer = ReadAnswer()) {
        if (dprintf(m_lines, "\n") < 0) return std::nullopt;
        atEachFrame();
    }
    if (!answer) return std::nullopt;
    m_hasQuit = answer->ends_with(" quit");
    return engine::ParseDouble(answer->substr(0, answer->find(' ')));
}

std::optional<std::string> ClientProcess::ReadAnswer() const {
    std::string answer;
    for (char character = 0; read(m_answers, &character, 1) == 1; answer += character)
        if (character == '\n') return answer;
    return std::nullopt;
}

bool ClientProcess::Finish() {
    close(std::exchange(m_lines, -1));
    int status = 0;
    return waitpid(std::exchange(m_process, 0), &status, 0) > 0 && status == 0;
}

} // namespace sample
