#include "camera/dialogs/DialogUI.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActor.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/dialogs/DialogMessageTypeUI.h"
#include "camera/dialogs/DialogSkipPopup.h"
#include "camera/dialogs/DialogUIModel.h"
#include "core/config/Config.h"
#include "core/scene/AnimationExtensions.h"
#include "core/sound/SoundMng.h"
#include "core/text/StringExtension.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/scene/Camera.h"
#include "engine/fonts/EscapeMarkup.h"
#include "engine/sound/AudioSource.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/DialogRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(DialogUI, NEEDED_FIELD(toggleAuto), NEEDED_FIELD(buttonRoot), NEEDED_FIELD(skipButton),
            NEEDED_FIELD(nextButton), FIELD(messageTypes), NEEDED_FIELD(waveAnimation), FIELD(defaultAutoPlay),
            NEEDED_FIELD(backgroundShade), NEEDED_FIELD(touchReceiver), FIELD(clickSound), NEEDED_FIELD(modelImage),
            NEEDED_FIELD(modelCamera), NEEDED_FIELD(modelOffset), FIELD(hideObjects), FIELD(modelPositionOffset),
            FIELD(modelRotationOffset), NEEDED_FIELD(letterBoxRoot), METHOD(OnClickNext), METHOD(OnClickToggleAuto),
            METHOD(OnClickSkip), METHOD(SkipImmediately))

namespace {

constexpr float PageWaitStep = 0.05f;
/// Where the models of those who don't speak stand, beyond the camera's sight.
constexpr float OffScreenDepth = 10000.0f;
constexpr std::string_view PageSeparator = "<split>";
constexpr std::string_view PlayerPlaceholder = "{player}";

} // namespace

// Building the pages

bool DialogUI::Initialize(const THDialogGroup& group, const Options& options) {
    const std::vector<const THDialog*> lines = GetDialogs(group);
    if (!FindHolder<UserInfoTF>() || lines.empty()) return false;
    for (const THDialog* line : lines)
        AddPages(*line);

    modelImage->Owner().SetActive(options.showModel);
    modelCamera->SetEnabled(false); // until it has a texture
    if (options.showModel) {
        LoadModels();
        CreateRenderTexture();
    }
    SetDialogButton(group);
    SetSkipPopup(group, options.forceHideSkipPopup, group.desc);
    SetShadeType(options.backgroundShade);
    SetTouchScale(options.touchScale);
    letterBoxRoot->SetActive(options.showLetterBox);
    return true;
}

void DialogUI::AddPages(const THDialog& line) {
    const UserInfoTF& user = Holder<UserInfoTF>();
    const std::string playerName = engine::EscapeMarkup(user.userName());
    const std::string name = line.name.empty() ? "" : StringMng::Get(line.name);
    std::string shownName = name;
    StringExtension::ReplaceAll(shownName, PlayerPlaceholder, playerName);
    if (shownName != name && line.gender != 0 && line.gender != static_cast<int>(user.userPartsData().GetGender()))
        return;

    std::string message = line.text.empty() ? "" : StringMng::Get(line.text);
    StringExtension::ReplaceAll(message, PlayerPlaceholder, playerName);
    for (size_t start = 0; start < message.size();) {
        const size_t end = std::min(message.find(PageSeparator, start), message.size());
        if (end > start)
            dialogs.push_back({shownName, message.substr(start, end - start), line.charImg, std::string(line.emotion),
                               line.wave, line.charPosition, line.messageType, std::string(line.soundEffect)});
        start = end + PageSeparator.size();
    }
}

void DialogUI::SetDialogButton(const THDialogGroup& group) {
    using enum TableEnum::dialog_type;
    isCutSceneDialog = group.type == SCENE || group.type == SCENE_INGAME;
    forceDisableAuto = isCutSceneDialog || group.type == CHAR_FRIEND;
    buttonRoot->SetActive(!forceDisableAuto);
    if (forceDisableAuto) return;
    skipButton->Owner().SetActive(group.type != TUTORIAL);
    nextButton->Owner().SetActive(group.type == TUTORIAL);
}

void DialogUI::SetSkipPopup(const THDialogGroup& group, bool forceHideSkipPopup, std::string_view key) {
    showSkipPopup = !forceHideSkipPopup && group.type != TableEnum::dialog_type::TUTORIAL;
    skipDescMessage = forceHideSkipPopup || group.type == TableEnum::dialog_type::QUEST_SUB ? "" : key;
}

