/*
 * Keeps typed values under text keys in one map and mirrors them in a text file, a line for each.
 * The first access reads the file; setters and deletions only change the map and mark it as
 * changed. Two paths lead to the disk: Update counts down and hands a Draft to the thread pool,
 * while Flush writes one on the calling thread. The store has no lock, so work in the pool touches
 * only its draft and what WriteDraft guards itself.
 */
#include "engine/platform/Settings.h"

#include "engine/base/ExactText.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/platform/Folders.h"
#include "engine/platform/ThreadPool.h"

#include <charconv>
#include <mutex>

namespace engine::Settings {

namespace {

// One value a line, as: text "Language" = "Korean"
// The last line shows that nothing of the file is missing.
constexpr std::string_view LastLine = "end";

// Changes come in crowds, which are written together.
constexpr double SecondsToWrite = 1;
constexpr double SecondsAfterFailure = 60;

using Value = std::variant<std::int32_t, float, std::string>;

struct Store {
    std::map<std::string, Value, std::less<>> values;
    bool isLoaded = false;
    bool isChanged = false;
    int draftBeingWritten = 0; // beside the main thread; 0 for none
    // False when an unreadable file couldn't be renamed either, since writing would replace it;
    // Reload starts with true again.
    bool canWrite = true;
    double secondsLeft = SecondsToWrite; // until the change is written
};

Store s_store;

std::string Path() {
    return Folders::PersistentData() + "/Settings.txt";
}

/// Takes a quoted text off the front of the line.
std::optional<std::string> TakeQuoted(std::string_view& line) {
    if (!line.starts_with('"')) {
        return std::nullopt;
    }
    std::string text;
    for (std::size_t i = 1; i < line.size(); ++i) {
        if (line[i] == '"') {
            line.remove_prefix(i + 1);
            return text;
        }
        if (line[i] != '\\') {
            text += line[i];
            continue;
        }
        // The increment steps onto the sign after the backslash; a backslash that ends the line
        // counts as damage. The sign's place in EscapeSigns is also that of its meaning in
        // EscapedLetters.
        const std::size_t escape = ++i < line.size() ? EscapeSigns.find(line[i]) : std::string_view::npos;
        if (escape == std::string_view::npos) {
            return std::nullopt;
        }
        text += EscapedLetters[escape];
    }
    return std::nullopt;
}

template <typename Number>
std::optional<Value> ParseNumber(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Of "12x" the number 12 is read but the end stops at the x, so the text is refused;
    // "3000000000" fails as an int, being out of range.
    if (error != std::errc{} || end != text.data() + text.size()) {
        return std::nullopt;
    }
    return number;
}

bool TakeWord(std::string_view& line, std::string_view word) {
    if (!line.starts_with(word)) {
        return false;
    }
    line.remove_prefix(word.size());
    return true;
}

// Cuts the line down from the front: of int "Volume" = 7 the kind goes first, then the key, and 7
// is left for ParseNumber. An unknown kind leaves the value empty and fails.
std::optional<std::pair<std::string, Value>> ParseLine(std::string_view line) {
    const std::string_view kind = line.substr(0, std::min(line.find(' '), line.size()));
    line.remove_prefix(kind.size());
    std::optional<std::string> key;
    if (!TakeWord(line, " ") || !(key = TakeQuoted(line)) || !TakeWord(line, " = ")) {
        return std::nullopt;
    }
    std::optional<Value> value;
    if (kind == "int") {
        value = ParseNumber<std::int32_t>(line);
    } else if (kind == "float") {
        value = ParseNumber<float>(line);
    } else if (kind == "text") {
        value = TakeQuoted(line);
        value = line.empty() ? value : std::nullopt;
    }
    if (!value) {
        return std::nullopt;
    }
    return std::pair{std::move(*key), std::move(*value)};
}

/// Nothing when any line is damaged or the last one is missing.
std::optional<std::map<std::string, Value, std::less<>>> Parse(std::string_view text) {
    std::map<std::string, Value, std::less<>> values;
    while (!text.empty()) {
        const std::string_view line = text.substr(0, std::min(text.find('\n'), text.size()));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        if (line == LastLine) {
            return values;
        }
        auto entry = ParseLine(line);
        if (!entry) {
            return std::nullopt;
        }
        values.insert_or_assign(std::move(entry->first), std::move(entry->second));
    }
    // The text ran out before the last line; an empty file ends here too and counts as damaged.
    return std::nullopt;
}

std::string Write(const std::map<std::string, Value, std::less<>>& values) {
    std::string text;
    for (const auto& [key, value] : values) {
        if (const auto* const whole = std::get_if<std::int32_t>(&value)) {
            text += "int " + QuotedText(key) + " = " + ExactText(*whole);
        } else if (const auto* const number = std::get_if<float>(&value)) {
            text += "float " + QuotedText(key) + " = " + ExactText(*number);
        } else {
            text += "text " + QuotedText(key) + " = " + QuotedText(std::get<std::string>(value));
        }
        text += '\n';
    }
    return text + std::string(LastLine) + '\n';
}

/// Without a place for the damaged file nothing is written at all, so that it is never lost.
void KeepAside(const std::string& path, std::string_view reason) {
    std::string aside = path + ".damaged";
    // A rename can replace an existing file, so a free name is looked for first: ".damaged", then
    // ".damaged2", ".damaged3".
    for (int number = 2; Files::Exists(aside); ++number) {
        aside = path + ".damaged" + std::to_string(number);
    }
    s_store.canWrite = std::rename(path.c_str(), aside.c_str()) == 0;
    Log::Error("the settings can't be read and start empty: " + std::string(reason) +
               (s_store.canWrite ? "; kept as " + aside : "; the file can't be moved away, so nothing will be saved"));
}

/// The whole file as it shall be. One that is written late never takes the place of a newer one.
struct Draft {
    std::string path;
    std::string text;
    int number;
};

// The mark is cleared when the text is taken, not when it is written, so a change made during the
// write sets it again and gets its own draft. The counter lies outside the store because Reload
// resets that, while WriteDraft needs growing numbers.
Draft MakeDraft() {
    static int number = 0;
    s_store.isChanged = false;
    s_store.secondsLeft = SecondsToWrite;
    return {Path(), Write(s_store.values), ++number};
}

FileResult<> WriteDraft(const Draft& draft) {
    static std::mutex mutex;
    static int newestWritten = 0;
    const std::lock_guard lock(mutex);
    // The lock covers comparison and write together. If draft 5 waits in the pool while Flush
    // writes 6, then 5 finds 6 as the newest and reports success without touching the file.
    if (draft.number < newestWritten) {
        return {};
    }
    FileResult<> written = Files::Write(draft.path, draft.text);
    if (written) {
        newestWritten = draft.number;
    }
    return written;
}

// Numbers start at 1, so the 0 lets Update begin another write and makes the callback of an
// overtaken draft do nothing. A failure sets the mark again, which MakeDraft had cleared.
bool TakeResult(const FileResult<>& written) {
    s_store.draftBeingWritten = 0;
    if (!written) {
        Log::Error("the settings were not saved: " + written.error().message);
        s_store.isChanged = true;
        s_store.secondsLeft = SecondsAfterFailure;
    }
    return static_cast<bool>(written);
}

Store& Loaded() {
    if (!s_store.isLoaded) {
        Reload();
    }
    return s_store;
}

void Set(std::string_view key, Value value) {
    Store& store = Loaded();
    const auto found = store.values.find(key);
    if (found == store.values.end()) {
        store.values.emplace(key, std::move(value));
    } else if (found->second != value) {
        found->second = std::move(value);
    } else {
        return;
    }
    store.isChanged = true;
}

// The pointer leads into the map and holds only until its entry is changed or removed. Nothing is
// converted: an int 1 isn't found as a float.
template <typename T>
const T* Find(std::string_view key) {
    const auto& values = Loaded().values;
    const auto found = values.find(key);
    return found != values.end() ? std::get_if<T>(&found->second) : nullptr;
}

} // namespace

void SetInt(std::string_view key, std::int32_t value) {
    Set(key, value);
}

void SetFloat(std::string_view key, float value) {
    Set(key, value);
}

void SetText(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

std::int32_t GetInt(std::string_view key, std::int32_t byDefault) {
    const auto* const value = Find<std::int32_t>(key);
    return value ? *value : byDefault;
}

float GetFloat(std::string_view key, float byDefault) {
    const auto* const value = Find<float>(key);
    return value ? *value : byDefault;
}

std::string GetText(std::string_view key, std::string_view byDefault) {
    const auto* const value = Find<std::string>(key);
    return value ? *value : std::string(byDefault);
}

bool Has(std::string_view key) {
    return Loaded().values.contains(key);
}

void Delete(std::string_view key) {
    Store& store = Loaded();
    const auto found = store.values.find(key);
    if (found != store.values.end()) {
        store.values.erase(found);
        store.isChanged = true;
    }
}

void DeleteAll() {
    Store& store = Loaded();
    // An earlier unsaved change stays marked even when the map is already empty.
    store.isChanged |= !store.values.empty();
    store.values.clear();
}

bool Flush() {
    // A draft under way may still fail, so it doesn't count as saved: everything is written again
    // under a newer number, after waiting for the lock in WriteDraft if need be.
    if (!s_store.isChanged && s_store.draftBeingWritten == 0) {
        return true;
    }
    return s_store.canWrite && TakeResult(WriteDraft(MakeDraft()));
}

void Update(double seconds) {
    if (!s_store.isChanged || s_store.draftBeingWritten != 0 || !s_store.canWrite) {
        return;
    }
    // Later changes don't restart the countdown, so steady changes can't put off the write
    // forever.
    s_store.secondsLeft -= seconds;
    if (s_store.secondsLeft > 0) {
        return;
    }
    const auto written = std::make_shared<FileResult<>>();
    Draft draft = MakeDraft();
    const int number = s_store.draftBeingWritten = draft.number;
    ThreadPool::Run([draft = std::move(draft), written] { *written = WriteDraft(draft); },
                    [number, written](ThreadPool::Outcome) {
                        // After a flush a newer one may be under way, whose end has still to be waited for.
                        if (number == s_store.draftBeingWritten) {
                            TakeResult(*written);
                        }
                    });
}

void Reload() {
    const std::string path = Path();
    s_store = {};
    // Set before reading, so that a missing or damaged file isn't read again at each access. The
    // reset above also drops unsaved changes.
    s_store.isLoaded = true;
    const auto text = Files::Read(path);
    if (!text) {
        if (text.error().code != FileErrorCode::NotFound) {
            KeepAside(path, text.error().message);
        }
        return;
    }
    auto values = Parse(*text);
    if (!values) {
        KeepAside(path, "the file is damaged");
        return;
    }
    s_store.values = std::move(*values);
}

} // namespace engine::Settings
