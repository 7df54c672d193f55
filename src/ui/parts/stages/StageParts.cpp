#include "ui/parts/stages/StageParts.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/assets/SpriteAtlas.h"
#include "records/items/WealthType.h"
#include "screens/stage/StageRewardPopup.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/inventory/InvenTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/RuleGetters.h"
#include "tables/rows/StageRuleRows.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/common/QuestIcons.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/OpponentParts.h"
#include "ui/parts/families/QuestParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SetByStage)
CLASS_TABLE(SetToAllStageComponents, METHOD(SetByCurrentStage))

void SetToAllStageComponents::SetByCurrentStage() {
    const auto stage = std::make_shared<StageData>();
    if (stage->Set(StageTF::CurrentStage())) Set(stage);
}

} // namespace game

namespace game::Parts {

ENUM_TABLE(ShowState, MEMBER(Locked), MEMBER(Unlocked))

std::int32_t OwnedAmountOf(std::int32_t itemID) {
    const Ref<QZItem> owned = InvenTF::Items() ? InvenTF::Items()->SearchByItemID(itemID) : nullptr;
    return owned ? owned->qty() : 0;
}

void ShowSpecialRewardsOfArea(const Ref<SpecialRewards>& list, std::int32_t areaID) {
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    ShowSpecialRewards(list, {quests && areaID != 0 ? quests->GetQuestByAreaIDFromMoveDirect(areaID) : nullptr},
                       Tween::Yes);
}

} // namespace game::Parts

