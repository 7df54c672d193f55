#include "ui/parts/stages/WantedDungeonParts.h"

#include "core/util/GameConfig.h"
#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/SpecialModeRows.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/QuestParts.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SetByWantedDungeon)
CLASS_TABLE(SetToAllWantedDungeonComponents)

} // namespace game

namespace game::Parts::WantedDungeons {

CLASS_TABLE(WantedDungeonText)
CLASS_TABLE(WantedDungeonName)
CLASS_TABLE(WantedDungeonDescription)
CLASS_TABLE(WantedDungeonDifficultyText)
CLASS_TABLE(WantedDungeonDifficulty, FIELD(difficulties))
CLASS_TABLE(WantedDungeonBigPortrait)
CLASS_TABLE(WantedDungeonMemberCount)
CLASS_TABLE(WantedDungeonRemainingTime)
CLASS_TABLE(WantedDungeonRewards, FIELD(m_rewards))
CLASS_TABLE(IsJoinedWantedDungeon, FIELD(target))
CLASS_TABLE(IsNewWantedDungeon, FIELD(m_NewMark))
CLASS_TABLE(WantedDungeonExchangeMark, FIELD(itemParts), FIELD(itemCountText))
CLASS_TABLE(WantedDungeonFriendInfo, FIELD(thumbnail), FIELD(friendLevel), FIELD(friendName), FIELD(hideIfMine))
CLASS_TABLE(WantedDungeonEnterStageButton, METHOD(OnClickEnterStage))

namespace {

/// An empty row for a record without rows.
const THWantedGroup& GroupOf(const WantedDungeonData& dungeon) {
    static const THWantedGroup none;
    return dungeon.hasItem() ? *dungeon.wantedGroupTableItem : none;
}

} // namespace

void WantedDungeonText::ShowKey(std::string_view key) {
    const TextRef text = GetComponent<LocalizeText>();
    if (!text) return;
    if (!m_firstTextID) m_firstTextID = text->TextId();
    if (m_firstTextID->empty())
        SetTextKey(text, key);
    else
        SetTextKey(text, *m_firstTextID, {key.empty() ? std::string() : StringMng::Get(key)});
}

void WantedDungeonName::Set(RecordRef data) {
    ShowKey(GroupOf(*data).name);
}

void WantedDungeonDescription::Set(RecordRef data) {
    ShowKey(GroupOf(*data).desc);
}

void WantedDungeonDifficultyText::Set(RecordRef data) {
    ShowKey("WEEKLY_LEVEL_" + std::to_string(data->hasItem() ? static_cast<std::int32_t>(GroupOf(*data).mode) : 1));
}

void WantedDungeonDifficulty::Set(RecordRef data) {
    auto left = static_cast<std::int32_t>(GroupOf(*data).mode);
    for (const ObjectRef& mark : difficulties)
        Show(mark, left-- > 0);
}

void WantedDungeonBigPortrait::Set(RecordRef data) {
    if (const auto portrait = GetComponent<BigPortrait>()) portrait->SetPortraitPath(GroupOf(*data).portraitMaterial);
}

void WantedDungeonMemberCount::Set(RecordRef data) {
    SetTextKey(GetComponent<LocalizeText>(), "WANTED_GUEST",
               {data->hasItem() ? data->wantedStageInfo->cur : 0, SundriesFunc::GetGameConfigInt("WANTED_GUEST_MAX")});
}

void WantedDungeonRemainingTime::Set(RecordRef data) {
    Show(this, data->hasItem());
    const auto text = GetComponent<RemainingTimeText>();
    if (text && data->hasItem()) text->SetTargetTime(data->wantedStageInfo->TTL);
}

void WantedDungeonRewards::Set(RecordRef data) {
    if (Own(this, m_rewards)) m_rewards->Set(TableEnum::rewardType::REWARD_STAGE, GroupOf(*data).stageID, 0);
}

void IsJoinedWantedDungeon::Set(RecordRef data) {
    Show(target, data->hasItem() && data->isJoinedStage());
}

void IsNewWantedDungeon::Set(RecordRef data) {
    ShowAsNew(this, m_NewMark, data->hasItem() && data->isNew());
}

void WantedDungeonExchangeMark::Set(RecordRef data) {
    const auto isOfBoss = [&](const THWantedItem& row) { return row.charID == GroupOf(*data).charID; };
    const THWantedItem* price = data->hasItem() ? GTableMng::Instance().FindItem<THWantedItem>(isOfBoss) : nullptr;
    Show(this, price != nullptr);
    if (!price) return;
    if (itemParts) {
        const auto mark = std::make_shared<RewardItemData>();
        mark->Set(price->itemID, 0, 0);
        itemParts->Set(mark);
    }
    const std::int32_t owned = OwnedAmountOf(price->itemID);
    const std::string count = std::to_string(owned);
    SetText(itemCountText,
            (owned < price->qty ? "<color=#ff0000>" + count + "</color>" : count) + "/" + std::to_string(price->qty));
}

void WantedDungeonFriendInfo::Set(RecordRef data) {
    const bool isShown = data->hasItem() && !(hideIfMine && data->isMine());
    Show(this, isShown);
    if (!isShown) return;
    if (const auto picture = thumbnail ? thumbnail->PartsComponent() : nullptr)
        picture->Set(data->userPartsData, data->thumbnailFrameID, ThumbnailTF::Quality::Low);
    SetPlayersText(friendName, data->wantedStageInfo->nick.Get());
    SetTextKey(friendLevel, "LEVEL_MARK", {data->wantedStageInfo->ownerLevel});
}

void WantedDungeonEnterStageButton::Set(RecordRef data) {
    m_wantedDungeonData = data;
}

void WantedDungeonEnterStageButton::OnClickEnterStage() {
    const std::shared_ptr<WantedDungeonData> dungeon = m_wantedDungeonData; // the night may give the cell another
    if (!dungeon || !dungeon->CheckOpenTime(true) || !dungeon->CheckGuestCount(true)) return;
    if (!StageTF::IsWorldNight() && !StageTF::SetWorldType(TableEnum::WorldMode::Night)) return;
    if (const Ref<StageTF> stages = FindHolder<StageTF>())
        stages->MoveToStage(GroupOf(*dungeon).stageID, dungeon->wantedStageInfo->userNo);
}

} // namespace game::Parts::WantedDungeons
