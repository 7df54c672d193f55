/// Small values that outlive the program: options, marks, the last choice. One store for the whole device, used from
/// the main thread. It is written by itself: soon after a change, and at once when the client is put aside or ends.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine::Settings {

// Any text is a key. A value read as another type than it was stored as gives the default.
void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
std::int32_t GetInt(std::string_view key, std::int32_t byDefault = 0);
float GetFloat(std::string_view key, float byDefault = 0);
std::string GetText(std::string_view key, std::string_view byDefault = "");

/// Also true for an empty text.
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

/// Writes what has changed now. False when that failed: the older file is still there, and the next call tries again.
bool Flush();
/// For the engine, once a frame: writes beside the main thread what has waited for a second.
void Update(double seconds);

/// Forgets what is in memory and reads the file of the persistent folder anew. The first use of the store does it too.
/// A file that can't be read is kept aside under another name, and the store starts empty.
void Reload();

} // namespace engine::Settings
