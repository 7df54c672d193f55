/*
 * Turns an ActionScript into XML text by building a pugixml tree from the top down: the preload
 * entries, then the actions with their signals and records. XmlActions::Write walks the script,
 * and WriteXmlSignal hands each record of a signal to an XmlRecordWriter of its own. That writer
 * compares the fields with those of a new record and adds a node for those that differ, with a
 * count before a list where one is needed. Values become text through XmlValueText.
 */
#include "battle/actions/files/XmlActions.h"
#include "battle/actions/signals/SignalEnums.h"
#include "core/text/StringExtension.h"
#include "engine/base/ExactText.h"

#include <sstream>

#include <pugixml.hpp>

namespace game {

using pugi::xml_node;
using StringExtension::ToStringWithToken;

namespace {

std::string NumberText(float number) {
    // Infinity is spelled out here, before ExactText gets the number.
    if (std::isinf(number)) return number > 0.0f ? "Infinity" : "-Infinity";
    return engine::ExactText(number);
}

// The comma goes before a number unless the text is still empty: three numbers get two commas, and
// an empty span gives an empty text.
std::string NumbersText(std::span<const float> numbers) {
    std::string text;
    for (const float number : numbers)
        text += (text.empty() ? "" : ",") + NumberText(number);
    return text;
}

// Visitor for what ActionScript::Fetch returns, used by SetAttribute for plain values too. A type
// without an exact overload falls to the Floats template instead of being converted, so a new kind
// of value that isn't made of floats needs its own overload.
struct XmlValueText {
    std::string operator()(std::monostate) const { return ""; }
    std::string operator()(const SignalAssetName& asset) const { return asset.path; }
    std::string operator()(const std::string& text) const { return text; }
    std::string operator()(bool flag) const { return flag ? "True" : "False"; }
    // A number may have no name, so `names` may be set only after each value has been checked, as
    // NamesOf does.
    std::string operator()(int32_t number) const { return names ? names->NameOf(number) : std::to_string(number); }
    std::string operator()(const engine::Curve& curve) const { return NumbersText(SignalValues::NumbersOf(curve)); }
    template <class Floats>
    std::string operator()(const Floats& floats) const {
        // Reads the object as the floats it is made of: three floats are 12 bytes, and 12 / 4 = 3
        // numbers. A single float takes this path too and gives one number.
        return NumbersText(std::bit_cast<std::array<float, sizeof(Floats) / sizeof(float)>>(floats));
    }

    const engine::EnumTable* names = nullptr;
};

template <class T>
void SetAttribute(xml_node node, std::string_view name, const T& value) {
    // pugixml wants null-terminated text, which a string_view doesn't promise. It copies what it
    // gets, so both temporaries may end with this statement.
    node.append_attribute(std::string(name).c_str()) = XmlValueText()(value).c_str();
}

// Writes one record as child nodes called valueName. It remembers the count written last, so
// fields must pass through in their order, and each record needs a new writer.
class XmlRecordWriter {
public:
    XmlRecordWriter(const ActionScript& script, xml_node signal, const char* valueName)
        : m_script(script), m_signal(signal), m_valueName(valueName) {}

    /// Leaves out what a new record holds anyway.
    void Write(const std::shared_ptr<ISignalStructure>& record, std::string_view kind) {
        if (!record) return;
        // The kind must be the one that the record was made with, because the record's members are
        // read from the blank as well.
        const std::shared_ptr<ISignalStructure> blank = ISignalStructure::CreateSignalStructure(kind);
        for (const engine::Member* member : record->Kind().Fields()) {
            const SignalField field = SignalField::Of(*record, *member);
            // Both sides are lists of texts, so a different number of entries is a difference too.
            // A count that is left out here isn't remembered, and a list after it writes its own.
            if (TextsOf(field) != TextsOf(SignalField::Of(*blank, *member))) WriteField(field);
        }
    }

private:
    std::vector<std::string> TextsOf(const SignalField& field, const engine::EnumTable* names = nullptr) const {
        std::vector<std::string> texts;
        for (const SignalField& entry : field.Entries())
            texts.push_back(std::visit(XmlValueText{names}, m_script.Fetch(entry)));
        return texts;
    }

    /// The field's enumeration, if it has a name for every value.
    const engine::EnumTable* NamesOf(const SignalField& field) const {
        if (!field.EntryType().enumeration) return nullptr;
        const engine::EnumTable& names = field.EntryType().enumeration();
        const auto hasName = [&](const SignalField& entry) {
            return names.NameOf(std::get<int32_t>(m_script.Fetch(entry)));
        };
        // A node has one Type for all its entries, so a single value without a name sends the
        // whole list out as numbers. So does an enumeration for which SignalEnumName gives nothing
        // to put into Custom.
        return !SignalEnumName(names).empty() && std::ranges::all_of(field.Entries(), hasName) ? &names : nullptr;
    }

