/// Gives an actor another body for a time. The body that holds this kind ends inside the call that changes it.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

namespace game {

class TransActorAbility : public UpdateAbility {
public:
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    void Clear() override;
    /// False when it has changed the body back.
    bool Uninitialize() override;

private:
    static void RefreshLifeTime(const engine::Ref<QZActor>& targetActor, float delta);

    void MoveTransActorInfo();
    /// The key of THCharList; 0 for none.
    std::int32_t TargetOf(const QZAbility& ability) const;
    void ChangeBody(std::int32_t charListTableID, const std::string& actionName);

    bool m_transActorPreserveActiveCooltime = false;
    bool m_maintainOrigStatus = false;
};

} // namespace game
