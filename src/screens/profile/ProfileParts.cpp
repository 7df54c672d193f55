#include "screens/profile/ProfileParts.h"

#include "net/packets/ProfilePackets.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(UserTagUI, FIELD(userTag), METHOD(CopyToClipboard))
CLASS_TABLE(OnChangeUserRepresentativeMedal, FIELD(onChangeUserRepresentativeMedal),
            FIELD(onFailedChangeUserRepresentativeMedal), METHOD(OnReceive),
            PROTOCOL_METHOD("ChangeUserRepresentativeMedal", Last))

void UserTagUI::OnFirstFrame() {
    if (const auto user = FindHolder<UserInfoTF>()) Parts::SetText(Parts::Own(this, userTag), user->userTag());
}

void UserTagUI::CopyToClipboard() {
    Plugins::utility().SetClipboardText(Holder<UserInfoTF>().userTag());
    MessageAlarmUI::ShowAlarm("USERINFO_USERTAG_COPY");
}

void OnChangeUserRepresentativeMedal::OnReceive(const ChangeUserRepresentativeMedalResponse& response) {
    if (response.IsFail()) return onFailedChangeUserRepresentativeMedal.Call();
    onChangeUserRepresentativeMedal.Call(response.medalNo == 0 ? unique::id::zero
                                                               : unique::id(UserInfoTF::usn, response.medalNo));
}

} // namespace game
