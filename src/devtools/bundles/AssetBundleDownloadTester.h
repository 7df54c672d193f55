/// For trying patches outside of the title: the driver of a test scene, and two popups for whatever code is tried.
#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

#include <functional>

namespace engine {
class Image;
class Label;
} // namespace engine

namespace game::Zanthor::AssetBundles::Test {

/// Asks whether the whole catalogue is to be downloaded.
class AskDownloadPopup : public engine::Component {
    ENGINE_CLASS(AskDownloadPopup, engine::Component)

public:
    using Answer = std::function<void(bool)>;

    void Show(Answer onAnswer);
    void Hide();
    engine::Routine ShowAndWait(Answer onAnswer);

    void OnClickNegativeButton() { CloseWith(false); }
    void OnClickPositiveButton() { CloseWith(true); }

protected:
    void OnCreate() override { Hide(); }

private:
    void CloseWith(bool answer);

    engine::Ref<engine::Label> message;

    Answer callback;
    bool show = false;
};

class DownloadPopup : public engine::Component {
    ENGINE_CLASS(DownloadPopup, engine::Component)

public:
    void Show();
    void Hide();
    /// To be called whenever the catalogue's figures change.
    void SetProgress();

protected:
    void OnCreate() override { Hide(); }

private:
    engine::Ref<engine::Label> message;
    engine::Ref<engine::Image> progress;
};

/// Goes on to the lobby's scene, past the UI manager.
class AssetBundleDownloadTester : public engine::Component {
    ENGINE_CLASS(AssetBundleDownloadTester, engine::Component)

public:
    engine::Ref<AskDownloadPopup> askDownloadPopup;
    engine::Ref<DownloadPopup> downloadPopup;

protected:
    void OnFirstFrame() override { StartRoutine(StartByCoroutine()); }

private:
    static engine::Routine StartByCoroutine();
};

} // namespace game::Zanthor::AssetBundles::Test
