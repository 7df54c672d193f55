/*
 * Reads shader texts into settings, properties and two pieces of code, keeps the shaders by name,
 * and compiles programs from them when drawing asks. `FromText` reads settings up to the line
 * "vertex", cuts the rest in two and enters the shader in a map that the whole program shares.
 * `Find` looks there first, after bringing back the built-in shaders if "Missing" is gone, and
 * then in the content's files. `ProgramFor` falls back on "Missing", so that one has to compile.
 */
#include "engine/draw/assets/Shader.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/Saturate.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/Resources.h"
#include "engine/draw/device/BuiltInShaders.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/ShaderProgram.h"
#include "engine/draw/scene/Light.h"

namespace engine {

CLASS_TABLE(Shader)

namespace {

using ShadersByName = std::map<std::string, AssetRef<Shader>, std::less<>>;

// An entry can stay after its shader is gone, so finding the name isn't enough: test the reference
// as well.
ShadersByName& Loaded() {
    static ShadersByName shaders;
    return shaders;
}

template <class Value>
struct Choice {
    const char* word;
    Value value;
};

template <class Value, size_t Count>
Value Choose(LineWords& words, const char* what, const Choice<Value> (&choices)[Count]) {
    const std::string word = words.Word(what);
    for (const Choice<Value>& choice : choices)
        if (word == choice.word) return choice.value;
    words.Fail(std::string(what) + " can't be " + word);
}

constexpr Choice<int> Queues[] = {{"Background", RenderQueue::Background},
                                  {"Geometry", RenderQueue::Geometry},
                                  {"AlphaTest", RenderQueue::AlphaTest},
                                  {"Transparent", RenderQueue::Transparent},
                                  {"Overlay", RenderQueue::Overlay}};
constexpr Choice<BlendMode> Blends[] = {{"Off", BlendMode::Off},
                                        {"Alpha", BlendMode::Alpha},
                                        {"Premultiplied", BlendMode::Premultiplied},
                                        {"Add", BlendMode::Add},
                                        {"Multiply", BlendMode::Multiply}};
constexpr Choice<CullMode> Culls[] = {{"Off", CullMode::Off}, {"Back", CullMode::Back}, {"Front", CullMode::Front}};
constexpr Choice<DepthMode> Depths[] = {
    {"Off", DepthMode::Off}, {"Test", DepthMode::Test}, {"TestWrite", DepthMode::TestWrite}};

} // namespace

// Defined here because the header only declares `ShaderProgram`, and destroying the pointers in
// `m_programs` needs the whole type.
Shader::Shader() = default;
Shader::~Shader() = default;

Ref<Shader> Shader::Find(std::string_view name) {
    ShadersByName& shaders = Loaded();
    // An engine takes its assets with it; the next one starts with the built-in shaders again.
    if (const auto missing = shaders.find("Missing"); missing == shaders.end() || !missing->second) {
        // Only dead entries go, so other living shaders can still be found. `FromText` then enters
        // the built-in ones in this same map.
        std::erase_if(shaders, [](const auto& entry) { return !entry.second; });
        for (const char* text : BuiltInShaderTexts())
            AssetLoaders::MarkShared(*FromText(text, "a built-in shader"));
    }
    const auto found = shaders.find(name);
    if (found != shaders.end() && found->second) return found->second;
    const Ref<Shader> inFile = Resources::Load<Shader>("Shaders/" + std::string(name));
    // A file whose shader gives itself another name counts as not found.
    return inFile && inFile->Name() == name ? inFile : nullptr;
}

Ref<Shader> Shader::Missing() {
    return Find("Missing");
}

Ref<Shader> Shader::FromText(std::string_view text, const std::string& file) {
    const Ref<Shader> shader = new Shader;
    try {
        const size_t vertexStart = ForEachLine(text, [&](LineWords& words) {
            if (words.Take("vertex")) return false;
            shader->ReadLine(words);
            words.End();
            return true;
        });
        const std::string_view code = text.substr(vertexStart);
        // The line break in the search means that the word counts only at the very start of a
        // line, not indented.
        const size_t fragmentLine = code.find("\nfragment");
        if (shader->Name().empty()) throw Error("its name is missing");
        if (fragmentLine == std::string_view::npos) throw Error("it has no \"vertex\" and \"fragment\" code");
        // With "A", "fragment" and "B" on three lines, `fragmentLine` is 1, the vertex code is "A"
        // and its line break, `fragmentStart` is 10, and the fragment code is a line break and
        // "B". If the text ends right after "fragment", `min` turns npos into the size and the
        // code is empty.
        const size_t fragmentStart = std::min(code.find('\n', fragmentLine + 1), code.size());
        shader->m_vertexCode = code.substr(0, fragmentLine + 1);
        shader->m_fragmentCode = code.substr(fragmentStart);
    } catch (const Error& error) {
        Log::Error("The shader in \"" + file + "\" can't be read: " + error.what());
        DestroyNow(shader);
        return nullptr;
    }
    Loaded()[shader->Name()] = shader;
    return shader;
}

void Shader::ReadLine(LineWords& words) {
    const std::string what = words.Word("a setting");
    if (what == "shader")
        m_shaderName = words.Word("the shader's name");
    else if (what == "queue") {
        m_queue = Choose(words, "the queue", Queues);
        // Counts from the named queue: "Transparent + 1" gives 3000 + 1 = 3001, drawn after what
        // is at 3000.
        if (words.Take("+"))
            m_queue = ToInt32(static_cast<float>(m_queue) + words.Number("what is added to the queue"));
    } else if (what == "blend")
        m_blend = Choose(words, "the blending", Blends);
    else if (what == "cull")
        m_cull = Choose(words, "the culling", Culls);
    else if (what == "depth")
        m_depth = Choose(words, "the depth", Depths);
    else if (what == "property")
        ReadProperty(words);
    else
        words.Fail("there is no setting \"" + what + "\"");
}

void Shader::ReadProperty(LineWords& words) {
    using Kind = ShaderProperty::Kind;
    constexpr Choice<Kind> Kinds[] = {
        {"float", Kind::Float}, {"color", Kind::Color}, {"vector", Kind::Vector}, {"texture", Kind::Texture}};

    ShaderProperty property{.name = PropertyName(words.Word("the property's name")), .value = {}, .texture = {}};
    property.kind = Choose(words, "the property's kind", Kinds);
    if (property.kind == Kind::Texture) {
        property.texture = words.Word("the plain texture");
        const auto isTexture = [](const ShaderProperty& other) { return other.kind == Kind::Texture; };
        // Counts the textures read so far, before this one is added: with `UploadUnit` of them
        // there, one more is refused.
        if (std::ranges::count_if(m_properties, isTexture) == GraphicsDevice::UploadUnit)
            words.Fail("a shader can't have that many textures");
        property.value = {1.0f, 1.0f, 0.0f, 0.0f};
    } else {
        property.value.x = words.Number("the property's value");
        if (property.kind != Kind::Float) {
            property.value.y = words.Number("the second value");
            property.value.z = words.Number("the third value");
            property.value.w = words.Number("the fourth value");
        }
    }
    m_properties.push_back(std::move(property));
}

// A texture property answers to two names: "_MainTex" and "_MainTex_ST" find the same entry, whose
// value is the tiling and offset.
const ShaderProperty* Shader::FindProperty(PropertyName name) const {
    for (const ShaderProperty& property : m_properties) {
        if (property.name == name) return &property;
        if (property.kind == ShaderProperty::Kind::Texture && property.name.TilingAndOffset() == name) return &property;
    }
    return nullptr;
}

ShaderProgram& Shader::ProgramFor(ShaderUse use) {
    // Depends on the order of `FogMode`: what comes after `Linear` gets the exponential program.
    // It is read at each call, so a change of fog can pick the other slot.
    const FogCurve fog =
        Environment::GetFog().mode > FogMode::Linear ? FogCurve::Exponential : FogCurve::Linear; // or none
    std::unique_ptr<ShaderProgram>& program = m_programs[static_cast<size_t>(use)][static_cast<size_t>(fog)];
    if (program && program->IsAlive()) return *program;
    try {
        program = std::make_unique<ShaderProgram>(*this, use, fog);
    } catch (const Error& error) {
        Log::Error("The shader \"" + Name() + "\" can't be compiled: " + error.what());
        // "Missing" has nothing to fall back on: compiling it again below would fail in the same
        // way.
        if (Name() == "Missing") throw;
        // The substitute stays in this shader's slot, so the failed compiling and its log line
        // aren't repeated while it is alive.
        program = std::make_unique<ShaderProgram>(*Missing(), use, fog);
    }
    return *program;
}

} // namespace engine
