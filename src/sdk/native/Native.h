/// Calls into the phone's own side: its classes, their objects, methods and static fields, all by name.
///
///     const NativeClass session(NativeNames::Kit("Session"));
///     session.Call("ztg_session_signIn", handlerNum);
///     const NativeText id = session.Call<NativeText>("ztg_session_getPlayerId");
///
/// A method is found by its name, the types of its arguments and the type of its result together.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/NullableText.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace game {

/// The native side has no such class, method, signature or field, or the call failed there.
class NativeError : public engine::Error {
public:
    using Error::Error;
};

using NativeText = engine::NullableText;

/// What a back end keeps for one native object. It goes with the last NativeObject that refers to it.
class NativeInstance {
public:
    virtual ~NativeInstance() = default;
};

class NativeObject {
public:
    /// No object.
    NativeObject() = default;
    NativeObject(std::string className, std::shared_ptr<NativeInstance> instance)
        : m_className(std::move(className)), m_instance(std::move(instance)) {}

    explicit operator bool() const { return m_instance != nullptr; }
    const std::string& ClassName() const { return m_className; }
    NativeInstance* Instance() const { return m_instance.get(); }

    template <class Result = void, class... Arguments>
    Result Call(std::string_view method, const Arguments&... arguments) const;

private:
    std::string m_className;
    std::shared_ptr<NativeInstance> m_instance;
};

/// All that can cross. The first alternative is the result of a method without one; an absent text is still a text.
using NativeValue = std::variant<std::monostate, NativeText, bool, std::int32_t, std::int64_t, float, double,
                                 NativeObject, std::vector<std::string>, std::vector<std::int32_t>>;
using NativeArguments = std::span<const NativeValue>;
/// The number of one of NativeValue's alternatives.
using NativeType = std::size_t;

/// The back end. Every operation raises a NativeError for what it doesn't have; all may be called from any thread.
class NativeRuntime {
public:
    /// Defined by the back end that the program is built with.
    static NativeRuntime& Current();

    virtual ~NativeRuntime() = default;

    virtual bool HasClass(std::string_view className) const = 0;
    virtual NativeValue GetStatic(std::string_view className, std::string_view field, NativeType type) = 0;
    virtual NativeValue CallStatic(std::string_view className, std::string_view method, NativeArguments arguments,
                                   NativeType result) = 0;
    virtual NativeObject Make(std::string_view className, NativeArguments arguments) = 0;
    virtual NativeValue Call(const NativeObject& object, std::string_view method, NativeArguments arguments,
                             NativeType result) = 0;
    /// The screen of the phone's system that the client runs in.
    virtual NativeObject CurrentActivity() = 0;
};

/// The alternative that a C++ type crosses as: any text as NativeText, an enumeration as its 32-bit number.
template <class T>
using NativeForm = std::conditional_t<std::is_void_v<T>, std::monostate,
                                      std::conditional_t<std::is_constructible_v<NativeText, T>, NativeText,
                                                         std::conditional_t<std::is_enum_v<T>, std::int32_t, T>>>;

template <class T>
NativeType NativeTypeOf() {
    return NativeValue(std::in_place_type<NativeForm<T>>).index();
}

template <class T>
NativeValue ToNative(const T& value) {
    using Form = NativeForm<std::decay_t<const T>>;
    return NativeValue(std::in_place_type<Form>, static_cast<Form>(value));
}

/// As a std::string, an absent text reads as an empty one.
template <class T>
T FromNative(const NativeValue& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return engine::TextOrEmpty(std::get<NativeText>(value));
    else if constexpr (!std::is_void_v<T>)
        return static_cast<T>(std::get<NativeForm<T>>(value));
}

class NativeClass {
public:
    /// Raises a NativeError for a class that the native side doesn't have.
    explicit NativeClass(std::string name);

    /// A static method.
    template <class Result = void, class... Arguments>
    Result Call(std::string_view method, const Arguments&... arguments) const {
        const std::array<NativeValue, sizeof...(Arguments)> values{ToNative(arguments)...};
        return FromNative<Result>(NativeRuntime::Current().CallStatic(m_name, method, values, NativeTypeOf<Result>()));
    }

    /// A static field.
    template <class Value>
    Value Field(std::string_view field) const {
        return FromNative<Value>(NativeRuntime::Current().GetStatic(m_name, field, NativeTypeOf<Value>()));
    }

    template <class... Arguments>
    NativeObject Make(const Arguments&... arguments) const {
        const std::array<NativeValue, sizeof...(Arguments)> values{ToNative(arguments)...};
        return NativeRuntime::Current().Make(m_name, values);
    }

private:
    std::string m_name;
};

template <class Result, class... Arguments>
Result NativeObject::Call(std::string_view method, const Arguments&... arguments) const {
    const std::array<NativeValue, sizeof...(Arguments)> values{ToNative(arguments)...};
    return FromNative<Result>(NativeRuntime::Current().Call(*this, method, values, NativeTypeOf<Result>()));
}

/// How the native side answers, from any thread: the method of that name is called on the scene object of that name,
/// on the main thread between two frames, in the order of posting. Without such an object by then, nothing happens.
void PostEngineMessage(std::string objectName, std::string method, std::string text = {});

} // namespace game
