/// A shader's code as the device runs it, and the values that it was last given. For the sources of this folder.
#pragma once

#include "engine/draw/assets/Shader.h"

namespace engine {

/// What holds for everything that one camera draws; laid out as the shaders' block "Frame".
struct FrameValues {
    Matrix4 worldToClip;
    Matrix4 worldToView;
    Vector4 cameraPosition;
    Vector4 targetSize; ///< Width and height in pixels, and one by each.
    Vector4 time;       ///< Seconds of game time, of real time, of the last frame.
    Vector4 ambient;
    Vector4 toLight;
    Vector4 lightColor;
    Vector4 fogColor;
    Vector4 fog; ///< FogMode, what is clear at the camera, how much less by distance, density.
};

/// A linked program; freed with the device.
class DeviceProgram {
public:
    /// Raises an Error with the compiler's words.
    DeviceProgram(const std::string& vertexCode, const std::string& fragmentCode);
    ~DeviceProgram();
    DeviceProgram(const DeviceProgram&) = delete;
    DeviceProgram& operator=(const DeviceProgram&) = delete;

    /// False once the device that it was made for is gone.
    bool IsAlive() const;
    /// Makes it the one that draws.
    void Use() const;
    /// -1 for one that the program doesn't read.
    int FindUniform(const std::string& name) const;
    /// Says that a sampler reads from a texture unit.
    void SetUnit(const std::string& sampler, int unit) const;

    /// For all programs: what the current camera draws with.
    static void SetFrame(const FrameValues& values);

private:
    uint32_t m_name = 0;
    uint32_t m_device = 0;
};

/// What the vertices come from.
enum class ShaderUse { Mesh, Batch };

/// Each has a program of its own: software devices compute both sides of a choice, for each pixel.
enum class FogCurve { Linear, Exponential };

/// A shader compiled for one use.
class ShaderProgram {
public:
    ShaderProgram(const Shader& shader, ShaderUse use, FogCurve fog);

    bool IsAlive() const { return m_program.IsAlive(); }
    /// Makes it draw with the first value that one of the layers has, else with the shader's own.
    void Use(std::span<const PropertyValues* const> layers);
    void SetObjectToWorld(const Matrix4& matrix);
    void SetLightmap(int index, const Vector4& place);
    /// Batches only: left, bottom, right, top.
    void SetClip(const Vector4& clip);

    /// The code that stands before and after every shader's own.
    static std::string CompleteVertexCode(const std::string& declarations, const std::string& code, ShaderUse use);
    static std::string CompleteFragmentCode(const std::string& declarations, const std::string& code, ShaderUse use,
                                            FogCurve fog = FogCurve::Linear);

private:
    struct VectorSlot {
        PropertyName name;
        int uniform;
        bool isFloat;
        Vector4 byDefault;
        std::optional<Vector4> value; // that the program has
    };
    struct TextureSlot {
        PropertyName name;
        std::string byDefault;
    };

    void UseVector(VectorSlot& slot, std::span<const PropertyValues* const> layers);

    DeviceProgram m_program;
    std::vector<VectorSlot> m_vectors;
    std::vector<TextureSlot> m_textures;
    int m_objectToWorld;
    int m_lightmapPlace;
    int m_clip;
    std::optional<Vector4> m_clipValue;
};

} // namespace engine
