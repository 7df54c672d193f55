#include "triggers/engine/core/TriggerSystem.h"

#include "battle/actions/files/SignalValues.h"
#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "triggers/engine/core/TriggerObject.h"
#include "triggers/engine/core/TriggerRelay.h"
#include "triggers/engine/core/TriggerTexts.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

namespace {

template <class Map>
const typename Map::mapped_type* FindByName(const Map& map, std::string_view name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : &found->second;
}

template <class T>
void AddCreated(TriggerSystem::ByName<std::vector<engine::Ref<T>>>& registry, std::string_view name,
                const engine::Ref<T>& created) {
    std::vector<engine::Ref<T>>& list = registry[std::string(name)];
    std::erase_if(list, [&](const engine::Ref<T>& known) { return !known || known == created; });
    list.push_back(created);
}

/// Closing and destroying raise events whose actions may add to the list, so it is emptied first.
template <class T>
std::vector<T> TakeCreated(TriggerSystem::ByName<std::vector<T>>& registry, std::string_view name) {
    const auto found = registry.find(name);
    return found == registry.end() ? std::vector<T>() : std::exchange(found->second, {});
}

/// Also while another view covers it.
bool IsOpen(const engine::Ref<ViewController>& view) {
    const engine::Ref<ViewControllerStack> stack = view ? view->ViewStack() : nullptr;
    return stack && stack->HasViewInStack(view);
}

engine::Routine CacheTrigger(std::shared_ptr<TriggerObject> trigger) {
    co_await trigger->CachingAsync();
}

} // namespace

// Curves

engine::Curve TriggerSystem::CreateAnimationCurve(std::string_view text) {
    const bool hasWholeKeys = std::ranges::count(text, ',') % 4 == 3;
    return CreateAnimationCurve(hasWholeKeys ? GetAnimationFloatArray(text) : std::vector<float>());
}

engine::Curve TriggerSystem::CreateAnimationCurve(std::span<const float> data) {
    return SignalValues::MakeCurve(data);
}

std::string TriggerSystem::GetAnimationCurveKey(const engine::Curve* curve) {
    return curve ? StringExtension::ToStringWithToken(SignalValues::NumbersOf(*curve), ",") : "0,0,0,0,1,1,0,0";
}

std::vector<float> TriggerSystem::GetAnimationFloatArray(std::string_view raw) {
    std::vector<float> numbers;
    for (const std::string_view part : StringExtension::Split(raw, ','))
        numbers.push_back(TriggerTexts::ToFloat(part));
    return numbers;
}

// A system's life

TriggerSystem::TriggerSystem() = default;

TriggerSystem::~TriggerSystem() = default;

void TriggerSystem::Free() {
    const CallScope call(*this);
    m_keptForCall.push_back(weak_from_this().lock());
    m_isLoaded = false;
    ++m_freeCount;

    dicCreateComponentInfo.clear();
    dicCreateUIInfo.clear();
    ForgetStage();
    listReserveEvents.clear();
    for (const std::shared_ptr<TriggerObject>& trigger : std::exchange(listTriggers, {})) {
        m_keptForCall.push_back(trigger);
        trigger->Destroy();
    }

    for (std::vector<TriggerObject*>& listeners : dicEvents)
        listeners.clear();
    listProcessTriggers.clear();
    listCustomValues.clear();
    listUpdateCustomValue.clear();
    dicCustomValue.clear();
    ClearEventAreas();
    dicCreateObjectInfo.clear();
    dicPreloadData.clear();
    onEventArgs = {};
    lastUpdateTime = 0.0f;
    // Last: no trigger hears of it any more.
    for (const auto& [view, outlives] : std::exchange(m_openedViews, {}))
        if (outlives == Outlives::No && IsOpen(view)) view->Close(view->IsVisible() ? Tween::Yes : Tween::No);
}

void TriggerSystem::ForgetStage() {
    ForgetUnitsInAreas();
    dicCreateUnitGroupInfo.clear();
    dicHistoryRemoveUnitGroupInfo.clear();
}

void TriggerSystem::CopyTo(TriggerSystem& clone) const {
    clone.fileName = fileName;
    clone.groupName = groupName;
    clone.m_isLoaded = m_isLoaded;

    ByName<std::shared_ptr<TriggerCustomVariable>> constants;
    for (const auto& [name, variable] : dicCustomValue) {
        std::shared_ptr<TriggerCustomVariable> unshared;
        std::shared_ptr<TriggerCustomVariable>& copy =
            TriggerCustomVariable::IsSharedName(variable->keyName)
                ? constants[engine::EnumText(variable->userType) + '.' + variable->StoredText()]
                : unshared;
        if (!copy) {
            copy = variable->Clone();
            clone.ListCustomValue(copy);
        }
        clone.dicCustomValue.emplace(name, copy);
    }
    for (const std::shared_ptr<TriggerEventArea>& area : listEventAreas)
        clone.AddEventArea(area->Clone());
    for (const std::shared_ptr<TriggerObject>& trigger : listTriggers)
        clone.listTriggers.emplace_back(trigger->Clone(clone))->CalculateConditionGroup();
    clone.CalculateEventDictionary();
}

void TriggerSystem::ListCustomValue(const std::shared_ptr<TriggerCustomVariable>& variable) {
    listCustomValues.push_back(variable);
    if (variable->NeedUpdate()) listUpdateCustomValue.push_back(variable);
}

