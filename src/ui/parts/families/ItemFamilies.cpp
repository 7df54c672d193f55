/*
 * Gives the broadcasters of the item families what the buttons of their cells call: tooltips and
 * detail popups. ShowTooltip goes through TooltipAt, which checks the rectangle and the blocks and
 * then asks the virtual GetTooltipTitleAndDesc, so a family supplies its texts without repeating
 * the checks. If a cell keeps a line of a random pick's odds instead of a record of its family,
 * PickNoticeItem finds the item to describe. The medal buttons end in the ShowDetail that takes a
 * record and a view type, and differ just in what they pass to it.
 */
#include "ui/parts/families/ItemFamilies.h"

#include "core/scene/SceneObjects.h"
#include "records/server/ShopRecords.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/making/BlockTooltipByItemType.h"
#include "ui/framework/making/OpenViewController.h"
#include "ui/framework/notices/DetailToolTips.h"
#include "ui/parts/families/CharacterParts.h"
#include "ui/parts/families/ItemParts.h"
#include "ui/parts/families/ItemRules.h"
#include "ui/parts/popups/DetailEquipPopup.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

using engine::Ref;

CLASS_TABLE(SetByBaseItem)
CLASS_TABLE(SetByItem)
CLASS_TABLE(SetByRewardItem)
CLASS_TABLE(SetByMyItem)
CLASS_TABLE(SetByCharacter)
CLASS_TABLE(SetByCollection)
CLASS_TABLE(SetByMedal)
CLASS_TABLE(SetByMyMedal)
CLASS_TABLE(SetByFriendMedal)
CLASS_TABLE(SetByFriendInvenMedal)
CLASS_TABLE(SetByUserMedal)

CLASS_TABLE(BaseItemBroadcaster, METHOD(ShowTooltip), METHOD(CloseTooltip))
CLASS_TABLE(RewardItemBroadcaster, METHOD(ShowTooltipWithUnlock))
CLASS_TABLE(MyItemBroadcaster, METHOD(ShowDetail))
CLASS_TABLE(MedalBroadcaster, OVERLOAD(ShowDetail, void), METHOD(ShowDetailClone), METHOD(ShowStoryDetail),
            METHOD(ShowInGachaDetail), METHOD(ShowOtherDetail))
CLASS_TABLE(FriendInvenMedalBroadcaster, METHOD(ShowDetail))

CLASS_TABLE(SetToAllBaseItemComponents)
CLASS_TABLE(SetToAllItemComponents)
CLASS_TABLE(SetToAllRewardItemComponents)
CLASS_TABLE(SetToAllMyItemComponents)
CLASS_TABLE(SetToAllCharacterComponents)
CLASS_TABLE(SetToAllCollectionComponents)
CLASS_TABLE(SetToAllMedalComponents)
CLASS_TABLE(SetToAllMyMedalComponents)
CLASS_TABLE(SetToAllFriendMedalComponents)
CLASS_TABLE(SetToAllFriendInvenMedalComponents)
CLASS_TABLE(SetToAllUserMedalComponents)

// The overload is the base's own: a pointer to it isn't one to a member of the class that lists it.
#define DO_METHOD ::engine::detail::DescribeMethod<Self, static_cast<void (Base::*)()>(&Base::Do)>("Do")
CLASS_TABLE(DoSomethingByCharacter, DO_METHOD)
CLASS_TABLE(DoSomethingByMedal, DO_METHOD)
CLASS_TABLE(DoSomethingByMyMedal, DO_METHOD)
#undef DO_METHOD

namespace {

using TooltipTexts = BaseItemBroadcaster::TooltipTexts;

std::optional<TooltipTexts> DescribeCharacter(const THCharList* row) {
    // No row gives no texts at all rather than empty ones, so TooltipAt returns none and
    // ShowTooltip opens nothing. DescribeItem keeps the same rule.
    if (!row) return std::nullopt;
    const std::string name = StringMng::Get(row->name);
    return TooltipTexts{name, StringMng::Instance().GetFormattedString("CHAR_DESC_DEFAULT", name)};
}

std::optional<TooltipTexts> DescribeItem(const THItemList* row) {
    if (!row) return std::nullopt;
    TooltipTexts texts{StringMng::Get(row->name), StringMng::Get(row->desc)};
    // There is room for one additional text, and the special skill wins: a stackable item with a
    // conditionSkillId of 1 or more doesn't mention its stack limit.
    if (row->conditionSkillId >= 1)
        texts.addDesc = Parts::SpecialSkillText(*row);
    else if (Parts::IsStackable(row))
        texts.addDesc = Parts::StackLimitText(*row);
    return texts;
}

} // namespace

void BaseItemBroadcaster::ShowTooltip(Ref<engine::CanvasRect> parent) {
    if (const auto texts = TooltipAt(parent)) ToolTip::Show(parent, texts->title, texts->desc);
}

bool BaseItemBroadcaster::EnableTooltip(const engine::GameObject& object) const {
    // The two blocks look in different places: the first asks about the object that the tooltip is
    // to stand beside, the second searches upwards from the broadcaster's own object.
    return !OpenViewController::IsBlocked(object, ToolTip::NAME) && !IsTooltipBlockedByType();
}

bool BaseItemBroadcaster::IsTooltipBlockedByType() const {
    const auto data = Data();
    const auto blocker = SundriesFunc::FindInParents<BlockTooltipByItemType>(&Owner());
    // Without a record, or without a BlockTooltipByItemType above the cell, nothing is blocked by
    // type.
    return data && blocker && blocker->IsBlock(data->ItemType());
}

void BaseItemBroadcaster::CloseTooltip() {
    ToolTip::CloseToolTip();
}

