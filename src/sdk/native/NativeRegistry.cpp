#include "sdk/native/NativeRegistry.h"

#include "sdk/native/NativeNames.h"

namespace game {

namespace {

constexpr const char* NativeTypeNames[] = {"void",  "text",   "bool",   "int32",  "int64",
                                           "float", "double", "object", "text[]", "int32[]"};
static_assert(std::size(NativeTypeNames) == std::variant_size_v<NativeValue>);

} // namespace

NativeRegistry::Members& NativeRegistry::Class(const std::string& name) {
    Members& members = m_classes[name];
    members.m_name = name;
    return members;
}

NativeValue NativeRegistry::GetStatic(std::string_view className, std::string_view field, NativeType type) {
    const Members& members = Find(className);
    const auto found = members.m_fields.find(field);
    if (found == members.m_fields.end() || found->second.index() != type)
        throw NativeError(members.m_name + " has no field " + NativeTypeNames[type] + " " + std::string(field));
    return found->second;
}

NativeValue NativeRegistry::CallStatic(std::string_view className, std::string_view method, NativeArguments arguments,
                                       NativeType result) {
    return Find(className, &Members::m_statics, method, arguments, result)(nullptr, arguments);
}

NativeObject NativeRegistry::Make(std::string_view className, NativeArguments arguments) {
    return std::get<NativeObject>(CallStatic(className, ConstructorName, arguments, NativeTypeOf<NativeObject>()));
}

NativeValue NativeRegistry::Call(const NativeObject& object, std::string_view method, NativeArguments arguments,
                                 NativeType result) {
    if (!object) throw NativeError(std::string(method) + " was called on no native object");
    return Find(object.ClassName(), &Members::m_methods, method, arguments, result)(object.Instance(), arguments);
}

NativeObject NativeRegistry::CurrentActivity() {
    return {NativeNames::MainActivity, m_activity};
}

std::string NativeRegistry::Signature(std::string_view name, std::span<const NativeType> parameters,
                                      NativeType result) {
    std::string signature = NativeTypeNames[result] + (" " + std::string(name)) + "(";
    for (size_t index = 0; index < parameters.size(); ++index)
        signature.append(index == 0 ? "" : ", ").append(NativeTypeNames[parameters[index]]);
    return signature + ")";
}

const NativeRegistry::Members& NativeRegistry::Find(std::string_view className) const {
    const auto found = m_classes.find(className);
    if (found == m_classes.end()) throw NativeError("There is no native class " + std::string(className));
    return found->second;
}

// The body is copied out, since it may replace itself while it runs.
NativeRegistry::Members::Body NativeRegistry::Find(std::string_view className, Members::Bodies Members::* kind,
                                                   std::string_view method, NativeArguments arguments,
                                                   NativeType result) const {
    std::vector<NativeType> types;
    for (const NativeValue& argument : arguments)
        types.push_back(argument.index());
    const std::string signature = Signature(method, types, result);
    const Members::Bodies& bodies = Find(className).*kind;
    const auto found = bodies.find(signature);
    if (found == bodies.end()) throw NativeError(std::string(className) + " has no method " + signature);
    return found->second;
}

} // namespace game
