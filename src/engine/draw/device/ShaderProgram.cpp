/*
 * Turns a Shader into a linked device program and feeds it values for drawing. ShaderProgram
 * builds the full source, compiles it through DeviceProgram and looks up each uniform once. For a
 * draw, Use comes first: it makes the program current, sends the vectors that changed and binds
 * the textures. SetObjectToWorld, SetLightmap and SetClip then write to whichever program is
 * current, so they rely on that order. Frame values are apart from this: one buffer at a fixed
 * binding serves all programs.
 */
#include "engine/draw/device/ShaderProgram.h"
#include "engine/base/Error.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/scene/Light.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

constexpr GLuint FrameBinding = 0;
// Textures of properties count up from unit 0, so a shader has room for 14 of them, units 0 to 13,
// before they meet the lightmap.
constexpr int LightmapUnit = GraphicsDevice::UploadUnit - 1;

/// Frees the shader when the program has it, or when its maker fails.
class CompiledCode {
public:
    CompiledCode(GLenum stage, const std::string& code) : m_name(glCreateShader(stage)) {
        const char* text = code.c_str();
        glShaderSource(m_name, 1, &text, nullptr);
        glCompileShader(m_name);
        GLint isCompiled = 0;
        glGetShaderiv(m_name, GL_COMPILE_STATUS, &isCompiled);
        if (isCompiled) return;
        char words[2048] = "";
        glGetShaderInfoLog(m_name, sizeof(words), nullptr, words);
        // A constructor that throws gets no destructor call, so the name is freed here by hand.
        glDeleteShader(m_name);
        throw Error(words);
    }
    // A shader that is still attached is only marked by this; the device keeps it until its
    // program goes.
    ~CompiledCode() { glDeleteShader(m_name); }
    CompiledCode(const CompiledCode&) = delete;
    CompiledCode& operator=(const CompiledCode&) = delete;

    GLuint Name() const { return m_name; }

private:
    GLuint m_name;
};

} // namespace

DeviceProgram::DeviceProgram(const std::string& vertexCode, const std::string& fragmentCode)
    : m_device(GraphicsDevice::Generation()) {
    const CompiledCode vertex(GL_VERTEX_SHADER, vertexCode);
    const CompiledCode fragment(GL_FRAGMENT_SHADER, fragmentCode);
    m_name = glCreateProgram();
    glAttachShader(m_name, vertex.Name());
    glAttachShader(m_name, fragment.Name());
    glLinkProgram(m_name);
    GLint isLinked = 0;
    glGetProgramiv(m_name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char words[2048] = "";
        glGetProgramInfoLog(m_name, sizeof(words), nullptr, words);
        glDeleteProgram(m_name);
        throw Error(words);
    }
    const GLuint block = glGetUniformBlockIndex(m_name, "Frame");
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(m_name, block, FrameBinding);
}

DeviceProgram::~DeviceProgram() {
    // After a new start of the device the same number may name another program, which must not be
    // deleted.
    if (!IsAlive()) return;
    // Clears the remembered program too. Otherwise a later one that gets the same number would
    // seem to be in use already, and the switch to it would be skipped.
    GraphicsDevice::UseProgram(0);
    glDeleteProgram(m_name);
}

bool DeviceProgram::IsAlive() const {
    return m_device == GraphicsDevice::Generation();
}

void DeviceProgram::Use() const {
    GraphicsDevice::UseProgram(m_name);
}

int DeviceProgram::FindUniform(const std::string& name) const {
    return glGetUniformLocation(m_name, name.c_str());
}

void DeviceProgram::SetUnit(const std::string& sampler, int unit) const {
    // glUniform1i writes to the current program, so this one must be current first. A sampler that
    // the code doesn't read has no location and is passed over.
    Use();
    const int uniform = FindUniform(sampler);
    if (uniform >= 0) glUniform1i(uniform, unit);
}

void DeviceProgram::SetFrame(const FrameValues& values) {
    static DeviceObject buffer;
    static_assert(sizeof(FrameValues) == 2 * 64 + 8 * 16);
    if (!buffer) {
        buffer = DeviceObject(DeviceObjectKind::Buffer);
        glBindBufferBase(GL_UNIFORM_BUFFER, FrameBinding, buffer.Name());
    }
    glBindBuffer(GL_UNIFORM_BUFFER, buffer.Name());
    // Gives the buffer new storage each time, so that draws still waiting keep the values they
    // were issued with.
    glBufferData(GL_UNIFORM_BUFFER, sizeof(values), &values, GL_STREAM_DRAW);
}

// ShaderProgram

