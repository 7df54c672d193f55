/*
 * Picks the reader for an action file and does the work that its forms have in common. The public
 * Read functions call the Load function of a subclass, which hands back actions and signals
 * through AddElement and AddSignal. Actions gather in m_elements meanwhile, where RaiseDamaged
 * finds the name for its message.
 */
#include "battle/actions/files/ActionReader.h"

#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/files/BinaryActions.h"
#include "battle/actions/files/XmlActions.h"

namespace game {

// The mark must be the very first bytes: a file with a space before it is taken for binary.
std::unique_ptr<ActionReader> ActionReader::Open(const engine::Ref<engine::TextAsset>& textAsset) {
    return textAsset->Bytes().starts_with("<?xml") ? XmlActions::Open(*textAsset) : BinaryActions::Open(textAsset);
}

std::unique_ptr<ActionReader> ActionReader::Open(const engine::Ref<ActionDataAsset>& dataAsset) {
    return dataAsset->Open();
}

std::vector<PreloadData> ActionReader::ReadPreloadData() {
    try {
        return LoadPreloadData();
    } catch (const engine::Error& error) {
        RaiseDamaged(error.what());
    }
}

ActionElements ActionReader::ReadElements(SignalValues& values, const ActionFilter& filter) {
    m_elements.clear();
    try {
        LoadElements(values, filter);
    } catch (const engine::Error& error) {
        RaiseDamaged(error.what());
    }
    // Waits until the signals of all actions are in, since the index is what
    // ActionScript::SignalsOf walks.
    for (const std::shared_ptr<ActionElement>& element : m_elements)
        element->SortAndIndexSignals();
    return std::exchange(m_elements, {});
}

ActionElement& ActionReader::AddElement(std::string_view group, std::string_view name) {
    ActionElement& element = *m_elements.emplace_back(std::make_shared<ActionElement>());
    element.usingGroup = group;
    element.name = name;
    return element;
}

// The place must fit 16 bits: 32767 is accepted, 32768 raises.
ActionSignal& ActionReader::AddSignal(ActionElement& element, size_t placeInFile) {
    if (!std::in_range<int16_t>(placeInFile)) throw engine::Error("it has too many signals");
    ActionSignal& signal = *element.listSignal.emplace_back(std::make_shared<ActionSignal>());
    signal.signalListArrayIndex = static_cast<int16_t>(placeInFile);
    return signal;
}

engine::NullableText ActionReader::NameOrNone(std::string_view name) {
    return name == NoneWord ? engine::NullableText() : std::string(name);
}

std::shared_ptr<ISignalStructure> ActionReader::MakeRecord(std::string_view signalName) {
    std::shared_ptr<ISignalStructure> record = ISignalStructure::CreateSignalStructure(signalName);
    if (!record) throw engine::Error("there is no kind of signal \"" + std::string(signalName) + '"');
    return record;
}

// The last action added may already be complete when the header of the next one fails, hence "at
// or after".
void ActionReader::RaiseDamaged(std::string_view what) const {
    const std::string place = m_elements.empty() ? "" : " at or after the action " + m_elements.back()->name;
    throw ActionFileError("The action file " + m_fileName + " is damaged" + place + ": " + std::string(what));
}

} // namespace game
