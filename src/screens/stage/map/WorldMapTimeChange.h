/// The switch between day and night on the world map, and what follows it.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"
#include "tables/TableEnum.h"

namespace game {

class AnimationPlayer;

class WorldMapTimeChange : public engine::Component {
    ENGINE_CLASS(WorldMapTimeChange, engine::Component)

public:
    // The mode that holds already is set and played again.

    void OnClickDay();
    void OnClickNight();

    /// Shows the objects of that mode; for a TimeChange.
    void SetDay(TableEnum::WorldMode mode);

protected:
    void OnEnable() override;
    void OnFirstFrame() override;

private:
    void ChangeTo(TableEnum::WorldMode mode);
    engine::Routine PlayTransition();

    std::vector<engine::Ref<engine::GameObject>> dayObjects;
    std::vector<engine::Ref<engine::GameObject>> nightObjects;
    engine::Ref<AnimationPlayer> animPlayer;
    // These two share a parent, which the clips show and hide.
    engine::Ref<engine::GameObject> effDayObject;
    engine::Ref<engine::GameObject> effNightObject;
    engine::Ref<engine::GameObject> StartEffectRoot;
    std::string changeShowAnimationName = "WorldMapTimeChange_show";
    std::string changeHideAnimationName = "WorldMapTimeChange_hide";
    float effectWaitForTime = 2.0f;
};

/// Passes a change between day and night on after a while, when the transition covers the map.
class TimeChange : public engine::Component {
    ENGINE_CLASS(TimeChange, engine::Component)

public:
    void SetDay(TableEnum::WorldMode mode);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    static engine::Routine TellLater(engine::Ref<TimeChange> self, TableEnum::WorldMode mode);

    float wait = 0.0f;
    bool waitRealtime = false;
    engine::BoundEvent<TableEnum::WorldMode> onChangeTime;
};

} // namespace game
