/// The fonts of the current language, which labels ask for by key.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/canvas/FontAsset.h"
#include "engine/objects/Routine.h"
#include "tables/localize/LocalizeTable.h"
#include "tables/localize/TextLook.h"

#include <string>
#include <string_view>

namespace game {

struct FontRecord {
    engine::AssetRef<engine::FontAsset> font = nullptr;
    engine::AssetRef<TextLook> look = nullptr; ///< None leaves the label's own.
    bool isBuiltIn = false;
    LoadType loadType = LoadType::Required;
};

class FontData {
public:
    /// The record has no font for a key that the language doesn't load.
    const FontRecord& GetEngineFont(std::string_view fontName) const { return Find(m_engineFonts, fontName); }
    const FontRecord& GetMeshTextFont(std::string_view lookName) const { return Find(m_meshTextFonts, lookName); }

    enum class From { Client, AssetBundles };

    /// Loads at once, and makes the looks of that type anew: those from the other place are gone.
    void Load(From from, LoadType loadType);
    /// Adds what isn't there yet.
    engine::Routine LoadAsync(From from, LoadType loadType);
    /// Drops the looks of that type, and every asset that nobody uses any more.
    void Unload(LoadType loadType);

private:
    using Records = engine::OrderedMap<std::string, FontRecord>;

    static const FontRecord& Find(const Records& records, std::string_view key);
    void Add(From from, LoadType loadType);
    void RemoveLooks(LoadType loadType);

    Records m_engineFonts;
    Records m_meshTextFonts;
};

} // namespace game