void DialogUI::SetShadeType(ShadeType shadeType) {
    backgroundShade->SetAlpha(shadeType == ShadeType::Black ? 1.0f : shadeType == ShadeType::Dim ? 0.7f : 0.0f);
}

void DialogUI::SetTouchScale(TouchScale scale) {
    for (size_t index = 0; index < touchReceiver->ChildCount(); ++index)
        touchReceiver->Child(index)->SetActive(index == static_cast<size_t>(scale));
    for (const engine::Ref<DialogMessageTypeUI>& style : messageTypes)
        style->nextButton->SetActive(scale != TouchScale::Invalid);
}

void DialogUI::RefreshSibling(const engine::GameObject& parent, engine::GameObject& top) {
    top.SetSiblingIndex(static_cast<int>(parent.ChildCount()) - 1);
}

// Models

void DialogUI::LoadModels() {
    for (const Dialog& dialog : dialogs) {
        std::vector<std::string>& actions = dicAdditionalActorAction[dialog.characterID];
        if (!dialog.charAction.empty() && !std::ranges::count(actions, dialog.charAction))
            actions.push_back(dialog.charAction);
    }
    for (const Dialog& dialog : dialogs)
        if (dialog.characterID > 0 && !models.contains(dialog.characterID)) SetModel(dialog);
    dicAdditionalActorAction.clear();
}

void DialogUI::SetModel(const Dialog& dialog) {
    models[dialog.characterID] = nullptr;
    m_loadingModel = engine::AsyncStepExecutor::Start(
        LoadModel(this, dialog.characterID, dicAdditionalActorAction[dialog.characterID]));
}

engine::Routine DialogUI::LoadModel(engine::Ref<DialogUI> view, std::int32_t characterID,
                                    std::vector<std::string> actions) {
    /// Tells the view however the loading ends, or its pages would never begin.
    struct Arrival {
        engine::Ref<DialogUI> view;
        std::int32_t characterID;
        engine::Ref<QZActor> actor = {};
        ~Arrival() { view ? view->OnCreatedActor(characterID, actor) : SundriesFunc::Destroy(actor); }
    } arrival{view, characterID};

    const auto keep = [&arrival](const engine::Ref<QZActor>& actor) { arrival.actor = actor; };
    const ActorOptions options{.usingType = UsingType::UI, .listForcePieceElement = std::move(actions)};
    if (IsUserCharacter(characterID))
        co_await Holder<UserInfoTF>().CreateUserCharacterAsync(options, keep);
    else
        co_await QZActor::CreateActorAsync(characterID, 1, options, keep);
}

void DialogUI::OnCreatedActor(std::int32_t characterID, const engine::Ref<QZActor>& actor) {
    if (!actor) {
        models.erase(characterID);
        return;
    }
    models[characterID] = actor;
    actor->Owner().SetLayerOfTree(modelOffset->Layer());
    actor->Owner().SetParent(modelOffset, engine::KeepPlace::Local);
    actor->Owner().SetForward(-modelCamera->Owner().Forward());
    PlaceForDialog(*actor, characterID, OffScreenDepth);
}

bool DialogUI::AllModelIsLoaded() {
    const bool areLoaded =
        std::ranges::all_of(models, [](const auto& model) { return model.second && model.second->initializeComplete; });
    skipButton->SetInteractable(areLoaded);
    nextButton->SetInteractable(areLoaded);
    return areLoaded;
}

void DialogUI::CreateRenderTexture() {
    const engine::Rect pixels = modelCamera->PixelRect();
    m_renderTexture = engine::RenderTexture::Make(std::max(engine::ToInt32(pixels.width), 1),
                                                  std::max(engine::ToInt32(pixels.height), 1));
    modelCamera->SetTarget(m_renderTexture);
    modelCamera->SetEnabled(true);
    modelImage->SetTexture(m_renderTexture);
}

void DialogUI::ReleaseRenderTexture() {
    if (modelCamera) modelCamera->SetEnabled(false);
    if (m_renderTexture) engine::DestroyNow(m_renderTexture);
}

// The view's steps

void DialogUI::OnCreate() {
    ViewControllerInModal::OnCreate();
    activeDialogUI = ++s_alive > 0;
    SoundMng::Instance().StopSound(lastPlayedSE, lastPlayedSEUniqueID);
}

