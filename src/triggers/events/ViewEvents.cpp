// Views come and go, and their buttons are clicked.
#include "engine/canvas/widgets/Button.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/views/View.h"

#include <algorithm>

namespace game {

namespace {

/// Null in a system that is neither a stage's nor a quest's.
QZTriggerOnClickButtonSystem* ClickRegisterOf(TriggerSystem& system) {
    if (auto* stage = dynamic_cast<QZStageTriggerSystem*>(&system)) return &stage->onClickButtonSystem;
    if (auto* quest = dynamic_cast<QZQuestTriggerSystem*>(&system)) return &quest->onClickButtonSystem;
    return nullptr;
}

/// Its first argument is a view, and it names one by the path of its template.
struct ViewEvent : TriggerEvent {
    PARAMETERS((std::string, UIViewObject_origFileName))

    /// Null for a path that the view table doesn't know.
    const ViewTable::Item* Item() const {
        const std::string& path = data().UIViewObject_origFileName;
        return path.empty() ? nullptr : SundriesFunc::GetViewTable(path);
    }
    engine::Ref<View> RaisedView() const { return GetArgument<engine::Ref<View>>(0); }
    bool IsOfItsView() const {
        const ViewTable::Item* item = Item();
        return item && RaisedView() && RaisedView()->viewName() == item->name();
    }
};

struct TriggerEvent_OnUIViewStackCurrent : ViewEvent {
    MORE_PARAMETERS(ViewEvent, (bool, isPushView))
    bool Doing() override { return IsOfItsView() && GetArgument<bool>(1) == data().isPushView; }
};

struct TriggerEvent_QuestOnOpenCloseUI : ViewEvent {
    enum class TimingEnum : std::int32_t { Always, FirstOrLast };
    MORE_PARAMETERS(ViewEvent, (bool, ShowHide), (bool, IsDid), (TimingEnum, Timing))
    bool Doing() override {
        return GetArgument<bool>(1) == data().ShowHide && GetArgument<bool>(2) == data().IsDid &&
               (data().Timing != TimingEnum::FirstOrLast || GetArgument<bool>(3)) && IsOfItsView();
    }
};

struct TriggerEvent_QuestOnRefreshListByUI : ViewEvent {
    MORE_PARAMETERS(ViewEvent, (std::string, ChildName))
    bool Doing() override {
        const ViewTable::Item* item = Item();
        const auto list = GetArgument<engine::Ref<engine::Component>>(1);
        return item && RaisedView() && list && RaisedView()->Name() == item->name() && list->Name() == data().ChildName;
    }
};

/// Reserves its button, so that OnOpenCloseUISystem listens to it whenever its view is up.
struct TriggerEvent_OnClickButton : ViewEvent {
    MORE_PARAMETERS(ViewEvent, (std::string, ChildName))

    bool OnLoad(const TriggerParameters& parameters) override {
        if (std::vector<std::string>* names = ReservedNames()) names->push_back(data().ChildName);
        return true;
    }
    void Finish() override {
        std::vector<std::string>* names = ReservedNames();
        if (!names) return;
        // Another trigger may wait for the same button.
        if (const auto own = std::ranges::find(*names, data().ChildName); own != names->end()) names->erase(own);
    }
    bool Doing() override {
        const auto button = GetArgument<engine::Ref<engine::Button>>(1);
        return ClickRegisterOf(triggerSystem()) && IsOfItsView() && button && button->Name() == data().ChildName;
    }

    std::vector<std::string>* ReservedNames() const {
        QZTriggerOnClickButtonSystem* clicks = ClickRegisterOf(triggerSystem());
        const ViewTable::Item* item = clicks && !data().ChildName.empty() ? Item() : nullptr;
        return item ? &clicks->dicReserveOnClickEvent[item->name()] : nullptr;
    }
};

/// Built in: listens to a view's reserved buttons from its appearing to its disappearing, and never matches.
struct TriggerEvent_OnOpenCloseUISystem : TriggerEvent {
    struct Hook {
        engine::Ref<View> view;
        engine::Ref<engine::Button> button;
        engine::Callback<> listener;
    };
    std::vector<Hook> hooks;

    bool Doing() override {
        const auto view = GetArgument<engine::Ref<View>>(0);
        const bool isShown = GetArgument<bool>(1);
        const bool isDone = GetArgument<bool>(2);
        if (!view || isDone) return false;
        // A view that is shown anew without having disappeared must not get its hooks twice.
        RemoveHooks([&](const Hook& hook) { return hook.view == view || !hook.view; });
        if (isShown) AddHooks(view);
        return false;
    }
    void Destroy() override {
        RemoveHooks([](const Hook&) { return true; });
    }

    void AddHooks(const engine::Ref<View>& view) {
        const QZTriggerOnClickButtonSystem* clicks = ClickRegisterOf(triggerSystem());
        if (!clicks || !clicks->dicReserveOnClickEvent.contains(view->Name())) return;
        for (const std::string& childName : clicks->dicReserveOnClickEvent.at(view->Name())) {
            const auto child = SundriesFunc::FindChildObject(&view->Owner(), childName);
            const auto button = child ? child->GetComponent<engine::Button>() : nullptr;
            const auto isItsHook = [&](const Hook& hook) { return hook.view == view && hook.button == button; };
            if (!button || std::ranges::any_of(hooks, isItsHook)) continue;
            const auto tell = [=, this] {
                if (!ClickRegisterOf(triggerSystem())->isMuted)
                    triggerSystem().OnEvent(EventType::OnClickButton, {view, button});
            };
            const engine::Callback<> listener(view, WhileAlive(tell));
            button->Clicked().Add(listener);
            hooks.push_back({view, button, listener});
        }
    }

    template <class Chosen>
    void RemoveHooks(const Chosen& isChosen) {
        for (const Hook& hook : hooks)
            if (hook.button && isChosen(hook)) hook.button->Clicked().Remove(hook.listener);
        std::erase_if(hooks, isChosen);
    }
};

} // namespace

void RegisterViewEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_OnUIViewStackCurrent, TriggerEvent_QuestOnOpenCloseUI,
                 TriggerEvent_QuestOnRefreshListByUI, TriggerEvent_OnClickButton, TriggerEvent_OnOpenCloseUISystem>();
}

} // namespace game
