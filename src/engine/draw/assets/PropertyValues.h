/// Named values for shaders: what a material sets, what one renderer sets over it, and what holds for all.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/math/Matrix4.h"

#include <string_view>
#include <vector>

namespace engine {

/// A shader property's name as a number. Keep it in a constant where it is used every frame.
class PropertyName {
public:
    PropertyName(std::string_view name);
    PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
    PropertyName(const std::string& name) : PropertyName(std::string_view(name)) {}

    const std::string& Text() const;
    int Number() const { return m_number; }
    /// The name under which a texture's tiling (x, y) and offset (z, w) are found: "_MainTex_ST".
    PropertyName TilingAndOffset() const;

    bool operator==(const PropertyName&) const = default;

private:
    int m_number;
};

/// Where a texture is laid on a surface.
struct TextureTiling {
    Vector2 tiling{1.0f, 1.0f};
    Vector2 offset;
};

class PropertyValues {
    ENGINE_RECORD(PropertyValues)

public:
    void SetFloat(PropertyName name, float value) { SetVector(name, {value, 0.0f, 0.0f, 0.0f}); }
    void SetColor(PropertyName name, const Color& value) { SetVector(name, {value.r, value.g, value.b, value.a}); }
    void SetVector(PropertyName name, const Vector4& value);
    void SetTexture(PropertyName name, const Ref<Texture>& texture);

    bool Has(PropertyName name) const { return FindVector(name) || FindTexture(name); }
    const Vector4* FindVector(PropertyName name) const;
    /// Null when not set; an absent reference when the texture is gone.
    const AssetRef<Texture>* FindTexture(PropertyName name) const;

    bool IsEmpty() const { return m_vectors.empty() && m_textures.empty(); }
    void Clear();
    /// Takes all values of the other; those that only this one has stay.
    void Merge(const PropertyValues& other);

private:
    struct VectorEntry {
        PropertyName name;
        Vector4 value;
    };
    std::vector<VectorEntry> m_vectors;
    std::vector<PropertyName> m_textureNames;
    std::vector<AssetRef<Texture>> m_textures; // in the order of their names
};

/// Values that every shader with a property of that name sees, unless its material was given one.
namespace GlobalProperties {

PropertyValues& Values();

} // namespace GlobalProperties

} // namespace engine