void DialogUI::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    for (const engine::Ref<PrefabParts>& holder :
         Owner().GetComponentsInChildren<PrefabParts>(engine::Search::WithInactive))
        holder->GenerateParts();
    for (const engine::Ref<engine::GameObject>& object : hideObjects)
        SundriesFunc::SetActive(object, false);
    if (modelImage->Owner().IsActiveSelf() && !m_renderTexture) CreateRenderTexture();
    SetAuto(isAuto.emplace("Dialog_IsAuto", defaultAutoPlay).value());
    // A view that is shown while it is up begins anew.
    StopAllRoutines();
    prevCharacter.reset();
    StartRoutine(PlayDialogsAndHide());
}

void DialogUI::OnViewDidAppear(bool first) {
    ViewControllerInModal::OnViewDidAppear(first);
    m_forcedTouches.Take();
    if (Config::Instance().skipAllDialogs()) StartRoutine(SkipWhenLoaded());
}

void DialogUI::OnViewDidDisappear(bool last) {
    ViewControllerInModal::OnViewDidDisappear(last);
    m_hasEnded = last;
    onDisappearCallback();
    ReleaseRenderTexture();
    if (skipPopup) skipPopup->Close(Tween::No);
    m_forcedTouches.GiveBack();
}

void DialogUI::OnDestroy() {
    m_loadingModel.Stop();
    for (const auto& [characterID, actor] : std::exchange(models, {}))
        if (UI::Manager::canvas()) SundriesFunc::DestroyImmediate(actor);
    // A change of scene ends the view without its disappearing.
    ReleaseRenderTexture();
    m_forcedTouches.GiveBack();
    activeDialogUI = --s_alive > 0;
    ViewControllerInModal::OnDestroy();
}

// Playing

engine::Routine DialogUI::PlayDialogsAndHide() {
    while (!AllModelIsLoaded())
        co_await engine::NextFrame();
    // A view that closes while it begins to appear would open again.
    if (dialogs.empty()) co_await engine::NextFrame();
    for (size_t index = 0; index < dialogs.size(); ++index)
        co_await PlayAndWaitDialog(index);
    Close();
}

engine::Routine DialogUI::PlayAndWaitDialog(size_t index) {
    const Dialog dialog = dialogs[index];
    SetBlock(false);
    const bool isKnownStyle = dialog.messageType >= 1 && std::cmp_less_equal(dialog.messageType, messageTypes.size());
    curMessageType = isKnownStyle ? static_cast<size_t>(dialog.messageType - 1) : 0;
    for (size_t style = 0; style < messageTypes.size(); ++style)
        messageTypes[style]->Owner().SetActive(style == curMessageType);
    CurrentStyle().ClearText();

    StartRoutine(PlayUnscaled(waveAnimation, "DialogUI_Anim_Wave_" + std::to_string(dialog.wave)));
    isCutSceneDialog ? SetEmotionToCutsceneUnit(dialog) : SetCharacter(dialog);
    PlaySoundEffect(dialog);
    if (std::exchange(prevCharacter, dialog.localizedName) != dialog.localizedName)
        CurrentStyle().PlayBalloonAnimation(dialog.position);
    if (dialog.localizedMessage.empty()) co_return;

    playingMessageDialog = true;
    SetBlock(true);
    co_await CurrentStyle().SetText(dialog);
    playingMessageDialog = false;
    co_await WaitNextDialog();
}

DialogMessageTypeUI& DialogUI::CurrentStyle() const {
    return *messageTypes.at(curMessageType);
}

engine::Routine DialogUI::WaitNextDialog() {
    SetBlock(true);
    for (float waited = 0.0f; m_block && GoesOnByItself() && waited < CurrentStyle().GetMessageSeconds();
         waited += PageWaitStep)
        co_await engine::WaitRealSeconds(PageWaitStep);
    while (m_block && !GoesOnByItself())
        co_await engine::WaitRealSeconds(PageWaitStep);
    while (skipPopup || callingSkipPopup.IsRunning())
        co_await engine::NextFrame();
}

