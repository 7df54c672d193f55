// A script frames one thing on the screen, or leaves the player one button to press.

#include "battle/stage/QZStage.h"
#include "engine/canvas/widgets/Button.h"
#include "triggers/actions/guides/GuideTargets.h"
#include "triggers/tutorial/BlockButtonsExceptOne.h"
#include "triggers/tutorial/FocusUIComponent.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

namespace {

/// Opens an overlay and is done; with `PauseAction`, only once the overlay has gone.
struct OverlayAction : TriggerAction {
    PARAMETERS((std::string, ChildName), (bool, PauseAction), (std::int32_t, PaddingWidth),
               (std::int32_t, PaddingHeight), (FocusUIBase::EffectType, EffectType), (std::int32_t, ArrowAngle),
               (float, OffsetX), (float, OffsetY))
    bool showing = false;
    // The overlay of the current run, absent if its target wasn't found. The next run overwrites
    // it.
    engine::Ref<ViewController> View;

    /// Whether the file names all that the action needs.
    virtual bool IsComplete() const = 0;
    /// Absent when the target isn't there.
    virtual engine::Ref<ViewController> OpenOverlay() = 0;
    // Tells the trigger system, when the overlay is registered, whether it may stay after the
    // script has ended.
    virtual TriggerSystem::Outlives OutlivesScript() const = 0;

    bool Doing() final {
        if (!IsComplete()) return true;
        if (!showing) {
            if (UI::Manager::doSceneLoading()) return false;
            View = OpenOverlay();
            // Set even when no overlay could be opened. The target is thus looked for once per
            // run, and an absent one lets the action end below.
            showing = true;
            // Registered whether or not the action pauses, so that TriggerAction_CloseFocusUI can
            // close it.
            if (View) triggerSystem().AddCreateUIInfo(GuideNames::Overlays, View, OutlivesScript());
        }
        // Without an overlay there is nothing to wait for, so a paused action ends at once and the
        // script isn't stuck.
        if (data().PauseAction && View) {
            if (View->IsVisible()) return false;
            // Being invisible doesn't mean being closed. An overlay that was only hidden is closed
            // here, before the action lets the script go on.
            View->Close(Tween::Yes);
        }
        showing = false;
        return true;
    }
};

/// An element of the open view of a class.
template <class Overlay>
struct InOpenView : Overlay {
    MORE_PARAMETERS(Overlay, (std::string, UIViewObject_origFileName))

    bool IsComplete() const override { return GuideTargets::IsKnown(data().UIViewObject_origFileName); }
    // Separate from FindTarget so that a derived type can change which view is searched and keep
    // the rest. A block root is looked for in the same view.
    virtual engine::Ref<game::View> FindView() const {
        return TriggerViews::FindOpen(data().UIViewObject_origFileName);
    }
    GuideTargets::ObjectRef FindTarget() const override {
        // The view's class name as `ChildName` means the view itself, as does an empty name or
        // "None".
        return GuideTargets::ElementOrView(FindView(), data().UIViewObject_origFileName, data().ChildName);
    }
};

/// An element of the view whose property has the value. The operator doesn't count.
template <class Overlay, class T>
struct InViewByProperty : InOpenView<Overlay> {
    MORE_PARAMETERS(InOpenView<Overlay>, (ViewProperty, PropertyName), (VariableParameter, Value),
                    (TriggerOperatorType, Operator))

    bool IsComplete() const override { return InOpenView<Overlay>::IsComplete() && data().PropertyName; }
    // Replaces only the choice of the view; FindTarget of the base then searches for the element
    // in it. T is the type in which the property and the value are compared.
    engine::Ref<game::View> FindView() const override {
        return GuideTargets::ViewByProperty(data().UIViewObject_origFileName, data().PropertyName,
                                            data().Value.template As<T>());
    }
};

// One button to press

/// `EventID` is sent to the script when the overlay has gone, whoever closed it.
struct BlockAction : OverlayAction {
    MORE_PARAMETERS(OverlayAction, (Variable, EventID), (bool, BlockTouchEvent))

