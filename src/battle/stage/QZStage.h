/// The stage that a battle or the lobby is played on, and the way to all that it has: its grids, areas, mobs, music,
/// environment, and the cameras that draw its layers one over another.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "battle/stage/QZStageMonsterControl.h"
#include "battle/stage/StageAttributeEffectControl.h"

#include <map>

namespace engine {
class Camera;
class Renderer;
} // namespace engine

namespace game {

class EventAreaContainer;
class GCameraBase;
class HeightDivision;
class IntegratedEnvironment;
class InvisibleCutsceneProp;
class LightmapToPrefab;
class PlanarReflection;
class QuadtreeGrid;
class QuadtreeObject;
class TileAttribute;
enum class ActiveCameraEffect : std::int32_t;

class QZStage : public ComponentEx {
    ENGINE_CLASS(QZStage, ComponentEx)

public:
    using LayerNames = std::vector<std::string>;
    using Renderers = std::vector<engine::Ref<engine::Renderer>>;

    /// The one that was made last; absent once any stage is destroyed.
    static engine::Ref<QZStage> currentStage() { return s_currentStage; }

    /// Makes the stage of a row of THStageList and loads its triggers. Absent if a row or the template is missing.
    static engine::Ref<QZStage> CreateStage(std::int32_t stageListTableID);
    /// Like `CreateStage`, over frames. The callback runs once, also when there is no stage.
    static engine::Routine CreateStageAsync(std::int32_t stageListTableID,
                                            std::function<void(engine::Ref<QZStage>)> callback);
    /// The second half of that: ground effects, environment, music and mobs.
    void Initialize(std::int32_t stageListTableID);
    engine::Routine InitializeAsync(std::int32_t stageListTableID);
    std::int32_t stageListTableID() const { return m_stageListTableID; }
    /// Whether the script that its row names is missing or damaged. Without it nothing ever happens in the scene.
    bool LacksScript() const;

    // The components beside it. A stage may lack all but the ground effects.

    engine::Ref<QuadtreeGrid> quadGridBase() const { return m_quadGridBase; }
    engine::Ref<HeightDivision> heightBase() const { return m_heightBase; }
    engine::Ref<EventAreaContainer> eventAreaContainer() const { return m_eventAreaContainer; }
    engine::Ref<TileAttribute> tileBase() const { return m_tileBase; }
    engine::Ref<StageAttributeEffectControl> attrEffectBase() const { return m_attrEffectBase; }
    engine::Ref<LightmapToPrefab> lightmapBase() const { return m_lightmapBase; }
    engine::Ref<IntegratedEnvironment> enviBase() const { return m_enviBase; }
    const QZStageMonsterControl& monsterControl() const { return m_monsterControl; }

    void ApplyEnvPreset(const std::string& name);
    /// 0 is the stage's first music and 1 its second; absent for none.
    engine::Ref<engine::AudioClip> GetReserveBGM(std::int32_t index) const;
    void ShowInvisibleCutsceneProp(bool show);

    // The ground.

    /// Just above the terrain from 1 over the position to 9 under it; the position's own height where there is none.
    static float GetTerrainHeight(const engine::Vector3& pos);
    /// 0 without a tile grid.
    std::uint8_t GetTileAttribute(const engine::Vector3& pos) const;
    /// What the ground under the target shows and plays for that movement, for the caller to start.
    AttributeEffectInfo OriginateAttributeEvent(const engine::GameObject& targetTrans,
                                                TableEnum::UnitAttributeType unitAttributeType,
                                                AttributeEventType eventType) const;
    /// Shows and plays it.
    void OriginateAttributeEvent(const engine::GameObject& targetTrans, TableEnum::UnitAttributeType unitAttributeType,
                                 AttributeEventType eventType, const engine::Vector3& offset,
                                 const engine::Vector3& scale) const;

    // Knock-back.

    /// The strongest push and the weakest resistance along its way; 0 for no limit.
    void SetActorLimitVelocity(float velocity, float velocityResistance);
    void ApplyActorVelocity(const engine::Ref<QZActor>& target, engine::Vector3 velocity,
                            engine::Vector3 velocityResistance, const engine::Vector3& velocityForward) const;

    // Objects.

    /// Lets searches find the object, and mirrors show it.
    void AddObjectToQuadtree(const engine::Ref<QuadtreeObject>& quadObject);
    void RemoveObjectToQuadtree(const engine::Ref<QuadtreeObject>& quadObject);
    /// The stage's mirrors show the skinned meshes of the object.
    virtual void AddDynamicReflectionRenderer(const engine::GameObject& object);
    virtual void RemoveDynamicReflectionRenderer(const engine::GameObject& object);
    /// Scenery is mirrored in the lobby only.
    virtual void AddStaticReflectionRenderer(const Renderers& renderers) {}
    virtual void RemoveStaticReflectionRenderer(const Renderers& renderers) {}
    virtual void OnActorCreateComplete(const engine::Ref<QZActor>& actor) {}

