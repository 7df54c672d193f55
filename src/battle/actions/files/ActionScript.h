/// A whole action file for tools: read from any form without loading an asset, to be written in any other.
#pragma once

#include "battle/actions/files/ActionReader.h"

namespace game {

class ActionScript {
public:
    ActionScript() = default;
    explicit ActionScript(ActionReader& reader) { Append(reader); }
    /// Adds the actions of another file.
    void Append(ActionReader& reader);
    /// The bigger a body, the deeper it sounds. The size is the one in its row of the ActorTable.
    void TuneSoundsTo(float unitSize);

    const ActionElements& elements() const { return m_elements; }
    /// An action's signals in the order of the file.
    static std::vector<const ActionSignal*> SignalsOf(const ActionElement& element);
    static std::vector<SignalField> FieldsOf(ISignalStructure& record);
    SignalValue Fetch(const SignalField& field) const { return m_values.Fetch(field); }

    /// Every asset that the records name, with the groups and actions that need it. Writers write this list, whatever
    /// the file had that was read.
    std::vector<PreloadData> ListPreloadData() const;

private:
    std::vector<SignalAssetName> AssetsOf(const ActionSignal& signal) const;

    SignalValues m_values{SignalValues::Assets::NamesOnly};
    ActionElements m_elements;
};

} // namespace game
