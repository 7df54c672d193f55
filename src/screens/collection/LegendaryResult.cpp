#include "screens/collection/LegendaryResult.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "core/scene/SceneObjects.h"
#include "engine/animation/ClipPlayer.h"
#include "screens/collection/CollectionUIBase.h"
#include "screens/collection/LegendaryCollectionMaterial.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/parts/families/CharacterModel.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(LegendaryResultPopup, NEEDED_FIELD(itemPrefabParts), FIELD(characterComponents),
            NEEDED_FIELD(modelPrefabParts), FIELD(dialogPrefabParts), FIELD(dialogTitleText), FIELD(noticeText),
            NEEDED_FIELD(resultAnimation), NEEDED_FIELD(resultAnimClip), FIELD(hideAnimClip), FIELD(sequenceSelector),
            METHOD(OnClickNext), METHOD(OnClickClose), METHOD(OnLoadedModel), METHOD(OnAnimationEvent_OpenDialog))
CLASS_TABLE(LegendaryResult, FIELD(onCloseEvent), FIELD(block), NEEDED_FIELD(materialGroup),
            NEEDED_FIELD(resultAnimation), NEEDED_FIELD(resultAnimClip), FIELD(effectInfoList))

// The popup

void LegendaryResultPopup::Set(const std::shared_ptr<CharacterData>& characterData, Action onClose,
                               RecordList<RewardInfo> rewardList) {
    rewards = std::move(rewardList);
    closeCallback = std::move(onClose);
    const std::string name = StringMng::Get(characterData->CharListItem()->name);
    dialogText = StringMng::Get(engine::Format("CHAR_SUMMON_DESC_{0}", characterData->CharacterID()));
    itemPrefabParts->Set(characterData);
    if (characterComponents) characterComponents->Set(characterData);
    Parts::SetTextKey(noticeText, "CHAR_SUMMON_DESC_COMMON", {name});
    Parts::SetText(dialogTitleText, name);
    isModelLoading = true;
    modelPrefabParts->PartsComponent()->Set(characterData);
}

engine::Ref<DialogText> LegendaryResultPopup::Dialog() const {
    return dialogPrefabParts ? dialogPrefabParts->PartsComponent() : nullptr;
}

void LegendaryResultPopup::Play() {
    sequenceSelector.Set(AnimationSequence::First);
    StartRoutine(PlayDialog());
}

engine::Routine LegendaryResultPopup::PlayDialog() {
    PlayClipAnew(resultAnimation, resultAnimClip);
    isWaitingDialog = true;
    while (isWaitingDialog)
        co_await engine::NextFrame();
    const engine::Ref<DialogText> dialog = Dialog();
    if (!dialog) co_return;
    dialog->SetBlock(true);
    co_await dialog->SetMessageTextSequential(dialogText);
}

void LegendaryResultPopup::OnClickNext() {
    if (isWaitingDialog) return;
    if (const engine::Ref<DialogText> dialog = Dialog(); dialog && dialog->printingMessage() && dialog->block())
        dialog->SetBlock(false);
    else
        sequenceSelector.Set(AnimationSequence::Second);
}

void LegendaryResultPopup::OnClickClose() {
    if (!m_closing.IsRunning()) DictionaryTF::ShowNewMedalList(rewards, false, Action(this, [this] { Close(); }));
}

void LegendaryResultPopup::Close(Tween tween) {
    if (isWaitingDialog || m_closing.IsRunning()) return;
    closeCallback();
    PlayClipAnew(resultAnimation, hideAnimClip);
    m_closing = StartRoutine(CloseLater());
}

engine::Routine LegendaryResultPopup::CloseLater() {
    co_await engine::WaitSeconds(0.3f);
    Base::Close(Tween::Yes);
}

// The page

void LegendaryResult::StartAction(std::shared_ptr<CharacterData> character, RecordList<RewardInfo> rewardList) {
    data = std::move(character);
    rewards = std::move(rewardList);
    Parts::Show(block, true);
    CreateMaterialEffects();
    StartRoutine(Play());
}

void LegendaryResult::OnDisable() {
    Parts::Show(block, false);
    for (const engine::Ref<engine::GameObject>& effect : std::exchange(effectObjs, {}))
        engine::Destroy(effect);
}

void LegendaryResult::CreateMaterialEffects() {
    DestroyMaterialEffects();
    for (const engine::Ref<LegendaryCollectionMaterial>& material : materialGroup->materials()) {
        const auto info = std::ranges::find(effectInfoList, material->tribe(), &MaterialEffectInfo::tribe);
        if (info == effectInfoList.end() || !info->prefab) continue;
        effectObjs.push_back(SundriesFunc::Instantiate(info->prefab, UsePool::No));
        effectObjs.back()->SetParent(&material->Owner(), engine::KeepPlace::Local);
    }
}

void LegendaryResult::DestroyMaterialEffects() {
    for (const engine::Ref<engine::GameObject>& effect : std::exchange(effectObjs, {}))
        engine::DestroyNow(effect);
}

engine::Routine LegendaryResult::Play() {
    constexpr double LongestModelWait = 1.0;
    const engine::Ref<LegendaryResultPopup> popup =
        data ? CreateUIView<LegendaryResultPopup>(LegendaryResultPopup::NAME) : nullptr;
    if (!popup) co_return OnClosePopup();
    // It stays out of sight on this page, and goes with it if the player leaves before it has opened.
    ViewControllerMaker::Instance()->Park(popup);
    popup->SetParent(&Owner());
    popup->Set(data, {this, [this] { OnClosePopup(); }}, rewards);
    const double patience = engine::Clock::Now() + LongestModelWait;
    while (popup->IsLoading() && engine::Clock::Now() < patience)
        co_await engine::NextFrame();

    PlayClipAnew(resultAnimation, resultAnimClip);
    co_await engine::WaitSeconds(resultAnimClip->Length());
    popup->Open();
    popup->Play();
}

void LegendaryResult::OnClosePopup() {
    Parts::Show(block, false);
    DestroyMaterialEffects();
    onCloseEvent.Call();
}

} // namespace game
