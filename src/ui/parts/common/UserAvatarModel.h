/// A player's avatar in 3D on a view: an actor before a camera of its own, in a light of its own.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/math/Color.h"
#include "records/UserPartsData.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace engine {
class RawImage;
} // namespace engine

namespace game {

class QZActor;
class SetDynamicRenderTexture;
class UIModelGlobalEnvironment;
class UserModelTouchInteraction;
enum class UsingType : std::int32_t;

class UserAvatarModel : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(UserAvatarModel, BindFiendsByViewTableEditor)

public:
    static constexpr std::int32_t NoUniqueID = -1;

    // An actor of the same character stays and changes its clothes. Of two requests the later one holds.

    void Set(const UserPartsData& partsData, UsingType usingType, std::int32_t actorUniqueID = NoUniqueID);
    engine::Routine SetAsync(UserPartsData partsData, UsingType usingType, std::int32_t actorUniqueID = NoUniqueID);
    void DestroyModel();

    /// Turns it back to where the template had it.
    void ResetRotation();
    void RefreshCharacterLight();
    void SetAnchor();
    void SetIdle();

    void SetAllowAction(bool isAllowed);
    void SetAllowDrag(bool isAllowed);
    void SetShowLoadingIndicator(bool shows) { showLoadingIndicator = shows; }
    void SetLoadingIndicatorPositionAsModel(bool isOnModel) { setLoadingIndicatorPositionAsModel = isOnModel; }
    void SetTextureColor(const engine::Color& color);
    void SetCharacterLightDirection(const engine::Vector3& direction) { characterLightDirection = direction; }
    void SetCharacterLightRampTexture(const engine::Ref<engine::Texture>& ramp) { characterLightRampTexture = ramp; }
    void SetCharacterLightRampDiffuseIntensity(float intensity) { characterLightRampDiffuseIntensity = intensity; }
    void SetCharacterLightRampRimIntensity(float intensity) { characterLightRampRimIntensity = intensity; }
    /// The model is still built, for who shows it otherwise, but takes no touches.
    void SetDoNotShowImage(bool disable);

    engine::Ref<engine::GameObject> Root() const { return root; }
    float firstDegree() const { return m_firstDegree; }
    engine::Ref<QZActor> createdActor() const { return m_createdActor; }

    engine::BoundEvent<> onWillLoadModel;
    engine::BoundEvent<> onLoadedModel;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    /// False when there is nothing to show.
    bool BeginRequest(const UserPartsData& partsData);
    void PrepareActor(const UserPartsData& partsData, std::int32_t actorUniqueID);
    void FinishRequest();
    void QueueAction(std::string actionName);

    engine::Ref<engine::GameObject> root;
    engine::Ref<SetDynamicRenderTexture> dynamicRT;
    engine::Ref<engine::RawImage> texture;
    engine::Ref<UserModelTouchInteraction> interactComp;
    engine::Ref<UIModelGlobalEnvironment> globalEnviBase; // the first one below it unless set
    bool setLoadingIndicatorPositionAsModel = true;
    bool showRawImage = true;
    bool showLoadingIndicator = true;
    engine::Vector3 characterLightDirection{0.9f, 0.2f, 1.0f};
    engine::AssetRef<engine::Texture> characterLightRampTexture;
    float characterLightRampDiffuseIntensity = 1.0f;
    float characterLightRampRimIntensity = 0.5f;

    float m_firstDegree = 0.0f;
    engine::Ref<QZActor> m_createdActor;
    std::int32_t m_characterID = 0; // of that actor
    std::uint32_t m_request = 0;
};

class UserAvatarModelPrefabParts : public PrefabPartsWithType<UserAvatarModel> {
    ENGINE_CLASS(UserAvatarModelPrefabParts, PrefabPartsWithType<UserAvatarModel>)

public:
    engine::BoundEvent<> onWillLoadModel;
    engine::BoundEvent<> onLoadedModel;

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnWillLoadModel() { onWillLoadModel.Call(); }
    void OnLoadedModel() { onLoadedModel.Call(); }
    void StopListening();

    bool allowTouchAction = false;
    bool allowDragRotation = false;
    bool doNotShowImage = false;
    bool setLoadingIndicatorPositionAsModel = true;
    engine::Color textureColor = engine::Color::White();
    engine::Vector3 characterLightDirection{0.9f, 0.2f, 1.0f};
    engine::AssetRef<engine::Texture> characterLightRampTexture; // daylight unless set
    float characterLightRampDiffuseIntensity = 1.0f;
    float characterLightRampRimIntensity = 0.5f;
};

} // namespace game
