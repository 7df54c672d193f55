/*
 * Reads and writes the binary form of an action file. It starts with the count, the size in bytes
 * and the entries of the preload list; then come the count of actions and, for each, its group,
 * its name, a size and a block with the rest. The sizes let a reader pass over the list or an
 * unwanted action. Inside a record there are neither field names nor types, so the class table of
 * its kind alone says what the bytes mean. Each Load function must therefore read exactly what its
 * Write counterpart writes, in the same order.
 */
#include "battle/actions/files/BinaryActions.h"

#include "engine/base/ByteReader.h"
#include "engine/base/ByteWriter.h"

namespace game {

using engine::ByteReader;
using engine::ByteWriter;

namespace {

// Reading

/// The loop over them ends with the bytes, so the count is safe to trust; below 0 it means none.
size_t ReadLoopCount(ByteReader& bytes) {
    return static_cast<size_t>(std::max(bytes.ReadInt32(), 0));
}

ActionNames ReadNames(ByteReader& bytes) {
    ActionNames names;
    for (size_t left = ReadLoopCount(bytes); left > 0; --left)
        names.push_back(bytes.ReadText());
    return names;
}

// Copies the bytes as they lie in the file, so the members of Floats must be plain, in file order
// and without gaps between them. The copy also avoids reading through a pointer that may not be
// aligned for a float.
template <class Floats>
Floats ReadFloats(ByteReader& bytes) {
    Floats floats;
    std::memcpy(&floats, bytes.ReadBytes(sizeof(Floats)).data(), sizeof(Floats));
    return floats;
}

// A count, then whole keys in the layout of CurveKey, just as BinaryValueWriter writes them. A
// change to that struct changes the file format.
engine::Curve ReadCurve(ByteReader& bytes) {
    std::vector<engine::CurveKey> keys;
    for (size_t left = ReadLoopCount(bytes); left > 0; --left)
        keys.push_back(ReadFloats<engine::CurveKey>(bytes));
    return engine::Curve(std::move(keys));
}

class BinaryActionReader : public ActionReader {
public:
    explicit BinaryActionReader(const engine::Ref<engine::TextAsset>& asset)
        : ActionReader(asset->Name()), m_asset(asset) {}

private:
    // Goes through the list entry by entry, so it needs the count and drops the size;
    // SkipPreloadDataBinary does the reverse.
    std::vector<PreloadData> LoadPreloadData() override {
        ByteReader bytes(m_asset->Bytes());
        const size_t count = ReadLoopCount(bytes);
        bytes.ReadInt32(); // their size
        std::vector<PreloadData> entries;
        // The braces matter: they make the five reads run from left to right, which is the order
        // in the file. As arguments in round brackets they could run in any order.
        while (entries.size() < count)
            entries.push_back(
                {bytes.ReadText(), bytes.ReadText(), bytes.ReadText(), ReadNames(bytes), ReadNames(bytes)});
        return entries;
    }

    // Leaves the reader at the count of actions. Each call reads from the start of the asset, so
    // LoadElements has to get past the list first.
    static void SkipPreloadDataBinary(ByteReader& bytes) {
        bytes.ReadInt32(); // their count
        bytes.ReadBytes(bytes.ReadCount(1));
    }

    void LoadElements(SignalValues& values, const ActionFilter& filter) override {
        ByteReader bytes(m_asset->Bytes());
        SkipPreloadDataBinary(bytes);
        for (size_t left = ReadLoopCount(bytes); left > 0; --left) {
            const std::string_view group = bytes.ReadTextView();
            const std::string_view name = bytes.ReadTextView();
            // Must be read even for a wanted action, to move on to the block. With a size of 120,
            // an unwanted action costs one step of 120 bytes; a wanted one is read field by field,
            // and those reads have to end where the block does.
            const size_t size = bytes.ReadCount(1);
            if (filter.wantsElement(group, name))
                LoadElement(bytes, AddElement(group, name), values);
            else
                bytes.ReadBytes(size);
        }
    }

    // Reads the block that WriteElement builds in `rest`.
    static void LoadElement(ByteReader& bytes, ActionElement& element, SignalValues& values) {
        element.nextActionName = NameOrNone(bytes.ReadTextView());
        element.linkAniName = NameOrNone(bytes.ReadTextView());
        element.length = bytes.ReadInt32();
        element.blendFrame = bytes.ReadInt32();
        element.nextActionFrame = bytes.ReadInt32();
        // The count is read once, before the first signal. The place becomes the signal's index,
        // and AddSignal raises if it gets too big for 16 bits.
        for (size_t place = 0, count = ReadLoopCount(bytes); place < count; ++place)
            LoadSignalBinary(bytes, AddSignal(element, place), values);
    }

