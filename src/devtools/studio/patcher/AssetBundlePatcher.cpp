/*
 * Brings a folder of bundles in line with a manifest. CheckPatch queues a request for each wanted
 * bundle that is missing or different, and StartDownload begins to work through that queue. A
 * whole archive moves on to the extraction queue, from which OnFrame starts one extraction per
 * frame. OnDecompressed then loads the bundle, or sends its request back for another download. The
 * requests carry the state between these steps, so the patch counts as finished once both queues
 * are empty and nothing is being downloaded or extracted.
 */
#include "devtools/studio/patcher/AssetBundlePatcher.h"

#include "assets/Util.h"
#include "core/text/TextFunctions.h"
#include "devtools/studio/Global.h"
#include "engine/base/Files.h"
#include "engine/objects/Clock.h"
#include "engine/platform/Http.h"
#include "engine/platform/ThreadPool.h"

#include <filesystem>

namespace game::Vantor {

using engine::HttpState;

namespace {

constexpr int WholeContent = 200;
constexpr int PartialContent = 206;
constexpr int RangeNotSatisfiable = 416;
/// Far above any bundle, and low enough that no sum of sizes overflows.
constexpr std::int64_t MostBundleBytes = std::int64_t{1} << 36;

// The names are joined to the patch folder for writing and deleting, so one like "../x" would
// reach outside it. The length 3 is spelled out because the literal contains a NUL, at which the
// view would otherwise end.
bool IsPlainName(std::string_view name) {
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos;
}

// MD5 has to pass as a file name too, since the local archive is called MD5 + ".zip".
bool IsSound(const AssetBundleData& data) {
    const auto isSize = [](std::int64_t size) { return size >= 0 && size <= MostBundleBytes; };
    return IsPlainName(data.fileName) && IsPlainName(data.MD5) && isSize(data.fileSize) && isSize(data.zipFileSize);
}

} // namespace

// Outlives its attempts: localFileSize and retryCount carry over from one to the next, while
// OnSend resets the time, the state and hasWritten.
struct AssetBundlePatcher::DownloadRequest {
    AssetBundleData bundleData;
    HttpState states = HttpState::Initial; ///< of the latest attempt
    std::string localFilePath = {};
    std::int64_t localFileSize = 0; ///< as far as it is counted in the patch's progress
    double sendTime = 0.0;
    std::int32_t retryCount = 0; ///< attempts that are left
    std::shared_ptr<engine::HttpRequest> http = {};
    bool hasWritten = false; ///< in this attempt

