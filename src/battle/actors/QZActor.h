/// Makes an object an actor: a creature, a boss or the player's avatar, wherever it is shown.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "core/ComponentEx.h"
#include "records/Association.h"

namespace game {

class MAHitMaterial;
class MBActionBase;
class MBAniBase;

// TODO: creation from the tables, state, movement and all else that an actor does.
class QZActor : public ComponentEx, public IAssociation<QZActor> {
    ENGINE_CLASS(QZActor, ComponentEx)

public:
    static inline std::int32_t localPlayerTeam = 1;

    UsingType usingType() const { return currentUsingType; }
    engine::Ref<MAHitMaterial> hitMatBase() const { return m_hitMatBase; }
    /// May be absent.
    engine::Ref<MBActionBase> actionBase() const;
    engine::Ref<MBAniBase> aniBase() const;
    // TODO: true only once its body, state and actions are there.
    bool initializeComplete() const { return callStart(); }
    // TODO: the height that its state has from the actor table.
    float height() const { return 1.4f; }

protected:
    void OnCreate() override;
    void OnDestroy() override { ReleaseID(); }

private:
    UsingType currentUsingType = UsingType::None;
    engine::Ref<MAHitMaterial> m_hitMatBase;
};

} // namespace game
