#include "battle/flow/BattleStart.h"

#include "battle/pvp/RelayControlTF.h"
#include "net/http/SessionManager.h"
#include "state/Holder.h"
#include "ui/framework/manager/SceneLoader.h"

namespace game {

namespace {

/// Lives as long as a request that is to be answered. One that is dropped at a reset lets go of it, too.
std::weak_ptr<void> s_battleRequest;

} // namespace

void BattleStart::Request(const HttpRequestPacket& request, std::function<void(bool succeeded)> callback) {
    const auto held = std::make_shared<std::function<void(bool succeeded)>>(std::move(callback));
    s_battleRequest = held;
    SessionManager::Instance().RequestHttpPost(request, [held](bool succeeded) {
        if (*held) (*held)(succeeded);
    });
    // Before the server hears of the battle: it takes no result of a stage whose player has a match.
    GiveUpLiveMatch();
}

void BattleStart::GiveUpLiveMatch() {
    const auto relay = FindHolder<RelayControlTF>();
    if (relay && !relay->doUpdate) relay->DisconnectIfNotNone(); // one that is fought ends with its scene
}

bool BattleStart::IsUnderWay() {
    return !s_battleRequest.expired() || UI::SceneLoader::IsOnTheWayTo("BattleScene");
}

} // namespace game