    std::string GetRemoteFileUri(const std::string& host) const {
        return engine::Format("{0}//{1}.zip", host, SundriesFunc::GetCustomEscapedText(bundleData.MD5));
    }
    // The attempt is paid for when it is sent. With a downloadRetryCount of 3 the count goes 2, 1,
    // 0, and a failure at 0 makes IsRetryOver true, so three attempts are made.
    void OnSend() {
        sendTime = engine::Clock::UnscaledNow();
        states = HttpState::Processing;
        hasWritten = false;
        --retryCount;
    }
    /// The HTTP request holds this one as its tag, so it must be let go.
    void EndAttempt() { std::exchange(http, nullptr)->Dispose(); }
    // Measured from the sending and not from the last byte, so a slow but steady download is cut
    // off as well. Its bytes stay on disk and the next attempt resumes after them.
    bool IsTimeOver(float limit) const { return engine::Clock::UnscaledNow() - sendTime > limit; }
    bool IsProcessing() const { return states == HttpState::Processing; }
    bool IsRetryOver() const { return retryCount < 1; }
};

CLASS_TABLE(AssetBundlePatcher)

float AssetBundlePatcher::PatchInfo::Ratio() const {
    // Also covers a patch with nothing to do, where 0 / 0 would follow. Otherwise a bundle of 300
    // bytes with an archive of 100 stands at 0.25 once downloaded and at 1 once extracted.
    if (CurrentPatchSize() >= TotalPatchSize()) return 1.0f;
    // The last bytes of many would be rounded away.
    return std::min(static_cast<float>(CurrentPatchSize()) / static_cast<float>(TotalPatchSize()),
                    std::nextafter(1.0f, 0.0f));
}

bool AssetBundlePatcher::CheckPatch(AssetBundlePatchManifest manifest) {
    for (const AssetBundleData& data : manifest.bundleDatas)
        if (!IsSound(data)) throw engine::Error("The manifest is refused for its entry \"" + data.fileName + '"');

    // Comes after the validation, so a refused manifest leaves a running patch alone, and before
    // the queues are cleared, because it puts the running requests back into one of them.
    Abort(PatchStates::Undefined);
    m_manifest = std::move(manifest);
    m_patchInfo = std::make_shared<PatchInfo>();
    // Workers can't be called back. Whatever still runs now belongs to the old patch, and OnFrame
    // holds everything up until this count has fallen to 0.
    m_outdatedDecompressions = m_runningDecompressions;
    m_reportedRatio = 0.0f;
    for (const std::string& name : LocalFileNames(BundleExtension))
        if (std::ranges::count(m_manifest.bundleDatas, name, &AssetBundleData::fileName) == 0)
            Util::DeleteFile(GetLocalBundleFilePath(name));

    m_downloadRequstQueue.clear();
    m_decompressionRequestQueue.clear();
    for (const AssetBundleData& data : m_manifest.bundleDatas) {
        if (!IsWanted(data) || (m_eventCallback && !m_eventCallback->IsPatchDownloadable(data))) continue;
        m_downloadRequstQueue.push_back(std::make_shared<DownloadRequest>(
            DownloadRequest{.bundleData = data, .retryCount = m_setting.downloadRetryCount}));
        m_patchInfo->totalBundleSize += data.fileSize;
        m_patchInfo->totalDownloadSize += data.zipFileSize;
    }
    return m_patchInfo->totalDownloadSize > 0;
}

// Serves twice: CheckPatch asks it what to queue, and OnDecompressed asks it again to verify what
// was extracted.
bool AssetBundlePatcher::IsWanted(const AssetBundleData& bundleData) const {
    using enum AssetBundlePatchOption;
    if (bundleData.ContainsOption(OnDemand)) return false;
    if (bundleData.ContainsOption(Localization) &&
        !std::filesystem::path(bundleData.fileName).stem().string().ends_with("ko-kr"))
        return false;
    const std::string path = GetLocalBundleFilePath(bundleData.fileName);
    // The size is compared first because it is cheap; a hash is only computed for an equal size,
    // and only if the entry asks for it.
    if (Util::GetFileSizeAndExists(path) != bundleData.fileSize) return true;
    return bundleData.ContainsOption(VerifyHash) &&
           Util::GetForwardMD5(path, AssetBundleData::ForwardBytes) != bundleData.forwardMD5;
}

void AssetBundlePatcher::StartDownload(std::shared_ptr<IAssetBundlePatchEventCallback> callback) {
    // Puts downloads that still run back into the queue before the new ones start, so the parallel
    // limit holds after a second call too.
    Abort(PatchStates::Playing);
    m_eventCallback = std::move(callback);
    if (m_eventCallback) m_eventCallback->OnPatchStarted();
    (void)engine::Files::MakeFolders(m_setting.patchDirectory);
    // Each call starts at most one download, and each download calls DownloadNextFile again at its
    // end. That keeps this many chains going until the queue is empty.
    for (int started = 0; started < m_setting.parallelDownloadCount; ++started)
        DownloadNextFile();
}

PatchStates AssetBundlePatcher::FinishPatch() {
    StopDownloads();
    if (m_eventCallback) m_eventCallback->OnPatchEnded();
    return m_patchStates;
}

void AssetBundlePatcher::Abort(PatchStates state) {
    StopDownloads();
    m_patchStates = state;
}

void AssetBundlePatcher::StopDownloads() {
    // The routines must stop first, or they would go on with requests whose HTTP side is gone.
    StopAllRoutines();
    for (const Request& request : std::exchange(m_runningDownloads, {})) {
        request->EndAttempt();
        // The partial archive stays on disk and the request goes to the front, so a later start
        // resumes it before it begins others. The attempt it had used isn't given back.
        m_downloadRequstQueue.push_front(request);
    }
}

std::string AssetBundlePatcher::GetLocalBundleFilePath(const std::string& fileName) const {
    return m_setting.patchDirectory + '/' + fileName;
}

std::vector<std::string> AssetBundlePatcher::LocalFileNames(std::string_view extension) const {
    engine::FileResult<std::vector<std::string>> names = engine::Files::List(m_setting.patchDirectory);
    if (!names) return {};
    std::erase_if(*names, [&](const std::string& name) { return !name.ends_with('.' + std::string(extension)); });
    return std::move(*names);
}

void AssetBundlePatcher::DeleteUnusedBundleZipFiles() {
    for (const std::string& name : LocalFileNames("zip"))
        Util::DeleteFile(GetLocalBundleFilePath(name));
}

void AssetBundlePatcher::DownloadNextFile() {
    while (IsPlaying() && !m_downloadRequstQueue.empty()) {
        const Request request = m_downloadRequstQueue.front();
        m_downloadRequstQueue.pop_front();
        request->localFilePath = GetLocalBundleFilePath(request->bundleData.MD5 + ".zip");
        // Measured anew each time, since the file may come from an earlier run or attempt. For an
        // archive of 1000 bytes, 400 local ones are resumed, 1000 go straight to extraction, and
        // 1200 are deleted and fetched from the start.
        SetLocalFileSize(*request, Util::GetFileSize(request->localFilePath));
        if (request->localFileSize == 0 || request->localFileSize > request->bundleData.zipFileSize)
            DeleteArchive(*request);
        // The test for 0 comes first so that an entry whose archive size is listed as 0 is
        // downloaded and not taken for complete.
        if (request->localFileSize == 0 || request->localFileSize < request->bundleData.zipFileSize) {
            StartRoutine(Download(request));
            return;
        }
        EnqueueDecompress(request); // an earlier run left it whole
    }
}

engine::Routine AssetBundlePatcher::Download(Request request) {
    request->http = engine::HttpRequest::Create(engine::HttpMethod::Get, request->GetRemoteFileUri(m_setting.host),
                                                [this](engine::HttpRequest& http) { OnRequestFinishedDelegate(http); });
    request->http->SetTag(request);
    if (request->localFileSize > 0) request->http->SetRange(request->localFileSize);
    request->http->SetDelivery(engine::HttpDelivery::Streamed);
    // The loop below does the timing instead, with the limit from the setting.
    request->http->SetTimeout(engine::HttpRequest::Unlimited);
    request->http->Send();
    request->OnSend();
    m_runningDownloads.push_back(request);

    while (request->IsProcessing()) {
        co_await engine::NextFrame();
        // Asked again after the wait, because the delegate may have set a final state meanwhile
        // that a time-out mustn't overwrite.
        if (request->IsProcessing() && request->IsTimeOver(m_setting.downloadTimeOut))
            request->states = HttpState::TimedOut;
    }
    request->EndAttempt();
    // Has to precede Retry, which may abort the patch: StopDownloads would end this attempt a
    // second time, with http already null, and queue the request twice.
    std::erase(m_runningDownloads, request);

    if (request->states == HttpState::Finished)
        EnqueueDecompress(request);
    else
        Retry(request);
    DownloadNextFile();
}

// Called for the pieces of a streamed body as well as for the end. Only the end changes the
// request's state, which is what the loop in Download waits for.
void AssetBundlePatcher::OnRequestFinishedDelegate(engine::HttpRequest& http) {
    DownloadRequest& request = **http.Tag<Request>();
    const engine::HttpResponse* response = http.Response();
    // 0 stands for no response at all, so the response is only dereferenced below when there is
    // one.
    const int status = response ? response->status : 0;
    // Any other body is a page about an error.
    const bool isArchive = status == WholeContent || status == PartialContent;
    if (isArchive && !response->body.empty() && !WriteFragment(request, http)) return http.Abort();
    if (!http.IsDone()) return;
    // The server's archive is shorter than the local one, so they aren't the same.
    if (status == RangeNotSatisfiable) DeleteArchive(request);
    // A transfer can succeed and still bring the wrong thing: a finished 404 becomes an Error and
    // is retried.
    request.states = http.State() == HttpState::Finished && !isArchive ? HttpState::Error : http.State();
}

// Only the first piece of an attempt may discard the local bytes; later ones would delete what was
// just written. With 400 bytes on disk, a first piece of 100 leads to 500 under status 206 and to
// 100 under status 200.
bool AssetBundlePatcher::WriteFragment(DownloadRequest& request, const engine::HttpRequest& http) {
    const engine::HttpResponse& response = *http.Response();
    // A server that knows no ranges starts at the beginning.
    if (!std::exchange(request.hasWritten, true) && response.status == WholeContent) DeleteArchive(request);
    if (!engine::Files::Append(request.localFilePath, response.body)) return false;
    SetLocalFileSize(request, request.localFileSize + std::ssize(response.body));
    return true;
}

void AssetBundlePatcher::DeleteArchive(DownloadRequest& request) {
    Util::DeleteFile(request.localFilePath);
    SetLocalFileSize(request, 0);
}

// Adds only the difference, so downloadSize stays the sum over the requests. Going from 400 to
// 1000 adds 600, and a deletion takes the counted bytes off again, which lets the ratio fall.
void AssetBundlePatcher::SetLocalFileSize(DownloadRequest& request, std::int64_t size) {
    m_patchInfo->downloadSize += size - std::exchange(request.localFileSize, size);
}

void AssetBundlePatcher::Retry(const Request& request) {
    // At the back, so one failing archive doesn't hold up the others.
    m_downloadRequstQueue.push_back(request);
    // An extraction can also fail after the patch was aborted, and then the state set by that
    // abort must stay.
    if (IsPlaying() && request->IsRetryOver()) Abort(PatchStates::AbortedByRetryOver);
}

void AssetBundlePatcher::OnFrame() {
    // What an earlier patch still extracts may have the same names.
    if (!IsPlaying() || m_outdatedDecompressions > 0) return;
    if (!m_decompressionRequestQueue.empty()) {
        StartDecompressWork(m_decompressionRequestQueue.front());
        m_decompressionRequestQueue.pop_front();
    } else if (m_downloadRequstQueue.empty() && m_runningDownloads.empty() && m_runningDecompressions == 0) {
        m_patchStates = PatchStates::Finished;
    }
    // The info is null when a download was started without a check before it.
    if (!m_patchInfo || !m_eventCallback || m_patchInfo->Ratio() == m_reportedRatio) return;
    m_reportedRatio = m_patchInfo->Ratio();
    m_eventCallback->OnPatchProgressing(m_reportedRatio);
}

/// The worker only extracts. All that follows from its result happens on the main thread, so nothing needs a lock.
void AssetBundlePatcher::StartDecompressWork(const Request& request) {
    ++m_runningDecompressions;
    // Starts as a failure, which holds unless the worker stores something better.
    const auto result = std::make_shared<Compression::Result>(Compression::Result::FailedOther);
    // The worker gets copies of the paths and the size and touches no member. The captured check
    // keeps the old PatchInfo alive, so a new one can't get the same address and the comparison
    // reliably tells the patches apart.
    engine::ThreadPool::Run(
        [result, archive = request->localFilePath, folder = m_setting.patchDirectory,
         size = request->bundleData.fileSize] { *result = Compression::Decompress(archive, folder, size); },
        [patcher = engine::Ref(this), check = m_patchInfo, request, result](engine::ThreadPool::Outcome) {
            if (!patcher) return;
            --patcher->m_runningDecompressions;
            if (patcher->m_patchInfo == check)
                patcher->OnDecompressed(request, *result);
            else
                --patcher->m_outdatedDecompressions;
        });
}

void AssetBundlePatcher::OnDecompressed(const Request& request, Compression::Result result) {
    const AssetBundleData& data = request->bundleData;
    // The archive itself is fine, so it is kept and queued again. After space has been made,
    // StartDownload goes on without fetching it anew.
    if (result == Compression::Result::FullDisk) {
        EnqueueDecompress(request);
        return Abort(PatchStates::AbortedByDiskFull);
    }
    // A successful extraction still fails here if the file on disk has the wrong size or hash. The
    // archive is then deleted, or the next attempt would find it whole and extract the same thing
    // again.
    if (result != Compression::Result::Success || IsWanted(data)) {
        DeleteArchive(*request);
        Retry(request);
        // All chains may have ended by now, so one is started for the returned request. If the
        // limit is reached, a running download will pick it up.
        if (std::ssize(m_runningDownloads) < m_setting.parallelDownloadCount) DownloadNextFile();
        return;
    }
    // Counts the listed size even if the server's archive differed from it, so the sums meet the
    // totals exactly and the ratio can reach 1.
    SetLocalFileSize(*request, data.zipFileSize);
    m_patchInfo->bundleSize += data.fileSize;
    // Not DeleteArchive, which would take these bytes out of the progress.
    Util::DeleteFile(request->localFilePath);
    Global::System().assetBundleTable.Load(data.fileName, m_setting.patchDirectory);
}

} // namespace game::Vantor
