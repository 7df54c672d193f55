/// Makes the folder that the content server serves, laid out as on the CDN: asset bundles with their catalogue, and the
/// small files that tell the client how to behave.
#pragma once

#include "assets/catalogue/AllPatchInfo.h"
#include "records/UserPartsData.h"

#include <memory>
#include <string>
#include <string_view>

namespace standin {

/// Bundles and their catalogue. Errors while writing are raised.
class PublishedBundles {
public:
    enum class Packing { Plain, Zip };

    explicit PublishedBundles(std::string folder);

    /// Adds a bundle. Its files are named after their content, so a changed bundle is never taken for the older one.
    game::PatchInfo& Add(const std::string& fullName, std::string_view bytes, Packing packing);
    /// Adds one whose files are there from an earlier time.
    void Keep(std::shared_ptr<game::PatchInfo> bundle) { m_catalogue->allPatchInfo.push_back(std::move(bundle)); }
    /// Writes the catalogue, as it is by now.
    void WriteCatalogue() const;

    game::AllPatchInfo& catalogue() { return *m_catalogue; }

private:
    std::string m_folder;
    std::shared_ptr<game::AllPatchInfo> m_catalogue = std::make_shared<game::AllPatchInfo>();
};

struct ContentPlaces {
    std::string sampleFolder; ///< with "content" and "cdn"
    std::string servedFolder; ///< is made, and filled
    /// What a client ships with beside "content/Resources", and looks into first: the joined texts and tables, and the
    /// bundles of the group "Initial". May be empty.
    std::string shippedFolder;
    std::string address; ///< "http://127.0.0.1:8090"
    /// Keeps what was packed, so that only changes are packed again. Runs may share it, also at the same time. Empty
    /// for one below the served folder.
    std::string packedFolder = {};
    std::string gameAddress = {}; ///< of the game server
};

/// Where the bundles lie below the served folder.
std::string PathOfBundles();
/// Where the picture of a dressed avatar lies below the served folder.
std::string PathOfThumbnail(const game::UserPartsData& avatar);

/// Lets this process read the client's own settings, which say where it looks and by which keys it reads.
void UseClientSettings(const std::string& sampleFolder);

/// Packs those of the sample's bundles whose sources have changed. False for damaged content, whose faults are all
/// logged. An engine must exist.
bool PublishContent(const ContentPlaces& places);

} // namespace standin
