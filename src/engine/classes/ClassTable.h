/// Classes by name: each class says once, as constants, what others may reach by name.
///
///     class PlaySoundOnEvent : public ComponentEx {
///         ENGINE_CLASS(PlaySoundOnEvent, ComponentEx)
///     ...
///     // in the source
///     CLASS_TABLE(PlaySoundOnEvent, FIELD(m_key), FIELD(m_playOnEnable), METHOD(OnPlay))
#pragma once

#include "engine/classes/ValueType.h"

#include <cstddef>
#include <iterator>
#include <span>
#include <string_view>

namespace engine {

/// Calls a method, or reads or writes a property, of the object at `self`. Arguments and result are addresses of
/// values of the described types; a result that isn't wanted is null.
using Call = void (*)(void* self, const void* const* arguments, void* result);

/// One thing that a class lists. A mark belongs to the member before it, or to the class if none is before it.
struct Member {
    enum class Kind : uint8_t { Field, Property, Method, Mark };

    Kind kind = Kind::Mark;
    uint8_t parameterCount = 0;
    bool isStatic = false;           ///< a method or property of the class itself: called without an object
    uint32_t offset = 0;             ///< of a field
    const char* name = "";           ///< for a mark: its kind
    const ValueType* type = nullptr; ///< of a field or property, or of a method's result; none for void
    const ValueType* const* parameters = nullptr;
    Call call = nullptr; ///< a method's body, or a property's getter; none if it can only be written
    Call set = nullptr;  ///< a property's setter; none if it can only be read

    // What a mark says. Its kind decides what the values mean.
    const char* text = nullptr;
    int32_t number = 0;
    int32_t sequence = 0;

    std::span<const ValueType* const> Parameters() const { return {parameters, parameterCount}; }
    /// Where a field lies in an instance of its class.
    void* In(void* instance) const { return static_cast<std::byte*>(instance) + offset; }
    const void* In(const void* instance) const { return static_cast<const std::byte*>(instance) + offset; }
};

/// What look-ups have worked out about a class; filled on demand, owned by the class registry.
struct ClassState;

struct ClassTable {
    const char* name;
    const ClassTable& (*base)() = nullptr;
    /// Makes an instance with its constructor's values; none for an abstract class.
    void* (*make)() = nullptr;
    /// None for engine objects: the engine frees them.
    void (*destroy)(void* instance) = nullptr;
    std::span<const Member> members = {};
    /// Which frame steps the class has, its bases' included (see Component).
    uint32_t steps = 0;
    uint32_t size = 0; ///< of an instance
    ClassState** state = nullptr;

    const ClassTable* Base() const { return base ? &base() : nullptr; }

    /// Whether this is `other` or derives from it.
    bool Is(const ClassTable& other) const {
        for (const ClassTable* table = this; table; table = table->Base())
            if (table == &other) return true;
        return false;
    }

    /// All fields, base class first, each class in its own order.
    std::span<const Member* const> Fields() const;

    /// A field by its name or a former one; a derived class hides its bases' fields of the same name.
    const Member* FindField(std::string_view name) const;
    const Member* FindProperty(std::string_view name) const;
    /// This class or the base that lists the member; null for a member of neither.
    const ClassTable* DeclaringClass(const Member& member) const;
    /// A method of that name, the derived class first; of several in one class the last that it lists.
    const Member* FindMethod(std::string_view name) const;
    /// The method of that name that takes exactly these types, the derived class first; failing that, one that takes
    /// references to base classes of theirs.
    const Member* FindMethod(std::string_view name, std::span<const ValueType* const> parameters) const;

    /// The marks of one kind on a member of this class, or on the class itself for none. Bases are not asked.
    template <class Visitor>
    void ForEachMark(const Member* member, std::string_view kind, Visitor&& visit) const {
        const Member* mark = member ? member + 1 : members.data();
        const Member* end = members.data() + members.size();
        for (; mark != end && mark->kind == Member::Kind::Mark; ++mark)
            if (kind == mark->name) visit(*mark);
    }
    /// Whether the class or one of its bases carries the mark.
    bool HasMark(std::string_view kind) const;
    /// Whether a member of the class or of one of its bases does.
    bool HasMark(const Member& member, std::string_view kind) const;
};

/// The classes that can be found by name.
namespace Classes {

/// Registers every class that the program's libraries have a table for. The build writes this function, with the
/// classes in the order of their symbols (cmake/ListClasses.cmake).
void RegisterListed();

/// The first class of a name stays; a later one of the same name can only be reached by its type.
void Register(std::span<const ClassTable* const> tables);
const ClassTable* Find(std::string_view name);
/// In the order of registration.
std::span<const ClassTable* const> All();
/// All registered classes that derive from `base`, in the order of registration.
std::vector<const ClassTable*> DerivedFrom(const ClassTable& base);

} // namespace Classes

namespace detail {

[[noreturn]] void RaiseBaseNotFirst(const char* name);

template <class T>
void* Make() {
    T* made = new T();
    // Tables pass objects as plain addresses, which must be the same for the base. The compiler knows and drops this.
    if constexpr (requires { typename T::Base; })
        if (static_cast<void*>(static_cast<typename T::Base*>(made)) != made) RaiseBaseNotFirst(T::Class().name);
    return made;
}

template <class T>
void Destroy(void* instance) {
    delete static_cast<T*>(instance);
}

/// Copies a result out. A type may do more by a `TakeResult` of its own: a routine is started on its component.
template <class Class, class Result>
void DeliverResult(Class& self, Result&& value, void* result) {
    if constexpr (requires { TakeResult(self, std::forward<Result>(value)); })
        TakeResult(self, std::forward<Result>(value));
    else if (result)
        *static_cast<std::remove_cvref_t<Result>*>(result) = std::forward<Result>(value);
}

/// By-value and const parameters read the caller's value; a non-const reference writes to it.
template <class Parameter>
std::remove_reference_t<Parameter>& Argument(const void* argument) {
    return *static_cast<std::remove_reference_t<Parameter>*>(const_cast<void*>(argument));
}

/// All methods of one signature share its description.
template <class Result, class... Parameters>
struct Signature {
    static constexpr const ValueType* parameters[] = {TypeOf<Parameters>()..., nullptr};
    static constexpr size_t count = sizeof...(Parameters);

