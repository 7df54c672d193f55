/// What the world's map and a chapter's map share.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class MapScreen : public ViewControllerInMain {
    ENGINE_CLASS(MapScreen, ViewControllerInMain)

public:
    /// False without a TopTitle below the view.
    bool SetTitle(const std::string& key);
    void OnBackPressed(bool pressed) override;

protected:
    /// Where the playing main quest leads; none without one.
    static std::optional<QuestData::MoveDirect> MainQuestTarget();
    static void TellTriggersOfChapterList();

    bool hiding = false; // the back key does nothing meanwhile
};

} // namespace game
