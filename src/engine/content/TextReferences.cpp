/*
 * Walks a parsed text document and lists the asset paths that its values name, each with the class
 * it is wanted as. A block is read either as a container of further blocks or, where the word
 * before it names a class, as the fields of that class. The field types in the class tables then
 * decide which texts are paths. The list keeps the document's order, and a path named twice
 * appears twice.
 */
#include "engine/content/TextReferences.h"
#include "engine/objects/GameObject.h"

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

class ReferenceLister {
public:
    explicit ReferenceLister(const TextDocument& document) : m_document(document) {}

    std::vector<AssetPath> List() {
        Blocks(m_document.First());
        return std::move(m_paths);
    }

private:
    void Blocks(const Node* node) {
        const Node* before = nullptr;
        const Node* previous = nullptr;
        // Keeps the last two siblings at hand. In `object Light { }` the block is reached with
        // `before` at object and `previous` at Light, so Light is taken for a name and the block
        // is searched for more blocks. In a bare `Light { }` at the start, `before` is null and
        // Light is looked up as a class.
        for (; node; before = std::exchange(previous, node), node = m_document.Next(*node)) {
            if (node->kind == Kind::Text && previous && m_document.Source(*previous) == "copy")
                m_paths.push_back({m_document.TextOf(*node), &GameObject::Class()});
            if (node->kind != Kind::Block) continue;
            const ClassTable* table =
                previous && !IsObjectName(before, *previous) ? Classes::Find(m_document.Source(*previous)) : nullptr;
            if (table)
                Fields(*node, *table);
            else
                Blocks(m_document.First(*node));
        }
    }

    /// An object may have the name of a class.
    bool IsObjectName(const Node* before, const Node& name) const {
        if (name.kind == Kind::Text) return true;
        return before && (before->kind == Kind::Text || m_document.Source(*before) == "object" ||
                          m_document.Source(*before) == "change");
    }

    void Fields(const Node& block, const ClassTable& table) {
        for (const Node* name = m_document.First(block); name; name = m_document.Next(*name)) {
            // Fields come in threes of name, equals and value; going on from the value keeps the
            // steps aligned. A group cut short ends the block, and a field that the class lacks is
            // passed over.
            const Node* equals = m_document.Next(*name);
            const Node* value = equals ? m_document.Next(*equals) : nullptr;
            if (!value) return;
            if (const Member* field = table.FindField(m_document.TextOf(*name))) Value(*value, *field->type);
            name = value;
        }
    }

    void Value(const Node& node, const ValueType& type) {
        switch (type.kind) {
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            if (node.kind == Kind::Text) m_paths.push_back({m_document.TextOf(node), &type.table()});
            return;
        case ValueKind::Record:
            return Fields(node, type.table());
        case ValueKind::SharedRecord:
            return Value(node, *type.element);
        case ValueKind::List:
            for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
                Value(*item, *type.element);
            return;
        case ValueKind::Map:
            // Of name, = and value only the value can be what the element's kind asks for.
            for (const Node* item = m_document.First(node); item; item = m_document.Next(*item))
                if (item->kind != Kind::Equals && item->kind != Kind::Word) Value(*item, *type.element);
            return;
        default:
            return;
        }
    }

    const TextDocument& m_document;
    std::vector<AssetPath> m_paths;
};

} // namespace

std::vector<AssetPath> AssetsReferredBy(const TextDocument& document) {
    return ReferenceLister(document).List();
}

} // namespace engine
