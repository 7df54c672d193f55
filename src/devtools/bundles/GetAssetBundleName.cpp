#include "devtools/bundles/GetAssetBundleName.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/bundles/AssetBundle.h"

namespace game::Zanthor::AssetBundles::Test {

CLASS_TABLE(GetAssetBundleName, FIELD(path), FIELD(unloadEach), FIELD(reverse))

void GetAssetBundleName::OnFirstFrame() {
    engine::FileResult<std::vector<std::string>> files = engine::Files::List(path);
    if (!files) return engine::Log::Error(path + ": " + files.error().message);
    std::erase_if(*files, [](const std::string& file) { return !file.ends_with(".qzr"); });
    if (reverse) std::ranges::reverse(*files);

    std::string report;
    for (const std::string& file : *files) {
        const engine::Ref<engine::AssetBundle> bundle = engine::AssetBundle::LoadFromFile(path + "/" + file);
        report += engine::Format("{0}\t{1}\n", bundle ? bundle->Name() : "-", file);
        if (unloadEach && bundle) bundle->Unload(true);
    }
    engine::AssetBundle::UnloadAll(true);
    if (const engine::FileResult<> written = engine::Files::Write(path + "/res.csv", report); !written)
        engine::Log::Error(written.error().message);
}

} // namespace game::Zanthor::AssetBundles::Test
