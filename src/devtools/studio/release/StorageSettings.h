/// The account and the bucket of the release tools' cloud storage, and the addresses and signatures made from them.
#pragma once

#include "core/text/TextFunctions.h"
#include "engine/objects/Asset.h"

#include <string>
#include <string_view>

namespace game::Zanthor::AmazonAWS {

class Settings : public engine::DataAsset {
    ENGINE_CLASS(Settings, engine::DataAsset)

public:
    /// In the place of a remote path: the request that deletes many objects.
    static constexpr std::string_view DeleteQuery = "?delete";

    Settings() = default;
    Settings(std::string accessKeyID, std::string secretAccessKey, std::string bucketName, std::string bucketDomain,
             std::string rootDirectory);

    /// "Developer/StorageSettings" of a release machine's content. A build for players never reads it.
    static engine::Ref<Settings> GetFromEditor();

    /// The remote path lies in the root folder, with or without slashes before it. It is escaped here.
    std::string GetRemoteURL(std::string_view remotePath) const;
    std::string GetRemoteURLWithParameters(std::string_view parameters) const;
    /// A host's address: with "https://", unless it names a scheme itself, as a stand-in's does.
    static std::string WithScheme(const std::string& host);

    /// "Tue, 05 Mar 2019 14:03:07 GMT"
    static std::string GetDate(std::int64_t now = SundriesFunc::GetCurrentTimestamp());
    static std::string GetXAmzDate(std::string_view date);
    /// The header of Signature Version 2.
    std::string GetAuthorization(std::string_view method, std::string_view md5AsBase64, std::string_view contentType,
                                 std::string_view date, std::string_view rootDirectory,
                                 std::string_view remotePath) const;

    const std::string& accessKeyID() const { return m_AccessKeyID; }
    void SetAccessKeyID(std::string id) { m_AccessKeyID = std::move(id); }
    const std::string& secretAccessKey() const { return m_SecretAccessKey; }
    void SetSecretAccessKey(std::string key) { m_SecretAccessKey = std::move(key); }
    const std::string& bucketName() const { return m_BucketName; }
    void SetBucketName(std::string name) { m_BucketName = std::move(name); }
    const std::string& bucketDomain() const { return m_BucketDomain; }
    void SetBucketDomain(std::string host) { m_BucketDomain = std::move(host); }
    const std::string& region() const { return m_Region; }
    void SetRegion(std::string region) { m_Region = std::move(region); }
    const std::string& distributionID() const { return m_DistributionID; }
    void SetDistributionID(std::string id) { m_DistributionID = std::move(id); }
    const std::string& rootDirectory() const { return m_RootDirectory; }
    void SetRootDirectory(std::string folder) { m_RootDirectory = std::move(folder); }
    const std::string& executionOfMultiCDN() const { return m_ExecutionOfMultiCDN; }
    void SetExecutionOfMultiCDN(std::string execution) { m_ExecutionOfMultiCDN = std::move(execution); }
    const std::string& invalidationDomain() const { return m_InvalidationDomain; }
    void SetInvalidationDomain(std::string host) { m_InvalidationDomain = std::move(host); }

private:
    std::string m_AccessKeyID;
    std::string m_SecretAccessKey;
    std::string m_BucketName;
    std::string m_BucketDomain;
    std::string m_Region;
    std::string m_DistributionID;
    std::string m_RootDirectory; // may be empty
    std::string m_ExecutionOfMultiCDN;
    std::string m_InvalidationDomain = "cloudfront.amazonaws.com";
};

namespace Utils {

enum class Digest { SHA1, SHA256 };
std::string Hmac(Digest digest, std::string_view key, std::string_view message);
std::string SHA256(std::string_view bytes);
/// In small letters.
std::string ToHex(std::string_view bytes);
std::string_view WithoutLeadingSlashes(std::string_view path);

/// Starts the script without waiting for it. False when there is none, or it can't be run.
bool ExecuteBat(const std::string& batPath);

} // namespace Utils

} // namespace game::Zanthor::AmazonAWS
