#include "ui/components/lifecycle/MusicComponents.h"

#include "assets/loader/AssetLoads.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/LobbyRows.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(PlayBGM, FIELD(audioClip))
CLASS_TABLE(PlayBGMInView, FIELD(audioClip))
CLASS_TABLE(PlayBGMInViewAfterCloseOtherView, FIELD(otherViewSceneObjects))
CLASS_TABLE(PlayBGMInViewDayAndNight, FIELD(audioClipWhenNight), METHOD(Call))
ENUM_TABLE(PlayBGMInViewLobbySetEffect::ApplyType, MEMBER(Mine), MEMBER(Friend))
CLASS_TABLE(PlayBGMInViewLobbySetEffect, FIELD(applyType))
CLASS_TABLE(StopBGMInView)

void PlayBGM::OnFirstFrame() {
    SoundMng::Instance().PlayBGM(audioClip);
}

void PlayBGMInView::Call(bool first) {
    SoundMng::Instance().PlayBGM(audioClip);
}

void PlayBGMInViewAfterCloseOtherView::Call(bool first) {
    StartRoutine(WaitAndPlay());
}

engine::Routine PlayBGMInViewAfterCloseOtherView::WaitAndPlay() {
    std::vector<const engine::ClassTable*> viewClasses; // the objects may go meanwhile
    for (const engine::Ref<engine::GameObject>& object : otherViewSceneObjects)
        if (const engine::Ref<View> view = object ? object->GetComponent<View>() : nullptr)
            viewClasses.push_back(&view->GetClass());
    for (const engine::ClassTable* viewClass : viewClasses)
        while (UI::Manager::IsPlaying(*viewClass))
            co_await engine::EndOfFrame();
    SoundMng::Instance().PlayBGM(Clip());
}

void PlayBGMInViewDayAndNight::Call(bool first) {
    const TableEnum::WorldMode world = StageTF::GetWorldType();
    SoundMng::ClipRef clip; // any other mode has silence
    if (world == TableEnum::WorldMode::Day) clip = Clip();
    if (world == TableEnum::WorldMode::Night) clip = audioClipWhenNight;
    SoundMng::Instance().PlayBGM(clip);
}

void StopBGMInView::Call(bool last) {
    SoundMng::Instance().StopBGM(0.0f);
}

// The lobby's decorations

namespace {

template <class T>
LobbyDeco DecorationsOf() {
    const engine::Ref<T> holder = FindHolder<T>();
    return holder ? holder->lobbyDeco() : LobbyDeco();
}

/// The music of the set that the lobby is decorated with, as an asset path; empty without a whole set.
std::string MusicOfSet(const LobbyDeco& lobbyDeco, int wallID) {
    const GTableMng& tables = GTableMng::Instance();
    const auto* wall = tables.Key2Item<THLobbyDecoTable>(wallID);
    const auto* set = wall ? tables.Value2Item<THBgmDecoTable>("decoGroupID", wall->decoGroupID) : nullptr;
    const bool isWhole = set && LobbyDecoManager::CheckLobbyFullSet(lobbyDeco, wall->decoGroupID);
    return isWhole ? std::string(set->musicRsc) : std::string();
}

engine::Routine PlayLobbyMusic(LobbyDeco lobbyDeco, engine::AssetRef<engine::AudioClip> ownClip) {
    const auto wall = lobbyDeco.find("wall");
    if (wall == lobbyDeco.end()) co_return;
    const std::string path = MusicOfSet(lobbyDeco, wall->second);
    if (path.empty()) {
        SoundMng::Instance().PlayBGM(ownClip);
        co_return;
    }
    const auto loading = LoadAssetAsyncOperation<engine::AudioClip>::Start(path);
    co_await loading;
    SoundMng::Instance().PlayBGM(loading->Asset());
}

} // namespace

void PlayBGMInViewLobbySetEffect::Call(bool first) {
    // Goes on when the view is covered before the music is loaded.
    engine::AsyncStepExecutor::Start(PlayLobbyMusic(
        applyType == ApplyType::Mine ? DecorationsOf<UserInfoTF>() : DecorationsOf<VisitFriendTF>(), Clip()));
}

} // namespace game
