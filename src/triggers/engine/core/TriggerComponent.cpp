/*
 * Builds components by registered name, gives them their record of parameters, and copies them
 * into the triggers of other systems. CreateComponent looks the class up and Create does the rest;
 * Clone goes through the same Create, so a copy has its class, trigger, kind and record before any
 * parameter is copied. The parameter work is table-driven: a TriggerRecordClass lists the fields,
 * and the helpers here walk them without knowing the concrete component. The three kinds at the
 * end add their own enum value, and conditions also a group.
 */
#include "triggers/engine/core/TriggerComponent.h"

#include "engine/base/NumberFormat.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

using Record = ITriggerVariableData;

// The table is built once for each enum, on first use. A name that isn't in it gives the enum's
// zero value, so callers can't tell a miss from the member whose value is zero.
template <class Kind>
Kind KindOfName(std::string_view name) {
    // The keys are views of the names in the enum table and don't own their text, so those names
    // have to outlive this map.
    static const auto dicComponentSearch = [] {
        std::unordered_map<std::string_view, Kind> kinds;
        for (const engine::EnumMember& member : EnumTableOf(Kind{}).members)
            kinds.emplace(member.name, static_cast<Kind>(member.value));
        return kinds;
    }();
    const auto found = dicComponentSearch.find(name);
    return found == dicComponentSearch.end() ? Kind{} : found->second;
}

/// Lets the variables and areas of a new record tell which parameter they are.
void NameParameters(const TriggerRecordClass& recordClass, Record& record) {
    // Only the bare pointer of the name is handed over, without a length, so a field's name has to
    // end with a null character.
    recordClass.ForEachField([&](const TriggerField& field) {
        if (field.type == TriggerField::Type::Variable)
            field.In<Record::Variable>(record).parameterName = field.name.data();
        if (field.type == TriggerField::Type::Area) field.In<Record::Area>(record).parameterName = field.name.data();
    });
}

/// Variables and areas become those of the same name in the other system; everything else is shared.
void CopyParameter(const TriggerField& field, Record& from, Record& to, const TriggerSystem& system) {
    using Type = TriggerField::Type;
    // The field finds its member inside whichever record it is given, so one field serves both
    // sides. T must be the member's real type, which is why the switch below pairs each field type
    // with one C++ type.
    const auto copy = [&]<class T>(std::type_identity<T>) { field.In<T>(to) = field.In<T>(from); };
    switch (field.type) {
    case Type::Bool:
        return copy(std::type_identity<bool>());
    case Type::Integer:
        // Copied as four raw bytes, so the member needs no common C++ type here, only a size of 32
        // bits.
        std::memcpy(&field.In<std::byte>(to), &field.In<std::byte>(from), sizeof(std::int32_t));
        return;
    case Type::Float:
        return copy(std::type_identity<float>());
    case Type::Text:
        return copy(std::type_identity<std::string>());
    case Type::Color:
        return copy(std::type_identity<engine::Color>());
    case Type::Curve:
        return copy(std::type_identity<engine::Curve>());
    case Type::Operator:
        return copy(std::type_identity<Record::OperatorType>());
    case Type::SceneObject:
        return copy(std::type_identity<Record::SceneObject>());
    case Type::SoundClip:
        return copy(std::type_identity<Record::SoundClip>());
    case Type::Texture:
        return copy(std::type_identity<Record::TextureAsset>());
    case Type::Property:
        return copy(std::type_identity<Record::PropertyHandle>());
    case Type::Variable:
        // The link is made anew by name: a variable with the keyName "wave" is looked up as "wave"
        // in the other system. Sharing the pointer instead would let two systems change one
        // variable. An unset parameter leaves the new record's field as it was made.
        if (const Record::Variable& variable = field.In<Record::Variable>(from))
            field.In<Record::Variable>(to).target = system.GetCustomVariable(variable->keyName);
        return;
    case Type::Area:
        // As for variables, the area is searched by name, so the target system needs its areas
        // before its triggers are cloned.
        if (const Record::Area& area = field.In<Record::Area>(from))
            field.In<Record::Area>(to).target = system.GetEventArea(area->keyName);
        return;
    }
}

// Both members refer into the component's record, so an entry is valid only while that record
// exists, and writing to the object changes the parameter itself.
struct ObjectWithPath {
    Record::SceneObject& object;
    const std::string& path;
};

