/*
 * Shows one stage at a time and lets the player step through the places or switch between day and
 * night. Each such change first captures the current picture and lays it over the screen, then
 * swaps the stage or its preset beneath while the picture fades. SamplePreset does a simpler job
 * for a stage already in a scene: it applies one named preset and turns the rig to the sample
 * camera if there is one.
 */
#include "screens/sample/SamplePlaces.h"

#include "battle/actors/QZActor.h"
#include "battle/stage/QZStage.h"
#include "core/util/AssetLoads.h"
#include "effects/behaviours/CaptureImage.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/Image.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "screens/sample/SampleEffects.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

CLASS_TABLE(SamplePreset, FIELD(presetName))
CLASS_TABLE(SamplePlacesUI, NEEDED_FIELD(places), NEEDED_FIELD(nameText), NEEDED_FIELD(timeText),
            NEEDED_FIELD(afterImage), METHOD(GoOnward), METHOD(ChangeTime))

void SamplePreset::OnFirstFrame() {
    GetComponent<QZStage>()->ApplyEnvPreset(presetName);
    // The stage has parked the rig, and no trigger chooses a camera here.
    if (const auto rig = GCamera::main(); rig && rig->GetComponent<SampleCamera>()) rig->SetActive<SampleCamera>();
}

void SamplePlacesUI::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    UI::Manager::main()->SetNeedsToHaveFirstView(false); // the back key comes here, and doesn't ask to quit
    // A stage that still stands is kept when the view appears again, along with its place and
    // time.
    if (!m_stage) MakeStage();
}

void SamplePlacesUI::OnBackPressed(bool) {
    UI::Manager::GoToLastState();
}

void SamplePlacesUI::GoOnward() {
    // The picture has to be taken before the stage is replaced, or it would show the new one.
    KeepAfterImage();
    // With three places the index runs 0, 1, 2, 0; the list must not be empty.
    m_place = (m_place + 1) % places.size();
    MakeStage();
}

void SamplePlacesUI::ChangeTime() {
    KeepAfterImage();
    m_isNight = !m_isNight;
    ApplyTime();
}

void SamplePlacesUI::MakeStage() {
    // The old stage goes first, since it takes the light and the lightmaps along.
    engine::DestroyNow(m_stage);
    const std::string& place = places[m_place];
    const std::string path = SundriesFunc::GetAssetPath("Stage/" + place + "/" + place, ".prefab");
    m_stage = SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>(path), UsePool::No);
    nameText->SetTextByTableID("PLACE_" + engine::ToUpper(place));
    ApplyTime();
    // The scene's actors stay when the stage is replaced, so they are registered anew with each
    // stage made.
    for (const auto& root : engine::Scenes::Active().Roots())
        for (const auto& actor : root->GetComponentsInChildren<QZActor>())
            QZStage::currentStage()->AddDynamicReflectionRenderer(actor->Owner());
}

void SamplePlacesUI::ApplyTime() {
    QZStage::currentStage()->ApplyEnvPreset(m_isNight ? "Preset2" : "Preset1");
    timeText->SetTextByTableID(m_isNight ? "PLACES_DAY" : "PLACES_NIGHT");
}

void SamplePlacesUI::KeepAfterImage() {
    const auto camera = engine::Camera::Main();
    const engine::Rect screen = camera->PixelRect();
    const auto target = engine::RenderTexture::Make(static_cast<int>(screen.width), static_cast<int>(screen.height));
    // The picture is the work of the stage's cameras; for this one drawing the main camera sees all that they see.
    std::uint32_t layers = 0;
    for (const engine::Ref<engine::Camera>& stageCamera : QZStage::currentStage()->stageCameraList())
        layers |= stageCamera->LayerMask();
    camera->SetLayerMask(layers);
    camera->SetClear(engine::ClearMode::Color);
    engine::Destroy(std::exchange(m_picture, CaptureImage::CaptureTarget(*camera, target)));
    // Back to drawing no layers and clearing nothing, since the regular drawing is left to the
    // stage's cameras.
    camera->SetLayerMask(0);
    camera->SetClear(engine::ClearMode::Nothing);
    engine::Destroy(target);
    afterImage->SetTexture(m_picture);
    // An earlier fade has to stop here: at its end it would hide the image and destroy m_picture,
    // which by now is the new picture.
    m_fading.Stop();
    m_fading = StartRoutine(FadeAfterImage());
}

engine::Routine SamplePlacesUI::FadeAfterImage() {
    constexpr float Seconds = 0.4f;
    afterImage->Owner().SetActive(true);
    // Unscaled time keeps the fade at 0.4 seconds whatever the time scale. A frame of 0.1 seconds
    // takes off 0.25, so about four such frames finish it.
    for (float alpha = 1.0f; alpha > 0.0f; alpha -= engine::Clock::UnscaledDelta() / Seconds) {
        afterImage->SetAlpha(alpha);
        co_await engine::NextFrame();
    }
    afterImage->Owner().SetActive(false);
    engine::Destroy(m_picture);
}

} // namespace game
