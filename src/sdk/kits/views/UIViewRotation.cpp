/*
 * Switches the screen between free turning and remembered settings. The single instance records
 * the game's settings when it is made. Opening a view with a handler number saves the settings of
 * that moment under the number, and closing takes them out again and applies them. The overloads
 * without a number save nothing and go back to the recorded game settings.
 */
#include "sdk/kits/views/UIViewRotation.h"

#include "engine/base/NumberFormat.h"
#include "sdk/core/Log.h"

namespace game::ZanthorS {

UIViewRotation& UIViewRotation::Instance() {
    static UIViewRotation instance;
    return instance;
}

UIViewRotation::UIViewRotation() {
    // Indexed by the value of ScreenOrientation, so the order has to follow that enum.
    constexpr const char* OrientationNames[] = {"Portrait", "PortraitUpsideDown", "LandscapeLeft", "LandscapeRight",
                                                "Automatic"};
    const OrientationData& game = gameOrientation;
    Log::Debug(engine::Format(
        "defaultOrientation : {0} autorotateToLandscapeLeft : {1} autorotateToLandscapeRight : {2} "
        "autorotateToPortrait : {3} autorotateToPortraitUpsideDown : {4}",
        OrientationNames[static_cast<size_t>(game.orientation)], game.autorotateToLandscapeLeft,
        game.autorotateToLandscapeRight, game.autorotateToPortrait, game.autorotateToPortraitUpsideDown));
}

void UIViewRotation::SetAutoRotation(std::int32_t location, std::int32_t handlerNum) {
    if (!GetRotaton(location)) return;
    Log::Debug(engine::Format("SetAutoRotation : {0}, {1}", location, handlerNum));
    // `try_emplace` keeps an existing entry: a second OPENED under the same number would otherwise
    // save the freed settings, and closing would restore those.
    rotationDataDic.try_emplace(handlerNum, OrientationData::OfScreen());
    OrientationData().Apply();
}

void UIViewRotation::SetGameRotation(std::int32_t location, std::int32_t handlerNum) {
    if (!GetRotaton(location)) return;
    Log::Debug(engine::Format("SetGameRotation : {0}, {1}", location, handlerNum));
    // `extract` removes the entry as it reads it, so HasFreed turns false and a second close under
    // the number falls back to gameOrientation.
    const auto saved = rotationDataDic.extract(handlerNum);
    (saved ? saved.mapped() : gameOrientation).Apply();
}

void UIViewRotation::SetAutoRotation(std::int32_t location) {
    if (!GetRotaton(location)) return;
    Log::Debug(engine::Format("SetAutoRotation : {0}", location));
    OrientationData().Apply();
}

void UIViewRotation::SetGameRotation(std::int32_t location) {
    if (!GetRotaton(location)) return;
    Log::Debug(engine::Format("SetGameRotation : {0}", location));
    gameOrientation.Apply();
}

UIViewRotation::OrientationData UIViewRotation::OrientationData::OfScreen() {
    using enum engine::ScreenOrientation;
    using engine::Screen::MayTurnTo;
    return {engine::Screen::Orientation(), MayTurnTo(LandscapeLeft), MayTurnTo(LandscapeRight), MayTurnTo(Portrait),
            MayTurnTo(PortraitUpsideDown)};
}

void UIViewRotation::OrientationData::Apply() const {
    using enum engine::ScreenOrientation;
    engine::Screen::SetOrientation(orientation);
    engine::Screen::SetMayTurnTo(LandscapeLeft, autorotateToLandscapeLeft);
    engine::Screen::SetMayTurnTo(LandscapeRight, autorotateToLandscapeRight);
    engine::Screen::SetMayTurnTo(Portrait, autorotateToPortrait);
    engine::Screen::SetMayTurnTo(PortraitUpsideDown, autorotateToPortraitUpsideDown);
    // The allowed directions are set before this, so that automatic turning starts with the new
    // set and not with the one before it.
    engine::Screen::SetOrientation(Automatic);
}

} // namespace game::ZanthorS
