/// A clearing on which one creature shows the sample's effects, until there are battles to see them in.
#pragma once

#include "camera/rig/SimpleCameras.h"
#include "effects/materials/MaterialChanger.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DefaultEnvironment;
class PellowRTTCreater;

/// Stays where its scene has put it, but for shakes and pushes.
class SampleCamera : public GStaticCamera {
    ENGINE_CLASS(SampleCamera, GStaticCamera)

protected:
    void OnFirstFrame() override;
};

/// An effect with all that goes with it. What is zero or absent is left out.
struct SampleAct {
    ENGINE_RECORD(SampleAct)

    std::string name;
    engine::AssetRef<engine::GameObject> effect; ///< None is the hit of the next tribe.
    engine::Vector3 from;
    engine::Vector3 to; ///< Where it flies, if it has one to end with.
    engine::AssetRef<engine::GameObject> ending;
    float seconds = 1.0f;
    std::string clip;

    std::string materialEffect;
    engine::Color color = engine::Color::White();
    engine::Curve curve{{0.0f, 0.0f}, {0.2f, 1.0f}, {1.0f, 0.0f}};
    engine::AssetRef<engine::Texture> overlay;
    float flash = 0.0f;
    engine::Color gloom; ///< The light that the clearing and the performer sink into.

    float quake = 0.0f;
    float zoom = 0.0f;
    float bloom = 0.0f;
    float blur = 0.0f;
    bool blackOut = false;
};

class SampleEffectShow : public engine::Component {
    ENGINE_CLASS(SampleEffectShow, engine::Component)

public:
    /// Absent in other scenes.
    static engine::Ref<SampleEffectShow> Current() { return s_current; }

    /// In place of the act that is running.
    void Play(std::string_view name);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void EndAct();
    engine::Routine Perform(SampleAct act);
    void ChangeMaterials(const SampleAct& act) const;
    void ChangeLight(const SampleAct& act);
    void MoveCamera(const SampleAct& act);
    void Overlay(const SampleAct& act);

    static inline engine::Ref<SampleEffectShow> s_current;

    engine::Ref<MaterialChanger> performer;
    std::vector<SampleAct> acts;
    std::vector<MaterialEffectInfo> hits;
    engine::AssetRef<engine::Texture> noise;
    engine::AssetRef<engine::Texture> curtain; // burns away as the scene opens

    size_t m_hitCount = 0;
    engine::Ref<engine::GameObject> m_lasting; // an effect that doesn't end by itself
    engine::Ref<DefaultEnvironment> m_darkened;
    std::vector<int> m_cameraEffectIDs;
    int m_overlayID = 0;
};

/// A flag with a title on it.
class SampleBanner : public engine::Component {
    ENGINE_CLASS(SampleBanner, engine::Component)

protected:
    void OnFirstFrame() override;
    void OnDestroy() override { engine::Destroy(m_picture); }

private:
    engine::Ref<PellowRTTCreater> title;
    engine::Ref<engine::Camera> titleCamera;
    engine::Ref<engine::Renderer> cloth;
    std::string titleKey;
    engine::Color topColor;
    engine::Color bottomColor;

    engine::Ref<engine::RenderTexture> m_picture;
};

/// A button for each act. It is modal, since the back key passes over the first view of the main stack.
class SampleEffectsUI : public ViewControllerInModal {
    ENGINE_CLASS(SampleEffectsUI, ViewControllerInModal)

public:
    void Play(const std::string& act);
    void OnBackPressed(bool pressed) override;
};

} // namespace game
