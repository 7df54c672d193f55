/*
 * Turns the parameters of a trigger file, or of its saved asset, into the filled record of a
 * component. Both LoadComponent overloads create the component, walk its record's fields through
 * FillRecord, warn of parameters that no field takes, and call OnLoad last, when the record is
 * complete. For a field with a value, ParameterWriter picks the conversion by the value's kind and
 * stores the result only if the field has that type. A fault that it logs leaves the field as it
 * was, while an exception ends the loading of the component.
 */
#include "triggers/engine/files/TriggerComponentReader.h"

#include "assets/loader/AssetLoads.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/text/TextFault.h"
#include "engine/draw/assets/Texture.h"
#include "engine/sound/AudioClip.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/core/TriggerRecord.h"
#include "triggers/engine/core/TriggerRegistry.h"
#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/core/TriggerTexts.h"
#include "triggers/engine/files/TriggerXml.h"

namespace game {

namespace {

/// Fills one field of a component's record, if the value is of the field's type.
class ParameterWriter {
public:
    using Record = ITriggerVariableData;
    using SystemType = TriggerSystemVariable::SystemType;
    using UserType = TriggerUserVariable::UserType;

    // Keeps references to the component and the field, so a writer must not outlive either; the
    // loaders make one for each field that they fill.
    ParameterWriter(TriggerComponent& component, const TriggerField& field, LoadImmidiate loadImmidiate)
        : m_component(component), m_field(field), m_loadImmidiate(loadImmidiate) {}

    // Splits the text and goes on by its kind: "UserValue.Float:1.5" reaches UserValue with Float
    // and 1.5, which fits a float field and is reported for an integer one.
    void FromText(std::string_view text) {
        const std::optional<TriggerValueText> parts = TriggerValueText::Parse(text);
        if (!parts) return ComplainOfForm();
        switch (parts->kind) {
        case TriggerVariable::VariableType::CustomValue:
            return CustomValue(parts->value);
        case TriggerVariable::VariableType::UserValue:
            return UserValue(parts->userType(), parts->Literal());
        case TriggerVariable::VariableType::SystemValue:
            if (const std::optional<SystemType> type = parts->systemType()) return SystemValue(*type, parts->value);
            return Complain("is of an unknown kind");
        }
    }

    void FromAsset(const TriggerDataAsset& asset, const TriggerDataAsset::KeyValuePairWithVariable& pair) {
        // An index of None points to no entry in the asset's tables, so it must be caught before
        // the lookups below. Only the written text is left to report: "CustomValue.Integer:wave"
        // is reported as wave.
        if (pair.index == TriggerDataAsset::None)
            return ComplainOfName(TriggerTexts::SecondPiece(pair.value, ':').value_or(pair.value), Undeclared);
        switch (pair.variableType) {
        case TriggerVariable::VariableType::CustomValue:
            return CustomValue(asset.At(asset.customValues, pair.index).key);
        case TriggerVariable::VariableType::UserValue:
            return UserValue(asset, asset.At(asset.userValues, pair.index).indexOfUserType);
        case TriggerVariable::VariableType::SystemValue:
            return SystemValue(asset, asset.At(asset.systemValues, pair.index).indexOfSystemType);
        }
    }

    void ComplainOfForm() const { Complain("isn't written as Kind.SubKind:value"); }

private:
    static constexpr std::string_view Undeclared = "the file doesn't declare";

    void CustomValue(std::string_view name) {
        // The field has to be of type Variable. A named variable is linked, not read, so a plain
        // float field can't take a custom value even if the variable holds a float.
        StoreNamed<Record::Variable>(m_component.triggerSystem().GetCustomVariable(name), name);
    }

    // The stored alternative must match the type, or std::get throws; FillRecord then adds the
    // field and the component to the message.
    void UserValue(UserType type, const TriggerUserVariable::Stored& value) {
        switch (type) {
        case UserType::Float:
            return Store(std::get<float>(value));
        case UserType::Integer:
            return StoreInteger(std::get<std::int32_t>(value));
        case UserType::Boolean:
            return Store(std::get<bool>(value));
        case UserType::String:
            return Store(std::get<std::string>(value));
        case UserType::Color:
            // A color is stored as hexadecimal text, so it is converted here before it can fit a
            // color field.
            return Store(TriggerColorIn(std::get<std::string>(value)));
        case UserType::AnimationCurve:
            return Store(TriggerSystem::CreateAnimationCurve(std::get<std::string>(value)));
        // A literal is stored once, at load, but a range draws at every read and a timer changes
        // over time. Only a field that links to a named variable can follow them.
        case UserType::IntegerRandom:
        case UserType::FloatRandom:
        case UserType::Timer:
            return Complain("can be a range or a timer only as a custom value");
        default:
            return Complain("is of an unknown kind");
        }
    }

