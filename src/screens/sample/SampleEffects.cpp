/*
 * Plays a named act on the performer: an effect object together with the material, light, camera
 * and overlay changes that go with it. The UI hands a name to the current show, which copies the
 * act, stops and undoes whatever is running, and starts a routine that applies the changes, waits
 * out the act's seconds and undoes them. What has to be undone is noted in the show's members, so
 * the same step serves the normal end and an act that cuts in.
 */
#include "screens/sample/SampleEffects.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/stage/QZStage.h"
#include "core/util/SceneObjects.h"
#include "effects/camera/CameraEffects.h"
#include "effects/environment/DefaultEnvironment.h"
#include "effects/layers/LayerEffects.h"
#include "effects/objects/EffectLifetimes.h"
#include "effects/text/PellowRTTCreater.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Layers.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Rays.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(SampleCamera)
CLASS_TABLE(SampleAct, FIELD(name), FIELD(effect), FIELD(from), FIELD(to), FIELD(ending), FIELD(seconds), FIELD(clip),
            FIELD(materialEffect), FIELD(color), FIELD(curve), FIELD(overlay), FIELD(flash), FIELD(gloom), FIELD(quake),
            FIELD(zoom), FIELD(bloom), FIELD(blur), FIELD(blackOut))
CLASS_TABLE(SampleEffectShow, NEEDED_FIELD(performer), FIELD(acts), NEEDED_FIELD(hits), FIELD(noise), FIELD(curtain))
CLASS_TABLE(SampleBanner, NEEDED_FIELD(title), NEEDED_FIELD(titleCamera), NEEDED_FIELD(cloth), FIELD(titleKey),
            FIELD(topColor), FIELD(bottomColor))
CLASS_TABLE(SampleEffectsUI, METHOD(Play))

namespace {

// True only when the root has no DelayDestroyObject and at least one particle system in it loops.
// An effect without particle systems counts as not lasting, and the show then keeps no hold on it.
bool IsLasting(const engine::GameObject& effect) {
    const auto systems = effect.GetComponentsInChildren<engine::ParticleSystem>();
    return !effect.GetComponent<DelayDestroyObject>() &&
           std::ranges::any_of(systems, [](const auto& system) { return system->Loops(); });
}

} // namespace

// SampleCamera

void SampleCamera::OnFirstFrame() {
    GStaticCamera::OnFirstFrame();
    targetFov = rootCamera->cameraBase()->FieldOfView();
    rootCamera->SetActive(Class());
}

// SampleEffectShow

void SampleEffectShow::OnCreate() {
    s_current = this;
}

void SampleEffectShow::OnFirstFrame() {
    const auto add = [this](std::string_view name, MaterialLayer layer, const std::string& shader) {
        return performer->AddMaterialEffect(name, layer, engine::Shader::Find("Extern/Toon/Toony-" + shader));
    };
    add("Object_DiffuseEffect", MaterialLayer::Body, "BodyOnly");
    add("Object_TransparentEffect", MaterialLayer::Body, "BodyAlphaOnly");
    add("Object_TransparentEffect", MaterialLayer::Outline, "OutlineAlphaOnly");
    add("Object_OutlineEffect", MaterialLayer::Post, "Outline_EffectOnly");
    add("Object_DistortEffect", MaterialLayer::Post, "EntryEffectOnly")->SetTexture("_NoiseTex", noise);

    LayerEffectMng::Instance()
        .Create<LEBurnDissolve>(LayerEffectMng::LayerType::Top)
        ->Initialize(2.0f, {1.0f, 0.6f, 0.15f}, 0.07f, {{0.3f, 0.0f}, {1.0f, 1.0f}}, curtain, noise, nullptr);
}

void SampleEffectShow::Play(std::string_view name) {
    const auto found = std::ranges::find(acts, name, &SampleAct::name);
    if (found == acts.end()) throw engine::Error("There is no act \"" + std::string(name) + "\"");
    // A copy, because the effect may be filled in below and the stored act has to stay without one
    // to get the next hit each time.
    SampleAct act = *found;
    // Hits take turns: with three of them, counts 0, 1, 2, 3 pick entries 0, 1, 2, 0. An act
    // without its own effect therefore needs a list that isn't empty.
    if (!act.effect) act.effect = hits[m_hitCount++ % hits.size()].prefab;
    // The old routines stop before the undoing. Left running, the previous Perform would reach its
    // own EndAct later and take away the changes of the new act.
    StopAllRoutines();
    EndAct();
    StartRoutine(Perform(std::move(act)));
}

engine::Routine SampleEffectShow::Perform(SampleAct act) {
    const auto place = [this](const engine::Vector3& local) { return performer->Owner().LocalToWorld().Point(local); };
    const auto make = [&](const engine::Ref<engine::GameObject>& source, const engine::Vector3& local) {
        const auto effect = SundriesFunc::Instantiate(source, place(local), performer->Owner().Rotation());
        SundriesFunc::ChangeLayer(effect, "Effect");
        return effect;
    };
    const auto player = performer->Owner().GetComponentInChildren<engine::ClipPlayer>();
    player->Play(act.clip);
    ChangeMaterials(act);
    ChangeLight(act);
    MoveCamera(act);
    Overlay(act);

    const engine::Ref<engine::GameObject> effect = make(act.effect, act.from);
    // Only a lasting effect is remembered; m_lasting is what the loop below moves and EndAct
    // removes.
    if (effect && IsLasting(*effect)) m_lasting = effect;

    for (DeltaImp time(act.seconds, VariationType::Increase, false); time.Update(1.0f);) {
        // An effect flies only if it lasts and the act has an ending. At ratio 0.5, with from at z
        // 0 and to at z 4, it is placed at z 2 in the performer's local space.
        if (act.ending && m_lasting) m_lasting->SetPosition(place(Lerp(act.from, act.to, time.ratio())));
        co_await engine::NextFrame();
    }
    if (act.ending) make(act.ending, act.to);
    EndAct();
    player->CrossFade("Stand");
}

