/// The gauge of the screens that feed a medal: it runs up to the experience that the chosen materials would give, and
/// back when they are taken away.
#pragma once

#include "ui/parts/common/LevelAndProgress.h"

namespace game::Parts {

class LevelAndProgressUpdate : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(LevelAndProgressUpdate, BindFiendsByViewTableEditor)

public:
    // With `isShowLevelUp` the two level texts go from the gauge's level to the target level, else from the medal's
    // level to the gauge's.

    void Initialize(std::int32_t characterID, std::int32_t rank, std::int32_t level, std::int32_t exp,
                    bool isShowLevelUp);
    /// Runs there from wherever the gauge stands, at most to the rank's maximum level.
    void UpdateExp(std::int32_t targetExp, bool isShowLevelUp);
    void ResetGauge();
    /// The level that the target experience reaches; the texts name it from now on.
    std::int32_t GetTargetLevel();
    /// The medal at the gauge's level, with the target experience.
    std::shared_ptr<MedalData> GetAffterMedarData() const;

    void ShowLevelUpEffect(bool shows) { showLevelUpEffect = shows; }
    /// The medal's own experience then stands still in the first bar, and the second one moves.
    void ShowPreviewGauge(bool shows) { showPreviewGauge = shows; }

    void SetLevel(std::int32_t curLevel, std::int32_t nextlevel, std::int32_t rank);
    void SetTweenLevel(std::int32_t level, std::int32_t rank);
    /// True when the level is complete.
    bool SetProgress(std::int32_t characterID, std::int32_t rank, std::int32_t level, std::int32_t exp);
    void ShowLevelUpAnimation();

    std::int32_t curLv() const { return m_curLv; }
    std::int32_t curExp() const { return m_curExp; }
    std::int32_t targetExp() const { return m_targetExp; }
    std::int32_t limitExp() const { return m_limitExp; }

protected:
    void OnDisable() override { StopTween(); }

private:
    enum class Direction { Forward, Backward };

    engine::Routine TweenGauge(bool isShowLevelUp);
    void StopTween();
    void Restart(bool isShowLevelUp);
    void SetLevels(bool isShowLevelUp);
    void SetOriginalLevel(std::int32_t shown, std::int32_t reached, std::int32_t rank);
    bool SetProgress(const LevelSpan& span, std::int32_t exp, Direction direction);
    /// Sets the bar that stands still, and gives the other.
    const ImageRef& MovingBar(const LevelSpan& span);

    ImageRef curLevelProgress;
    ImageRef previewLevelProgress;
    TextRef level;
    TextRef originalLevel;
    TextRef maxLevel;
    TextRef levelValue;
    ObjectRef levelUpEffect;
    float showProgressTime = 1.0f; // seconds
    float effectTerm = 0.3f;       // the least seconds between two effects
    bool isLevelValue = false;     // the bare number
    bool showPreviewGauge = false;
    bool showLevelUpEffect = false;
    SoundRef updatExpAudioClip;
    SoundRef levelUpAudioClip;
    ImageRef maxLevelImage;

    GaugeSound m_updateExpSource;
    engine::RoutineHandle m_tween;
    std::int32_t m_characterID = 0;
    std::int32_t m_rank = 0;
    std::int32_t m_originalLv = 0;
    std::int32_t m_curLv = 0;
    std::int32_t m_targetLv = 0;
    std::int32_t m_originalExp = 0;
    std::int32_t m_curExp = 0;
    std::int32_t m_targetExp = 0;
    std::int32_t m_limitExp = 0;
};

} // namespace game::Parts
