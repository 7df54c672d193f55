#include "engine/platform/Http.h"

#include "engine/base/Error.h"
#include "sample/servers/StandInServer.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace engine;
using namespace std::chrono_literals;
using standin::Fault;
using Request = std::shared_ptr<HttpRequest>;

namespace {

constexpr auto Get = HttpMethod::Get;

template <typename Condition>
bool PollUntil(Condition condition) {
    const auto deadline = std::chrono::steady_clock::now() + 10s;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline) {
            return false;
        }
        Http::Poll();
        std::this_thread::sleep_for(1ms);
    }
    return true;
}

Request Finish(const Request& request) {
    request->Send();
    EXPECT_TRUE(PollUntil([&] { return request->IsDone(); })) << request->Url();
    return request;
}

Request Fetch(const std::string& url) {
    return Finish(HttpRequest::Create(Get, url));
}

std::string LongText() {
    std::string text;
    for (int i = 0; text.size() < 3'000'000; ++i) {
        text += std::to_string(i) + ' ';
    }
    return text;
}

class HttpTest : public testing::Test {
protected:
    HttpTest() {
        m_server.Handle("/long", [](const standin::Request&) { return standin::Response{200, LongText(), {}}; });
        m_server.Handle("/stalled",
                        [](const standin::Request&) { return standin::Response{200, "half and half", {}}; });
        m_server.SetFault("/stalled", {.kind = Fault::Kind::Stall, .bytes = 4});
        m_server.Handle("/short", [](const standin::Request&) { return standin::Response{200, "short", {}}; });
    }
    ~HttpTest() override { Http::Stop(); }

    void Redirect(const std::string& path, const std::string& target) {
        m_server.Handle(
            path, [=](const standin::Request&) { return standin::Response{302, "moved", {{"Location", target}}}; });
    }

    standin::Server m_server;
};

TEST_F(HttpTest, PostsTheBodyAndHeadersAsGiven) {
    standin::Request seen;
    m_server.Handle("/게임/post", [&](const standin::Request& request) {
        seen = request;
        return standin::Response{200, "answer", {{"X-Kind", "raw"}}};
    });
    const std::string body = LongText() + std::string("\0end", 4);
    const Request request = HttpRequest::Create(HttpMethod::Post, m_server.Url("/게임/post?a=b c"));
    request->SetHeader("Content-Type", "multipart/form-data");
    request->SetConnection(HttpConnection::ClosedAfterwards);
    request->SetBody(body);
    request->SetTag(std::string("tag"));
    Finish(request);

    EXPECT_TRUE(request->IsSuccess());
    EXPECT_EQ(request->Response()->body, "answer");
    EXPECT_EQ(request->Response()->Header("x-kind"), "raw");
    EXPECT_EQ(request->SentBytes(), static_cast<std::int64_t>(body.size()));
    EXPECT_EQ(*request->Tag<std::string>(), "tag");
    EXPECT_EQ(seen.method, "POST");
    EXPECT_EQ(seen.Header("Content-Type"), "multipart/form-data");
    EXPECT_EQ(seen.Header("Connection"), "close");
    EXPECT_TRUE(seen.body == body);
    EXPECT_THROW(request->SetHeader("X-Name", "me\r\nX-Admin: yes"), Error);
}

TEST_F(HttpTest, EveryEndHasItsState) {
    Redirect("/to-web", m_server.Url("/short"));
    Redirect("/to-file", "file:///etc/hostname");
    Redirect("/for-ever", m_server.Url("/for-ever"));
    m_server.SetFault("/broken", {.kind = Fault::Kind::Answer, .answer = {500, "sorry", {}}});
    m_server.SetFault("/unchanged", {.kind = Fault::Kind::Answer, .answer = {304, "", {}}});
    m_server.SetFault("/refused", {.kind = Fault::Kind::Refuse});
    m_server.Handle("/cut", [](const standin::Request&) { return standin::Response{200, "half and half", {}}; });
    m_server.SetFault("/cut", {.kind = Fault::Kind::Cut, .bytes = 4});

    struct Case {
        std::string url;
        HttpState state;
        int status; // 0: no answer that counts
        bool isSuccess;
    };
    const Case cases[] = {
        {m_server.Url("/short"), HttpState::Finished, 200, true},
        {m_server.Url("/unchanged"), HttpState::Finished, 304, true},
        {m_server.Url("/to-web"), HttpState::Finished, 200, true},
        {m_server.Url("/nothing-here"), HttpState::Finished, 404, false},
        {m_server.Url("/broken"), HttpState::Finished, 500, false},
        {m_server.Url("/cut"), HttpState::Error, 0, false},
        {m_server.Url("/refused"), HttpState::Error, 0, false},
        {m_server.Url("/to-file"), HttpState::Error, 0, false},
        {m_server.Url("/for-ever"), HttpState::Error, 0, false},
        {m_server.Url("/stalled"), HttpState::TimedOut, 0, false},
        {"ftp://127.0.0.1/file", HttpState::Error, 0, false},
        {"no address", HttpState::Error, 0, false},
        {"", HttpState::Error, 0, false},
    };
    for (const Case& expected : cases) {
        int calls = 0;
        const Request request = HttpRequest::Create(Get, expected.url, [&](HttpRequest&) { ++calls; });
        request->SetTimeout(expected.state == HttpState::TimedOut ? 2'000ms : 10'000ms);
        Finish(request);
        EXPECT_EQ(request->State(), expected.state) << expected.url << ": " << request->ErrorText();
        EXPECT_EQ(request->Response() ? request->Response()->status : 0, expected.status) << expected.url;
        EXPECT_EQ(request->IsSuccess(), expected.isSuccess) << expected.url;
        EXPECT_EQ(request->ErrorText().empty(), expected.state == HttpState::Finished) << expected.url;
        EXPECT_EQ(calls, 1) << expected.url;
    }
}

