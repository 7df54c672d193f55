/*
 * Turns a whole action script into a data asset, and reads such an asset back as an ActionReader.
 * On the way out, Make walks the actions, their signals and their records, and PoolWriter swaps a
 * field's value for its place in the pool of its type. On the way back, SavedActionReader makes
 * the records by the names of their kinds and follows those places to the values. Fields are saved
 * without names: SaveRecord and LoadSignalStruct pair them by position, so both depend on the
 * order that ActionScript::FieldsOf gives.
 */
#include "battle/actions/files/ActionDataAsset.h"

#include "engine/math/Scalar.h"

namespace game {

CLASS_TABLE(ActionDataAsset, FIELD(preloadData), FIELD(elementData), FIELD(vector2), FIELD(vector3), FIELD(vector4),
            FIELD(animationCurves), FIELD(colors), FIELD(bools), FIELD(floats), FIELD(ints), FIELD(strings))
CLASS_TABLE_NAMED("ActionDataAsset.ElementData", ActionDataAsset::ElementData, FIELD(usingGroup), FIELD(name),
                  FIELD(nextActionName), FIELD(linkAniName), FIELD(length), FIELD(blendFrame), FIELD(nextActionFrame),
                  FIELD(signals))
CLASS_TABLE_NAMED("ActionDataAsset.SignalData", ActionDataAsset::SignalData, FIELD(signalName), FIELD(startFrame),
                  FIELD(endFrame), FIELD(order), FIELD(fixedFrameCheck), FIELD(sharedSignalName),
                  FIELD(sharedExSignalName), FIELD(checkOutRange), FIELD(groupID), FIELD(hasSharedSignal),
                  FIELD(hasSharedExSignal), FIELD(fields), FIELD(sharedFields), FIELD(sharedExFields))
CLASS_TABLE_NAMED("ActionDataAsset.FieldData", ActionDataAsset::FieldData, FIELD(valueType), FIELD(isArray),
                  FIELD(indexesOfValue))
CLASS_TABLE_NAMED("ActionDataAsset.AnimationCurve", ActionDataAsset::AnimationCurve, FIELD(data))

namespace {

using ElementData = ActionDataAsset::ElementData;
using FieldData = ActionDataAsset::FieldData;
using SignalData = ActionDataAsset::SignalData;

/// For copying what a signal and its saved form have under the same names.
auto TimingOf(auto& signal) {
    // The tie holds references, so assigning one result to another copies member by member.
    // `auto&` also takes a const source, which lets this one list serve both loading and saving.
    return std::tie(signal.signalName, signal.startFrame, signal.endFrame, signal.order, signal.fixedFrameCheck,
                    signal.sharedSignalName, signal.sharedExSignalName, signal.checkOutRange, signal.groupID);
}

auto FramesOf(auto& element) {
    return std::tie(element.length, element.blendFrame, element.nextActionFrame);
}

// Raises for a place outside the pool, which ReadElements then reports as damage to the file. With
// 3 values, places 0 to 2 pass and 3 raises. The result points into the pool and holds while the
// pool is unchanged.
template <class T>
const T& FromPool(const std::vector<T>& pool, int32_t position) {
    if (position < 0 || std::cmp_greater_equal(position, pool.size()))
        throw engine::Error("a pool has no place " + std::to_string(position));
    return pool[position];
}

// Equal values share one place. In a pool of 1.5 and 2.0, the value 2.0 gives 1 and adds nothing,
// while 3.0 isn't found, so the search ends at 2, the old size, and the value is added there.
// Values are only ever added at the end, so places given out earlier stay right. The search is
// linear and gets slower as a pool grows.
template <class T>
int32_t IntoPool(std::vector<T>& pool, const T& value) {
    const auto position = std::ranges::find(pool, value) - pool.begin();
    if (position == std::ssize(pool)) pool.push_back(value);
    return static_cast<int32_t>(position);
}

class SavedActionReader : public ActionReader {
public:
    explicit SavedActionReader(ActionDataAsset& asset) : ActionReader(asset.Name()), m_asset(&asset) {}

private:
    std::vector<PreloadData> LoadPreloadData() override { return m_asset->preloadData; }

    void LoadElements(SignalValues& values, const ActionFilter& filter) override {
        for (const ElementData& data : m_asset->elementData) {
            if (!filter.wantsElement(data.usingGroup, data.name)) continue;
            // Added before it is filled, so that an error further down is reported with this
            // action's name.
            ActionElement& element = AddElement(data.usingGroup, data.name);
            element.nextActionName = NameOrNone(data.nextActionName);
            element.linkAniName = NameOrNone(data.linkAniName);
            FramesOf(element) = FramesOf(data);
            for (size_t place = 0; place < data.signals.size(); ++place)
                LoadSignalDataAsset(data.signals[place], AddSignal(element, place), values);
        }
    }

