/// The stage of the lobby: fills the slots of its decorations, and keeps mirrors, cameras and light in step with them.
#pragma once

#include "battle/stage/QZStage.h"

namespace engine {
class Animator;
} // namespace engine

namespace game {

class LobbyDecoManager;

class QZLobbyStage : public QZStage {
    ENGINE_CLASS(QZLobbyStage, QZStage)

public:
    /// The current stage, if it is the lobby's.
    static engine::Ref<QZLobbyStage> Current();

    engine::Ref<LobbyDecoManager> DecoManager() const { return decoManager; }

    // Decorations. A slot's name chooses the table of its ids: with "tier" in it THTier, else with "goods"
    // THLobbyDecoTable, else THItemList. An id without a row leaves the slot empty.

    void BuildDecoProp(const std::string& name, std::int32_t objectId);
    engine::Routine BuildDecoPropAsync(std::string name, std::int32_t objectId, std::function<void()> callback = {});
    void ReleaseDecoProp(const std::string& name);
    /// Tries an item in the slot, which becomes the selected one.
    void ChangeDecoProp(const std::string& name, std::int32_t itemId);
    // These go back to what the player has saved.
    void ResetDecoProp(TableEnum::decoType decoType);
    void ResetDecoProps();
    /// After several slots were built: lets the mirrors among them show the rest.
    void PostBuildProcess();

    /// Also done by itself whenever the player changes day and night.
    void SetEnvDayNight(TableEnum::WorldMode worldType);
    /// The background steps back while a screen covers the lobby's own.
    void FadeBG(bool fade);
    bool IsFade() const { return m_isFade; }

    // Effects are drawn with transparent terrain if there is any, and else with the actors.

    void RefreshStageLayerEffectAndCamera();
    /// Takes the effects away from the actors' camera, until it is reverted.
    void ChangeCameraCullingMaskForAR();
    void RevertCameraCullingMaskForAR();

    void AddDynamicReflectionRenderer(const engine::GameObject& object) override;
    void RemoveDynamicReflectionRenderer(const engine::GameObject& object) override;
    void AddStaticReflectionRenderer(const Renderers& renderers) override;
    void RemoveStaticReflectionRenderer(const Renderers& renderers) override;
    void OnActorCreateComplete(const engine::Ref<QZActor>& actor) override;
    bool IsVisibleStageCamera() const override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
    LayerNames UsingActorMask() const override { return {"Actor"}; }
    LayerNames UsingActorWithEffectMask() const override { return {"Actor", "Effect"}; }

private:
    void DrawEffectsWithTerrain();

    engine::Ref<engine::Animator> lobbyBGAnimator;
    engine::Ref<LobbyDecoManager> decoManager;

    Renderers storeReflectionRenderer; // what every mirror among the decorations shows
    std::map<CameraIndex, std::uint32_t> storeCameraCullingMask;
    bool m_isFade = false;
};

} // namespace game
