/// A client with a content server of its own, whose bundles the test makes.
#pragma once

#include "assets/bundles/AssetBundleChecker.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "assets/patch/InitializeAsyncOperation.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/platform/Http.h"
#include "sample/servers/ContentServer.h"
#include "sample/servers/PublishedContent.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

// Serves a folder of freshly made bundles over a local HTTP server and points the client's
// configuration at it, so that a test can run the real catalogue check and the real patch. Publish
// writes the bundles with their catalogue and keeps the unpacked bytes; FetchCatalogue makes the
// client read that catalogue and check its files; StartPatch then fetches what is still lacking.
// The test drives these operations by running frames, and the counting helpers afterwards compare
// the disk and the server's requests with what was published.
class PatchFixture : public ClientFixture {
protected:
    using Packing = standin::PublishedBundles::Packing;
    using Run = DownloadAndDecompressAssetBundlesAsyncOperation;
    using State = PatchInfo::DownloadAndLoadState;

    PatchFixture() {
        const auto config = std::make_shared<CDNConfig>();
        config->assetBundleURL = m_server.server().Url("/patch");
        config->bundleDownloadRetryCount = 2;
        Config::Instance().SetCdnConfig(config);
        // Bundles from b2 on are left out of Initial, which lets a test tell a run of that group
        // from a run of All.
        m_folder.Write("served" + standin::PathOfBundles() + "/assetBundleGroups.json",
                       R"({"assetBundleGroups": [{"groupName": "Initial", "assetBundleNames": ["b0", "b1"]}]})");
    }

    /// Every second one as an archive.
    void Publish(int count, std::size_t size) {
        // Each bundle is one byte longer than the one before: count 3 and size 100 give 100, 101
        // and 102 bytes.
        for (int index = 0; index < count; ++index) {
            std::string bytes(size + static_cast<std::size_t>(index), '\0');
            // Random bytes hardly shrink in an archive, so faults given in bytes hit zipped and
            // plain bundles at about the same point.
            for (char& byte : bytes)
                byte = static_cast<char>(engine::Random::Shared().Range(0, 256));
            const std::string name = "b" + std::to_string(index);
            m_published.Add(name, bytes, index % 2 ? Packing::Zip : Packing::Plain).directories = {"Assets/" + name};
            m_contents[name] = std::move(bytes);
        }
        m_published.WriteCatalogue();
    }

    bool WaitFor(engine::AsyncOperation& operation) {
        return RunUntil([&] { return !operation.keepWaiting(); });
    }
    bool WaitForBox() {
        return RunUntil([] { return static_cast<bool>(MessageBox::openedView()); });
    }

    /// What the title does before it patches.
    bool FetchCatalogue() {
        // An operation can stop waiting without having succeeded, as when the player declines to
        // retry, so done is asked too before the files are checked.
        const auto initialize = InitializeAsyncOperation::Start();
        return WaitFor(*initialize) && initialize->done() && CheckFiles();
    }
    bool CheckFiles() {
        const auto check = engine::AsyncStepExecutor::Start(AssetBundleManager::Instance()->checker()->Check());
        return RunUntil([&] { return !check.IsRunning(); });
    }
    std::shared_ptr<Run> StartPatch() {
        return Run::Start(AssetBundleManager::Instance()->GetPatchInfo("All"), WhenFailed::Restart);
    }

    static std::string PathOf(const std::string& file) { return LocalDownloadDirectory() + "/" + file; }
    /// Whether the bundles that count as there are whole, and how many that are.
    int CountWholeBundles() {
        // A file with wrong bytes is still counted but fails the test. The bytes to compare with
        // come from Publish, so a bundle added in another way has none here.
        int count = 0;
        for (const auto& bundle : m_published.catalogue().allPatchInfo) {
            const auto bytes = engine::Files::Read(PathOf(bundle->fileInfo.nameWithExtension));
            if (!bytes) continue;
            EXPECT_EQ(*bytes, m_contents[bundle->name]) << bundle->name;
            ++count;
        }
        return count;
    }
    // An archive is asked for by its download name, not by the name it has once unpacked. Resumed
    // and repeated requests count as well.
    int RequestCount(const PatchInfo& bundle) {
        return m_server.server().RequestCount(standin::PathOfBundles() + "/" +
                                              bundle.downloadFileInfo.nameWithExtension);
    }
    int CountDownloads() {
        int count = 0;
        for (const auto& bundle : m_published.catalogue().allPatchInfo)
            count += RequestCount(*bundle);
        return count;
    }

    // The order of these members matters: the publisher and the server are both built from
    // m_served.
    const std::string m_served = m_folder.Path() + "/served";
    standin::PublishedBundles m_published{m_served + standin::PathOfBundles()};
    standin::ContentServer m_server{m_served};
    std::map<std::string, std::string> m_contents;
};

} // namespace game
