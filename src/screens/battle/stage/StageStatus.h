/// What tells how far a stage has come: its phase, and the time that is left.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class BattleRuleTF;
class LocalizeText;

/// Draws the phase and the number of phases. A number without a sprite leaves its image as it is.
class PhaseNumbers : public ViewControllerInCommon {
    ENGINE_CLASS(PhaseNumbers, ViewControllerInCommon)

protected:
    enum class ImageSize { Kept, OfSprite };
    void DrawPhase(const BattleRuleTF& rules, ImageSize size);

private:
    std::vector<engine::AssetRef<engine::Sprite>> numberSprite; // from 1 on
    engine::Ref<engine::Image> currentPhase;
    engine::Ref<engine::Image> maxPhase;
};

class StagePhaseHUD : public PhaseNumbers {
    ENGINE_CLASS(StagePhaseHUD, PhaseNumbers)

protected:
    void OnFrame() override;
    void OnViewWillAppear(bool first) override;

private:
    std::int32_t m_lastUpdatePhase = -1;
};

/// Announces a new phase, and goes by itself.
class PhaseAlarmUI : public PhaseNumbers {
    ENGINE_CLASS(PhaseAlarmUI, PhaseNumbers)

public:
    /// Draws anew. The numbers are those of the battle's rules, whatever is passed.
    void SetPhaseCount(std::int32_t) { Refresh(); }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    void Refresh();
    engine::Routine CloseInTime();

    float closeTime = 2.0f; // real seconds
};

class BattleTimeHUD : public ViewControllerInCommon {
    ENGINE_CLASS(BattleTimeHUD, ViewControllerInCommon)

public:
    void SetRemainTime(std::int32_t seconds);

private:
    engine::Ref<LocalizeText> timeText; // its text takes minutes and seconds
};

/// For the stages of the train.
class MurrowGonvaleTimeHUD : public BattleTimeHUD {
    ENGINE_CLASS(MurrowGonvaleTimeHUD, BattleTimeHUD)
};

} // namespace game