    // Both flags stand before the first record, so they are read here and used further down. The
    // names of the shared records are in the file whether or not the records are, and have to be
    // read in either case.
    static void LoadSignalBinary(ByteReader& bytes, ActionSignal& signal, SignalValues& values) {
        signal.signalName = bytes.ReadTextView();
        signal.startFrame = bytes.ReadInt16();
        signal.endFrame = bytes.ReadInt16();
        signal.order = bytes.ReadUInt8();
        signal.fixedFrameCheck = bytes.ReadBool();
        signal.sharedSignalName = bytes.ReadTextView();
        signal.sharedExSignalName = bytes.ReadTextView();
        signal.checkOutRange = bytes.ReadBool();
        signal.groupID = bytes.ReadInt16();
        const bool hasShared = bytes.ReadBool();
        const bool hasSharedEx = bytes.ReadBool();
        signal.signalStructure = LoadSignalStruct(bytes, signal.signalName, values);
        if (hasShared) signal.sharedSignalStructure = LoadSignalStruct(bytes, signal.sharedSignalName, values);
        if (hasSharedEx) signal.sharedExSignalStructure = LoadSignalStruct(bytes, signal.sharedExSignalName, values);
    }

    // Walks the class table and trusts it for the meaning of the bytes. Adding, removing or moving
    // a field in the table shifts all reads after it, so existing files no longer fit. Unlike in a
    // saved asset, nothing here tells which field is lacking.
    static std::shared_ptr<ISignalStructure> LoadSignalStruct(ByteReader& bytes, std::string_view kind,
                                                              SignalValues& values) {
        std::shared_ptr<ISignalStructure> record = MakeRecord(kind);
        for (const engine::Member* member : record->Kind().Fields()) {
            const SignalField field = SignalField::Of(*record, *member);
            if (!field.IsList()) {
                values.Store(field, LoadSignalValue(bytes, field));
                continue;
            }
            // A list has its count in front of its entries; a single value has none.
            field.Resize(bytes.ReadCount(1));
            for (size_t index = 0; index < field.Count(); ++index)
                values.Store(field.At(index), LoadSignalValue(bytes, field));
        }
        return record;
    }

    // The field's type decides how many bytes are taken. None takes none, which matches
    // WriteRecord, where such a field writes no value.
    static SignalValue LoadSignalValue(ByteReader& bytes, const SignalField& field) {
        switch (field.valueType()) {
        case SignalValueType::None:
            break;
        case SignalValueType::Vector2:
            return ReadFloats<engine::Vector2>(bytes);
        case SignalValueType::Vector3:
            return ReadFloats<engine::Vector3>(bytes);
        case SignalValueType::Vector4:
            return ReadFloats<engine::Vector4>(bytes);
        case SignalValueType::AnimationCurve:
            return ReadCurve(bytes);
        case SignalValueType::Color:
            return ReadFloats<engine::Color>(bytes);
        case SignalValueType::Bool:
            return bytes.ReadBool();
        case SignalValueType::Float:
            return bytes.ReadFloat();
        case SignalValueType::Int:
            return bytes.ReadInt32();
        case SignalValueType::String:
            return bytes.ReadText();
        case SignalValueType::Asset:
            // The file has just the path; the class comes from the field that names the asset.
            return SignalAssetName{bytes.ReadText(), &field.EntryType().table()};
        case SignalValueType::AssetObject:
            return SignalValues::ScriptOrTextAsset(bytes.ReadTextView());
        }
        return {};
    }

    engine::AssetRef<engine::TextAsset> m_asset;
};

// Writing

void WriteCount(ByteWriter& bytes, size_t count) {
    bytes.WriteInt32(static_cast<int32_t>(count));
}

/// Behind its size, so that a reader can pass over it.
void WriteBlock(ByteWriter& bytes, const ByteWriter& block) {
    WriteCount(bytes, block.bytes().size());
    bytes.WriteBytes(block.bytes());
}

void WriteNames(ByteWriter& bytes, const ActionNames& names) {
    WriteCount(bytes, names.size());
    for (const std::string& name : names)
        bytes.WriteText(name);
}

// Writes one value in the form that LoadSignalValue expects for it. Texts, asset paths and curves
// have their own overloads, and what is left goes to the template as raw memory: a float as its 4
// bytes, a CurveKey as the whole struct. A new kind of value that holds a pointer or a container
// needs its own overload, or the template would write its address and not its content.
struct BinaryValueWriter {
    void operator()(std::monostate) const { bytes.WriteText(""); } // an asset that isn't named
    void operator()(const SignalAssetName& asset) const { bytes.WriteText(asset.path); }
    void operator()(const std::string& text) const { bytes.WriteText(text); }
    void operator()(const engine::Curve& curve) const {
        WriteCount(bytes, curve.Keys().size());
        for (const engine::CurveKey& key : curve.Keys())
            (*this)(key);
    }
    template <class Plain>
    void operator()(const Plain& value) const {
        bytes.WriteBytes({reinterpret_cast<const uint8_t*>(&value), sizeof(value)});
    }

