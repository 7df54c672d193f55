/*
 * Gives static access to the interface's manager, with an empty result while there is no instance.
 */
#include "ui/framework/Manager.h"
#include "assets/atlases/SpriteAtlasTables.h"

#include "ui/framework/LoadingManager.h"

namespace game::UI {

CLASS_TABLE_NAMED("UI.Manager", Manager, FIELD(m_LoadingManager))

const SpriteAtlasTables& Manager::spriteAtlasTable() {
    // Built at the first call and shared by all later ones, with or without a Manager.
    static const SpriteAtlasTables tables;
    return tables;
}

engine::Ref<LoadingManager> Manager::loadingManager() {
    return hasInstance() ? Instance()->m_LoadingManager : nullptr;
}

std::string Manager::curSceneName() {
    return hasInstance() ? Instance()->m_lastLoadedSceneName : std::string();
}

} // namespace game::UI
