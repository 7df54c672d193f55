/// The makers' marks, one after the other, over the title while that gets ready.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class AudioSource;
class Image;
class Sprite;
class VideoPlayer;
} // namespace engine

namespace game {

class PlaySoundInActive;

/// One mark. It stays while the player is away from the client.
class CompanySplashItem : public engine::Component {
    ENGINE_CLASS(CompanySplashItem, engine::Component)

public:
    void SetActive(bool active) { Owner().SetActive(active); }
    engine::Routine ShowSplash();
    /// The template has it called at each change.
    virtual void OnApplicationFocusChange(bool focus) { m_focusing = focus; }

protected:
    void OnFirstFrame() override { m_focusing = true; }
    virtual engine::Routine DoSomething() = 0;

private:
    bool showIfAndroid = true;
    bool showIfIOS = true;
    float waitForEnd = 2.5f; // real seconds for which it stays after its content
    bool hideAfterDone = false;

    bool m_focusing = false;
};

/// A row of pictures.
class CompanySplashItemWithImage : public CompanySplashItem {
    ENGINE_CLASS(CompanySplashItemWithImage, CompanySplashItem)

protected:
    engine::Routine DoSomething() override;

private:
    engine::Ref<PlaySoundInActive> playSoundInActive;
    std::int32_t frameRate = 30;
    engine::Ref<engine::Image> image;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;

    engine::Ref<engine::AudioSource> m_audioSource;
};

/// A movie that ships with the client. It pauses, with its sound, while the player is away.
class CompanySplashItemWithVideo : public CompanySplashItem {
    ENGINE_CLASS(CompanySplashItemWithVideo, CompanySplashItem)

public:
    void OnApplicationFocusChange(bool focus) override;

protected:
    engine::Routine DoSomething() override;

private:
    void OnLoopPointReached(engine::Ref<engine::VideoPlayer>) { m_loopPointReached = true; }

    engine::Ref<engine::GameObject> cover; // hides the player until it has a picture
    engine::Ref<engine::VideoPlayer> videoPlayer;
    std::string streamingPathOfVideo; // below the built-in content
    engine::Ref<PlaySoundInActive> playSoundInActive;

    bool m_loopPointReached = false;
    engine::Ref<engine::AudioSource> m_audioSource;
    // What has ended would begin anew if it were resumed.
    bool m_isVideoPaused = false;
    bool m_isSoundPaused = false;
};

class CompanySplash : public ViewControllerInSplash {
    ENGINE_CLASS(CompanySplash, ViewControllerInSplash)

public:
    static constexpr const char* NAME = "CompanySplash";

    // Only a developer may cut it short.

    void OnBackPressed(bool pressed) override;
    void OnClickClose();

protected:
    void OnCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    engine::Routine ShowItems();

    std::vector<engine::Ref<CompanySplashItem>> items;
};

} // namespace game
