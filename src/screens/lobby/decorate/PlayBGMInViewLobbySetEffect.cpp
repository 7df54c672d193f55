#include "screens/lobby/decorate/PlayBGMInViewLobbySetEffect.h"

#include "assets/loader/AssetLoads.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/LobbyRows.h"

namespace game {

ENUM_TABLE(PlayBGMInViewLobbySetEffect::ApplyType, MEMBER(Mine), MEMBER(Friend))
CLASS_TABLE(PlayBGMInViewLobbySetEffect, FIELD(applyType))

namespace {

template <class T>
LobbyDeco DecorationsOf() {
    const engine::Ref<T> holder = FindHolder<T>();
    return holder ? holder->lobbyDeco() : LobbyDeco();
}

/// The music of the set that the lobby is decorated with, as an asset path; empty without a whole set.
std::string PathOfSetMusic(const LobbyDeco& lobbyDeco, int wallID) {
    const GTableMng& tables = GTableMng::Instance();
    const auto* wall = tables.Key2Item<THLobbyDecoTable>(wallID);
    const auto* set = wall ? tables.Value2Item<THBgmDecoTable>("decoGroupID", wall->decoGroupID) : nullptr;
    const bool isWhole = set && LobbyDecoManager::CheckLobbyFullSet(lobbyDeco, wall->decoGroupID);
    return isWhole ? std::string(set->musicRsc) : std::string();
}

engine::Routine PlayLobbyMusic(LobbyDeco lobbyDeco, engine::AssetRef<engine::AudioClip> ownClip) {
    const auto wall = lobbyDeco.find("wall");
    if (wall == lobbyDeco.end()) co_return;
    const std::string path = PathOfSetMusic(lobbyDeco, wall->second);
    if (path.empty()) {
        SoundMng::Instance().PlayBGM(ownClip);
        co_return;
    }
    const auto music = co_await LoadAssetAsyncOperation<engine::AudioClip>::Start(path);
    SoundMng::Instance().PlayBGM(music);
}

} // namespace

void PlayBGMInViewLobbySetEffect::Call(bool first) {
    // Goes on when the view is covered before the music is loaded.
    engine::AsyncStepExecutor::Start(PlayLobbyMusic(
        applyType == ApplyType::Mine ? DecorationsOf<UserInfoTF>() : DecorationsOf<VisitFriendTF>(), Clip()));
}

} // namespace game
