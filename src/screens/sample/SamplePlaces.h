/// Shows the sample's places where no battle and no lobby makes its stage from the tables yet.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class RawImage;
} // namespace engine

namespace game {

class LocalizeText;

/// Gives a stage that stands in a scene its look.
class SamplePreset : public engine::Component {
    ENGINE_CLASS(SamplePreset, engine::Component)

protected:
    void OnFirstFrame() override;

private:
    std::string presetName = "Preset1";
};

/// Takes the scene's creatures from place to place, by day and by night.
class SamplePlacesUI : public ViewControllerInMain {
    ENGINE_CLASS(SamplePlacesUI, ViewControllerInMain)

public:
    void GoOnward();
    void ChangeTime();
    /// Leads to the lobby.
    void OnBackPressed(bool pressed) override;

protected:
    void OnViewWillAppear(bool first) override;

private:
    void MakeStage();
    void ApplyTime();
    /// Lays the picture of this moment over the scene, to fade away.
    void KeepAfterImage();
    engine::Routine FadeAfterImage();

    std::vector<std::string> places; // folders of Stage
    engine::Ref<LocalizeText> nameText;
    engine::Ref<LocalizeText> timeText;
    engine::Ref<engine::RawImage> afterImage;
    engine::Ref<engine::GameObject> m_stage;
    engine::Ref<engine::Texture> m_picture;
    engine::RoutineHandle m_fading;
    std::size_t m_place = 0;
    bool m_isNight = false;
};

} // namespace game
