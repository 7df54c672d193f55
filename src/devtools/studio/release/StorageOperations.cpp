/*
 * Builds HTTP requests for S3-style object storage and for CloudFront, signs them, and sends them
 * from the constructors, so an operation is already under way when its factory returns. Requests
 * about objects pass through AboutObject into SignAndSend; the listing fills its StorageRequest
 * itself, and the invalidation has a signer of its own. The maintenance procedures wait through
 * Complete and reduce the outcome to a bool. A factory's null pointer needs no check before that,
 * since Complete turns it into the code 0.
 */
#include "devtools/studio/release/StorageOperations.h"

#include "assets/catalogue/MD5Hash.h"
#include "core/text/StringExtension.h"
#include "core/time/DateTime.h"
#include "devtools/transfer/BlockingHttp.h"
#include "engine/base/Files.h"
#include "engine/base/StableSort.h"
#include "engine/platform/Folders.h"

#include <cstdio>
#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <sstream>

namespace game::Zanthor::AmazonAWS {

using engine::HttpMethod;

namespace {

constexpr const char* BinaryType = "application/octet-stream";
constexpr const char* TestPath = "dev/1.0.0/link.xml";
constexpr const char* TestListing = "?list-type=2&delimiter=/&prefix=fennik/qa_google/1.0.0/android/";
// The comparison in ListObjects::Test is strict: an object exactly 7200 seconds older than the
// newest one stays.
constexpr std::int64_t KeptSeconds = 120 * 60;
// S3 takes at most this many keys in one request that deletes several objects.
constexpr std::size_t MostKeysOfABatch = 1000;
constexpr int OK = 200;
constexpr int Created = 201;

// The method is held twice, since the engine wants the enum and the signature wants the text; both
// must name the same verb. The two views are no copies: the settings and the path behind them must
// live until SignAndSend returns, which is the last to read them.
struct StorageRequest {
    HttpMethod method;
    const char* methodName;
    std::string url;
    std::string_view rootDirectory = {};
    std::string_view remotePath = {};
    std::string body = {};
    std::string md5AsBase64 = {}; ///< empty for a request that has no body
};

// The date is made once and goes into both the header and the signature, because the service
// computes the signature again from the header it receives. Two separate calls could fall into
// different seconds and give a mismatch.
std::shared_ptr<engine::HttpRequest> SignAndSend(const Settings& settings, StorageRequest parts) {
    const auto request = engine::HttpRequest::Create(parts.method, parts.url);
    // The hash decides, not the length of the body: an empty file has an MD5 too and is sent as a
    // body of zero bytes. A body handed over without its hash would not be sent.
    const bool hasBody = !parts.md5AsBase64.empty();
    if (hasBody) {
        request->SetHeader("Content-Type", BinaryType);
        request->SetHeader("Content-MD5", parts.md5AsBase64);
        // The size has to be taken before the body is moved into the request.
        request->SetHeader("Content-Length", engine::ToText(parts.body.size()));
        request->SetBody(std::move(parts.body));
    }
    request->SetTimeout(std::chrono::hours(1)); // an object may be large
    const std::string date = Settings::GetDate();
    request->SetHeader("x-amz-date", date);
    // The content type signed here must equal the header set above, so it is empty for a request
    // without a body.
    request->SetHeader("Authorization",
                       settings.GetAuthorization(parts.methodName, parts.md5AsBase64, hasBody ? BinaryType : "", date,
                                                 parts.rootDirectory, parts.remotePath));
    request->Send();
    return request;
}

// Takes the root folder and the remote path for the address and for the signature from the same
// place. The service signs the path it was asked for, so a difference between the two would make
// it refuse the request.
StorageRequest AboutObject(const Settings& settings, HttpMethod method, const char* methodName,
                           std::string_view remotePath, std::string body = "", std::string md5AsBase64 = "") {
    return {method,
            methodName,
            settings.GetRemoteURL(remotePath),
            settings.rootDirectory(),
            remotePath,
            std::move(body),
            std::move(md5AsBase64)};
}

// Refuses ".." only as a whole part of the path: "a/../b" fails although it would stay inside,
// while "a..b/c" passes.
bool StaysInRoot(std::string_view remotePath) {
    return std::ranges::count(StringExtension::Split(remotePath, '/'), "..") == 0;
}

// The declaration is left out in each format, so that GetXml can put its own in front. Indented
// output ends with a line end, which is taken off; raw output has none.
std::string ToXmlText(const pugi::xml_document& document, unsigned format) {
    std::ostringstream stream;
    document.save(stream, "  ", format | pugi::format_no_declaration);
    std::string text = std::move(stream).str();
    if (text.ends_with('\n')) text.pop_back();
    return text;
}

// Takes plain text: pugixml escapes characters such as "&" and "<" when it saves the document, so
// escaping a key beforehand would change it.
void AddElement(pugi::xml_node parent, const char* name, const std::string& text) {
    parent.append_child(name).text() = text.c_str();
}

/// Keeps a document for whoever wants to see afterwards what was said.
void KeepDocument(const char* name, std::string_view text) {
    // The parent of "/a/data" is "/a", so the document lands beside the folder and not in it. It
    // is only an aid for people, hence a failure to write it is ignored and doesn't fail the
    // operation.
    const std::filesystem::path folder = std::filesystem::path(engine::Folders::ApplicationData()).parent_path();
    (void)engine::Files::Write((folder / name).string(), text);
}

/// The response code; 0 for no operation.
int Complete(const std::shared_ptr<Operation>& operation) {
    // The order matters: a request that ran out of time has been disposed of, so its response is
    // not touched and the result is 0.
    return operation && BlockUntilDone(*operation->request) ? operation->responseCode() : 0;
}

// Accepts the whole 2xx range, since S3 answers a deletion with 204: 204 / 100 is 2, while 404
// gives 4 and a missing operation gives 0.
bool Succeeds(const std::shared_ptr<Operation>& operation) {
    return Complete(operation) / 100 == 2;
}

// Reads the six numbers of "2019-03-05T14:03:07.000Z" and ignores the fraction after them. Text
// that yields fewer than six gives no time, rather than one that is partly zero.
std::optional<std::int64_t> ModifiedAt(const ListObjects::Contents& object) {
    DateTime time;
    const int count = std::sscanf(object.LastModified.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d", &time.year, &time.month,
                                  &time.day, &time.hour, &time.minute, &time.second);
    return count == 6 ? std::optional(time.ToSeconds()) : std::nullopt;
}

/// Signature Version 4, for the one region and service that invalidations go to.
void SignInvalidation(engine::HttpRequest& request, const Settings& settings, const std::string& path,
                      const std::string& body, std::int64_t now) {
    using namespace Utils;
    constexpr const char* Algorithm = "AWS4-HMAC-SHA256";
    constexpr const char* ContentType = "application/x-www-form-urlencoded; charset=utf-8";
    // Signature Version 4 wants these names in small letters and in alphabetical order, and the
    // header lines below must follow the same order.
    constexpr const char* SignedHeaders = "content-type;host;x-amz-date";

    // One moment supplies both texts, because the date in the scope must agree with the request's
    // time. For 14:03:07 on 5 March 2019 they are "20190305" and "20190305T140307Z".
    const DateTime time = DateTime::FromSeconds(now);
    const std::string dateStamp = time.ToText("{0:0000}{1:00}{2:00}");
    const std::string requestTime = dateStamp + time.ToText("T{3:00}{4:00}{5:00}Z");
    const std::string& domain = settings.invalidationDomain();
    const std::string headers = engine::Format("content-type:{0}\nhost:{1}\nx-amz-date:{2}\n", ContentType,
                                               domain.substr(domain.rfind('/') + 1), requestTime);
    // The empty line after the path stands for the empty query. The header block ends with a line
    // end of its own, so the one that follows it in the format makes the blank line that the
    // standard requires.
    const std::string canonicalRequest =
        engine::Format("POST\n{0}\n\n{1}\n{2}\n{3}", path, headers, SignedHeaders, ToHex(Utils::SHA256(body)));

    const std::array<std::string, 4> scopeParts{dateStamp, "us-east-1", "cloudfront", "aws4_request"};
    const std::string scope = StringExtension::ToStringWithToken(scopeParts, "/");
    // The key is derived in a chain: the secret with its prefix signs the date, that result signs
    // the region, then the service, then the closing word. The parts are the same as in the scope
    // and their order is fixed; a change to one of them changes the signature.
    std::string key = "AWS4" + settings.secretAccessKey();
    for (const std::string& part : scopeParts)
        key = Hmac(Digest::SHA256, key, part);
    // The request enters only as a hash, which in turn contains the hash of the body. Path, body
    // and signed headers must therefore be final by now.
    const std::string signedText =
        engine::Format("{0}\n{1}\n{2}\n{3}", Algorithm, requestTime, scope, ToHex(Utils::SHA256(canonicalRequest)));

    const std::string credential = settings.accessKeyID() + '/' + scope;
    request.SetHeader("Authorization",
                      engine::Format("{0} Credential={1}, SignedHeaders={2}, Signature={3}", Algorithm, credential,
                                     SignedHeaders, ToHex(Hmac(Digest::SHA256, key, signedText))));
    // Must be the very text that was signed above, including the charset.
    request.SetHeader("Content-Type", ContentType);
    request.SetHeader("X-Amz-Credential", credential);
    request.SetHeader("X-Amz-Date", requestTime);
}

} // namespace

int Operation::responseCode() const {
    return request->Response() ? request->Response()->status : 0;
}

// Empty text stands for a missing reply as well as for a reply without a body; the response code
// tells them apart.
std::string Operation::responseAsText() const {
    return request->Response() ? SundriesFunc::ConvertByteArrayToUTF8String(request->Response()->body) : "";
}

// The hash must belong to exactly this data: it is sent as Content-MD5, and S3 refuses a body that
// doesn't match it.
PutObject::PutObject(const Settings& settings, std::string_view remotePath, std::string data,
                     const std::string& md5AsBase64) {
    request =
        SignAndSend(settings, AboutObject(settings, HttpMethod::Put, "PUT", remotePath, std::move(data), md5AsBase64));
}

// Settings and path are checked before the file is touched. The file is then read once for its
// data and once for its hash, so it must not change in between.
std::shared_ptr<PutObject> PutObject::CreateAsyncOperation(const SettingsRef& settings, const std::string& filePath,
                                                           std::string_view remotePath) {
    if (!settings || !StaysInRoot(remotePath)) return nullptr;
    engine::FileResult<std::string> data = engine::Files::Read(filePath);
    if (!data) return nullptr;
    return std::make_shared<PutObject>(*settings, remotePath, std::move(*data),
                                       MD5Hash::GetMD5HashAsBase64FromFile(filePath));
}

// False also when there are no settings or "link.xml" can't be read, since the missing operation
// counts as code 0.
bool PutObject::Test() {
    return Succeeds(
        CreateAsyncOperation(Settings::GetFromEditor(), engine::Folders::ApplicationData() + "/link.xml", TestPath));
}

GetObject::GetObject(const Settings& settings, std::string_view remotePath) {
    request = SignAndSend(settings, AboutObject(settings, HttpMethod::Get, "GET", remotePath));
}

std::shared_ptr<GetObject> GetObject::CreateAsyncOperation(const SettingsRef& settings, std::string_view remotePath) {
    return settings && StaysInRoot(remotePath) ? std::make_shared<GetObject>(*settings, remotePath) : nullptr;
}

// Needs the object that PutObject::Test leaves behind, so it belongs between that test and
// DeleteObject::Test.
bool GetObject::Test() {
    return Succeeds(CreateAsyncOperation(Settings::GetFromEditor(), TestPath));
}

DeleteObject::DeleteObject(const Settings& settings, std::string_view remotePath) {
    request = SignAndSend(settings, AboutObject(settings, HttpMethod::Delete, "DELETE", remotePath));
}

std::shared_ptr<DeleteObject> DeleteObject::CreateAsyncOperation(const SettingsRef& settings,
                                                                 std::string_view remotePath) {
    return settings && StaysInRoot(remotePath) ? std::make_shared<DeleteObject>(*settings, remotePath) : nullptr;
}

// S3 answers 204 even for a key that doesn't exist, so true doesn't prove that the object was
// there before.
bool DeleteObject::Test() {
    return Succeeds(CreateAsyncOperation(Settings::GetFromEditor(), TestPath));
}

// Keys go out as they are given, without the root folder and without the check for "..": they are
// full names in the bucket, as a listing returns them.
DeleteObjects::DeleteObjects(const Settings& settings, const Delete& objects) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("Delete");
    // With "true" the service reports only the keys it failed to delete; without the element it
    // reports each key.
    if (!objects.Quiet.empty()) AddElement(root, "Quiet", objects.Quiet);
    for (const Object& object : objects.Object)
        AddElement(root.append_child("Object"), "Key", object.Key);
    const std::string text = ToXmlText(document, pugi::format_indent);
    KeepDocument("x.xml", text);
    // The text that is hashed is the text that is sent. S3 demands a checksum for this kind of
    // request.
    request = SignAndSend(settings, AboutObject(settings, HttpMethod::Post, "POST", Settings::DeleteQuery, text,
                                                MD5Hash::GetMD5HashAsBase64FromText(text)));
}

