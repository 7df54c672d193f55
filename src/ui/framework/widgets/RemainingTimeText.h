/// Shows how long it takes until a moment of the server's clock: "3 d 4 h", "12 min 5 s".
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/widgets/PrefabParts.h"

#include <optional>

namespace game {

class LocalizeText;

class RemainingTimeText : public engine::Component {
    ENGINE_CLASS(RemainingTimeText, engine::Component)

public:
    using UpdateRemainingTimeEvent = engine::BoundEvent<std::int64_t>;

    /// 0 is no time. It ticks from now on, also on an inactive object, until the component is switched off.
    void SetTargetTime(std::int64_t targetTime);
    std::int64_t DeltaSeconds() const;
    /// Gets the seconds that are left, whenever they have changed.
    UpdateRemainingTimeEvent& OnUpdateRemainingTime() { return onUpdateRemainingTime; }

    bool StartUpdateTime();
    void StopUpdateTime();
    /// Shows what is left now; false when that hasn't changed, or has no end.
    bool CheckAndSetRemainingTimeText();
    /// Shows a duration once.
    bool SetRemainingTimeText(std::int64_t deltaSeconds);

    void SetActive(bool active);
    bool active() const;

protected:
    void OnEnable() override { StartUpdateTime(); }
    void OnDisable() override { StopUpdateTime(); }

private:
    const std::vector<engine::Ref<LocalizeText>>& Texts();
    engine::Routine UpdateTime();

    engine::Ref<engine::GameObject> root;         // its own object unless set
    std::vector<engine::Ref<LocalizeText>> texts; // all below it unless set
    bool showMinus = false;                       // goes on below 0; the first such value stays
    std::string stringKey;                        // a text that the time is filled into
    UpdateRemainingTimeEvent onUpdateRemainingTime;

    std::int64_t m_targetTime = 0;
    std::optional<std::int64_t> m_lastDeltaSeconds; // none while the texts show something else
    engine::RoutineHandle m_updateTime;
};

class RemainTimeMarkPrefabParts : public PrefabPartsWithType<RemainingTimeText> {
    ENGINE_CLASS(RemainTimeMarkPrefabParts, PrefabPartsWithType<RemainingTimeText>)
};

} // namespace game
