/*
 * Shows a player's tier icon with the points beside it, and remembers both numbers so that a long
 * press can explain them in a tooltip. A rank record is reduced to a tier and a score, and the
 * overload for those two does the writing and then reports through onCompleteSet whether an icon
 * was set. The prefab part subscribes to that event when it is created and hands the answer on
 * through its own event. A click leads to the popup where the kind of match is chosen.
 */
#include "ui/parts/common/PVPUserRankingInfo.h"

#include "battle/pvp/AsyncPvPTF.h"
#include "screens/pvp/PVPMatchingUI.h"
#include "screens/stage/map/WorldMapUI.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/PvpRows.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(PVPUserRankingInfo, FIELD(tierIcon), FIELD(tierScoreText), FIELD(onCompleteSet), METHOD(OnLongPress),
            METHOD(OnLongPressCancel), METHOD(OnClickMoveTallyforge))
CLASS_TABLE(PVPUserRankingInfoPrefabParts, FIELD(onSetSuccess))

namespace {

/// 0 without tiers.
std::int32_t LowestTier() {
    // The lowest tier is the one with the least tierUpPoint, not the least key. The list must be
    // tested first, since std::ranges::min may not be given an empty range.
    const auto tiers = GTableMng::Instance().FindItems<THTier>([](const THTier&) { return true; });
    return tiers.empty() ? 0 : std::ranges::min(tiers, {}, &THTier::tierUpPoint)->key;
}

/// The screen that the player sees, if the arena's choice lies right below it.
engine::Ref<ViewController> FindScreenOfArena() {
    const auto stack = UI::Manager::main();
    const auto screen = stack->GetLastView();
    return screen && stack->GetDeepLink().ends_with("/SelectPVPPopup/" + screen->Name()) ? screen : nullptr;
}

} // namespace

void PVPUserRankingInfo::Set(const std::shared_ptr<PVPUserRank>& rankInfo, IfEmpty ifEmpty) {
    if (rankInfo)
        Set(rankInfo->tier, rankInfo->point);
    else
        Set(ifEmpty == IfEmpty::LowestTier ? LowestTier() : 0, 0);
}

void PVPUserRankingInfo::Set(std::int32_t tier, std::int32_t tierScore) {
    Parts::SetText(tierScoreText, std::to_string(tierScore));
    curTierScore = tierScore;
    curTier = tier;
    // Without an icon, or for a tier without a row, listeners are told false, though the score has
    // been written by then.
    onCompleteSet.Call(tierIcon && tierIcon->Set(tier));
}

void PVPUserRankingInfo::OnLongPress(engine::Ref<engine::CanvasRect> rt) {
    const THTier* tier = Parts::RowOf<THTier>(curTier);
    // Tier 0 has no row and so no name to put in the text; nothing opens.
    if (!tier) return;
    ToolTip::Show(rt, StringMng::Get("USERINFO_TROPHY"),
                  StringMng::Instance().GetFormattedString("TROPHYINFO_TOOLTIP", StringMng::Get(tier->name),
                                                           std::to_string(curTierScore)));
}

void PVPUserRankingInfo::OnLongPressCancel() {
    ToolTip::CloseToolTip();
}

void PVPUserRankingInfo::OnClickMoveTallyforge() {
    if (AsyncPvPTF::IsLocked()) return MessageAlarmUI::Refuse("LOCKED_MSG_PVP");
    if (UI::FindViewInFront<SelectPVPPopup>()) return;
    // The screen on top covers the popup that is wanted, so closing it is enough and no second
    // popup is opened.
    if (const auto screen = FindScreenOfArena()) return screen->Close();
    const bool isOnMap = static_cast<bool>(UI::FindViewInFront<WorldMapUI>());
    // With the map in front the popup is named alone; from elsewhere the path names the map first.
    DeepLinkManager::MoveWithDeepLinkAsync(isOnMap ? "SelectPVPPopup" : "WorldMapUI/SelectPVPPopup");
}

bool PVPUserRankingInfoPrefabParts::OnCreateParts() {
    PartsComponent()->onCompleteSet.Add(engine::Callback<bool>::To<&PVPUserRankingInfoPrefabParts::OnSetSuccess>(this));
    return true;
}

bool PVPUserRankingInfoPrefabParts::OnDestroyParts() {
    // Names the same method and object as the Add in OnCreateParts, so that the event no longer
    // calls this part once it is gone.
    PartsComponent()->onCompleteSet.Remove(
        engine::Callback<bool>::To<&PVPUserRankingInfoPrefabParts::OnSetSuccess>(this));
    return true;
}

} // namespace game
