/// One named value of the settings store, with a default and a test that says whether it may be changed.
///
/// A value that may not be changed isn't read either: it starts as its default.
#pragma once

#include "engine/platform/Settings.h"

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

namespace game {

template <class T>
class AbstractPref {
public:
    using IsEditable = std::function<bool()>;

    /// Without a test the value may always be changed.
    AbstractPref(std::string key, T defaultValue, IsEditable isEditable = nullptr)
        : m_key(std::move(key)),
          m_isEditable(std::move(isEditable)),
          m_defaultValue(std::move(defaultValue)),
          m_value(this->isEditable() ? GetFromPreference() : m_defaultValue) {}

    const std::string& key() const { return m_key; }
    const T& defaultValue() const { return m_defaultValue; }
    void SetDefaultValue(T value) { m_defaultValue = std::move(value); }
    const T& value() const { return m_value; }
    /// Changes the value in memory alone.
    void SetValue(T value) { m_value = std::move(value); }

    /// Asked anew each time.
    bool isEditable() const { return !m_isEditable || m_isEditable(); }
    bool isValueDefault() const { return m_value == m_defaultValue; }

    /// Changes and stores the value if it may be changed, and tells whether it may.
    bool Set(T value) {
        if (!isEditable()) return false;
        SetManually(std::move(value));
        return true;
    }
    /// Changes and stores the value in any case.
    void SetManually(T value) {
        SetToPreference(value);
        m_value = std::move(value);
    }

    /// The stored value stays, and is back at the next start.
    const T& SetAsDefaultValue() { return m_value = m_defaultValue; }
    /// Forgets the stored value too.
    const T& Reset() {
        engine::Settings::Delete(m_key);
        return SetAsDefaultValue();
    }

private:
    T GetFromPreference() const {
        if constexpr (std::is_same_v<T, std::string>)
            return engine::Settings::GetText(m_key, m_defaultValue);
        else if constexpr (std::is_same_v<T, bool>)
            return engine::Settings::GetInt(m_key, m_defaultValue) == 1;
        else
            return engine::Settings::GetInt(m_key, m_defaultValue);
    }

    void SetToPreference(const T& value) const {
        if constexpr (std::is_same_v<T, std::string>)
            engine::Settings::SetText(m_key, value);
        else
            engine::Settings::SetInt(m_key, value);
    }

    std::string m_key;
    IsEditable m_isEditable;
    T m_defaultValue;
    T m_value;
};

using BoolPref = AbstractPref<bool>;
using IntPref = AbstractPref<std::int32_t>;
using StringPref = AbstractPref<std::string>;

} // namespace game