// Each remembered handle is emptied as it is read, so a second call finds none of them left to
// undo. Play relies on this, as it comes here even when no act has run or the last one has
// finished.
void SampleEffectShow::EndAct() {
    performer->RevertAllMaterialEffect();
    for (const int id : std::exchange(m_cameraEffectIDs, {}))
        GCamera::main()->activeCamera()->RemoveEffect(id);
    LayerEffectMng::Instance().DestroyByUniqueID(std::exchange(m_overlayID, 0));
    if (const engine::Ref<DefaultEnvironment> environment = std::exchange(m_darkened, nullptr)) {
        environment->RestoreAmbientColor();
        environment->RestoreCharGlobalColor();
    }
    const engine::Ref<engine::GameObject> effect = std::exchange(m_lasting, nullptr);
    if (const auto shrinking = effect ? effect->GetComponent<DestroyWithScaling>() : nullptr)
        shrinking->Destroy(0.0f);
    else
        SundriesFunc::Destroy(effect);
}

void SampleEffectShow::ChangeMaterials(const SampleAct& act) const {
    for (auto* effect : performer->ApplyAllMaterialEffect(act.materialEffect, act.seconds, act.curve, false)) {
        effect->diffuseColor = act.color;
        effect->SetColor("_OutlineColor", act.color);
    }
}

/// The changes are the show's own routines, so that the next act stops them.
void SampleEffectShow::ChangeLight(const SampleAct& act) {
    constexpr float Seconds = 0.3f;
    // A clear gloom means the light stays as it is; m_darkened then remains null and EndAct
    // restores no colors.
    if (act.gloom == engine::Color::Clear()) return;
    m_darkened = QZStage::currentStage()->GetComponent<DefaultEnvironment>();
    StartRoutine(m_darkened->ChangeAmbientColor(Seconds, act.gloom));
    // The character goes only part of the way to the gloom: a channel of 0.2 becomes 0.2 + 0.8 *
    // 0.6 = 0.68.
    StartRoutine(m_darkened->ChangeCharGlobalColor(Seconds, Lerp(act.gloom, engine::Color::White(), 0.6f)));
}

void SampleEffectShow::MoveCamera(const SampleAct& act) {
    const auto add = [this](std::unique_ptr<CEBase> effect) {
        m_cameraEffectIDs.push_back(GCamera::main()->activeCamera()->AddEffect(std::move(effect)));
    };
    // Rises from 0 to 1 at 0.3 and falls back to 0 at 1.0; zoom and bloom share it.
    const engine::Curve swell{{0.0f, 0.0f}, {0.3f, 1.0f}, {1.0f, 0.0f}};
    const engine::Ref<MBActionBase> player = performer->GetComponent<MBActionBase>();
    if (act.quake > 0.0f) add(std::make_unique<CEQuake>(0.3f, 0.7f, 0.95f, act.quake, player));
    if (act.zoom > 0.0f) add(std::make_unique<CEZoom>(act.seconds, act.zoom, swell, player));
    if (act.bloom > 0.0f) add(std::make_unique<CEBloom>(act.seconds, 0.75f, act.bloom, 2.0f, swell, player));
    if (act.blur > 0.0f) add(std::make_unique<CEMotionBlur>(act.seconds, act.blur, false, player));
    if (!act.blackOut) return;
    add(std::make_unique<CEBlackOut>(act.seconds, engine::Rays::MaskOf({"Actor_Exclusive", "Effect", "EffectLayer3"}),
                                     engine::Layers::Find("Actor_Exclusive"), &performer->Owner(), player));
}

void SampleEffectShow::Overlay(const SampleAct& act) {
    constexpr auto Top = LayerEffectMng::LayerType::Top;
    LayerEffectMng& overlays = LayerEffectMng::Instance();
    // The flash has its own 0.3 seconds, and its ID isn't kept, so EndAct doesn't cut it short.
    if (act.flash > 0.0f)
        overlays.Create<LEFadeInOut>(Top)->Initialize(0.3f, engine::Color::White().WithAlpha(act.flash),
                                                      {{0.0f, 1.0f}, {1.0f, 0.0f}}, nullptr);
    // The picture takes the act's color at a fixed alpha of 0.7, whatever alpha the color has. Its
    // ID lets EndAct remove it when another act cuts in.
    if (act.overlay)
        m_overlayID = overlays.Create<LEImage>(Top)->Initialize(
            LEImage::BlendType::Alphablend, act.seconds, act.overlay, act.color.WithAlpha(0.7f), act.curve, act.seconds,
            LEImage::AspectRatioType::FitVertical, nullptr);
}

// SampleBanner

void SampleBanner::OnFirstFrame() {
    title->Initialize(titleKey, topColor, bottomColor);
    // The title camera draws into this texture and the cloth shows it. The banner owns it, and
    // OnDestroy releases it.
    m_picture = engine::RenderTexture::Make(128, 384);
    titleCamera->SetTarget(m_picture);
    titleCamera->SetEnabled(true);
    cloth->OwnMaterial()->SetMainTexture(m_picture);
}

// SampleEffectsUI

void SampleEffectsUI::Play(const std::string& act) {
    if (const engine::Ref<SampleEffectShow> show = SampleEffectShow::Current()) show->Play(act);
}

void SampleEffectsUI::OnBackPressed(bool) {
    UI::Manager::GoToLastState();
}

} // namespace game