/// The scene objects among the parameters whose written path was kept.
std::vector<ObjectWithPath> ObjectsWithPaths(const TriggerComponent& component) {
    std::vector<ObjectWithPath> objects;
    const TriggerRecordClass* recordClass = component.recordClass();
    // This has to come before the record is touched: Create leaves variableData null for a class
    // without a record.
    if (!recordClass) return objects;
    Record& record = *component.variableData;
    recordClass->ForEachField([&](const TriggerField& field) {
        // A path is a text field that names the field it belongs to. Fields without an owner,
        // owners that aren't scene objects, and empty paths are passed over.
        const TriggerField* object = field.PathOwner() ? recordClass->FindField(*field.PathOwner()) : nullptr;
        if (object && object->type == TriggerField::Type::SceneObject && !field.In<std::string>(record).empty())
            objects.push_back({object->In<Record::SceneObject>(record), field.In<std::string>(record)});
    });
    return objects;
}

/// Runs the work, while its parameters keep the memory of the system and the trigger.
engine::Routine RunKept(std::shared_ptr<TriggerSystem>, std::shared_ptr<TriggerObject> trigger, engine::Routine work) {
    // The two unnamed parameters live in this coroutine's frame until the awaited work ends, and
    // that alone keeps the memory. Dropping them as unused would let the work run on freed
    // objects.
    co_await std::move(work);
}

} // namespace

// With duplicate names the first entry wins. An entry with empty text is still found, and so
// differs from a missing one.
std::optional<std::string_view> TriggerParameters::Find(std::string_view name) const {
    for (const Entry& entry : entries)
        if (entry.name == name) return entry.text;
    return std::nullopt;
}

const TriggerRecordClass& TriggerComponent::RecordClass() {
    // Static, because recordClass() hands out the address of what such a function returns.
    static constexpr TriggerRecordClass record{nullptr, {}, [] { return new Record; }};
    return record;
}

std::unique_ptr<TriggerComponent> TriggerComponent::CreateComponent(TriggerObject& triggerObject,
                                                                    ComponentType componentType,
                                                                    std::string_view componentName) {
    const TriggerRegistry::Classes& classes = TriggerSystem::GenerateClassCaching().Of(componentType);
    const auto found = classes.find(componentName);
    // Passes on the registry's key and not the caller's text: componentName is only a view, and
    // the caller's string may be gone before the component is.
    return found == classes.end() ? nullptr : Create(triggerObject, *found->second, found->first);
}

std::unique_ptr<TriggerComponent> TriggerComponent::Create(TriggerObject& triggerObject,
                                                           const TriggerComponentClass& made,
                                                           std::string_view componentName) {
    // SetKind is virtual and pure in the base, so it can't run from the base constructor; it is
    // called here, once the whole object exists. The class is kept by address and has to outlive
    // the component, as recordClass() and Clone read it later.
    std::unique_ptr<TriggerComponent> component(made.make());
    component->m_class = &made;
    component->triggerObject = &triggerObject;
    component->componentName = componentName;
    component->SetKind(componentName);
    if (made.record) {
        component->variableData.reset(made.record().make());
        NameParameters(made.record(), *component->variableData);
    }
    return component;
}

TriggerComponent::TriggerComponent(ComponentType componentType) : componentType(componentType) {}

TriggerComponent::~TriggerComponent() = default;

bool TriggerComponent::OnLoad(const TriggerParameters&) {
    return true;
}

void TriggerComponent::Caching() {}

engine::Routine TriggerComponent::CachingAsync() {
    co_return;
}

bool TriggerComponent::Doing() {
    // By default an event matches, a condition holds, and an action is done at its first poll.
    return true;
}

void TriggerComponent::Finish() {}

void TriggerComponent::Destroy() {}

bool TriggerComponent::needCaching() const {
    return false;
}

// Copies record fields only. Whatever a class keeps outside its record, such as values worked out
// in OnLoad, starts afresh unless an override carries it over, as TriggerCondition does with its
// group.
std::unique_ptr<TriggerComponent> TriggerComponent::Clone(TriggerObject& newTrigger) const {
    std::unique_ptr<TriggerComponent> clone = Create(newTrigger, *m_class, componentName);
    if (const TriggerRecordClass* record = recordClass())
        record->ForEachField([&](const TriggerField& field) {
            CopyParameter(field, *variableData, *clone->variableData, newTrigger.triggerSystem);
        });
    return clone;
}

