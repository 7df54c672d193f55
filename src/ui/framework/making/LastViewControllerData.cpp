#include "ui/framework/making/LastViewControllerData.h"

namespace game {

bool LastViewControllerData::Store(std::string_view sceneName, DeepLink layer, ViewControllerDataList data) {
    if (sceneName.empty()) return false;
    m_lastData[std::string(sceneName)][layer] = std::move(data);
    return true;
}

ViewControllerDataList LastViewControllerData::Get(std::string_view sceneName, DeepLink layer) const {
    const auto scene = m_lastData.find(sceneName);
    if (scene == m_lastData.end()) return {};
    const auto data = scene->second.find(layer);
    return data == scene->second.end() ? ViewControllerDataList() : data->second;
}

void LastViewControllerData::ClearOther(std::string_view remain) {
    std::erase_if(m_lastData, [&](const auto& scene) { return scene.first != remain; });
}

} // namespace game
