/*
 * Walks a parsed text document and lists each asset path in it with the class that is expected
 * there. Outside of components, Blocks looks for the paths of copies and for blocks that bear a
 * class's name. Within such a block the class table leads: Fields looks up each name, and Value
 * follows the field's type down to the quoted texts that stand for references. Nothing is made and
 * no fault is raised; what doesn't fit is skipped.
 */
#include "engine/content/text/TextReferences.h"
#include "engine/objects/GameObject.h"

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

class ReferenceLister {
public:
    explicit ReferenceLister(const TextDocument& document) : m_document(document) {}

    // Moves the result out, so a lister serves for one call.
    std::vector<AssetPath> List() {
        Blocks(m_document.First());
        return std::move(m_paths);
    }

private:
    void Blocks(const Node* node) {
        const Node* before = nullptr;
        const Node* previous = nullptr;
        // The two nodes before the current one go along, since a block's meaning depends on them:
        // `Image {` is a component, `object Image {` an object of that name.
        for (; node; before = std::exchange(previous, node), node = m_document.Next(*node)) {
            if (node->kind == Kind::Text && previous && m_document.Source(*previous) == "copy")
                m_paths.push_back({m_document.TextOf(*node), &GameObject::Class()});
            if (node->kind != Kind::Block) continue;
            const ClassTable* table =
                previous && !IsObjectName(before, *previous) ? Classes::Find(m_document.Source(*previous)) : nullptr;
            // Objects, copies and changes hold further blocks, so the walk goes down into them in
            // the same way.
            if (table)
                Fields(*node, *table);
            else
                Blocks(m_document.First(*node));
        }
    }

    /// An object may have the name of a class.
    bool IsObjectName(const Node* before, const Node& name) const {
        if (name.kind == Kind::Text) return true;
        // A text before the name is a copied template's path, as in `copy "UI/Frame" Image {`.
        return before && (before->kind == Kind::Text || m_document.Source(*before) == "object" ||
                          m_document.Source(*before) == "change");
    }

    /// Calls `visit` for each `name = value` of a block.
    template <class Visitor>
    void ForEachPair(const Node& block, Visitor&& visit) {
        // Goes in steps of three nodes: the name, the sign and the value, from which the loop
        // moves on. An incomplete pair at the end stops it.
        for (const Node* name = m_document.First(block); name; name = m_document.Next(*name)) {
            const Node* equals = m_document.Next(*name);
            const Node* value = equals ? m_document.Next(*equals) : nullptr;
            if (!value) return;
            visit(*name, *value);
            name = value;
        }
    }

    void Fields(const Node& block, const ClassTable& table) {
        ForEachPair(block, [&](const Node& name, const Node& value) {
            if (const Member* field = table.FindField(m_document.TextOf(name))) Value(value, *field->type);
        });
    }

    void Value(const Node& node, const ValueType& type) {
        switch (type.kind) {
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            // Only a quoted text is an asset's path. References to objects of the file begin with
            // @ and are nodes of another kind.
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
            return ForEachPair(node, [&](const Node&, const Node& value) { Value(value, *type.element); });
        case ValueKind::Event:
            return Listeners(node);
        default:
            return;
        }
    }

    /// A listener's fixed argument may be an asset: `@Path:Class.Method("PATH")`.
    void Listeners(const Node& list) {
        for (const Node* item = m_document.First(list); item; item = m_document.Next(*item)) {
            const Node* row = item->kind == Kind::Reference ? m_document.Next(*item) : nullptr;
            const Node* argument = row && row->kind == Kind::Row ? m_document.First(*row) : nullptr;
            if (!argument) continue;
            const std::string_view listener = m_document.Source(*item);
            // For `@Menu:Tabs[1].Select("UI/Coin")` this is "Tabs[1].Select". The class ends at
            // the bracket, or at the last dot if there is none, and the method starts behind that
            // dot. Without a colon, rfind gives npos, and adding 1 makes it 0, so the whole text
            // is taken.
            const std::string_view call = listener.substr(listener.rfind(':') + 1);
            const size_t dot = call.rfind('.'); // a class may have dots in its name too
            const ClassTable* table = Classes::Find(call.substr(0, std::min(call.find('['), dot)));
            const Member* method = table ? table->FindMethod(call.substr(dot + 1)) : nullptr;
            // The parameter's type tells whether the argument is an asset, and of which class.
            if (method && method->parameterCount == 1) Value(*argument, *method->parameters[0]);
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