void TriggerSystem::CalculateEventDictionary() {
    for (std::vector<TriggerObject*>& listeners : dicEvents)
        listeners.clear();
    for (const std::shared_ptr<TriggerObject>& trigger : listTriggers) {
        if (!trigger->enable) continue;
        for (const auto& event : trigger->listEvents) {
            std::vector<TriggerObject*>& listeners = dicEvents.at(static_cast<std::size_t>(event->eventType));
            if (!listeners.empty() && listeners.back() == trigger.get()) continue;
            listeners.push_back(trigger.get());
            CalculateAdditionalFlag(*trigger);
        }
    }
}

void TriggerSystem::AddBuiltInTrigger(std::string_view eventName) {
    const std::shared_ptr<TriggerObject>& trigger = listTriggers.emplace_back(std::make_shared<TriggerObject>(*this));
    trigger->triggerName = eventName;
    if (auto event = TriggerComponent::CreateComponent(*trigger, TriggerEvent::Kind, eventName))
        trigger->AddComponent(std::move(event));
}

// What the file's components hold

void TriggerSystem::CachingTrigger() {
    const CallScope call(*this);
    for (std::size_t index = 0; index < listTriggers.size(); ++index)
        if (listTriggers[index]->enable && listTriggers[index]->needCaching) listTriggers[index]->Caching();
}

engine::Routine TriggerSystem::CachingTriggerAsync() {
    const std::shared_ptr<TriggerSystem> self = weak_from_this().lock();
    std::vector<engine::RoutineHandle> running;
    for (std::size_t index = 0; index < listTriggers.size(); ++index)
        if (listTriggers[index]->enable && listTriggers[index]->needCaching)
            running.push_back(engine::AsyncStepExecutor::Start(CacheTrigger(listTriggers[index])));
    while (std::ranges::any_of(running, &engine::RoutineHandle::IsRunning))
        co_await engine::NextFrame();
}

void TriggerSystem::ReloadSceneObject() {
    for (const std::shared_ptr<TriggerObject>& trigger : listTriggers)
        trigger->ReloadSceneObject();
}

engine::Routine TriggerSystem::ReloadSceneObjectAsync() {
    const std::shared_ptr<TriggerSystem> self = weak_from_this().lock();
    for (std::size_t index = 0; index < listTriggers.size(); ++index)
        co_await listTriggers[index]->ReloadSceneObjectAsync();
}

// Look-ups

engine::Ref<engine::Object> TriggerSystem::GetPreloadData(std::string_view assetName) const {
    const engine::AssetRef<engine::Object>* asset = FindByName(dicPreloadData, assetName);
    return asset ? asset->Get() : nullptr;
}

std::shared_ptr<TriggerCustomVariable> TriggerSystem::GetCustomVariable(std::string_view keyName) const {
    const auto* variable = FindByName(dicCustomValue, keyName);
    return variable ? *variable : nullptr;
}

std::shared_ptr<TriggerCustomVariable> TriggerSystem::GetCustomVariable(const TriggerVariable& keyVariable) const {
    const auto* custom = dynamic_cast<const TriggerCustomVariable*>(&keyVariable);
    return custom ? GetCustomVariable(custom->keyName) : nullptr;
}

// What actions made

void TriggerSystem::AddCreateUIInfo(std::string_view uiName, const engine::Ref<ViewController>& view,
                                    Outlives outlives) {
    AddCreated(dicCreateUIInfo, uiName, view);
    m_openedViews.push_back({view, outlives});
}

bool TriggerSystem::HasOpenView() const {
    return std::ranges::any_of(m_openedViews, IsOpen, &OpenedView::view);
}

const std::vector<engine::Ref<ViewController>>* TriggerSystem::GetCreateUIInfo(std::string_view uiName) const {
    return FindByName(dicCreateUIInfo, uiName);
}

void TriggerSystem::CloseCreateUIInfo(std::string_view uiName) {
    for (const engine::Ref<ViewController>& view : TakeCreated(dicCreateUIInfo, uiName))
        if (view && view->IsVisible()) view->Close(Tween::Yes);
}

void TriggerSystem::AddCreateComponentInfo(std::string_view compName, const engine::Ref<engine::Component>& comp) {
    AddCreated(dicCreateComponentInfo, compName, comp);
}

const std::vector<engine::Ref<engine::Component>>*
TriggerSystem::GetCreateComponentInfo(std::string_view compName) const {
    return FindByName(dicCreateComponentInfo, compName);
}

void TriggerSystem::DestroyCreateComponentInfo(std::string_view compName) {
    for (const engine::Ref<engine::Component>& component : TakeCreated(dicCreateComponentInfo, compName))
        if (component) engine::DestroyNow(component);
}

/// A view that has closed may serve another script from its pool.
void TriggerSystem::ForgetClosedViews() {
    std::erase_if(m_openedViews, [](const OpenedView& opened) { return !IsOpen(opened.view); });
}

void TriggerSystem::UpdateGarbageCreateEffect() {
    for (auto& [name, objects] : dicCreateObjectInfo)
        std::erase_if(objects,
                      [](const engine::Ref<engine::GameObject>& object) { return !object || !object->IsActiveSelf(); });
}

// What the kinds of system may add

float TriggerSystem::timer() const {
    return 0.0f;
}

void TriggerSystem::UpdateCommonGlobalVariable() {
    elapsedGameTime = timer();
}

void TriggerSystem::CreateDefaultEvent() {}
void TriggerSystem::CalculateAdditionalFlag(TriggerObject&) {}
void TriggerSystem::DoEnterAction(TriggerObject&) {}
void TriggerSystem::OnPreEvent(EventType, TriggerArguments&) {}
void TriggerSystem::OnPreCondition(EventType, TriggerObject&) {}

} // namespace game
