/// The root of the client: brings its managers up in stages, ticks them, and takes them down together with itself. It
/// outlives scenes; only a reset to the title ends it.
///
/// In the normal start the title's steps run the stages one after another, over frames. A scene that developers start
/// directly has a MainFrame that runs them itself.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/GameObject.h"

namespace game {

class MainFrame : public engine::Component {
    ENGINE_CLASS(MainFrame, engine::Component)

public:
    enum class InitializeType : std::int32_t {
        None = 0,  ///< Others run the stages.
        Sync = 1,  ///< All at once, when it is created.
        Async = 2, ///< Over frames.
    };

    /// Absent before the first and after a reset. A second one gives way at once.
    static engine::Ref<MainFrame> Instance() { return s_instance; }
    /// The scene that this process began with.
    static const std::string& startupSceneName() { return s_startupSceneName; }
    /// True once the frame's own run of the stages is over.
    bool initialized() const { return m_initialized; }

    // The stages, in this order. What is there already isn't made again, so tables and view tables may be asked for
    // twice.

    /// Sound, language and the texts that ship with the client.
    static void InitializeManagers();
    static engine::Routine InitializeManagersAsync();
    /// The resource loader, with the patch catalogue.
    static void InitializeManagersPost();
    static engine::Routine InitializeManagersPostAsync();
    static engine::Routine InitializeManagersPostFontAsync();
    /// The tables, and the texts that come with them.
    static void InitializeManagersForTable();
    static engine::Routine InitializeManagersForTableAsync();
    static bool NeedsToInitializeManagersForTable();
    static void InitializeManagersForViewTable();
    static engine::Routine InitializeManagersForViewTableAsync();
    static bool NeedsToInitializeManagersForViewTable();
    /// Everything that the player's data needs.
    static void InitializeManagersForRemote();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void RunStages();
    engine::Routine RunStagesAsync();

    InitializeType initializeType = InitializeType::None;
    bool initializeForRemote = false; ///< Its own run goes on to the tables and beyond.

    bool m_isAccepted = false;
    bool m_initialized = false;

    static inline engine::Ref<MainFrame> s_instance;
    static inline std::string s_startupSceneName;
};
ENGINE_ENUM(MainFrame::InitializeType)

} // namespace game
