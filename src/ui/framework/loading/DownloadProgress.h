/// Shows how far a patch is: a line of text and three bars, which never go back by themselves.
#pragma once

#include "ui/framework/views/View.h"

#include <string>

namespace engine {
class Image;
}

namespace game {

class LocalizeText;

class DownloadProgress : public View {
    ENGINE_CLASS(DownloadProgress, View)

public:
    /// The bar of what is loaded keeps its value.
    void ResetAll();
    /// False without a label.
    bool SetMessage(std::string message);

    /// From 0 to 1. More is refused, and so is less than the bar shows, unless it is set by hand.
    enum class Manually { No, Yes };
    bool SetTargetDownloadProgress(float progress, Manually manually = Manually::No);
    bool SetDownloadedProgress(float progress, Manually manually = Manually::No);
    bool SetLoadedProgress(float progress, Manually manually = Manually::No);

private:
    static bool SetBar(const engine::Ref<engine::Image>& bar, float& shown, float progress, Manually manually);

    engine::Ref<LocalizeText> message;
    engine::Ref<engine::Image> targetDownload;
    engine::Ref<engine::Image> downloaded;
    engine::Ref<engine::Image> loaded;

    float m_targetDownloadProgress = 0;
    float m_downloadedProgress = 0;
    float m_loadedProgress = 0;
};

} // namespace game
