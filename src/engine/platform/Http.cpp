#include "engine/platform/Http.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/SafePath.h"
#include "engine/base/TextCase.h"

#include <cctype>
#include <curl/curl.h>
#include <filesystem>
#include <fstream>

namespace engine {

namespace {

constexpr std::size_t FileBytesPerPoll = 4 * 1024 * 1024;
// One buffer goes out at each poll. What comes in is read up to a hundred times, so that buffer stays small.
constexpr long UploadBufferBytes = 512 * 1024;
constexpr long MostRedirects = 10;
constexpr int DefaultParallelLimit = 64;
constexpr std::string_view FileScheme = "file://";
constexpr const char* TooLong = "the answer is too long";

const char* MethodName(HttpMethod method) {
    switch (method) {
    case HttpMethod::Get:
        return "GET";
    case HttpMethod::Head:
        return "HEAD";
    case HttpMethod::Post:
        return "POST";
    case HttpMethod::Put:
        return "PUT";
    case HttpMethod::Patch:
        return "PATCH";
    case HttpMethod::Delete:
        return "DELETE";
    }
    throw Error("no such HTTP method");
}

/// Queries may carry keys of the player's session, which no log may show.
std::string_view WithoutQuery(std::string_view url) {
    return url.substr(0, url.find('?'));
}

std::string PercentDecoded(const std::string& text) {
    int length = 0;
    char* const decoded = curl_easy_unescape(nullptr, text.c_str(), static_cast<int>(text.size()), &length);
    const std::string result(decoded ? decoded : "", static_cast<std::size_t>(length));
    curl_free(decoded);
    return result;
}

/// Escapes what may not stand in an address as it is, blanks and letters beyond ASCII, and leaves the rest alone.
std::string Escaped(const std::string& url) {
    CURLU* const parsed = curl_url();
    char* escaped = nullptr;
    if (curl_url_set(parsed, CURLUPART_URL, url.c_str(), CURLU_URLENCODE) == CURLUE_OK) {
        curl_url_get(parsed, CURLUPART_URL, &escaped, 0);
    }
    const std::string result = escaped ? escaped : url;
    curl_free(escaped);
    curl_url_cleanup(parsed);
    return result;
}

} // namespace

class HttpClient {
public:
    static HttpClient& Get() {
        static HttpClient client;
        return client;
    }

    HttpClient() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
    }

    ~HttpClient() {
        Stop();
        curl_multi_cleanup(m_multi);
        curl_global_cleanup();
    }

    void Add(std::shared_ptr<HttpRequest> request) { m_active.push_back(std::move(request)); }

    void Poll();
    void Stop();

    int ActiveCount() const {
        return static_cast<int>(
            std::count_if(m_active.begin(), m_active.end(), [](const auto& request) { return !request->IsDone(); }));
    }

    /// The file that an address means, when it lies below an allowed folder.
    std::optional<std::string> AllowedFile(const std::string& url) const;

    CURLM* m_multi = nullptr;
    int m_parallelLimit = DefaultParallelLimit;
    std::vector<std::string> m_fileFolders;

private:
    void StartQueued();
    void TakeEnded();

    std::vector<std::shared_ptr<HttpRequest>> m_active; // in the order they were sent
};

struct HttpRequest::Transfer {
    struct Ending {
        HttpState state;
        std::string errorText;
    };

    Transfer() = default;
    ~Transfer() { Detach(); }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    void Detach() {
        file.reset();
        if (easy) {
            curl_multi_remove_handle(HttpClient::Get().m_multi, easy);
            curl_easy_cleanup(easy);
            easy = nullptr;
        }
        curl_slist_free_all(headers);
        headers = nullptr;
    }

    void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }

    static std::size_t OnHeader(char* text, std::size_t, std::size_t size, void* request);
    static std::size_t OnBody(char* bytes, std::size_t, std::size_t size, void* request);

    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    char errorText[CURL_ERROR_SIZE] = "";
    std::optional<std::ifstream> file;
    std::int64_t fileBytesLeft = 0;

    std::string arrived; // of the body, not handed on yet
    bool hasMoved = false;
    bool isInHandler = false;
    std::optional<Ending> ending; // told to the request's owner by the next delivery
};

