/// A file taken as it is: tables, texts and data of the game's own forms.
#pragma once

#include "engine/content/AssetLoaders.h"

#include <string>
#include <string_view>

namespace engine {

class TextAsset : public Asset {
    ENGINE_CLASS(TextAsset, Asset)

public:
    static Ref<TextAsset> Make(std::string name, std::string bytes);
    static Ref<Object> Read(const AssetSource& source);

    /// As stored.
    const std::string& Bytes() const { return m_bytes; }
    /// Without a byte-order mark.
    std::string_view Text() const;

private:
    std::string m_bytes;
};

} // namespace engine
