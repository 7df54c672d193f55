/// Lets a template bind an event to the steps of its object's life.
#pragma once

#include "core/ComponentEx.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/BoundEvent.h"

#include <cstdint>
#include <vector>

namespace game {

/// A plain component, so that a return to a pool is no destruction to it.
class EngineEventListener : public engine::Component {
    ENGINE_CLASS(EngineEventListener, engine::Component)

public:
    enum class EventType : int32_t { None, OnCreation, OnFirstFrame, OnEnabled, OnDisabled, OnDestruction };

    void CallEvent();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void CallEventOf(EventType step);

    // Templates know them by these names.
    std::vector<EventType> eventType;
    engine::BoundEvent<> onEvent;
};

using EngineEventType = EngineEventListener::EventType;
ENGINE_ENUM(EngineEventType)

/// Shows and hides all that is drawn below its object, for events that templates bind.
class ObjectActiveDeactiveImp : public ComponentEx {
    ENGINE_CLASS(ObjectActiveDeactiveImp, ComponentEx)

public:
    void OnActive();
    void OnDeactive();
};

} // namespace game
