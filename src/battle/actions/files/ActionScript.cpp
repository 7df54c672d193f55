/*
 * Keeps the actions of one or more files and answers what writers ask of them: signals, fields,
 * values and the assets they name. Readers fill it through Append, and Fetch gets values back
 * through the same SignalValues that stored them.
 */
#include "battle/actions/files/ActionScript.h"

#include "battle/actions/signals/Signals.h"

namespace game {

// A read that raises adds no actions, as they are moved in after it has succeeded.
void ActionScript::Append(ActionReader& reader) {
    std::ranges::move(reader.ReadElements(m_values), std::back_inserter(m_elements));
}

void ActionScript::TuneSoundsTo(float unitSize) {
    constexpr float untunedSize = 0.5f;
    // Size 0.5 leaves the pitch alone, 2 halves it and 0.125 doubles it. The size must be above 0.
    // The factor is multiplied into the records, so a second call adds to the first.
    const float pitch = std::sqrt(untunedSize / unitSize);
    for (const std::shared_ptr<ActionElement>& element : m_elements)
        for (const ActionSignal* signal : SignalsOf(*element))
            if (auto* sound = signal->As<SoundSignal>()) {
                sound->pitchRangeMin *= pitch;
                sound->pitchRangeMax *= pitch;
            }
}

// The pointers are valid as long as the element keeps its signals.
std::vector<const ActionSignal*> ActionScript::SignalsOf(const ActionElement& element) {
    std::vector<const ActionSignal*> signals;
    for (const auto& [place, signal] : element.dicSearchByArrayIndex) {
        if (!signal->signalStructure) throw engine::Error("there is no kind of signal \"" + signal->signalName + '"');
        signals.push_back(signal);
    }
    return signals;
}

// The fields refer to the record, so storing through them changes it, and it must outlive them.
std::vector<SignalField> ActionScript::FieldsOf(ISignalStructure& record) {
    std::vector<SignalField> fields;
    for (const engine::Member* member : record.Kind().Fields())
        fields.push_back(SignalField::Of(record, *member));
    return fields;
}

std::vector<SignalAssetName> ActionScript::AssetsOf(const ActionSignal& signal) const {
    std::vector<SignalAssetName> assets;
    for (const auto& record : {signal.signalStructure, signal.sharedSignalStructure, signal.sharedExSignalStructure}) {
        if (!record) continue;
        for (const SignalField& field : FieldsOf(*record))
            for (const SignalField& entry : field.Entries())
                if (const SignalValue value = Fetch(entry); const auto* asset = std::get_if<SignalAssetName>(&value))
                    assets.push_back(*asset);
    }
    return assets;
}

// One entry for each path: if two actions name the same asset, the second adds its group and name
// to the entry of the first, whose class word stays.
std::vector<PreloadData> ActionScript::ListPreloadData() const {
    std::vector<PreloadData> entries;
    for (const std::shared_ptr<ActionElement>& element : m_elements)
        for (const ActionSignal* signal : SignalsOf(*element))
            for (const SignalAssetName& asset : AssetsOf(*signal)) {
                auto entry = std::ranges::find(entries, asset.path, &PreloadData::key);
                if (entry == entries.end())
                    entry = entries.insert(
                        entry, {"Object", std::string(SignalValues::WordFor(*asset.assetClass)), asset.path, {}, {}});
                AddNames(entry->usingGroups, {element->usingGroup});
                AddNames(entry->usingElements, {element->name});
            }
    return entries;
}

} // namespace game