std::size_t HttpRequest::Transfer::OnHeader(char* text, std::size_t, std::size_t size, void* request) {
    HttpResponse& response = static_cast<HttpRequest*>(request)->m_response;
    std::string_view line(text, size);
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) {
        line.remove_suffix(1);
    }
    // Redirects and interim answers come first, each with a status line of its own.
    if (line.starts_with("HTTP/")) {
        response.headers.clear();
        response.status = std::atoi(std::string(line.substr(std::min(line.find(' '), line.size()))).c_str());
        return size;
    }
    const auto colon = line.find(':');
    if (colon != std::string_view::npos) {
        const auto value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
        response.headers.emplace_back(line.substr(0, colon), line.substr(value));
    }
    return size;
}

std::size_t HttpRequest::Transfer::OnBody(char* bytes, std::size_t, std::size_t size, void* context) {
    HttpRequest& request = *static_cast<HttpRequest*>(context);
    if (!request.HasRoomFor(size)) {
        return 0; // ends the transfer
    }
    curl_off_t length = 0;
    curl_easy_getinfo(request.m_transfer->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    request.m_totalBytes = std::max<std::int64_t>(length, 0);
    request.m_receivedBytes += static_cast<std::int64_t>(size);
    request.m_transfer->arrived.append(bytes, size);
    request.m_transfer->hasMoved = true;
    return size;
}

void HttpClient::Poll() {
    if (m_active.empty()) {
        return;
    }
    StartQueued();
    int running = 0;
    curl_multi_perform(m_multi, &running);
    TakeEnded();
    // A copy: handlers send new requests, and may poll themselves.
    const auto active = m_active;
    for (const auto& request : active) {
        request->Deliver();
    }
    std::erase_if(m_active, [](const auto& request) { return request->IsDone(); });
}

void HttpClient::StartQueued() {
    auto running = std::count_if(m_active.begin(), m_active.end(),
                                 [](const auto& request) { return request->m_state == HttpState::Processing; });
    for (const auto& request : m_active) {
        if (running >= m_parallelLimit) {
            return;
        }
        if (request->m_state == HttpState::Queued && !request->m_transfer->ending) {
            request->Start();
            ++running;
        }
    }
}

void HttpClient::TakeEnded() {
    int left = 0;
    while (const CURLMsg* const message = curl_multi_info_read(m_multi, &left)) {
        if (message->msg != CURLMSG_DONE) {
            continue;
        }
        const CURLcode code = message->data.result;
        void* context = nullptr;
        curl_off_t connected = 0;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &context);
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRETRANSFER_TIME_T, &connected);
        HttpRequest& request = *static_cast<HttpRequest*>(context);
        if (code == CURLE_OK) {
            request.End(HttpState::Finished);
            continue;
        }
        const HttpState timedOut = connected > 0 ? HttpState::TimedOut : HttpState::ConnectionTimedOut;
        const char* const text = code == CURLE_WRITE_ERROR ? TooLong : request.m_transfer->errorText;
        request.End(code == CURLE_OPERATION_TIMEDOUT ? timedOut : HttpState::Error,
                    *text ? text : curl_easy_strerror(code));
    }
}

void HttpClient::Stop() {
    const auto active = std::move(m_active);
    m_active.clear();
    for (const auto& request : active) {
        request->Dispose();
    }
}

std::optional<std::string> HttpClient::AllowedFile(const std::string& url) const {
    const std::string path = PercentDecoded(std::string(WithoutQuery(url).substr(FileScheme.size())));
    for (const std::string& folder : m_fileFolders) {
        if (path.starts_with(folder + '/')) {
            const auto name = std::min(path.find_first_not_of('/', folder.size()), path.size());
            return JoinBelow(folder, std::string_view(path).substr(name));
        }
    }
    return std::nullopt;
}

bool HttpResponse::IsSuccess() const {
    return (status >= 200 && status <= 299) || status == 304;
}

std::optional<std::string> HttpResponse::Header(std::string_view name) const {
    for (const auto& [key, value] : headers) {
        if (EqualsIgnoreCase(key, name)) {
            return value;
        }
    }
    return std::nullopt;
}

std::shared_ptr<HttpRequest> HttpRequest::Create(HttpMethod method, std::string url, Handler handler) {
    return std::shared_ptr<HttpRequest>(new HttpRequest(method, std::move(url), std::move(handler)));
}

