#include "assets/AssetClasses.h"

#include "assets/atlases/AtlasComponents.h"
#include "assets/atlases/LoadAsyncImage.h"
#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/atlases/SpriteAtlasTables.h"
#include "assets/atlases/TexturesInfo.h"
#include "assets/loader/TemplateLoader.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "assets/patch/DownloadProgress.h"
#include "effects/EffectTable.h"

namespace game {

void RegisterAssetClasses() {
    static const engine::ClassTable* const classes[] = {&SpriteAtlasTable::Class(),
                                                        &TexturesInfo::Class(),
                                                        &EffectTable::Class(),
                                                        &LoadSpriteInSpriteAtlasImage::Class(),
                                                        &LoadSpriteAsyncImage::Class(),
                                                        &LoadTextureAsyncImage::Class(),
                                                        &LoadMaterialAsyncImage::Class(),
                                                        &ImageWithSpriteAtlas::Class(),
                                                        &PreloadSpriteAtlas::Class(),
                                                        &UsingSpriteAtlantes::Class(),
                                                        &TemplateLoader::Class(),
                                                        &CheckAssetBundleDownload::Class(),
                                                        &DownloadProgress::Class()};
    engine::Classes::Register(classes);
}

} // namespace game
