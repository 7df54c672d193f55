/// The map of one group of worlds, by day or by night. Its chapters lead to all other places of play.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "screens/stage/map/MapScreen.h"

namespace engine {
class CanvasRect;
class ScrollView;
} // namespace engine

namespace game {

class SetToAllWorldComponents;

class WorldMapUI : public MapScreen {
    ENGINE_CLASS(WorldMapUI, MapScreen)

public:
    void SetParameters(const ViewParameters& parameters) override;
    void OnBackPressed(bool pressed) override;

    /// Shows the current world; nothing changes without one.
    void SetWorldMap();

    // For the template.

    /// Marks the chapter that the link has asked for, or else that of the main quest. At first it also scrolls there.
    void SetSelectedChapterID();
    /// Holds every appearing back until the wanted dungeons are known, or have failed to come.
    void LoadWantedDungeon(bool first, Action callback);
    void OnRefreshWorldMap() { TellTriggersOfChapterList(); }
    void SetScrollNomalizedPosition(float position);

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    /// In place of a chapter's id: the map stays where the player has left it.
    static constexpr std::int32_t NoParticularChapter = -1;

    /// A chapter's row may name an object that shows while it is locked, or with a "!" while it is open.
    void SetBlindChapter(std::int32_t worldID);

    engine::Ref<SetToAllWorldComponents> world;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::CanvasRect> content;
    engine::Ref<engine::GameObject> startEffectRoot;
    engine::BoundEvent<std::int32_t, bool> onSetChapterID; // true for a chapter that the link has asked for
    engine::BoundEvent<std::int32_t> onAskScrollToChapter;
    bool blockStartEffect = false;
    bool m_isBack = false; // the player has seen the map before
    std::int32_t defaultSelectedChapterID = 0;
    std::int32_t m_questChapterID = 0; // where the main quest led when the map was last seen
    std::int32_t initialChapterID = 0;
};

} // namespace game
