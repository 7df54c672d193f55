#include "state/UserInfoTF.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "net/packets/AccountPackets.h"

#include <algorithm>

namespace game {

CLASS_TABLE(UserInfoTF, METHOD(OnRecvPreLogin), PROTOCOL_METHOD("PreLogin", First), METHOD(OnRecvLogin),
            PROTOCOL_METHOD("Login", Last))

void UserInfoTF::OnCreate() {
    ListeningComponent::OnCreate();
    preLogin = false;
}

std::shared_ptr<UserSlot> UserInfoTF::GetUserSlot(int slot) const {
    const auto found = std::ranges::find(m_userSlots, slot, &UserSlot::slot);
    return found == m_userSlots.end() ? nullptr : *found;
}

void UserInfoTF::ResetAccount() {
    usn = 0;
    login = false;
    m_dk4a.clear();
    m_userSlots = {};
}

void UserInfoTF::OnRecvPreLogin(const PreLoginResponse& response) {
    if (response.IsFail()) return;
    m_userTag = response.userTag;
    usn = response.userNo;
    login = false;
    preLogin = true;
    UserPlayerPrefs::Load(m_userTag);
}

void UserInfoTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsFail() || !response.accountInfo) return;
    login = true;
    m_level = response.accountInfo->level;
    m_userName = response.accountInfo->nick.Get();
    // TODO: the rest of the profile: experience, avatar, frame, likes and the lobby's decoration.
}

} // namespace game
