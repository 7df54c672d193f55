/// The stage on which the gacha's machine stands and a draw is shown, and the frame of its scene.
#pragma once

#include "battle/stage/QZStage.h"
#include "core/ISceneFrame.h"

namespace game {

class GachaDirectingCutScene;
struct BuyGoodsResponse;

class QZGachaStage : public QZStage {
    ENGINE_CLASS(QZGachaStage, QZStage)

public:
    /// The current stage, if it is one of these.
    static engine::Ref<QZGachaStage> Current();

    /// Shows the machine of a page. `model` is the page's own, and is made at its first visit.
    void SetGachaSlot(std::int32_t actorID, engine::Ref<QZActor>& model);

    void CreateGachaDirecting(std::int32_t goodsID, const BuyGoodsResponse& response);
    void DestroyGachaDirecting();
    /// For those who wait for the show.
    engine::RoutineHandle creatingDirecting() const { return m_creating; }
    /// What was drawn here since the last call; 0 for nothing.
    std::int32_t TakeDrawnGoodsID() { return std::exchange(m_drawnGoodsID, 0); }
    /// From a draw whose show couldn't be made, or was cut short, until the next `DestroyGachaDirecting` or draw.
    bool LacksDirecting() const { return m_lacksDirecting; }

protected:
    void OnCreate() override;

private:
    static constexpr const char* INDICATOR_KEY = "CreateGachaDirectingAsync";
    static constexpr const char* START_ACTION_NAME = "003";

    engine::Routine CreateGachaDirectingAsync(std::int32_t goodsID, BuyGoodsResponse response);
    void ShowHideObjects(bool show) const;

    engine::Ref<engine::GameObject> gachaSlotRoot;
    engine::Ref<engine::GameObject> gachaSlotChangeSmokeEffect;
    std::vector<engine::Ref<engine::GameObject>> hideObjects; // while a draw is shown

    engine::Ref<GachaDirectingCutScene> gachaDirecting;
    engine::RoutineHandle m_creating;
    bool m_lacksDirecting = false;
    std::int32_t m_drawnGoodsID = 0;
    engine::Vector3 originalCameraPos;
    engine::Vector3 originalCameraRotation;
    float originalFov = 0.0f;
};

/// Makes the stage, and frees what the scene has loaded when it ends.
class GachaFrame : public ComponentEx, public ISceneFrame {
    ENGINE_CLASS(GachaFrame, ComponentEx)

public:
    bool isLoadingComplete() override { return completeLoadScene; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    engine::Routine LoadStage();

    bool completeLoadScene = false;
};

} // namespace game
