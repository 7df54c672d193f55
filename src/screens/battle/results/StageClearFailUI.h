/// The screens after a defeat, which turn it into advice.
#pragma once

#include "screens/battle/results/StageClearBaseUI.h"

namespace engine {
class RawImage;
} // namespace engine

namespace game {

class LocalizeText;
class StageClearResultMyMedalItems;
struct THTutorial;

/// Pages round and round through tips. Without any it keeps the texts of its template.
class StageClearTipsUI : public StageClearBaseUI {
    ENGINE_CLASS(StageClearTipsUI, StageClearBaseUI)

public:
    void OnClickNext() { Turn(1); }
    void OnClickPrev() { Turn(-1); }

protected:
    virtual void ShowTip(const THTutorial& tip) = 0;
    /// Does nothing outside the list.
    void ShowPage(std::int32_t index);
    void OnDestroy() override;

    std::vector<const THTutorial*> m_tips;
    std::int32_t m_curPageIndex = 0;

private:
    void Turn(std::int32_t pages);
};

/// For any stage: tips with pictures, from one that is chosen by chance.
class StageClearFailUI : public StageClearTipsUI {
    ENGINE_CLASS(StageClearFailUI, StageClearTipsUI)

public:
    void show(std::int32_t index) { ShowPage(index); }

protected:
    void ShowTip(const THTutorial& tip) override;
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<LocalizeText> title;
    engine::Ref<LocalizeText> description;
    engine::Ref<engine::RawImage> rawImage;
};

/// For the train: the tips of its area first, and the medals with the hit points that they have left.
class StageClearFailTrainUI : public StageClearTipsUI {
    ENGINE_CLASS(StageClearFailTrainUI, StageClearTipsUI)

public:
    void SetDesc(std::int32_t index) { ShowPage(index); }

protected:
    void ShowTip(const THTutorial& tip) override;
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<StageClearResultMyMedalItems> myMedalItems;
    engine::Ref<LocalizeText> title;
    engine::Ref<LocalizeText> desc;
};

} // namespace game