void TriggerComponent::ReloadSceneObject() {
    // What the search returns replaces the old object even when it is absent, so a failed search
    // clears the parameter.
    for (const auto& [object, path] : ObjectsWithPaths(*this))
        object = TriggerAssets::LoadSceneObject(path);
}

bool TriggerComponent::NeedReloadSceneObjectAsync() const {
    return !ObjectsWithPaths(*this).empty();
}

engine::Routine TriggerComponent::ReloadSceneObjectAsync() {
    // The list lives in the coroutine's frame for the whole loop, so the captured entry stays
    // valid across each wait. The objects load one after another, and the component itself must be
    // kept alive by whoever runs the routine.
    for (const ObjectWithPath& entry : ObjectsWithPaths(*this))
        co_await TriggerAssets::LoadSceneObjectAsync(
            entry.path, [&entry](const engine::Ref<engine::GameObject>& found) { entry.object = found; });
}

TriggerSystem& TriggerComponent::triggerSystem() const {
    return triggerObject->triggerSystem;
}

const TriggerRecordClass* TriggerComponent::recordClass() const {
    return m_class->record ? &m_class->record() : nullptr;
}

std::string TriggerComponent::Describe() const {
    // Indexed by the value of ComponentType, so the order must follow that enum: Condition is 1
    // and gives "condition".
    constexpr std::array words = {"event", "condition", "action"};
    return engine::Format("{0}, {1} {2}", triggerObject->Describe(), words.at(static_cast<std::size_t>(componentType)),
                          componentName);
}

// Refers to the system's current arguments, which the next dispatch overwrites. A routine that
// needs them after a wait should copy them first.
const TriggerArguments& TriggerComponent::Arguments() const {
    return triggerSystem().onEventArgs;
}

engine::RoutineHandle TriggerComponent::StartRoutine(engine::Routine routine) {
    // Both holds are taken before the routine starts. For a system that no shared pointer owns,
    // lock() gives null, whereas shared_from_this() throws for such a trigger.
    return engine::AsyncStepExecutor::Start(
        RunKept(triggerSystem().weak_from_this().lock(), triggerObject->shared_from_this(), std::move(routine)));
}

void TriggerComponent::RaiseWrongSystem() const {
    throw engine::Error("it belongs in another kind of trigger file");
}

// Memory can't show whether the system was freed, since StartRoutine may still hold it. WhileAlive
// therefore tests this separate token.
std::weak_ptr<const void> TriggerComponent::Life() const {
    return triggerObject->m_life;
}

// The three kinds

TriggerEvent::TriggerEvent() : TriggerComponent(Kind) {}

TriggerEvent::EventType TriggerEvent::GetComponentType(std::string_view componentName) {
    return KindOfName<EventType>(componentName);
}

void TriggerEvent::SetKind(std::string_view name) {
    eventType = GetComponentType(name);
}

TriggerCondition::TriggerCondition() : TriggerComponent(Kind) {}

TriggerCondition::ConditionType TriggerCondition::GetComponentType(std::string_view componentName) {
    return KindOfName<ConditionType>(componentName);
}

void TriggerCondition::SetKind(std::string_view name) {
    conditionType = GetComponentType(name);
}

bool TriggerCondition::OnLoad(const TriggerParameters& parameters) {
    // Conditions without the entry all land in "None" and so must hold together. The text is
    // copied into a string, because the parameters are valid only during loading.
    groupName = parameters.Find("OrGroupName").value_or(DefaultGroup);
    return TriggerComponent::OnLoad(parameters);
}

std::unique_ptr<TriggerComponent> TriggerCondition::Clone(TriggerObject& newTrigger) const {
    std::unique_ptr<TriggerComponent> clone = TriggerComponent::Clone(newTrigger);
    // The group isn't a record field, so the base copy misses it and the clone would fall back to
    // "None". The cast holds because the clone is made from the same class as this condition.
    static_cast<TriggerCondition&>(*clone).groupName = groupName;
    return clone;
}

TriggerAction::TriggerAction() : TriggerComponent(Kind) {}

TriggerAction::ActionType TriggerAction::GetComponentType(std::string_view componentName) {
    return KindOfName<ActionType>(componentName);
}

void TriggerAction::SetKind(std::string_view name) {
    actionType = GetComponentType(name);
}

} // namespace game
