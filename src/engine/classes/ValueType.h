/// What a field, property or parameter can hold: one constant description for each C++ type.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector4.h"

#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

struct ClassTable;
struct EnumTable;
struct ValueType;

enum class ValueKind : uint8_t {
    Opaque, ///< known by its identity only: passed to methods, never saved
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    UInt64,
    Float,
    Double,
    Text,
    NullableText,
    Enumeration,
    Floats, ///< a row of 32-bit floats: vectors, colours, rectangles, rotations
    Curve,
    Record,         ///< a plain struct with a class table, held by value
    SharedRecord,   ///< std::shared_ptr to such a struct
    Reference,      ///< Ref<T>
    AssetReference, ///< AssetRef<T>
    List,           ///< std::vector
    Event,          ///< a bound event
    Map,            ///< an OrderedMap with text keys (MapType.h)
};

/// How a list is walked and filled without knowing its element's C++ type.
struct ListFunctions {
    size_t (*size)(const void* list);
    void (*resize)(void* list, size_t size);
    void* (*at)(void* list, size_t index);
};

/// How a map is walked in its order and filled without knowing its value's C++ type.
struct MapFunctions {
    size_t (*size)(const void* map);
    const std::string& (*keyAt)(const void* map, size_t index);
    void* (*at)(void* map, size_t index);
    /// The value of a key, which is added with a fresh one if it isn't there.
    void* (*add)(void* map, const std::string& key);
    void (*clear)(void* map);
};

/// How a shared record is reached and made.
struct SharedFunctions {
    void* (*get)(const void* pointer);
    void* (*make)(void* pointer);
    void (*clear)(void* pointer);
};

struct ValueType {
    ValueKind kind = ValueKind::Opaque;
    uint32_t size = 0;
    const char* name = "";
    /// The record's class, or the class a reference must point to.
    const ClassTable& (*table)() = nullptr;
    /// None for an enumeration without a table: its values are numbers.
    const EnumTable& (*enumeration)() = nullptr;
    const ValueType* element = nullptr;
    const ListFunctions* list = nullptr;
    const SharedFunctions* shared = nullptr;
    /// How a value is copied over another; none where copying the bytes does. `Copy` knows which.
    void (*assign)(void* to, const void* from) = nullptr;
    const MapFunctions* map = nullptr;

    void Copy(void* to, const void* from) const {
        if (assign)
            assign(to, from);
        else
            std::memmove(to, from, size);
    }
};

