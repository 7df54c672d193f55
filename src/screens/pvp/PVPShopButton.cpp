#include "screens/pvp/PVPShopButton.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

CLASS_TABLE(PVPShopButton, FIELD(newMark), METHOD(OnClickShop))

bool PVPShopButton::IsFirstEnter() {
    return PvPStageTF::IsOpenPVP() && !UserPlayerPrefs::HasKey(PVPShopEnterPrefsKey);
}

void PVPShopButton::SavePVPShopEnter() {
    UserPlayerPrefs::SetInt(PVPShopEnterPrefsKey, 1);
}

void PVPShopButton::OnEnable() {
    if (newMark) newMark->SetNew(IsFirstEnter());
}

} // namespace game
