/// What the stand-ins keep between two runs: one JSON file in the persistent-data folder, written whole at each change.
///
/// Each stand-in has a section of its own, a record with a class table and the name of its section:
///
///     struct PushState {
///         ENGINE_RECORD(PushState)
///         static constexpr const char* Section = "push";
///         std::int32_t lastId = 0;
///     };
///     const std::int32_t id = DeviceState::Change<PushState>([](PushState& push) { return ++push.lastId; });
///
/// The file is plain text: no token, code or key belongs in it. For the main thread only.
#pragma once

#include "engine/content/json/RecordJson.h"

namespace game::Desktop::DeviceState {

inline constexpr const char* FileName = "device.json";

/// Null for a section that was never written.
engine::JsonValue ReadSection(std::string_view section);
/// A file that can't be written is logged; the change then holds for this run.
void WriteSection(std::string_view section, engine::JsonValue value);

/// For a process that changes the file of a client that has run meanwhile.
void ReadAgain();

/// A section that is missing or damaged reads as a new record.
template <class Record>
Record Read() {
    Record record;
    engine::FromJson(ReadSection(Record::Section), record);
    return record;
}

template <class Record>
void Write(const Record& record) {
    WriteSection(Record::Section, engine::ToJson(record));
}

/// Reads the record, lets `change` work on it, writes it, and answers what `change` did.
template <class Record>
auto Change(auto change) {
    Record record = Read<Record>();
    if constexpr (std::is_void_v<decltype(change(record))>) {
        change(record);
        Write(record);
    } else {
        auto answer = change(record);
        Write(record);
        return answer;
    }
}

} // namespace game::Desktop::DeviceState
