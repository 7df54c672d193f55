/// Watches for downloads and unpacking, and shows the progress panel for as long as they go on. Belongs to the UI
/// manager.
#pragma once

#include "core/ComponentEx.h"

#include <cstdint>
#include <memory>

namespace game {

class DownloadProgress;

class CheckAssetBundleDownload : public ComponentEx {
    ENGINE_CLASS(CheckAssetBundleDownload, ComponentEx)

public:
    /// Begins anew, with a hidden and empty panel.
    void Refresh();

    /// Whether the panel shows while nothing is going on, too.
    bool showEveryTime() const { return m_ShowEveryTime; }
    void SetShowEveryTime(bool shows) { m_ShowEveryTime = shows; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    bool NeedsToDownlodingShow() const;
    bool NeedsToDecompressShow() const;
    engine::Routine Show();
    engine::Routine ShowDownlodProgression();
    engine::Routine ShowDecompressProgression();
    engine::Routine Hide();
    void HideAtOnce();
    void Set();
    void SetDecompress();

    bool m_Use = true;
    bool m_ShowEveryTime = false;
    bool m_ShowRemainingDownload = false; // counts from where the patch began, not from nothing
    engine::Ref<DownloadProgress> m_DownloadProgress;

    engine::RoutineHandle m_show;
    engine::RoutineHandle m_hide;
    std::int64_t m_lastDecompressedFileSize = 0;
};

} // namespace game
