/// The hit points that a medal takes from one stage of the train to the next, in percent.
#pragma once

#include "core/util/DeltaImp.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Medals {

/// A bar and "617/1,234", for the listed types of stages.
class MedalHPGauge : public SetByMyMedal {
    LEAF_PART(MedalHPGauge, SetByMyMedal)

public:
    std::vector<TableEnum::StageType> showTypes;

private:
    ImageRef gauge;
    TextRef text;
};

class MedalHPGaugePrefabParts : public PrefabPartsWithType<MedalHPGauge> {
    ENGINE_CLASS(MedalHPGaugePrefabParts, PrefabPartsWithType<MedalHPGauge>)

protected:
    bool OnCreateParts() override;

private:
    std::vector<TableEnum::StageType> showTypes;
};

/// A round gauge of what is missing, for the listed types of stages.
class MyMedalRemainHP : public SetByMyMedal {
    LEAF_PART(MyMedalRemainHP, SetByMyMedal)

public:
    /// A full gauge stays in sight unless `isInit`.
    void SetProgress(float percent, bool isInit);
    void SetActiveProgressText(bool active) { Show(gaugeText, active); }
    void SetToggle(bool able);
    void SetExtraProgress(float percent);
    /// Turns the gauge of the bonus to where that begins.
    void InitExtra(float ratio);

private:
    enum ToggleIndex { Able, Unable };
    enum State { Normal, Warning, Extra };

    std::vector<TableEnum::StageType> showTypes;
    std::vector<ObjectRef> toggles;     // by ToggleIndex
    std::vector<ImageRef> gaugeImages;  // by State
    std::vector<ObjectRef> gaugeStates; // the hands of the first two
    TextRef gaugeText;
};

/// Runs the MyMedalRemainHP of its object through a stage's result: down by the loss, then up by the bonus.
class MyMedalRemainHPProgress : public SetByMyMedal {
    LEAF_PART(MyMedalRemainHPProgress, SetByMyMedal)

public:
    /// `to` includes `extra`, the bonus.
    void Set(std::int32_t from, std::int32_t to, std::int32_t extra);

protected:
    void OnFrame() override;
    void OnDisable() override { m_sound.Stop(); }

private:
    struct Run {
        std::int32_t from = 0;
        std::int32_t to = 0;
        std::int32_t extra = 0;
    };

    void Play(const Run& run);
    void ShowRun(MyMedalRemainHP& gauge, float percent);

    float duration = 1.0f; // seconds for 100 percent
    SoundRef updatHpAudioClip;
    SoundRef updateExtraHpAudioClip;

    std::optional<Run> m_run;
    std::optional<Run> m_bonusRun; // follows a loss
    std::optional<float> m_extraStartValue;
    bool m_extraInit = false;
    DeltaImp m_timer = DeltaImp::zero();
    GaugeSound m_sound;
};

} // namespace game::Parts::Medals
