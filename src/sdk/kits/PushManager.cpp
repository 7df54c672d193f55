#include "sdk/kits/PushManager.h"

namespace game {

// TODO: these bodies wait for the Push kit.
void PushManager::Load() {}
void PushManager::Finalization() {
    Singleton::Finalization();
}
void PushManager::RefreshPushState(bool setGameOption) {}
void PushManager::AllowNoticeAndGamePush(bool allowNoticePush, bool allowGamePush, Answer result) {
    if (result) result(true);
}
bool PushManager::RegistLocalPush(LocalPushType type) {
    return false;
}
void PushManager::ClearLocalPush() {}

} // namespace game
