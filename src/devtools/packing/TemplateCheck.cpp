#include "devtools/packing/TemplateCheck.h"

#include "devtools/packing/JoinedContent.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/text/TextDocument.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/views/View.h"

namespace game {

namespace {

using Kind = engine::TextDocument::Kind;
using Node = engine::TextDocument::Node;

/// Walks through a file's fields, objects and texts in quotes.
class TemplateReading {
public:
    TemplateReading(const std::string& path, const engine::TextDocument& document, ContentNames& names)
        : m_path(path), m_document(document), m_names(names) {}

    /// `owner` is the name before the brackets: a component's class, an object's name or a field.
    void Check(const Node* node, std::string_view owner) const {
        bool isValue = false; // other texts in quotes are names, and so are those in lists
        for (std::string_view word; node; node = m_document.Next(*node)) {
            if (const Node* const inner = m_document.First(*node)) Check(inner, word);
            if (node->kind == Kind::Equals) {
                isValue = true;
                continue;
            }
            if (node->kind == Kind::Text) CheckText(*node, isValue ? word : "", owner);
            word = node->kind == Kind::Word ? m_document.Source(*node) : "";
            isValue = false;
            if (word == "object" || word == "copy") NoteObject(*node);
        }
    }

private:
    /// A copy without a name of its own is called like its template.
    void NoteObject(const Node& word) const {
        const Node* const name = m_document.Next(word);
        if (!name || name->kind == Kind::Equals) return;
        const bool isCopy = m_document.Source(word) == "copy";
        const Node* const own = isCopy ? m_document.Next(*name) : name;
        const bool hasOwn = own && own->kind != Kind::Block;
        const std::string text = m_document.TextOf(hasOwn ? *own : *name);
        m_names.AddPart("object", hasOwn ? text : engine::AssetNameOf(text));
    }

    /// `field` is empty for a text that is no field's value.
    void CheckText(const Node& node, std::string_view field, std::string_view owner) const {
        const std::string text = m_document.TextOf(node);
        if (field == "presetName") m_names.AddPart("preset", text);
        const auto tell = [&](const std::string& slip) {
            if (!slip.empty())
                engine::Log::Warning(engine::Format("{0}:{1}: {2}", m_path, m_document.PlaceOf(node.start), slip));
        };
        if (NamesText(field, owner)) tell(m_names.SlipInTextKey(text));
        if (ContentNames::NamesPlace(field)) tell(m_names.SlipInText(field, text));
        tell(m_names.SlipInMovie(text));
    }

    /// Only a field's own name tells whether capitals in it are the key of a text or a setting. They may also be a tag,
    /// a pool, a server.
    bool NamesText(std::string_view field, std::string_view owner) const {
        if (m_path.ends_with(".asset")) return field == "m_Message" || field == "m_DefaultMessage";
        if (field == "id") {
            const engine::ClassTable* const component = engine::Classes::Find(owner);
            return component && component->Is(LocalizeText::Class());
        }
        if (field == "key" || field == "m_Key") return false; // of a screen's parameter
        constexpr std::string_view Words[] = {"desc", "key", "message", "string", "title"};
        const std::string name = engine::ToLower(field);
        const auto speaksOf = [&](std::string_view word) { return name.find(word) != std::string::npos; };
        return field == "characterName" || std::ranges::any_of(Words, speaksOf);
    }

    const std::string& m_path;
    const engine::TextDocument& m_document;
    ContentNames& m_names;
};

} // namespace

void CheckTemplate(const std::string& path, const std::string& text, ContentNames& names) {
    const engine::TextDocument document(text);
    if (document.FirstFault()) return;
    names.AddPart("object", engine::AssetNameOf(path));
    TemplateReading(path, document, names).Check(document.First(), "");
    const std::vector<const engine::ClassTable*> root = RootComponentsIn(document);
    const auto has = [&](const engine::ClassTable& wanted) {
        return std::ranges::any_of(root, [&](const engine::ClassTable* component) { return component->Is(wanted); });
    };
    const bool isCopy = document.First() && document.Source(*document.First()) == "copy";
    if (has(View::Class()) && !isCopy && !has(engine::CanvasRect::Class()) && !has(engine::Graphic::Class()))
        engine::Log::Warning(path + ": nobody sees the view, for it has no CanvasRect");
}

} // namespace game
