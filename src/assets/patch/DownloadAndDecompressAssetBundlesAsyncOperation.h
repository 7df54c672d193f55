/// A patch run: downloads, verifies and unpacks bundles, and tells the game's log how it goes on.
///
/// Unpacking can be put off while the player watches something; the run then ends with what was put off.
#pragma once

#include "assets/patch/PatchState.h"
#include "assets/patch/WaitRetryMultiAsyncOperation.h"

namespace game {

class DownloadAndDecompressAssetBundlesAsyncOperation : public WaitRetryMultiAsyncOperation {
public:
    using PatchState = game::PatchState;

    /// The states of the bundles must be known (AssetBundleChecker). The run becomes the one that ResMng can stop.
    static std::shared_ptr<DownloadAndDecompressAssetBundlesAsyncOperation>
    Start(std::vector<Item> items, WhenFailed whenFailed,
          PatchState patchState = PatchState::Essential_Bundle_Download_And_Decompres);

    DownloadAndDecompressAssetBundlesAsyncOperation(std::vector<Item> items, WhenFailed whenFailed,
                                                    PatchState patchState);

    /// Whether unpacking is put off.
    bool postponement() const override { return m_postponementDecompressing; }
    void SetPostponementDecompressing(bool isPostponement) { m_postponementDecompressing = isPostponement; }

protected:
    engine::Routine DoSomething(Item item) override;
    bool IsSkip(PatchInfo& item) override;
    int GetMaxMultiCount() const override;
    void OnCompleteDoSomethingAndWaitLoop() override;
    void OnStartArrearsWorkAndWaitLoop() override;
    void OnCompleteArrearsWorkAndWaitLoop() override;

private:
    void SendPatchStateLog(const PatchInfo& item);

    bool m_postponementDecompressing = false;
    PatchState m_patchState;
};

} // namespace game