namespace {

// Writes the uniforms for a shader's properties, so its code needn't declare them. A texture
// "_MainTex" yields the sampler, the vector "_MainTex_ST" and the function "Tiled_MainTex"; with a
// vector of (2, 2, 0.1, 0) that takes uv (0.5, 0.5) to (1.1, 1).
std::string Declarations(const Shader& shader) {
    std::string text;
    for (const ShaderProperty& property : shader.Properties()) {
        const std::string& name = property.name.Text();
        switch (property.kind) {
        case ShaderProperty::Kind::Float:
            text += "uniform float " + name + ";\n";
            break;
        case ShaderProperty::Kind::Color:
        case ShaderProperty::Kind::Vector:
            text += "uniform vec4 " + name + ";\n";
            break;
        case ShaderProperty::Kind::Texture:
            text += "uniform sampler2D " + name + ";\nuniform vec4 " + name + "_ST;\n";
            text += "vec2 Tiled" + name + "(vec2 uv) { return uv * " + name + "_ST.xy + " + name + "_ST.zw; }\n";
            break;
        }
    }
    return text;
}

// Made at first need and shared by all programs. A name that isn't listed gives white; "normal" is
// a direction straight out of the surface.
Texture& PlainTexture(const std::string& name) {
    static std::map<std::string, AssetRef<Texture>> textures;
    AssetRef<Texture>& texture = textures[name];
    if (!texture) {
        Color32 color(255, 255, 255);
        if (name == "black") color = {0, 0, 0};
        if (name == "clear") color = {0, 0, 0, 0};
        if (name == "gray") color = {128, 128, 128};
        if (name == "normal") color = {128, 128, 255};
        texture = Texture::Make(Picture(4, 4, color));
    }
    return *texture;
}

} // namespace

ShaderProgram::ShaderProgram(const Shader& shader, ShaderUse use, FogCurve fog)
    : m_program(CompleteVertexCode(Declarations(shader), shader.VertexCode(), use),
                CompleteFragmentCode(Declarations(shader), shader.FragmentCode(), use, fog)),
      m_objectToWorld(m_program.FindUniform("u_objectToWorld")),
      m_lightmapPlace(m_program.FindUniform("u_lightmapPlace")),
      m_clip(m_program.FindUniform("u_clip")) {
    m_program.SetUnit("u_lightmap", LightmapUnit);
    for (const ShaderProperty& property : shader.Properties()) {
        PropertyName vector = property.name;
        if (property.kind == ShaderProperty::Kind::Texture) {
            // The unit is the texture's place in m_textures, the same number under which Use binds
            // it later.
            m_program.SetUnit(vector.Text(), static_cast<int>(m_textures.size()));
            m_textures.push_back({vector, property.texture});
            // From here on the property stands for its tiling vector, so a texture gets a slot in
            // both lists.
            vector = vector.TilingAndOffset();
        }
        const int uniform = m_program.FindUniform(vector.Text());
        const bool isFloat = property.kind == ShaderProperty::Kind::Float;
        // The empty last value differs from everything, so the first use sends the vector even
        // when it is the default. Uniforms that the compiler dropped have location -1 and get no
        // slot.
        if (uniform >= 0) m_vectors.push_back({vector, uniform, isFloat, property.value, std::nullopt});
    }
}

void ShaderProgram::Use(std::span<const PropertyValues* const> layers) {
    m_program.Use();
    for (VectorSlot& slot : m_vectors)
        UseVector(slot, layers);

    for (size_t unit = 0; unit < m_textures.size(); ++unit) {
        Texture* texture = nullptr;
        for (const PropertyValues* layer : layers) {
            const AssetRef<Texture>* found = layer->FindTexture(m_textures[unit].name);
            // The first layer with a real texture wins. One that has the name but holds null
            // doesn't end the search, so a later layer or the default can still fill in.
            if (found && (texture = found->Get())) break;
        }
        if (!texture) texture = &PlainTexture(m_textures[unit].byDefault);
        GraphicsDevice::BindTexture(static_cast<int>(unit), texture->OnDevice());
    }
}

void ShaderProgram::UseVector(VectorSlot& slot, std::span<const PropertyValues* const> layers) {
    const Vector4* value = &slot.byDefault;
    for (const PropertyValues* layer : layers) {
        if (const Vector4* found = layer->FindVector(slot.name)) {
            value = found;
            break;
        }
    }
    // Uniforms belong to the program and outlast a switch to another, so what was sent last still
    // holds. This is true only while nothing else writes them.
    if (slot.value == *value) return;
    slot.value = *value;
    if (slot.isFloat)
        glUniform1f(slot.uniform, value->x);
    else
        glUniform4fv(slot.uniform, 1, &value->x);
}

// Sent at each call without comparison.
void ShaderProgram::SetObjectToWorld(const Matrix4& matrix) {
    glUniformMatrix4fv(m_objectToWorld, 1, GL_FALSE, matrix.values.data());
}

void ShaderProgram::SetLightmap(int index, const Vector4& place) {
    // A shader that never asks for LightmapUv has no such uniform; then the texture needn't be
    // bound either.
    if (m_lightmapPlace < 0) return;
    const std::vector<Lightmap>& lightmaps = Environment::Lightmaps();
    // A negative index becomes a huge number here and fails the range check like one past the end;
    // both get plain white.
    const auto slot = static_cast<size_t>(index);
    Texture* texture = slot < lightmaps.size() ? lightmaps[slot].color.Get() : nullptr;
    GraphicsDevice::BindTexture(LightmapUnit, (texture ? *texture : PlainTexture("white")).OnDevice());
    glUniform4fv(m_lightmapPlace, 1, &place.x);
}

void ShaderProgram::SetClip(const Vector4& clip) {
    // Many parts of a batch may share a rectangle, so only a change from the last one is sent.
    if (m_clipValue == clip) return;
    m_clipValue = clip;
    glUniform4fv(m_clip, 1, &clip.x);
}

} // namespace engine