    void UserValue(const TriggerDataAsset& asset, const TriggerDataAsset::IndexOfUserType& value) {
        // Colors and curves have tables of their own in the asset and are taken from there. Other
        // types share the checks of the overload above, which would otherwise expect both of these
        // as text.
        if (value.userType == UserType::Color) return Store(asset.At(asset.colors, value.index));
        if (value.userType == UserType::AnimationCurve)
            return Store(TriggerSystem::CreateAnimationCurve(asset.At(asset.animationCurves, value.index).data));
        UserValue(value.userType, asset.StoredValueOf(value));
    }

    // A texture is loaded at once in either mode. Game objects and audio clips are loaded here
    // only in immediate mode; otherwise they have to be among the trigger system's preloaded data
    // already.
    void SystemValue(SystemType type, std::string_view text) {
        switch (type) {
        case SystemType::EventArea:
            return StoreNamed<Record::Area>(m_component.triggerSystem().GetEventArea(text), text);
        case SystemType::Operator:
            // An unknown operator name raises no complaint: StringToOperator gives Equal for it.
            return Store(TriggerSystemVariable::StringToOperator(text));
        case SystemType::Property:
            return StoreProperty(text);
        case SystemType::Texture:
            return StoreAsset(text, LoadInVariant<engine::Texture>(text));
        case SystemType::GameObject:
            return StoreAsset(text, IsImmediate() ? TriggerAssets::LoadSceneObject(std::string(text))
                                                  : Preloaded<engine::GameObject>(text));
        case SystemType::AudioClip:
            return StoreAsset(text, IsImmediate() ? LoadInVariant<engine::AudioClip>(text)
                                                  : Preloaded<engine::AudioClip>(text));
        default:
            // The remaining types, such as AnimationName or SceneName, are kept as plain text and
            // so need a string field.
            return Store(std::string(text));
        }
    }

    // A saved asset names its templates as they are stored, in one language.
    void SystemValue(const TriggerDataAsset& asset, const TriggerDataAsset::IndexOfSystemType& value) {
        const std::string text = asset.TextOf(value);
        if (value.systemType != SystemType::GameObject) return SystemValue(value.systemType, text);
        // A text that starts with "Assets/" is loaded by that very path, without the variant
        // conversion that the text route applies to textures and audio clips. Any other text is
        // looked up as an object of the stage.
        StoreAsset(text, text.starts_with("Assets/") ? SundriesFunc::LoadAsset<engine::GameObject>(text)
                                                     : TriggerAssets::FindInStage(text));
    }

    bool IsImmediate() const { return m_loadImmidiate == LoadImmidiate::Yes; }

    template <class T>
    static engine::Ref<T> LoadInVariant(std::string_view path) {
        return SundriesFunc::LoadAsset<T>(SundriesFunc::GetAssetPathConvertedVariant(std::string(path)));
    }

    template <class T>
    engine::Ref<T> Preloaded(std::string_view path) const {
        // Looks up by the path as written and loads nothing itself; a null result is left to
        // StoreAsset to judge.
        const engine::Ref<engine::Object> asset = m_component.triggerSystem().GetPreloadData(path);
        return asset ? asset->As<T>() : nullptr;
    }

    /// Null for a field of another type.
    template <class T>
    T* Field() const {
        // The type is compared before the reference is formed, so a value isn't written over a
        // field of another type. Callers have to expect null, which has been reported by then.
        if (m_field.type == TriggerField::TypeOf<T>()) return &m_field.In<T>(*m_component.variableData);
        Complain("has a value of the wrong kind");
        return nullptr;
    }

    template <class T>
    void Store(T value) {
        // The argument's own type decides which field fits, without conversions between number
        // types. That is why callers first build exactly the field's type, such as the AssetRef in
        // StoreAsset.
        if (T* field = Field<T>()) *field = std::move(value);
    }

    // A number also stands for the member of an enumeration.
    void StoreInteger(std::int32_t value) {
        // The number is cast without a range check: 2 becomes LessThan, while 9 matches no
        // operator, and a comparison with such an operator never holds.
        if (m_field.type == TriggerField::Type::Operator) return Store(static_cast<Record::OperatorType>(value));
        // Copies four bytes instead of assigning an integer, as the field may be declared as an
        // enumeration. Such an enumeration has to be four bytes wide.
        if (void* field = Field<std::int32_t>()) std::memcpy(field, &value, sizeof value);
    }

    // An absent object of the stage is no fault: a quest names those of stages that are still to come.
    template <class T>
    void StoreAsset(std::string_view path, const engine::Ref<T>& asset) {
        // A found asset is stored without further questions. Only for a missing one does the path
        // matter: one that names no asset is passed over silently, any other gets a warning, and
        // the field stays as it was in both cases.
        if (asset) return Store(engine::AssetRef<T>(asset));
        if (!TriggerAssets::NamesAnAsset(path)) return;
        engine::Log::Warning(engine::Format("{0}: {1} names {2}, which is missing{3}", m_component.Describe(),
                                            m_field.name, path, IsImmediate() ? "" : " or has no PreloadData"));
    }

