/*
 * Fills the top bar from UserInfoTF and PvPStageTF. Set runs on the first frame and again on later
 * ones, so it compares the picture's frame and the level with what it last wrote and leaves
 * unchanged ones alone. The picture and the ranking trophy are set in OnEnable instead, and
 * TopUIPrefabParts applies its switches for the currencies at creation.
 */
#include "ui/parts/wealth/TopUI.h"

#include "core/scene/SceneObjects.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/parts/common/PVPUserRankingInfo.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

// The needed fields are those that OnEnable and Set use without a null check.
CLASS_TABLE(TopUI, FIELD(staminaRoot), FIELD(pvpBatteryRoot), FIELD(goldRoot), FIELD(cashRoot),
            NEEDED_FIELD(userNameText), NEEDED_FIELD(levelText), NEEDED_FIELD(userRoot), NEEDED_FIELD(userThumbnail),
            FIELD(pvpRoot), FIELD(pvpTierTrophy))
CLASS_TABLE(TopUIPrefabParts, FIELD(showEnergy), FIELD(showPVPBattery), FIELD(showGold), FIELD(showCash))

void TopUI::OnEnable() {
    if (const auto thumbnail = userThumbnail->PartsComponent()) thumbnail->SetMine(ThumbnailTF::Quality::Low);
    const engine::Ref<PvPStageTF> pvp = FindHolder<PvPStageTF>();
    SundriesFunc::SetActive(pvpRoot, pvp && pvp->myRankInfo());
    if (!pvp || !pvp->myRankInfo() || !pvpTierTrophy) return;
    if (const auto trophy = pvpTierTrophy->PartsComponent()) trophy->Set(pvp->myRankInfo());
}

void TopUI::Set(Animate animate) {
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!user) return;
    Parts::SetPlayersText(userNameText, user->userName());
    if (std::exchange(m_shownFrameID, user->userThumbnailFrameID()) != user->userThumbnailFrameID())
        if (const auto thumbnail = userThumbnail->PartsComponent()) thumbnail->SetThumbnailFrame(m_shownFrameID);
    // m_storeLevel starts at the lowest int32, so the first level read is written.
    if (std::exchange(m_storeLevel, user->level()) != user->level()) levelText->SetTextByFormat({m_storeLevel});
    // Experience is a running total, so the level's start is taken off both numbers: 150 between
    // 100 and 300 shows as 50 of 200, a quarter of the gauge.
    userRoot->UpdateValue(user->experience() - user->prevExperience(), user->nextExperience() - user->prevExperience(),
                          0, animate, Forcibly::No);
}

void TopUI::ShowEnergy(bool shows) {
    SundriesFunc::SetActive(staminaRoot, shows);
}

void TopUI::ShowPVPBattery(bool shows) {
    SundriesFunc::SetActive(pvpBatteryRoot, shows);
}

void TopUI::ShowGold(bool shows) {
    SundriesFunc::SetActive(goldRoot, shows);
}

void TopUI::ShowCash(bool shows) {
    SundriesFunc::SetActive(cashRoot, shows);
}

bool TopUIPrefabParts::OnCreateParts() {
    TopUI& bar = *PartsComponent();
    bar.ShowEnergy(showEnergy);
    bar.ShowPVPBattery(showPVPBattery);
    bar.ShowGold(showGold);
    bar.ShowCash(showCash);
    return true;
}

} // namespace game