TEST_F(HttpTest, AHostThatNeverAcceptsTimesOutConnecting) {
    // The queue of a listener that accepts nobody is full after its first guests.
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listener, 0), 0);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    int guests[4];
    for (int& guest : guests) {
        guest = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        connect(guest, reinterpret_cast<sockaddr*>(&address), size);
    }
    const std::string url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + '/';
    const Request request = HttpRequest::Create(Get, url);
    request->SetConnectTimeout(200ms);
    EXPECT_EQ(Finish(request)->State(), HttpState::ConnectionTimedOut);
    for (const int guest : guests) {
        close(guest);
    }
    close(listener);
}

TEST_F(HttpTest, OnlyAStreamMayBeEndless) {
    for (const HttpDelivery delivery : {HttpDelivery::Whole, HttpDelivery::Streamed}) {
        const Request request = HttpRequest::Create(Get, m_server.Url("/long"));
        request->SetDelivery(delivery);
        request->SetLargestBody(1'000'000);
        const bool isKept = delivery == HttpDelivery::Whole;
        EXPECT_EQ(Finish(request)->State(), isKept ? HttpState::Error : HttpState::Finished);
        EXPECT_EQ(request->ErrorText(), isKept ? "the answer is too long" : "");
        EXPECT_EQ(request->ReceivedBytes() > 1'000'000, !isKept);
    }
}

TEST_F(HttpTest, StreamsWhatIsLeftOfAFile) {
    const std::string whole = LongText();
    constexpr std::int64_t Start = 1'000'000;
    m_server.SetFault("/long", {.kind = Fault::Kind::Slow, .bytes = 20'000'000});
    std::string received = whole.substr(0, Start);
    std::int64_t lastProgress = 0;
    int pieces = 0;
    int ends = 0;
    const Request request = HttpRequest::Create(Get, m_server.Url("/long"), [&](HttpRequest& request) {
        ASSERT_TRUE(request.Response());
        EXPECT_EQ(request.Response()->status, 206);
        received += request.Response()->body;
        if (request.State() == HttpState::Processing) {
            EXPECT_FALSE(request.Response()->body.empty());
            ++pieces;
        } else {
            EXPECT_EQ(request.State(), HttpState::Finished);
            ++ends;
        }
    });
    request->SetDelivery(HttpDelivery::Streamed);
    request->SetRange(Start);
    request->SetProgressHandler([&](HttpRequest& request) {
        EXPECT_GT(request.ReceivedBytes(), lastProgress);
        EXPECT_EQ(request.TotalBytes(), static_cast<std::int64_t>(whole.size()) - Start);
        lastProgress = request.ReceivedBytes();
    });
    Finish(request);
    EXPECT_TRUE(received == whole);
    EXPECT_EQ(lastProgress, request->TotalBytes());
    EXPECT_GT(pieces, 1);
    EXPECT_EQ(ends, 1);
}

TEST_F(HttpTest, AbortIsToldOnceAndDisposeNever) {
    m_server.SetFault("/long", {.kind = Fault::Kind::Slow, .bytes = 1'000'000});
    for (const bool disposes : {false, true}) {
        std::vector<HttpState> heard;
        const Request request = HttpRequest::Create(Get, m_server.Url("/long"), [&](HttpRequest& request) {
            heard.push_back(request.State());
            disposes ? request.Dispose() : request.Abort();
        });
        request->SetDelivery(HttpDelivery::Streamed);
        Finish(request);
        Http::Poll();
        const std::vector<HttpState> withEnd{HttpState::Processing, HttpState::Aborted};
        EXPECT_EQ(heard, disposes ? std::vector{HttpState::Processing} : withEnd);
        EXPECT_EQ(request->State(), HttpState::Aborted);
        EXPECT_FALSE(request->Response());
    }
}

