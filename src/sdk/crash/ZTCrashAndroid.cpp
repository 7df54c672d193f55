/*
 * Hands crashes, handled exceptions and notes to the phone's crash library. Init fills the shared
 * Reporter and sets two hooks, one for unhandled exceptions and one for logged ones; its
 * isInitialized flag then lets CallLibrary through. An exception goes to reportExceptionToAndroid,
 * which sends its stack as lists of types and functions, or as one text when there are no frames
 * to split. Whatever the reporter has to say about itself goes through WriteOutput.
 */
#include "sdk/crash/ZTCrashAndroid.h"

#include "engine/base/Log.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/crash/Secrets.h"
#include "sdk/native/Native.h"

#include <iostream>
#include <sstream>

namespace game {

namespace {

constexpr const char* CrashMethod = "_logCrashException";

// State shared by the calls and both hooks. Once isInitialized is true, mZTCrashPlugin holds a
// class, so it may be used without a further check. The output stream isn't owned.
struct Reporter {
    std::optional<NativeClass> mZTCrashPlugin;
    bool isInitialized = false;
    std::ostream* output = &std::cout;
    std::terminate_handler earlierHook = nullptr;
};

/// Never destroyed: an exception may go unhandled while the program's statics go.
Reporter& TheReporter() {
    static Reporter& reporter = *new Reporter;
    return reporter;
}

void WriteOutput(std::string_view text) {
    if (std::ostream* output = TheReporter().output) *output << text;
}

// Drops the call before Init has succeeded. The arguments are worked out by then, so a costly one
// deserves a check of its own, as in LogHandledException.
void CallLibrary(const char* method, const auto&... arguments) {
    if (TheReporter().isInitialized) TheReporter().mZTCrashPlugin->Call(method, arguments...);
}

/// "game::View::Hide" is {"game", "View", "Hide"}. What stands in angle brackets is left out, and so are parameters.
std::vector<std::string> PartsOfName(std::string name) {
    // This has to go first, because its "(" would otherwise end the name in the loop below.
    constexpr std::string_view Anonymous = "(anonymous namespace)::";
    for (size_t at = 0; (at = name.find(Anonymous, at)) != std::string::npos;)
        name.erase(at, Anonymous.size());
    // The list starts with one empty part, so back() is valid even for an empty name. For "void
    // game::View<Item>::Hide(int)", the space discards "void", the brackets hide "Item", the
    // second colon of each pair finds an empty part and adds none, and "(" ends it: {"game",
    // "View", "Hide"}.
    std::vector<std::string> parts(1);
    int depth = 0;
    for (const char letter : name) {
        if (letter == '<' || letter == '>')
            depth += letter == '<' ? 1 : -1;
        else if (depth > 0)
            continue;
        else if (letter == '(')
            break;
        else if (letter == ' ')
            parts.assign(1, ""); // that was the type of a result
        else if (letter != ':')
            parts.back() += letter;
        else if (!parts.back().empty())
            parts.emplace_back();
    }
    return parts;
}

std::vector<std::string> PartsOfTypeName(const std::exception& error) {
    std::string name = engine::ReadableName(typeid(error).name());
    // std::throw_with_nested wraps the type in a template of its own.
    if (name.starts_with("std::") && dynamic_cast<const std::nested_exception*>(&error))
        name.erase(0, name.find('<') + 1);
    // Only the wrapper's opening bracket was cut off. The ">" left at the end takes the depth
    // below zero, which does no harm as no letters follow it. A name without "<" stays whole,
    // since npos + 1 is 0.
    return PartsOfName(std::move(name));
}

// Only an engine::Error carries a stack; for other exceptions the text is empty.
std::string StackOf(const std::exception& error, engine::StackKind kind) {
    const auto* own = dynamic_cast<const engine::Error*>(&error);
    return own ? own->stack().Text(kind) : "";
}

/// As "engine.Error : what went wrong", and the stack in the lines below.
std::string DescribeWithStack(const std::exception& error) {
    std::string type;
    for (const std::string& part : PartsOfTypeName(error))
        type += (type.empty() ? "" : ".") + part;
    return type + " : " + error.what() + "\r\n" + StackOf(error, engine::StackKind::Full);
}

/// Null for none, and for what is no std::exception. It lives as long as the outer one.
const std::exception* InnerOf(const std::exception& error) {
    const auto* outer = dynamic_cast<const std::nested_exception*>(&error);
    // rethrow_nested ends the program when nothing is nested, so that is ruled out first. Throwing
    // is the only way to get at the inner exception's type.
    if (!outer || !outer->nested_ptr()) return nullptr;
    try {
        outer->rethrow_nested();
    } catch (const std::exception& inner) {
        return &inner;
    } catch (...) {
        return nullptr;
    }
}

} // namespace

void ZTCrashAndroid::Init(std::string_view gameCode, const std::optional<ZTCrashConfig>& config) {
    const engine::SystemFacts& facts = engine::SystemFacts::Current();
    Reporter& reporter = TheReporter();
    if (facts.platform != "android")
        return WriteOutput("ZTCrashAndroid only supports the Android platform. ZTCrash will not be enabled");
    // A second run would store this file's own handler as earlierHook, and the handler would then
    // call itself without end.
    if (reporter.isInitialized) return WriteOutput("ZTCrash is already initialized.");
    engine::Log::Info("Initializing ZTCrash with gameCode = " + std::string(gameCode));

    const NativeObject activity = NativeRuntime::Current().CurrentActivity();
    if (!NativeRuntime::Current().HasClass(EntryClass))
        return WriteOutput(std::string("ZTCrash failed to initialize.  Unable to find class ") + EntryClass);
    reporter.mZTCrashPlugin.emplace(EntryClass);

    const NativeObject settings = NativeClass(SettingsClass).Make();
    if (config) settings.Call("setLogcatLogReporting", config->GetLogCatLogReporting());
    settings.Call("setScriptingBackend", "NativeCompiled");
    settings.Call("setEngineVersion", facts.applicationVersion); // the engine is built with the client
    // Called directly, because CallLibrary still drops everything at this point.
    reporter.mZTCrashPlugin->Call("initialize", activity, gameCode, settings);

    // The hooks and the flag come last. If a native call above throws, no hook is left behind and
    // Init can be tried again.
    reporter.earlierHook = std::set_terminate(&_OnUnresolvedExceptionHandler);
    engine::Log::AddListener(engine::Log::Delivery::MainThread, &_OnDebugLogCallbackHandler);
    reporter.isInitialized = true;
}

void ZTCrashAndroid::SetUserKey(std::string_view userKey) {
    CallLibrary("setUserKey", userKey);
}

void ZTCrashAndroid::LogHandledException(const std::exception& error) {
    // Checked here as well, to spare the work of reading the stack for a call that would be
    // dropped.
    if (TheReporter().isInitialized) reportExceptionToAndroid("_logHandledException", error);
}

void ZTCrashAndroid::LeaveBreadcrumb(std::string_view breadcrumb) {
    // For example, "otp : 123" is sent as "otp : ***".
    CallLibrary("leaveBreadcrumb", WithoutSecrets(breadcrumb));
}

void ZTCrashAndroid::ReportCustomLog(std::string_view logName, std::string_view logDescription) {
    CallLibrary("reportCustomLog", WithoutSecrets(logName), WithoutSecrets(logDescription));
}

void ZTCrashAndroid::SetOutput(std::ostream* output) {
    // The stream must outlive its use here, or be replaced before it goes.
    TheReporter().output = output;
}

// Exceptions

void ZTCrashAndroid::reportExceptionToAndroid(const char* method, const std::exception& error) {
    std::vector<std::string> types;
    std::vector<std::string> functions;
    std::istringstream frames(StackOf(error, engine::StackKind::ScriptOnly));
    for (std::string frame; std::getline(frames, frame);) {
        const std::vector<std::string> parts = PartsOfName(frame);
        // "game::View::Hide" gives the type "View" and the function "Hide"; a bare "Main" gives an
        // empty type. Something is added to both lists for each frame, so they stay equally long,
        // as do the blank files and zero lines sent with them.
        types.push_back(parts.size() > 1 ? parts[parts.size() - 2] : "");
        functions.push_back(parts.back());
    }
    if (functions.empty()) return reportExceptionToAndroidWithString(method, error);
    // A running program knows neither its files nor its lines.
    CallLibrary(method, PartsOfTypeName(error).back(), WithoutSecrets(error.what()), types, functions,
                std::vector<std::string>(functions.size()), std::vector<std::int32_t>(functions.size()));
}

void ZTCrashAndroid::reportExceptionToAndroidWithString(const char* method, const std::exception& error) {
    CallLibrary(method, PartsOfTypeName(error).back(), WithoutSecrets(error.what()),
                WithoutSecrets(makeStacktrace(error)));
}

std::string ZTCrashAndroid::makeStacktrace(const std::exception& error) {
    if (StackOf(error, engine::StackKind::Full).empty()) return {};
    std::string text = DescribeWithStack(error);
    // Remembers the addresses already visited, so a chain that leads back to itself ends. Each
    // inner error is put in front: if A holds B and B holds C, the text reads C, B, A.
    std::vector<const std::exception*> seen = {&error};
    for (const std::exception* inner = InnerOf(error); inner && !std::ranges::count(seen, inner);
         inner = InnerOf(*inner)) {
        seen.push_back(inner);
        text.insert(0, DescribeWithStack(*inner) + "\r\n");
    }
    return text;
}

void ZTCrashAndroid::logCrash(const std::exception& error) {
    reportExceptionToAndroid(CrashMethod, error);
}

// The hooks

void ZTCrashAndroid::_OnDebugLogCallbackHandler(const engine::LogLine& line) {
    WriteOutput("ZTCrashAndroid._OnDebugLogCallbackHandler");
    if (line.type != engine::LogType::Exception && line.type != engine::LogType::Assert) return;
    try {
        const std::string name = WithoutSecrets(line.message);
        // Without a stack there is nothing to build a native exception from, so the message serves
        // as both name and description.
        if (line.stack.empty()) return CallLibrary(CrashMethod, name, name, line.stack);
        CallLibrary(CrashMethod, NativeClass(ExceptionClass).Call<NativeObject>("create", name, line.stack));
    } catch (const std::exception& error) {
        // Written to the output and not logged, since a logged exception would come straight back
        // to this handler.
        WriteOutput(std::string("Unable to log a crash exception to ZTCrash to to an unexpected error: ") +
                    error.what());
    }
}

void ZTCrashAndroid::_OnUnresolvedExceptionHandler() {
    WriteOutput("ZTCrashAndroid._OnUnresolvedExceptionHandler");
    try {
        try {
            // There may be no exception at all, as when std::terminate is called directly.
            // Rethrowing is what lets the catch below see the type.
            if (const std::exception_ptr unhandled = std::current_exception()) std::rethrow_exception(unhandled);
        } catch (const engine::Error& error) {
            if (typeid(error) == typeid(engine::Error)) logCrash(error);
        }
    } catch (...) {
        // An exception of another type, or a failed report: the program ends all the same.
    }
    // The earlier hook runs after the report because it may end the program. Should it return,
    // abort still does so, as a terminate handler must not return.
    if (const std::terminate_handler earlierHook = TheReporter().earlierHook) earlierHook();
    std::abort();
}

} // namespace game
