/*
 * Gives each property name a small number and keeps lists of vectors and textures under such
 * names. Making a PropertyName looks its text up in one table for the whole program, so equal
 * texts share a number. PropertyValues searches its lists from the front and holds one entry for
 * each name; GlobalProperties offers a single shared set.
 */
#include "engine/draw/PropertyValues.h"

#include <deque>
#include <unordered_map>

namespace engine {

namespace {

// The keys of numbers are views into texts, so a text must not move when others are added; a deque
// grows at its end without moving any.
struct Names {
    std::deque<std::string> texts; // stay in place
    std::unordered_map<std::string_view, int> numbers;
    std::vector<int> tilingNumbers; // of the name with "_ST"; -1 until asked for
};

Names& AllNames() {
    static auto* names = new Names; // constants in other sources use it before and after main
    return *names;
}

template <class List, class Value>
void SetEntry(List& list, PropertyName name, const Value& value) {
    for (auto& entry : list) {
        if (entry.name != name) continue;
        entry.value = value;
        return;
    }
    list.push_back({name, value});
}

template <class List>
auto FindEntry(List& list, PropertyName name) -> decltype(&list.front().value) {
    for (auto& entry : list)
        if (entry.name == name) return &entry.value;
    return nullptr;
}

} // namespace

PropertyName::PropertyName(std::string_view name) {
    Names& names = AllNames();
    const auto found = names.numbers.find(name);
    if (found != names.numbers.end()) {
        m_number = found->second;
        return;
    }
    // The number is the text's index, 0 for the first name. tilingNumbers gets its entry below to
    // stay in step with texts.
    m_number = static_cast<int>(names.texts.size());
    names.numbers.emplace(names.texts.emplace_back(name), m_number);
    names.tilingNumbers.push_back(-1);
}

const std::string& PropertyName::Text() const {
    return AllNames().texts[static_cast<size_t>(m_number)];
}

PropertyName PropertyName::TilingAndOffset() const {
    int& number = AllNames().tilingNumbers[static_cast<size_t>(m_number)];
    // Asked before: \"_MainTex\" already knows the number of \"_MainTex_ST\", and no text has to
    // be built.
    if (number >= 0) {
        PropertyName name = *this;
        name.m_number = number;
        return name;
    }
    const PropertyName name(Text() + "_ST");
    // Looked up afresh, because making the new name added to tilingNumbers and may have moved what
    // the reference above points to.
    AllNames().tilingNumbers[static_cast<size_t>(m_number)] = name.m_number;
    return name;
}

void PropertyValues::SetVector(PropertyName name, const Vector4& value) {
    SetEntry(m_vectors, name, value);
}

void PropertyValues::SetTexture(PropertyName name, const Ref<Texture>& texture) {
    SetEntry(m_textures, name, AssetRef<Texture>(texture));
}

const Vector4* PropertyValues::FindVector(PropertyName name) const {
    return FindEntry(m_vectors, name);
}

const AssetRef<Texture>* PropertyValues::FindTexture(PropertyName name) const {
    return FindEntry(m_textures, name);
}

void PropertyValues::Clear() {
    m_vectors.clear();
    m_textures.clear();
}

// For a name that both have, the other's value wins; entries that only this one has stay.
void PropertyValues::Merge(const PropertyValues& other) {
    for (const auto& entry : other.m_vectors)
        SetVector(entry.name, entry.value);
    for (const auto& entry : other.m_textures)
        SetTexture(entry.name, entry.value);
}

PropertyValues& GlobalProperties::Values() {
    static PropertyValues values;
    return values;
}

} // namespace engine