HttpRequest::HttpRequest(HttpMethod method, std::string url, Handler handler)
    : m_method(method), m_url(std::move(url)), m_handler(std::move(handler)) {}

HttpRequest::~HttpRequest() = default;

void HttpRequest::SetHeader(std::string name, std::string value) {
    // A line end in an outside text would add headers of its own.
    if (name.empty() || (name + value).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos) {
        throw Error("the HTTP header \"" + name + "\" is not a single line");
    }
    std::erase_if(m_headers, [&](const auto& header) { return EqualsIgnoreCase(header.first, name); });
    m_headers.emplace_back(std::move(name), std::move(value));
}

void HttpRequest::SetBody(std::string body) {
    m_body = std::move(body);
}

void HttpRequest::SetRange(std::int64_t firstByte, std::optional<std::int64_t> lastByte) {
    m_range = {firstByte, lastByte};
}

void HttpRequest::Send() {
    if (m_state != HttpState::Initial) {
        throw Error("an HTTP request was sent twice");
    }
    m_state = HttpState::Queued;
    m_transfer = std::make_unique<Transfer>();
    HttpClient::Get().Add(shared_from_this());
}

void HttpRequest::Abort() {
    if (m_transfer) {
        m_transfer->arrived.clear();
        End(HttpState::Aborted);
    }
}

void HttpRequest::Dispose() {
    m_transfer.reset();
    if (!IsDone()) {
        m_state = HttpState::Aborted;
    }
    m_handler = nullptr;
    m_progressHandler = nullptr;
}

void HttpRequest::Start() {
    m_state = HttpState::Processing;
    m_response.isStreamed = m_delivery == HttpDelivery::Streamed;
    if (m_url.starts_with(FileScheme)) {
        StartFile();
        return;
    }
    Transfer& transfer = *m_transfer;
    CURL* const easy = transfer.easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_URL, Escaped(m_url).c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, MostRedirects);
    curl_easy_setopt(easy, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(easy, CURLOPT_SSL_VERIFYHOST, 2L);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // or its end would wait for a name server that is silent
    curl_easy_setopt(easy, CURLOPT_UPLOAD_BUFFERSIZE, UploadBufferBytes);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(m_connectTimeout.count()));
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(m_timeout.count()));
    curl_easy_setopt(easy, CURLOPT_FORBID_REUSE, m_connection == HttpConnection::ClosedAfterwards ? 1L : 0L);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer.errorText);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);

    if (m_method == HttpMethod::Head) {
        curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
    } else if (m_method == HttpMethod::Post || !m_body.empty()) {
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, m_body.data());
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_body.size()));
    }
    // Naming GET or POST would keep the method over redirects that change it.
    const bool isCustomary =
        m_method == HttpMethod::Head || m_method == HttpMethod::Post || (m_method == HttpMethod::Get && m_body.empty());
    if (!isCustomary) {
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, MethodName(m_method));
    }
    if (m_range) {
        const std::string last = m_range->second ? std::to_string(*m_range->second) : "";
        curl_easy_setopt(easy, CURLOPT_RANGE, (std::to_string(m_range->first) + '-' + last).c_str());
    }

    // Without a value these are left out: one would cost a round trip, the other would claim a form.
    transfer.AddHeader("Expect:");
    transfer.AddHeader("Content-Type:");
    if (m_connection == HttpConnection::ClosedAfterwards) {
        transfer.AddHeader("Connection: close");
    }
    for (const auto& [name, value] : m_headers) {
        transfer.AddHeader(value.empty() ? name + ';' : name + ": " + value);
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer.headers);
    curl_multi_add_handle(HttpClient::Get().m_multi, easy);
}