    static constexpr const ValueType* ResultType() {
        if constexpr (std::is_void_v<Result>)
            return nullptr;
        else
            return TypeOf<Result>();
    }

    template <class Self, auto Method, size_t... Index>
    static void Unpack(Self& self, const void* const* arguments, void* result, std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Result>)
            (self.*Method)(Argument<Parameters>(arguments[Index])...);
        else
            DeliverResult(self, (self.*Method)(Argument<Parameters>(arguments[Index])...), result);
    }

    template <class Self, auto Method>
    static void Run(void* self, const void* const* arguments, void* result) {
        Unpack<Self, Method>(*static_cast<Self*>(self), arguments, result, std::index_sequence_for<Parameters...>{});
    }
};

/// The same for a function of the class itself.
template <class Result, class... Parameters>
struct StaticSignature : Signature<Result, Parameters...> {
    template <auto Function, size_t... Index>
    static void Unpack(const void* const* arguments, void* result, std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Result>)
            Function(Argument<Parameters>(arguments[Index])...);
        else if (result)
            *static_cast<std::remove_cvref_t<Result>*>(result) = Function(Argument<Parameters>(arguments[Index])...);
        else
            Function(Argument<Parameters>(arguments[Index])...);
    }

    template <class Self, auto Function>
    static void Run(void* self, const void* const* arguments, void* result) {
        Unpack<Function>(arguments, result, std::index_sequence_for<Parameters...>{});
    }
};

// Declared only, to name a method's signature.
template <class Class, class Result, class... Parameters>
Signature<Result, Parameters...> SignatureOf(Result (Class::*)(Parameters...));
template <class Class, class Result, class... Parameters>
Signature<Result, Parameters...> SignatureOf(Result (Class::*)(Parameters...) const);
template <class Result, class... Parameters>
StaticSignature<Result, Parameters...> SignatureOf(Result (*)(Parameters...));

template <class Self, auto Method>
constexpr Member DescribeMethod(const char* name) {
    using Called = decltype(SignatureOf(Method));
    return {.kind = Member::Kind::Method,
            .parameterCount = static_cast<uint8_t>(Called::count),
            .isStatic = !std::is_member_function_pointer_v<decltype(Method)>,
            .name = name,
            .type = Called::ResultType(),
            .parameters = Called::parameters,
            .call = &Called::template Run<Self, Method>};
}

template <class Self, auto Getter, auto Setter>
constexpr Member DescribeProperty(const char* name) {
    Member member = DescribeMethod<Self, Getter>(name);
    member.kind = Member::Kind::Property;
    if constexpr (!std::is_null_pointer_v<decltype(Setter)>)
        member.set = &decltype(SignatureOf(Setter))::template Run<Self, Setter>;
    return member;
}

template <class Self, auto Setter>
constexpr Member DescribeWriteOnlyProperty(const char* name) {
    const Member setter = DescribeMethod<Self, Setter>(name);
    return {.kind = Member::Kind::Property,
            .isStatic = setter.isStatic,
            .name = name,
            .type = setter.parameters[0],
            .set = setter.call};
}

/// Reads and writes a variable of an object, or of the class itself.
template <class Self, class Value, auto Variable>
struct VariableAccess {
    static constexpr bool isStatic = !std::is_member_pointer_v<decltype(Variable)>;

    static Value& Of(void* self) {
        if constexpr (isStatic)
            return *Variable;
        else
            return static_cast<Self*>(self)->*Variable;
    }
    static void Get(void* self, const void* const*, void* result) { *static_cast<Value*>(result) = Of(self); }
    static void Set(void* self, const void* const* arguments, void*) { Of(self) = Argument<Value>(arguments[0]); }

    static constexpr Member Describe(const char* name) {
        return {.kind = Member::Kind::Property,
                .isStatic = isStatic,
                .name = name,
                .type = TypeOf<Value>(),
                .call = &Get,
                .set = &Set};
    }
};

