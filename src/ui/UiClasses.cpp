/*
 * Hands the class tables of the interface to the engine's registry in nine groups. The one public
 * function calls a private function for each group, which keeps its table addresses in a static
 * array and passes them on in a single Register call. The lists decide everything: a class is
 * handed over here only if its address stands in one of them, whatever class table it has
 * elsewhere. The groups share no state and exchange no data.
 */
#include "ui/UiClasses.h"

#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/lifecycle/OnApplicationFocusChange.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/components/pool/ViewPoolName.h"
#include "ui/framework/fitting/CheckChangeScreenSize.h"
#include "ui/framework/fitting/DynamicRenderTexture.h"
#include "ui/framework/fitting/RotateRatioUI.h"
#include "ui/framework/fitting/SetCanvasBounds.h"
#include "ui/framework/fitting/SetCanvasGroupAlphaByParent.h"
#include "ui/framework/fitting/SetFrameForTargetResolution.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/making/BlockButtonControl.h"
#include "ui/framework/making/BlockOpenViewController.h"
#include "ui/framework/making/BlockTooltipByItemType.h"
#include "ui/framework/making/CloseViewController.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/OpenMessageBox.h"
#include "ui/framework/making/OpenScene.h"
#include "ui/framework/making/OpenToolTipController.h"
#include "ui/framework/making/OpenViewByDeepLink.h"
#include "ui/framework/making/OpenViewOperationController.h"
#include "ui/framework/making/PrefabPartsTable.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/Anchor.h"
#include "ui/framework/motion/AnimationEvents.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/motion/AnimatorPlayer.h"
#include "ui/framework/motion/CanvasGroupAutoFadeInOut.h"
#include "ui/framework/motion/Fade.h"
#include "ui/framework/motion/FadeInOutUI.h"
#include "ui/framework/notices/DetailToolTips.h"
#include "ui/framework/notices/MessageAlarmParts.h"
#include "ui/framework/notices/MessageBoxButtons.h"
#include "ui/framework/notices/MessageBoxWithIcon.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/framework/notices/ToastUI.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"
#include "ui/framework/notices/WaitTimeMessageBox.h"
#include "ui/framework/views/BackgroundImageUI.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/framework/views/SubTabViewsByPrefabParts.h"
#include "ui/framework/views/SubTabViewsWithOptions.h"
#include "ui/framework/views/SubTabViewsWithTween.h"
#include "ui/framework/views/ToggleView.h"
#include "ui/framework/views/TransparentBackground.h"
#include "ui/framework/views/ViewControllerGroup.h"
#include "ui/framework/views/ViewControllerStackWithRawImage.h"
#include "ui/framework/widgets/ButtonLooks.h"
#include "ui/framework/widgets/ContentsBlock.h"
#include "ui/framework/widgets/CustomInputField.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/framework/widgets/IntervalTimeEventSender.h"
#include "ui/framework/widgets/PageIndicator.h"
#include "ui/framework/widgets/PressButtons.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/framework/widgets/ScrollHelpers.h"
#include "ui/framework/widgets/ScrollingText.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/framework/widgets/TextActions.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/framework/widgets/UITextTypeWriter.h"
#include "ui/parts/families/SetByItem.h"

