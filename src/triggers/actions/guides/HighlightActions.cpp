// A script marks a button, and blocks nothing.

#include "engine/canvas/widgets/Button.h"
#include "triggers/actions/guides/GuideTargets.h"
#include "triggers/tutorial/HighlightButtonComponent.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

/// The highlight stays until its button is pressed; with `PauseAction` the action waits for that.
struct HighlightAction : TriggerAction {
    PARAMETERS((std::string, UIViewObject_origFileName), (std::string, ChildName), (bool, PauseAction),
               (SceneObject, Effect), (std::string, Effect_origFileName), (std::int32_t, Width), (std::int32_t, Height),
               (float, OffsetX), (float, OffsetY))
    bool showing = false;
    // The highlight that Remove destroys. Emptied by a press of the button, and replaced when the
    // list shows the highlight on another button.
    engine::Ref<HighlightButtonComponent> highlightBase;
    // Present only when AttachHighlight returns a list's carrier along with the highlight. It is
    // then asked which highlight is the current one.
    engine::Ref<HighlightButtonList> m_carrier;

    virtual bool IsComplete() const { return GuideTargets::IsKnown(data().UIViewObject_origFileName); }
    virtual engine::Ref<View> FindView() const = 0;
    virtual HighlightLook Look() const {
        return {.effectName = data().Effect_origFileName,
                .offset = {data().OffsetX, data().OffsetY},
                .size = {static_cast<float>(data().Width), static_cast<float>(data().Height)},
                .duration = 1.0f};
    }

    bool Doing() final {
        // Checked before anything else, so an action with an unknown view ends at once and doesn't
        // wait for a scene load.
        if (!IsComplete()) return true;
        if (!showing) {
            if (UI::Manager::doSceneLoading()) return false;
            // The button must sit on the found object itself, as its children aren't searched.
            // Without one the action ends and `showing` stays false.
            const auto button = GuideTargets::ComponentOn<engine::Button>(
                GuideTargets::ElementOrView(FindView(), data().UIViewObject_origFileName, data().ChildName));
            if (!button) return true;
            Attach(*button);
        }
        // Without `PauseAction` the run ends here and the highlight stays, kept by the trigger
        // system and removed by its button's callbacks.
        if (data().PauseAction) {
            // Its list may have been filled anew. The first button, which may show another record now, leaves it alone.
            const auto highlight = highlightBase || !m_carrier ? highlightBase : m_carrier->Carried();
            // A highlight that is switched off, not only one that is gone, ends the wait as well.
            if (highlight && highlight->IsActiveAndEnabled()) return false;
            // Stored first so that Remove destroys the highlight the list carries now, and not
            // only the one that was attached at the start.
            highlightBase = highlight;
            Remove();
        }
        showing = false;
        return true;
    }

    // Puts the highlight on and registers two callbacks for the press: one for this action's own
    // state, one that works without the action.
    void Attach(engine::Button& button) {
        const auto [highlight, carrier] = HighlightButtonComponent::AttachHighlight(button, Look());
        highlightBase = highlight;
        m_carrier = carrier;
        // A press empties `highlightBase`, so a paused action without a carrier finds nothing to
        // wait for at its next poll. WhileAlive is needed because the button can outlast the
        // action.
        button.Clicked().Add(engine::Callback<>(WhileAlive([this] { Remove(); })));
        // The script may have ended by the time of the press.
        button.Clicked().Add({highlight, [highlight] { engine::DestroyNow(highlight); }});
        // These entries are what TriggerAction_QuestCloseHighlightUI goes through later, so they
        // must be made under the same two names.
        triggerSystem().AddCreateComponentInfo(GuideNames::Highlights, highlight);
        if (carrier) triggerSystem().AddCreateComponentInfo(GuideNames::HighlightCarriers, carrier);
        showing = true;
    }

    void Remove() {
        // The field is emptied before the highlight is destroyed, so a second call, by the press
        // and then by Doing, does nothing.
        if (const auto highlight = std::exchange(highlightBase, nullptr)) engine::DestroyNow(highlight);
    }
};

/// Named "QuestHighlightUIButton" in files. The only one whose button swings.
struct TriggerAction_HighlightUIButton : HighlightAction {
    MORE_PARAMETERS(HighlightAction, (engine::Curve, Curve), (float, duration), (float, startAngle), (float, endAngle))

    engine::Ref<View> FindView() const override { return TriggerViews::FindOpen(data().UIViewObject_origFileName); }
    // Takes the common look and replaces only the duration, curve and angles. The other highlights
    // keep the fixed duration of 1.
    HighlightLook Look() const override {
        HighlightLook look = HighlightAction::Look();
        look.duration = data().duration;
        look.curve = data().Curve;
        look.angle = {data().startAngle, data().endAngle};
        return look;
    }
};

/// Looks in the view whose property has the value. The operator doesn't count.
template <class T>
struct TriggerAction_QuestHighlightUIButtonByPropertyType : HighlightAction {
    MORE_PARAMETERS(HighlightAction, (PropertyHandle, PropertyName), (Variable, Value), (OperatorType, Operator))

    bool IsComplete() const override { return data().PropertyName && HighlightAction::IsComplete(); }
    // T decides how the value is read and with which type the property is compared. A whole number
    // of 7 finds the view whose property is 7.
    engine::Ref<View> FindView() const override {
        return GuideTargets::ViewByProperty(data().UIViewObject_origFileName, data().PropertyName,
                                            data().Value.template As<T>());
    }
};

struct TriggerAction_QuestHighlightUIButtonByProperty
    : TriggerAction_QuestHighlightUIButtonByPropertyType<std::int32_t> {};
struct TriggerAction_QuestHighlightUIButtonByPropertyBool : TriggerAction_QuestHighlightUIButtonByPropertyType<bool> {};

struct TriggerAction_QuestCloseHighlightUI : TriggerAction {
    bool Doing() override {
        // The loop runs over a copy, so that entries may leave the system's list during Clear
        // without disturbing it. Components that are gone or of another type are skipped.
        if (const auto* highlights = triggerSystem().GetCreateComponentInfo(GuideNames::Highlights))
            for (const engine::Ref<engine::Component>& component : std::vector(*highlights))
                if (const auto highlight = component ? component->As<HighlightButtonComponent>() : nullptr)
                    highlight->Clear(); // and with it the carrier of its list
        // Comes after the loop, which needs the highlights alive for Clear. What is still entered
        // under either name is then dropped.
        triggerSystem().DestroyCreateComponentInfo(GuideNames::HighlightCarriers);
        triggerSystem().DestroyCreateComponentInfo(GuideNames::Highlights);
        return true;
    }
};

} // namespace

void RegisterHighlightActions(TriggerRegistry& registry) {
    registry.AddAs<TriggerAction_HighlightUIButton>({"QuestHighlightUIButton"});
    registry.Add<TriggerAction_QuestHighlightUIButtonByProperty, TriggerAction_QuestHighlightUIButtonByPropertyBool,
                 TriggerAction_QuestCloseHighlightUI>();
}

} // namespace game