std::shared_ptr<DeleteObjects> DeleteObjects::CreateAsyncOperation(const SettingsRef& settings, const Delete& objects) {
    return settings ? std::make_shared<DeleteObjects>(*settings, objects) : nullptr;
}

// A missing element or attribute gives an empty string, not a failure; only malformed XML or
// another root element gives none. Request relies on this, as the last page has no
// NextContinuationToken.
std::optional<ListObjects::ListBucketResult> ListObjects::ListBucketResult::Parse(std::string_view xml) {
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size())) return std::nullopt;
    const pugi::xml_node root = document.child("ListBucketResult");
    if (!root) return std::nullopt;
    ListBucketResult result{.Name = root.child_value("Name"),
                            .Prefix = root.child_value("Prefix"),
                            .NextContinuationToken = root.child_value("NextContinuationToken"),
                            .KeyCount = root.child_value("KeyCount"),
                            .MaxKeys = root.child_value("MaxKeys"),
                            .Delimiter = root.child_value("Delimiter"),
                            .IsTruncated = root.child_value("IsTruncated"),
                            .Contents = {},
                            .CommonPrefixes = root.child("CommonPrefixes").child_value("Prefix"),
                            .Xmlns = root.attribute("xmlns").value()};
    for (const pugi::xml_node object : root.children("Contents"))
        result.Contents.push_back({object.child_value("Key"), object.child_value("LastModified"),
                                   object.child_value("ETag"), object.child_value("Size"),
                                   object.child_value("StorageClass")});
    return result;
}

