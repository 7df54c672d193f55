/// The map of one chapter, with its areas.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "screens/stage/ChapterScreen.h"
#include "screens/stage/map/MapScreen.h"

namespace game {

class SetToAllChapterComponents;

class ChapterMapUI : public ChapterScreen<MapScreen> {
    ENGINE_CLASS(ChapterMapUI, ChapterScreen<MapScreen>)

public:
    void SetParameters(const ViewParameters& parameters) override;

    // For the template.

    /// Marks the area that the link has asked for, or else that of the main quest.
    void SetSelectedChapterID();
    void OnRefreshChapterMap() { TellTriggersOfChapterList(); }

protected:
    void OnViewWillAppear(bool first) override;

private:
    /// Tells a player who has come for one quest that the area is taken by another.
    void SetQuest(const ViewParameters& parameters);

    engine::Ref<SetToAllChapterComponents> chapter;
    engine::BoundEvent<std::int32_t, bool> onSetAreaID; // true for an area that the link has asked for
    std::int32_t defaultSelectedAreaID = 0;
};

} // namespace game
