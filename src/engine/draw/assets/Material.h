/// A shader with its properties filled in: the look of a surface.
///
/// A ".mat" file names the shader and gives what differs from its defaults:
///
///     shader "Unlit/Transparent"
///     queue 3001
///     _Color 1 0.5 0 1
///     _MainTex "Textures/Water.png" tiling 4 4 offset 0 0.5 repeat mipmaps
///
/// The last two hold for the texture itself, wherever it is used.
#pragma once

#include "engine/draw/assets/Shader.h"

namespace engine {

class Material : public Asset {
    ENGINE_CLASS(Material, Asset)

public:
    /// An absent shader draws magenta.
    static Ref<Material> Make(const Ref<Shader>& shader);
    /// Makes one with the shader of that name; absent, with one log line, if there is none.
    static Ref<Material> Make(std::string_view shaderName);
    /// A material of its own with the same shader, values, queue and name.
    Ref<Material> Copy() const;

    Ref<Shader> GetShader() const { return m_shader; }
    /// Empty when the shader is missing.
    const std::string& ShaderName() const;

    /// Whether the shader has the property.
    bool HasProperty(PropertyName name) const;

    // A value that isn't set is the shader's default; one that the shader doesn't know is kept and changes nothing.

    float GetFloat(PropertyName name) const { return GetVector(name).x; }
    void SetFloat(PropertyName name, float value) { m_values.SetFloat(name, value); }
    Color GetColor(PropertyName name) const;
    void SetColor(PropertyName name, const Color& value) { m_values.SetColor(name, value); }
    Vector4 GetVector(PropertyName name) const;
    void SetVector(PropertyName name, const Vector4& value) { m_values.SetVector(name, value); }
    Ref<Texture> GetTexture(PropertyName name) const;
    void SetTexture(PropertyName name, const Ref<Texture>& texture) { m_values.SetTexture(name, texture); }
    TextureTiling GetTiling(PropertyName texture) const;
    void SetTiling(PropertyName texture, const TextureTiling& tiling);

    /// The main colour and texture: "_Color" and "_MainTex".
    Color MainColor() const { return GetColor("_Color"); }
    void SetMainColor(const Color& color) { SetColor("_Color", color); }
    Ref<Texture> MainTexture() const { return GetTexture("_MainTex"); }
    void SetMainTexture(const Ref<Texture>& texture) { SetTexture("_MainTex", texture); }

    /// All values that the other was given, and its queue if that was set.
    void CopyPropertiesFrom(const Material& other);
    const PropertyValues& Values() const { return m_values; }

    /// The shader's own unless set.
    int Queue() const;
    void SetQueue(std::optional<int> queue) { m_queue = queue; }

protected:
    Material() = default;
    ~Material() override = default;

private:
    AssetRef<Shader> m_shader;
    PropertyValues m_values;
    std::optional<int> m_queue;
};

} // namespace engine