// Leaves root folder and path empty, so the signature covers only the bucket. In Signature Version
// 2 the parameters of a listing are not part of the signed text.
ListObjects::ListObjects(const Settings& settings, std::string_view parameters) {
    request = SignAndSend(
        settings,
        {.method = HttpMethod::Get, .methodName = "GET", .url = settings.GetRemoteURLWithParameters(parameters)});
}

std::shared_ptr<ListObjects> ListObjects::CreateAsyncOperation(const SettingsRef& settings,
                                                               std::string_view parameters) {
    return settings ? std::make_shared<ListObjects>(*settings, parameters) : nullptr;
}

// Begins without a token and then asks with the token of the page before. If a later page fails,
// the result is false, but the objects of the earlier pages remain in the caller's list.
bool ListObjects::Request(std::vector<Contents>& contents, std::string continuationtoken) {
    // A token that comes a second time would never lead to the last page.
    for (std::set<std::string> asked; asked.insert(continuationtoken).second;) {
        std::string parameters = TestListing;
        // A token may hold characters such as "+" or "=", which have a meaning of their own in a
        // query.
        if (!continuationtoken.empty())
            parameters += "&continuation-token=" + SundriesFunc::GetCustomEscapedText(continuationtoken);
        const auto operation = CreateAsyncOperation(Settings::GetFromEditor(), parameters);
        if (Complete(operation) != OK) return false;
        const std::optional<ListBucketResult> page = ListBucketResult::Parse(operation->responseAsText());
        if (!page) return false;
        // The set holds one entry only in the first round, so later pages don't replace the first.
        if (asked.size() == 1) KeepDocument("r.xml", operation->responseAsText());
        contents.insert(contents.end(), page->Contents.begin(), page->Contents.end());
        continuationtoken = page->NextContinuationToken;
        if (continuationtoken.empty()) return true;
    }
    // Reached when a token repeats: after the tokens "A" and "B", a second "A" can't be inserted
    // and ends the loop.
    return false;
}