namespace game {

namespace {

using Classes = const engine::ClassTable* const[];

// The unnamed namespace keeps the group functions out of reach of other sources. A new group
// therefore takes effect only when RegisterUiClasses calls it as well.
void RegisterPool() {
    // A static array lasts until the program ends, so pointers into it stay valid after this
    // function returns; those into a plain local array would not. The alias leaves the length open
    // and the initialiser sets it, one here and four in RegisterLoading, so there is no count to
    // keep up by hand.
    static Classes classes = {&ViewPoolName::Class()};
    engine::Classes::Register(classes);
}

void RegisterLoading() {
    // Each entry is the address of what Class() returns, so Class() has to return a reference to a
    // lasting table and not a copy. LoadingIndicator and UILoadingIndicator are separate classes,
    // and neither entry brings in the other.
    static Classes classes = {&LoadingManager::Class(), &LoadingIndicator::Class(), &UILoadingIndicator::Class(),
                              &LoadingScreen::Class()};
    engine::Classes::Register(classes);
}

// BlockOpenViewController and BlockOpenViewControllers are two classes, not a repeated entry.
// Taking out the one that looks like a duplicate would leave a class unregistered by this list.
void RegisterMaking() {
    // Some of these classes, such as OpenViewController and OpenViewControllerWithParameters, have
    // no header of their own name among the includes and are declared by another one. An include
    // that seems to match no entry may thus still be needed.
    static Classes classes = {&ViewTable::Class(),
                              &PrefabPartsTable::Class(),
                              &DeepLinkManager::Class(),
                              &OpenViewByDeepLink::Class(),
                              &OpenViewController::Class(),
                              &OpenViewControllerWithParameters::Class(),
                              &OpenMessageBox::Class(),
                              &OpenViewOperationController::Class(),
                              &OpenScene::Class(),
                              &OpenToolTipController::Class(),
                              &CloseViewController::Class(),
                              &BlockOpenViewController::Class(),
                              &BlockOpenViewControllers::Class(),
                              &BlockTooltipByItemType::Class(),
                              &BlockButtonControl::Class()};
    // The array is filled only once, but this call runs each time the function does, so a second
    // run would hand over the same addresses again.
    engine::Classes::Register(classes);
}

// The groups are made by hand and do not follow the folders: OnApplicationFocusChange comes from
// the lifecycle components but stands among the views. Look through all the lists before adding a
// class, since a second entry would hand the same table over twice.
void RegisterViews() {
    static Classes classes = {&BlockViewLifecycleEvent::Class(),
                              &BlockViewTriggerEvent::Class(),
                              &OnApplicationFocusChange::Class(),
                              &View::Class(),
                              &ViewControllerGroup::Class(),
                              &ViewControllerStack::Class(),
                              &ViewControllerStackWithRawImage::Class(),
                              &BackgroundImageUI::Class(),
                              &EmptyBackgroundUI::Class(),
                              &TransparentBackground::Class(),
                              &ToggleView::Class(),
                              &ToggleParentView::Class(),
                              &ToggleListItem_Legacy::Class(),
                              &SubTabViews::Class(),
                              &SubTabViewsContent::Class(),
                              &SubTabViewsWithOptions::Class(),
                              &SubTabViewsWithTween::Class(),
                              &SubTabViewsByPrefabParts::Class(),
                              &SubTabViewsSelectedObject::Class(),
                              &SerialContentsViews::Class()};
    engine::Classes::Register(classes);
}

void RegisterMotion() {
    // The array is complete before Register sees it, so whatever set-up Class() does for these
    // classes is finished by then.
    static Classes classes = {&AnimationPlayer::Class(),
                              &AnimationPlayerReverseByForward::Class(),
                              &AnimationPlayerWithState::Class(),
                              &AnimatorPlayer::Class(),
                              &AnimationEventReceiver::Class(),
                              &AnimationEventSendMessage::Class(),
                              &Anchor::Class(),
                              &Fade::Class(),
                              &FadeInOutUI::Class(),
                              &CanvasGroupAutoFadeInOut::Class(),
                              &HideObjectAfterSeconds::Class()};
    engine::Classes::Register(classes);
}

// Besides the manager this group carries the fitting classes, such as SetCanvasBounds and
// RotateRatioUI, whose headers lie in the fitting folder. They have no group of their own, so a
// new one fits best here.
void RegisterManager() {
    // The manager is written with its scope because it is declared inside UI; the other entries
    // are found directly from this namespace.
    static Classes classes = {&UI::Manager::Class(),
                              &CheckChangeScreenSize::Class(),
                              &SetCanvasBounds::Class(),
                              &SetFrameForTargetResolution::Class(),
                              &SetCanvasGroupAlphaByParent::Class(),
                              &DynamicRenderTexture::Class(),
                              &SetDynamicRenderTexture::Class(),
                              &UpdateCameraAspect::Class(),
                              &RotateRatioUI::Class()};
    engine::Classes::Register(classes);
}

void RegisterNotices() {
    // ToastItems and ToastItem, or ToolTip and ToolTipItem, differ by little in spelling. A slip
    // between them still compiles, and then one class is listed twice and the other not at all.
    static Classes classes = {&MessageBox::Class(),
                              &MessageBoxButtons::Class(),
                              &MessageBoxTitleIcon::Class(),
                              &MessageBoxWithIcon::Class(),
                              &WaitTimeMessageBox::Class(),
                              &MessageAlarmUI::Class(),
                              &MessageAlarmShowOrHide::Class(),
                              &ShowMessageAlarmUI::Class(),
                              &ToastManager::Class(),
                              &ToastUI::Class(),
                              &ToastItems::Class(),
                              &ToastItem::Class(),
                              &ToolTip::Class(),
                              &ToolTipItem::Class(),
                              &ToolTipSkill::Class(),
                              &ToolTipWithUnlock::Class()};
    engine::Classes::Register(classes);
}

// Headers such as ScrollHelpers.h, TextActions.h and Switches.h match no single entry by name.
// Including one registers nothing: each class it declares needs its own line below.
void RegisterWidgets() {
    // A misspelt class stops the build, but a forgotten one does not: the program compiles and the
    // table is simply never passed to Register from here.
    static Classes classes = {&PreventDoubleClickManager::Class(),
                              &DragButton::Class(),
                              &LongPressButton::Class(),
                              &DownAndUpButton::Class(),
                              &DisabledButton::Class(),
                              &MultiTransitionButton::Class(),
                              &ButtonInteractableText::Class(),
                              &ToggleSwitch::Class(),
                              &PairSpriteIcon::Class(),
                              &PairTransformIcon::Class(),
                              &IntervalTimeEventSender::Class(),
                              &PrefabParts::Class(),
                              &PrefabPartsWithListItemView::Class(),
                              &StretchIfParentIsPrefabParts::Class(),
                              &TopTitle::Class(),
                              &TopTitleBar::Class(),
                              &TopTitleScroll::Class(),
                              &TopTitleBarPrefabParts::Class(),
                              &TopTitleScrollPrefabParts::Class(),
                              &RemainingTimeText::Class(),
                              &RemainTimeMarkPrefabParts::Class(),
                              &ScrollingText::Class(),
                              &UITextTypeWriter::Class(),
                              &CustomInputField::Class(),
                              &BlockEmoji::Class(),
                              &CopyTextToClipboard::Class(),
                              &OpenHyperlink::Class(),
                              &ScrollViewContent::Class(),
                              &ScrollRectBallaster::Class(),
                              &LayoutGroupContentSizeFitter::Class(),
                              &PageIndicator::Class(),
                              &PageIndicatorItem::Class(),
                              &PageIndicatorWithButton::Class(),
                              &ContentsBlock::Class(),
                              &MUFollowWorldTransform::Class(),
                              &MUHideByCameraType::Class()};
    engine::Classes::Register(classes);
}

// Gathers classes from several folders that the other groups leave out: lists, buttons and the
// item families. PrefabPartsWithListItemView is with the widgets, though ListItemView itself is
// here.
void RegisterComponents() {
    static Classes classes = {&IgnoreGetComponentSetByComponentItemData::Class(), &ListItemView::Class(),
                              &InteractableOrNotButton::Class(), &SetByItem::Class()};
    engine::Classes::Register(classes);
}

} // namespace

// Makes nine Register calls, one for each group, with the views first and these last few
// components at the end. No result is looked at on the way, so the caller learns nothing from the
// return. A group left out here would take all its classes with it.
void RegisterUiClasses() {
    RegisterViews();
    RegisterMotion();
    RegisterManager();
    RegisterPool();
    RegisterLoading();
    RegisterMaking();
    RegisterNotices();
    RegisterWidgets();
    RegisterComponents();
}

} // namespace game
