/// A setting that several change for a while. The latest change holds. One that ends is taken out wherever it stands,
/// and after the last the setting has its own value back.
///
///     if (!m_layer.IsChanged()) m_layer.SetOwn(object.Layer());
///     m_layer.Change(this, focusLayer);
///     object.SetLayer(m_layer.value());
///     ...
///     m_layer.End(this);
///     object.SetLayer(m_layer.value());
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace game {

/// Owners are only told apart, never used.
template <class T, class Owner = const void*>
class Overrides {
public:
    explicit Overrides(T own = T()) : m_own(std::move(own)) {}

    const T& value() const { return m_changes.empty() ? m_own : m_changes.back().value; }
    /// What holds while nobody changes it.
    const T& own() const { return m_own; }
    void SetOwn(T own) { m_own = std::move(own); }

    bool IsChanged() const { return !m_changes.empty(); }
    bool IsChangedBy(const Owner& owner) const { return std::ranges::count(m_changes, owner, &Entry::owner) > 0; }

    /// Each owner has one change, whose value it may change again in its place.
    void Change(const Owner& owner, T value) {
        const auto entry = std::ranges::find(m_changes, owner, &Entry::owner);
        if (entry == m_changes.end())
            m_changes.push_back({owner, std::move(value)});
        else
            entry->value = std::move(value);
    }
    /// Nothing happens for an owner that has changed nothing.
    void End(const Owner& owner) {
        std::erase_if(m_changes, [&owner](const Entry& entry) { return entry.owner == owner; });
    }
    void EndAll() { m_changes.clear(); }

private:
    struct Entry {
        Owner owner;
        T value;
    };

    T m_own;
    std::vector<Entry> m_changes; // the latest last
};

} // namespace game
