/// The script of one running quest. It outlives scenes, and its clock goes on while the game is paused.
#pragma once

#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/stage/QZTriggerOnClickButtonSystem.h"

namespace game {

class QZQuestTriggerSystem : public TriggerSystem {
public:
    /// The argument of QuestOnStartScene.
    enum class SceneType : std::int32_t { Title, Lobby, Battle, ChracterCreate, Tutorial };

    float timer() const override { return questTime; }
    void Free() override;
    /// Each slow step raises the game-time events.
    bool Update() override;

    std::int32_t questID = 0;
    float questTime = 0.0f;
    /// The script goes on after its quest was rewarded.
    bool dontDestroyImmidiate = false;
    /// One of its triggers has passed.
    bool wasItTriggerOnce = false;
    QZTriggerOnClickButtonSystem onClickButtonSystem{*this};

protected:
    void CreateDefaultEvent() override;
    void DoEnterAction(TriggerObject& triggerObject) override;
    void OnPreEvent(EventType eventType, TriggerArguments& arguments) override;
};

} // namespace game
