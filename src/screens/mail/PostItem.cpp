#include "screens/mail/PostItem.h"

#include "core/text/StringExtension.h"
#include "core/text/TextFunctions.h"
#include "records/medals/MedalData.h"
#include "screens/mail/PostNoticePopup.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/shop/ShopTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(PostItem, NEEDED_FIELD(titleText), NEEDED_FIELD(contentText), NEEDED_FIELD(remainingTimeText),
            FIELD(rewardSlots), NEEDED_FIELD(newMark))
CLASS_TABLE(PostNoticeItem, NEEDED_FIELD(postTypeIcon), FIELD(Shades), FIELD(sprites), METHOD(OnClickOpenNotice))

namespace {

/// Null for a bonus that the shop doesn't know.
std::shared_ptr<BaseItemData> RecordOfAttachment(const PostReward& reward) {
    const auto type = static_cast<TableEnum::ItemType>(reward.aType);
    const auto id = static_cast<std::int32_t>(reward.aID);
    if (type == TableEnum::ItemType::Char) {
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(id);
        return character;
    }
    const auto item = std::make_shared<RewardItemData>();
    if (type != TableEnum::ItemType::Shop_Bonus) {
        item->Set(id, 0, reward.aQty);
        return item;
    }
    const std::shared_ptr<ShopBonusInfo> bonus = Holder<ShopTF>().GetBonusItem(id);
    if (!bonus) return nullptr;
    item->Set(bonus->itemValue, 0, bonus->totalQty());
    return item;
}

/// A mail's message is the key of a text, and then its arguments, each after a ".".
std::string ContentOfMail(std::string_view message) {
    const std::size_t dot = message.find('.');
    if (dot == std::string_view::npos) return message.empty() ? std::string() : StringMng::Get(message);
    std::vector<engine::FormatArgument> arguments;
    for (const std::string_view argument : StringExtension::Split(message.substr(dot + 1), '.'))
        arguments.emplace_back(std::string(argument));
    return SundriesFunc::SafeStringFormat(StringMng::Get(message.substr(0, dot)), arguments);
}

std::string TitleOfMail(const PostData& mail) {
    const std::string titleKey = engine::Format("{0}_TITLE", mail.message.substr(0, mail.message.find('.')));
    if (const std::string* title = StringMng::Instance().FindString(titleKey)) return *title;
    // A player whose name happens to be a key keeps that name.
    const bool isKey = PvPStageTF::CheckIsNPCUser(mail.sendUserNo) && StringMng::Has(mail.sendUserName);
    return isKey ? StringMng::Get(mail.sendUserName) : mail.sendUserName;
}

std::string OnOneLine(std::string_view text) {
    std::string line;
    for (const char letter : text) {
        if (letter == '\n')
            line += "  ";
        else if (letter != '\r')
            line += letter;
    }
    return line;
}

} // namespace

void ShowPostRewards(const PostRewardSlots& slots, const RecordList<PostReward>& rewards) {
    for (std::size_t index = 0; index < slots.size(); ++index) {
        const auto record = index < rewards.size() ? RecordOfAttachment(*rewards[index]) : nullptr;
        Parts::Show(slots[index], record != nullptr);
        if (record) slots[index]->Set(record);
    }
}

bool HasRoomForReward(const PostReward& reward) {
    return InvenTF::CheckInventoryToGetItem(static_cast<TableEnum::ItemType>(reward.aType),
                                            static_cast<std::int32_t>(reward.aID), reward.aQty, true);
}

// A mail

bool PostItem::Set() {
    const std::shared_ptr<PostData> mail = Data();
    if (!mail) return false;
    ShowPostRewards(rewardSlots, mail->items);
    newMark->SetNew(mail->isItemContained());
    Parts::SetPlayersText(contentText, ContentOfMail(mail->message));
    remainingTimeText->SetTargetTime(mail->remainTime);
    Parts::SetPlayersText(titleText, TitleOfMail(*mail));
    return true;
}

// A notice

bool PostNoticeItem::Set() {
    const std::shared_ptr<PostData> notice = Data();
    if (!notice) return false;
    titleText->SetText(notice->title);
    contentText->SetText(OnOneLine(notice->message));
    remainingTimeText->SetTargetTime(notice->remainTime);
    newMark->SetNew(!notice->isAlreadyRead);
    for (const engine::Ref<engine::GameObject>& shade : Shades)
        Parts::Show(shade, notice->isAlreadyRead);
    const auto kind =
        static_cast<std::int32_t>(notice->type) - static_cast<std::int32_t>(TableEnum::PostType::NoticeNormal);
    Parts::SetSprite(postTypeIcon, Parts::Nearest(sprites, kind));
    ShowPostRewards(rewardSlots, notice->items);
    return true;
}

bool PostNoticeItem::IsExpired() const {
    return remainingTimeText->DeltaSeconds() < 1;
}

void PostNoticeItem::OnClickOpenNotice() {
    if (Data() && !IsExpired()) engine::AsyncStepExecutor::Start(PostNoticePopup::OpenMine(Data()));
}

} // namespace game
