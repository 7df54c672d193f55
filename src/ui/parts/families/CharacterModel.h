/// A character in 3D on a view: an actor before a camera of its own. A tap plays its next motion, a drag turns it.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Texture.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {
class QZActor;
enum class FramingUse : std::int32_t;
} // namespace game

namespace game::Parts::Characters {

class Model : public SetByCharacter,
              public engine::IPointerDown,
              public engine::IPointerUp,
              public engine::IBeginDrag,
              public engine::IDrag {
    LEAF_PART(Model, SetByCharacter)

public:
    /// While it is set, no model is loaded anywhere.
    static inline bool ignoreLoadModel = false;

    void SetModel(std::int32_t characterID);
    void DestroyModel();
    /// The one that is shown or being loaded; 0 for none.
    std::int32_t characterID() const { return m_characterID; }
    Ref<QZActor> createdActor() const { return m_createdActor; }
    bool IsDone() const { return static_cast<bool>(m_createdActor); }

    /// Plays the next of its motions. False when there is none.
    bool ShowMotion();
    /// An actor that lacks the action stands.
    virtual void SetAction(const std::string& actionName);
    /// Sets the action once the actor has come.
    engine::Routine SetActionAsync(std::string actionName);

    void SetModelRotation(float degree);
    float firstDegree() const { return m_firstDegree; }
    void RefreshOffset();
    void RefreshScale();
    void RefreshCharacterLight();

    void SetInteractable(bool isInteractable) { interactable = isInteractable; }
    void SetPlayAuto(bool plays) { playAuto = plays; }
    void SetTerm(float seconds) { term = seconds; }
    void SetLoop(bool loops) { loop = loops; }
    void SetForceLoadWhenLoading(bool forces) { forceLoadWhenLoading = forces; }
    void SetActions(std::vector<std::string> actionNames) { actions = std::move(actionNames); }
    void SetUsingType(FramingUse use) { usingType = use; }
    void SetBatchScaleFactor(float factor) { batchScaleFactor = factor; }
    void SetCharacterLightDirection(const engine::Vector3& direction) { characterLightDirection = direction; }
    void SetCharacterLightRampTexture(const Ref<engine::Texture>& ramp) { characterLightRampTexture = ramp; }
    void SetCharacterLightRampDiffuseIntensity(float intensity) { characterLightRampDiffuseIntensity = intensity; }
    void SetCharacterLightRampRimIntensity(float intensity) { characterLightRampRimIntensity = intensity; }
    void SetTextureColor(const engine::Color& color) { texture->SetColor(color); }
    void SetModelCameraPosition(const engine::Vector3& position);

    /// The second follows the first also when nothing new is loaded.
    engine::BoundEvent<> onWillLoadModel;
    engine::BoundEvent<> onLoadedModel;

protected:
    /// Gets none when the actor couldn't be made.
    virtual void OnCreateActor(const Ref<QZActor>& actor);
    /// For a class that makes its actor by other means.
    void SetCharacterID(std::int32_t characterID) { m_characterID = characterID; }
    engine::Graphic& Picture() const { return *texture; }

    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

    void OnPointerDown(const engine::PointerEvent&) override {}
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;

private:
    void DestroyCreatedActor();
    std::string ActionOrStand(const std::string& actionName) const;
    engine::Routine PlayMotions();

    Ref<engine::GameObject> model; // turns, and holds the actor; its parent has a tenth of the world's scale
    Ref<engine::Graphic> texture;
    Ref<engine::Camera> modelCamera;
    float turnRate = 1.0f; // degrees for each pixel
    bool interactable = false;
    bool playAuto = false;
    float term = 3.0f; // seconds between motions that play by themselves
    bool loop = false;
    bool forceLoadWhenLoading = false; // otherwise a character that comes during a load is dropped
    float batchScaleFactor = 1.0f;
    std::vector<std::string> actions;
    FramingUse usingType{};
    engine::Vector3 characterLightDirection{0.9f, 0.2f, 1.0f};
    engine::AssetRef<engine::Texture> characterLightRampTexture;
    float characterLightRampDiffuseIntensity = 1.0f;
    float characterLightRampRimIntensity = 0.5f;

    engine::RoutineHandle m_loading;
    engine::RoutineHandle m_playing;
    Ref<QZActor> m_createdActor;
    std::int32_t m_characterID = 0;
    size_t playedAction = 0;
    std::vector<std::string> listCreatedActionName;

    bool m_isCreated = false; // a hidden part gets its record before its creation step
    float m_firstDegree = 0.0f;
    bool draggingModel = false;
    float firstTouchDegree = 0.0f;
    engine::Vector2 firstTouch;

    engine::Vector3 unitOffset;
    float reverseUnitRadius = 1.0f;
    engine::Vector3 offsetScale = engine::Vector3::One();
    engine::Vector3 offsetPosition;
};

/// Carries a screen's settings to the model.
class ModelPrefabParts : public PrefabPartsWithType<Model> {
    ENGINE_CLASS(ModelPrefabParts, PrefabPartsWithType<Model>)

public:
    void SetTextureColor(const engine::Color& color);
    void SetInteractable(bool isInteractable);

    engine::BoundEvent<> onWillLoadModel;
    engine::BoundEvent<> onLoadedModel;

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnWillLoadModel() { onWillLoadModel.Call(); }
    void OnLoadedModel() { onLoadedModel.Call(); }

    bool interactable = false;
    FramingUse usingType{};
    bool playAuto = false;
    float term = 3.0f;
    bool loop = false;
    bool forceLoadWhenLoading = false;
    engine::Color textureColor = engine::Color::White();
    bool customizeActions = false;
    std::vector<std::string> customizedActions;
    float batchScaleFactor = 1.0f;
    engine::Vector3 characterLightDirection{0.9f, 0.2f, 1.0f};
    engine::AssetRef<engine::Texture> characterLightRampTexture; // daylight unless set
    float characterLightRampDiffuseIntensity = 1.0f;
    float characterLightRampRimIntensity = 0.5f;
    engine::Vector3 modelCameraPos;
};

} // namespace game::Parts::Characters
