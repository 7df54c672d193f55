/// What the two sections of the collection book share: their pages, the arrows between them, and the page number.
#pragma once

#include "core/ComponentEx.h"
#include "records/medals/Collection.h"
#include "state/inventory/DictionaryTF.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
} // namespace engine

namespace game {

class LocalizeText;

class CollectionUIBase : public ComponentEx {
    ENGINE_CLASS(CollectionUIBase, ComponentEx)

public:
    /// What the id names at which a section is opened.
    enum class DirectType : std::int32_t { None = 0, Page = 1, Medal = 2 };
    using Records = std::vector<std::shared_ptr<CollectionData>>;
    static constexpr std::int32_t NoEntry = -1;

    virtual CollectionType collectionType() const = 0;
    /// Without a target the section stays on its page and entry; with one that it lacks, it goes to the first.
    virtual void Set(DirectType directType, std::int32_t directID);
    /// The page's entries aren't new any more once it has been shown.
    virtual void SetPage(std::int32_t pageIndex, std::int32_t collectionIndex);
    virtual void SetUI(std::int32_t pageIndex, std::int32_t collectionIndex);

    /// Builds the records of all pages anew.
    void RefreshData();
    /// Empty without such a page.
    Records GetDataList(std::int32_t pageID) const;
    void PlayPageAnimation();

    /// 0 while there is no page.
    std::int32_t curGroupID() const;
    DictionaryTF::PageRef curCollectionGroup() const { return PageAt(curPageIndex); }
    std::int32_t totalPageCount() const { return static_cast<std::int32_t>(pageIDList.size()); }

    // For the template.

    void OnClickLeft();
    void OnClickRight();

protected:
    /// The place on the page of the entry that the player has chosen; NoEntry when that is on another page.
    virtual std::int32_t ChosenEntry() const { return 0; }
    /// Null outside the section.
    DictionaryTF::PageRef PageAt(std::int32_t pageIndex) const;
    void TurnTo(std::int32_t pageIndex);
    /// Shows the page again, as the book has it now.
    void RefreshPage();

private:
    /// The places of the page and of the entry on it.
    std::pair<std::int32_t, std::int32_t> InitIndex(DirectType directType, std::int32_t directID) const;
    bool HasNewMark(std::int32_t firstIndex, std::int32_t endIndex) const;

    engine::Ref<LocalizeText> pageNumber;
    engine::Ref<engine::GameObject> leftArrow;
    engine::Ref<engine::GameObject> rightArrow;
    engine::Ref<engine::GameObject> leftArrowNewMark;
    engine::Ref<engine::GameObject> rightArrowNewMark;
    engine::Ref<engine::ClipPlayer> pageAnimation;
    engine::AssetRef<engine::AnimationClip> animationClip;

    std::unordered_map<std::int32_t, Records> collectionDic;
    std::vector<std::int32_t> pageIDList;
    std::int32_t curPageIndex = 0;
};

/// Plays the clip from its beginning. Either may be absent.
void PlayClipAnew(const engine::Ref<engine::ClipPlayer>& player, const engine::Ref<engine::AnimationClip>& clip);

} // namespace game