    virtual GuideTargets::ObjectRef FindTarget() const = 0;
    // By default no root is given; only TriggerAction_BlockButtonsExceptOne lets the file name
    // one.
    virtual GuideTargets::ObjectRef FindBlockRoot() const { return nullptr; }
    // `EventID` is read when the overlay goes, so the variable's value at that time is what
    // counts. Without an `EventID` nothing is sent. WhileAlive is needed because this overlay may
    // outlive the script that opened it.
    virtual BlockButtonsExceptOne::Callback CloseCallback() {
        return WhileAlive([this](const auto&) {
            if (data().EventID) Send(data().EventID.Int());
        });
    }

    /// The press of its button ends it, and closing it would be such a press.
    TriggerSystem::Outlives OutlivesScript() const final { return TriggerSystem::Outlives::Yes; }

    // The script gets the id as a received event, in the same system that runs this action.
    void Send(std::int32_t eventID) const { triggerSystem().OnEvent(TriggerEvent::EventType::OnRecvEvent, {eventID}); }

    engine::Ref<ViewController> OpenOverlay() final {
        const BlockButtonsExceptOne::Options options{.marginWidth = data().PaddingWidth,
                                                     .marginHeight = data().PaddingHeight,
                                                     .effectType = data().EffectType,
                                                     .arrowAngle = static_cast<float>(data().ArrowAngle),
                                                     .offset = {data().OffsetX, data().OffsetY},
                                                     .blockEvent = data().BlockTouchEvent};
        // The target has to carry a Button itself. An object without one gives the same absent
        // button as a target that wasn't found.
        return BlockButtonsExceptOne::Open(GuideTargets::ComponentOn<engine::Button>(FindTarget()), options,
                                           CloseCallback(), FindBlockRoot());
    }
};

struct TriggerAction_BlockButtonsExceptOne : InOpenView<BlockAction> {
    MORE_PARAMETERS(InOpenView, (std::string, BlockRootChildName))

    GuideTargets::ObjectRef FindBlockRoot() const override {
        const std::string& name = data().BlockRootChildName;
        // The name has to be checked here, because Element returns the view itself for an empty
        // name or "None". The whole view would then become the root where none was asked for.
        return GuideTargets::IsNamed(name) ? GuideTargets::Element(FindView(), name) : nullptr;
    }
};

/// For a button of a view that a holder of parts has put into an open view.
struct TriggerAction_BlockButtonsExceptOneByParentName : InOpenView<BlockAction> {
    MORE_PARAMETERS(InOpenView, (std::string, UIParentViewObject_origFileName), (std::string, ParentChildName))

    bool IsComplete() const override {
        return InOpenView::IsComplete() && GuideTargets::IsKnown(data().UIParentViewObject_origFileName) &&
               GuideTargets::IsNamed(data().ParentChildName);
    }
    GuideTargets::ObjectRef FindTarget() const override {
        // The way has three steps: the open parent view, the holder on its named element, and the
        // view on the object that the holder has made. If any of them is missing, there is no
        // target.
        const engine::Ref<game::View> parent = TriggerViews::FindOpen(data().UIParentViewObject_origFileName);
        const auto holder =
            GuideTargets::ComponentOn<PrefabParts>(GuideTargets::Element(parent, data().ParentChildName));
        if (!holder) return nullptr;
        // `ChildName` is looked up below the held view and not below the parent, so equal names
        // elsewhere in the parent don't matter.
        return GuideTargets::Element(GuideTargets::ComponentOn<game::View>(holder->partsObject()), data().ChildName);
    }
};

/// Sends the id that `EventID` held when the overlay opened.
template <class T>
struct TriggerAction_BlockButtonsExceptOneByPropertyType : InViewByProperty<BlockAction, T> {
    // Stands for an absent id. A variable that holds this very number is treated like one that
    // isn't set, and sends nothing.
    static constexpr std::int32_t NoEvent = -666666;

    // The id is copied into the callback on opening. If the variable is 5 then and 8 when the
    // overlay goes, this sends 5, where BlockAction would send 8.
    BlockButtonsExceptOne::Callback CloseCallback() override {
        const std::int32_t eventID = this->data().EventID ? this->data().EventID.Int() : NoEvent;
        // An empty callback, so the overlay has nothing to report when it goes.
        if (eventID == NoEvent) return {};
        return this->WhileAlive([this, eventID](const auto&) { this->Send(eventID); });
    }
};

struct TriggerAction_BlockButtonsExceptOneByProperty : TriggerAction_BlockButtonsExceptOneByPropertyType<std::int32_t> {
};
struct TriggerAction_BlockButtonsExceptOneByPropertyBool : TriggerAction_BlockButtonsExceptOneByPropertyType<bool> {};

// One thing to look at

struct FocusAction : OverlayAction {
    MORE_PARAMETERS(OverlayAction, (bool, TouchClose), (float, CloseDuration), (bool, ShowArrow))

