/// Has the phone's system download files, and passes its reports on.
#pragma once

#include "core/ComponentSingleton.h"
#include "sdk/native/Native.h"

#include <map>

namespace game::Zanthor::Utilities::Downloader {

class DownloaderCallback {
public:
    virtual ~DownloaderCallback() = default;

    virtual void OnDownloadingFile(std::int64_t downloadId, const std::string& title, std::int64_t bytesDownloaded,
                                   std::int64_t bytesTotal) = 0;
    virtual void OnDownloadedFile(std::int64_t downloadId, const std::string& title) = 0;
    virtual void OnDownloadFailed(std::int64_t downloadId, const std::string& title) = 0;
    virtual void OnAllDownloading(std::int64_t bytesDownloaded, std::int64_t bytesTotal) = 0;
    virtual void OnAllDownloaded() = 0;
};

/// Failures of the plug-in's calls reach the caller.
class Downloader : public engine::Component, public ComponentSingleton<Downloader> {
    ENGINE_CLASS(Downloader, engine::Component)

public:
    /// The plug-in's own creation step, which the component's has run once already.
    void OnCreatePlugin() { m_plugin.Call("onCreate"); }
    void OnResume() { m_plugin.Call("onResume"); }
    void OnPause() { m_plugin.Call("onPause"); }
    void SetDownloadDirectory(const std::string& directory) { m_plugin.Call("setDownloadDirectory", directory); }
    /// How often progress is reported, in milliseconds.
    void SetCheckTerm(std::int64_t term) { m_plugin.Call("setCheckTerm", term); }

    /// Answers the download's id. The callback is kept beyond the download's end, until that id is cancelled.
    std::int64_t AddDownload(const std::string& url, const std::string& title, const std::string& description,
                             std::shared_ptr<DownloaderCallback> callback);
    void CancelDownload(std::int64_t downloadId);

    // The plug-in's messages, whose fields are joined by "|". One that can't be handled is dropped without a word.

    void OnDownloading(const std::string& message);
    void OnDownloaded(const std::string& message);
    void OnDownloadFailed(const std::string& message);
    void OnAllDownloading(const std::string& message);
    void OnAllDownloaded();

protected:
    using Component::OnPause;
    void OnCreate() override;
    void OnFocus(bool gained) override { gained ? OnResume() : OnPause(); }

private:
    void Tell(std::int64_t downloadId, auto report) const;
    void TellAll(auto report) const;

    NativeObject m_plugin;
    std::map<std::int64_t, std::shared_ptr<DownloaderCallback>> callbacks;
};

} // namespace game::Zanthor::Utilities::Downloader
