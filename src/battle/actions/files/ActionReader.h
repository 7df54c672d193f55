/// Reads an action file, whichever of the three forms it has: XML (XmlActions.h), binary (BinaryActions.h) or a saved
/// asset (ActionDataAsset.h).
#pragma once

#include "battle/actions/files/PreloadData.h"
#include "battle/actions/files/SignalValues.h"
#include "engine/content/TextAsset.h"

namespace game {

class ActionDataAsset;

/// An action file is damaged. The message names the file, and the action if one was being read.
class ActionFileError : public engine::Error {
public:
    using Error::Error;
};

/// What is read of a file; all by default.
struct ActionFilter {
    std::function<bool(std::string_view group, std::string_view name)> wantsElement = [](auto, auto) { return true; };
    /// Only XML can pass over a single signal.
    std::function<bool(std::string_view signalName)> wantsSignal = [](auto) { return true; };
};

/// All its functions raise ActionFileError.
class ActionReader {
public:
    /// XML if it begins with "<?xml", else binary. None for XML that is about something else.
    static std::unique_ptr<ActionReader> Open(const engine::Ref<engine::TextAsset>& textAsset);
    static std::unique_ptr<ActionReader> Open(const engine::Ref<ActionDataAsset>& dataAsset);
    virtual ~ActionReader() = default;

    const std::string& fileName() const { return m_fileName; }

    std::vector<PreloadData> ReadPreloadData();
    /// In the order of the file.
    ActionElements ReadElements(SignalValues& values, const ActionFilter& filter = {});

    /// What files write for no clip, no next action and no shared record.
    static constexpr const char* NoneWord = "None";

protected:
    explicit ActionReader(std::string fileName) : m_fileName(std::move(fileName)) {}

    virtual std::vector<PreloadData> LoadPreloadData() = 0;
    /// Calls `AddElement` for each action that the filter wants, and fills it.
    virtual void LoadElements(SignalValues& values, const ActionFilter& filter) = 0;

    ActionElement& AddElement(std::string_view group, std::string_view name);
    static ActionSignal& AddSignal(ActionElement& element, size_t placeInFile);
    static engine::NullableText NameOrNone(std::string_view name);
    /// Raises an Error for a name that no kind has.
    static std::shared_ptr<ISignalStructure> MakeRecord(std::string_view signalName);
    [[noreturn]] void RaiseDamaged(std::string_view what) const;

private:
    std::string m_fileName;
    ActionElements m_elements; // being read
};

} // namespace game
