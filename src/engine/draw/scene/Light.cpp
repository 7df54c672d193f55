/*
 * Keeps the lights that are switched on and the values that hold for the whole scene. Lights enter
 * and leave the list as they are enabled and disabled, and the last in it is the current one. The
 * environment's functions read and write one shared record, where a value holds until it is set
 * again.
 */
#include "engine/draw/scene/Light.h"

namespace engine {

CLASS_TABLE(Light, FIELD(m_color), FIELD(m_intensity))
ENUM_TABLE(FogMode, MEMBER(Off), MEMBER(Linear), MEMBER(Exponential), MEMBER(ExponentialSquared))

namespace {

std::vector<Ref<Light>> g_lights; // switched on, in that order

struct EnvironmentValues {
    Color ambient{0.2f, 0.2f, 0.2f};
    Fog fog;
    std::vector<Lightmap> lightmaps;
    Environment::Culling culling = Environment::Culling::Normal;
};

EnvironmentValues g_environment;

} // namespace

Ref<Light> Light::Current() {
    // With A and then B switched on, B counts; when B goes off, A does again.
    return g_lights.empty() ? nullptr : g_lights.back();
}

void Light::OnEnable() {
    g_lights.push_back(this);
}

void Light::OnDisable() {
    std::erase(g_lights, Ref<Light>(this));
}

const Color& Environment::AmbientLight() {
    return g_environment.ambient;
}

void Environment::SetAmbientLight(const Color& color) {
    g_environment.ambient = color;
}

const Fog& Environment::GetFog() {
    return g_environment.fog;
}

void Environment::SetFog(const Fog& fog) {
    g_environment.fog = fog;
}

const std::vector<Lightmap>& Environment::Lightmaps() {
    return g_environment.lightmaps;
}

void Environment::SetLightmaps(std::vector<Lightmap> lightmaps) {
    g_environment.lightmaps = std::move(lightmaps);
}

Environment::Culling Environment::GetCulling() {
    return g_environment.culling;
}

void Environment::SetCulling(Culling culling) {
    g_environment.culling = culling;
}

} // namespace engine
