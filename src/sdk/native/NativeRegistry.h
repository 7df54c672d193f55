/// A native side made of C++ functions. Their parameter and result types are their signatures.
///
///     registry.Class(NativeNames::Kit("Util"))
///         .Field("VERSION", "1.0.0")
///         .Static("ztg_util_getTimeZone", []() -> NativeText { ... });
///     registry.Class(NativeNames::Plugin("BatteryInfo"))
///         .Constructor([] { return std::make_shared<Battery>(); })
///         .Method("setCallback", [](Battery& battery, std::string host) { battery.host = host; });
///
/// What is added again takes the earlier one's place. Adding and removing are for the main thread, while no other
/// calls.
#pragma once

#include "sdk/native/Native.h"

#include <functional>
#include <map>

namespace game {

class NativeRegistry final : public NativeRuntime {
public:
    class Members {
    public:
        Members& Field(std::string name, const auto& value) {
            m_fields.insert_or_assign(std::move(name), ToNative(value));
            return *this;
        }
        Members& Static(std::string_view name, auto function) {
            return AddStatic(name, std::function(std::move(function)));
        }
        /// The function answers a shared pointer to a class derived from NativeInstance.
        Members& Constructor(auto function) { return AddConstructor(std::function(std::move(function))); }
        /// The function takes a reference to that instance first.
        Members& Method(std::string_view name, auto function) {
            return AddMethod(name, std::function(std::move(function)));
        }

    private:
        friend NativeRegistry;
        using Body = std::function<NativeValue(NativeInstance*, NativeArguments)>;
        using Bodies = std::map<std::string, Body>; // by signature

        template <class Result, class... Parameters>
        static std::string SignatureOf(std::string_view name) {
            const std::array<NativeType, sizeof...(Parameters)> types{NativeTypeOf<std::decay_t<Parameters>>()...};
            return Signature(name, types, NativeTypeOf<Result>());
        }

        template <class... Parameters>
        static NativeValue Run(NativeArguments arguments, const auto& function) {
            const auto call = [&]<size_t... Index>(std::index_sequence<Index...>) {
                return function(FromNative<std::decay_t<Parameters>>(arguments[Index])...);
            };
            constexpr std::index_sequence_for<Parameters...> indices;
            if constexpr (std::is_void_v<decltype(call(indices))>) {
                call(indices);
                return {};
            } else {
                return ToNative(call(indices));
            }
        }

        template <class Result, class... Parameters>
        Members& AddStatic(std::string_view name, std::function<Result(Parameters...)> function) {
            m_statics[SignatureOf<Result, Parameters...>(name)] = [function](NativeInstance*, NativeArguments values) {
                return Run<Parameters...>(values, function);
            };
            return *this;
        }

        template <class Instance, class... Parameters>
        Members& AddConstructor(std::function<std::shared_ptr<Instance>(Parameters...)> function) {
            return Static(ConstructorName, [function, name = m_name](Parameters... parameters) {
                return NativeObject(name, function(std::forward<Parameters>(parameters)...));
            });
        }

        template <class Result, class Instance, class... Parameters>
        Members& AddMethod(std::string_view name, std::function<Result(Instance&, Parameters...)> function) {
            m_methods[SignatureOf<Result, Parameters...>(name)] = [function](NativeInstance* self,
                                                                             NativeArguments values) {
                return Run<Parameters...>(values, std::bind_front(function, std::ref(dynamic_cast<Instance&>(*self))));
            };
            return *this;
        }

        std::string m_name;
        std::map<std::string, NativeValue, std::less<>> m_fields;
        Bodies m_statics;
        Bodies m_methods;
    };

    /// The class of that name, added if it is new.
    Members& Class(const std::string& name);
    void Remove(const std::string& name) { m_classes.erase(name); }

    bool HasClass(std::string_view className) const override { return m_classes.contains(className); }
    NativeValue GetStatic(std::string_view className, std::string_view field, NativeType type) override;
    NativeValue CallStatic(std::string_view className, std::string_view method, NativeArguments arguments,
                           NativeType result) override;
    NativeObject Make(std::string_view className, NativeArguments arguments) override;
    NativeValue Call(const NativeObject& object, std::string_view method, NativeArguments arguments,
                     NativeType result) override;
    /// A plain NativeInstance of the class NativeNames::MainActivity.
    NativeObject CurrentActivity() override;

private:
    static constexpr const char* ConstructorName = "new";

    /// As "void signIn(int32)".
    static std::string Signature(std::string_view name, std::span<const NativeType> parameters, NativeType result);
    const Members& Find(std::string_view className) const;
    Members::Body Find(std::string_view className, Members::Bodies Members::* kind, std::string_view method,
                       NativeArguments arguments, NativeType result) const;

    std::map<std::string, Members, std::less<>> m_classes;
    std::shared_ptr<NativeInstance> m_activity = std::make_shared<NativeInstance>();
};

} // namespace game