std::optional<TooltipTexts> BaseItemBroadcaster::TooltipAt(const Ref<engine::CanvasRect>& parent) const {
    // The rectangle is tested first because EnableTooltip needs its object.
    if (!parent || !EnableTooltip(parent->Owner())) return std::nullopt;
    return GetTooltipTitleAndDesc();
}

std::shared_ptr<BaseItemData> BaseItemBroadcaster::PickNoticeItem() const {
    // The qualified call asks for the record as the cell keeps it, not as a family's own Data
    // types it. The cast gives null for a record of another class.
    const auto notice = std::dynamic_pointer_cast<RandomPickNoticeInfo>(SetToAllComponentItemDataComponents::Data());
    return notice ? notice->GetItemData() : nullptr;
}

void RewardItemBroadcaster::ShowTooltip(Ref<engine::CanvasRect> parent) {
    // Unlike the base, this passes on addDesc, where DescribeItem puts the special skill or the
    // stack limit.
    if (const auto texts = TooltipAt(parent)) ToolTipItem::OpenMine(parent, texts->title, texts->desc, texts->addDesc);
}

void RewardItemBroadcaster::ShowTooltipWithUnlock(Ref<engine::CanvasRect> parent) {
    const auto data = Data();
    // An item that the record holds needs no unlock hint and gets the ordinary tooltip with all
    // its checks.
    if (BaseItemData::Has(data)) return ShowTooltip(parent);
    // TooltipAt won't do here, since it returns none for missing texts as well as for a block.
    // This tooltip opens even without texts or an unlock rule, with empty defaults in their place.
    if (!parent || OpenViewController::IsBlocked(parent->Owner(), ToolTip::NAME)) return;
    const TooltipTexts texts = GetTooltipTitleAndDesc().value_or(TooltipTexts{});
    const auto unlock = data ? Parts::UnlockRuleOf(*data) : std::nullopt;
    ToolTipWithUnlock::OpenMine(parent, texts.title, texts.desc, unlock.value_or(ToolTipWithUnlock::Unlock{}));
}

std::optional<TooltipTexts> RewardItemBroadcaster::GetTooltipTitleAndDesc() const {
    const auto data = Data();
    // No reward record can mean that the cell shows a line of a random pick, whose item is then
    // described. If that isn't an ItemData either, the null row leads to no tooltip.
    if (!data) {
        const auto item = std::dynamic_pointer_cast<ItemData>(PickNoticeItem());
        return DescribeItem(item ? item->ItemListData() : nullptr);
    }
    // Experience is described by fixed texts with the amount filled in, so its row isn't asked
    // for. Without a reward the amount is 0.
    if (!data->isExp()) return DescribeItem(Parts::Items::ShownRow(data));
    const std::int32_t amount = data->Reward() ? data->Reward()->quantity : 0;
    return TooltipTexts{StringMng::Get("USER_EXP_NAME"),
                        StringMng::Instance().GetFormattedString("USER_EXP_DESC", amount)};
}

void MyItemBroadcaster::ShowDetail() {
    if (const auto data = Data()) StartRoutine(DetailEquipPopup::OpenMine(&Owner(), data));
}

std::optional<TooltipTexts> CharacterBroadcaster::GetTooltipTitleAndDesc() const {
    const auto data = Data();
    // The record isn't tested for null on its own: the rental check further down relies on
    // ShownRow giving no row for a null record.
    if (!Parts::Characters::ShownRow(data)) {
        const auto character = std::dynamic_pointer_cast<CharacterData>(PickNoticeItem());
        return DescribeCharacter(character ? character->CharListItem() : nullptr);
    }
    // A rental shows the general guide texts in place of the character's own name and description.
    if (!data->isRentalItem) return DescribeCharacter(data->CharListItem());
    return TooltipTexts{StringMng::Get("GUIDE_TOOLTIP_RENTAL_TITLE"), StringMng::Get("GUIDE_TOOLTIP_RENTAL_DESC1"),
                        StringMng::Get("GUIDE_TOOLTIP_RENTAL_DESC2")};
}

void MedalBroadcaster::ShowDetailClone() {
    // The static cast relies on Clone keeping the record's class. Without a view type, ShowDetail
    // then chooses one by the id of the copy.
    if (const auto data = Data()) ShowDetail(std::static_pointer_cast<MedalData>(data->Clone()), std::nullopt);
}

void MedalBroadcaster::ShowStoryDetail() {
    ShowDetail(Data(), MedalDetailViewType::Story);
}

void MedalBroadcaster::ShowInGachaDetail() {
    ShowDetail(Data(), MedalDetailViewType::InGacha);
}

void MedalBroadcaster::ShowOtherDetail() {
    ShowDetail(Data(), MedalDetailViewType::Other);
}

bool MedalBroadcaster::ShowDetail(const std::shared_ptr<MedalData>& data, std::optional<MedalDetailViewType> viewType) {
    if (!data) return false;
    // Search finds only live medals, so a medal known just from a record, such as one in a
    // preview, falls to Story. A view type that the caller gives is taken as it is.
    if (!viewType)
        viewType = QZMedal::Search(data->UniqueID()) ? MedalDetailViewType::Mine : MedalDetailViewType::Story;
    // The popup opens in a routine, so the true returned below means that opening has started, not
    // that it is done.
    StartRoutine(MedalDetailPopup::Open(&Owner(), data, *viewType));
    return true;
}

void FriendInvenMedalBroadcaster::ShowDetail() {
    // The qualified name is needed: this class's own ShowDetail hides the base's overloads, so a
    // plain call with two arguments wouldn't compile.
    MedalBroadcaster::ShowDetail(Data(), MedalDetailViewType::FriendInven);
}

} // namespace game
