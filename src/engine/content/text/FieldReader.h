/// Reads the fields of records, components and data assets from their blocks in text form.
#pragma once

#include "engine/content/AssetLoaders.h"
#include "engine/content/text/ObjectPath.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextFault.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

struct WrittenReference;

/// Notes a field that is wrong among the faults, and reads on. Other calls raise their TextFault.
class FieldReader {
public:
    using Node = TextDocument::Node;

    /// All four must outlive it. The scope is where references to objects lead to; it may change between blocks.
    FieldReader(const AssetSource& source, const TextDocument& document, const PathScope& scope,
                std::vector<TextFault>& faults)
        : m_source(source), m_document(document), m_scope(scope), m_faults(faults) {}

    void ReadFields(const Node& block, const ClassTable& table, void* instance) const;

    template <class T>
    T Read(const Node& node) const {
        T value{};
        ReadValue(node, *TypeOf<T>(), &value);
        return value;
    }

private:
    using PairVisitor = std::function<void(const Node& name, const Node& value)>;
    void ForEachPair(const Node& block, const PairVisitor& visit) const;

    void ReadValue(const Node& node, const ValueType& type, void* to) const;
    template <class Number>
    void ReadNumber(const Node& node, const ValueType& type, void* to) const;
    void ReadEnumeration(const Node& node, const ValueType& type, void* to) const;
    void ReadFloats(const Node& node, const ValueType& type, float* to) const;
    std::vector<float> ReadRow(const Node& node) const;
    Curve ReadCurve(const Node& node, const ValueType& type) const;
    CurveEnd ReadCurveEnd(const Node& node) const;
    void ReadList(const Node& node, const ValueType& type, void* to) const;

    AnyRef ReadReference(const Node& node, const ValueType& type) const;
    AnyRef PromiseAsset(const Node& node, const ClassTable& assetClass) const;
    Object& ResolveObject(const Node& node, const WrittenReference& written, const ClassTable& expected) const;
    void ReadEvent(const Node& node, const ValueType& type, AnyEvent& event) const;
    FixedArgument ReadArgument(const Node& node, const ClassTable& table, std::string_view method) const;
    FixedArgument ReadArgument(const Node& node, const ValueType& type) const;

    bool IsNone(const Node& node) const;
    std::string_view Word(const Node& node, const ValueType& type) const;
    [[noreturn]] static void Fail(const Node& node, std::string message);
    [[noreturn]] static void FailKind(const Node& node, const ValueType& type);

    const AssetSource& m_source;
    const TextDocument& m_document;
    const PathScope& m_scope;
    std::vector<TextFault>& m_faults;
};

} // namespace engine
