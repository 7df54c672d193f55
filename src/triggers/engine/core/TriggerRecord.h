/// Parameter records: what a trigger file says to one component, and the constant table by which it is filled.
#pragma once

#include "engine/objects/GameObject.h"
#include "triggers/engine/ViewProperty.h"
#include "triggers/engine/core/TriggerEventArea.h"
#include "triggers/engine/core/TriggerVariable.h"

namespace engine {
class AudioClip;
class Texture;
} // namespace engine

namespace game {

namespace detail {
[[noreturn]] void RaiseMissingParameter(const char* name);
}

/// A variable or an area that a parameter names. The file may lack it; using it then raises an Error with its name.
template <class T>
struct NamedParameter {
    explicit operator bool() const { return target != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!target) detail::RaiseMissingParameter(parameterName);
        return *target;
    }

    std::shared_ptr<T> target;
    const char* parameterName = "";
};

/// Read when it is needed, since other components change it. Constants are variables of the file too.
struct VariableParameter : NamedParameter<TriggerCustomVariable> {
    bool Bool() const { return (*this)->Bool(); }
    std::int32_t Int() const { return (*this)->Int(); }
    float Float() const { return (*this)->Float(); }
    std::string Text() const { return (*this)->Text(); }
    /// None for a variable that was given no text, such as a table's column that doesn't exist.
    engine::NullableText TextOrNone() const {
        if (std::holds_alternative<std::monostate>((*this)->userValue)) return std::nullopt;
        return Text();
    }
    /// The value as one of these types, for a component that serves several.
    template <class T>
    T As() const {
        if constexpr (std::is_same_v<T, bool>)
            return Bool();
        else if constexpr (std::is_same_v<T, std::int32_t>)
            return Int();
        else if constexpr (std::is_same_v<T, float>)
            return Float();
        else if constexpr (std::is_same_v<T, engine::NullableText>)
            return TextOrNone();
        else
            return Text();
    }
    void Write(TriggerValue value) const { (*this)->Write(std::move(value)); }
};

/// The base of all records. A parameter that the file leaves out stays zero, false or absent.
struct ITriggerVariableData {
    // Beside these, a parameter may be a bool, an std::int32_t, an enumeration of that size, a float, an std::string,
    // an engine::Color or an engine::Curve.

    using Variable = VariableParameter;
    using Area = NamedParameter<TriggerEventArea>;
    /// A template, or an object of the stage. A text parameter "<its name>_origFileName" gets the written path.
    using SceneObject = engine::AssetRef<engine::GameObject>;
    using SoundClip = engine::AssetRef<engine::AudioClip>;
    using TextureAsset = engine::AssetRef<engine::Texture>;
    using PropertyHandle = ViewProperty;
    using OperatorType = TriggerOperatorType;

    virtual ~ITriggerVariableData();
};

struct TriggerField {
    enum class Type : std::uint8_t {
        Bool,
        Integer, ///< also enumerations
        Float,
        Text,
        Color,
        Curve,
        Operator,
        Variable,
        Area,
        SceneObject,
        SoundClip,
        Texture,
        Property,
    };

    static constexpr std::string_view POSTFIX_OF_ORIGINAL_FILE_NAME = "_origFileName";

    template <class T>
    static consteval Type TypeOf() {
        using Record = ITriggerVariableData;
        // clang-format off
        if constexpr (std::is_same_v<T, Record::Variable>) return Type::Variable;
        else if constexpr (std::is_same_v<T, bool>) return Type::Bool;
        else if constexpr (std::is_same_v<T, float>) return Type::Float;
        else if constexpr (std::is_same_v<T, std::string>) return Type::Text;
        else if constexpr (std::is_same_v<T, engine::Color>) return Type::Color;
        else if constexpr (std::is_same_v<T, engine::Curve>) return Type::Curve;
        else if constexpr (std::is_same_v<T, Record::OperatorType>) return Type::Operator;
        else if constexpr (std::is_same_v<T, Record::Area>) return Type::Area;
        else if constexpr (std::is_same_v<T, Record::SceneObject>) return Type::SceneObject;
        else if constexpr (std::is_same_v<T, Record::SoundClip>) return Type::SoundClip;
        else if constexpr (std::is_same_v<T, Record::TextureAsset>) return Type::Texture;
        else if constexpr (std::is_same_v<T, Record::PropertyHandle>) return Type::Property;
        else if constexpr (std::is_same_v<T, std::int32_t> || (std::is_enum_v<T> && sizeof(T) == 4)) return Type::Integer;
        else static_assert(false, "no trigger file can give a parameter of this type");
        // clang-format on
    }

    template <class T>
    T& In(ITriggerVariableData& record) const {
        return *reinterpret_cast<T*>(reinterpret_cast<std::byte*>(&record) + offset);
    }

    /// For a text field that keeps the written path of another parameter, the name of that one.
    std::optional<std::string_view> PathOwner() const;

    std::string_view name; ///< a literal
    std::uint32_t offset = 0;
    Type type = Type::Bool;
};

struct TriggerRecordClass {
    /// Visits the fields of its bases first.
    template <class Visitor>
    void ForEachField(Visitor&& visit) const {
        if (base) base().ForEachField(visit);
        for (const TriggerField& field : fields)
            visit(field);
    }
    const TriggerField* FindField(std::string_view name) const;

    const TriggerRecordClass& (*base)() = nullptr;
    std::span<const TriggerField> fields;
    ITriggerVariableData* (*make)() = nullptr;
};

} // namespace game
