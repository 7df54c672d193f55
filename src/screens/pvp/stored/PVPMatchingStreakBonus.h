/// The abilities that wins in a row earn: all steps in grey, and those that are earned in colour over them.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class LoadSpriteAsyncImage;
class QZAbility;

namespace Parts {
class PeriodSkillIconGroup;
}

class PVPMatchingStreakBonus : public engine::Component {
    ENGINE_CLASS(PVPMatchingStreakBonus, engine::Component)

public:
    /// Opens the tooltip that tells what a streak gives.
    static void Explain(const engine::Ref<engine::GameObject>& button);

    void Refresh();
    /// Opens the tooltip while there is no bonus. Earned icons explain themselves.
    void OnSelected(engine::Ref<engine::GameObject> button);
    void OnDeselected();

protected:
    void OnFirstFrame() override { Refresh(); }

private:
    void SetIcons();

    std::vector<engine::Ref<LoadSpriteAsyncImage>> icons;
    engine::Ref<Parts::PeriodSkillIconGroup> periodGroup;

    bool isApplyBuff = false;
    std::vector<std::shared_ptr<QZAbility>> listAbility;
};

} // namespace game