    // The camera set-ups that the template has below "CameraInfo", by name.

    engine::Ref<GCameraBase> GetDefineCamera(const std::string& camName) const;
    /// Switches the rig to that kind of camera and gives it those settings. A skill's close-up stays on top.
    bool ActiveDefineCamera(const std::string& camName, ActiveCameraEffect effectType, float delta);

    // The layer cameras, below the rig's own. A stage that was made without a rig has none. An index that names none
    // does nothing; only the first two take `All`.

    const std::vector<engine::Ref<engine::Camera>>& stageCameraList() const { return listStageCameras; }
    /// Switches the camera's object. With all of them the image effects go off, too.
    void SetActiveCamera(CameraIndex index, bool active);
    bool IsActiveCamera(CameraIndex index) const;
    void EnableCamera(CameraIndex index, bool enable);
    std::uint32_t GetCameraCullingMask(CameraIndex index) const;
    void ChangeCameraCullingMask(CameraIndex index, std::uint32_t mask);
    void ChangeCameraCullingMask(CameraIndex index, const LayerNames& layerNames);
    /// Enables the camera if one of these layers has users, and else disables it.
    void RefreshCameraLayer(CameraIndex index, std::initializer_list<std::string_view> layerNames);
    void RefreshCameraVisible();
    /// Whether the first camera that draws clears the picture.
    void SetCameraClearFlag(bool enable);
    void ApplyChildCameraFov();
    virtual bool IsVisibleStageCamera() const;

    // The users of a render layer, whose camera runs only while it has some. The count doesn't go below 0.

    void AddUsingLayerCount(int layerIndex, int count);
    void RemoveUsingLayerCount(int layerIndex, int count);
    static int GetUsingLayerObjectCount(std::string_view layerName);

    enum class CheckVisible { No, Yes };
    /// Collects the transparent terrain anew; with the check, only drops what has become inactive.
    void CalculateStageEffectLayer(CheckVisible checkVisible);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    /// What the actors' camera sees on a stage with transparent terrain, and on one without.
    virtual LayerNames UsingActorMask() const { return {"Actor", "Actor_Ghost"}; }
    virtual LayerNames UsingActorWithEffectMask() const { return {"Actor", "Actor_Ghost", "Effect"}; }

    bool HasTransparentTerrain() const { return !listEffectLayerObject.empty(); }

    std::vector<engine::Ref<PlanarReflection>> listPlanarReflection;

private:
    void InitializeScenery();
    void CalculateDefineCamera();
    void InitializeCamera();
    void CreateCamera(engine::Camera& mainCamera, int depth, const LayerNames& layerNames);
    void FinalizeCamera();
    engine::Camera* FindCamera(CameraIndex index) const;
    void UpdateEffectLayerObject();
    void RefreshClearModes();

    static inline engine::Ref<QZStage> s_currentStage;
    static inline std::map<int, int> dicUsingLayerCounter;

    std::int32_t m_stageListTableID = 0;
    engine::Ref<QuadtreeGrid> m_quadGridBase;
    engine::Ref<HeightDivision> m_heightBase;
    engine::Ref<EventAreaContainer> m_eventAreaContainer;
    engine::Ref<TileAttribute> m_tileBase;
    engine::Ref<StageAttributeEffectControl> m_attrEffectBase;
    engine::Ref<LightmapToPrefab> m_lightmapBase;
    engine::Ref<IntegratedEnvironment> m_enviBase;
    QZStageMonsterControl m_monsterControl;
    std::vector<engine::AssetRef<engine::AudioClip>> listReserveBGM;
    std::vector<engine::Ref<InvisibleCutsceneProp>> listInvisibleCutsceneProp;
    float limitVelocity = 0.0f;
    float limitVelocityResistance = 0.0f;

    std::map<std::string, engine::Ref<GCameraBase>> dicDefineCamera;
    std::vector<engine::Ref<engine::Camera>> listStageCameras;
    std::uint32_t reserveMainCameraCullingMask = 0;
    float reserveMainCameraDepth = 0.0f;
    bool refreshCameraClearFlag = true;
    std::vector<engine::Ref<engine::GameObject>> listEffectLayerObject; // the transparent terrain
    bool applyStageEffectLayer = false;
};

} // namespace game
