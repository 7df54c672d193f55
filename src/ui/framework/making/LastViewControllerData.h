/// What was open in the last scene, so that it can be opened again.
#pragma once

#include "ui/framework/views/ViewControllerData.h"

#include <cstdint>
#include <map>
#include <string_view>

namespace game {

/// The stacks that are remembered.
enum class DeepLink : std::int32_t { Main = 0, InGame = 1, Common = 2, Modal = 3, Alert = 4, Top = 5 };

class LastViewControllerData {
public:
    /// False for an empty name.
    bool Store(std::string_view sceneName, DeepLink layer, ViewControllerDataList data);
    /// Empty for what wasn't stored.
    ViewControllerDataList Get(std::string_view sceneName, DeepLink layer) const;
    void ClearOther(std::string_view remain);
    void Clear() { m_lastData.clear(); }

private:
    std::map<std::string, std::map<DeepLink, ViewControllerDataList>, std::less<>> m_lastData;
};

} // namespace game
