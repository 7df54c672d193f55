/// An HTTP client that is polled once a frame. Every handler is called on the main thread, inside `Http::Poll`.
#pragma once

#include <algorithm>
#include <any>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

enum class HttpMethod { Get, Head, Post, Put, Patch, Delete };

enum class HttpState {
    Initial,
    Queued,
    Processing,
    Finished, // an answer came, whatever its status
    Error,
    Aborted,
    ConnectionTimedOut,
    TimedOut,
};

enum class HttpDelivery {
    Whole,    // the body is kept until the end
    Streamed, // the handler gets the body in pieces, as they come
};

enum class HttpConnection { Reused, ClosedAfterwards };

struct HttpResponse {
    int status = 0;
    std::vector<std::pair<std::string, std::string>> headers;
    /// The whole body. When streamed, what came since the handler's last call, and nothing at the end.
    std::string body;
    bool isStreamed = false;

    /// 200 to 299, or 304.
    bool IsSuccess() const;

    /// Compares names without case.
    std::optional<std::string> Header(std::string_view name) const;
};

/// One request. Once sent it lives until its end, whether or not its maker keeps it.
///
/// Nothing is cached, certificates and host names are always checked, and redirects lead to http and https only.
/// Addresses with "file://" are answered as a server would, below the folders given to `Http::AllowFiles`.
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
public:
    /// Called once at the end, whatever it was. When streamed, also for each piece of the body before, in the state
    /// `Processing`.
    using Handler = std::function<void(HttpRequest&)>;
    /// Called after a poll that moved bytes either way; the request tells how many.
    using ProgressHandler = std::function<void(HttpRequest&)>;
    using Milliseconds = std::chrono::milliseconds;

    static constexpr Milliseconds Unlimited{0};
    /// Far above any answer that is kept whole. Larger ones are streamed.
    static constexpr std::int64_t LargestBody = 64 * 1024 * 1024;

    static std::shared_ptr<HttpRequest> Create(HttpMethod method, std::string url, Handler handler = nullptr);
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;

    // Before sending.
    void SetHeader(std::string name, std::string value);
    void SetBody(std::string body);
    void SetTag(std::any tag) { m_tag = std::move(tag); }
    void SetRange(std::int64_t firstByte, std::optional<std::int64_t> lastByte = std::nullopt);
    void SetConnectTimeout(Milliseconds limit) { m_connectTimeout = limit; }
    void SetTimeout(Milliseconds limit) { m_timeout = limit; }
    void SetDelivery(HttpDelivery delivery) { m_delivery = delivery; }
    /// An answer that is kept whole ends in an error when its body grows longer.
    void SetLargestBody(std::int64_t bytes) { m_largestBody = std::min(bytes, LargestBody); }
    void SetConnection(HttpConnection connection) { m_connection = connection; }
    void SetProgressHandler(ProgressHandler handler) { m_progressHandler = std::move(handler); }

    /// Queues the request. A request is sent once.
    void Send();

    /// Stops the transfer now. The next poll sets the state `Aborted` and calls the handler for the last time.
    void Abort();

    /// Stops the transfer and forgets the handlers: none is called any more.
    void Dispose();

    const std::string& Url() const { return m_url; }
    HttpState State() const { return m_state; }
    bool IsDone() const { return m_state > HttpState::Processing; }

    /// None before an answer came, and after one that broke off.
    const HttpResponse* Response() const {
        const bool holds = m_state == HttpState::Processing || m_state == HttpState::Finished;
        return holds && m_response.status != 0 ? &m_response : nullptr;
    }

    /// An answer came in full and its status is a success.
    bool IsSuccess() const { return m_state == HttpState::Finished && m_response.IsSuccess(); }

    /// What went wrong, for the log; else "".
    const std::string& ErrorText() const { return m_errorText; }

    std::int64_t ReceivedBytes() const { return m_receivedBytes; }
    std::int64_t SentBytes() const { return m_sentBytes; }
    /// The length of the body to come when the server told it, else 0.
    std::int64_t TotalBytes() const { return m_totalBytes; }

    template <typename T>
    const T* Tag() const {
        return std::any_cast<T>(&m_tag);
    }

private:
    friend class HttpClient;
    struct Transfer;

    HttpRequest(HttpMethod method, std::string url, Handler handler);
    void Start();
    void StartFile();
    void ReadFile();
    void End(HttpState state, std::string errorText = "");
    void CountSentBytes();
    bool HasRoomFor(std::size_t bytes) const;
    void Deliver();
    void Call(Handler& handler);

    HttpMethod m_method;
    std::string m_url;
    Handler m_handler;
    ProgressHandler m_progressHandler;
    std::vector<std::pair<std::string, std::string>> m_headers;
    std::string m_body;
    std::any m_tag;
    std::optional<std::pair<std::int64_t, std::optional<std::int64_t>>> m_range;
    Milliseconds m_connectTimeout{20'000};
    Milliseconds m_timeout{60'000};
    HttpDelivery m_delivery = HttpDelivery::Whole;
    std::int64_t m_largestBody = LargestBody;
    HttpConnection m_connection = HttpConnection::Reused;

    HttpState m_state = HttpState::Initial;
    HttpResponse m_response;
    std::string m_errorText;
    std::int64_t m_receivedBytes = 0;
    std::int64_t m_sentBytes = 0;
    std::int64_t m_totalBytes = 0;

    std::unique_ptr<Transfer> m_transfer;
};

namespace Http {

/// Moves every transfer on and calls the handlers that are due; the loop calls it once a frame. A handler may start,
/// abort and drop requests, and may itself poll to wait for another one.
void Poll();

/// More requests than this wait in the order they were sent.
void SetParallelLimit(int count);

/// Lets "file://" addresses read below this folder.
void AllowFiles(const std::string& folder);

/// Requests that were sent and haven't ended.
int ActiveCount();

/// Disposes every request, for the end of the program.
void Stop();

} // namespace Http

} // namespace engine