bool ListObjects::Test() {
    std::vector<Contents> contents;
    if (!Request(contents)) return false;
    if (contents.empty()) return true;
    // The times are text of fixed width, from year down to second, so the order of the text is the
    // order in time.
    engine::StableSort(contents,
                       [](const auto& left, const auto& right) { return left.LastModified < right.LastModified; });
    // Age is measured against the newest object, not the clock. Without a readable time for it
    // nothing is deleted.
    const std::optional<std::int64_t> newest = ModifiedAt(contents.back());
    if (!newest) return false;

    // The number of a batch is the object's index divided by 1000: indexes 0 to 999 go to batch 0,
    // index 1000 to batch 1. No batch can exceed the limit, and the map has no entry without a
    // key, so no empty request is sent.
    std::map<std::size_t, DeleteObjects::Delete> batches;
    // With the newest at 14:03:07, an object of 12:03:07 is 7200 seconds older and stays, one of
    // 12:03:06 goes. An unreadable time is replaced by the newest, which makes the age 0 and keeps
    // the object.
    for (std::size_t index = 0; index < contents.size(); ++index)
        if (*newest - ModifiedAt(contents[index]).value_or(*newest) > KeptSeconds)
            batches[index / MostKeysOfABatch].Object.push_back({contents[index].Key});

    // A batch that fails doesn't stop the ones after it; it only turns the result to false.
    bool isPruned = true;
    for (auto& [number, batch] : batches) {
        batch.Quiet = "true";
        const auto operation = DeleteObjects::CreateAsyncOperation(Settings::GetFromEditor(), batch);
        if (Complete(operation) == OK)
            KeepDocument("x.xml", operation->responseAsText());
        else
            isPruned = false;
    }
    return isPruned;
}

