/*
 * Shows one grade of the season's tower and lets the player take its rewards. The tower parts go
 * by the player's progress, which they read from the shared SeasonPassTF when a record is set, so
 * they follow a change only at the next Set. The reward parts look at either the normal or the
 * premium track. The two that can be clicked keep the record from Set until the click, and taking
 * a reward from either ends in TakeReward.
 */
#include "ui/parts/families/SeasonParts.h"

#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "tables/rows/RewardRows.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/popups/MedalDetailPopup.h"
#include "ui/parts/popups/RewardDetailPopup.h"

namespace game {

ENUM_TABLE(SeasonPassTF::ClearState, MEMBER(Lock), MEMBER(Playing), MEMBER(Cleared), MEMBER(Rewarded))
CLASS_TABLE(SetBySeason)
CLASS_TABLE(SetToAllSeasonComponents)

} // namespace game

namespace game::Parts::Seasons {

CLASS_TABLE(SeasonGrade, FIELD(gradeText))
CLASS_TABLE(PointGauge, FIELD(gauge), FIELD(progressText))
CLASS_TABLE(FirstGradeGaugeBotton, FIELD(isShow), FIELD(descText))
CLASS_TABLE(LastGradeGaugeTop)
CLASS_TABLE(TowerBackgroundChanger, FIELD(bg))
CLASS_TABLE(ShowOrHideByClearGrade, FIELD(isShow))
CLASS_TABLE(PremiumLock)
CLASS_TABLE(PointBuyButton, METHOD(OnClickGoToShop))
CLASS_TABLE(SeasonRewardPart, FIELD(isPremiumReward))
CLASS_TABLE(SeasonTowerListReward, FIELD(showHideObject), FIELD(m_Rewards))
CLASS_TABLE_NAMED("Seasons.ShowOrHideByClearState", ShowOrHideByClearState, FIELD(showStates), FIELD(hideStates),
                  FIELD(addObject))
CLASS_TABLE(GetSeasonTowerReward, METHOD(OnClickReceiveReward))
CLASS_TABLE(RewardDetailButton, METHOD(OnClickReward))

namespace {

Ref<SeasonPassTF> Season() {
    return FindHolder<SeasonPassTF>();
}

/// A complete season has none to show.
void ShowProgress(const TextRef& text, bool isWanted) {
    const Ref<SeasonPassTF> season = Season();
    const bool isShown = isWanted && !season->seasonComplete();
    if (isShown) SetTextKey(text, "SPASS_BAR_PROGRESS", {season->currentPoint(), season->nextPoint()});
    Show(text, isShown);
}

void TakeReward(const std::shared_ptr<SeasonGradeData>& grade, SeasonPassTF::Track track) {
    if (grade && grade->gradeData) Season()->GetSeasonPassReward(*grade->gradeData, track);
}

} // namespace

// The tower

void SeasonGrade::Set(RecordRef data) {
    SetText(Own(this, gradeText), std::to_string(data->grade()));
}

void PointGauge::Set(RecordRef data) {
    const Ref<SeasonPassTF> season = Season();
    // At the player's own grade, 30 of 120 points fill a quarter. Without points to reach, the
    // division is skipped and that cell stays empty.
    if (data->grade() == season->userSeasonGrade() && season->nextPoint() > 0)
        SetFill(gauge, static_cast<float>(season->currentPoint()) / static_cast<float>(season->nextPoint()));
    else
        SetFill(gauge, data->grade() < season->userSeasonGrade() ? 1.0f : 0.0f);
    // The text goes by userSeasonGradeView and the fill by userSeasonGrade, so if those differ,
    // the two show progress in different cells.
    ShowProgress(progressText, data->grade() == season->userSeasonGradeView());
}

void FirstGradeGaugeBotton::Set(RecordRef data) {
    const bool isFirst = data->grade() == 1;
    if (isFirst || isShow) Show(this, isFirst && isShow);
    ShowProgress(descText, true);
}

void LastGradeGaugeTop::Set(RecordRef data) {
    // Takes the number of grades for the last grade, which holds while they count up from 1
    // without gaps.
    Show(this, std::cmp_equal(data->grade(), Season()->seasonGradeItemDic().size()));
}

void TowerBackgroundChanger::Set(RecordRef data) {
    // An index outside the list hides every background.
    for (std::size_t index = 0; index < bg.size(); ++index)
        Show(bg[index], std::cmp_equal(index, data->bgIndex));
}

void ShowOrHideByClearGrade::Set(RecordRef data) {
    // For a player at grade 5, grades 1 to 4 count as complete, and 5 itself belongs to the
    // others.
    Show(this, (data->grade() < Season()->userSeasonGrade()) == isShow);
}

void PremiumLock::Set(RecordRef data) {
    Show(this, !Season()->buyPremiumPass());
}

void PointBuyButton::Set(RecordRef data) {
    const Ref<SeasonPassTF> season = Season();
    Show(this, season->buyPremiumPass() && !season->seasonComplete() && data->grade() == season->userSeasonGrade());
}

void PointBuyButton::OnClickGoToShop() {
    StartRoutine(ShopUI::Open(ShopType::Lobby, TableEnum::GoodsCategory::Item));
}

// The rewards

void SeasonTowerListReward::Set(RecordRef data) {
    const THRewardList* reward = data->RewardOf(track());
    for (const ObjectRef& object : showHideObject)
        Show(object, reward != nullptr);
    if (Own(this, m_Rewards)) m_Rewards->Set(reward);
}

void ShowOrHideByClearState::Set(RecordRef data) {
    const SeasonPassTF::ClearState state = data->StateOf(track());
    const bool hides = Contains(hideStates, state) || (!showStates.empty() && !data->RewardOf(track()));
    // With Cleared to show and Rewarded to hide, a reward in the state Playing leaves the objects
    // as an earlier record left them. A state that must hide them has to be listed.
    if (!hides && !Contains(showStates, state)) return;
    Show(this, !hides);
    for (const ObjectRef& object : addObject)
        Show(object, !hides);
}

void GetSeasonTowerReward::Set(RecordRef data) {
    m_seasonData = data;
}

void GetSeasonTowerReward::OnClickReceiveReward() {
    TakeReward(m_seasonData, track());
}

void RewardDetailButton::Set(RecordRef data) {
    m_gradeData = data;
}

void RewardDetailButton::OnClickReward() {
    const THRewardList* reward = m_gradeData ? m_gradeData->RewardOf(track()) : nullptr;
    // A click does nothing before the first record, or when the grade has no reward on this track.
    if (!reward) return;
    Action take;
    // The action holds its own copies of the grade and the track, so it takes the reward that was
    // clicked even if the button gets another record in the meantime.
    if (m_gradeData->StateOf(track()) == SeasonPassTF::ClearState::Cleared)
        take = [grade = m_gradeData, track = track()] { TakeReward(grade, track); };
    Action goToShop;
    if (track() == SeasonPassTF::Track::Premium && !Season()->buyPremiumPass())
        goToShop = [] {
            engine::AsyncStepExecutor::Start(ShopUI::Open(ShopType::Lobby, TableEnum::GoodsCategory::Package));
        };

    // A character has its own popup, and its ID is the reward's value. Either popup gets an empty
    // action for what isn't on offer.
    if (reward->itemType == TableEnum::ItemType::Char) {
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(reward->itemValue);
        MedalDetailPopup::OpenSeasonPassDetail(&Owner(), character, m_gradeData->StateOf(track()), take, goToShop);
        return;
    }
    const auto item = std::make_shared<RewardItemData>();
    item->Set(*reward);
    RewardDetailPopup::OpenAndWaitAsyncOperation(item, RewardDetailPopup::ButtonViewType::SeasonPass, take, goToShop);
}

} // namespace game::Parts::Seasons
