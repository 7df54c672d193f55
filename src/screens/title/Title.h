/// The title: shows its art and drives the whole start of the client: splash, terms, the zone's notices, the patch
/// inside the webtoon, sign-in, the choice of an account, and the scene that the player begins in. It is opened a
/// second time after a patch, then without the steps that are done already.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class RawImage;
class Texture;
} // namespace engine

namespace game {

class AnimationPlayerReverseByForward;
struct GetAccountInfoResponse;

class Title : public ViewControllerInMain {
    ENGINE_CLASS(Title, ViewControllerInMain)

public:
    /// "/Title?initializeAssetBundles=false" opens it after a patch.
    void SetParameters(const ViewParameters& parameters) override;
    void OnBackPressed(bool pressed) override;

    /// Whether the platform SDK is in use.
    static bool useZanthorS();

    /// Begins the start anew.
    void DoSequence();
    void ShowTouchToPlay(bool show);

    // For the template's buttons.

    void OnClickTouchToPlay();
    void OnClickConnectToChannel();
    void OnClickSetting();

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;

private:
    engine::Routine DoSequenceByCoroutine();
    engine::Routine InitializeResources();
    engine::Routine PatchAndSignIn();
    engine::Routine DoLoginSequenceByCoroutine();
    static void MoveToNextScene();

    engine::Routine ShowArt();
    engine::Routine ShowBackgroundTexture();
    engine::Routine ShowBackgroundAnimation();
    engine::Routine ShowGameLogo();
    /// A copy of the custom template if there is one, else of the default.
    engine::Routine ShowAnimationObject(std::string pathOfCustom, engine::AssetRef<engine::GameObject> byDefault,
                                        engine::Ref<engine::GameObject> parent);
    engine::Routine PlayEntryAnimations();

    static engine::Routine ConnectToChannel();
    static engine::Routine OpenSettingPopupAsync();
    /// Starts the client anew if a channel has led to another player meanwhile, and tells whether it did.
    static bool SetChangedPlayerID(const std::string& lastClientID);

    engine::Ref<engine::GameObject> firstLoginButtons;
    engine::Ref<engine::GameObject> bottomButtons;
    engine::Ref<engine::GameObject> connectChannelButton;
    engine::Ref<engine::RawImage> backgroundImage;
    std::string pathOfCustomBackgroundTexture;
    engine::AssetRef<engine::Texture> defaultBackgroundTexture;
    engine::Ref<engine::GameObject> parentOfBackgroundAnimation;
    std::string pathOfCustomBackgroundAnimation;
    engine::AssetRef<engine::GameObject> defaultBackgroundAnimation;
    engine::Ref<engine::GameObject> parentOfGameLogo;
    std::string pathOfCustomGameLogo;
    engine::AssetRef<engine::GameObject> defaultGameLogo;

    bool m_initializeAssetBundles = true;
    bool m_loadedBackgroundTexture = false;
    bool m_loadedBackgroundAnimation = false;
    bool m_loadedGameLogo = false;
    std::vector<engine::Ref<AnimationPlayerReverseByForward>> m_entryAnimations;
    engine::RoutineHandle m_doSequence;
    std::shared_ptr<const GetAccountInfoResponse> m_getAccountInfo;
    int m_loginTryCount = 0;

    static inline bool s_initializedOnce = false; // in this process, whatever is reset
};

/// The root of the title's scene.
class TitleScene : public engine::Component {
    ENGINE_CLASS(TitleScene, engine::Component)

public:
    static constexpr const char* NAME = "TitleScene";

protected:
    void OnFirstFrame() override;
};

/// The root of the scene in which the player reads while the asset bundles of another scene are downloaded.
class WebToonScene : public engine::Component {
    ENGINE_CLASS(WebToonScene, engine::Component)
};

} // namespace game