TEST_F(HttpTest, HandlersMayStartDropAndWaitForOthers) {
    const ExpectedErrors expected("expected by the test");
    const Request dropped = HttpRequest::Create(Get, m_server.Url("/stalled"), [](HttpRequest&) { FAIL(); });
    dropped->Send();
    std::string inner;
    bool hasEnded = false;
    HttpRequest::Create(Get, m_server.Url("/short"), [&](HttpRequest&) {
        dropped->Dispose();
        inner = Fetch(m_server.Url("/short"))->Response()->body;
        HttpRequest::Create(Get, m_server.Url("/short"), [&](HttpRequest&) { hasEnded = true; })->Send();
        throw Error("expected by the test");
    })->Send();
    EXPECT_TRUE(PollUntil([&] { return hasEnded; }));
    EXPECT_EQ(inner, "short");
    EXPECT_EQ(dropped->State(), HttpState::Aborted);
    EXPECT_EQ(Http::ActiveCount(), 0);
}

TEST_F(HttpTest, HundredsWaitForTheirTurn) {
    constexpr int Limit = 16;
    Http::SetParallelLimit(Limit);
    std::vector<Request> requests;
    for (int i = 0; i < 400; ++i) {
        requests.push_back(HttpRequest::Create(Get, m_server.Url("/short")));
        requests.back()->Send();
    }
    std::ptrdiff_t most = 0;
    EXPECT_TRUE(PollUntil([&] {
        most = std::max(most, std::count_if(requests.begin(), requests.end(), [](const Request& request) {
                            return request->State() == HttpState::Processing;
                        }));
        return Http::ActiveCount() == 0;
    }));
    EXPECT_EQ(most, Limit);
    EXPECT_TRUE(std::all_of(requests.begin(), requests.end(), [](const Request& r) { return r->IsSuccess(); }));
    EXPECT_EQ(m_server.RequestCount("/short"), 400);
}

TEST_F(HttpTest, FilesAreServedBelowAllowedFolders) {
    const TemporaryFolder folder;
    folder.Write("open/a b.txt", "0123456789");
    folder.Write("secret.txt", "secret");
    std::filesystem::create_symlink(folder.Path() + "/secret.txt", folder.Path() + "/open/link.txt");
    Http::AllowFiles(folder.Path() + "/open/");
    const std::string open = "file://" + folder.Path() + "/open";

    const std::pair<std::string, int> cases[] = {
        {open + "/a%20b.txt?r=123", 200}, {open + "/absent.txt", 404},
        {open + "/../secret.txt", 403},   {open + "/%2e%2e/secret.txt", 403},
        {open + "/link.txt", 403},        {"file://" + folder.Path() + "/secret.txt", 403},
    };
    for (const auto& [url, status] : cases) {
        EXPECT_EQ(Fetch(url)->Response()->status, status) << url;
    }
    const Request part = HttpRequest::Create(Get, open + "/a b.txt");
    part->SetRange(7);
    EXPECT_EQ(Finish(part)->Response()->body, "789");
    EXPECT_EQ(part->Response()->status, 206);
}

TEST_F(HttpTest, TheStandInServesAFolderAndNothingAbove) {
    const TemporaryFolder folder;
    folder.Write("patch/bundle.txt", "bundle");
    folder.Write("secret.txt", "secret");
    m_server.ServeFolder("/cdn/", folder.Path() + "/patch");
    const Request first = Fetch(m_server.Url("/cdn/bundle.txt"));
    EXPECT_EQ(first->Response()->body, "bundle");

    const Request again = HttpRequest::Create(Get, m_server.Url("/cdn/bundle.txt"));
    again->SetHeader("If-None-Match", first->Response()->Header("ETag").value_or(""));
    EXPECT_EQ(Finish(again)->Response()->status, 304);
    EXPECT_EQ(Fetch(m_server.Url("/cdn/%2e%2e%2fsecret.txt"))->Response()->status, 404);
}

/// Answers one request over TLS with a certificate that nobody has signed.
class ImpostorServer {
public:
    ImpostorServer() : m_listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(m_listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(m_listener, 1);
        getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        m_port = ntohs(address.sin_port);
        m_thread = std::thread([this] { Serve(); });
    }
    ~ImpostorServer() {
        m_thread.join();
        close(m_listener);
    }

    std::string Url() const { return "https://127.0.0.1:" + std::to_string(m_port) + '/'; }

private:
    void Serve() {
        EVP_PKEY* const key = EVP_EC_gen("P-256");
        X509* const certificate = X509_new();
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);
        const int connection = accept(m_listener, nullptr, nullptr);
        SSL* const stream = SSL_new(context);
        SSL_set_fd(stream, connection);
        char request[4096];
        if (SSL_accept(stream) == 1 && SSL_read(stream, request, sizeof request) > 0) {
            constexpr std::string_view Answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
            SSL_write(stream, Answer.data(), Answer.size());
        }
        SSL_free(stream);
        close(connection);
        SSL_CTX_free(context);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    int m_listener;
    int m_port = 0;
    std::thread m_thread;
};

TEST_F(HttpTest, AnUnsignedCertificateIsRefused) {
    const ImpostorServer impostor;
    const Request request = Fetch(impostor.Url());
    EXPECT_EQ(request->State(), HttpState::Error);
    EXPECT_NE(request->ErrorText().find("certificate"), std::string::npos) << request->ErrorText();
}

} // namespace
