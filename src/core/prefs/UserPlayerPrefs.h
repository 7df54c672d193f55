/// Small settings kept apart for each user who signs in on this device.
///
/// Every key is stored under the current user's tag, and listed, so that all of a user's values can be deleted later.
#pragma once

#include "core/prefs/NewState.h"
#include "engine/classes/EnumTable.h"
#include "engine/classes/ValueType.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class UserPlayerPrefs {
public:
    /// Makes this the current user.
    static void Load(std::string_view userTag);
    static void Reset();

    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);

    static float GetFloat(std::string_view key, float defaultValue = 0.0f);
    static std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
    static std::string GetString(std::string_view key, std::string_view defaultValue = "");
    static std::int64_t GetLong(std::string_view key, std::int64_t defaultValue = 0);
    static void SetFloat(std::string_view key, float value);
    static void SetInt(std::string_view key, std::int32_t value);
    static void SetString(std::string_view key, std::string_view value);
    static void SetLong(std::string_view key, std::int64_t value);

    /// None when nothing is stored, or nothing that is such a list.
    template <class T>
    static std::optional<std::vector<T>> GetList(std::string_view key) {
        std::vector<T> list;
        if (!ReadList(key, *engine::TypeOf<std::vector<T>>(), &list)) return std::nullopt;
        return list;
    }
    template <class T>
    static void SetList(std::string_view key, const std::vector<T>& valueList) {
        WriteList(key, *engine::TypeOf<std::vector<T>>(), &valueList);
    }

    /// Stored by the member's name.
    template <class T>
    static T GetEnum(std::string_view key, T defaultValue) {
        const std::optional<std::int64_t> value = ReadEnum(key, EnumTableOf(defaultValue));
        return value ? static_cast<T>(*value) : defaultValue;
    }
    template <class T>
    static void SetEnum(std::string_view key, T value) {
        SetString(key, engine::EnumText(value));
    }

    /// Deletes all that is stored for a user, the current one or another.
    static void DeleteUserPlayerPrefsList(std::string_view userTag);

private:
    static bool ReadList(std::string_view key, const engine::ValueType& type, void* list);
    static void WriteList(std::string_view key, const engine::ValueType& type, const void* list);
    static std::optional<std::int64_t> ReadEnum(std::string_view key, const engine::EnumTable& table);
};

} // namespace game
