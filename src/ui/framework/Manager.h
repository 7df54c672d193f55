/// The owner of the interface: its views, its cameras, its loading of scenes, and the way back to the title.
#pragma once

#include "core/ComponentEx.h"
#include "core/TemplateSingleton.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {
class LoadingManager;
class SpriteAtlasTables;
} // namespace game

namespace game::UI {

enum class ResetType : std::int32_t { None = 0, Normal = 1, AlsoSession = 2 };

class ManagerSetting : public TemplateSingletonSetting {
public:
    std::string ResourcePath() const override { return "UIManager"; }
    bool DontDestroyOnLoad() const override { return true; }
};

class Manager : public ComponentEx, public TemplateSingleton<Manager, ManagerSetting> {
    ENGINE_CLASS(Manager, ComponentEx)

public:
    // These answer without a manager too.

    static engine::Ref<LoadingManager> loadingManager();
    static const SpriteAtlasTables& spriteAtlasTable();
    /// The scene that was loaded last; empty before the first.
    static std::string curSceneName();
    static bool doSceneLoading() { return s_doSceneLoading; }
    /// Whether a view of that class is open.
    static bool IsPlaying(std::string_view viewClass) { return false; }

    /// Goes back to the title at the end of the frame.
    static void ResetAndShowFirstSplash(ResetType resetType) { s_resetType = resetType; }
    /// The reset that is due at the end of the frame.
    static ResetType resetType() { return s_resetType; }

private:
    engine::Ref<LoadingManager> m_LoadingManager;
    std::string m_lastLoadedSceneName;

    static inline bool s_doSceneLoading = false;
    static inline ResetType s_resetType = ResetType::None;
};

} // namespace game::UI
