/// Turns a downloaded file into the bundle: unpacks it if it is an archive.
#pragma once

#include "assets/catalogue/PatchInfo.h"
#include "engine/objects/Component.h"

#include <memory>

namespace game {

class AssetBundleDecompressor : public engine::Component {
    ENGINE_CLASS(AssetBundleDecompressor, engine::Component)

public:
    /// The most archives that are unpacked at once.
    void SetParallelDecompressionCount(int count) { m_parallelDecompressionCount = count; }

    /// Leaves the bundle `Decompressed`. A full disk leaves it `Downloaded`, with its mark for that; what can't be
    /// unpacked is deleted, so that the next run downloads it anew.
    engine::Routine RequestDecompress(std::shared_ptr<PatchInfo> patchInfo);

    int doingCount() const { return m_doingCount; }

private:
    int m_parallelDecompressionCount = 1;
    int m_doingCount = 0;
};

} // namespace game
