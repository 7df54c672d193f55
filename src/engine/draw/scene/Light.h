/// The light of a scene: one sun, the light from all around, baked light, and fog.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Texture.h"
#include "engine/math/Color.h"
#include "engine/objects/GameObject.h"

namespace engine {

/// Shines along its object's forward direction, from everywhere. The one switched on last counts.
class Light : public Component {
    ENGINE_CLASS(Light, Component)

public:
    /// None while no light is switched on.
    static Ref<Light> Current();

    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) { m_color = color; }
    float Intensity() const { return m_intensity; }
    void SetIntensity(float intensity) { m_intensity = intensity; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Color m_color = Color::White();
    float m_intensity = 1.0f;
};

enum class FogMode { Off, Linear, Exponential, ExponentialSquared };
ENGINE_ENUM(FogMode)

struct Fog {
    FogMode mode = FogMode::Off;
    Color color{0.5f, 0.5f, 0.5f};
    float start = 0.0f; ///< Linear fog's distances.
    float end = 300.0f;
    float density = 0.01f; ///< How dense exponential fog is.

    bool operator==(const Fog&) const = default;
};

/// Light that was baked for the renderers that name it.
struct Lightmap {
    AssetRef<Texture> color;
    AssetRef<Texture> direction; ///< Kept for whoever reads it back; drawing uses the colour alone.
};

/// What holds for everything that is drawn; may be changed between two cameras.
namespace Environment {

const Color& AmbientLight();
void SetAmbientLight(const Color& color);
const Fog& GetFog();
void SetFog(const Fog& fog);
/// A renderer whose lightmap isn't among them is drawn with a white one.
const std::vector<Lightmap>& Lightmaps();
void SetLightmaps(std::vector<Lightmap> lightmaps);

/// Inverted culling hides front faces instead: for mirrored views.
enum class Culling { Normal, Inverted };
Culling GetCulling();
void SetCulling(Culling culling);

} // namespace Environment

} // namespace engine