    // Fills a signal that AddSignal has made. The flags decide whether a shared record is made,
    // because an empty list of fields can't: SaveRecord gives one both for a missing record and
    // for a record whose kind has no fields.
    void LoadSignalDataAsset(const SignalData& data, ActionSignal& signal, SignalValues& values) const {
        TimingOf(signal) = TimingOf(data);
        signal.signalStructure = LoadSignalStruct(data.signalName, data.fields, values);
        if (data.hasSharedSignal)
            signal.sharedSignalStructure = LoadSignalStruct(data.sharedSignalName, data.sharedFields, values);
        if (data.hasSharedExSignal)
            signal.sharedExSignalStructure = LoadSignalStruct(data.sharedExSignalName, data.sharedExFields, values);
    }

    // Makes an empty record of the kind and fills it field by field. Fewer saved fields than the
    // class table has is an error that names the first one lacking: with 3 saved and 5 expected,
    // that is fields[3]. Saved fields beyond the table are ignored. So a new field at the end of a
    // table makes older assets raise, while one put in the middle also shifts the fields after it.
    std::shared_ptr<ISignalStructure> LoadSignalStruct(const std::string& kind, const std::vector<FieldData>& saved,
                                                       SignalValues& values) const {
        std::shared_ptr<ISignalStructure> record = MakeRecord(kind);
        const std::vector<SignalField> fields = ActionScript::FieldsOf(*record);
        if (saved.size() < fields.size()) throw engine::Error(kind + " lacks its " + fields[saved.size()].name);
        for (size_t index = 0; index < fields.size(); ++index) {
            const SignalField& field = fields[index];
            const auto& [valueType, isArray, positions] = saved[index];
            if (!isArray) {
                if (positions.empty()) throw engine::Error(kind + " has no place for its " + field.name);
                values.Store(field, LoadSignalValue(valueType, positions.front(), field));
                continue;
            }
            // The list must have its full size before At can give the entries that are filled
            // below.
            field.Resize(positions.size());
            for (size_t entry = 0; entry < positions.size(); ++entry)
                values.Store(field.At(entry), LoadSignalValue(valueType, positions[entry], field));
        }
        return record;
    }

    // Takes the value from the pool that the saved type names, not the field's present type.
    // NoValue is tested first, since FromPool would raise for -1; it gives a default SignalValue,
    // as None does.
    SignalValue LoadSignalValue(SignalValueType valueType, int32_t position, const SignalField& field) const {
        if (position == FieldData::NoValue) return {};
        const ActionDataAsset& pools = *m_asset;
        switch (valueType) {
        case SignalValueType::None:
            break;
        case SignalValueType::Vector2:
            return FromPool(pools.vector2, position);
        case SignalValueType::Vector3:
            return FromPool(pools.vector3, position);
        case SignalValueType::Vector4:
            return FromPool(pools.vector4, position);
        case SignalValueType::AnimationCurve:
            return SignalValues::MakeCurve(FromPool(pools.animationCurves, position).data);
        case SignalValueType::Color:
            return FromPool(pools.colors, position);
        case SignalValueType::Bool:
            // The pool keeps bools as bytes, and the comparison makes a real bool of them. A bare
            // byte would not select the bool alternative of the variant.
            return FromPool(pools.bools, position) != 0;
        case SignalValueType::Float:
            return FromPool(pools.floats, position);
        case SignalValueType::Int:
            return FromPool(pools.ints, position);
        case SignalValueType::String:
            return FromPool(pools.strings, position);
        case SignalValueType::Asset:
            // The pool holds just the path of an asset, so its class has to come from the field. A
            // field that isn't of an asset type has no such class to give, and gets a default
            // value.
            if (field.valueType() != SignalValueType::Asset) break;
            return SignalAssetName{FromPool(pools.strings, position), &field.EntryType().table()};
        case SignalValueType::AssetObject:
            return SignalValues::ScriptOrTextAsset(FromPool(pools.strings, position));
        }
        return {};
    }

