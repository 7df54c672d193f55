#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/FontAsset.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/TextAsset.h"
#include "engine/platform/Settings.h"

#include <filesystem>

namespace engine {

namespace {

constexpr const char* SystemFolders = "/usr/share/fonts:/usr/local/share/fonts:/system/fonts";

/// The file of that name somewhere below the system's font folders; empty for none.
std::string FindSystemFont(std::string_view name) {
    namespace fs = std::filesystem;
    const std::string folders = Settings::GetText("fonts.folders", SystemFolders);
    for (size_t start = 0; start <= folders.size();) {
        const size_t end = std::min(folders.find(':', start), folders.size());
        std::error_code failure;
        fs::recursive_directory_iterator file(folders.substr(start, end - start),
                                              fs::directory_options::skip_permission_denied, failure);
        for (; !failure && file != fs::recursive_directory_iterator(); file.increment(failure))
            if (file->path().filename() == name) return file->path().string();
        start = end + 1;
    }
    return {};
}

std::shared_ptr<FontFace> FindFace(const AssetSource& source, const std::string& path, int index) {
    if (source.find) {
        const Ref<Object> file = source.find(path, TextAsset::Class());
        if (file) return FontFace::FromBytes(file->As<TextAsset>()->Bytes(), path, index);
    }
    const std::string systemPath = FindSystemFont(path);
    return systemPath.empty() ? nullptr : FontFace::FromFile(systemPath, index);
}

Ref<Object> LoadFont(const AssetSource& source) {
    std::vector<std::shared_ptr<FontFace>> faces;
    Ref<FontAsset> bold;
    try {
        ForEachLine(source.bytes, [&](LineWords& words) {
            if (words.Take("face")) {
                const std::string path = words.Word("the font file");
                const int index =
                    words.IsEmpty() ? 0 : static_cast<int>(Clamp(words.Number("the face"), 0.0f, 1000.0f));
                faces.push_back(FindFace(source, path, index));
                if (!faces.back()) Log::Warning("\"" + source.path + "\" does without the font file \"" + path + "\"");
            } else if (words.Take("bold")) {
                const std::string path = words.Word("the bold font");
                const Ref<Object> found = source.find ? source.find(path, FontAsset::Class()) : nullptr;
                if (found) bold = found->As<FontAsset>();
            }
            words.End();
            return true;
        });
    } catch (const Error& error) {
        Log::Error("\"" + source.path + "\" can't be read: " + error.what());
        return nullptr;
    }
    const Ref<FontAsset> font = FontAsset::Make({}, std::move(faces));
    font->SetBold(bold);
    return font;
}

} // namespace

void RegisterCanvasAssets() {
    AssetLoaders::Register(".font", FontAsset::Class(), &LoadFont);
    for (const char* extension : {".ttf", ".otf", ".ttc"})
        AssetLoaders::Register(extension, TextAsset::Class(), TextAsset::Read);
}

} // namespace engine
