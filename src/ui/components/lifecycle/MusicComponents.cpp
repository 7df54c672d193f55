/*
 * Asks SoundMng for a clip, or to stop, at a moment in the life of an object or view. The view
 * variants ignore `first` and `last`, so they act again on each call, also when a covered view
 * returns.
 */
#include "ui/components/lifecycle/MusicComponents.h"

#include "state/stages/StageTF.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(PlayBGM, FIELD(audioClip))
CLASS_TABLE(PlayBGMInView, FIELD(audioClip))
CLASS_TABLE(PlayBGMInViewAfterCloseOtherView, FIELD(otherViewSceneObjects))
CLASS_TABLE(PlayBGMInViewDayAndNight, FIELD(audioClipWhenNight), METHOD(Call))
CLASS_TABLE(StopBGMInView)

void PlayBGM::OnFirstFrame() {
    SoundMng::Instance().PlayBGM(audioClip);
}

void PlayBGMInView::Call(bool first) {
    SoundMng::Instance().PlayBGM(audioClip);
}

void PlayBGMInViewAfterCloseOtherView::Call(bool first) {
    // Call returns at once; the waiting goes on in the routine.
    StartRoutine(WaitAndPlay());
}

engine::Routine PlayBGMInViewAfterCloseOtherView::WaitAndPlay() {
    std::vector<const engine::ClassTable*> viewClasses; // the objects may go meanwhile
    // Entries without an object or a View are skipped. If none is left, the music is requested
    // without waiting a frame.
    for (const engine::Ref<engine::GameObject>& object : otherViewSceneObjects)
        if (const engine::Ref<View> view = object ? object->GetComponent<View>() : nullptr)
            viewClasses.push_back(&view->GetClass());
    // The classes are waited for one after another, and one that has ended isn't looked at again.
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

} // namespace game