namespace detail {

template <class T>
void Assign(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// Compiled once, in ClassTable.cpp, and not by every source.
extern template void Assign<std::string>(void* to, const void* from);
extern template void Assign<std::optional<std::string>>(void* to, const void* from);
extern template void Assign<Curve>(void* to, const void* from);

template <class T>
concept HasEnumTable = requires(T value) { EnumTableOf(value); };

template <class T>
concept HasClassTable = requires { T::Class(); };

template <class T>
const EnumTable& EnumTableFor() {
    return EnumTableOf(T{});
}

template <class T>
constexpr ValueType DescribeType() {
    ValueType type{.size = sizeof(T), .name = "value"};
    if constexpr (std::is_enum_v<T>) {
        type.kind = ValueKind::Enumeration;
        type.name = "enumeration";
        if constexpr (HasEnumTable<T>) type.enumeration = &EnumTableFor<T>;
    } else if constexpr (HasClassTable<T>) {
        type.kind = ValueKind::Record;
        type.name = "record";
        type.table = &T::Class;
        type.assign = &Assign<T>;
    }
    return type;
}

} // namespace detail

/// Describes T; the headers of types with a kind of their own specialise it.
template <class T>
struct ValueTypeOf {
    static constexpr ValueType value = detail::DescribeType<T>();
};

/// The one description of T; its address is T's identity.
template <class T>
constexpr const ValueType* TypeOf() {
    return &ValueTypeOf<std::remove_cvref_t<T>>::value;
}

#define ENGINE_PLAIN_VALUE(Type, Kind, Name)                                                                           \
    template <>                                                                                                        \
    struct ValueTypeOf<Type> {                                                                                         \
        static constexpr ValueType value{.kind = ValueKind::Kind, .size = sizeof(Type), .name = Name};                 \
    };

ENGINE_PLAIN_VALUE(bool, Bool, "bool")
ENGINE_PLAIN_VALUE(int8_t, Int8, "int8")
ENGINE_PLAIN_VALUE(int16_t, Int16, "int16")
ENGINE_PLAIN_VALUE(int32_t, Int32, "int")
ENGINE_PLAIN_VALUE(int64_t, Int64, "int64")
ENGINE_PLAIN_VALUE(uint8_t, UInt8, "uint8")
ENGINE_PLAIN_VALUE(uint16_t, UInt16, "uint16")
ENGINE_PLAIN_VALUE(uint32_t, UInt32, "uint32")
ENGINE_PLAIN_VALUE(uint64_t, UInt64, "uint64")
ENGINE_PLAIN_VALUE(float, Float, "float")
ENGINE_PLAIN_VALUE(double, Double, "double")
ENGINE_PLAIN_VALUE(Vector2, Floats, "2 numbers")
ENGINE_PLAIN_VALUE(Vector3, Floats, "3 numbers")
ENGINE_PLAIN_VALUE(Vector4, Floats, "4 numbers")
ENGINE_PLAIN_VALUE(Quaternion, Floats, "rotation")
ENGINE_PLAIN_VALUE(Color, Floats, "colour")
ENGINE_PLAIN_VALUE(Rect, Floats, "rectangle")

template <>
struct ValueTypeOf<Curve> {
    static constexpr ValueType value{
        .kind = ValueKind::Curve, .size = sizeof(Curve), .name = "curve", .assign = &detail::Assign<Curve>};
};

template <>
struct ValueTypeOf<std::string> {
    static constexpr ValueType value{
        .kind = ValueKind::Text, .size = sizeof(std::string), .name = "text", .assign = &detail::Assign<std::string>};
};

template <>
struct ValueTypeOf<std::optional<std::string>> {
    static constexpr ValueType value{.kind = ValueKind::NullableText,
                                     .size = sizeof(std::optional<std::string>),
                                     .name = "text or none",
                                     .assign = &detail::Assign<std::optional<std::string>>};
};

template <class T>
struct ValueTypeOf<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a list of flags has no addresses: use std::vector<uint8_t>");
    static constexpr ListFunctions functions{
        [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); },
        [](void* list, size_t size) { static_cast<std::vector<T>*>(list)->resize(size); },
        [](void* list, size_t index) -> void* { return static_cast<std::vector<T>*>(list)->data() + index; }};
    static constexpr ValueType value{.kind = ValueKind::List,
                                     .size = sizeof(std::vector<T>),
                                     .name = "list",
                                     .element = &ValueTypeOf<T>::value,
                                     .list = &functions,
                                     .assign = &detail::Assign<std::vector<T>>};
};

template <class T>
struct ValueTypeOf<std::shared_ptr<T>> {
    static constexpr SharedFunctions functions{
        [](const void* pointer) -> void* { return static_cast<const std::shared_ptr<T>*>(pointer)->get(); },
        [](void* pointer) -> void* {
            auto& shared = *static_cast<std::shared_ptr<T>*>(pointer);
            shared = std::make_shared<T>();
            return shared.get();
        },
        [](void* pointer) { static_cast<std::shared_ptr<T>*>(pointer)->reset(); }};
    static constexpr ValueType value{.kind = ValueKind::SharedRecord,
                                     .size = sizeof(std::shared_ptr<T>),
                                     .name = "record or none",
                                     .element = &ValueTypeOf<T>::value,
                                     .shared = &functions,
                                     .assign = &detail::Assign<std::shared_ptr<T>>};
};

} // namespace engine
