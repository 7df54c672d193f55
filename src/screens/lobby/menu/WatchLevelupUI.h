/// Congratulates the player on a new level, or, where the level is the same, on receiving the watch.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class MUEffect;
class PlaySoundInActive;

class WatchLevelupUI : public ViewControllerInModal {
    ENGINE_CLASS(WatchLevelupUI, ViewControllerInModal)

public:
    void OnClick() { Close(); }
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    using Effects = std::vector<engine::Ref<MUEffect>>;
    using Sounds = std::vector<engine::Ref<PlaySoundInActive>>;

    static void CreateEffect(const Effects& effects, const Sounds& sounds);

    engine::Ref<LocalizeText> titleText;
    engine::Ref<LocalizeText> contentText;
    engine::Ref<LocalizeText> buttonText;
    Effects listTakeEffect;
    Effects listLevelupEffect;
    Sounds listTakeSound;
    Sounds listLevelupSound;
};

} // namespace game
