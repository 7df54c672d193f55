/// Lets the screen turn every way while one of the SDK's views is open, and gives the game its settings back
/// afterwards.
#pragma once

#include "engine/draw/device/Screen.h"

#include <cstdint>
#include <map>

namespace game::ZanthorS {

class UIViewRotation {
public:
    /// The screen's settings at the first use count as the game's own.
    static UIViewRotation& Instance();

    void SetRotation(std::int32_t location, bool rotate) { rotationDic[location] = rotate; }
    bool GetRotaton(std::int32_t location) const { return rotationDic.contains(location) && rotationDic.at(location); }

    // These four do nothing for a location that doesn't rotate.

    /// Saves the settings under the view's handler number, unless it has saved some already, and frees the orientation.
    void SetAutoRotation(std::int32_t location, std::int32_t handlerNum);
    /// Restores what was saved under the number, or else the game's own settings.
    void SetGameRotation(std::int32_t location, std::int32_t handlerNum);
    void SetAutoRotation(std::int32_t location);
    void SetGameRotation(std::int32_t location);

    /// Whether settings wait to be restored under the number.
    bool HasFreed(std::int32_t handlerNum) const { return rotationDataDic.contains(handlerNum); }

private:
    struct OrientationData {
        static OrientationData OfScreen();
        /// The screen turns to `orientation` at once, and from then on among the allowed ones.
        void Apply() const;

        engine::ScreenOrientation orientation = engine::ScreenOrientation::Automatic;
        bool autorotateToLandscapeLeft = true;
        bool autorotateToLandscapeRight = true;
        bool autorotateToPortrait = true;
        bool autorotateToPortraitUpsideDown = true;
    };

    UIViewRotation();

    const OrientationData gameOrientation = OrientationData::OfScreen();
    std::map<std::int32_t, bool> rotationDic;                // by location
    std::map<std::int32_t, OrientationData> rotationDataDic; // by handler number
};

} // namespace game::ZanthorS
