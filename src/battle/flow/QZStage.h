/// The stage that a battle or the lobby is played on.
#pragma once

#include "core/ComponentEx.h"

#include <map>

namespace engine {
class Renderer;
} // namespace engine

namespace game {

class IntegratedEnvironment;
class LightmapToPrefab;
class PlanarReflection;

// TODO: creation from the tables, the grids, the layer cameras and the mobs.
class QZStage : public ComponentEx {
    ENGINE_CLASS(QZStage, ComponentEx)

public:
    /// The one that was made last; absent once any stage is destroyed.
    static engine::Ref<QZStage> currentStage() { return s_currentStage; }

    /// Switches all cameras of the current stage; without a stage nothing happens.
    // TODO: switch the cameras of the current stage.
    static void SetActiveCamera(bool active) {}

    // The users of a render layer, whose camera runs only while it has some. The count doesn't go below 0.
    // TODO: RefreshCameraVisible after each change.

    void AddUsingLayerCount(int layerIndex, int count) { dicUsingLayerCounter[layerIndex] += count; }
    void RemoveUsingLayerCount(int layerIndex, int count);
    static int GetUsingLayerCount(int layerIndex) { return dicUsingLayerCounter[layerIndex]; }

    engine::Ref<LightmapToPrefab> lightmapBase() const { return m_lightmapBase; }
    engine::Ref<IntegratedEnvironment> enviBase() const { return m_enviBase; }
    void ApplyEnvPreset(const std::string& name);

    /// The stage's mirrors show the skinned meshes of the object.
    virtual void AddDynamicReflectionRenderer(const engine::GameObject& object);
    virtual void RemoveDynamicReflectionRenderer(const engine::GameObject& object);
    /// Scenery is mirrored in the lobby only.
    virtual void AddStaticReflectionRenderer(const std::vector<engine::Ref<engine::Renderer>>& renderers) {}
    virtual void RemoveStaticReflectionRenderer(const std::vector<engine::Ref<engine::Renderer>>& renderers) {}

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    static inline engine::Ref<QZStage> s_currentStage;
    static inline std::map<int, int> dicUsingLayerCounter;

    engine::Ref<LightmapToPrefab> m_lightmapBase;
    engine::Ref<IntegratedEnvironment> m_enviBase;
    std::vector<engine::Ref<PlanarReflection>> listPlanarReflection;
};

} // namespace game
