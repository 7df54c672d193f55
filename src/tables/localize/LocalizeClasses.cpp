/*
 * Registers this folder's components, the language table and the text look with the engine in a
 * single call.
 */
#include "tables/localize/LocalizeClasses.h"

#include "tables/localize/LocalizeMeshTextToon.h"
#include "tables/localize/LocalizeObject.h"
#include "tables/localize/LocalizeTable.h"
#include "tables/localize/LocalizeTexture.h"
#include "tables/localize/TextLook.h"

namespace game {

void RegisterLocalizeClasses() {
    // A class that data is to name needs an entry here. Records that sit inside others, such as
    // LocalizeInfo, have a class table but no entry.
    static const engine::ClassTable* const classes[] = {
        &LocalizeTable::Class(),     &TextLook::Class(),
        &LocalizeText::Class(),      &LocalizeMeshText::Class(),
        &LocalizeMeshTextN::Class(), &LocalizeMeshTextToon::Class(),
        &LocalizeUIText::Class(),    &LocalizeUITextWithLimitation::Class(),
        &Text3DLocalize::Class(),    &LocalizeSprite::Class(),
        &LocalizeAudioClip::Class(), &LocalizeSceneObject::Class(),
        &LocalizeTexture::Class(),   &LocalizedImageLoader::Class()};
    engine::Classes::Register(classes);
}

} // namespace game
