/// Loads scenes one after the other, through an empty one in which the old scene's things are gone, and opens the views
/// of the new one. Belongs to the UI manager, through which all others ask for scenes.
///
/// A scene that can't be shown, since it or the stage of its battle is missing, leads back to the lobby. Asked for from
/// there again, it is left alone until another scene has been shown: a script may ask at each arrival in the lobby.
#pragma once

#include "ui/framework/manager/Manager.h"

#include <deque>
#include <set>

namespace game::UI {

class SceneLoader : public engine::Component {
    ENGINE_CLASS(SceneLoader, engine::Component)

public:
    struct Request {
        std::string sceneName;
        SceneOptions options;
    };

    /// Begins, or waits for its turn.
    void Load(Request request);
    bool IsLoading() const { return m_loading.IsRunning(); }
    /// Whether that scene is being loaded, or waits for its turn.
    static bool IsOnTheWayTo(std::string_view sceneName);
    /// Whether that scene, for a battle with the chosen stage, has led back to the lobby and would be left alone.
    static bool IsMissing(const std::string& sceneName);

    /// The scene that was loaded last, and the one that was there before the last load.
    std::string lastLoadedSceneName;
    std::string prevSceneName;
    /// The battle stands still when the scene is there.
    bool pauseWhenCompleteLoading = false;

private:
    engine::Routine LoadAll();
    engine::Routine LoadOne(Request request);
    static engine::Routine ShowLoadingScreen(std::string sceneName);
    engine::Routine ReplaceScene(std::string sceneName);
    engine::Routine OpenViews(Request request);
    static engine::Routine WaitForSceneLoadComplete();

    std::deque<Request> m_requests;
    std::string m_destination; // of the request that is being carried out
    engine::RoutineHandle m_loading;
    bool m_hidesLoadingScreen = false; // when nothing else is to be loaded
    std::set<std::string> m_missing;   // scenes that couldn't be shown; a battle's with its stage
};

} // namespace game::UI
