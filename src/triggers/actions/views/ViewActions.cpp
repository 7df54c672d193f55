// A script opens and closes views, waits for them, and sets their properties.
#include "core/scene/CurrentScene.h"
#include "triggers/actions/views/ModifyUIViewPropertyPrimitive.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/DeepLinkManager.h"

namespace game {

namespace {

// Opening

/// Takes its view from the pool over frames. A path that the view table doesn't know ends these actions at once.
struct ViewOpener : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName))
    bool wait = false; ///< the pool hasn't answered yet
    engine::Ref<ViewController> uiView;

    /// A test that must pass before the view is opened.
    virtual bool IsWanted() const { return true; }
    /// Gets the view from the pool before it is opened.
    virtual void Prepare(const engine::Ref<ViewController>& view) const {}

    const ViewTable::Item* Item() const { return SundriesFunc::GetViewTable(data().UIViewObject_origFileName); }

    /// `onTaken` runs in a later frame, and only when there is a view and still the same scene.
    void TakeView(const std::string& viewName, Action onTaken = {}) {
        wait = true;
        engine::AsyncStepExecutor::Start(Take(viewName, WhileAlive([this, onTaken](const engine::Ref<View>& view) {
                                                  wait = false;
                                                  if (Keep(view)) onTaken();
                                              })));
    }
    bool Keep(const engine::Ref<View>& view) {
        if (!view || !view->As<ViewController>()) return false;
        uiView = view->As<ViewController>();
        Prepare(uiView);
        return true;
    }

    static engine::Routine Take(std::string viewName, ViewPool::ViewTaken callback) {
        const CurrentScene scene;
        const auto taking = ViewPool::AddOrGetUsingAsyncOperation::Start(std::move(viewName));
        co_await engine::NextFrame();
        const engine::Ref<View> view = co_await taking;
        callback(scene.IsOver() ? nullptr : view);
    }
};

/// Opens only while a static property has the wanted value, and sets `PropertyName2` of the view before.
template <class Opener>
struct CheckingProperty : Opener {
    MORE_PARAMETERS(Opener, (ViewProperty, PropertyName), (VariableParameter, Value), (ViewProperty, PropertyName2))

    bool IsWanted() const override {
        const std::optional<bool> value = data().PropertyName.template ReadOfClass<bool>();
        return value && *value == data().Value.Bool();
    }
    void Prepare(const engine::Ref<ViewController>& view) const override { data().PropertyName2.Write(view, true); }
};

/// Done when the view begins to hide.
struct TriggerAction_OpenAndWaitUIView : ViewOpener {
    bool showing = false;

    /// Asked once the view is on its way out.
    virtual bool IsOver() const { return true; }

    bool Doing() override {
        if (!showing) {
            const ViewTable::Item* item = Item();
            if (!item || !IsWanted()) return true;
            TakeView(item->name(), [this] { uiView->Open(); });
            showing = true;
        }
        if (wait || (uiView && uiView->IsShowingOrShown()) || !IsOver()) return false;
        showing = false;
        return true;
    }
};

/// With `waitForClose` it also waits for that property of the view, as for a chain of popups.
struct TriggerAction_OpenAndWaitUIViewCheckProperty : CheckingProperty<TriggerAction_OpenAndWaitUIView> {
    MORE_PARAMETERS(CheckingProperty, (PropertyHandle, waitForClose))
    bool IsOver() const override { return !uiView.WasSet() || data().waitForClose.Read<bool>(uiView).value_or(true); }
};

/// Later runs open the view of the first one again, as long as that exists.
struct TriggerAction_OpenOrCloseUIView : ViewOpener {
    MORE_PARAMETERS(ViewOpener, (bool, OpenOrClose))
    bool doCreate = false; ///< this run has asked the pool

    bool Doing() override {
        const ViewTable::Item* item = Item();
        if (!item) return true;
        if (!data().OpenOrClose) {
            if (const auto open = SundriesFunc::FindUIView(item->viewClassName())) open->Close();
            return true;
        }
        if (!IsWanted()) return true;
        if (!doCreate) {
            doCreate = true;
            if (uiView)
                Keep(ViewPool::Instance()->GetUsing(item->name())); // once closed, it is its pool's to give away
            else
                TakeView(item->name());
        }
        if (wait) return false;
        doCreate = false;
        if (uiView) uiView->Open();
        return true;
    }
};

struct TriggerAction_OpenOrCloseUIViewCheckProperty : CheckingProperty<TriggerAction_OpenOrCloseUIView> {};

/// Done at its second poll, however long the move takes. A run during that move starts none of its own.
struct TriggerAction_OpenUIViewByDeeplink : TriggerAction {
    PARAMETERS((Variable, DeepLink))
    engine::RoutineHandle moving;
    bool isStarted = false;

    bool Doing() override {
        if (std::exchange(isStarted, false) || moving.IsRunning()) return true;
        const std::string deepLink = data().DeepLink.Text();
        moving = engine::AsyncStepExecutor::Start(DeepLinkManager::MoveWithDeepLinkByCoroutine(deepLink, Tween::Yes));
        isStarted = true;
        return false;
    }
};

// Properties

struct TriggerAction_ModifyUIViewProperty : TriggerAction_ModifyUIViewPropertyPrimitive<std::int32_t> {};
struct TriggerAction_ModifyUIViewPropertyFloat : TriggerAction_ModifyUIViewPropertyPrimitive<float> {};
struct TriggerAction_ModifyUIViewPropertyBool : TriggerAction_ModifyUIViewPropertyPrimitive<bool> {};
struct TriggerAction_ModifyUIViewPropertyString : TriggerAction_ModifyUIViewPropertyPrimitive<std::string> {};

/// Chooses one of several views by `DiffPropertyName`, and stays with it for as long as it exists.
template <class T>
struct ModifyChosenView : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName), (PropertyHandle, DiffPropertyName), (Variable, DiffValue),
               (OperatorType, Operator), (PropertyHandle, PropertyName), (Variable, Value))
    engine::Ref<View> uiView;

    bool Doing() override {
        const auto matches = [&](const engine::Ref<View>& view) {
            const auto value = data().DiffPropertyName.template Read<std::int32_t>(view);
            return value && OperatorCompareTo(data().Operator, *value, data().DiffValue.Int());
        };
        if (!uiView) uiView = TriggerViews::Choose(data().UIViewObject_origFileName, matches);
        if (uiView && data().Value && data().PropertyName.template Holds<T>())
            data().PropertyName.Write(uiView, data().Value.template As<T>());
        return true;
    }
};

struct TriggerAction_ModifyUIViewPropertyCondition : ModifyChosenView<std::int32_t> {};
struct TriggerAction_ModifyUIViewPropertyConditionFloat : ModifyChosenView<float> {};
struct TriggerAction_ModifyUIViewPropertyConditionBool : ModifyChosenView<bool> {};

} // namespace

void RegisterViewActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_OpenAndWaitUIView, TriggerAction_OpenAndWaitUIViewCheckProperty,
                 TriggerAction_OpenOrCloseUIView, TriggerAction_OpenOrCloseUIViewCheckProperty,
                 TriggerAction_OpenUIViewByDeeplink, TriggerAction_ModifyUIViewProperty,
                 TriggerAction_ModifyUIViewPropertyFloat, TriggerAction_ModifyUIViewPropertyBool,
                 TriggerAction_ModifyUIViewPropertyString, TriggerAction_ModifyUIViewPropertyCondition,
                 TriggerAction_ModifyUIViewPropertyConditionFloat, TriggerAction_ModifyUIViewPropertyConditionBool>();
}

} // namespace game
