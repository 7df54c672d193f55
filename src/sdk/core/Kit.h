/// What all kits of the platform SDK have in common. Session.cpp shows a whole one.
///
/// A kit's header has its facade alone. Its source has the rest:
/// - the interface `IName : KitImplementation`, whose own bodies are the answers without a native side;
/// - the stub `NamePlatform`, which adds nothing to them;
/// - `NameAndroid : AndroidKit<IName>`, a line for each native call;
/// - the slot, `constinit Kit<IName, NameAndroid, NamePlatform> nameKit("Name")`, that the facade goes through.
#pragma once

#include "engine/base/NumberFormat.h"
#include "sdk/core/CallbackManager.h"
#include "sdk/core/CallbackMessage.h"
#include "sdk/core/Log.h"
#include "sdk/native/Native.h"
#include "sdk/native/NativeNames.h"

namespace game::ZanthorS {

class KitImplementation {
public:
    virtual ~KitImplementation() = default;
    /// The version of the native side.
    virtual std::string VERSION() const { return "0.0.0.0000"; }
};

/// Whether a kit's native class has the static text "VERSION".
enum class NativeVersion { None, Read };

/// The base of an implementation that calls the static methods of one native class.
template <class Interface>
class AndroidKit : public Interface {
public:
    std::string VERSION() const override { return m_version; }

protected:
    explicit AndroidKit(std::string_view kit, NativeVersion version = NativeVersion::None)
        : AndroidKit(NativeClass(NativeNames::Kit(kit)), version) {}
    AndroidKit(NativeClass nativeClass, NativeVersion version)
        : m_class(std::move(nativeClass)),
          m_version(version == NativeVersion::Read ? m_class.Field<std::string>("VERSION") : "") {}

    template <class Answer = void, class... Arguments>
    Answer Call(std::string_view method, const Arguments&... arguments) const {
        return m_class.Call<Answer>(method, arguments...);
    }

private:
    NativeClass m_class;
    std::string m_version;
};

class ClassLoader {
public:
    /// A new implementation for the platform that the game runs on; where there is none, a warning and the stub.
    template <class Interface, class Android, class Platform>
    static std::unique_ptr<Interface> GetTargetClass() {
        if (HasNativeSideOrWarn()) return std::make_unique<Android>();
        return std::make_unique<Platform>();
    }

    /// Without one, no callback of a kit ever comes.
    static bool HasNativeSide();
    /// Whether the application was built with an optional native class.
    static bool ContainsKit(std::string_view className);

private:
    static bool HasNativeSideOrWarn();
};

/// As "[Coupon] Plugin Version : 1.4.1(1.2.0)".
std::string VersionLine(std::string_view tag, std::string_view version, std::string_view nativeVersion);

/// A facade's slot. The implementation is made at its first use, and stays; an error in making it reaches the caller.
template <class Interface, class Android, class Platform>
class Kit {
public:
    /// With the facade's version, making the implementation writes the version line to the SDK's log.
    constexpr explicit Kit(const char* name, const char* version = nullptr) : m_name(name), m_version(version) {}

    Interface& Get() {
        if (m_implementation) return *m_implementation;
        m_implementation = ClassLoader::GetTargetClass<Interface, Android, Platform>();
        if (m_version) Log::Debug(VersionLine(m_name, m_version, m_implementation->VERSION()));
        return *m_implementation;
    }
    Interface* operator->() { return &Get(); }

    /// Writes the debug line "[Name] operation", with its "{0}" filled in, and then gets the implementation.
    template <class... Arguments>
    Interface& Logged(std::string_view operation, const Arguments&... arguments) {
        Log::Debug(engine::Format("[{0}] {1}", m_name, engine::Format(operation, arguments...)));
        return Get();
    }

    /// Calls the operation only while there is a reply receiver, and answers its empty value otherwise.
    template <class Answer, class... Parameters, class... Arguments>
    Answer Guarded(Answer (Interface::*operation)(Parameters...), Arguments&&... arguments) {
        if (!CallbackManager::ZanthorCallbackReceiver()) return Answer();
        return (Get().*operation)(std::forward<Arguments>(arguments)...);
    }

private:
    const char* m_name;
    const char* m_version;
    std::unique_ptr<Interface> m_implementation;
};

/// Registers a handler that writes the debug line `name` + ": " + the reply, and then runs `decode`.
std::int32_t AddReplyHandler(std::string name, CallbackManager::OnResponse decode);

/// The handler number for an asynchronous call; 0 without a callback. The callback gets the reply's result, and then
/// what each of the readers takes from the reply.
template <class Callback, class... Readers>
std::int32_t AddResultHandler(std::string name, Callback callback, Readers... readers) {
    if (!callback) return 0;
    return AddReplyHandler(std::move(name), [=](const CallbackMessage& reply) {
        // Braces keep the order of the reads.
        std::apply(callback,
                   std::tuple<Result, decltype(readers(reply))...>{reply.GetResultOrFailure(), readers(reply)...});
    });
}

/// For a reply whose result nobody reads: the callback gets only what the readers take.
template <class Callback, class... Readers>
std::int32_t AddEventHandler(std::string name, Callback callback, Readers... readers) {
    if (!callback) return 0;
    return AddReplyHandler(std::move(name), [=](const CallbackMessage& reply) { callback(readers(reply)...); });
}

/// Readers for both.
namespace ReplyKey {

inline auto String(const char* key) {
    return [key](const CallbackMessage& reply) { return reply.GetString(key); };
}

inline auto Int(const char* key) {
    return [key](const CallbackMessage& reply) { return reply.GetInt(key); };
}

inline auto Bool(const char* key) {
    return [key](const CallbackMessage& reply) { return reply.GetBool(key); };
}

/// A NullableList of what `read` makes of each entry.
template <class Read>
auto List(const char* key, Read read) {
    return [=](const CallbackMessage& reply) { return DicExtension::ReadEach(reply.GetList(key), read); };
}

/// A list of texts; an entry without one is empty.
inline auto Texts(const char* key) {
    return List(key, [](const engine::JsonValue& text) { return DicExtension::TextForm(text).value_or(""); });
}

/// An optional of what `read` makes of the object.
template <class Read>
auto Record(const char* key, Read read) {
    return [=](const CallbackMessage& reply) {
        const engine::JsonValue* object = reply.GetDictionary(key);
        return object ? std::optional(read(*object)) : std::nullopt;
    };
}

} // namespace ReplyKey

} // namespace game::ZanthorS
