/*
 * Wraps a file's bytes, unchanged, in an asset that is named after the file and can hand them out
 * as text.
 */
#include "engine/content/TextAsset.h"

namespace engine {

CLASS_TABLE(TextAsset)

Ref<TextAsset> TextAsset::Make(std::string name, std::string bytes) {
    auto* asset = new TextAsset;
    asset->SetName(std::move(name));
    asset->m_bytes = std::move(bytes);
    return asset;
}

Ref<Object> TextAsset::Read(const AssetSource& source) {
    return Make(std::string(AssetNameOf(source.path)), std::string(source.bytes));
}

// The view points into m_bytes, so it must not outlive the asset.
std::string_view TextAsset::Text() const {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    std::string_view text = m_bytes;
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    return text;
}

} // namespace engine
