/// The families of everything that is shown as an item. A broadcaster also serves all families to the left of its own:
///
///     BaseItem - Item - RewardItem - MyItem
///              - Character - Collection
///                          - Medal - MyMedal, FriendMedal, FriendInvenMedal, UserMedal
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "records/medals/Collection.h"
#include "ui/parts/Binding.h"

namespace game {

enum class MedalDetailViewType : std::int32_t;

NAMED_CLASS(SetByBaseItem, SetBy<BaseItemData>)
NAMED_CLASS(SetByItem, SetBy<ItemData>)
NAMED_CLASS(SetByRewardItem, SetBy<RewardItemData>)
NAMED_CLASS(SetByMyItem, SetBy<MyItemData>)
NAMED_CLASS(SetByCharacter, SetBy<CharacterData>)
NAMED_CLASS(SetByCollection, SetBy<CollectionData>)
NAMED_CLASS(SetByMedal, SetBy<MedalData>)
NAMED_CLASS(SetByMyMedal, SetBy<MyMedalData>)
NAMED_CLASS(SetByFriendMedal, SetBy<FriendMedalData>)
NAMED_CLASS(SetByFriendInvenMedal, SetBy<FriendInvenMedalData>)
NAMED_CLASS(SetByUserMedal, SetBy<UserMedalData>)

// The levels, with what each adds for the buttons of its cell.

class BaseItemBroadcaster : public SetToAll<SetByBaseItem> {
    ENGINE_CLASS(BaseItemBroadcaster, SetToAll)

public:
    struct TooltipTexts {
        std::string title = {};
        std::string desc = {};
        std::string addDesc = {};
    };

    /// Beside the rectangle, unless tooltips are blocked there or the record has no texts.
    virtual void ShowTooltip(engine::Ref<engine::CanvasRect> parent);
    virtual bool EnableTooltip(const engine::GameObject& object) const;
    virtual bool IsTooltipBlockedByType() const;
    virtual std::optional<TooltipTexts> GetTooltipTitleAndDesc() const { return TooltipTexts{}; }
    void CloseTooltip();

protected:
    /// None where no tooltip is to open.
    std::optional<TooltipTexts> TooltipAt(const engine::Ref<engine::CanvasRect>& parent) const;
    /// What a line of the odds of a random pick names, if the kept record is one; else null.
    std::shared_ptr<BaseItemData> PickNoticeItem() const;
};

using ItemBroadcaster = SetToAll<SetByItem, BaseItemBroadcaster>;

class RewardItemBroadcaster : public SetToAll<SetByRewardItem, ItemBroadcaster> {
    ENGINE_CLASS(RewardItemBroadcaster, SetToAll)

public:
    void ShowTooltip(engine::Ref<engine::CanvasRect> parent) override;
    /// Like `ShowTooltip`, but tells how to get a part or frame that the player doesn't own.
    void ShowTooltipWithUnlock(engine::Ref<engine::CanvasRect> parent);
    std::optional<TooltipTexts> GetTooltipTitleAndDesc() const override;
};

class MyItemBroadcaster : public SetToAll<SetByMyItem, RewardItemBroadcaster> {
    ENGINE_CLASS(MyItemBroadcaster, SetToAll)

public:
    void ShowDetail();
};

class CharacterBroadcaster : public SetToAll<SetByCharacter, BaseItemBroadcaster> {
public:
    std::optional<TooltipTexts> GetTooltipTitleAndDesc() const override;
};

class MedalBroadcaster : public SetToAll<SetByMedal, CharacterBroadcaster> {
    ENGINE_CLASS(MedalBroadcaster, SetToAll)

public:
    void ShowDetail() { ShowDetail(Data(), std::nullopt); }
    /// Shows a copy, which stays as it is when the cell's record changes.
    void ShowDetailClone();
    void ShowStoryDetail();
    void ShowInGachaDetail();
    void ShowOtherDetail();
    /// Without a view type, a live medal is shown as the player's own and any other by its story.
    bool ShowDetail(const std::shared_ptr<MedalData>& data, std::optional<MedalDetailViewType> viewType);
};

class FriendInvenMedalBroadcaster : public SetToAll<SetByFriendInvenMedal, MedalBroadcaster> {
    ENGINE_CLASS(FriendInvenMedalBroadcaster, SetToAll)

public:
    void ShowDetail();
};

// For cells with a record class of their own.

template <class T>
using SetToAllBaseItemComponentsWithType = ForRecord<T, BaseItemBroadcaster>;
template <class T>
using SetToAllItemComponentsWithType = ForRecord<T, ItemBroadcaster>;
template <class T>
using SetToAllRewardItemComponentsWithType = ForRecord<T, RewardItemBroadcaster>;
template <class T>
using SetToAllMyItemComponentsWithType = ForRecord<T, MyItemBroadcaster>;
template <class T>
using SetToAllCharacterComponentsWithType = ForRecord<T, CharacterBroadcaster>;
template <class T>
using SetToAllCollectionComponentsWithType = ForRecord<T, SetToAll<SetByCollection, CharacterBroadcaster>>;
template <class T>
using SetToAllMedalComponentsWithType = ForRecord<T, MedalBroadcaster>;
template <class T>
using SetToAllMyMedalComponentsWithType = ForRecord<T, SetToAll<SetByMyMedal, MedalBroadcaster>>;
template <class T>
using SetToAllFriendMedalComponentsWithType = ForRecord<T, SetToAll<SetByFriendMedal, MedalBroadcaster>>;
template <class T>
using SetToAllFriendInvenMedalComponentsWithType = ForRecord<T, FriendInvenMedalBroadcaster>;
template <class T>
using SetToAllUserMedalComponentsWithType = ForRecord<T, SetToAll<SetByUserMedal, MedalBroadcaster>>;

// For templates. None derives from another: the one for medals is no broadcaster for the player's own.

NAMED_CLASS(SetToAllBaseItemComponents, SetToAllBaseItemComponentsWithType<BaseItemData>)
NAMED_CLASS(SetToAllItemComponents, SetToAllItemComponentsWithType<ItemData>)
NAMED_CLASS(SetToAllRewardItemComponents, SetToAllRewardItemComponentsWithType<RewardItemData>)
NAMED_CLASS(SetToAllMyItemComponents, SetToAllMyItemComponentsWithType<MyItemData>)
NAMED_CLASS(SetToAllCharacterComponents, SetToAllCharacterComponentsWithType<CharacterData>)
NAMED_CLASS(SetToAllCollectionComponents, SetToAllCollectionComponentsWithType<CollectionData>)
NAMED_CLASS(SetToAllMedalComponents, SetToAllMedalComponentsWithType<MedalData>)
NAMED_CLASS(SetToAllMyMedalComponents, SetToAllMyMedalComponentsWithType<MyMedalData>)
NAMED_CLASS(SetToAllFriendMedalComponents, SetToAllFriendMedalComponentsWithType<FriendMedalData>)
NAMED_CLASS(SetToAllFriendInvenMedalComponents, SetToAllFriendInvenMedalComponentsWithType<FriendInvenMedalData>)
NAMED_CLASS(SetToAllUserMedalComponents, SetToAllUserMedalComponentsWithType<UserMedalData>)

// For the actions of screens.

NAMED_CLASS(DoSomethingByCharacter, DoSomethingBy<SetToAllCharacterComponents>)
NAMED_CLASS(DoSomethingByMedal, DoSomethingBy<SetToAllMedalComponents>)
NAMED_CLASS(DoSomethingByMyMedal, DoSomethingBy<SetToAllMyMedalComponents>)

} // namespace game
