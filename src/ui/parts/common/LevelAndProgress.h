/// A medal's level and the experience within it, also as it climbs after a stage.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/parts/Pieces.h"

namespace game {
class MUEffect;
}

namespace game::Parts {

/// One level of a medal, between two amounts of all its experience.
struct LevelSpan {
    LevelSpan(std::int32_t characterID, std::int32_t rank, std::int32_t level);
    LevelSpan Next() const { return {characterID, rank, level + 1}; }
    LevelSpan Previous() const { return {characterID, rank, level - 1}; }

    std::int32_t Size() const { return end - start; }
    /// How much of it the experience fills; 0 for a level without a size.
    float Ratio(std::int32_t exp) const;
    bool IsMaxLevel() const;

    std::int32_t characterID;
    std::int32_t rank;
    std::int32_t level;
    std::int32_t start;
    std::int32_t end;
};

/// The experience on the way between two amounts.
std::int32_t LerpExp(std::int32_t from, std::int32_t to, float progress);

class LevelAndProgress : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(LevelAndProgress, BindFiendsByViewTableEditor)

public:
    using UpdateExpData = MyMedalDataWithExtra::UpdateExpData;
    /// In place of the experience: the texts about it stay empty.
    static constexpr std::int32_t NoExp = -1;

    void SetLevelAndProgress(std::int32_t characterID, std::int32_t level, std::int32_t rank, std::int32_t exp = NoExp);
    void SetLevelAndProgress(const QZMedalData& medalData);
    void SetLevel(std::int32_t level, std::int32_t rank);
    /// True when the level is complete; the next one is then drawn empty.
    bool SetProgress(std::int32_t characterID, std::int32_t level, std::int32_t rank, std::int32_t exp);
    /// No texts and an empty bar.
    void Clear();

    void ShowLevel(bool isShown) { Show(this, isShown); }
    void ShowLevelProgress(bool isShown) { Show(levelProgressRoot, isShown); }
    bool IsShown() const { return levelProgressRoot && levelProgressRoot->IsActive(); }
    float currentRatio() const { return m_currentRatio; }

    /// The gain is played whenever the part is enabled. Without one, a gain that is playing ends.
    void SetUpdateExp(std::optional<UpdateExpData> data);
    void SetLevelUp();
    /// False until a gain has loaded its template.
    bool ShowLevelUpAnimation();

protected:
    void OnEnable() override;
    void OnDisable() override { StopGain(); }

    virtual engine::Routine UpdateExpRoutine(UpdateExpData data);
    /// The bonus, from where the plain gain has stopped; `data.prevLevel` is the level reached by then.
    virtual engine::Routine UpdateExtraExpRoutine(UpdateExpData data, float progress);

private:
    bool SetProgress(const ImageRef& bar, const LevelSpan& span, std::int32_t exp);
    /// Draws the gain at a point of its way, and passes one level at most. True if it did.
    bool ShowGain(const ImageRef& bar, UpdateExpData& data, float progress);
    float FrameProgress() const;
    void StopGain();

    /// Takes back what the bonus has drawn.
    void ClearExtraExp();
    void ShowBorder();
    void HideBorder();

    ImageRef levelProgress;
    ImageRef extraProgress;          // a bar for the bonus, which else runs up the other
    Ref<MUEffect> extraBorderEffect; // where the bonus begins
    TextRef level;
    TextRef levelValue;
    TextRef levelPercent;
    ObjectRef levelProgressRoot;
    ObjectRef levelUpAnimationRoot;
    float showProgressTime = 1.0f; // seconds for the whole gain
    bool isLevelValue = false;     // the bare number
    SoundRef updatExpAudioClip;
    SoundRef levelUpAudioClip;
    ImageRef maxLevelImage;

    std::optional<UpdateExpData> m_updateExpData;
    engine::AssetRef<engine::GameObject> m_levelUpTemplate;
    GaugeSound m_updateExpSource;
    engine::RoutineHandle m_animation;
    float m_currentRatio = 0.0f;
    bool m_showsExtraExp = false;
};

/// The name that templates with a bar for the bonus may use.
class LevelAndProgressWithExtra : public LevelAndProgress {
    ENGINE_CLASS(LevelAndProgressWithExtra, LevelAndProgress)
};

} // namespace game::Parts