constexpr Member DescribeField(const char* name, size_t offset, const ValueType* type) {
    return {.kind = Member::Kind::Field, .offset = static_cast<uint32_t>(offset), .name = name, .type = type};
}

constexpr Member DescribeMark(const char* kind, const char* text, int32_t number, int32_t sequence) {
    return {.kind = Member::Kind::Mark, .name = kind, .text = text, .number = number, .sequence = sequence};
}

/// None for a class that others can't make or delete by themselves; engine objects are freed by the engine.
template <class T>
constexpr auto MakerOf() -> void* (*)() {
    if constexpr (requires { new T(); })
        return &Make<T>;
    else
        return nullptr;
}

template <class T>
constexpr auto DestroyerOf() -> void (*)(void*) {
    if constexpr (requires(const T& instance) { instance.GetClass(); })
        return nullptr;
    else if constexpr (requires(T* instance) { delete instance; })
        return &Destroy<T>;
    else
        return nullptr;
}

} // namespace detail

} // namespace engine

/// A plain struct whose fields can be reached by name, without a base: `ENGINE_RECORD(HitInfo)`.
#define ENGINE_RECORD(Type)                                                                                            \
public:                                                                                                                \
    using Self = Type;                                                                                                 \
    static const ::engine::ClassTable& Class();                                                                        \
    static constexpr auto BaseTable() -> const ::engine::ClassTable& (*)() {                                           \
        return nullptr;                                                                                                \
    }                                                                                                                  \
    static constexpr uint32_t FrameSteps() {                                                                           \
        return 0;                                                                                                      \
    }

/// The same with a base that has a table; the base stands first among the bases.
#define ENGINE_DERIVED_RECORD(Type, BaseType)                                                                          \
public:                                                                                                                \
    using Self = Type;                                                                                                 \
    using Base = BaseType;                                                                                             \
    static const ::engine::ClassTable& Class();                                                                        \
    static constexpr auto BaseTable() -> const ::engine::ClassTable& (*)() {                                           \
        return &BaseType::Class;                                                                                       \
    }                                                                                                                  \
    static constexpr uint32_t FrameSteps() {                                                                           \
        return 0;                                                                                                      \
    }

/// In the source, once for each class: its members in the order of their declaration.
#define CLASS_TABLE(Type, ...) CLASS_TABLE_NAMED(#Type, Type, __VA_ARGS__)

/// For a class whose name in data differs from its C++ name ("UI.Manager").
#define CLASS_TABLE_NAMED(Name, Type, ...)                                                                             \
    const ::engine::ClassTable& Type::Class() {                                                                        \
        static constexpr ::engine::Member members[] = {__VA_ARGS__ __VA_OPT__(, )::engine::Member{}};                  \
        static ::engine::ClassState* state;                                                                            \
        static constexpr ::engine::ClassTable table{.name = Name,                                                      \
                                                    .base = BaseTable(),                                               \
                                                    .make = ::engine::detail::MakerOf<Self>(),                         \
                                                    .destroy = ::engine::detail::DestroyerOf<Self>(),                  \
                                                    .members = {members, std::size(members) - 1},                      \
                                                    .steps = FrameSteps(),                                             \
                                                    .size = sizeof(Self),                                              \
                                                    .state = &state};                                                  \
        return table;                                                                                                  \
    }

#define FIELD(name)                                                                                                    \
    ::engine::detail::DescribeField(#name, offsetof(Self, name), ::engine::TypeOf<decltype(Self::name)>())
#define METHOD(name) ::engine::detail::DescribeMethod<Self, &Self::name>(#name)
/// One of several methods of the same name: `OVERLOAD(SetItems, void, bool)` for void SetItems(bool).
#define OVERLOAD(name, Result, ...)                                                                                    \
    ::engine::detail::DescribeMethod<Self, static_cast<Result (Self::*)(__VA_ARGS__)>(&Self::name)>(#name)
#define PROPERTY(name, Setter) ::engine::detail::DescribeProperty<Self, &Self::name, &Self::Setter>(#name)
#define READ_ONLY_PROPERTY(name) ::engine::detail::DescribeProperty<Self, &Self::name, nullptr>(#name)
#define WRITE_ONLY_PROPERTY(name, Setter) ::engine::detail::DescribeWriteOnlyProperty<Self, &Self::Setter>(#name)
/// A variable, static or not, that is read and written by name but isn't saved.
#define VARIABLE_PROPERTY(name)                                                                                        \
    ::engine::detail::VariableAccess<Self, decltype(Self::name), &Self::name>::Describe(#name)
/// A mark on the member before it: its kind, and what the kind needs.
#define MARK(kind, text, number, sequence) ::engine::detail::DescribeMark(kind, text, number, sequence)
/// A field that the class can't work without: a reference, a text, or a list that isn't empty and has no absent entry.
/// A template that leaves it unbound is damaged, and its reader names the field.
#define NEEDED_FIELD(name) FIELD(name), MARK("Needed", nullptr, 0, 0)
/// An older name of the field before it, still found in stored data.
#define FORMER_NAME(name) MARK("FormerName", name, 0, 0)
