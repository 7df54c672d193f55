/// One timed entry of an action: when it fires, and the records that say what it does.
#pragma once

#include "battle/actions/signals/ISignalStructure.h"

#include <unordered_map>

namespace game {

class ActionBase;

class ActionSignal {
public:
    /// By start frame, then by order: -1, 0 or 1.
    int CompareTo(const ActionSignal& other) const;

    /// Whether it fires for `currentActionBase` on the way from one frame to the other: inside its range, or once if
    /// the whole range lay between them.
    bool CheckSignal(float prevFrame, float curFrame, bool& checkFirstCall, bool& insideRangeButFixedCheck) const;

    // All who play a file share its signals, so a signal is muted for one holder at a time.

    bool IsIgnore(const ActionBase* holder) const;
    void IsIgnore(const ActionBase* holder, bool ignore);
    void ResetIgnore(const ActionBase* holder);

    /// The main record if it is a T: how a handler tells the kinds apart.
    template <class T>
    T* As() const {
        return Is<T>(signalStructure) ? static_cast<T*>(signalStructure.get()) : nullptr;
    }
    /// None without the record; one of another kind raises an Error.
    template <class T>
    std::shared_ptr<T> GetSignalStructure() const {
        return Expect<T>(signalStructure);
    }
    template <class T>
    std::shared_ptr<T> GetSharedSignalStructure() const {
        return Expect<T>(sharedSignalStructure);
    }
    /// Whichever of the two shared records is a T.
    template <class T>
    std::shared_ptr<T> FindSharedSignalStruct() const {
        if (Is<T>(sharedSignalStructure)) return std::static_pointer_cast<T>(sharedSignalStructure);
        return Is<T>(sharedExSignalStructure) ? std::static_pointer_cast<T>(sharedExSignalStructure) : nullptr;
    }
    /// The class of the record; that of all records without one.
    const engine::ClassTable& GetSignalStructureType() const { return KindOf(signalStructure); }
    const engine::ClassTable& GetSharedSignalStructureType() const { return KindOf(sharedSignalStructure); }

    /// The copy shares the records and the mutes.
    ActionSignal Clone() const;

    std::string signalName;
    int16_t signalListArrayIndex = 0; ///< its place among the action's signals in the file
    int16_t startFrame = 0;           ///< -1 becomes 0
    int16_t endFrame = 0;             ///< the first frame past the range; -1 becomes the clip's length
    uint8_t order = 0;                ///< among those that start on the same frame
    bool fixedFrameCheck = false;     ///< fires once a whole frame, however often it is tested
    std::string sharedSignalName;
    std::string sharedExSignalName;
    bool checkOutRange = false; ///< the player tells when the range is left
    int16_t groupID = 0;
    std::string nickName; ///< a designer's label; only XML carries it
    int32_t hashCode = 0;

    std::shared_ptr<ISignalStructure> signalStructure;
    std::shared_ptr<ISignalStructure> sharedSignalStructure;
    std::shared_ptr<ISignalStructure> sharedExSignalStructure;

    // Set while a player tests and fires it.
    std::string takenActionName; ///< a listener may put another name here, for the rest of that firing
    ActionBase* currentActionBase = nullptr;

private:
    using Record = std::shared_ptr<ISignalStructure>;
    using Mutes = std::unordered_map<int32_t, bool>; // by the holder's instance id

    static const engine::ClassTable& KindOf(const Record& record) {
        return record ? record->Kind() : ISignalStructure::Class();
    }
    template <class T>
    static bool Is(const Record& record) {
        return &KindOf(record) == &T::Class();
    }
    template <class T>
    std::shared_ptr<T> Expect(const Record& record) const {
        if (record && !Is<T>(record)) RaiseOtherKind(*record, T::Class());
        return std::static_pointer_cast<T>(record);
    }
    [[noreturn]] void RaiseOtherKind(const ISignalStructure& record, const engine::ClassTable& expected) const;
    Mutes& EditMutes() const;

    mutable std::shared_ptr<Mutes> m_dicIgnore; // made at the first use
};

} // namespace game
