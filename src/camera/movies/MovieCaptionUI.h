/// Lies over a movie: its captions, and the way to skip it. The movie stops when this view goes.
#pragma once

#include "camera/movies/MoviePlayerMng.h"
#include "camera/movies/SmiParser.h"
#include "engine/objects/BoundEvent.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class VideoPlayer;
}

namespace game {

class LocalizeText;

class MovieCaptionUI : public ViewControllerInMain {
    ENGINE_CLASS(MovieCaptionUI, ViewControllerInMain)

public:
    /// `result` gets the view before it opens, and may dismiss it.
    static engine::Routine Open(engine::Ref<engine::VideoPlayer> playerBase,
                                engine::AssetRef<engine::TextAsset> smiAsset, MovieSkip skip,
                                std::function<void(const engine::Ref<MovieCaptionUI>&)> result);
    using ViewController::Open;

    void SetInfo(const engine::Ref<engine::VideoPlayer>& player, const engine::Ref<engine::TextAsset>& smiAsset);
    void ShowSkipButton(bool show);
    void ShowSkipMessage(bool show) { showSkipMessage = show; }
    /// In milliseconds.
    std::int32_t GetSeekPosition() const;

    /// Closes it, unless it is on its way out already.
    void CloseOnce();
    /// Ends it at once and leaves the movie player alone.
    void Dismiss();

    void OnClickSkip();
    void OnBackPressed(bool pressed) override;
    bool CanComeBack() const override { return false; }
    void OnViewOverlayed() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void OnViewDidAppear(bool first) override;

private:
    engine::Ref<LocalizeText> captionBase;
    engine::Ref<engine::Button> touchButton;
    engine::Ref<engine::Button> skipButton;
    engine::BoundEvent<> onABBWhenSkipButtonHide;

    engine::Ref<engine::VideoPlayer> playerBase;
    bool showSkipMessage = true;
    SmiParser smiParser;
    std::string curCaption;

    bool m_isLeaving = false;
    bool m_isDismissed = false;
};

} // namespace game