    virtual GuideTargets::ObjectRef FindTarget() const = 0;
    virtual bool HidesBackground() const { return false; }
    // An overlay may stay without its script only if it can end without it, by a touch or after a
    // time such as 2.5 seconds. With neither, nothing but the script would be left to close it, so
    // it is tied to the script.
    TriggerSystem::Outlives OutlivesScript() const final {
        const bool endsWithoutScript = data().TouchClose || data().CloseDuration > 0.0f;
        return endsWithoutScript ? TriggerSystem::Outlives::Yes : TriggerSystem::Outlives::No;
    }

    // Any object can be framed, so unlike a block this passes the target on without asking for a
    // Button.
    engine::Ref<ViewController> OpenOverlay() final {
        return FocusUIComponent::Open(FindTarget(), {.touchClose = data().TouchClose,
                                                     .autoCloseDuration = data().CloseDuration,
                                                     .marginWidth = data().PaddingWidth,
                                                     .marginHeight = data().PaddingHeight,
                                                     .effectType = data().EffectType,
                                                     .showArrow = data().ShowArrow,
                                                     .arrowAngle = static_cast<float>(data().ArrowAngle),
                                                     .offset = {data().OffsetX, data().OffsetY},
                                                     .hideBackground = HidesBackground()});
    }
};

struct FocusViewAction : FocusAction {
    MORE_PARAMETERS(FocusAction, (bool, HideBack))
    bool HidesBackground() const final { return data().HideBack; }
};

// FocusViewAction supplies the overlay and InOpenView the search for its target. Each fills in
// what the other leaves pure virtual, so nothing is left to add.
struct TriggerAction_FocusUIView : InOpenView<FocusViewAction> {};

template <class T>
struct TriggerAction_FocusUIViewByPropertyType : InViewByProperty<FocusViewAction, T> {};

struct TriggerAction_FocusUIViewByProperty : TriggerAction_FocusUIViewByPropertyType<std::int32_t> {};
struct TriggerAction_FocusUIViewByPropertyBool : TriggerAction_FocusUIViewByPropertyType<bool> {};

/// A template stands for the stage's object of its name.
struct TriggerAction_FocusUIObject : FocusAction {
    // `ObjectName` may vanish while its overlay is up, so IsComplete also accepts a running one.
    // Otherwise Doing would return early with `showing` still set, and the next run would skip the
    // opening.
    MORE_PARAMETERS(FocusAction, (SceneObject, ObjectName), (std::string, ObjectName_origFileName))

    bool IsComplete() const override { return showing || data().ObjectName; }
    GuideTargets::ObjectRef FindTarget() const override {
        // The object is present here, since an overlay is opened only after IsComplete has passed
        // with `showing` false.
        GuideTargets::ObjectRef object = data().ObjectName;
        if (!SundriesFunc::IsInstantiateObject(object)) {
            const engine::Ref<QZStage> stage = QZStage::currentStage();
            // Only the name of the template is used, to search below the stage. Without a stage
            // there is no object to frame.
            object = stage ? SundriesFunc::FindChildObject(&stage->Owner(), object->Name()) : nullptr;
        }
        return GuideTargets::Element(object, data().ChildName);
    }
};

/// A block that is closed this way presses its button all the same.
struct TriggerAction_CloseFocusUI : TriggerAction {
    bool Doing() override {
        // Blocks and focus overlays are kept under one name, so this closes both kinds. A paused
        // action then sees its overlay gone and ends too.
        triggerSystem().CloseCreateUIInfo(GuideNames::Overlays);
        return true;
    }
};

} // namespace

void RegisterOverlayActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_BlockButtonsExceptOne, TriggerAction_BlockButtonsExceptOneByParentName,
                 TriggerAction_BlockButtonsExceptOneByProperty, TriggerAction_BlockButtonsExceptOneByPropertyBool,
                 TriggerAction_FocusUIView, TriggerAction_FocusUIObject, TriggerAction_FocusUIViewByProperty,
                 TriggerAction_FocusUIViewByPropertyBool, TriggerAction_CloseFocusUI>();
}

} // namespace game
