/// The posters of a chapter's wanted dungeons, one on each page.
#pragma once

#include "records/stages/WantedDungeonData.h"
#include "screens/stage/ChapterScreen.h"

namespace game {

class InteractableOrNotButton;
class PairSpriteIcon;
class SetToAllCharacterComponents;
class SetToAllWantedDungeonComponents;
class TopTitleBarPrefabParts;

class WantedDungeonUI : public ChapterScreen<ViewControllerInMain> {
    ENGINE_CLASS(WantedDungeonUI, ChapterScreen<ViewControllerInMain>)

public:
    static engine::Routine OpenChapter();

    /// Null outside the list.
    std::shared_ptr<WantedDungeonData> selectedWantedDungeon() const;
    /// Stays at its page, or else shows that of the current owner. The list is read again only `manually`, or while it
    /// is empty; without a dungeon the screen closes.
    void RefreshWithManually(bool manually);

    void OnClickPrev() { SetKey(index - 1); }
    void OnClickNext() { SetKey(index + 1); }

    // For triggers.

    /// The player has found a dungeon, and hasn't seen its poster.
    static bool HasOpenNewDungeon();
    /// After a victory that turned up a dungeon, the screen shows that one's poster alone.
    void SetOpenByStageClear(bool ignored) { SetMine(); }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    void SetMine();
    void SetPage();
    void SetKey(std::int32_t page);
    std::int32_t PageOfCurrentOwner() const;

    engine::Ref<TopTitleBarPrefabParts> topTitleBarPrefabParts;
    engine::Ref<SetToAllWantedDungeonComponents> wantedDungeon;
    engine::Ref<SetToAllCharacterComponents> character;
    engine::Ref<InteractableOrNotButton> previousButton;
    engine::Ref<InteractableOrNotButton> nextButton;
    engine::Ref<engine::GameObject> selectMulti;
    engine::AssetRef<engine::GameObject> pagePointTemplate;
    engine::Ref<engine::GameObject> pageRoot;

    std::vector<std::shared_ptr<WantedDungeonData>> wantedDungeons;
    std::int32_t index = -1;
    std::vector<engine::Ref<PairSpriteIcon>> pagePoints;
};

} // namespace game