namespace game::Parts::Stages {

CLASS_TABLE(StageName, FIELD(m_NameText))
CLASS_TABLE(StageObjectName)
CLASS_TABLE(StageLevel, FIELD(m_LevelBase))
CLASS_TABLE(StageRemainingTime, FIELD(m_LevelBase))
CLASS_TABLE(StageBannerImage, FIELD(m_Image))
CLASS_TABLE(StageMapImage, FIELD(loadAsync))
CLASS_TABLE(StageTypeTitle, FIELD(root), FIELD(titleText), FIELD(titleImage), FIELD(titleImageSpriteAtlas),
            METHOD(OnPointerDownMode), METHOD(OnPointerUpMode))
CLASS_TABLE(RentalStageTitle, FIELD(root), FIELD(rentalMedalItem), METHOD(OnLongPress))
CLASS_TABLE(StageLastBossOpponent, FIELD(m_Opponent))
CLASS_TABLE(IsNewStage, FIELD(m_NewMark))
CLASS_TABLE(SetStageVisited)
CLASS_TABLE(QuestIconsByStage, FIELD(m_QuestIcons))
CLASS_TABLE(SetStageRewards, FIELD(m_Rewards))
CLASS_TABLE(SpecialRewardsByStage, FIELD(m_SpecialRewards))
CLASS_TABLE(ShowStageFever, FIELD(waitForSeconds), FIELD(fever))
CLASS_TABLE(TicketCount, FIELD(pveTicketIcon), FIELD(pvpTicketIcon), FIELD(ticketCountText), FIELD(useOverload),
            FIELD(waitForSeconds))
CLASS_TABLE(MoveToStage, FIELD(stageID), FIELD(m_Button))
CLASS_TABLE(ShowStageRewardPopup, METHOD(ShowPopup))
CLASS_TABLE(TutorialButtonByArea, FIELD(targetType), FIELD(areaID), METHOD(ShowTutorialPopup))
CLASS_TABLE(StageOverloadButton, FIELD(button), FIELD(amountText), FIELD(item), FIELD(check), FIELD(parentOfToolTip),
            FIELD(showWhenToggleOn), FIELD(hideWhenToggleOn), METHOD(OnClickToggle), METHOD(OnButtonDown),
            METHOD(OnButtonUp))
CLASS_TABLE(StageShowOrHideByLockState, FIELD(showWhenAndHideElse))
CLASS_TABLE(StageShowOrHideSimple, FIELD(defaultActive), FIELD(showStageTypes), FIELD(hideStageTypes))
CLASS_TABLE(StageShowOrHideByStageType, FIELD(showByStageTypes), FIELD(hideByStageTypes))
CLASS_TABLE(StageShowOrHideByStageTypeForReplayMode, FIELD(m_ShowWhenReplayMode))
CLASS_TABLE(StageShowOrHideByStageVersusType, FIELD(m_ShowByStageVersusTypes))
CLASS_TABLE(StageShowOrHideByStageVersusTypeForReplayMode, FIELD(m_ShowWhenReplayMode))
CLASS_TABLE(StageShowOrHideOverload)
CLASS_TABLE(StageShowOrHideStageLevel)

namespace {

using TableEnum::StageType;

/// Null for no record, and for one without a row.
const THStageList* StageRowOf(const std::shared_ptr<StageData>& data) {
    return data && data->hasItem() ? data->stageListTableItem : nullptr;
}

StageType StageTypeOf(const std::shared_ptr<StageData>& data) {
    const THStageList* row = StageRowOf(data);
    return row ? row->stageType : StageType::None;
}

bool IsReplayMode() {
    const Ref<ReplayControlTF> replay = FindHolder<ReplayControlTF>();
    return replay && replay->doUpdate;
}

} // namespace

// Texts and pictures

void StageName::Set(RecordRef data) {
    SetTextKey(Own(this, m_NameText), data->hasItem() ? data->stageListTableItem->name : "");
}

void StageObjectName::Set(RecordRef data) {
    Owner().SetName(data->GetStringID());
}

void StageLevel::Set(RecordRef data) {
    if (data->hasItem() && Own(this, m_LevelBase)) m_LevelBase->Set(data->stageListTableItem->level);
}

void StageRemainingTime::Set(RecordRef data) {
    if (data->hasItem() && Own(this, m_LevelBase)) m_LevelBase->SetTargetTime(data->endTime);
}

void StageBannerImage::Set(RecordRef data) {
    if (data->hasItem()) SetPicture(Own(this, m_Image), data->stageListTableItem->bannerImg);
}

void StageMapImage::Set(RecordRef data) {
    const auto loader = GetComponent<LoadTextureAsyncImage>();
    if (!data->hasItem() || !loader) return;
    loader->LoadAndSetPortrait(SundriesFunc::GetAssetPath(data->stageListTableItem->bgImage, ".png"),
                               loadAsync ? LoadAsyncImage::Load::OverFrames : LoadAsyncImage::Load::AtOnce);
}

std::string StageTypeTitle::KeyOf(std::string_view trainPrefix, std::string_view suffix) const {
    const StageType type = StageTypeOf(m_stageData);
    if (type == StageType::Train) return std::string(trainPrefix) + std::to_string(m_stageData->areaID);
    return "READY_STAGE_" + engine::ToUpper(engine::EnumText(type)) + std::string(suffix);
}

void StageTypeTitle::Set(RecordRef data) {
    m_stageData = data;
    if (const std::string key = KeyOf("TRAIN_NAME_", "_TITLE"); StringMng::Has(key)) SetTextKey(titleText, key);
    const std::string iconName = "icon_n01_" + engine::ToLower(engine::EnumText(StageTypeOf(data)));
    const bool hasIcon = titleImageSpriteAtlas && SetSprite(titleImage, titleImageSpriteAtlas->GetSprite(iconName));
    if (hasIcon) titleImage->SetNativeSize();
    Show(root, hasIcon);
}

void StageTypeTitle::OnPointerDownMode(Ref<engine::CanvasRect> target) {
    if (!StageRowOf(m_stageData)) return;
    const std::string title = KeyOf("TRAIN_NAME_", "_TITLE");
    const std::string description = KeyOf("TRAIN_DESC_", "_INFO");
    if (!StringMng::Has(description)) return;
    ToolTip::Show(target, StringMng::Has(title) ? StringMng::Get(title) : "", StringMng::Get(description),
                  engine::Vector2{0.5f, 1.0f});
}

void StageTypeTitle::OnPointerUpMode() {
    ToolTip::CloseToolTip();
}

void RentalStageTitle::Set(RecordRef data) {
    const bool lends = data->hasItem() && data->stageListTableItem->keyUnit > 0 && data->isStandAlone();
    if (lends && rentalMedalItem) {
        const auto medal = std::make_shared<MedalData>();
        medal->Set(data->stageListTableItem->keyUnit, 1, 0, 0);
        medal->isRentalItem = true;
        rentalMedalItem->Set(medal);
    }
    Show(root, lends);
}

void StageLastBossOpponent::Set(RecordRef data) {
    if (!data->hasItem() || !Own(this, m_Opponent)) return;
    const auto mobs = GTableMng::Instance().Value2Items<THStageBalance>("stageID", data->stageID);
    const auto boss = std::ranges::find(mobs, TableEnum::mobType::lastBoss, &THStageBalance::type);
    if (boss == mobs.end()) return;
    const auto opponent = std::make_shared<OpponentData>();
    opponent->Set(*boss);
    m_Opponent->Set(opponent);
}

// Marks, quests and rewards

void IsNewStage::Set(RecordRef data) {
    if (!Own(this, m_NewMark)) return Show(this, false);
    m_NewMark->SetNew(data->hasItem() && StageTF::IsNewStage(data->stageID));
}

void SetStageVisited::Set(RecordRef data) {
    if (!data->hasItem() || !StageTF::IsNewStage(data->stageID)) return;
    StageTF::SetNewStateOfStage(data->stageID, NewState::Old);
    NewMarkEventManager::Dispatch();
}

void QuestIconsByStage::Set(RecordRef data) {
    if (!Own(this, m_QuestIcons)) return;
    if (!data->hasItem()) return m_QuestIcons->HideAllQuestIcons();
    m_QuestIcons->SetIconByAreaID(data->areaID);
}

void SetStageRewards::Set(RecordRef data) {
    if (Own(this, m_Rewards)) m_Rewards->SetItems(data->stageID);
}

void SpecialRewardsByStage::Set(RecordRef data) {
    ShowSpecialRewardsOfArea(Own(this, m_SpecialRewards), data->hasItem() ? data->areaID : 0);
}

// What follows the clock

void ShowStageFever::Set(RecordRef data) {
    m_stageData = data;
    Restart();
}

void ShowStageFever::Restart() {
    if (!m_stageData) return;
    m_check.Restart(this, waitForSeconds > 0.0f ? std::optional(waitForSeconds) : std::nullopt, [this] { Check(); });
}

void ShowStageFever::Check() {
    if (!Own(this, fever)) return;
    const Ref<EventTF> events = FindHolder<EventTF>();
    if (!events || !m_stageData->hasItem()) return fever->RemoveFeverEvents();
    fever->SetFeverEvents(events->GetDoingStageEventList(m_stageData->stageID));
}

void TicketCount::Set(RecordRef data) {
    m_stageData = data;
    Restart();
}

void TicketCount::Restart() {
    if (m_stageData) m_check.Restart(this, waitForSeconds, [this] { Check(); });
}

void TicketCount::Check() {
    const THStageList* row = StageRowOf(m_stageData);
    const std::int32_t cost = row ? StageTF::GetTicketCount(row, useOverload) : 0;
    Show(pveTicketIcon, cost > 0 && StageTF::IsPVE(row->stageType));
    Show(pvpTicketIcon, cost > 0 && StageTF::IsPVP(row->stageType));
    SetText(ticketCountText, cost > 0 ? "-" + std::to_string(cost) : "");
}

// Buttons

void MoveToStage::OnCreate() {
    Base::OnCreate();
    if (Own(this, m_Button)) m_Button->Clicked().Add(engine::Callback<>::To<&MoveToStage::OnClick>(this));
}

void MoveToStage::OnDestroy() {
    if (m_Button) m_Button->Clicked().Remove(engine::Callback<>::To<&MoveToStage::OnClick>(this));
    Base::OnDestroy();
}

void MoveToStage::Set(RecordRef data) {
    stageID = data->hasItem() ? data->stageID : StageData::NO_ID;
}

void MoveToStage::OnClick() {
    const Ref<StageTF> stages = FindHolder<StageTF>();
    if (stages && stageID != StageData::NO_ID) stages->MoveToStage(stageID, 0);
}

void ShowStageRewardPopup::Set(RecordRef data) {
    m_stageData = data;
}

void ShowStageRewardPopup::ShowPopup() {
    StartRoutine(StageRewardPopup::OpenMine(m_stageData));
}

void TutorialButtonByArea::Set(RecordRef data) {
    const bool hasTutorial = data->hasItem() && TutorialManager::HasPages(targetType, data->areaID);
    if (hasTutorial) areaID = data->areaID;
    Show(this, hasTutorial);
}

void TutorialButtonByArea::ShowTutorialPopup() {
    TutorialManager::ShowTutorialPopup(targetType, areaID, TutorialManager::ShowSeen::Yes);
}

void StageOverloadButton::Set(RecordRef data) {
    const THStageList* row = StageRowOf(data);
    m_remainingAmount = row ? OwnedAmountOf(row->overloadItemID) : 0;
    if (m_remainingAmount == 0) m_isToggleOn = false; // it could not be switched off any more
    const auto cell =
        item ? item->GetComponentInChildren<SetToAllRewardItemComponents>(engine::Search::WithInactive) : nullptr;
    if (row && cell) {
        const auto one = std::make_shared<RewardItemData>();
        one->Set(row->overloadItemID, 0, 1);
        cell->Set(one);
    }
    Refresh();
}

void StageOverloadButton::Refresh() {
    if (button) button->SetInteractable(m_remainingAmount != 0);
    if (amountText) amountText->SetTextByFormat({m_remainingAmount - (m_isToggleOn ? 1 : 0)});
    Show(check, m_isToggleOn);
    for (const ObjectRef& object : showWhenToggleOn)
        Show(object, m_isToggleOn);
    for (const ObjectRef& object : hideWhenToggleOn)
        Show(object, !m_isToggleOn);
}

void StageOverloadButton::OnClickToggle() {
    if (m_remainingAmount == 0) return MessageAlarmUI::Refuse("OVERLOAD_CHECK_BLANK_MSG");
    m_isToggleOn = !m_isToggleOn;
    Refresh();
}

void StageOverloadButton::OnButtonDown() {
    ToolTip::Show(parentOfToolTip, StringMng::Get("OVERLOAD_NAME"), StringMng::Get("OVERLOAD_TOOLTIP"));
}

void StageOverloadButton::OnButtonUp() {
    ToolTip::CloseToolTip();
}

// What shows or hides its own object

void StageShowOrHideByLockState::Set(RecordRef data) {
    const Ref<StageTF> stages = FindHolder<StageTF>();
    const bool isUnlocked = data->hasItem() && stages && stages->IsAreaUnlocked(data->areaID);
    Show(this, isUnlocked == (showWhenAndHideElse == ShowState::Unlocked));
}

void StageShowOrHideSimple::Set(RecordRef data) {
    const StageType type = StageTypeOf(data);
    Show(this, !Contains(hideStageTypes, type) && (defaultActive || Contains(showStageTypes, type)));
}

void StageShowOrHideByStageType::Set(RecordRef data) {
    const auto fits = [&](StageType defined) { return StageData::IsValidStageType(defined, StageTypeOf(data)); };
    Show(this, data->hasItem() && std::ranges::any_of(showByStageTypes, fits) &&
                   std::ranges::none_of(hideByStageTypes, fits));
}

void StageShowOrHideByStageTypeForReplayMode::Set(RecordRef data) {
    if (IsReplayMode() != m_ShowWhenReplayMode) return Show(this, false);
    Base::Set(data);
    SetEnabled(false);
}

void StageShowOrHideByStageVersusType::Set(RecordRef data) {
    Show(this, data->hasItem() &&
                   Contains(m_ShowByStageVersusTypes, THStageDeckSaveGetter::GetVersusType(StageTypeOf(data))));
}

void StageShowOrHideByStageVersusTypeForReplayMode::Set(RecordRef data) {
    if (IsReplayMode() != m_ShowWhenReplayMode) return Show(this, false);
    Base::Set(data);
    SetEnabled(false);
}

void StageShowOrHideOverload::Set(RecordRef data) {
    Show(this, data->hasItem() && data->stageListTableItem->overloadItemID != 0);
}

void StageShowOrHideStageLevel::Set(RecordRef data) {
    Show(this,
         data->hasItem() && static_cast<WealthType>(data->stageListTableItem->requireTicketType) == WealthType::Energy);
}

} // namespace game::Parts::Stages
