/// The stages that running events have opened in the current world group.
#pragma once

#include "screens/stage/map/StageItems.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/views/ViewController.h"

namespace game {

NAMED_CLASS(EventStageUI, ViewControllerIn)
NAMED_CLASS(EventStageItem, StageItem)

class EventStageItems : public GridList<StageData> {
    ENGINE_CLASS(EventStageItems, GridList<StageData>)

public:
    using GridList::SetItems;
    void SetItems();

protected:
    /// A list that stays open drops what has ended.
    void OnFrame() override;
};

/// Shows its root if there are event stages when it is enabled.
class EventStageButton : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(EventStageButton, BindFiendsByViewTableEditor)

public:
    /// Looks once, and ends after that much real time.
    static engine::Routine Check(engine::Ref<engine::GameObject> root, float waitSeconds);

    const engine::Ref<engine::GameObject>& root() const { return m_Root; }
    float waitSeconds() const { return m_WaitSeconds; }

protected:
    void OnEnable() override;
    void OnDisable() override { m_check.Stop(); }

private:
    engine::Ref<engine::GameObject> m_Root;
    float m_WaitSeconds = 1.0f;

    engine::RoutineHandle m_check;
};

/// Counts the event stages that the player hasn't visited.
class EventStagesNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabPartsWithType<std::shared_ptr<StageData>> {
    ENGINE_CLASS(EventStagesNewMarkPrefabParts, AbstractNewMarkAndCountPrefabPartsWithType<std::shared_ptr<StageData>>)

protected:
    std::vector<std::shared_ptr<StageData>> items() override;
    bool IsNew(const std::shared_ptr<StageData>& item) override;
};

} // namespace game
