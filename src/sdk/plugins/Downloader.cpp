/*
 * Starts and cancels downloads through the plug-in and turns its text messages into calls on the
 * callbacks. AddDownload files a callback under the id that the plug-in answers. A message is cut
 * into numbers and title by MessageFields, then goes to one callback through Tell or to all of
 * them through TellAll.
 */
#include "sdk/plugins/Downloader.h"

#include "engine/base/NumberParse.h"
#include "sdk/native/NativeNames.h"

namespace game::Zanthor::Utilities::Downloader {

CLASS_TABLE(Downloader, METHOD(OnDownloading), METHOD(OnDownloaded), METHOD(OnDownloadFailed), METHOD(OnAllDownloading),
            METHOD(OnAllDownloaded))

namespace {

/// A message's numbers, taken from both ends: the title between them may hold the separator itself.
class MessageFields {
public:
    // Only views the message, so the string must outlive this object.
    explicit MessageFields(std::string_view message) : m_rest(message) {}

    // Fields are one more than separators: "5|a|b|10|200" has 4 separators and so 5 fields. A
    // title with separators raises the count, hence a minimum and not an exact number.
    bool HasAtLeast(std::ptrdiff_t count) const { return std::ranges::count(m_rest, Separator) + 1 >= count; }
    std::int64_t TakeFirstNumber() {
        // Without a separator, npos + 1 wraps to 0: the whole text is read as the number and also
        // stays as the rest. OnAllDownloading relies on this for its second number.
        const size_t end = m_rest.find(Separator);
        return Number(std::exchange(m_rest, m_rest.substr(end + 1)).substr(0, end));
    }
    std::int64_t TakeLastNumber() {
        // Searching from the back protects the title: once the id is off, "a|b|10|200" gives 200,
        // then 10, and leaves "a|b".
        const size_t separator = m_rest.rfind(Separator);
        return Number(std::exchange(m_rest, m_rest.substr(0, separator)).substr(separator + 1));
    }
    std::string Rest() const { return std::string(m_rest); }

private:
    static constexpr char Separator = '|';
    static std::int64_t Number(std::string_view field) { return engine::ParseInt64(field).value_or(0); }

    std::string_view m_rest;
};

} // namespace

void Downloader::OnCreate() {
    m_plugin = NativeClass(NativeNames::Plugin("Downloader")).Make();
    OnCreatePlugin();
    m_plugin.Call("setCallback", Name());
}

std::int64_t Downloader::AddDownload(const std::string& url, const std::string& title, const std::string& description,
                                     std::shared_ptr<DownloaderCallback> callback) {
    const auto downloadId = m_plugin.Call<std::int64_t>("addDownload", url, title, description);
    // If the id is on file already, try_emplace keeps the earlier callback. An empty callback may
    // be stored too; Tell skips it.
    callbacks.try_emplace(downloadId, std::move(callback));
    return downloadId;
}

void Downloader::CancelDownload(std::int64_t downloadId) {
    m_plugin.Call("cancelDownload", downloadId);
    // Reached only if the plug-in's call succeeded; a failure leaves the callback in place.
    callbacks.erase(downloadId);
}

void Downloader::Tell(std::int64_t downloadId, auto report) const {
    const auto found = callbacks.find(downloadId);
    if (found == callbacks.end() || !found->second) return;
    const std::shared_ptr<DownloaderCallback> callback = found->second; // it may cancel its own download
    try {
        report(*callback);
    } catch (const std::exception&) {
        // A callback's failure is its own affair; the downloads go on.
    }
}

void Downloader::TellAll(auto report) const {
    // Walks a copy, because a callback may add or cancel downloads while it runs. Tell looks each
    // id up in the real map again, so one that was cancelled meanwhile isn't called.
    for (const auto& [downloadId, callback] : std::map(callbacks))
        Tell(downloadId, report);
}

void Downloader::OnDownloading(const std::string& message) {
    MessageFields fields(message);
    if (!fields.HasAtLeast(4)) return;
    const std::int64_t id = fields.TakeFirstNumber();
    // The total stands last in the message, so it must be taken before the downloaded bytes.
    const std::int64_t total = fields.TakeLastNumber();
    const std::int64_t downloaded = fields.TakeLastNumber();
    Tell(id, [&](DownloaderCallback& callback) { callback.OnDownloadingFile(id, fields.Rest(), downloaded, total); });
}

void Downloader::OnDownloaded(const std::string& message) {
    MessageFields fields(message);
    if (!fields.HasAtLeast(2)) return;
    const std::int64_t id = fields.TakeFirstNumber();
    Tell(id, [&](DownloaderCallback& callback) { callback.OnDownloadedFile(id, fields.Rest()); });
}

void Downloader::OnDownloadFailed(const std::string& message) {
    MessageFields fields(message);
    if (!fields.HasAtLeast(2)) return;
    const std::int64_t id = fields.TakeFirstNumber();
    Tell(id, [&](DownloaderCallback& callback) { callback.OnDownloadFailed(id, fields.Rest()); });
}

void Downloader::OnAllDownloading(const std::string& message) {
    MessageFields fields(message);
    if (!fields.HasAtLeast(2)) return;
    // This message has no title, so both numbers can come off the front: "50|200" gives 50, then
    // 200.
    const std::int64_t downloaded = fields.TakeFirstNumber();
    const std::int64_t total = fields.TakeFirstNumber();
    TellAll([&](DownloaderCallback& callback) { callback.OnAllDownloading(downloaded, total); });
}

void Downloader::OnAllDownloaded() {
    TellAll([](DownloaderCallback& callback) { callback.OnAllDownloaded(); });
}

} // namespace game::Zanthor::Utilities::Downloader
