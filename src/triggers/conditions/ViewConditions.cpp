// Questions about views: whether one is open, and what its properties say.
#include "triggers/engine/core/TriggerFamily.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

namespace {

// Shared by the conditions about one view, which it names by template path. The view is looked up
// anew on each call, so the answer follows views that open and close between checks.
struct ViewCondition : TriggerCondition {
    PARAMETERS((std::string, UIViewObject_origFileName))
    engine::Ref<ViewController> OpenView() const { return TriggerViews::FindOpen(data().UIViewObject_origFileName); }
};

struct TriggerCondition_CheckOpenCloseUI : ViewCondition {
    MORE_PARAMETERS(ViewCondition, (bool, ShowHide))
    bool Doing() override { return static_cast<bool>(OpenView()) == data().ShowHide; }
};

struct TriggerCondition_CheckShowHideState : ViewCondition {
    MORE_PARAMETERS(ViewCondition, (bool, ShowState))
    bool Doing() override {
        const engine::Ref<ViewController> view = OpenView();
        // A view that is open but neither showing nor shown counts the same as one that isn't
        // open: both satisfy ShowState false.
        return (view && view->IsShowingOrShown()) == data().ShowState;
    }
};

/// The condition never holds for a view that the table doesn't know.
struct TriggerCondition_QuestCheckShowUI : ViewCondition {
    MORE_PARAMETERS(ViewCondition, (bool, Show))
    bool Doing() override {
        const engine::Ref<ViewController> view = OpenView();
        // The table check stands outside the comparison, otherwise Show false would hold for an
        // unknown path. For a known one, Show false holds when the view isn't open or is already
        // hiding.
        return SundriesFunc::GetViewTable(data().UIViewObject_origFileName) &&
               (view && !view->IsHiding()) == data().Show;
    }
};

struct TriggerCondition_CheckUIViewStackCurrent : ViewCondition {
    bool Doing() override {
        const engine::Ref<ViewController> view = OpenView();
        // The view is compared with the top of the stack that it is on itself, so what other
        // stacks show has no influence.
        return view && view->CurrentStack()->CurrentView() == view;
    }
};

/// Keeps the view that it has found for as long as that exists, also when it has gone back to its pool.
template <class T>
struct TriggerCondition_CheckUIViewPropertyPrimitive : ViewCondition {
    MORE_PARAMETERS(ViewCondition, (PropertyHandle, PropertyName), (Variable, Value), (OperatorType, Operator))
    engine::Ref<ViewController> uiView;

    bool Doing() override {
        const std::string& path = data().UIViewObject_origFileName;
        // A missing Value fails at once, whatever the operator, instead of being compared as some
        // default.
        if (path.empty() || !data().Value) return false;
        const ViewProperty& property = data().PropertyName;
        // A static property needs no view, so none is searched for. Otherwise the check can have
        // an effect of its own: when the view isn't open, a hidden one may be taken from the pool
        // to read from.
        if (!property.IsStatic() && !uiView) uiView = TriggerViews::FindOrTake(path);
        const std::optional<T> value = property.Read<T>(uiView);
        // Where nothing could be read, the condition fails before the operator is applied, so even
        // a test for inequality doesn't hold.
        return value && OperatorCompareTo(data().Operator, *value, data().Value.template As<T>());
    }
};

// Property values are read without conversion, so the condition must fit the property's type: this
// one fails for a float property, whatever its value.
struct TriggerCondition_CheckUIViewProperty : TriggerCondition_CheckUIViewPropertyPrimitive<std::int32_t> {};
struct TriggerCondition_CheckUIViewPropertyFloat : TriggerCondition_CheckUIViewPropertyPrimitive<float> {};
struct TriggerCondition_CheckUIViewPropertyBool : TriggerCondition_CheckUIViewPropertyPrimitive<bool> {};

} // namespace

void RegisterViewConditions(TriggerRegistry& registry) {
    // Only concrete conditions are listed. ViewCondition and the property template are bases that
    // scripts reach through these structs.
    registry
        .Add<TriggerCondition_CheckOpenCloseUI, TriggerCondition_CheckShowHideState, TriggerCondition_QuestCheckShowUI,
             TriggerCondition_CheckUIViewStackCurrent, TriggerCondition_CheckUIViewProperty,
             TriggerCondition_CheckUIViewPropertyFloat, TriggerCondition_CheckUIViewPropertyBool>();
}

} // namespace game