    engine::AssetRef<ActionDataAsset> m_asset;
};

/// Gives a value's place in its pool.
struct PoolWriter {
    // A missing value takes no room in a pool; LoadSignalValue knows it by this mark.
    int32_t operator()(std::monostate) const { return FieldData::NoValue; }
    int32_t operator()(const engine::Vector2& value) const { return IntoPool(pools.vector2, value); }
    int32_t operator()(const engine::Vector3& value) const { return IntoPool(pools.vector3, value); }
    int32_t operator()(const engine::Vector4& value) const { return IntoPool(pools.vector4, value); }
    int32_t operator()(const engine::Color& value) const { return IntoPool(pools.colors, value); }
    // The type is given by hand because the pool holds uint8_t and the value is a bool, from which
    // T can't be deduced.
    int32_t operator()(bool value) const { return IntoPool<uint8_t>(pools.bools, value); }
    int32_t operator()(float value) const { return IntoPool(pools.floats, value); }
    int32_t operator()(int32_t value) const { return IntoPool(pools.ints, value); }
    int32_t operator()(const std::string& value) const { return IntoPool(pools.strings, value); }
    int32_t operator()(const SignalAssetName& asset) const { return IntoPool(pools.strings, asset.path); }
    int32_t operator()(const engine::Curve& curve) const {
        // A curve without keys is saved like a missing value, so it comes back as a default
        // SignalValue and not as a curve.
        if (curve.Keys().empty()) return FieldData::NoValue;
        return IntoPool(pools.animationCurves, {SignalValues::NumbersOf(curve)});
    }

    ActionDataAsset& pools;
};

// Writes one FieldData for each field, even one whose list is empty, because LoadSignalStruct
// finds fields by counting. A list of three entries gives three places, and repeated entries
// repeat the same place. A null record gives no fields.
std::vector<FieldData> SaveRecord(ActionDataAsset& asset, const ActionScript& script,
                                  const std::shared_ptr<ISignalStructure>& record) {
    std::vector<FieldData> saved;
    if (!record) return saved;
    for (const SignalField& field : ActionScript::FieldsOf(*record)) {
        saved.push_back({field.valueType(), field.IsList(), {}});
        for (const SignalField& entry : field.Entries())
            saved.back().indexesOfValue.push_back(std::visit(PoolWriter{asset}, script.Fetch(entry)));
    }
    return saved;
}

SignalData SaveSignal(ActionDataAsset& asset, const ActionScript& script, const ActionSignal& signal) {
    SignalData data;
    TimingOf(data) = TimingOf(signal);
    data.hasSharedSignal = signal.sharedSignalStructure != nullptr;
    data.hasSharedExSignal = signal.sharedExSignalStructure != nullptr;
    data.fields = SaveRecord(asset, script, signal.signalStructure);
    data.sharedFields = SaveRecord(asset, script, signal.sharedSignalStructure);
    data.sharedExFields = SaveRecord(asset, script, signal.sharedExSignalStructure);
    return data;
}

} // namespace

// Curves with different numbers of floats are unequal. IntoPool relies on this comparison, so a
// curve that is nearly the same as an earlier one is saved as that one, and reads back with the
// earlier one's numbers.
bool ActionDataAsset::AnimationCurve::operator==(const AnimationCurve& other) const {
    return std::ranges::equal(data, other.data, engine::Approximately);
}

engine::Ref<ActionDataAsset> ActionDataAsset::Make(std::string name, const ActionScript& script) {
    // Listed before the asset is made: this visits all signals and raises for one without a
    // record, at a point where there is no new object yet that someone would have to destroy.
    std::vector<PreloadData> preloadData = script.ListPreloadData();
    const engine::Ref<ActionDataAsset> asset = new ActionDataAsset;
    asset->SetName(std::move(name));
    asset->preloadData = std::move(preloadData);
    for (const std::shared_ptr<ActionElement>& element : script.elements()) {
        ElementData& data = asset->elementData.emplace_back();
        data.usingGroup = element->usingGroup;
        data.name = element->name;
        // An absent name is saved as the word that NameOrNone turns back into none. An action
        // really called "None" would therefore be read as no action.
        data.nextActionName = element->nextActionName.value_or(ActionReader::NoneWord);
        data.linkAniName = element->linkAniName.value_or(ActionReader::NoneWord);
        FramesOf(data) = FramesOf(*element);
        for (const ActionSignal* signal : ActionScript::SignalsOf(*element))
            data.signals.push_back(SaveSignal(*asset, script, *signal));
    }
    return asset;
}

std::unique_ptr<ActionReader> ActionDataAsset::Open() {
    return std::make_unique<SavedActionReader>(*this);
}

} // namespace game
