#include "screens/webtoon/ReadFromRight.h"

#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(ReadFromRight)

void ReadFromRight::OnCreate() {
    if (LocalizationManager::Instance().currentLanguage() != "Japanese") return;
    const engine::Vector3& scale = Owner().LocalScale();
    Owner().SetLocalScale({-scale.x, scale.y, scale.z});
}

} // namespace game
