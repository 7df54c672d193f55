// Real downloads, into one folder: "Downloads" in the persistent data, unless the game names another.

#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/SafePath.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Http.h"
#include "sdk/desktop/StandIns.h"

#include <chrono>

namespace game::Desktop {

namespace {

// Runs HTTP downloads for the game and tells its host object about them by messages. Add files a
// request under a new id; the request's handlers then lead to CheckProgress while it runs and to
// Finish at its end, which stores the body. Finished downloads stay in the map until the whole
// batch is done, so that the totals still count them; CheckAllDone then empties it. The handlers
// hold a plain pointer to the plugin, which is why the destructor disposes of the requests.
class DownloaderPlugin : public NativeInstance {
public:
    ~DownloaderPlugin() override {
        for (const auto& [id, download] : m_downloads)
            download.request->Dispose();
    }

    std::int64_t Add(const std::string& url, const std::string& title) {
        const std::int64_t id = ++m_lastId;
        const auto request =
            engine::HttpRequest::Create(engine::HttpMethod::Get, url, [this, id](auto&) { Finish(id); });
        request->SetTimeout(engine::HttpRequest::Unlimited);
        request->SetProgressHandler([this, id](auto&) { CheckProgress(id); });
        // The entry has to be there before Send, because the handlers look it up with at(), which
        // throws for an unknown id.
        m_downloads.emplace(id, Download{.request = request, .title = title});
        request->Send();
        return id;
    }

    void Cancel(std::int64_t id) {
        // The entry is out of the map before its request is disposed of. An id that is unknown,
        // cancelled already or part of a cleared batch changes nothing.
        const auto cancelled = m_downloads.extract(id);
        if (!cancelled) return;
        cancelled.mapped().request->Dispose();
        // Cancelling the last one that still runs may complete the batch: with 1 done and 2
        // cancelled, "OnAllDownloaded" follows. An emptied map would pass that test too, so it is
        // kept out here.
        if (!m_downloads.empty()) CheckAllDone();
    }

    std::string host;
    std::string folder;
    std::chrono::milliseconds checkTerm{500};
    bool isPaused = false; // The downloads go on meanwhile, without reports of their progress.

private:
    using Clock = std::chrono::steady_clock;

    struct Download {
        std::shared_ptr<engine::HttpRequest> request;
        std::string title;
        Clock::time_point lastReport = {};
        bool isDone = false;
    };

    void CheckProgress(std::int64_t id) {
        Download& download = m_downloads.at(id);
        // The wait is counted for each download by itself. With the default of 500 ms, two
        // downloads may each report twice a second, and the totals go out with every one of these
        // reports.
        if (isPaused || Clock::now() - download.lastReport < checkTerm) return;
        download.lastReport = Clock::now();
        PostEngineMessage(host, "OnDownloading",
                          engine::Format("{0}|{1}|{2}|{3}", id, download.title, download.request->ReceivedBytes(),
                                         download.request->TotalBytes()));
        std::int64_t received = 0;
        std::int64_t total = 0;
        for (const auto& [otherId, each] : m_downloads) {
            received += each.request->ReceivedBytes();
            total += each.request->TotalBytes();
        }
        PostEngineMessage(host, "OnAllDownloading", engine::Format("{0}|{1}", received, total));
    }

    void Finish(std::int64_t id) {
        Download& download = m_downloads.at(id);
        // A failed download counts as done as well, or the batch would never end.
        download.isDone = true;
        PostEngineMessage(host, Store(download) ? "OnDownloaded" : "OnDownloadFailed",
                          engine::Format("{0}|{1}", id, download.title));
        CheckAllDone();
    }

    /// The file is named by the last part of the title, or without a title by that of the address.
    bool Store(const Download& download) const {
        const std::string& url = download.request->Url();
        // Only an address is cut at "?" or "#". From ".../files/map.bin?v=2" comes "map.bin", and
        // from the title "maps/one.bin" comes "one.bin". A name without a slash stays whole, since
        // npos + 1 is 0.
        const std::string name = download.title.empty() ? url.substr(0, url.find_first_of("?#")) : download.title;
        const std::string root = folder.empty() ? engine::Folders::PersistentData() + "/Downloads" : folder;
        if (!download.request->IsSuccess() || !engine::Files::MakeFolders(root)) return false;
        const std::optional<std::string> path = engine::JoinBelow(root, name.substr(name.find_last_of("/\\") + 1));
        return path && engine::Files::Write(*path, download.request->Response()->body);
    }

    void CheckAllDone() {
        if (!std::ranges::all_of(m_downloads, [](const auto& each) { return each.second.isDone; })) return;
        // The ids go on from m_lastId, so a later batch doesn't reuse those of this one.
        m_downloads.clear();
        PostEngineMessage(host, "OnAllDownloaded");
    }

    std::map<std::int64_t, Download> m_downloads; // since the last time that all were done
    std::int64_t m_lastId = 0;
};

} // namespace

void AddDownloader(NativeRegistry& natives) {
    using Plugin = DownloaderPlugin;
    natives.Class(NativeNames::Plugin("Downloader"))
        .Constructor([] { return std::make_shared<Plugin>(); })
        .Method("onCreate", [](Plugin&) {})
        .Method("onResume", [](Plugin& plugin) { plugin.isPaused = false; })
        .Method("onPause", [](Plugin& plugin) { plugin.isPaused = true; })
        .Method("setCallback", [](Plugin& plugin, const std::string& host) { plugin.host = host; })
        .Method("setDownloadDirectory", [](Plugin& plugin, const std::string& folder) { plugin.folder = folder; })
        .Method("setCheckTerm",
                [](Plugin& plugin, std::int64_t term) { plugin.checkTerm = std::chrono::milliseconds(term); })
        .Method("addDownload", [](Plugin& plugin, const std::string& url, const std::string& title,
                                  const std::string& description) { return plugin.Add(url, title); })
        .Method("cancelDownload", [](Plugin& plugin, std::int64_t id) { plugin.Cancel(id); });
}

} // namespace game::Desktop
