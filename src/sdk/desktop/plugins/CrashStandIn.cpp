// The crash library on a desktop: each report is one line of JSON in "CrashReports.jsonl" in the persistent data. The
// system's log is never attached.

#include "engine/base/Files.h"
#include "engine/platform/Folders.h"
#include "sdk/crash/ZTCrashAndroid.h"
#include "sdk/desktop/StandIns.h"

#include <ctime>
#include <filesystem>
#include <mutex>

namespace game::Desktop {

namespace {

struct CrashSettings : NativeInstance {
    std::string backend;
    std::string engineVersion;
};

struct LoggedException : NativeInstance {
    std::string condition;
    std::string stack;
};

/// Takes calls from any thread.
class CrashReports {
public:
    void Start(const std::string& gameCode, const CrashSettings& settings) {
        const std::lock_guard lock(m_mutex);
        m_path = engine::Folders::PersistentData() + "/CrashReports.jsonl";
        m_facts = Keys({{"game", gameCode}, {"backend", settings.backend}, {"engine", settings.engineVersion}});
        std::error_code missing;
        // On failure file_size gives the largest possible number, so a file that doesn't exist
        // would look too big by its size alone; the error code, set by the call on the left, rules
        // that out. A file of exactly 1048576 bytes is kept, and one byte more has it deleted.
        if (std::filesystem::file_size(m_path, missing) > MostBytesOfEarlierRuns && !missing)
            (void)engine::Files::Delete(m_path);
    }

    void SetUser(const std::string& user) {
        const std::lock_guard lock(m_mutex);
        m_facts["user"] = user;
    }

    void AddBreadcrumb(const std::string& breadcrumb) {
        const std::lock_guard lock(m_mutex);
        // The 33rd breadcrumb pushes out the 1st. Since the check comes before each addition, the
        // list can't pass 32 and a test for equality is enough.
        if (m_breadcrumbs.size() == MostBreadcrumbs) m_breadcrumbs.erase(m_breadcrumbs.begin());
        m_breadcrumbs.emplace_back(breadcrumb);
    }

    void Report(const char* kind, const std::string& name, const std::string& message, const std::string& stack) {
        const std::lock_guard lock(m_mutex);
        // An empty path means that Start hasn't run. The count goes up before the file is written,
        // so a failed write also uses up one of the 100.
        if (m_path.empty() || m_count == MostReportsOfARun) return;
        ++m_count;
        // The facts and breadcrumbs go in as they stand now and aren't cleared, so the next report
        // repeats them.
        const engine::JsonValue report = Keys({{"kind", kind},
                                               {"name", name},
                                               {"message", message},
                                               {"stack", stack},
                                               {"time", std::time(nullptr)},
                                               {"client", m_facts},
                                               {"breadcrumbs", engine::JsonValue::List(m_breadcrumbs)}});
        // A failure isn't logged, since the log is what is being reported.
        (void)engine::Files::Append(m_path, report.ToText() + '\n');
    }

private:
    static constexpr size_t MostBreadcrumbs = 32;
    static constexpr size_t MostReportsOfARun = 100; // An error may come again in every frame.
    static constexpr size_t MostBytesOfEarlierRuns = 1 << 20;

    std::mutex m_mutex;
    std::string m_path;
    engine::JsonValue m_facts;
    engine::JsonValue::Items m_breadcrumbs;
    size_t m_count = 0;
};

/// An exception comes with its stack as one text, or frame by frame.
void AddExceptionForms(NativeRegistry::Members& library, const std::shared_ptr<CrashReports>& reports,
                       const char* method, const char* kind) {
    using Texts = std::vector<std::string>;
    // Both forms are registered under one name and differ in their parameters. The lambdas keep
    // the pointer `kind` and not its text, so it has to point to a literal or to something that
    // lives as long as they do.
    library.Static(method, [=](const std::string& name, const std::string& message, const std::string& stack) {
        reports->Report(kind, name, message, stack);
    });
    library.Static(method, [=](const std::string& name, const std::string& message, const Texts& types,
                               const Texts& functions, const Texts& files, const std::vector<std::int32_t>& lines) {
        // Types {"A", "B"} with functions {"F", "G"} give the lines "A.F" and "B.G". The functions
        // set the number of frames, and at() throws if there are fewer types. Files and line
        // numbers are left out.
        std::string stack;
        for (size_t frame = 0; frame < functions.size(); ++frame)
            stack += types.at(frame) + "." + functions[frame] + "\n";
        reports->Report(kind, name, message, stack);
    });
}

} // namespace

void AddCrashLibrary(NativeRegistry& natives) {
    // A phone throws its applications' standard output away; here it is the player's terminal.
    ZTCrashAndroid::SetOutput(nullptr);

    natives.Class(ZTCrashAndroid::SettingsClass)
        .Constructor([] { return std::make_shared<CrashSettings>(); })
        .Method("setLogcatLogReporting", [](CrashSettings&, bool isReporting) {})
        .Method("setScriptingBackend",
                [](CrashSettings& settings, const std::string& name) { settings.backend = name; })
        .Method("setEngineVersion",
                [](CrashSettings& settings, const std::string& version) { settings.engineVersion = version; });
    natives.Class(ZTCrashAndroid::ExceptionClass)
        .Static("create", [](const std::string& condition, const std::string& stack) {
            const auto exception = std::make_shared<LoggedException>();
            exception->condition = condition;
            exception->stack = stack;
            return NativeObject(ZTCrashAndroid::ExceptionClass, exception);
        });

    const auto reports = std::make_shared<CrashReports>();
    NativeRegistry::Members& library = natives.Class(ZTCrashAndroid::EntryClass);
    library
        .Static("initialize",
                [=](const NativeObject& activity, const std::string& gameCode, const NativeObject& settings) {
                    // The cast is to a reference, so an instance of another class throws
                    // std::bad_cast.
                    reports->Start(gameCode, dynamic_cast<const CrashSettings&>(*settings.Instance()));
                })
        .Static("setUserKey", [=](const std::string& user) { reports->SetUser(user); })
        .Static("leaveBreadcrumb", [=](const std::string& breadcrumb) { reports->AddBreadcrumb(breadcrumb); })
        .Static("reportCustomLog",
                [=](const std::string& name, const std::string& text) { reports->Report("custom", name, text, ""); })
        .Static("_logCrashException", [=](const NativeObject& object) {
            const auto& exception = dynamic_cast<const LoggedException&>(*object.Instance());
            // This form has no name of its own, so the condition serves as both name and message.
            reports->Report("crash", exception.condition, exception.condition, exception.stack);
        });
    AddExceptionForms(library, reports, "_logCrashException", "crash");
    AddExceptionForms(library, reports, "_logHandledException", "handled");
}

} // namespace game::Desktop
