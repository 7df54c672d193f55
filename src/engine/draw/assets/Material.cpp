/*
 * Lays a material's own values over the defaults of its shader. GetVector looks in m_values first
 * and then at the shader's property, and the float and colour getters go through it; setters write
 * only to m_values, so the shared shader stays as it is. A missing shader is allowed and is tested
 * before each use.
 */
#include "engine/draw/assets/Material.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"

namespace engine {

CLASS_TABLE(Material, FIELD(m_shader), FIELD(m_values))

Ref<Material> Material::Make(const Ref<Shader>& shader) {
    auto* material = new Material;
    material->m_shader = shader;
    if (shader) material->SetName(shader->Name());
    return material;
}

Ref<Material> Material::Make(std::string_view shaderName) {
    const Ref<Shader> shader = Shader::Find(shaderName);
    if (!shader) Log::Error("There is no shader \"" + std::string(shaderName) + "\"");
    // Goes on with a null shader, so the caller gets a material either way.
    return Make(shader);
}

Ref<Material> Material::Copy() const {
    auto* copy = new Material;
    copy->SetName(Name());
    copy->m_shader = m_shader;
    copy->m_values = m_values;
    copy->m_queue = m_queue;
    return copy;
}

const std::string& Material::ShaderName() const {
    static const std::string none;
    return m_shader ? m_shader->Name() : none;
}

bool Material::HasProperty(PropertyName name) const {
    return m_shader && m_shader->FindProperty(name);
}

Vector4 Material::GetVector(PropertyName name) const {
    if (const Vector4* value = m_values.FindVector(name)) return *value;
    const ShaderProperty* property = m_shader ? m_shader->FindProperty(name) : nullptr;
    return property ? property->value : Vector4();
}

Color Material::GetColor(PropertyName name) const {
    const Vector4 value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Material::GetTexture(PropertyName name) const {
    const AssetRef<Texture>* texture = m_values.FindTexture(name);
    // Only a texture set on the material itself is found here; otherwise the result is null.
    return texture ? *texture : nullptr;
}

TextureTiling Material::GetTiling(PropertyName texture) const {
    const Vector4* value = m_values.FindVector(texture.TilingAndOffset());
    if (!value) return {};
    return {{value->x, value->y}, {value->z, value->w}};
}

void Material::SetTiling(PropertyName texture, const TextureTiling& tiling) {
    // Packed into one vector under a name derived from the texture's: tiling 4 4 with offset 0 0.5
    // becomes 4, 4, 0, 0.5.
    m_values.SetVector(texture.TilingAndOffset(), {tiling.tiling.x, tiling.tiling.y, tiling.offset.x, tiling.offset.y});
}

void Material::CopyPropertiesFrom(const Material& other) {
    m_values.Merge(other.m_values);
    if (other.m_queue) m_queue = other.m_queue;
}

int Material::Queue() const {
    // Tests whether a queue was set, not its value, so a queue of 0 also overrides the shader's.
    if (m_queue) return *m_queue;
    return m_shader ? m_shader->Queue() : RenderQueue::Geometry;
}

} // namespace engine