void DialogUI::SetCharacter(const Dialog& dialog) {
    if (!models.contains(dialog.characterID) || !dialog.active()) return;
    for (const auto& [characterID, actor] : models) {
        engine::Vector3 place = actor->Owner().LocalPosition();
        const bool speaks = characterID == dialog.characterID;
        const bool wasOffScreen = std::exchange(place.z, speaks ? 0.0f : OffScreenDepth) == OffScreenDepth;
        actor->Owner().SetLocalPosition(place);
        if (speaks && (wasOffScreen || actor->GetCurrentAction() != dialog.charAction))
            actor->CmdAction(dialog.charAction, 0, 3.0f, Immediate::Yes);
    }
    SetModelPosition(static_cast<ModelPosition>(dialog.position));
}

void DialogUI::SetModelPosition(ModelPosition position) {
    const float side = position == ModelPosition::Left ? -1.0f : position == ModelPosition::Right ? 1.0f : 0.0f;
    engine::Vector3 place = modelOffset->LocalPosition();
    engine::Vector3 degrees = modelOffset->LocalEulerAngles();
    place.x = side * modelPositionOffset;
    degrees.y = side * modelRotationOffset;
    modelOffset->SetLocalPosition(place);
    modelOffset->SetLocalEulerAngles(degrees);
}

void DialogUI::SetEmotionToCutsceneUnit(const Dialog& dialog) {
    const std::vector<std::string_view> parts = StringExtension::Split(dialog.charAction, '.');
    const engine::Ref<QZCutscene> cutscene = QZCutscene::Instance();
    if (parts.size() != 2 || !cutscene) return;
    if (const engine::Ref<QZActor> actor = cutscene->FindActor(parts[0]))
        actor->SetActionQueue(std::string(parts[1]), QZActor::SameAction::Ignore, 0, 3.0f, 0.0f);
}

void DialogUI::PlaySoundEffect(const Dialog& dialog) {
    SoundMng& sounds = SoundMng::Instance();
    if (sounds.effectVolume() == 0.0f || dialog.soundEffect.empty()) return;
    sounds.StopSound(lastPlayedSE, lastPlayedSEUniqueID);
    const auto clip = SundriesFunc::LoadAsset<engine::AudioClip>(SundriesFunc::GetAssetPath(dialog.soundEffect, ""),
                                                                 {.usePool = UsePool::No});
    lastPlayedSE = clip ? clip->Name() : "";
    lastPlayedSEUniqueID = clip ? sounds.GetUniqueID(sounds.PlaySound(clip)) : -1;
}

// The player's hand

void DialogUI::SetBlock(bool block) {
    m_block = block;
    CurrentStyle().SetBlock(block);
}

void DialogUI::OnClickNext() {
    SetBlock(false);
    if (!playingMessageDialog) SoundMng::Instance().PlaySound(clickSound);
}

void DialogUI::OnBackPressed(bool pressed) {
    const auto cutscene = pressed && isCutSceneDialog ? SundriesFunc::FindUIView("CutsceneUI") : nullptr;
    cutscene ? cutscene->OnBackPressed(true) : OnClickNext();
}

void DialogUI::SetAuto(bool plays) {
    isAuto->Set(plays);
    toggleAuto->SetActive(plays);
}

void DialogUI::OnClickSkip() {
    if (skipPopup || callingSkipPopup.IsRunning()) return;
    if (!showSkipPopup) return SkipImmediately();

    const std::string title = StringMng::Get("STORY_SKIP_POP_TITLE");
    const std::string button = StringMng::Get("STORY_SKIP_BTN");
    const std::string description = skipDescMessage.empty() ? "" : StringMng::Get(skipDescMessage);
    const Action skip = {this, [this] { SkipImmediately(); }};
    const auto keep = [self = engine::Ref<DialogUI>(this)](const engine::Ref<MessageBox>& box) {
        if (self) self->skipPopup = box;
    };
    callingSkipPopup =
        description.empty()
            ? MessageBox::ShowSelection(title, StringMng::Get("STORY_SKIP_POP_MSG2"), button, skip, "", {},
                                        {.createView = [keep](MessageBox& box) { keep(&box); }})
            : DialogSkipPopup::ShowWithDescription(title, StringMng::Get("STORY_SKIP_POP_MSG"), description, button,
                                                   skip, "", {}, DialogSkipPopup::CheckViewIsAlive::Yes, this, keep);
}

void DialogUI::SkipImmediately() {
    StopAllRoutines();
    if (!IsClosing()) Close();
}

engine::Routine DialogUI::SkipWhenLoaded() {
    while (!AllModelIsLoaded())
        co_await engine::NextFrame();
    co_await engine::WaitRealSeconds(0.25f);
    SkipImmediately();
}

} // namespace game