    void WriteField(const SignalField& field) {
        const engine::EnumTable* names = NamesOf(field);
        const std::vector<std::string> texts = TextsOf(field, names);
        // The count has to stand before the list, because Array names an earlier value.
        if (field.IsList()) WriteCountOf(field, texts);

        const SignalValueType valueType = field.valueType();
        const std::string text = ToStringWithToken(texts, "|");
        xml_node node;
        if (names)
            node = Add(field.name, text, "StringToInt", SignalEnumName(*names));
        else if (valueType == SignalValueType::Asset)
            node = Add(field.name, text, "Object", SignalValues::WordFor(field.EntryType().table()));
        else if (valueType == SignalValueType::AssetObject)
            node = Add(field.name, text, "Object", "TextAsset");
        else
            node = Add(field.name, text, engine::EnumText(valueType));
        if (field.IsList()) SetAttribute(node, "Array", m_latestCount.first);
        // An int may be the count of a list that follows, so its name and text are kept for
        // WriteCountOf.
        if (field.type == engine::TypeOf<int32_t>()) m_latestCount = {field.name, text};
    }

    /// The record's own count serves if it is right.
    void WriteCountOf(const SignalField& list, const std::vector<std::string>& texts) {
        // A separator inside an entry would look like two entries. The check runs before the count
        // is added, so a refused list leaves no node behind.
        for (const std::string& text : texts)
            if (text.find('|') != text.npos) throw engine::Error("XML has no way to list \"" + text + '"');
        // Only the number is compared. After a clipCount of 1, a list of one entry takes clipCount
        // as its Array, while a clipName list of two gets a clipNameLength of 2 before it. The
        // count also serves later lists of the same size until another int is written. In a new
        // writer the text is empty and matches no size.
        if (m_latestCount.second == std::to_string(texts.size())) return;
        m_latestCount = {std::string(list.name) + "Length", std::to_string(texts.size())};
        Add(m_latestCount.first, m_latestCount.second, "Int");
    }

    xml_node Add(std::string_view name, const std::string& text, const std::string& typeWord,
                 std::string_view custom = "") {
        const xml_node node = m_signal.append_child(m_valueName);
        // The field's name must be the first attribute, since its place is what marks it as the
        // field.
        SetAttribute(node, name, text);
        SetAttribute(node, "Type", typeWord);
        // Made a string first, as a string_view would fall to the Floats template of XmlValueText.
        if (!custom.empty()) SetAttribute(node, "Custom", std::string(custom));
        return node;
    }

    const ActionScript& m_script;
    xml_node m_signal;
    const char* m_valueName;
    std::pair<std::string, std::string> m_latestCount; // name and value
};

void WriteXmlSignal(xml_node node, const ActionScript& script, const ActionSignal& signal) {
    SetAttribute(node, "Name", signal.signalName);
    // The type is given so that the int32_t overload is taken whatever integer type the member
    // has.
    SetAttribute<int32_t>(node, "StartFrame", signal.startFrame);
    SetAttribute<int32_t>(node, "EndFrame", signal.endFrame);
    SetAttribute<int32_t>(node, "Order", signal.order);
    SetAttribute(node, "FixedFrameCheck", signal.fixedFrameCheck);
    // The same test as in XmlRecordWriter::Write, so values of a shared record never stand without
    // the name of its kind.
    if (signal.sharedSignalStructure) SetAttribute(node, "SharedSignal", signal.sharedSignalName);
    if (signal.sharedExSignalStructure) SetAttribute(node, "SharedExSignal", signal.sharedExSignalName);
    if (signal.checkOutRange) SetAttribute(node, "CheckOutRange", true);
    if (signal.groupID != 0) SetAttribute<int32_t>(node, "GroupID", signal.groupID);
    if (!signal.nickName.empty()) SetAttribute(node, "Nick", signal.nickName);
    XmlRecordWriter(script, node, "Value").Write(signal.signalStructure, signal.signalName);
    XmlRecordWriter(script, node, "SharedValue").Write(signal.sharedSignalStructure, signal.sharedSignalName);
    XmlRecordWriter(script, node, "SharedExValue").Write(signal.sharedExSignalStructure, signal.sharedExSignalName);
}

void WriteXmlElement(xml_node node, const ActionScript& script, const ActionElement& element) {
    SetAttribute(node, "UsingGroup", element.usingGroup);
    SetAttribute(node, "Name", element.name);
    // An absent name still gets its attribute, filled with the word that ActionReader has for
    // none.
    SetAttribute(node, "LinkAni", element.linkAniName.value_or(ActionReader::NoneWord));
    SetAttribute(node, "NextAction", element.nextActionName.value_or(ActionReader::NoneWord));
    SetAttribute(node, "Length", element.length);
    SetAttribute(node, "BlendFrame", element.blendFrame);
    SetAttribute(node, "NextActionFrame", element.nextActionFrame);
    for (const ActionSignal* signal : ActionScript::SignalsOf(element))
        WriteXmlSignal(node.append_child("Signal"), script, *signal);
}

} // namespace

std::string XmlActions::Write(const ActionScript& script) {
    pugi::xml_document document;
    xml_node root = document.append_child("Actions");
    for (const PreloadData& entry : script.ListPreloadData()) {
        const xml_node node = root.append_child("PreloadData");
        SetAttribute(node, "Type", entry.typeName);
        SetAttribute(node, "Custom", entry.customValue);
        SetAttribute(node, "Name", entry.key);
        SetAttribute(node, "UsingGroup", ToStringWithToken(entry.usingGroups, ","));
        SetAttribute(node, "UsingElement", ToStringWithToken(entry.usingElements, ","));
    }
    for (const std::shared_ptr<ActionElement>& element : script.elements())
        WriteXmlElement(root.append_child("Action"), script, *element);

    std::ostringstream text;
    // The tree holds no declaration, so pugixml puts one at the top by itself.
    document.save(text, "  ");
    return text.str();
}

} // namespace game
