/// Fetch the two small files from which the client knows its asset bundles: the patch catalogue and the groups. Both go
/// to the manager of the bundles; what it held before stays when one can't be used.
#pragma once

#include "core/config/DownloadAndSetAsyncOperation.h"

namespace game {

class InitializeAssetBundleAsyncOperation : public DownloadAndSetAsyncOperation {
public:
    InitializeAssetBundleAsyncOperation(const std::string& remoteURL, std::string patchInfoFileName);

protected:
    engine::Routine Set() override;

private:
    std::string m_remoteURL;
    std::string m_fileName;
};

class InitializeAssetBundleGroupsAsyncOperation : public DownloadAndSetAsyncOperation {
public:
    explicit InitializeAssetBundleGroupsAsyncOperation(const std::string& remoteURL);

protected:
    engine::Routine Set() override;
};

} // namespace game
