#include "camera/movies/MovieCaptionUI.h"

#include "assets/loader/ResMng.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/content/TextAsset.h"
#include "engine/video/VideoPlayer.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(MovieCaptionUI, NEEDED_FIELD(captionBase), NEEDED_FIELD(touchButton), NEEDED_FIELD(skipButton),
            FIELD(onABBWhenSkipButtonHide), METHOD(OnClickSkip))

engine::Routine MovieCaptionUI::Open(engine::Ref<engine::VideoPlayer> playerBase,
                                     engine::AssetRef<engine::TextAsset> smiAsset, MovieSkip skip,
                                     std::function<void(const engine::Ref<MovieCaptionUI>&)> result) {
    const engine::Ref<MovieCaptionUI> view = co_await CreateUIViewAsyncOperation<MovieCaptionUI>::Start();
    if (view) result(view);
    if (!view || view->m_isDismissed) co_return;
    view->SetInfo(playerBase, smiAsset);
    view->ShowSkipButton(skip.showSkipButton);
    view->ShowSkipMessage(skip.showSkipMessage);
    view->Open();
}

void MovieCaptionUI::SetInfo(const engine::Ref<engine::VideoPlayer>& player,
                             const engine::Ref<engine::TextAsset>& smiAsset) {
    playerBase = player;
    smiParser.LoadSmi(smiAsset, LocalizationManager::Instance().currentLanguage());
}

void MovieCaptionUI::ShowSkipButton(bool show) {
    touchButton->Owner().SetActive(show);
    skipButton->Owner().SetActive(show);
}

std::int32_t MovieCaptionUI::GetSeekPosition() const {
    return engine::ToInt32(playerBase->Time() * 1000.0);
}

void MovieCaptionUI::OnCreate() {
    ViewControllerInMain::OnCreate();
    captionBase->Owner().SetActive(true);
    captionBase->SetText("");
}

void MovieCaptionUI::OnViewDidAppear(bool first) {
    ViewControllerInMain::OnViewDidAppear(first);
    ResMng::Instance().SetPostponementDecompressing(true); // unpacking would take the decoder's threads
}

void MovieCaptionUI::OnFrame() {
    ViewControllerInMain::OnFrame();
    if (!playerBase || !playerBase->IsPlaying()) return;
    if (std::optional<std::string> caption = smiParser.GetCurrentString(GetSeekPosition())) {
        curCaption = std::move(*caption);
        captionBase->SetText(curCaption);
    }
}

// Leaving

void MovieCaptionUI::OnClickSkip() {
    // The question may outlast its movie, and then has no say about the next.
    const Action stop = {this, [] { MoviePlayerMng::Instance().Stop(MoviePlayerMng::When::Immediate); }};
    const Action resume = {this, [] { MoviePlayerMng::Instance().Resume(); }};
    if (!showSkipMessage) return stop();
    MoviePlayerMng::Instance().Pause();
    MessageBox::ShowSelection(StringMng::Get("STORY_SKIP_POP_TITLE"), StringMng::Get("STORY_SKIP_POP_MSG"),
                              StringMng::Get("STORY_SKIP_BTN"), stop, "", resume);
}

void MovieCaptionUI::OnBackPressed(bool pressed) {
    if (!pressed) return;
    skipButton->Owner().IsActiveSelf() ? OnClickSkip() : onABBWhenSkipButtonHide.Call();
}

void MovieCaptionUI::OnViewOverlayed() {
    ViewControllerInMain::OnViewOverlayed();
    MoviePlayerMng::Instance().Stop(MoviePlayerMng::When::AfterFade);
}

void MovieCaptionUI::CloseOnce() {
    if (!std::exchange(m_isLeaving, true)) Close();
}

void MovieCaptionUI::Dismiss() {
    m_isDismissed = true;
    if (std::exchange(m_isLeaving, true)) return;
    if (playerBase)
        Close(Tween::No);
    else
        engine::Destroy(&Owner()); // it was never opened
}

void MovieCaptionUI::OnDestroy() {
    m_isLeaving = true;
    ResMng::Instance().SetPostponementDecompressing(false);
    if (!m_isDismissed) MoviePlayerMng::Instance().Stop(MoviePlayerMng::When::Immediate);
    ViewControllerInMain::OnDestroy();
}

} // namespace game