    ByteWriter& bytes;
};

// The counterpart of LoadSignalStruct, with the same fields in the same order.
void WriteRecord(ByteWriter& bytes, const ActionScript& script, ISignalStructure& record) {
    for (const SignalField& field : ActionScript::FieldsOf(record)) {
        if (field.IsList()) WriteCount(bytes, field.Count());
        // The count of a list is written even for this type, since the reader asks for it. A value
        // would be too much: the reader takes no bytes for it, and everything behind it would
        // shift.
        if (field.valueType() == SignalValueType::None) continue;
        for (const SignalField& entry : field.Entries())
            std::visit(BinaryValueWriter{bytes}, script.Fetch(entry));
    }
}

// The order must stay that of LoadSignalBinary.
void WriteSignal(ByteWriter& bytes, const ActionScript& script, const ActionSignal& signal) {
    bytes.WriteText(signal.signalName);
    bytes.WriteInt16(signal.startFrame);
    bytes.WriteInt16(signal.endFrame);
    bytes.WriteUInt8(signal.order);
    bytes.WriteBool(signal.fixedFrameCheck);
    bytes.WriteText(signal.sharedSignalName);
    bytes.WriteText(signal.sharedExSignalName);
    bytes.WriteBool(signal.checkOutRange);
    bytes.WriteInt16(signal.groupID);
    bytes.WriteBool(signal.sharedSignalStructure != nullptr);
    bytes.WriteBool(signal.sharedExSignalStructure != nullptr);
    // The signal's own record has no flag. It needs none, because SignalsOf has already raised for
    // a signal that lacks it.
    for (const auto& record : {signal.signalStructure, signal.sharedSignalStructure, signal.sharedExSignalStructure})
        if (record) WriteRecord(bytes, script, *record);
}

// The block is built apart because its size, which goes in front, is known only when the last
// signal is written. Group and name stay outside it, so that a filter can be asked before the
// block is read.
void WriteElement(ByteWriter& bytes, const ActionScript& script, const ActionElement& element) {
    ByteWriter rest;
    rest.WriteText(element.nextActionName.value_or(ActionReader::NoneWord));
    rest.WriteText(element.linkAniName.value_or(ActionReader::NoneWord));
    rest.WriteInt32(element.length);
    rest.WriteInt32(element.blendFrame);
    rest.WriteInt32(element.nextActionFrame);
    // The count comes from the list and the signals from the index that SignalsOf walks, so the
    // two must hold the same signals.
    WriteCount(rest, element.listSignal.size());
    for (const ActionSignal* signal : ActionScript::SignalsOf(element))
        WriteSignal(rest, script, *signal);

    bytes.WriteText(element.usingGroup);
    bytes.WriteText(element.name);
    WriteBlock(bytes, rest);
}

} // namespace

std::unique_ptr<ActionReader> BinaryActions::Open(const engine::Ref<engine::TextAsset>& textAsset) {
    return std::make_unique<BinaryActionReader>(textAsset);
}

// The list of assets is worked out from the records, so it fits the actions being written. Its
// entries go into a block of their own, as their size precedes them. The result is bytes in a
// string and may contain zeros, so its length has to come from size().
std::string BinaryActions::Write(const ActionScript& script) {
    const std::vector<PreloadData> entries = script.ListPreloadData();
    ByteWriter preload;
    for (const PreloadData& entry : entries) {
        preload.WriteText(entry.typeName);
        preload.WriteText(entry.customValue);
        preload.WriteText(entry.key);
        WriteNames(preload, entry.usingGroups);
        WriteNames(preload, entry.usingElements);
    }

    ByteWriter bytes;
    WriteCount(bytes, entries.size());
    WriteBlock(bytes, preload);
    WriteCount(bytes, script.elements().size());
    for (const std::shared_ptr<ActionElement>& element : script.elements())
        WriteElement(bytes, script, *element);
    return {bytes.bytes().begin(), bytes.bytes().end()};
}

} // namespace game
