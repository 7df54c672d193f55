#include "screens/season/SeasonQuests.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/scene/SceneObjects.h"
#include "core/time/TimeManager.h"
#include "records/items/ItemData.h"
#include "screens/season/SeasonUI.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SeasonQuests, NEEDED_FIELD(contents), FIELD(closeTooltipValue), METHOD(ClearSelect), METHOD(CloseTooltip))
CLASS_TABLE(SeasonLimitedQuests)
CLASS_TABLE(SeasonWeeklyQuests)
CLASS_TABLE(SeasonDailyQuests)
CLASS_TABLE(SeasonQuestItem, FIELD(background), NEEDED_FIELD(gaugeDescText), FIELD(pointText), FIELD(image),
            FIELD(gauge), FIELD(premiumLock), FIELD(itemParts), METHOD(OnClickTooltip), METHOD(CloseTooltip),
            METHOD(ClearSelect))

// The lists

void SeasonQuests::OnCreate() {
    Base::OnCreate();
    changeFullRankPointIcon = WealthTF::changeFullRankPointIcon;
}

void SeasonQuests::OnDisable() {
    Base::OnDisable();
    ClearSelect();
}

void SeasonQuests::SetItems(Tween tween) {
    const bool hadIcons = std::exchange(changeFullRankPointIcon, WealthTF::changeFullRankPointIcon);
    const bool hadPass = std::exchange(m_hasPremiumPass, Holder<SeasonPassTF>().buyPremiumPass());
    if (!RefreshQuests() && hadIcons == changeFullRankPointIcon && hadPass == m_hasPremiumPass) {
        SetAllPlayed();
        return SetRemainingTime(nextTime);
    }
    const bool wasFilled = !contents->Owner().GetComponentsInChildren<ListItemView>().empty();
    RemoveAllViews();
    Fill(wasFilled ? Tween::No : tween); // cells that are only renewed don't appear again
}

/// All cells of missions are as high as their template, so none is measured.
void SeasonQuests::Fill(Tween tween) {
    nextTime = FarFuture;
    for (const QuestRef& mission : *questList()) {
        mission->showStory = showStory;
        mission->selectCallback = [self = engine::Ref<SeasonQuests>(this)] {
            if (self) self->ClearSelect();
        };
        if (mission->HasRemainingTime() && mission->remainingTime() >= 1)
            nextTime = std::min(nextTime, mission->nextTime());
    }
    SetItems(questList(), ShowItems::Now, tween);
    SetRemainingTime(nextTime);
}

void SeasonQuests::ClearSelect() {
    for (const auto& cell : contents->Owner().GetComponentsInChildren<ListItemView>(engine::Search::WithInactive))
        cell->SetSelected(false);
}

void SeasonQuests::CloseTooltip(engine::Vector2) {
    const float y = contents->Owner().Position().y;
    if (std::abs(y - prevY) < closeTooltipValue) return;
    ToolTipWithUnlock::CloseToolTip();
    ClearSelect();
    prevY = y;
}

QuestListForData& SeasonQuests::questListForData() const {
    return Holder<QuestTF>().seasonDailyQuests;
}

/// The pass opens a second screen of missions over the first.
void SeasonQuests::SetRemainingTime(std::int64_t time) {
    if (const auto screen = SundriesFunc::FindInParents<SeasonUI>(&Owner())) screen->SetRemainingTime(time);
}

QuestListForData& SeasonLimitedQuests::questListForData() const {
    return Holder<QuestTF>().seasonLimitedQuests;
}

void SeasonLimitedQuests::SetRemainingTime(std::int64_t) {
    Base::SetRemainingTime(std::numeric_limits<std::int64_t>::min());
}

QuestListForData& SeasonWeeklyQuests::questListForData() const {
    return Holder<QuestTF>().seasonWeeklyQuests;
}

void SeasonWeeklyQuests::SetRemainingTime(std::int64_t) {
    Base::SetRemainingTime(Holder<QuestTF>().ResetTime());
}

QuestListForData& SeasonDailyQuests::questListForData() const {
    return Holder<QuestTF>().seasonDailyQuests;
}

void SeasonDailyQuests::SetRemainingTime(std::int64_t) {
    Base::SetRemainingTime(TimeManager::Instance()->nextMidnight());
}

// The cell

bool SeasonQuestItem::Set() {
    if (!Base::Set() || !Data()->hasItem()) return false;
    const QuestData& mission = *Data();
    SetBackground(mission);
    reward = Parts::SeasonPointsOf(mission.questID);
    descString = "\n" + StringMng::Get(mission.description()) + "\n\n" + StringMng::Get("SMISSION_KEY_REWARD");

    gaugeDescText->SetTextByTableID("SMISSION_PROGRESS_NUM", {mission.current(), mission.goalComplete()});
    Parts::SetFill(gauge, mission.Progress());
    Parts::SetText(pointText, reward ? std::to_string(reward->Quantity()) : "");
    Parts::SetPicture(image, mission.questListTableItem->sMissionIcon);
    Parts::Show(premiumLock, !QuestExtension::IsPremiumMissionCleared(mission));
    if (Parts::Show(itemParts, reward != nullptr) && reward) itemParts->Set(reward);
    return true;
}

void SeasonQuestItem::SetBackground(const QuestData& mission) {
    using enum TableEnum::QuestType;
    constexpr std::array Kinds = {Limited_Quest, Weekly_Reset_Quest, Daily_Reset_Quest};

    const bool isPremium = mission.questListTableItem->pMission >= 1;
    for (std::size_t index = 0; index < background.size(); ++index)
        Parts::Show(background[index],
                    index < Kinds.size() ? !isPremium && Kinds[index] == mission.questType() : isPremium);
}

void SeasonQuestItem::OnClickTooltip() {
    const QuestRef mission = Data();
    if (!mission || !mission->hasItem()) return;
    if (!tooltipRoot) {
        const engine::Ref<SeasonUI> screen = UI::Manager::GetPlaying<SeasonUI>();
        tooltipRoot = screen && screen->tooltipRoot ? screen->tooltipRoot : GetComponent<engine::CanvasRect>();
    }
    if (!QuestExtension::IsPremiumMissionCleared(*mission)) MessageAlarmUI::Refuse("SMISSION_PREMIUM_ALT");

    ToolTipWithUnlock::Unlock points;
    if (reward) points = {TableEnum::unlockType::GOODS, reward->ItemID(), reward->Quantity()};
    const bool isPremium = mission->questListTableItem->pMission >= 1;
    ToolTipWithUnlock::OpenMine(tooltipRoot, StringMng::Get(mission->title()), descString, points,
                                isPremium ? StringMng::Get("SMISSION_PREMIUM") : "", gaugeDescText->text());
}

void SeasonQuestItem::ClearSelect() {
    if (const QuestRef mission = Data(); mission && mission->selectCallback) mission->selectCallback();
}

void SeasonQuestItem::CloseTooltip() {
    ToolTipWithUnlock::CloseToolTip();
}

} // namespace game
