#include "ui/framework/notices/PushInfoToast.h"

#include "core/time/TimeUtility.h"
#include "engine/animation/ClipPlayer.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(PushInfoToast, FIELD(textLabel), FIELD(anim), METHOD(OnAnimationEnd))

namespace {

std::string ConsentText(bool allow, PushInfoToast::PrefabType kind) {
    const StringMng& texts = StringMng::Instance();
    const std::string format = kind == PushInfoToast::PrefabType::Bundle
                                   ? texts.GetString(allow ? "PUSH_INFO_1" : "PUSH_INFO_2")
                                   : texts.GetBuiltInString(allow ? "BUILT_IN_PUSH_INFO_1" : "BUILT_IN_PUSH_INFO_2");
    return engine::Format(format, TimeUtility::GetLocalNow().ToText("{0:0000}.{1:00}.{2:00}"));
}

} // namespace

void PushInfoToast::Show(bool allow, PrefabType kind) {
    if (const auto playing = UI::Manager::GetPlaying<PushInfoToast>())
        playing->Fill(allow, kind);
    else
        engine::AsyncStepExecutor::Start(CreateAndOpen(allow, kind));
}

engine::Routine PushInfoToast::CreateAndOpen(bool allow, PrefabType kind) {
    const engine::Ref<PushInfoToast> toast = co_await CreateUIViewAsyncOperation<PushInfoToast>::Start(
        kind == PrefabType::Bundle ? "PushInfoToast" : "PushInfoToast_Build");
    if (!toast) co_return;
    // The toast of an earlier call may have opened while this one was being made.
    if (const auto playing = UI::Manager::GetPlaying<PushInfoToast>()) {
        toast->Destroy();
        co_return playing->Fill(allow, kind);
    }
    toast->Fill(allow, kind);
    toast->Open();
}

void PushInfoToast::Fill(bool allow, PrefabType kind) {
    if (textLabel) textLabel->SetText(ConsentText(allow, kind));
    if (!anim) return;
    anim->Stop();
    anim->Play();
}

} // namespace game
