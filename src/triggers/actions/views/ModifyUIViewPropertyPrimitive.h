/// The base of the actions that write a variable into a property of a view. T is the exact type of both.
#pragma once

#include "triggers/engine/ViewProperty.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/views/ViewController.h"

namespace game {

template <class T>
struct TriggerAction_ModifyUIViewPropertyPrimitive : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName), (PropertyHandle, PropertyName), (Variable, Value))

    bool Doing() override {
        const ViewTable::Item* item = SundriesFunc::GetViewTable(data().UIViewObject_origFileName);
        if (!item || item->name().empty() || !data().Value) return true;
        LoadView();
        SetLoadedView();
        return true;
    }

private:
    /// A view that isn't open is taken from its pool, so a script can prepare it before it shows.
    void LoadView() {
        if (!data().PropertyName.IsStatic()) uiView = TriggerViews::FindOrTake(data().UIViewObject_origFileName);
    }

    void SetLoadedView() const {
        const ViewProperty& property = data().PropertyName;
        if (property.Holds<T>() && (uiView || property.IsStatic())) property.Write(uiView, ReadValue());
    }

    T ReadValue() const {
        if constexpr (std::is_same_v<T, std::string>)
            return data().Value.TextOrNone().value_or("");
        else
            return data().Value.template As<T>();
    }

    engine::Ref<ViewController> uiView;
};

} // namespace game