void HttpRequest::StartFile() {
    const auto path = HttpClient::Get().AllowedFile(m_url);
    if (!path) {
        Log::Warning("a file address outside the allowed folders was refused");
        m_response.status = 403;
        End(HttpState::Finished);
        return;
    }
    std::error_code error;
    const auto size = static_cast<std::int64_t>(std::filesystem::file_size(*path, error));
    std::ifstream file(*path, std::ios::binary);
    if (error || !file) {
        m_response.status = 404;
        End(HttpState::Finished);
        return;
    }
    const std::int64_t first = m_range ? m_range->first : 0;
    const std::int64_t end = m_range && m_range->second ? std::min(*m_range->second + 1, size) : size;
    if (m_range && (first < 0 || first >= end)) {
        m_response.status = 416;
        End(HttpState::Finished);
        return;
    }
    m_response.status = m_range ? 206 : 200;
    m_totalBytes = end - first;
    file.seekg(first);
    m_transfer->fileBytesLeft = m_totalBytes;
    m_transfer->file = std::move(file);
}

void HttpRequest::ReadFile() {
    Transfer& transfer = *m_transfer;
    const auto count = std::min<std::int64_t>(transfer.fileBytesLeft, FileBytesPerPoll);
    if (!HasRoomFor(static_cast<std::size_t>(count))) {
        End(HttpState::Error, TooLong);
        return;
    }
    const std::size_t before = transfer.arrived.size();
    transfer.arrived.resize(before + static_cast<std::size_t>(count));
    if (!transfer.file->read(transfer.arrived.data() + before, count)) {
        transfer.arrived.resize(before);
        End(HttpState::Error, "the file ended early or can't be read");
        return;
    }
    m_receivedBytes += count;
    transfer.hasMoved = true;
    transfer.fileBytesLeft -= count;
    if (transfer.fileBytesLeft == 0) {
        End(HttpState::Finished);
    }
}

void HttpRequest::End(HttpState state, std::string errorText) {
    CountSentBytes();
    m_transfer->Detach();
    m_transfer->ending = {state, std::move(errorText)};
}

bool HttpRequest::HasRoomFor(std::size_t bytes) const {
    return m_response.isStreamed || std::cmp_less_equal(m_transfer->arrived.size() + bytes, m_largestBody);
}

void HttpRequest::CountSentBytes() {
    curl_off_t sent = 0;
    if (m_transfer->easy && curl_easy_getinfo(m_transfer->easy, CURLINFO_SIZE_UPLOAD_T, &sent) == CURLE_OK) {
        m_transfer->hasMoved |= sent != m_sentBytes;
        m_sentBytes = sent;
    }
}

void HttpRequest::Deliver() {
    // A handler that polls, to wait for another request, hears nothing of its own one meanwhile.
    if (!m_transfer || m_transfer->isInHandler) {
        return;
    }
    if (m_transfer->file) {
        ReadFile();
    }
    CountSentBytes();
    if (std::exchange(m_transfer->hasMoved, false)) {
        Call(m_progressHandler);
    }
    if (m_transfer && m_response.isStreamed && !m_transfer->arrived.empty()) {
        m_response.body = std::exchange(m_transfer->arrived, {});
        Call(m_handler);
        m_response.body.clear();
    }
    if (!m_transfer || !m_transfer->ending) {
        return;
    }
    const std::unique_ptr<Transfer> transfer = std::move(m_transfer);
    m_state = transfer->ending->state;
    m_errorText = std::move(transfer->ending->errorText);
    if (m_state == HttpState::Finished) {
        m_response.body = std::move(transfer->arrived);
    }
    Call(m_handler);
    Dispose();
}

/// The handler is out of its member while it runs, since it may dispose its request.
void HttpRequest::Call(Handler& member) {
    if (!member) {
        return;
    }
    Handler handler = std::exchange(member, nullptr);
    if (m_transfer) {
        m_transfer->isInHandler = true;
    }
    try {
        handler(*this);
    } catch (...) {
        Log::CurrentException("HttpRequest handler of " + std::string(WithoutQuery(m_url)));
    }
    if (m_transfer) {
        m_transfer->isInHandler = false;
        member = std::move(handler);
    }
}

namespace Http {

void Poll() {
    HttpClient::Get().Poll();
}

void SetParallelLimit(int count) {
    HttpClient::Get().m_parallelLimit = std::max(count, 1);
}

void AllowFiles(const std::string& folder) {
    HttpClient::Get().m_fileFolders.push_back(folder.substr(0, folder.find_last_not_of('/') + 1));
}

int ActiveCount() {
    return HttpClient::Get().ActiveCount();
}

void Stop() {
    HttpClient::Get().Stop();
}

} // namespace Http

} // namespace engine
