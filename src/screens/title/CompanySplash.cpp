#include "screens/title/CompanySplash.h"

#include "core/config/Config.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundComponents.h"
#include "devtools/DeveloperOptions.h"
#include "engine/canvas/Image.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/platform/Folders.h"
#include "engine/video/VideoPlayer.h"
#include "ui/framework/Constants.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Routine;

CLASS_TABLE(CompanySplashItem, FIELD(showIfAndroid), FIELD(showIfIOS), FIELD(waitForEnd), FIELD(hideAfterDone),
            METHOD(OnApplicationFocusChange))
CLASS_TABLE(CompanySplashItemWithImage, FIELD(playSoundInActive), FIELD(frameRate), FIELD(image), FIELD(sprites))
CLASS_TABLE(CompanySplashItemWithVideo, FIELD(cover), NEEDED_FIELD(videoPlayer), FIELD(streamingPathOfVideo),
            FIELD(playSoundInActive))
CLASS_TABLE(CompanySplash, FIELD(items), METHOD(OnClickClose))

// The items

Routine CompanySplashItem::ShowSplash() {
    if ((Config::isDevice_Android() && !showIfAndroid) || (Config::isDevice_IOS() && !showIfIOS)) co_return;
    SetActive(true);
    co_await DoSomething();
    if (waitForEnd > 0.0f) co_await engine::WaitRealSeconds(waitForEnd);
    while (!m_focusing)
        co_await engine::EndOfFrame();
    if (hideAfterDone) SetActive(false);
}

Routine CompanySplashItemWithImage::DoSomething() {
    if (playSoundInActive) m_audioSource = playSoundInActive->PlaySoundAndReturnAudioSource();
    if (!image) co_return;
    for (const engine::AssetRef<engine::Sprite>& sprite : sprites) {
        image->SetSprite(sprite);
        co_await engine::WaitRealSeconds(1.0f / static_cast<float>(std::max(frameRate, 1)));
    }
}

Routine CompanySplashItemWithVideo::DoSomething() {
    videoPlayer->SetUrl(engine::Folders::BuiltInContent() + "/" + streamingPathOfVideo);
    videoPlayer->Prepare();
    while (!videoPlayer->IsPrepared()) {
        if (videoPlayer->HasFailed()) co_return; // or the player would never get to the title
        co_await engine::EndOfFrame();
    }

    m_loopPointReached = false;
    videoPlayer->Ended().Add<&CompanySplashItemWithVideo::OnLoopPointReached>(this);
    videoPlayer->Play();
    if (playSoundInActive) m_audioSource = playSoundInActive->PlaySoundAndReturnAudioSource();
    co_await UI::Constants::WaitForLoading;
    SundriesFunc::SetActive(cover, false);
    while (!m_loopPointReached)
        co_await UI::Constants::WaitForLoading;
    videoPlayer->Ended().Remove<&CompanySplashItemWithVideo::OnLoopPointReached>(this);
}

void CompanySplashItemWithVideo::OnApplicationFocusChange(bool focus) {
    CompanySplashItem::OnApplicationFocusChange(focus);
    if (focus) {
        if (std::exchange(m_isVideoPaused, false)) videoPlayer->Play();
        if (std::exchange(m_isSoundPaused, false) && m_audioSource) m_audioSource->Play();
        return;
    }
    if (videoPlayer->IsPlaying()) {
        videoPlayer->Pause();
        m_isVideoPaused = true;
    }
    if (m_audioSource && m_audioSource->IsPlaying()) {
        m_audioSource->Pause();
        m_isSoundPaused = true;
    }
}

// The view

void CompanySplash::OnCreate() {
    ViewControllerInSplash::OnCreate();
    for (const engine::Ref<CompanySplashItem>& item : items)
        item->SetActive(false);
}

void CompanySplash::OnViewWillAppear(bool first) {
    ViewControllerInSplash::OnViewWillAppear(first);
    if (const auto loading = UI::Manager::loadingManager()) loading->AddInvisibleLoadingIndicator(NAME);
}

void CompanySplash::OnViewDidAppear(bool first) {
    ViewControllerInSplash::OnViewDidAppear(first);
    StartRoutine(ShowItems());
}

void CompanySplash::OnViewDidDisappear(bool last) {
    if (const auto loading = UI::Manager::loadingManager()) loading->RemoveInvisibleLoadingIndicator(NAME);
    ViewControllerInSplash::OnViewDidDisappear(last);
}

void CompanySplash::OnBackPressed(bool pressed) {
    if (DeveloperOptions::isDevelopment()) ViewControllerInSplash::OnBackPressed(pressed);
}

void CompanySplash::OnClickClose() {
    if (DeveloperOptions::isDevelopment()) Close();
}

Routine CompanySplash::ShowItems() {
    while (!SoundMng::isInitialized())
        co_await UI::Constants::WaitForLoading;
    for (const engine::Ref<CompanySplashItem>& item : items)
        co_await item->ShowSplash();
    Close();
}

} // namespace game
