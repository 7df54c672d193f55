/*
 * Turns property names into numbers and keeps shader values under them, so that finding a value
 * compares integers instead of texts. Names enter one table that lasts as long as the program and
 * only grows. Vectors, which also hold floats and colors, and textures lie in separate lists that
 * are searched from the front. Setting a name again overwrites its entry, which is how merging
 * lets the other side win.
 */
#include "engine/draw/assets/PropertyValues.h"

#include <deque>
#include <unordered_map>

namespace engine {

namespace {

// A name's number is its index in both `texts` and `tilingNumbers`, so the two must grow together.
struct Names {
    std::deque<std::string> texts; // stay in place
    // The keys are views into `texts`. A deque doesn't move its elements when it grows at the end;
    // in a vector, short strings would move and leave keys dangling.
    std::unordered_map<std::string_view, int> numbers;
    std::vector<int> tilingNumbers; // of the name with "_ST"; -1 until asked for
};

Names& AllNames() {
    static auto* names = new Names; // constants in other sources use it before and after main
    return *names;
}

} // namespace

PropertyName::PropertyName(std::string_view name) {
    Names& names = AllNames();
    const auto found = names.numbers.find(name);
    if (found != names.numbers.end()) {
        m_number = found->second;
        return;
    }
    m_number = static_cast<int>(names.texts.size());
    names.numbers.emplace(names.texts.emplace_back(name), m_number);
    names.tilingNumbers.push_back(-1);
}

const std::string& PropertyName::Text() const {
    return AllNames().texts[static_cast<size_t>(m_number)];
}

PropertyName PropertyName::TilingAndOffset() const {
    int& number = AllNames().tilingNumbers[static_cast<size_t>(m_number)];
    if (number >= 0) {
        PropertyName name = *this;
        name.m_number = number;
        return name;
    }
    // Making a new name appends to `tilingNumbers`, which can move its entries, so `number` must
    // not be used from here on and the place is looked up again.
    const PropertyName name(Text() + "_ST");
    AllNames().tilingNumbers[static_cast<size_t>(m_number)] = name.m_number;
    return name;
}

// The textures are listed so that unloading sees who uses them.
CLASS_TABLE(PropertyValues, FIELD(m_textures))

void PropertyValues::SetVector(PropertyName name, const Vector4& value) {
    const auto found = std::ranges::find(m_vectors, name, &VectorEntry::name);
    if (found == m_vectors.end())
        m_vectors.push_back({name, value});
    else
        found->value = value;
}

void PropertyValues::SetTexture(PropertyName name, const Ref<Texture>& texture) {
    const auto found = std::ranges::find(m_textureNames, name);
    if (found == m_textureNames.end()) {
        // Both lists grow together, since a texture is found by the place of its name.
        m_textureNames.push_back(name);
        m_textures.emplace_back(texture);
    } else
        m_textures[static_cast<size_t>(found - m_textureNames.begin())] = texture;
}

// The pointer leads into the list, so setting a new name or clearing can leave it dangling.
const Vector4* PropertyValues::FindVector(PropertyName name) const {
    const auto found = std::ranges::find(m_vectors, name, &VectorEntry::name);
    return found == m_vectors.end() ? nullptr : &found->value;
}

const AssetRef<Texture>* PropertyValues::FindTexture(PropertyName name) const {
    const auto found = std::ranges::find(m_textureNames, name);
    return found == m_textureNames.end() ? nullptr : &m_textures[static_cast<size_t>(found - m_textureNames.begin())];
}

void PropertyValues::Clear() {
    m_vectors.clear();
    m_textureNames.clear();
    m_textures.clear();
}

void PropertyValues::Merge(const PropertyValues& other) {
    for (const VectorEntry& entry : other.m_vectors)
        SetVector(entry.name, entry.value);
    for (size_t place = 0; place < other.m_textures.size(); ++place)
        SetTexture(other.m_textureNames[place], other.m_textures[place]);
}

PropertyValues& GlobalProperties::Values() {
    static PropertyValues values;
    return values;
}

} // namespace engine
