/// How surfaces are drawn: a program for the graphics device and the properties that materials fill in.
///
/// A ".shader" file says, in any order before its code:
///
///     shader "Stage/Water"
///     queue Transparent + 1            // Background, Geometry, AlphaTest, Transparent, Overlay
///     blend Alpha                      // Off, Alpha, Premultiplied, Add, Multiply
///     cull Back                        // Off, Back, Front
///     depth TestWrite                  // Off, Test, TestWrite
///     property _Color color 1 1 1 1
///     property _Speed float 0.5
///     property _Wave vector 0 0 1 0
///     property _MainTex texture white  // white, black, clear, gray, normal
///     vertex
///         void main() { v_uv = Tiled_MainTex(a_uv); gl_Position = ToClip(a_position); }
///     fragment
///         void main() { o_color = texture(_MainTex, v_uv) * _Color; }
///
/// The code is GLSL ES 3; what it finds declared is listed in ShaderPrelude.cpp.
#pragma once

#include "engine/draw/assets/PropertyValues.h"

#include <array>
#include <memory>
#include <string>

namespace engine {

class LineWords;
class ShaderProgram;
enum class ShaderUse;

enum class BlendMode { Off, Alpha, Premultiplied, Add, Multiply };
enum class CullMode { Off, Back, Front };
enum class DepthMode { Off, Test, TestWrite };

/// Where in a camera's picture things are drawn; lower numbers first, from `Transparent` on from back to front.
namespace RenderQueue {

inline constexpr int Background = 1000;
inline constexpr int Geometry = 2000;
inline constexpr int AlphaTest = 2450;
inline constexpr int Transparent = 3000;
inline constexpr int Overlay = 4000;

} // namespace RenderQueue

struct ShaderProperty {
    enum class Kind { Float, Color, Vector, Texture };

    PropertyName name;
    Kind kind = Kind::Float;
    Vector4 value;       ///< A texture's: its tiling and offset.
    std::string texture; ///< The plain texture that stands in: "white", "black", "clear", "gray", "normal".
};

class Shader : public Asset {
    ENGINE_CLASS(Shader, Asset)

public:
    /// By the name that its file gives it: of those that are built in or loaded, else from the built-in content's file
    /// "Shaders/" and the name. None if there is none.
    static Ref<Shader> Find(std::string_view name);
    /// None, and one log line with `file`, for a text that can't be read. A later shader of the same name replaces the
    /// earlier one in `Find`.
    static Ref<Shader> FromText(std::string_view text, const std::string& file);
    /// What is drawn in place of missing shaders and materials: plain magenta.
    static Ref<Shader> Missing();

    /// The one that the file gives it, not the file's own.
    const std::string& Name() const override { return m_shaderName; }
    int Queue() const { return m_queue; }
    BlendMode Blend() const { return m_blend; }
    CullMode Cull() const { return m_cull; }
    DepthMode Depth() const { return m_depth; }
    const std::vector<ShaderProperty>& Properties() const { return m_properties; }
    const ShaderProperty* FindProperty(PropertyName name) const;
    const std::string& VertexCode() const { return m_vertexCode; }
    const std::string& FragmentCode() const { return m_fragmentCode; }

    /// Compiled at the first call; one that can't be gives the missing shader's. For this folder's drawing.
    ShaderProgram& ProgramFor(ShaderUse use);

protected:
    Shader();
    ~Shader() override;

private:
    void ReadLine(LineWords& words);
    void ReadProperty(LineWords& words);

    std::string m_shaderName;
    int m_queue = RenderQueue::Geometry;
    BlendMode m_blend = BlendMode::Off;
    CullMode m_cull = CullMode::Back;
    DepthMode m_depth = DepthMode::TestWrite;
    std::vector<ShaderProperty> m_properties;
    std::string m_vertexCode;
    std::string m_fragmentCode;
    std::array<std::array<std::unique_ptr<ShaderProgram>, 2>, 2> m_programs; // by use and fog
};

} // namespace engine
