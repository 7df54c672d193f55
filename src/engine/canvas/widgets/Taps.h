/// What the pointer knows of quick taps, for the few who ask.
///
/// A finger that taps on, each time within 0.4 s and near the last place, reaches only what lay there already at the
/// last tap. What has come up since takes taps once they have gone there for a second: until then the player hasn't
/// seen it (`TapRun`). Where there is nothing to decide, each tap counts.
#pragma once

#include <memory>
#include <string>

namespace engine {

class GameObject;

namespace Taps {

/// What the game takes an object for at the moment. An object that is taken for something else meanwhile counts as
/// another one that has come up.
struct Meaning {
    /// Whatever has the same name is the same, on whichever object it is. Empty for what goes by its object.
    std::string name = {};
    /// What fills the object, as a record does a list's cell. Only compared, never used. While this points there, no
    /// other record gets the same address.
    std::weak_ptr<const void> filling = {};
    /// There is nothing to decide.
    bool takesEachTap = false;

    bool operator==(const Meaning& other) const {
        return name == other.name && !filling.owner_before(other.filling) && !other.filling.owner_before(filling);
    }
};
using MeaningOf = Meaning (*)(const GameObject& object);
void SetMeaningOf(MeaningOf meaningOf);

/// Whether the finger's press or release is no click for that reason, for those who answer one like a click.
bool IsStray(int fingerId);
/// Whether something came between the finger's press and its release, so that no click came of them. Until the next
/// frame.
bool HasMissed(int fingerId);

} // namespace Taps

} // namespace engine