    template <class Parameter, class T>
    void StoreNamed(std::shared_ptr<T> target, std::string_view name) {
        // The target is checked before the field, so an unset name such as "None" stays silent
        // even where the field has another type. A found target is shared, so the record sees
        // later changes to it.
        if (!target) return ComplainOfName(name, Undeclared);
        if (Parameter* field = Field<Parameter>()) field->target = std::move(target);
    }

    void StoreProperty(std::string_view name) {
        const ViewProperty property = ViewProperty::Find(name);
        if (!property) return ComplainOfName(name, "no class offers to triggers");
        Store(property);
    }

    // Authors leave a parameter unset by these two names.
    void ComplainOfName(std::string_view name, std::string_view why) const {
        if (!name.empty() && name != "None") Complain(engine::Format("names {0}, which {1}", name, why));
    }

    void Complain(std::string_view what) const {
        // Logs and returns, so the other fields are still filled and the component can still load.
        engine::Log::Error(engine::Format("{0}: {1} {2}", m_component.Describe(), m_field.name, what));
    }

    TriggerComponent& m_component;
    const TriggerField& m_field;
    LoadImmidiate m_loadImmidiate;
};

std::unique_ptr<TriggerComponent> CreateLoadable(TriggerObject& trigger, TriggerComponent::ComponentType type,
                                                 std::string_view name) {
    std::unique_ptr<TriggerComponent> component = TriggerComponent::CreateComponent(trigger, type, name);
    // A component without a record class is refused like an unknown name, because the loaders use
    // recordClass() without checking it for null.
    if (component && component->recordClass()) return component;
    engine::Log::Error(engine::Format("{0}: {1}", trigger.Describe(), TriggerComponentReader::SlipInType(type, name)));
    return nullptr;
}

void WarnOfUnknownParameters(const TriggerComponent& component, const TriggerParameters& parameters) {
    for (const auto& [name, text] : parameters.entries)
        if (const std::string slip = TriggerComponentReader::SlipInParameter(*component.recordClass(), name);
            !slip.empty())
            engine::Log::Warning(engine::Format("{0}: {1}", component.Describe(), slip));
}

/// `fill` gets each field of the record. An Error that it lets out learns which component and field it is about.
template <class Fill>
void FillRecord(TriggerComponent& component, Fill&& fill) {
    // The first exception stops the walk, leaves the loader and takes the half-filled component
    // with it. The new message reads like "Delay of Wait: it is given twice".
    component.recordClass()->ForEachField([&](const TriggerField& field) {
        try {
            fill(field);
        } catch (const std::exception& error) {
            throw engine::Error(engine::Format("{0} of {1}: {2}", field.name, component.componentName, error.what()));
        }
    });
}

const TriggerDataAsset::KeyValuePairWithVariable*
FindPair(const TriggerDataAsset& asset, const TriggerDataAsset::TriggerSub& triggerSub, std::string_view key) {
    // Doesn't stop at the first match, since a second pair with the same key has to be noticed;
    // null means that the key isn't given.
    const TriggerDataAsset::KeyValuePairWithVariable* found = nullptr;
    for (const TriggerDataAsset::Index index : triggerSub.indexesOfKeyValuePair) {
        const TriggerDataAsset::KeyValuePairWithVariable& pair = asset.At(asset.keyValuePairs, index);
        if (pair.key != key) continue;
        if (found) throw engine::Error("it is given twice");
        found = &pair;
    }
    return found;
}

} // namespace

const TriggerRecordClass* TriggerComponentReader::FindRecordClass(TriggerComponent::ComponentType type,
                                                                  std::string_view componentName) {
    // Null has two causes: the name isn't registered for this type, or its class has no record to
    // fill.
    const TriggerRegistry::Classes& classes = TriggerSystem::GenerateClassCaching().Of(type);
    const auto found = classes.find(componentName);
    return found == classes.end() || !found->second->record ? nullptr : &found->second->record();
}

std::string TriggerComponentReader::SlipInType(TriggerComponent::ComponentType type, std::string_view componentName) {
    // An empty text means that the name is fine. Otherwise the suggestion is drawn only from
    // classes with a record, so it can't propose a name that would be refused as well.
    if (FindRecordClass(type, componentName)) return {};
    std::vector<std::string_view> names;
    for (const auto& [known, componentClass] : TriggerSystem::GenerateClassCaching().Of(type))
        if (componentClass->record) names.push_back(known);
    // The tag is found by the number of the type, so ComponentTags must keep the order of
    // ComponentType; at() throws for a type beyond its end.
    return engine::Format("there is no {0} {1}{2}", TriggerXml::ComponentTags.at(static_cast<std::size_t>(type)),
                          componentName, engine::NearestOf(componentName, names));
}

/// A parameter that no field takes is most likely misspelt.
std::string TriggerComponentReader::SlipInParameter(const TriggerRecordClass& record, std::string_view parameter) {
    // "Type" and "OrGroupName" are accepted for every component, whether or not the record has
    // such fields.
    if (parameter == "Type" || parameter == "OrGroupName" || record.FindField(parameter)) return {};
    // A parameter also counts as known when the record has only the field named after it with the
    // postfix, which receives the path alone.
    if (record.FindField(std::string(parameter).append(TriggerField::POSTFIX_OF_ORIGINAL_FILE_NAME))) return {};
    std::vector<std::string_view> known;
    record.ForEachField([&](const TriggerField& field) { known.push_back(field.name); });
    return engine::Format("it has no parameter {0}{1}", parameter, engine::NearestOf(parameter, known));
}

// Goes by the record's fields, not by the parameters, so a field without a parameter keeps its
// initial value unless it is a path field. Returns null for an unknown component or when OnLoad
// refuses; malformed literals can raise an Error instead.
std::unique_ptr<TriggerComponent> TriggerComponentReader::LoadComponent(TriggerObject& trigger,
                                                                        TriggerComponent::ComponentType type,
                                                                        std::string_view componentName,
                                                                        const TriggerParameters& parameters,
                                                                        LoadImmidiate loadImmidiate) {
    std::unique_ptr<TriggerComponent> component = CreateLoadable(trigger, type, componentName);
    if (!component) return nullptr;

    FillRecord(*component, [&](const TriggerField& field) {
        if (const std::optional<std::string_view> text = parameters.Find(field.name)) {
            // The component's name is among the parameters, and fills no field that happens to be called like it.
            if (field.name != "Type") ParameterWriter(*component, field, loadImmidiate).FromText(*text);
        } else if (const std::optional<std::string_view> owner = field.PathOwner()) {
            // A path field that isn't written itself takes what follows the ":" in its owner's
            // parameter: "SystemValue.AudioClip:Assets/a.wav" gives "Assets/a.wav". It becomes
            // empty if the owner is absent or has no ":".
            const std::string_view written = parameters.Find(*owner).value_or("");
            field.In<std::string>(*component->variableData) = TriggerTexts::SecondPiece(written, ':').value_or("");
        }
    });
    WarnOfUnknownParameters(*component, parameters);
    return component->OnLoad(parameters) ? std::move(component) : nullptr;
}

// Fills the record from the asset's tables instead of parsing text. Only the extra pairs become
// parameters, so the warnings and OnLoad see those and not the ordinary pairs.
std::unique_ptr<TriggerComponent>
TriggerComponentReader::LoadComponent(TriggerObject& trigger, TriggerComponent::ComponentType type,
                                      const TriggerDataAsset& asset, const TriggerDataAsset::TriggerSub& triggerSub) {
    std::unique_ptr<TriggerComponent> component = CreateLoadable(trigger, type, triggerSub.type);
    if (!component) return nullptr;

    TriggerParameters parameters;
    for (const TriggerDataAsset::Index index : triggerSub.indexesOfExtraKeyValuePair) {
        const TriggerDataAsset::KeyValuePair& pair = asset.At(asset.extraKeyValuePairs, index);
        parameters.entries.push_back({pair.key, pair.value});
    }

    FillRecord(*component, [&](const TriggerField& field) {
        // The mode is fixed to Yes, so the audio clips that a saved asset names are loaded here
        // and needn't be preloaded.
        ParameterWriter writer(*component, field, LoadImmidiate::Yes);
        if (const auto* pair = FindPair(asset, triggerSub, field.name)) {
            writer.FromAsset(asset, *pair);
        } else if (field.name != "Type" && parameters.Find(field.name)) {
            // An extra pair has a key and a value but no kind or index. If it bears a field's
            // name, there is nothing to convert it by, and it is reported as malformed.
            writer.ComplainOfForm();
        } else if (const auto* owner = field.PathOwner() ? FindPair(asset, triggerSub, *field.PathOwner()) : nullptr) {
            // Unlike the text route, an owner's value without ":" is taken whole as the path, and
            // the field stays untouched when the owner has no pair.
            field.In<std::string>(*component->variableData) =
                TriggerTexts::SecondPiece(owner->value, ':').value_or(owner->value);
        }
    });
    WarnOfUnknownParameters(*component, parameters);
    // A refusal by OnLoad destroys the component, and the caller gets null.
    return component->OnLoad(parameters) ? std::move(component) : nullptr;
}

} // namespace game