// The moment given here serves both the signature and the CallerReference in the body, so the two
// agree.
CreateInvalidation::CreateInvalidation(const Settings& settings, const std::vector<std::string>& remotePaths,
                                       std::int64_t now) {
    const std::string path = engine::Format("/{0}/distribution/{1}/invalidation", VERSION,
                                            SundriesFunc::GetCustomEscapedText(settings.distributionID()));
    const std::string body = GetXml(remotePaths, now);
    request = engine::HttpRequest::Create(HttpMethod::Post, Settings::WithScheme(settings.invalidationDomain()) + path);
    // The signature covers the path and the body, so both must be the same strings that make up
    // the address above and the body below.
    SignInvalidation(*request, settings, path, body, now);
    request->SetBody(body);
    request->Send();
}

std::shared_ptr<CreateInvalidation>
CreateInvalidation::CreateAsyncOperation(const SettingsRef& settings, const std::vector<std::string>& remotePaths) {
    return settings ? std::make_shared<CreateInvalidation>(*settings, remotePaths) : nullptr;
}

std::string CreateInvalidation::GetXml(const std::vector<std::string>& remotePaths, std::int64_t now) {
    pugi::xml_document document;
    pugi::xml_node batch = document.append_child("InvalidationBatch");
    batch.append_attribute("xmlns") = engine::Format("http://cloudfront.amazonaws.com/doc/{0}/", VERSION).c_str();
    AddElement(batch, "CallerReference", Settings::GetDate(now));
    pugi::xml_node paths = batch.append_child("Paths");
    const pugi::xml_node items = paths.append_child("Items");
    // Each path gets exactly one slash in front: "a/b" and "//a/b" both become "/a/b".
    for (const std::string& path : remotePaths)
        AddElement(items, "Path", '/' + std::string(Utils::WithoutLeadingSlashes(path)));
    // CloudFront compares this number with the items, so it is taken from the same list.
    AddElement(paths, "Quantity", engine::ToText(remotePaths.size()));
    return "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n" + ToXmlText(document, pugi::format_raw);
}

// CloudFront confirms a new invalidation with 201; another code of the 2xx range doesn't count
// here.
bool CreateInvalidation::isSuccess() const {
    return responseCode() == Created;
}

bool CreateInvalidation::Test() {
    return Complete(CreateAsyncOperation(Settings::GetFromEditor(), {"/dev/1.0.0/android/*"})) == Created;
}

} // namespace game::Zanthor::AmazonAWS
