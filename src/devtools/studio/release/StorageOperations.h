/// Requests to the cloud storage and to its CDN. Each is signed and sent when it is made, and can be awaited.
///
/// `CreateAsyncOperation` gives none without settings, or for a remote path that leads out of the root folder. Replies
/// aren't interpreted: callers read the response code. `Test` and `Request` are procedures for maintenance: they take
/// the release machine's settings, block until they are done, and tell whether the service agreed.
#pragma once

#include "devtools/studio/release/StorageSettings.h"
#include "engine/objects/Routine.h"
#include "engine/platform/Http.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game::Zanthor::AmazonAWS {

class Operation : public engine::AsyncOperation {
public:
    std::shared_ptr<engine::HttpRequest> request;

    bool keepWaiting() override { return !request->IsDone(); }
    /// 0 when no reply came.
    int responseCode() const;
    std::string responseAsText() const;
};

using SettingsRef = engine::Ref<Settings>;

class PutObject : public Operation {
public:
    PutObject(const Settings& settings, std::string_view remotePath, std::string data, const std::string& md5AsBase64);
    /// Also none for a file that can't be read.
    static std::shared_ptr<PutObject> CreateAsyncOperation(const SettingsRef& settings, const std::string& filePath,
                                                           std::string_view remotePath);
    /// This and the next two tests put, get and delete "link.xml" of the application's data folder.
    static bool Test();
};

class GetObject : public Operation {
public:
    GetObject(const Settings& settings, std::string_view remotePath);
    static std::shared_ptr<GetObject> CreateAsyncOperation(const SettingsRef& settings, std::string_view remotePath);
    static bool Test();
};

class DeleteObject : public Operation {
public:
    DeleteObject(const Settings& settings, std::string_view remotePath);
    static std::shared_ptr<DeleteObject> CreateAsyncOperation(const SettingsRef& settings, std::string_view remotePath);
    static bool Test();
};

/// Leaves its document as "x.xml" beside the application's data folder.
class DeleteObjects : public Operation {
public:
    struct Object {
        std::string Key;
    };
    struct Delete {
        std::string Quiet;
        std::vector<DeleteObjects::Object> Object;
    };

    DeleteObjects(const Settings& settings, const Delete& objects);
    static std::shared_ptr<DeleteObjects> CreateAsyncOperation(const SettingsRef& settings, const Delete& objects);
};

class ListObjects : public Operation {
public:
    struct Contents {
        std::string Key;
        std::string LastModified; ///< "2019-03-05T14:03:07.000Z"
        std::string ETag;
        std::string Size;
        std::string StorageClass;
    };
    struct ListBucketResult {
        std::string Name;
        std::string Prefix;
        std::string NextContinuationToken;
        std::string KeyCount;
        std::string MaxKeys;
        std::string Delimiter;
        std::string IsTruncated;
        std::vector<ListObjects::Contents> Contents;
        std::string CommonPrefixes; ///< the first of them
        std::string Xmlns;

        /// None for another document.
        static std::optional<ListBucketResult> Parse(std::string_view xml);
    };

    /// The parameters are the address's query, escaped and with its "?".
    ListObjects(const Settings& settings, std::string_view parameters);
    static std::shared_ptr<ListObjects> CreateAsyncOperation(const SettingsRef& settings, std::string_view parameters);

    /// Appends the objects of the test build's folder, page by page. Leaves the first page as "r.xml" beside the
    /// application's data folder.
    static bool Request(std::vector<Contents>& contents, std::string continuationtoken = "");
    /// Deletes those of them that are more than two hours older than the newest.
    static bool Test();
};

/// Makes the CDN forget its copies. Two of the same second bear the same reference, so the service takes only one.
class CreateInvalidation : public Operation {
public:
    static constexpr const char* VERSION = "2018-11-05";

    CreateInvalidation(const Settings& settings, const std::vector<std::string>& remotePaths,
                       std::int64_t now = SundriesFunc::GetCurrentTimestamp());
    static std::shared_ptr<CreateInvalidation> CreateAsyncOperation(const SettingsRef& settings,
                                                                    const std::vector<std::string>& remotePaths);
    static std::string GetXml(const std::vector<std::string>& remotePaths, std::int64_t now);
    bool isSuccess() const;
    /// Tries it with the development zone's Android folder.
    static bool Test();
};

} // namespace game::Zanthor::AmazonAWS
