// A unit's script sets a property of the view that follows the unit, such as its alert display or its gauge.
// `DiffPropertyName` is the property by which a view of that kind tells whom it follows.

#include "triggers/ai/AIComponent.h"
#include "triggers/engine/ViewProperty.h"
#include "ui/framework/views/View.h"

namespace game {
namespace {

/// `Identity` is what the view knows its unit by, T the type of the property, and `Given` that of the variable.
template <class Identity, class T, class Given>
struct AIModifyUIViewProperty : AIAction {
    PARAMETERS((std::string, UIViewObject_origFileName), (PropertyHandle, DiffPropertyName),
               (PropertyHandle, PropertyName), (Variable, Value))
    engine::Ref<View> uiView;

    bool Doing() override {
        const auto value = static_cast<T>(data().Value.template As<Given>());
        // The pool may have given the view of the last run to another unit.
        if (!uiView || !FollowsMe(uiView)) uiView = FindView();
        if (uiView) data().PropertyName.Write(uiView, value);
        return true;
    }

    engine::Ref<View> FindView() const {
        return TriggerViews::Choose(data().UIViewObject_origFileName,
                                    [this](const engine::Ref<View>& view) { return FollowsMe(view); });
    }

    bool FollowsMe(const engine::Ref<View>& view) const {
        const std::optional<Identity> followed = data().DiffPropertyName.template Read<Identity>(view);
        if constexpr (std::is_same_v<Identity, unique::id>)
            return followed == me()->uniqueID();
        else
            return followed == me()->triggerUnitGroupID;
    }
};

template <class T, class Given = T>
using ByUniqueID = AIModifyUIViewProperty<unique::id, T, Given>;
template <class T>
using ByUnitGroupID = AIModifyUIViewProperty<std::int32_t, T, T>;

struct TriggerAction_AIModifyUIViewPropertyByUniqueID : ByUniqueID<std::int32_t> {};
/// Files give this one an integer.
struct TriggerAction_AIModifyUIViewPropertyFloatByUniqueID : ByUniqueID<float, std::int32_t> {};
struct TriggerAction_AIModifyUIViewPropertyBoolByUniqueID : ByUniqueID<bool> {};
struct TriggerAction_AIModifyUIViewPropertyByUnitGruopID : ByUnitGroupID<std::int32_t> {};
struct TriggerAction_AIModifyUIViewPropertyFloatByUnitGruopID : ByUnitGroupID<float> {};
struct TriggerAction_AIModifyUIViewPropertyBoolByUnitGruopID : ByUnitGroupID<bool> {};

} // namespace

void RegisterAIViewActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_AIModifyUIViewPropertyByUniqueID, TriggerAction_AIModifyUIViewPropertyFloatByUniqueID,
                 TriggerAction_AIModifyUIViewPropertyBoolByUniqueID, TriggerAction_AIModifyUIViewPropertyByUnitGruopID,
                 TriggerAction_AIModifyUIViewPropertyFloatByUnitGruopID,
                 TriggerAction_AIModifyUIViewPropertyBoolByUnitGruopID>();
}

} // namespace game
