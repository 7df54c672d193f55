/// One named action: its clip, its length, what follows it, and its signals.
#pragma once

#include "battle/actions/ActionSignal.h"
#include "engine/base/NullableText.h"

#include <map>

namespace game {

/// The rate that action files and clips are made for.
inline constexpr float ActionFramesPerSecond = 30.0f;

struct ActionElement {
    using Signals = std::vector<std::shared_ptr<ActionSignal>>;

    // Signals of one kind, in the order in which they fire.

    int GetSignalCount(std::string_view signalName) const;
    ActionSignal* GetSignal(std::string_view signalName, int index) const;
    /// Null when there is none.
    const Signals* GetSignals(std::string_view signalName) const;
    void GetSignals(std::string_view signalName, Signals& appendTo) const;
    /// The signal at that place in the file.
    ActionSignal* GetSignalByArrayIndex(int arrayIndex) const;

    /// Once all signals are in the list. Those with the same frame and order stay in the file's order: peers name
    /// signals by their places.
    void SortAndIndexSignals();
    /// Called when its file is released.
    void Release();

    std::string name;
    engine::NullableText linkAniName;
    engine::NullableText nextActionName;
    int32_t length = 0;          ///< in frames; -1 becomes the clip's
    int32_t blendFrame = 0;      ///< of the cross-fade out of this action
    int32_t nextActionFrame = 0; ///< where the next action is entered
    Signals listSignal;
    std::map<std::string, Signals, std::less<>> dicSearch;
    std::map<int, ActionSignal*> dicSearchByArrayIndex;
    std::string usingGroup;
    bool isUsing = false; ///< whether its signals have been prepared
    bool isReleased = false;
};

/// An action that one file borrows from another is in the lists of both.
using ActionElements = std::vector<std::shared_ptr<ActionElement>>;
/// The place of the first action of each name.
using ActionSearchMap = std::map<std::string, int, std::less<>>;
/// The names of actions, groups, clips or files.
using ActionNames = std::vector<std::string>;

inline bool HasName(const ActionNames& names, std::string_view name) {
    return std::ranges::find(names, name) != names.end();
}

/// Appends those that are lacking, and tells whether there was one.
bool AddNames(ActionNames& names, const ActionNames& added);

} // namespace game
