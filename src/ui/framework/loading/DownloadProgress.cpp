/*
 * Passes a text to the label and three shares to the bars. The three setters go through SetBar,
 * which checks the new value against the one last accepted and remembers it even if there is no
 * image for it.
 */
#include "ui/framework/loading/DownloadProgress.h"

#include "engine/canvas/Image.h"
#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(DownloadProgress, FIELD(message), FIELD(targetDownload), FIELD(downloaded), FIELD(loaded))

void DownloadProgress::ResetAll() {
    // Set by hand, since going back to 0 would otherwise be refused.
    SetTargetDownloadProgress(0, Manually::Yes);
    SetDownloadedProgress(0, Manually::Yes);
    SetMessage("");
}

bool DownloadProgress::SetMessage(std::string text) {
    if (!message) return false;
    message->SetText(std::move(text));
    return true;
}

bool DownloadProgress::SetTargetDownloadProgress(float progress, Manually manually) {
    return SetBar(targetDownload, m_targetDownloadProgress, progress, manually);
}

bool DownloadProgress::SetDownloadedProgress(float progress, Manually manually) {
    return SetBar(downloaded, m_downloadedProgress, progress, manually);
}

bool DownloadProgress::SetLoadedProgress(float progress, Manually manually) {
    return SetBar(loaded, m_loadedProgress, progress, manually);
}

bool DownloadProgress::SetBar(const engine::Ref<engine::Image>& bar, float& shown, float progress, Manually manually) {
    // With 0.6 shown, 0.4 is refused unless set by hand, and 1.2 is refused in both cases. An
    // equal value passes.
    if (progress > 1 || (manually == Manually::No && progress < shown)) return false;
    // Stored before the check for the image, so without one the result is false but later values
    // are still measured against this one.
    shown = progress;
    if (!bar) return false;
    bar->SetFillAmount(progress);
    return true;
}

} // namespace game
