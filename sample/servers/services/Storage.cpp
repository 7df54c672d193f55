// The bucket and the invalidations. Signatures are worked out from the requests as they arrive, not by the client's
// code.

#include "sample/servers/services/Services.h"

#include "assets/catalogue/MD5Hash.h"
#include "core/text/CompressUtil.h"
#include "core/text/StringExtension.h"
#include "devtools/studio/release/StorageSettings.h"
#include "engine/base/Files.h"
#include "engine/base/SafePath.h"

#include <ctime>
#include <filesystem>
#include <pugixml.hpp>
#include <sstream>
#include <sys/stat.h>

namespace standin {

namespace {

namespace Utils = game::Zanthor::AmazonAWS::Utils;
using game::StringExtension::Split;

constexpr std::size_t MostKeys = 1000;

Response Refusal(int status, std::string_view code) {
    return {status, engine::Format("<Error><Code>{0}</Code></Error>", code), {}};
}

bool IsSignedForStorage(const Request& request, const std::string& key) {
    std::string resource = game::SundriesFunc::GetCustomEscapedText(key);
    game::StringExtension::ReplaceAll(resource, "%2F", "/");
    if (request.query == "delete") resource += "?delete";
    const std::string text =
        engine::Format("{0}\n{1}\n{2}\n\nx-amz-date:{3}\n/{4}/{5}", request.method, request.Header("Content-MD5"),
                       request.Header("Content-Type"), request.Header("x-amz-date"), ServiceAccount::Bucket, resource);
    const std::string signature = Utils::Hmac(Utils::Digest::SHA1, ServiceAccount::SecretAccessKey, text);
    return request.Header("Authorization") ==
           engine::Format("AWS {0}:{1}", ServiceAccount::AccessKeyID, game::CompressUtil::Base64Encode(signature));
}

bool IsSignedForCDN(const Request& request) {
    const std::string time = request.Header("X-Amz-Date");
    const std::string scope = time.substr(0, 8) + "/us-east-1/cloudfront/aws4_request";
    std::string canonical = request.method + '\n' + request.path + '\n' + request.query + '\n';
    for (const std::string name : {"content-type", "host", "x-amz-date"})
        canonical += name + ':' + request.Header(name) + '\n';
    canonical += "\ncontent-type;host;x-amz-date\n" + Utils::ToHex(Utils::SHA256(request.body));

    std::string key = std::string("AWS4") + ServiceAccount::SecretAccessKey;
    for (const std::string_view part : Split(scope, '/'))
        key = Utils::Hmac(Utils::Digest::SHA256, key, part);
    const std::string text = "AWS4-HMAC-SHA256\n" + time + '\n' + scope + '\n' + Utils::ToHex(Utils::SHA256(canonical));
    return request.Header("Authorization") ==
           engine::Format("AWS4-HMAC-SHA256 Credential={0}/{1}, SignedHeaders=content-type;host;x-amz-date, "
                          "Signature={2}",
                          ServiceAccount::AccessKeyID, scope,
                          Utils::ToHex(Utils::Hmac(Utils::Digest::SHA256, key, text)));
}

void Describe(pugi::xml_node object, const std::string& bucket, const std::string& key) {
    struct stat facts{};
    stat((bucket + '/' + key).c_str(), &facts);
    std::tm time{};
    char modified[32];
    std::strftime(modified, sizeof modified, "%FT%T.000Z", gmtime_r(&facts.st_mtime, &time));
    object.append_child("Key").text() = key.c_str();
    object.append_child("LastModified").text() = modified;
    object.append_child("Size").text() = facts.st_size;
}

/// The objects right below the prefix. A page's token is its last key.
Response List(const std::string& bucket, const Request& request) {
    const std::string prefix = QueryValue(request.query, "prefix");
    const std::string after = QueryValue(request.query, "continuation-token");
    const auto listed = engine::Files::List(bucket, engine::Files::ListDepth::AllSubfolders);
    std::vector<std::string> keys = listed ? *listed : std::vector<std::string>();
    std::erase_if(keys, [&](const std::string& key) {
        return !key.starts_with(prefix) || key.find('/', prefix.size()) != std::string::npos || key <= after;
    });

    pugi::xml_document document;
    pugi::xml_node result = document.append_child("ListBucketResult");
    result.append_child("Name").text() = ServiceAccount::Bucket;
    result.append_child("IsTruncated").text() = keys.size() > MostKeys;
    if (keys.size() > MostKeys) {
        keys.resize(MostKeys);
        result.append_child("NextContinuationToken").text() = keys.back().c_str();
    }
    for (const std::string& key : keys)
        Describe(result.append_child("Contents"), bucket, key);
    std::ostringstream text;
    document.save(text);
    return {200, std::move(text).str(), {}};
}

Response DeleteMany(const std::string& bucket, const Request& request) {
    pugi::xml_document document;
    document.load_string(request.body.c_str());
    const auto objects = document.child("Delete").children("Object");
    const auto count = static_cast<std::size_t>(std::distance(objects.begin(), objects.end()));
    if (count == 0 || count > MostKeys) return Refusal(400, "MalformedXML");
    std::error_code ignored;
    for (const pugi::xml_node object : objects)
        if (const auto path = engine::JoinBelow(bucket, object.child_value("Key")))
            std::filesystem::remove(*path, ignored);
    return {200, "<DeleteResult/>", {}};
}

Response AnswerStorage(const std::string& bucket, const Request& request) {
    const std::string key = request.path.substr(std::strlen(StoragePath) + 1);
    if (!IsSignedForStorage(request, key)) return Refusal(403, "SignatureDoesNotMatch");
    if ((request.method == "PUT" || request.method == "POST") &&
        request.Header("Content-MD5") != game::MD5Hash::GetMD5HashAsBase64FromText(request.body))
        return Refusal(400, "BadDigest");
    if (request.method == "POST" && request.query == "delete") return DeleteMany(bucket, request);
    if (request.method == "GET" && key.empty()) return List(bucket, request);

    const std::optional<std::string> path = engine::JoinBelow(bucket, key);
    if (!path) return Refusal(400, "InvalidArgument");
    if (request.method == "GET") {
        const engine::FileResult<std::string> object = engine::Files::Read(*path);
        return object ? Response{200, *object, {}} : Refusal(404, "NoSuchKey");
    }
    if (request.method == "PUT") {
        const bool isStored = engine::Files::MakeFolders(std::filesystem::path(*path).parent_path().string()) &&
                              engine::Files::Write(*path, request.body);
        return isStored ? Response() : Refusal(500, "InternalError");
    }
    if (request.method != "DELETE") return Refusal(405, "MethodNotAllowed");
    std::error_code ignored;
    std::filesystem::remove(*path, ignored);
    return {204, "", {}};
}

Response Invalidate(const std::string& folder, const Request& request) {
    if (!IsSignedForCDN(request)) return Refusal(403, "SignatureDoesNotMatch");
    pugi::xml_document document;
    document.load_string(request.body.c_str());
    const pugi::xml_node paths = document.child("InvalidationBatch").child("Paths");
    const auto items = paths.child("Items").children("Path");
    if (std::distance(items.begin(), items.end()) != paths.child("Quantity").text().as_int(-1))
        return Refusal(400, "InconsistentQuantities");
    for (const pugi::xml_node path : items)
        NoteLine(folder, "invalidations.txt", path.child_value());
    return {201, "<Invalidation><Status>Completed</Status></Invalidation>", {}};
}

} // namespace

void ServeStorage(Server& server, const std::string& folder) {
    const std::string bucket = folder + "/storage";
    std::filesystem::create_directories(bucket);
    server.Handle(std::string(StoragePath) + '/', std::bind_front(&AnswerStorage, bucket));
    server.Handle(engine::Format("/2018-11-05/distribution/{0}/invalidation", ServiceAccount::Distribution),
                  std::bind_front(&Invalidate, folder));
}

} // namespace standin
