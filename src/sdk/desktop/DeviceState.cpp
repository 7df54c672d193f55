/*
 * Holds the state file in memory as one JSON object and serves its sections from there. The file
 * is read at the first access, and again when the folder changes or ReadAgain asks; writing a
 * changed section puts the whole object back on disk.
 */
#include "sdk/desktop/DeviceState.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/platform/Folders.h"

namespace game::Desktop::DeviceState {

namespace {

struct StateFile {
    std::string path;
    engine::JsonValue sections;
};

engine::JsonValue ReadSections(const std::string& path) {
    const auto text = engine::Files::Read(path);
    if (!text) return engine::JsonValue::Object();
    if (auto sections = engine::JsonValue::Parse(*text); sections && sections->IsObject()) return std::move(*sections);
    // The player id may still be read from it by hand.
    const bool isKept = static_cast<bool>(engine::Files::Write(path + ".damaged", *text));
    engine::Log::Warning(path + " is damaged; the device starts anew" +
                         (isKept ? ", and a copy lies beside it." : "."));
    return engine::JsonValue::Object();
}

StateFile& TheFile() {
    static StateFile file;
    // The path is worked out at each call, so a changed data folder brings in that folder's file
    // and drops the old sections from memory.
    if (std::string path = engine::Folders::PersistentData() + "/" + FileName; path != file.path)
        file = {path, ReadSections(path)};
    return file;
}

} // namespace

engine::JsonValue ReadSection(std::string_view section) {
    const engine::JsonValue* value = TheFile().sections.Find(section);
    return value ? *value : engine::JsonValue();
}

void ReadAgain() {
    StateFile& file = TheFile();
    file.sections = ReadSections(file.path);
}

void WriteSection(std::string_view section, engine::JsonValue value) {
    StateFile& file = TheFile();
    // Change writes after its callback even if that only looked something up; this test keeps such
    // calls off the disk.
    if (file.sections[section] == value) return;
    file.sections[section] = std::move(value);
    if (const auto written = engine::Files::Write(file.path, file.sections.ToText(engine::JsonLayout::Indented));
        !written)
        engine::Log::Warning("The device's state isn't saved: " + written.error().message);
}

} // namespace game::Desktop::DeviceState
